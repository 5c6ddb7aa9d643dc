namespace Engine.Motion;

/// <summary>An animation that plays, has played or will play on a track of a skeleton.</summary>
public sealed class SkeletonPlay(SkeletonAnimation animation, int track, bool loop)
{
    internal Playhead Head;

    public SkeletonAnimation Animation { get; } = animation;
    public string Name => Animation.Name;
    public int Track { get; } = track;
    public bool Loop { get; set; } = loop;
    public float Speed { get; set; } = 1;

    /// <summary>Seconds in which the pose before it fades into this one.</summary>
    public float Mix { get; set; } = animation.Mix;

    /// <summary>It has come to its end and only holds the last pose.</summary>
    public bool IsOver => Head.IsOver;

    /// <summary>Seconds within the current round.</summary>
    public float Time
    {
        get => Head.Time;
        set => Head = Playhead.At(value);
    }
}

/// <summary>What one track of a skeleton plays, and what waits behind it.</summary>
sealed class SkeletonTrack
{
    public readonly Queue<SkeletonPlay> Waiting = new();
    public SkeletonPlay? Playing;
}
