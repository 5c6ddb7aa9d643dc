using System.Numerics;
using Engine.Motion;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static coremsg.QmEnumCrashSource;
using static coremsg.QmEnumCrashType;
using static coremsg.QMEnumDirection;
using static QmCore.Data.QmAnimationStateDefine;
using static QmCore.Data.QmAnimationStateDefine.State;
using PieceIds = MatchCore.PieceIds;

/// <summary>The object is destroyed: it bursts, or melts into a new special, and leaves the board.</summary>
public sealed class QmEntityCrashState : QmEntityState
{
    [RowOf(typeof(AudioEventBase))] const int PlaneAudio = 40116, RainbowAudio = 40120;
    const int IcecubeEffect = 1211, EndingOrder = 100;
    [RowOf(typeof(QmEffectInfo))] const int RainbowHitEffect = 1039, NewSpecialEffect = 1159;
    const float DoubleBombTime = 6, GiftWait = 2.45f;   // seconds

    float _time, _totalTime;   // seconds left, and in all
    float _repeatWinBornTime;   // until a gift for winning in a row begins
    bool isMerging;
    Vector3 start;

    public override void OnEnter()
    {
        _repeatWinBornTime = controller.CrashType == EN_CT_RepeatWinItem ? GiftWait : 0;
        if (_repeatWinBornTime == 0) Begin();
    }

    void Begin()
    {
        _time = _totalTime = controller.TickDuration * Time.FixedStep;
        isMerging = false;
        if (controller.GetPieceInfo() is not { } info) return;
        controller.Event?.ResetDieEffect();
        controller.Event?.PlayDieEffect();
        if (controller.CrashSource == EN_RAINBOW_BOMB && controller.IsRainbow) PlayOnCell(NewSpecialEffect, 59);
        if (controller.IsIcecube) PlayOnPiece(IcecubeEffect, 100);

        var type = controller.CrashType;
        if (controller.Looks?.Crash() is { } own) _time = _totalTime = own;
        else if (controller.Ending is { } ending) End(ending);
        else if (!info.PropDirectDie.BoolValue && type is >= EN_CT_FOUR_V and <= EN_CT_WINDOW) Merge();
        else if (!info.PropDirectDie.BoolValue && QmImportLogic.IsBombCrash(type) && LayerItemContains(info.ItemType)) Burst();   // as long as the blast takes
        else if (type == EN_CT_RAINBOW) EndInRainbow();
        else _time = _totalTime = PlainTime(type);
    }

    void End(Ending ending)
    {
        var shown = GameHelper.EntityPlayAnimation(controller, ending.Shows);
        if (ending.TakesItsTime) _time = _totalTime = shown;
        if (ending.Audio > 0) AudioManager.Instance.PlayAudio(ending.Audio);
        if (ending.Effect > 0) PlayOnPiece(ending.Effect, EndingOrder);
    }

    /// <summary>The pieces of a match that makes a special fly together.</summary>
    void Merge()
    {
        _time = _totalTime = Math.Max(1, QmConfig.Instance.BombConfig.create_bomb_frame) * Time.FixedStep;
        (isMerging, start) = (true, controller.PositionV3);
        GameHelper.EntityPlayAnimation(controller, MergeAnimation(controller), _totalTime);
    }

    /// <summary>Which way a piece is drawn into the new special.</summary>
    public static State MergeAnimation(QMEntityController piece) => piece.ObliqueDirection switch
    {
        1 or 4 => Merge_TopLeft,
        2 or 3 => Merge_TopRight,
        _ => piece.Direction switch
        {
            EN_DIRECTION_UP or EN_DIRECTION_DOWN => Merge_Up,
            EN_DIRECTION_RIGHT or EN_DIRECTION_LEFT => Merge_Left,
            _ => None,
        },
    };

    /// <summary>A rainbow's light has struck the piece; it is gone when the core's time is over.</summary>
    void EndInRainbow()
    {
        PlayOnPiece(RainbowHitEffect, controller.RenderOrder + 202);
        AudioManager.Instance.PlayAudio(RainbowAudio);
        if (controller.IsRainbow) GameHelper.EntityPlayAnimation(controller, Blast_Disappear);
        else if (controller.CrashSource != EN_RAINBOW_BOMB) Burst();
    }

    float PlainTime(coremsg.QmEnumCrashType type)
    {
        if (controller.EntityID == QmConfig.Instance.ItemIdConfig.Avion)
        {
            AudioManager.Instance.PlayAudio(PlaneAudio);
            return GameHelper.EntityPlayAnimation(controller, Blast_Hit);
        }
        if (controller.EntityID == PieceIds.BigArea && type == EN_CT_BOMB_BB) return DoubleBombTime;
        var burst = Burst();
        return type is EN_CT_BOMB_H or EN_CT_BOMB_V or EN_CT_BOMB_B && !controller.IsIce_Sculture && !controller.IsIcecube ? 0 : burst;
    }

    float Burst() => GameHelper.EntityPlayAnimation(controller, Blast);

    void PlayOnPiece(int effect, int order) => EffectItem.Play(new EffectParams(effect, controller.GameObject, order, controller.Controller!));

    void PlayOnCell(int effect, int order)
    {
        if (controller.Controller!.GetLayoutBlock(controller.Pos) is { } block) EffectItem.Play(new EffectParams(effect, block.Object, order, controller.Controller));
    }

    public override void Update()
    {
        if (_repeatWinBornTime > 0)
        {
            _repeatWinBornTime -= Time.Delta;
            if (_repeatWinBornTime <= 0) Begin();
            return;
        }
        _time -= Time.Delta;
        if (isMerging) controller.PositionV3 = Vector3.Lerp(start, controller.TargetPos, Ease.InExpo.At(Math.Clamp(1 - _time / _totalTime, 0, 1)));
        if (_time > 0) return;
        if (controller.CrashType == EN_CT_RepeatWinItem && controller.CollectTarget is not null) controller.ChangeState(EEntityState.Collect);
        else controller.Remove();
    }

    public override void OnLeave()
    {
        (controller.CrashType, controller.TickDuration, controller.Velocity, controller.Direction) = (EN_CT_INVALID, 0, 0, EN_DIRECTION_NONE);
        controller.Event?.ResetDieEffect();
    }

    /// <summary>The types of what is swapped and falls.</summary>
    public static bool LayerItemContains(string type) => type is "Item" or "Item1" or "Item2";
}
