using Engine.Motion;
using Vxf.UI.AnimationOrTween;

namespace Vxf.UI;

/// <summary>Plays a clip or an animator state forwards or backwards, and tells when it has ended.</summary>
public sealed class PlayAnimation : Component
{
    bool mActivated;

    /// <summary>Whose end is being told.</summary>
    public static PlayAnimation? current { get; private set; }

    [Authored] public ClipPlayer? target;

    /// <summary>Plays in place of the target while none is set. Where neither is, the first one on the object or below it does.</summary>
    [Authored] public Animator? animator;
    [Authored] public string clipName = "";
    [Authored] public Trigger trigger;
    [Authored] public Direction playDirection = Direction.Forward;
    [Authored] public bool resetOnPlay;
    [Authored] public EnableCondition ifDisabledOnPlay;
    [Authored] public DisableCondition disableWhenFinished;

    public Action? onFinished;

    public void PlayForward() => Play(true);

    public void PlayReverse() => Play(false);

    /// <param name="onlyIfDifferent">Does nothing when it has played that way last.</param>
    public void Play(bool forward, bool onlyIfDifferent = true)
    {
        if (target is null && animator is null) return;
        if (onlyIfDifferent && forward == mActivated) return;
        mActivated = forward;

        var direction = forward ? playDirection : (Direction)(-(int)playDirection);
        var player = target is not null
            ? ActiveAnimation.Play(target, clipName, direction, ifDisabledOnPlay, disableWhenFinished)
            : ActiveAnimation.Play(animator!, clipName, direction, ifDisabledOnPlay, disableWhenFinished);
        if (player is null) return;
        if (resetOnPlay) player.Reset();
        player.onFinished += OnFinished;
    }

    /// <summary>Nothing moves before the first play.</summary>
    protected override void OnStart()
    {
        if (target is null && animator is null) animator = Object.GetBelow<Animator>();
        if (animator is null) target ??= Object.GetBelow<ClipPlayer>();
        if (animator is not null) animator.Enabled = false;
        else if (target is not null) target.Enabled = false;
    }

    void OnFinished()
    {
        var outer = current;
        current = this;
        onFinished.Tell(this);
        current = outer;
    }
}
