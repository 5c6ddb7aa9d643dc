/// <summary>The piece answers a tap, and then rests.</summary>
public sealed class QmEntityTapAniState : QmEntityState
{
    /// <summary>
    /// Seconds left of the tap animation, whose length EntityPlayAnimation returns.
    /// </summary>
    float _total_time;

    public override void OnEnter()
    {
        QmInputManager.Instance?.ResumeHint();
        _total_time = GameHelper.EntityPlayAnimation(controller, controller.GetTapAni());
    }

    public override void Update()
    {
        _total_time -= Time.Delta;
        // An animation of length 0 ends the state in the first update.
        if (_total_time <= 0) controller.ChangeState(EEntityState.Idle);
    }
}
