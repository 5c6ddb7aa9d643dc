using Engine.Motion;
using Vxf.UI.AnimationOrTween;

namespace Vxf.UI;

/// <summary>Plays a clip on its object forwards or backwards, in real time: the interface moves while the game stands still.</summary>
/// <remarks>It drives the object's clip player or animator by hand, which are switched off meanwhile.</remarks>
public sealed class ActiveAnimation : Component
{
    ClipPlayer? mAnim;
    Animator? mAnimator;
    Direction mLastDirection;
    DisableCondition mDisableDirection;
    bool mNotify;
    string mClip = "";

    /// <summary>The player whose end is being told.</summary>
    public static ActiveAnimation? current { get; private set; }

    /// <summary>Told once when the clip has come to its end; a new play forgets them.</summary>
    public Action? onFinished;

    /// <summary>The object to which the end is told by a call of this name.</summary>
    [Authored] public SceneObject? eventReceiver;
    [Authored] public string callWhenFinished = "";

    /// <summary>The part of its state that an animator has played.</summary>
    public float playbackTime => mAnimator is null ? 0 : Math.Clamp(mAnimator.Layers[0].Progress, 0, 1);

    public bool isPlaying =>
        mAnimator is not null ? playbackTime != (mLastDirection == Direction.Reverse ? 0 : 1)
        : mAnim is { IsPlaying: true, Current: { } state } && !IsAtEnd(state);

    /// <summary>Plays a clip, or the default one; null where the object is not active and is not to be activated.</summary>
    public static ActiveAnimation? Play(
        ClipPlayer anim, string clipName, Direction playDirection,
        EnableCondition enableBeforePlay = EnableCondition.DoNothing, DisableCondition disableCondition = DisableCondition.DoNotDisable)
    {
        if (!Activate(anim.Object, enableBeforePlay)) return null;
        var player = Take(anim.Object, disableCondition);
        (player.mAnim, player.mAnimator) = (anim, null);
        player.PlayClip(clipName, playDirection);
        return player;
    }

    public static ActiveAnimation? Play(ClipPlayer anim, Direction playDirection) => Play(anim, "", playDirection);

    /// <summary>Plays a state of an animator; null as above.</summary>
    public static ActiveAnimation? Play(
        Animator anim, string clipName, Direction playDirection, EnableCondition enableBeforePlay, DisableCondition disableCondition)
    {
        if (enableBeforePlay != EnableCondition.IgnoreDisabledState && !Activate(anim.Object, enableBeforePlay)) return null;
        var player = Take(anim.Object, disableCondition);
        (player.mAnim, player.mAnimator) = (null, anim);
        player.PlayState(clipName, playDirection);
        anim.Advance(0);
        return player;
    }

    static bool Activate(SceneObject go, EnableCondition condition)
    {
        if (!UITools.GetActive(go) && condition == EnableCondition.EnableThenPlay) UITools.SetActive(go, true);
        return UITools.GetActive(go);
    }

    static ActiveAnimation Take(SceneObject go, DisableCondition disableCondition)
    {
        var player = go.GetOrAdd<ActiveAnimation>();
        (player.mDisableDirection, player.onFinished) = (disableCondition, null);
        return player;
    }

    /// <summary>Shows the end of the clip, as the direction has it.</summary>
    public void Finish() => JumpTo(mLastDirection == Direction.Reverse ? 0 : 1);

    /// <summary>Shows the start of the clip, as the direction has it.</summary>
    public void Reset() => JumpTo(mLastDirection == Direction.Reverse ? 1 : 0);

    void JumpTo(float part)
    {
        if (mAnimator is not null) mAnimator.Play(mClip, part);
        else if (mAnim is { IsPlaying: true, Current: { } state }) state.Progress = part;
    }

    protected override void OnStart()
    {
        if (onFinished is not null && eventReceiver is not null) (eventReceiver, callWhenFinished) = (null, "");
    }

    protected override void OnUpdate()
    {
        if (Time.RealDelta == 0) return;
        if (Move(Time.RealDelta)) return;
        Enabled = false;
        if (!mNotify) return;
        mNotify = false;
        TellFinished();
        if (mDisableDirection != DisableCondition.DoNotDisable && (int)mDisableDirection == (int)mLastDirection) UITools.SetActive(Object, false);
    }

    /// <summary>False once the end is reached.</summary>
    bool Move(float seconds)
    {
        if (mAnimator is not null) mAnimator.Advance(mLastDirection == Direction.Reverse ? -seconds : seconds);
        else if (mAnim is { IsPlaying: true, Current: { } state })
        {
            state.Time = Math.Clamp(state.Time + state.Speed * seconds, 0, state.Length);
            mAnim.Sample();
        }
        return isPlaying;
    }

    void TellFinished()
    {
        var outer = current;
        current = this;
        onFinished.Tell(this);
        if (callWhenFinished != "") eventReceiver.OrNone()?.Call(callWhenFinished);
        current = outer;
    }

    void PlayClip(string clipName, Direction playDirection)
    {
        Turn(playDirection);
        mAnim!.Enabled = false;
        if (clipName != "" || !mAnim.IsPlaying) mAnim.Play(clipName);
        if (mAnim.Current is { } state)
        {
            state.Speed = MathF.Abs(state.Speed) * (int)mLastDirection;
            if (IsAtEnd(state)) state.Progress = mLastDirection == Direction.Reverse ? 1 : 0;
        }
        mAnim.Sample();
    }

    /// <summary>A state that plays already turns round where it is.</summary>
    void PlayState(string clipName, Direction playDirection)
    {
        var isSame = Enabled && isPlaying && mClip == clipName;
        Turn(playDirection);
        if (isSame) return;
        mAnimator!.Enabled = false;
        mClip = clipName;
        mAnimator.Play(clipName, mLastDirection == Direction.Reverse ? 1 : 0);
    }

    void Turn(Direction playDirection)
    {
        if (playDirection == Direction.Toggle) playDirection = mLastDirection == Direction.Forward ? Direction.Reverse : Direction.Forward;
        mLastDirection = playDirection;
        Enabled = mNotify = true;
    }

    bool IsAtEnd(ClipState state) => mLastDirection == Direction.Reverse ? state.Time <= 0 : state.Time >= state.Length;
}
