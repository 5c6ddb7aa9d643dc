/*
 * Brings out a fragment, flies it to its picture and, after a pause, fills the picture and removes
 * the fragment. InitParam sets the times of the three steps, OnStateChange plays what belongs to
 * the first and the last, and OnAllStateFinished hands over. The picture is looked up by
 * curtain_index at each use, and both uses do without it when there is none.
 */
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A fragment flies into its picture.</summary>
public sealed class QmEntityPuzzleFlyCrashState : QmMoveableState
{
    const int Order = 101, BirthEffect = 1173;
    [RowOf(typeof(AudioEventBase))] const int Sound = 40292;
    [RowOf(typeof(CurveConfigBase))] const int CurveID = 36;
    const int PreWait = 0, Fly = 1, PostWait = 2;

    readonly EntityFlyBezierCurve flight = new();

    public QmEntityPuzzleFlyCrashState() => states.AddRange(default, new(0, Moveable: true, flight), default);

    QMEntityController? Picture => controller.Controller!.GetEntity(controller.curtain_index);

    protected override void InitParam()
    {
        var values = QmFlyCurveHelper.InitCurveParamWithID(CurveID);
        // Without curve values neither the curve nor the step times are set.
        if (values.Count == 0)
        {
            VXDebug.LogError("曲线id不存在 " + CurveID);
            return;
        }
        flight.Init(QmFlyCurveHelper.InitCurveVector3Params(controller.PositionV3, controller.TargetPos), values);
        var config = QmConfig.Instance.CrashConfig;
        SetTicks(PreWait, config.PuzzleEffectBornTick);
        SetTicks(Fly, config.PuzzleEffectFlyTick);
        SetTicks(PostWait, config.PuzzleEffectBornTick);
    }

    /// <summary>
    /// ChangeLifeTime gives back the step with its new time, so the result has to be stored in its
    /// place again.
    /// </summary>
    void SetTicks(int step, uint ticks) => states[step] = states[step].ChangeLifeTime(ticks * Time.FixedStep);

    protected override void OnStateChange(int step)
    {
        if (step == PostWait) GameHelper.EntityPlayAnimation(controller, Vines_Grow1);
        if (step != PreWait) return;
        // Skins count from 1: a picture whose id is Puzzle_Start gives skin1, and one two ids
        // higher gives skin3.
        if (Picture is { } picture) controller.SetSkin("skin" + (picture.EntityID - QmConfig.Instance.ItemIdConfig.Puzzle_Start + 1));
        controller.SetSortingOrder(Order);
        GameHelper.EntityPlayAnimation(controller, Flowerpot_Blast1);
        AudioManager.Instance.PlayAudio(Sound);
        EffectItem.Play(new EffectParams(BirthEffect, controller.GameObject, 100, controller.Controller!));
    }

    protected override void OnAllStateFinished()
    {
        (Picture?.Looks as PuzzleLooks)?.Fill();
        // Only a fragment that has a collect target reports its arrival, and it does so before it
        // is removed.
        if (controller.CollectTarget is not null) QmEntityCollectState.TellReached(controller.CollectId);
        controller.Remove();
    }
}
