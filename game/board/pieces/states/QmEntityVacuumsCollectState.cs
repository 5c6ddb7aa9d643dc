/*
 * Plays a piece's burst and then sends an effect, not the piece itself, along a curve to the
 * collect target. The base class times the two steps; neither has a curve, so Update moves the
 * effect by hand. At the end the collection is reported and the piece removed, and OnLeave gives
 * the effect back.
 */
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>The piece bursts, and what is left of it flies into a vacuum cleaner.</summary>
public sealed class QmEntityVacuumsCollectState : QmMoveableState
{
    [RowOf(typeof(AudioEventBase))] const int FlightAudio = 40276;
    [RowOf(typeof(CurveConfigBase))] const int CurveID = 36;
    /// <summary>
    /// A collect id of 48800 gives effect 4.
    /// </summary>
    const int FirstEffect = 48796;   // the colour's effect is its collect id without this
    const int Order = 104, EffectOrder = 100, Burst = 0, Fly = 1;

    readonly EntityFlyBezierCurve flight = new();
    EffectItem fly_collect_effect;

    public QmEntityVacuumsCollectState() => states.AddRange(default, default);

    QMEntityController? Cleaner => controller.Controller!.GetEntity(controller.curtain_index);

    protected override void InitParam()
    {
        controller.Event?.ResetDieEffect();
        controller.Event?.PlayDieEffect();
        controller.SetSortingOrder(Order);
        // The flight starts after half of the animation's length.
        states[Burst] = states[Burst].ChangeLifeTime(GameHelper.EntityPlayAnimation(controller, Blast) / 2);
        states[Fly] = states[Fly].ChangeLifeTime(QmConfig.Instance.CrashConfig.CurtainCollectTime * Time.FixedStep);
        // Dropped, so that a flight without a cleaner doesn't touch the effect of an earlier use.
        fly_collect_effect = default;
    }

    protected override void OnStateChange(int step)
    {
        if (step != Fly) return;
        AudioManager.Instance.PlayAudio(FlightAudio);
        // Without a target the curve ends where it starts.
        var target = controller.CollectTarget.OrNone()?.Position ?? controller.PositionV3;
        flight.Init(QmFlyCurveHelper.InitCurveVector3Params(controller.PositionV3, target), QmFlyCurveHelper.InitCurveParamWithID(CurveID));
        if (Cleaner is { } cleaner) fly_collect_effect = EffectItem.Play(new EffectParams(controller.CollectId - FirstEffect, cleaner.GameObject, EffectOrder, controller.Controller!));
        // The effect is played on the cleaner's object, so it is put at the start of the curve at
        // once.
        fly_collect_effect.EffectComp?.Transform.Position = flight.GetPosition(0);
    }

    public override void Update()
    {
        // A lifeTime of 0 is kept out of the division, and the part is held at 1: 0.3 of 0.5
        // seconds is 0.6 of the way.
        if (!stop && curState == Fly && lifeTime > 0) fly_collect_effect.EffectComp?.Transform.Position = flight.GetPosition(Math.Min(elapseTime / lifeTime, 1));
        base.Update();
    }

    /// <summary>A target of the level may count the same pieces.</summary>
    protected override void OnAllStateFinished()
    {
        QmEntityCollectState.TellReached(controller.CollectId);
        // The request is sent just when the cleaner has VacuumLooks and Take returns true;
        // TellReached is called in either case.
        if ((Cleaner?.Looks as VacuumLooks)?.Take() == true) QmRequest.PieceCollectComplete(controller.Controller!.Context, controller.CollectId);
        controller.Remove();
    }

    public override void OnLeave()
    {
        base.OnLeave();
        fly_collect_effect.Recycle();
    }
}
