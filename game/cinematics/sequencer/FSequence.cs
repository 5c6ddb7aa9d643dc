/// <summary>A staged scene: timelines on which events happen to somebody or something. It is a template; content/README.md tells how to write one.</summary>
/// <remarks>
/// The play head moves by at most a frame at a time, however late the game's frames are, so no event is missed. Events may pause, jump,
/// stop or destroy their own sequence at any moment.
/// </remarks>
public sealed class FSequence : Component, IAiSequence
{
    const int Stopped = -1;
    const float Tolerance = 0.001f;   // frames

    List<FTimeline> timelines = [];
    bool IsInit;
    int run;   // changes whenever the play head is taken elsewhere: a step under way ends then

    /// <summary>In seconds.</summary>
    [Authored(Required = true)] public float Lasts { get; set; }
    [Authored] public int FrameRate { get; set; } = 30;

    /// <summary>Below 0 it plays backwards, from its end.</summary>
    [Authored] public float Speed { get; set; } = 1;

    [Authored] public bool PlayOnStart { get; set; }
    [Authored] public bool Loop { get; set; }

    /// <summary>It goes on while the game's time stands still.</summary>
    [Authored] public bool InRealTime { get; set; }

    /// <summary>The play head has reached the end; backwards, the beginning.</summary>
    public event Action<FSequence>? OnFinishedCallback;
    public event Action<FSequence>? OnStopCallback;
    public event Action<FSequence>? OnPausedCallback;

    /// <summary>The play head has moved by so many seconds.</summary>
    public event Action<float>? OnCurrentTimeCallback;

    /// <summary>It is over, however that came.</summary>
    public event Action? Ended;

    /// <summary>The number and the path that its player knows it by.</summary>
    public int ID { get; set; }
    public string Path { get; set; } = "";

    /// <summary>Everybody and everything that has a part in it.</summary>
    public HashSet<Transform?> Cast => [.. timelines.Select(static part => part.Actor)];

    /// <inheritdoc/>
    public Transform? Lead { get; set; }

    /// <summary>When the line began that somebody says just now; null for none.</summary>
    internal float? LineSince { get; set; }

    /// <summary>Another sequence moves it.</summary>
    public bool IsFollowing { get; set; }

    public bool IsPlaying { get; private set; }

    /// <summary>An event holds all that come after it, until somebody lets the sequence go on.</summary>
    public bool pauseFollowingEvents { get; private set; }

    /// <summary>In seconds; below 0 while it is stopped.</summary>
    public float CurrentTime { get; private set; } = Stopped;

    public int CurrentFrame => CurrentTime < 0 ? Stopped : (int)MathF.Floor(CurrentTime * FrameRate + Tolerance);
    public int Length => FrameFrom(Lasts);

    public bool IsStopped => CurrentTime < 0;
    public bool IsPaused => !IsPlaying && !IsStopped;
    public bool IsFinished => IsPaused && IsAtEnd;

    bool IsPlayingForward => Speed >= 0;
    bool IsAtEnd => IsPlayingForward ? CurrentTime >= Lasts : CurrentTime <= 0;

    /// <summary>The first frame at which that moment has come: whoever jumps there has left behind what ends then.</summary>
    internal int FrameFrom(float time) => (int)MathF.Ceiling(time * FrameRate - Tolerance);

    /// <summary>A moment may lie within a frame. Whoever stays in the frame stays at the moment, so nothing begins twice.</summary>
    float TimeOf(int frame) => frame == CurrentFrame ? CurrentTime : Math.Clamp(frame / (float)FrameRate, 0, Lasts);

    protected override void OnStart()
    {
        if (PlayOnStart) Play();
    }

    protected override void OnUpdate()
    {
        if (!IsPlaying || IsFollowing) return;
        if (Lead is not null && (AgentService.Instance.IsQuiet || LineSince is null && PopupChat.IsAnybodyHeard))
            CurrentTime = LineSince ?? CurrentTime;   // what people tell waits for the player, who then hears all of the line
        else Advance(Speed * (InRealTime ? Time.RealDelta : Time.Delta));
    }

    protected override void OnDestroy() => Stop();

    /// <summary>Plays from the beginning, or goes on where it was paused.</summary>
    public void Play() => Play(IsPlayingForward ? 0 : Length);

    /// <inheritdoc cref="Play()"/>
    public void Play(int startFrame)
    {
        if (IsPlaying) return;
        Init();
        if (!IsStopped) Resume();
        IsPlaying = true;
        MoveTo(TimeOf(startFrame));
        Dispatch(CurrentTime);
    }

    void Init()
    {
        if (IsInit) return;
        IsInit = true;
        timelines = [];
        Object.GetAllBelow(timelines);
        foreach (var timeline in timelines) timeline.Init(this);
    }

    void Advance(float seconds)
    {
        var started = ++run;
        var frame = 1f / FrameRate;
        for (var left = MathF.Abs(seconds); left > 0 && IsPlaying && run == started; left -= frame)
        {
            var before = CurrentTime;
            MoveTo(Math.Clamp(before + MathF.CopySign(MathF.Min(left, frame), seconds), 0, Lasts));
            Dispatch(before);
        }
        if (IsPlaying && run == started && IsAtEnd) Finish();
    }

    void Finish()
    {
        OnFinishedCallback?.Invoke(this);
        if (!this.Alive() || IsStopped) return;
        if (Loop)
        {
            Stop();
            Play();
            return;
        }
        Pause();
        Ended?.Invoke();
    }

    /// <summary>A step of the sequence that this one follows.</summary>
    public void UpdateFollowing(float seconds)
    {
        if (IsPlaying && seconds > 0) Advance(seconds);
    }

    void MoveTo(float time)
    {
        var moved = time - CurrentTime;
        CurrentTime = time;
        OnCurrentTimeCallback?.Invoke(moved);
    }

    /// <param name="before">Where the play head has come from.</param>
    void Dispatch(float before)
    {
        var started = run;
        foreach (var timeline in timelines)
        {
            if (pauseFollowingEvents || run != started || IsStopped) return;
            timeline.Dispatch(CurrentTime, IsPlayingForward ? null : before);
        }
    }

    public void Pause()
    {
        if (!IsPlaying) return;
        IsPlaying = false;
        foreach (var timeline in timelines) timeline.Each(static happening => happening.CallPause());
        OnPausedCallback?.Invoke(this);
    }

    public void PauseFollowingEvents(bool pause)
    {
        pauseFollowingEvents = pause;
        if (pause) Pause();
    }

    public void Resume()
    {
        if (IsPlaying) return;
        IsPlaying = true;
        foreach (var timeline in timelines) timeline.Each(static happening => happening.CallResume());
    }

    public void Stop()
    {
        if (IsStopped) return;
        run++;
        (IsPlaying, pauseFollowingEvents) = (false, false);
        Rewind();
        CurrentTime = Stopped;
        OnStopCallback?.Invoke(this);
        Ended?.Invoke();
    }

    void Rewind()
    {
        for (var i = timelines.Count - 1; i >= 0; i--) timelines[i].Stop();
    }

    /// <summary>Takes the play head to a frame. What it passes over happens only where that was asked for; backwards all begins anew.</summary>
    public void SetCurrentTime(int frame)
    {
        run++;
        var time = TimeOf(frame);
        if (time < CurrentTime || !IsPlayingForward) Rewind();
        else if (time > CurrentTime)
            foreach (var timeline in timelines) timeline.Skip(CurrentTime, time);
        MoveTo(time);
        Dispatch(time);
    }

    /// <inheritdoc cref="SetCurrentTime"/>
    public void SetCurrentFrame(int frame) => SetCurrentTime(frame);

    /// <summary>Looks for those who were not there when it began.</summary>
    public void ReAwake()
    {
        foreach (var timeline in timelines) timeline.FindOwner();
    }

    /// <summary>Lets all events load what they will need.</summary>
    public void Preload()
    {
        Init();
        foreach (var timeline in timelines) timeline.Preload();
    }

    void IAiSequence.Play() => Play();

    void IAiSequence.Resume()
    {
        PauseFollowingEvents(false);
        if (IsPaused) Play(CurrentFrame);
    }

    void IAiSequence.End()
    {
        Stop();
        Object.DestroyNow();
    }
}
