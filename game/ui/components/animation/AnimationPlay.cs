using Engine.Motion;

/// <summary>Plays a part of its player's default clip.</summary>
public sealed class AnimationPlay : Component
{
    [Authored] public ClipPlayer? ani;

    // Where the part begins and ends: 0 is the clip's start, 1 its end.
    [Authored] public float from;
    [Authored] public float to = 1;

    ClipState? played;
    float reached;

    /// <summary>Shows the part's first pose at once.</summary>
    public void PlayAnimation()
    {
        if (ani.OrNone()?.Find() is not { } clip) return;
        ani!.Stop();
        ani.Play(clip.Clip.Name);
        clip.Progress = from;
        ani.Sample();
        (played, reached) = (clip, from);
    }

    protected override void OnLateUpdate()
    {
        if (played is not { } clip) return;
        var isUnderWay = clip.Progress >= reached && clip.Progress < to;   // one that repeats begins anew at its end
        reached = clip.Progress;
        if (isUnderWay && ani!.IsPlaying) return;
        played = null;
        if (ani!.Current != clip) return;   // somebody plays another clip meanwhile
        clip.Progress = to;
        ani.Sample();
        ani.Stop();
    }
}
