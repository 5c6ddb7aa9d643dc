using Engine.Motion;

/// <summary>Brings its animator back to the end of the state in which its object was hidden. It stands behind the animator on the object.</summary>
public sealed class AnimatorStatePersisted : Component
{
    Animator? currAnimator;
    (AnimatorState? State, int Layer) current, left;

    protected override void OnCreate()
    {
        currAnimator = Get<Animator>();
        GameEventManager.Instance.RegisterEvent(GameEventDefine.ANIMATOR_ONSTATEENTER, OnStateEnter);
    }

    protected override void OnEnable()
    {
        if (left.State is { } state) currAnimator?.Play(state.Name, at: 1, layer: left.Layer);
    }

    protected override void OnDisable() => left = current;   // the animator starts over while it is hidden

    protected override void OnDestroy() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.ANIMATOR_ONSTATEENTER, OnStateEnter);

    void OnStateEnter(GameEventArgs? args)
    {
        if (args is GameEventDefine.AnimatorStateEventArgs { animator: { } animator } entered && animator == currAnimator)
            current = (entered.stateInfo, entered.layerIndex);
    }
}
