/*
 * Plays the move animation for a configured number of ticks and then makes the object idle.
 */
using VX.Core.QmCore.Data;

/// <summary>A water lily moves on.</summary>
public sealed class QmEntityLotusBaseState : QmEntityState
{
    const string LOTUSBASE_ANINAME = "I_LotusBase_Move";

    float lifeTime;

    public override void OnEnter()
    {
        lifeTime = QmConfig.Instance.LogicConfig.tick_lotus_move * Time.FixedStep;
        // The animation is given the same time as the countdown in Update, so the two match.
        controller.PlayAnimation(LOTUSBASE_ANINAME, stopUpdateAfterAnim: true, time: lifeTime);
    }

    public override void Update()
    {
        lifeTime -= Time.Delta;
        if (lifeTime <= 0) controller.ChangeState(EEntityState.Idle);
    }
}
