namespace Engine.Motion;

/// <summary>Plays keyframe clips on its object, one at a time.</summary>
public sealed class ClipPlayer : Component
{
    readonly List<ClipState> states = [];
    ClipState? current;
    Poser? poser;
    int plays;
    bool hasAppeared;

    [Authored] public List<Clip> Clips { get; set; } = [];

    /// <summary>What plays when no name is given; the first clip where none is named.</summary>
    [Authored] public string Default { get; set; } = "";

    /// <summary>Starts the default clip whenever the object appears. The component's own switch only pauses.</summary>
    [Authored] public bool PlaysOnEnable { get; set; } = true;

    /// <summary>A clip that does not repeat has come to its end.</summary>
    public event Action<ClipState>? Finished;

    public bool IsPlaying { get; private set; }

    /// <summary>What plays or has played last.</summary>
    public ClipState? Current => current;

    /// <summary>Every clip with its own time and speed.</summary>
    public IReadOnlyList<ClipState> States => Known;

    List<ClipState> Known
    {
        get
        {
            for (var i = 0; i < Clips.Count; i++)
            {
                if (i == states.Count) states.Add(new ClipState(Clips[i]));
                else if (states[i].Clip != Clips[i]) states[i] = new ClipState(Clips[i]);
            }
            return states;
        }
    }

    /// <summary>The clip of that name, the default one for an empty name, or null.</summary>
    public ClipState? Find(string name = "")
    {
        if (name == "") name = Default;
        foreach (var state in Known)
            if (name == "" || state.Clip.Name == name) return state;
        return null;
    }

    /// <summary>Plays a clip from where its time stands, or anew when that is its end; false without such a clip.</summary>
    public bool Play(string name = "")
    {
        if (Find(name) is not { } state) return false;
        if (IsPlaying && state == current) return true;
        if (state != current && current is not null) current.Time = 0;
        current = state;
        IsPlaying = true;
        plays++;
        state.LeaveEnd();
        return true;
    }

    /// <summary>Stops and rewinds; the pose stays.</summary>
    public void Stop()
    {
        Pause();
        if (current is not null) current.Time = 0;
    }

    /// <summary>Stops where it is; playing the same clip goes on from there.</summary>
    public void Pause()
    {
        IsPlaying = false;
        plays++;
    }

    /// <summary>Applies the pose of the current clip's time now, without events.</summary>
    public void Sample()
    {
        if (current is not null) (poser ??= new Poser(this)).Pose(current.Clip, current.Time);
    }

    /// <summary>Looks up the animated objects now instead of at each clip's first pose.</summary>
    public void Prepare()
    {
        foreach (var state in Known) (poser ??= new Poser(this)).Prepare(state.Clip);
    }

    /// <summary>Looks up the animated objects anew, after children were exchanged.</summary>
    public void Rebind() => poser = null;

    protected override void OnEnable()
    {
        if (PlaysOnEnable && !hasAppeared && !IsPlaying) Play();
        hasAppeared = true;
    }

    protected override void OnDisable()
    {
        if (Object.ActiveInHierarchy) return;
        hasAppeared = false;
        Stop();
    }

    protected override void OnAnimate()
    {
        if (!IsPlaying || current is not { } state) return;
        var left = Time.Delta * state.Speed;
        var play = plays;
        while (state.Advance(ref left, out var passed))
        {
            Sample();
            if (passed is not null) Object.Call(passed.Name, passed.Argument);
            else if (state.Wrap == Wrap.Once)
            {
                Pause();
                Finished?.Invoke(state);
                return;
            }
            if (play != plays) return;   // whoever was called plays something else
        }
        Sample();
    }
}

/// <summary>A clip in a player, with its own place and speed.</summary>
public sealed class ClipState(Clip clip)
{
    Playhead head;

    public Clip Clip { get; } = clip;
    public float Length => Clip.Length;

    /// <summary>1 is as made, less than 0 goes backwards.</summary>
    public float Speed { get; set; } = 1;
    public Wrap Wrap { get; set; } = clip.Wrap;

    public float Time
    {
        get => head.Time;
        set => head = Playhead.At(value);
    }

    /// <summary>The time as a part of the length.</summary>
    public float Progress
    {
        get => Length > 0 ? Time / Length : 0;
        set => Time = value * Length;
    }

    internal bool Advance(ref float seconds, out TimedEvent? passed) => head.Advance(ref seconds, Length, Wrap, Clip.EventList, out passed);

    internal void LeaveEnd()
    {
        if (Speed >= 0 ? Time >= Length : Time <= 0) Time = Speed >= 0 ? 0 : Length;
    }
}
