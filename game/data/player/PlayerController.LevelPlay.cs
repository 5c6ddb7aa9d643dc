using coremsg;
using QmNativeCore;
using tbl;
using VX.Game.LevelGuide;
using VX.Game.RepeatWinReward;
using static GameEventDefine;

// From the board that stands on the screen to the moment in which play begins.
//
//     RaiseGameStartEvent -> guide, if the level has one that is new -> OverLevelGuide
//                         -> UseOutSideRequest: chosen boosters come now, or after some moves
//                         -> UseRepeatWinRequest: gifts for winning in a row
//                         -> RaiseGameReadyEvent
public partial class PlayerController
{
    const int NothingPending = -1, PlayState = (int)QmEnumLevelStateType.EN_ELST_GAME;

    bool _use_outSide_item, _use_avion, _use_bomb, _use_rainbow, _skipMapTarget;

    static MapControllerUtility? Board => VXMapController.Instance.OrNone()?.Map;

    /// <summary>Chooses boosters for the next level.</summary>
    /// <param name="use">Whether there are any.</param>
    public virtual void SetUseOutSideItem(bool avion, bool bomb, bool rainbow, bool use) =>
        (_use_avion, _use_bomb, _use_rainbow, _use_outSide_item) = (avion, bomb, rainbow, use);

    /// <summary>Chosen boosters are still to come in this level.</summary>
    public virtual bool UseoutSideitem => _use_outSide_item;

    /// <summary>The next level starts without boosters and guide.</summary>
    public virtual void SkipMapTarget(bool value) => _skipMapTarget = value;
    public virtual bool GetSkipMapTarget() => _skipMapTarget;

    /// <summary>Moves until the boosters come: 0 = as soon as the board rests, -1 = none are to come.</summary>
    public virtual int OutsideItemStepDelay
    {
        get;
        set
        {
            field = value;
            if (value == 0) HasSendGameReady = false;   // play begins anew after them
        }
    } = NothingPending;

    /// <summary>Play has begun in this level.</summary>
    public virtual bool HasSendGameReady { get; set; }

    /// <summary>The gifts for winning in a row have been asked for in this level.</summary>
    public virtual bool CurLevelHasSendRepeatWin { get; set; }

    /// <summary>The core starts a level. What was chosen for an earlier one and has come there is not to be paid again.</summary>
    public virtual void OnLevelStart(int mapId, int playerTag)
    {
        (MapInitLevelConst, CurPlayerTag) = (mapId, playerTag);
        if (!_use_outSide_item) SetUseOutSideItem(false, false, false, false);
    }

    public virtual void RaiseGameStartEvent()
    {
        HasSendGameReady = false;
        if (Board is not { } board)
        {
            VXDebug.LogError("Not have VXMapController.Instance GetUtility");
            return;
        }
        OutsideItemStepDelay = NothingPending;
        if (_skipMapTarget) RaiseGameReadyEvent();
        else if (HasNewGuide(board.IsLevelGuide()) && HasItemsFor(board.IsLevelGuide())) GameEventManager.Instance.RaiseEvent(LEVEL_GUIDE_INIT);
        else UseOutSideRequest();
    }

    /// <summary>A lesson on an item is left out for a player who has none to try.</summary>
    bool HasItemsFor(int guide)
    {
        var steps = TableLevelGuideUtility.Instance;
        for (var step = steps.Get(guide); step is not null; step = step.next_id > step.id ? steps.Get(step.next_id) : null)   // a mistake in the table may lead back
            if (IsInsideItem(step.click_item_id) && !InsideItemIsInfinite(step.click_item_id - SpotRemoveItem + 1) && GetItemCountByUUID(step.click_item_id) == 0) return false;
        return true;
    }

    static bool HasNewGuide(int id)
    {
        if (id < 1) return false;
        var guide = DataSyncController.Instance.GetLogicData<LevelGuideClientData>().GetLevelGuideInfo(id, LevelGuideClientData.Inside);
        if (guide is null) VXDebug.LogError("局内引导 id 不对 :" + id);   // the level can be played without it
        return guide is { is_complete: false };
    }

    public virtual void UseOutSideRequest()
    {
        QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.Idle);
        var delay = Board?.OutsideItemStepDelay() ?? 0;
        if (delay >= 1)
        {
            OutsideItemStepDelay = delay;
            RaiseGameReadyEvent();
        }
        else if (_use_outSide_item) DelayUseOutSideRequest();
        else
        {
            UseRepeatWinRequest();
            RaiseGameReadyEvent();
        }
    }

    /// <summary>The boosters come now. The core tells when they are there.</summary>
    public virtual void DelayUseOutSideRequest()
    {
        (_use_outSide_item, OutsideItemStepDelay) = (false, NothingPending);
        QmRequest.UseOutsideItem(NativeCoreImport.Context, _use_avion, _use_bomb, _use_rainbow);
    }

    public virtual void OnNotifyGameStateChanged(GameEventArgs? args)
    {
        if (OutsideItemStepDelay != 0 || args is not GamePlayStateChangedArg { State: PlayState } || !NativeCoreImport.Context.IsStable) return;
        if (_use_outSide_item)
        {
            DelayUseOutSideRequest();
            return;
        }
        OutsideItemStepDelay = NothingPending;
        UseRepeatWinRequest();
    }

    static RepeatWinRewardClientData Streak => DataSyncController.Instance.GetLogicData<RepeatWinRewardClientData>();

    static bool HasStreakGifts => Streak.HasReward && Board?.MapInfo is { LevelModel: 1 };

    /// <summary>Something that the player has earned or chosen for this level comes when its guide is over.</summary>
    public bool HasGiftsToCome => _use_outSide_item || HasStreakGifts;

    /// <summary>The gifts for winning in a row come, once a level, and play begins when the core tells that they are there.</summary>
    public virtual void UseRepeatWinRequest()
    {
        if (CurLevelHasSendRepeatWin) return;
        if (!HasStreakGifts)
        {
            RaiseGameReadyEvent();
            return;
        }
        Streak.FetchRewardOffline();
        QmRequest.UserRepeatWin(NativeCoreImport.Context);
        CurLevelHasSendRepeatWin = true;
    }

    /// <summary>Play begins.</summary>
    public virtual void RaiseGameReadyEvent()
    {
        if (HasSendGameReady) return;
        GameEventManager.Instance.RaiseEvent(GAME_READY);
        LuaService.Instance.FireEvent(GAME_READY);
        HasSendGameReady = true;
        (CurLevelBomb, CurrentGoldCost) = (0, 0);
        LevelSteps.Clear();
    }

    /// <summary>The guide within the level has ended.</summary>
    public virtual void OverLevelGuide()
    {
        QmInputManager.Instance?.ChangeImputMode(QmInputManager.InputMode.Idle);
        GameEventManager.Instance.RaiseEvent(PAUSE_GAME);
        UseOutSideRequest();
    }
}
