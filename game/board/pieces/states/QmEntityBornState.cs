using System.Numerics;
using coremsg;
using MatchCore;
using QmCore.Data;
using VX.Common;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static coremsg.QmEnumCreateDataType;
using static GameEventDefine;

/// <summary>A new object comes into view on its cell; specials that the player has earned fly there first.</summary>
public sealed class QmEntityBornState : QmEntityState
{
    const int UsualDuration = 20, SpecialOrder = 104, IcecubeOrder = 105;
    [RowOf(typeof(QmEffectInfo))] const int BoosterEffect = 1066, BonusEffect = 1068, ShownEffect = 1081, MatchEffect = 1159, GiftEffect = 1196;

    static readonly RewardReachedArg reached = new();

    readonly Bezier curve = new();
    readonly WinStreakGift gift = new();
    float updateTime, totalTime;
    Vector3 spawPos;   // on its cell
    EffectItem trail, light;
    bool isFlying, isHidden;

    public override void OnEnter()
    {
        (updateTime, isFlying, isHidden) = (0, false, false);
        if (IsSpecial) controller.SetSortingOrder(SpecialOrder);
        if (controller.IsIcecube) controller.SetSortingOrder(IcecubeOrder);
        switch (controller.BornType)
        {
            case EN_CDT_NORMAL or EN_CDT_FLOWER or EN_CDT_JAM or EN_CDT_BOMB_COMBINE or EN_CDT_GOLD_TOUCH or EN_CDT_BOMB_COMPOUND:
                Appear();
                break;
            case EN_CDT_RAINBOW_BOMB:
                controller.ChangeState(EEntityState.RainbowCharge);
                break;
            case EN_CDT_REPEATWIN_INIT:
                spawPos = controller.PositionV3;
                gift.Begin(controller);
                break;
            default:
                FlyIn();
                break;
        }
    }

    bool IsSpecial => controller.EntityID is >= PieceIds.Area and <= PieceIds.PlaneWithPlane;

    void Appear()
    {
        var configured = (int)QmConfig.Instance.LogicConfig.tick_born_tickcount;
        (updateTime, totalTime) = (0, (configured > 0 ? configured : UsualDuration) * Time.FixedStep);
        GameHelper.EntityPlayAnimation(controller, QmCore.Data.QmAnimationStateDefine.State.Appear);
        if (controller.IsVines) controller.GameObject?.ActiveSelf = false;   // until it is told to which side it grows
        var info = controller.GetPieceInfo()!;
        var type = controller.BornType;
        var effect = type == EN_CDT_BOMB_COMBINE ? (int)QmConfig.Instance.EffectConfig.effect_create_bomb : info.SpawnEffect;
        if (effect > 0) EffectItem.Play(new EffectParams(effect, controller));
        if (type is EN_CDT_BOMB_COMBINE or EN_CDT_REPEATWIN_INIT) light = PlayOnPiece(type == EN_CDT_BOMB_COMBINE ? MatchEffect : GiftEffect, 59);
        if (info.SpawnAudio > 0) AudioManager.Instance.PlayAudio(info.SpawnAudio);
        TellReached();
    }

    /// <summary>From the counter of moves, or the place of the rainbow. Boards without such places let it wait on its cell.</summary>
    void FlyIn()
    {
        var board = controller.Controller!;
        (isFlying, spawPos, totalTime) = (true, controller.PositionV3, controller.TickDuration * Time.FixedStep);
        var isRainbow = controller.BornType == EN_CDT_RAINBOW;
        var anchor = (isRainbow ? board.GetRainbowDummy() : board.GetStepCountDummy()).OrNone()?.Position ?? spawPos;
        var bendsUp = Random.Shared.Next(2) == 0;
        (curve.Start, curve.End) = (anchor with { Z = spawPos.Z }, spawPos);
        curve.CreateMiddle(0.5f * Random.Shared.NextSingle(), bendsUp ? 180 : 0, bendsUp ? Vector3.UnitZ : -Vector3.UnitZ);
        controller.PositionV3 = anchor;
        if (isRainbow) return;

        isHidden = true;
        controller.SkeletonActive = false;
        if (board.LevelState >= (uint)QmEnumLevelStateType.EN_ELST_SUCCESS) trail = PlayOnPiece(BonusEffect, 202);
        else if (board.GetLayoutBlock(controller.Pos) is { } block) EffectItem.Play(new EffectParams(BoosterEffect, block.Object, 101, board));
    }

    public override void Update()
    {
        if (gift.IsUnderWay)
        {
            if (gift.Step(controller)) Land();
            return;
        }
        updateTime += Time.Delta;
        if (isFlying) controller.PositionV3 = curve.GetPointValue(totalTime > 0 ? Math.Min(updateTime / totalTime, 1) : 1);
        else if (Vector3.Distance(controller.PositionV3, Place) > 1) controller.PositionV3 = Place;
        if (updateTime < totalTime) return;
        if (isFlying)
        {
            Land();
            return;
        }
        controller.PositionV3 = Place;
        controller.ChangeState(EEntityState.Idle);
    }

    Vector3 Place => controller.Controller!.GetLayoutPosition(controller.Pos);

    void Land()
    {
        EndFlight();
        Appear();
        PlayOnPiece(ShownEffect, controller.RenderOrder);
    }

    void EndFlight()
    {
        gift.End(controller);
        controller.PositionV3 = spawPos;
        isFlying = false;
        if (isHidden) controller.SkeletonActive = true;
        isHidden = false;
    }

    /// <summary>What it replaces may go now.</summary>
    void TellReached()
    {
        reached.Id = controller.InstanceID;
        GameEventManager.Instance.RaiseEvent(GAME_REWARD_ITEM_REACHED, reached);
    }

    EffectItem PlayOnPiece(int effect, int order) => EffectItem.Play(new EffectParams(effect, controller.GameObject, order, controller.Controller!));

    public override void OnLeave()
    {
        trail.Recycle();
        if (isFlying || gift.IsUnderWay)
        {
            EndFlight();
            TellReached();
        }
        if (IsSpecial) controller.SetSortingOrder(41);
        if (controller.IsIcecube) controller.SetSortingOrder(62);
        light.EffectComp?.SetSortingOrder(controller.RenderOrder - 1 + controller.Controller!.GetBaseOrder());   // it falls with the piece, and behind it
        trail = light = default;   // they would hold the effects' objects for as long as this state waits for its next use
    }
}
