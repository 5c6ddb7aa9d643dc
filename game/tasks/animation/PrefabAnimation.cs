using Engine.Drawing;
using Engine.Physics;
using VX.Game.Anim.Panel;

/// <summary>Moves an object of the garden by small states. Callers name what they want, such as "Browse"; the object's data says what that is.</summary>
public abstract class PrefabAnimation : Component, IPlaysAnimations, IPlaysStates
{
    /// <summary>"Entry" is how an object rests, "Hide" how it isn't there, "Browse" its answer to a tap, "ItemSkin" how it takes on a look that an item has brought.</summary>
    public const string PARAMETER_ENTRY = "Entry", PARAMETER_BROWSE = "Browse", PARAMETER_SELECT = "Select", PARAMETER_SELECTIDLE = "SelectIdle", PARAMETER_HIDE = "Hide",
        PARAMETER_ITEMSKIN = "ItemSkin";

    protected string currPlayParameter = "", currAnimationState = "", currAnimationParameter = "", lastAnimationState = "", lastAnimationParameter = "";

    [Authored] public PanelAnimationData data = new();

    /// <summary>The task of the object, which says how it rests.</summary>
    public int taskId;

    public event Action<string>? AnimationStartEvent;
    public event Action<string>? AnimationEndEvent;
    public virtual bool TellsRounds => false;

    protected override void OnStart()
    {
        if (currPlayParameter == "") Play(PARAMETER_ENTRY);
        foreach (var shown in Object.GetAllBelow<Renderer>(inactiveToo: true))
            if (shown.Get<Collider>() is null) shown.Object.Add<BoxCollider>();   // so that a finger finds it
    }

    /// <returns>False when there is nothing to play for the parameter, or nobody to see it.</returns>
    public bool Play(string parameter, float speed = 1)
    {
        currPlayParameter = parameter;
        Highlight.Toggle(Object, IsSelected);
        return data.FindWithParameter(parameter) is { } state && Play(parameter, state, speed);
    }

    bool IsSelected => currPlayParameter is PARAMETER_SELECT or PARAMETER_SELECTIDLE;

    /// <summary>The player has chosen: the object rests, unless it does something else by now.</summary>
    public void EndSelect()
    {
        if (IsSelected) Play(PARAMETER_ENTRY);
    }

    protected abstract bool Play(string parameter, PanelAnimationDataState state, float speed);

    /// <summary>In seconds; 0 when there is nothing to play.</summary>
    public float getClipTime(string parameter) => data.FindWithParameter(parameter)?.clip?.Length ?? 0;

    /// <summary>Plays it if it may follow what moves or moved last, perhaps by a way that leads there.</summary>
    /// <returns>False when it may not, and when it is the first of all.</returns>
    public bool PlayWithCheckTransitionIn(string parameter)
    {
        var current = currAnimationParameter != "" ? currAnimationParameter : lastAnimationParameter;
        if (current != "") return data.CheckTransitionInWithParameter(current, ref parameter) && Play(parameter);
        Play(parameter);
        return false;
    }

    protected void OnAnimationStartState(string parameter, string state)
    {
        Shift(parameter, state);
        AnimationStartEvent?.Invoke(parameter);
    }

    protected void TellEnd() => AnimationEndEvent?.Invoke(currAnimationParameter);

    /// <summary>Nothing moves any more.</summary>
    protected void OnAnimationEndState() => Shift("", "");

    void Shift(string parameter, string state)
    {
        (lastAnimationState, lastAnimationParameter) = (currAnimationState, currAnimationParameter);
        (currAnimationState, currAnimationParameter) = (state, parameter);
    }

    /// <summary>What moved has come to its end: what follows plays. After a browse without a way on the object rests as its task says.</summary>
    protected void OnAnimationEndTransition(string parameter, string state)
    {
        AnimationEndEvent?.Invoke(parameter);
        if (parameter is PARAMETER_SELECT or PARAMETER_SELECTIDLE) Play(PARAMETER_SELECTIDLE);
        else if (data.FindTransitionOutWithState(state) is { } next) Play(next.parameter);
        else if (parameter == PARAMETER_BROWSE) TaskService.Instance.EventManager.RaiseEventOfTask(TaskEvents.AnimationRefreshStatus, taskId);
        else OnAnimationEndState();
    }
}
