using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>The object rests on its cell, and now and then does something of its own accord.</summary>
public sealed class QmEntityIdleState : QmEntityState
{
    const int DoubleBomb = 50102;   // it goes off as soon as it is there

    int idleOcc;   // chance of a little extra, in per cent
    float InvTime;   // seconds to the next chance
    float lifeTime;   // seconds that the extra goes on

    public override void OnEnter()
    {
        (idleOcc, InvTime, lifeTime) = (0, 0, 0);
        UpdateHp();
        if (!controller.IsCrashCollect) controller.SetHpSkin();
        if (controller.EntityID != DoubleBomb) GameHelper.EntityPlayAnimation(controller, Breath);
    }

    public override void OnHpChanged() => UpdateHp();

    void UpdateHp()
    {
        var hp = controller.Hp;
        if (hp <= 1 && !controller.IsShrinkObstacle) GameHelper.EntityPlayAnimation(controller, controller.IsVacuums ? Idle2 : Idle);
        else if (controller.IsBigObstacol && hp is 4 or 5) GameHelper.EntityPlayAnimation(controller, hp == 4 ? Idle_Loop_4 : Idle_Loop_5);
        else if (hp == 2 && controller.IsIce_Sculture) GameHelper.EntityPlayAnimation(controller, Idle_Loop_2);

        if (controller.GetPieceInfo() is not { PropIdleOcc.IntValue: > 0 and var chance } info || hp < info.PropHp.IntValue) return;
        idleOcc = chance;
        WaitForChance();
    }

    void WaitForChance() => InvTime = VX.Core.QmCore.Data.QmConfig.Instance.LogicConfig.IdleOcc_Inv * Time.FixedStep;

    public override void Update()
    {
        if (lifeTime > 0)
        {
            lifeTime -= Time.Delta;
            if (lifeTime <= 0) GameHelper.EntityPlayAnimation(controller, Breath);
            return;
        }
        if (controller.playIdleRandAnim) Enliven();
        if (idleOcc == 0 || (InvTime -= Time.Delta) > 0) return;
        WaitForChance();
        if (Random.Shared.Next(100) < idleOcc) Enliven();
    }

    /// <summary>Colours and specials have a little animation to spare here, under the name of a state that they don't use.</summary>
    void Enliven()
    {
        controller.playIdleRandAnim = false;
        if (controller.Hp == 0) lifeTime = GameHelper.EntityPlayAnimation(controller, Idle1);
    }

    public override void OnLeave() => controller.playIdleRandAnim = false;
}
