/*
 * Passes an animator's state changes on to GameEventManager: OnCreate subscribes, and both
 * callbacks go through Raise, which builds a new argument for each change.
 */
using Engine.Motion;

/// <summary>Raises an event whenever the animator of its object enters or leaves a state.</summary>
public sealed class StateBehaviourPersisted : Component
{
    Animator? animator;

    protected override void OnCreate()
    {
        animator = Get<Animator>();
        // Without an animator on the object nothing is subscribed, and the component stays silent.
        if (animator is null) return;
        animator.Entered += OnEntered;
        animator.Exited += OnExited;
    }

    void OnEntered(AnimatorLayer layer) => Raise(GameEventDefine.ANIMATOR_ONSTATEENTER, layer);

    void OnExited(AnimatorLayer layer) => Raise(GameEventDefine.ANIMATOR_ONSTATEEXIT, layer);

    void Raise(string name, AnimatorLayer layer) => GameEventManager.Instance.RaiseEvent(
        name, new GameEventDefine.AnimatorStateEventArgs { animator = animator, stateInfo = layer.State, layerIndex = layer.Index });
}
