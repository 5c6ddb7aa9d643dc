using MatchCore;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>The object rests on its cell, and now and then does something of its own accord.</summary>
public sealed class QmEntityIdleState : QmEntityState
{
    int idleOcc;   // chance of a little extra, in per cent
    float InvTime;   // seconds to the next chance
    bool wasOver;   // what it plays has ended already before this frame

    public override void OnEnter()
    {
        idleOcc = controller.GetPieceInfo() is { } info && controller.Hp >= info.PropHp.IntValue ? info.PropIdleOcc.IntValue : 0;
        WaitForChance();
        wasOver = false;
        Rest();
    }

    public override void OnHpChanged() => ShowPoints();

    /// <summary>Of all that it could show at rest, its breath comes first, then the skin for its points.</summary>
    void Rest()
    {
        var breathes = controller.EntityID != PieceIds.BigArea && GameHelper.GetAnimationState(controller, Breath) is not null;   // a big bomb goes off as soon as it is there
        if (!breathes) ShowPoints();
        if (!controller.IsCrashCollect) controller.SetHpSkin();
        if (!breathes) return;
        GameHelper.EntityPlayAnimation(controller, Breath);
        if (controller.Graphic?.Playing() is { } breath) breath.Time = Random.Shared.NextSingle() * breath.Animation.Length;   // not all in step
    }

    void ShowPoints()
    {
        if (controller.Looks?.Rest() == true) return;
        var hp = controller.Hp;
        if (hp <= 1 && !controller.IsShrinkObstacle) GameHelper.EntityPlayAnimation(controller, Idle);
        else if (controller.IsBigObstacol && hp is 4 or 5) GameHelper.EntityPlayAnimation(controller, hp == 4 ? Idle_Loop_4 : Idle_Loop_5);
        else if (hp == 2 && controller.IsIce_Sculture) GameHelper.EntityPlayAnimation(controller, Idle_Loop_2);
    }

    void WaitForChance() => InvTime = VX.Core.QmCore.Data.QmConfig.Instance.LogicConfig.IdleOcc_Inv * Time.FixedStep;

    public override void Update()
    {
        var isOver = controller.Graphic?.Playing() is { IsOver: true };
        if (isOver && !wasOver) Rest();   // after a tap, or a little extra; some keep the last pose
        wasOver = isOver;
        if (controller.playIdleRandAnim) Enliven();
        if (idleOcc == 0 || (InvTime -= Time.Delta) > 0) return;
        WaitForChance();
        if (Random.Shared.Next(100) < idleOcc) Enliven();
    }

    void Enliven()
    {
        controller.playIdleRandAnim = false;
        if (controller.Hp == 0) GameHelper.EntityPlayAnimation(controller, Idle1);   // with points it would be the look for one of them
    }

    public override void OnLeave() => controller.playIdleRandAnim = false;
}
