using Engine.Motion;

namespace VX.Game.Anim.Panel;

/// <summary>Plays a panel's states with the clip player on the same object.</summary>
/// <remarks>The clips themselves say when they start and end, by calls that may also stand in their files.</remarks>
public sealed class PanelAnimationOverall : PanelAnimation
{
    string played = "", lastParameter = "";

    public ClipPlayer? engineAnimation { get; private set; }

    protected override void OnCreate()
    {
        engineAnimation = Get<ClipPlayer>();
        if (engineAnimation is null)
        {
            VXDebug.LogError("[PanelAnimationOverall][Awake]Animation null: " + Object.Name);
            return;
        }
        engineAnimation.PlaysOnEnable = false;
        foreach (var state in data.states)
        {
            if (state.clip is not { } clip) continue;
            var place = engineAnimation.Clips.FindIndex(known => known.Name == clip.Name);
            if (place < 0) engineAnimation.Clips.Add(Speaking(clip));
            else engineAnimation.Clips[place] = Speaking(clip);
        }
    }

    /// <summary>A clip of this player's own, since others who play the same one must not hear its calls.</summary>
    static Clip Speaking(Clip clip)
    {
        TimedEvent[] calls = [new(0, nameof(OnAnimationEventStart)), new(clip.Length, nameof(OnAnimationEventEnd))];
        var missing = calls.Where(call => !Array.Exists(clip.Events, known => known.Name == call.Name));
        return new Clip(clip.Name, clip.Length, clip.Tracks) { Wrap = clip.Wrap, Events = [.. missing, .. clip.Events] };
    }

    public override float Play(string parameter)
    {
        currPlayParameter = parameter;
        if (engineAnimation is null || !Object.ActiveInHierarchy) return 0;
        if (data.FindWithParameter(parameter) is not { clip: { } clip } state) return 0;
        played = $"{parameter}+{state.name}";
        PlayClip(clip.Name);
        return clip.Length;
    }

    void PlayClip(string name)
    {
        engineAnimation!.Stop();
        engineAnimation.Play(name);
    }

    /// <summary>Shows how the parameter's state begins, and moves nothing.</summary>
    public void ResetAnimation(string parameter)
    {
        if (data.FindWithParameter(parameter)?.clip is not { } clip || engineAnimation is null) return;
        PlayClip(clip.Name);
        engineAnimation.Sample();
        engineAnimation.Stop();
    }

    /// <param name="paras">Parameter and state with a "+" between them; without them they are those of the last play.</param>
    public void OnAnimationEventStart(string? paras)
    {
        if (!Split(paras, out var parameter, out var state)) return;
        if (parameter != lastParameter && lastParameter != "") OnAnimationEndState();
        lastParameter = parameter;
        OnAnimationStartState(parameter, state);
    }

    /// <inheritdoc cref="OnAnimationEventStart"/>
    public void OnAnimationEventEnd(string? paras)
    {
        if (!Split(paras, out var parameter, out var state) || data.FindWithParameter(parameter) is not { clip: { } clip } ended) return;
        if (ended.loop) PlayClip(clip.Name);
        else if (data.FindTransitionOutWithState(state) is { } next) Play(next.parameter);
        else
        {
            OnAnimationEndState();
            lastParameter = parameter;
        }
    }

    bool Split(string? paras, out string parameter, out string state)
    {
        var parts = (string.IsNullOrEmpty(paras) ? played : paras).Split('+', StringSplitOptions.RemoveEmptyEntries);
        (parameter, state) = parts.Length == 2 ? (parts[0], parts[1]) : ("", "");
        return parts.Length == 2;
    }
}
