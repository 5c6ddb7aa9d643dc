/// <summary>The object is seen after a delay.</summary>
public sealed class QmEntityShowState : QmEntityState
{
    float delayTime;
    bool isShown;

    public override void OnEnter() => (delayTime, isShown) = (controller.showDelay * Time.FixedStep, false);

    public override void Update()
    {
        // The object is shown in one update and goes to Idle in the next, so even a delay of 0
        // takes two updates.
        if (isShown)
        {
            controller.ChangeState(EEntityState.Idle);
            return;
        }
        delayTime -= Time.Delta;
        if (delayTime > 0) return;
        isShown = true;
        controller.GameObject?.ActiveSelf = true;
    }

    /// <summary>
    /// Cleared, or the next entry would wait again.
    /// </summary>
    public override void OnLeave() => controller.showDelay = 0;
}
