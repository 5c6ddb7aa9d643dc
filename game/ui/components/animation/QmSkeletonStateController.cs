using Engine.Motion;

/// <summary>Lets a figure pass from one named state to another. Each state is a row of animations, and what is more important cuts in.</summary>
/// <remarks>A state gives way to one of a higher level at once, to one of its own level if it may be interrupted or is over, and to a lower one never: let it name the state that follows.</remarks>
public class QmSkeletonStateController : Component
{
    Skeleton? skeleton;
    StateInfo? current;
    SkeletonPlay? last;   // the end of the current row; null when that plays no further than it has
    bool isComplete = true;

    /// <summary>The first one is entered on the first frame.</summary>
    [Authored] public List<StateInfo> StateInfos = [];

    /// <summary>Waits for the first wish instead.</summary>
    [Authored] public bool initOnAwake;

    /// <summary>Empty before the first state.</summary>
    public string currentState => current?.State ?? "";

    protected override void OnCreate()
    {
        skeleton = Get<Skeleton>();
        skeleton?.Completed += OnTrackComplete;
    }

    protected override void OnDestroy() => skeleton?.Completed -= OnTrackComplete;

    protected override void OnStart()
    {
        if (!initOnAwake && current is null && StateInfos.Count > 0) TrgChangeState(StateInfos[0]);
    }

    /// <summary>Asks for a state. One that the figure does not know changes nothing.</summary>
    public void ChangeState(string stateName)
    {
        if (GetInfoByStateName(stateName) is { } info) TrgChangeState(info);
    }

    public StateInfo? GetInfoByStateName(string stateName)
    {
        foreach (var info in StateInfos)
            if (info.State == stateName) return info;
        return null;
    }

    void TrgChangeState(StateInfo info)
    {
        if (info == current && !info.CanReEnter) return;
        if (current is not null && (info.StateLevel < current.StateLevel || info.StateLevel == current.StateLevel && !current.CanInterruput && !isComplete)) return;
        current = info;
        Enter(info.AnimationSequence);
    }

    /// <summary>Only the last animation repeats. One that is missing ends the row without an end that anybody hears of.</summary>
    void Enter(List<string> animations)
    {
        (last, isComplete) = (null, true);
        if (skeleton is null || animations.Count == 0) return;
        skeleton.Clear();
        for (var i = 0; i < animations.Count; i++)
        {
            var isLast = i == animations.Count - 1;
            var play = i == 0 ? skeleton.Play(animations[i], loop: isLast) : skeleton.PlayNext(animations[i], loop: isLast);
            if (play is null) return;
            if (isLast) (last, isComplete) = (play, false);
        }
    }

    void OnTrackComplete(SkeletonPlay play)
    {
        if (play != last) return;
        isComplete = true;
        if (current!.NextStateName != "") ChangeState(current.NextStateName);
    }
}

/// <summary>A state of a figure.</summary>
public sealed class StateInfo : IAuthoredValue
{
    [Authored(Required = true)] public string State = "";
    [Authored] public List<string> AnimationSequence = [];
    [Authored] public int StateLevel;

    /// <summary>Others of its level need not wait until it is over.</summary>
    [Authored] public bool CanInterruput = true;

    /// <summary>Begins anew when it is asked for again.</summary>
    [Authored] public bool CanReEnter;

    /// <summary>What follows when it is over.</summary>
    [Authored] public string NextStateName = "";
}
