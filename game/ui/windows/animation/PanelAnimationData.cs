using Engine.Motion;

namespace VX.Game.Anim.Panel;

/// <summary>What a panel can play: states with a clip each, the names by which they are asked for, and which follow each other.</summary>
public sealed class PanelAnimationData : IAuthoredValue
{
    [Authored] public List<PanelAnimationDataState> states = [];
    [Authored] public List<PanelAnimationDataParameter> parameters = [];
    [Authored] public List<PanelAnimationDataTransition> transitions = [];

    public PanelAnimationDataState? FindWithState(string name) => states.Find(state => state.name == name);

    /// <summary>The state that a parameter asks for.</summary>
    public PanelAnimationDataState? FindWithParameter(string parameter) =>
        parameters.Find(known => known.parameter == parameter) is { } found ? FindWithState(found.state) : null;

    /// <summary>Whether a parameter may be played after another. A state with ways in is entered only from where they begin.</summary>
    /// <param name="next">Becomes the parameter that the way names.</param>
    public bool CheckTransitionInWithParameter(string current, ref string next)
    {
        if (FindWithParameter(current) is not { } from) return true;
        var target = FindWithParameter(next)?.name ?? next;
        var isFree = true;
        foreach (var way in transitions)
        {
            if (!way.type.HasFlag(PanelAnimation.Transition.In) || !way.destinatioin.Contains(target)) continue;
            isFree = false;
            if (way.source != from.name) continue;
            next = way.destinatioin;
            return true;
        }
        return isFree;
    }

    /// <summary>The parameter to play when a state has ended; none where nothing follows.</summary>
    public PanelAnimationDataParameter? FindTransitionOutWithState(string state)
    {
        var next = transitions.Find(way => way.type.HasFlag(PanelAnimation.Transition.Out) && way.source == state)?.destinatioin ?? "";
        if (next == "" || next == state) return null;
        var found = parameters.Find(known => known.state == next);
        if (FindWithState(next) is null) VXDebug.LogError("[FindTransitionOutWithState]can't find des state " + next);
        else if (found is null) VXDebug.LogError("[FindTransitionOutWithState]can't find parameter " + next);
        else return found;
        return null;
    }
}

public sealed class PanelAnimationDataState : IAuthoredValue
{
    [Authored] public PanelAnimation.Option option;
    [Authored] public string name = "";
    [Authored] public Clip? clip;

    public bool loop => option.HasFlag(PanelAnimation.Option.Loop);
}

public sealed class PanelAnimationDataParameter : IAuthoredValue
{
    [Authored] public string parameter = "";
    [Authored] public string state = "";
}

/// <summary>A way between states. One out begins by itself when its source has ended; one in allows to come from there.</summary>
public sealed class PanelAnimationDataTransition : IAuthoredValue
{
    [Authored] public PanelAnimation.Transition type;
    [Authored] public string source = "";

    /// <summary>A state for a way out, a parameter for a way in.</summary>
    [Authored] public string destinatioin = "";
}
