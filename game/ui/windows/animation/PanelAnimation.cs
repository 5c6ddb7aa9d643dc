namespace VX.Game.Anim.Panel;

/// <summary>Moves a panel by small states: it knows what was asked for, what runs and what ran before.</summary>
public abstract class PanelAnimation : Component
{
    [Flags] public enum Option { Loop = 1 }
    [Flags] public enum Transition { In = 1, Out = 2 }

    /// <summary>Played in the first frame when nothing else was asked for.</summary>
    public const string PARAMETER_ENTRY = "Entry";

    protected string currPlayParameter = "";
    string currAnimationState = "", currAnimationParameter = "", lastAnimationState = "", lastAnimationParameter = "";

    [Authored] public PanelAnimationData data = new();

    protected override void OnStart()
    {
        if (currPlayParameter == "") Play(PARAMETER_ENTRY);
    }

    /// <summary>Plays the state that the parameter stands for.</summary>
    /// <returns>The seconds that it lasts; 0 when nothing plays.</returns>
    public abstract float Play(string parameter);

    /// <summary>The same if the state may follow what runs or ran last.</summary>
    public float PlayWithCheckTransitionIn(string parameter)
    {
        var current = currAnimationParameter != "" ? currAnimationParameter : lastAnimationParameter;
        return current == "" || data.CheckTransitionInWithParameter(current, ref parameter) ? Play(parameter) : 0;
    }

    protected void OnAnimationStartState(string parameter, string state)
    {
        (lastAnimationState, lastAnimationParameter) = (currAnimationState, currAnimationParameter);
        (currAnimationState, currAnimationParameter) = (state, parameter);
    }

    /// <summary>Tells the game by an event with the name of the clip that has ended.</summary>
    protected void OnAnimationEndState()
    {
        (lastAnimationState, lastAnimationParameter) = (currAnimationState, currAnimationParameter);
        (currAnimationState, currAnimationParameter) = ("", "");
        if (data.FindWithState(lastAnimationState)?.clip is { } clip)
            GameEventManager.Instance.RaiseEvent(clip.Name, new GameEventDefine.PanelAnimationEvent { end = true });
    }
}
