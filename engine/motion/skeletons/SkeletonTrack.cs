namespace Engine.Motion;

/// <summary>An animation that plays or will play on a track of a skeleton. Once it has ended, the object may stand for a later one.</summary>
public sealed class SkeletonPlay
{
    internal Playhead Head;

    internal SkeletonPlay(int track) => Track = track;

    public SkeletonAnimation Animation { get; private set; } = null!;
    public string Name => Animation.Name;
    public int Track { get; }
    public bool Loop { get; set; }
    public float Speed { get; set; }

    /// <summary>Seconds in which the pose before it fades into this one.</summary>
    public float Mix { get; set; }

    /// <summary>It has come to its end and only holds the last pose.</summary>
    public bool IsOver => Head.IsOver;

    /// <summary>Seconds within the current round.</summary>
    public float Time
    {
        get => Head.Time;
        set => Head = Playhead.At(value);
    }

    internal SkeletonPlay Show(SkeletonAnimation animation, bool loop)
    {
        Animation = animation;
        Loop = loop;
        Speed = 1;
        Mix = animation.Mix;
        Head = default;
        return this;
    }
}

/// <summary>What one track of a skeleton plays, and what waits behind it.</summary>
sealed class SkeletonTrack(int number)
{
    readonly Stack<SkeletonPlay> spare = new();

    public readonly Queue<SkeletonPlay> Waiting = new();
    public SkeletonPlay? Playing;

    public SkeletonPlay Make(SkeletonAnimation animation, bool loop)
    {
        if (!spare.TryPop(out var play)) play = new SkeletonPlay(number);
        return play.Show(animation, loop);
    }

    /// <summary>Pieces change their animation all the time, so that what has ended serves again.</summary>
    public void Keep(SkeletonPlay ended) => spare.Push(ended);
}
