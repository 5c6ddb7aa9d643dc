namespace Engine.Motion;

/// <summary>Plays clips by states that follow each other when parameters say so.</summary>
public sealed class Animator : Component
{
    readonly Dictionary<string, float> values = [];
    AnimatorLayer[] layers = [];
    AnimatorData? data;

    [Authored]
    public AnimatorData? Data
    {
        get => data;
        set
        {
            data = value;
            layers = [.. (data?.Layers ?? []).Select((states, index) => new AnimatorLayer(this, states, index))];
            Restart();
        }
    }

    [Authored] public float Speed { get; set; } = 1;

    /// <summary>A layer has come into a state.</summary>
    public event Action<AnimatorLayer>? Entered;

    /// <summary>A layer is about to leave its state.</summary>
    public event Action<AnimatorLayer>? Exited;

    public ReadOnlySpan<AnimatorLayer> Layers => layers;

    /// <summary>Sets a parameter; an unknown one is ignored, since callers often address several animators at once.</summary>
    public void Set(string parameter, float value)
    {
        if (values.ContainsKey(parameter)) values[parameter] = value;
    }

    public void Set(string parameter, bool value) => Set(parameter, value ? 1 : 0);

    /// <summary>Sets a trigger: the next change of state that waits for it happens and uses it up.</summary>
    public void Trigger(string parameter) => Set(parameter, 1);

    public void ResetTriggers()
    {
        foreach (var parameter in data?.Parameters ?? [])
            if (parameter.Kind == ParameterKind.Trigger) values[parameter.Name] = 0;
    }

    /// <summary>The value of a parameter, with 1 for true; 0 for an unknown one.</summary>
    public float Value(string parameter) => values.GetValueOrDefault(parameter);

    /// <summary>Goes to a state now; false where the layer has none of that name.</summary>
    /// <param name="at">The part of the clip to start from.</param>
    /// <param name="fade">How many seconds the old pose takes to fade out.</param>
    public bool Play(string state, float at = 0, float fade = 0, int layer = 0)
    {
        if (layer >= layers.Length || layers[layer].Find(state) is not { } found) return false;
        layers[layer].Enter(found, at, fade);
        return true;
    }

    /// <summary>Notes how what a state moves is now, so that it returns to this at the state's end; for who changes the same things before the state begins.</summary>
    public void Prepare(string state)
    {
        foreach (var layer in layers) layer.Prepare(state);
    }

    /// <summary>Moves on by hand, also backwards. While the component runs, every frame does it.</summary>
    public void Advance(float seconds)
    {
        foreach (var layer in layers) layer.FollowWays();   // all before any poses, so that fades leave from what was seen last
        foreach (var layer in layers) layer.Advance(seconds);
    }

    /// <summary>Starts over: parameters, and every layer in its first state.</summary>
    public void Restart()
    {
        values.Clear();
        foreach (var parameter in data?.Parameters ?? []) values[parameter.Name] = parameter.Value;
        foreach (var layer in layers) layer.Reset();
        if (IsRunning) Start();
    }

    protected override void OnEnable()
    {
        if (layers.Length > 0 && !layers[0].HasStarted) Start();
    }

    protected override void OnAnimate() => Advance(Time.Delta * Speed);

    /// <summary>An object that was away starts over; the component's own switch only pauses.</summary>
    protected override void OnDisable()
    {
        if (!Object.ActiveInHierarchy) Restart();
    }

    void Start()
    {
        foreach (var layer in layers) layer.Enter(layer.States[0], 0, 0);
    }

    internal bool TryTake(AnimatorWay way)
    {
        foreach (var condition in way.Conditions)
            if (!condition.Holds(values[condition.Parameter.Name])) return false;
        foreach (var condition in way.Conditions)
            if (condition.Parameter.Kind == ParameterKind.Trigger) values[condition.Parameter.Name] = 0;
        return true;
    }

    internal void TellEntered(AnimatorLayer layer) => Entered?.Invoke(layer);

    internal void TellExited(AnimatorLayer layer) => Exited?.Invoke(layer);
}

/// <summary>One set of states of an animator, in one of them at a time.</summary>
public sealed class AnimatorLayer
{
    readonly Animator animator;
    readonly Poser poser;
    Playhead head;
    float fade, fadeLeft;
    bool fading;
    int entries;

    internal AnimatorLayer(Animator animator, AnimatorState[] states, int index)
    {
        this.animator = animator;
        poser = new Poser(animator, isOverlay: index > 0);
        (States, State, Index) = (states, states[0], index);
    }

    public int Index { get; }
    public AnimatorState[] States { get; }
    public AnimatorState State { get; private set; }
    public float Length => State.Clip.Length;

    /// <summary>Seconds within the clip's current round.</summary>
    public float Time => head.Time;

    /// <summary>How often the clip has played, with the current round's part behind the point.</summary>
    public float Progress => Length > 0 ? head.Rounds + head.Time / Length : 1;

    internal bool HasStarted { get; private set; }

    internal void Reset() => HasStarted = false;

    internal void Prepare(string name)
    {
        if (Find(name) is { } state) poser.Prepare(state.Clip);
    }

    internal AnimatorState? Find(string name)
    {
        foreach (var state in States)
            if (state.Name == name) return state;
        return null;
    }

    internal void Enter(AnimatorState next, float at, float fadeSeconds)
    {
        if (HasStarted) animator.TellExited(this);
        HasStarted = true;
        entries++;
        poser.Freeze();
        (fade, fadeLeft, fading) = (fadeSeconds, fadeSeconds, true);
        State = next;
        head = Playhead.At(Math.Clamp(at, 0, 1) * next.Clip.Length);
        animator.TellEntered(this);
    }

    internal void Advance(float seconds)
    {
        var entry = entries;
        var left = seconds * State.Speed;
        fadeLeft -= Math.Abs(seconds);
        while (head.Advance(ref left, Length, State.Clip.Wrap, State.Clip.EventList, out var passed))
        {
            if (passed is null) continue;
            Pose();
            animator.Object.Call(passed.Name, passed.Argument);
            if (entry != entries) return;   // whoever was called went to another state
        }
        Pose();
    }

    internal void FollowWays()
    {
        foreach (var way in State.Ways)
        {
            if (way.To == State && !way.Repeats || Progress < way.After || !animator.TryTake(way)) continue;
            Enter(way.To, 0, way.Fade);
            return;
        }
    }

    void Pose()
    {
        if (!fading)
        {
            poser.Pose(State.Clip, Time);
            return;
        }
        fading = fadeLeft > 1e-5f;
        poser.Fade(State.Clip, Time, fading ? 1 - fadeLeft / fade : 1);
    }
}
