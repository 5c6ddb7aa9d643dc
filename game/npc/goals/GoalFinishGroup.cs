using tbl;

/// <summary>Does what a group says: its behaviours in turn, or a staged sequence.</summary>
public sealed class GoalFinishGroup : GoalComposite
{
    readonly AIGroupParameter? groupParameter;
    readonly int first, last = -1;   // behaviours
    int next;
    IAiSequence? _sequence;

    /// <param name="groupParameter">Places and directions in place of those of the table.</param>
    public GoalFinishGroup(Agent owner, AIGroup group, AIGroupParameter? groupParameter = null) : base(GoalType.GoalFinishGroup, owner)
    {
        (Group, this.groupParameter) = (group, groupParameter);
        if (IsSequence) return;
        if (!TryReadBehaviours(group, out first, out last)) VXDebug.LogError($"[GoalFinishGroup] the behaviours of group {group.id} are no range: {group.behaviour}");
    }

    public AIGroup Group { get; }

    /// <summary>A group's behaviours are written "21-24". Read anew each time, and without a trace: characters decide all day long.</summary>
    public static bool TryReadBehaviours(AIGroup group, out int first, out int last)
    {
        (first, last) = (0, -1);
        var text = group.behaviour.AsSpan();
        return text.IndexOf('-') is > 0 and var dash && int.TryParse(text[..dash], out first) && int.TryParse(text[(dash + 1)..], out last);
    }

    public bool IsSequence => Group.type is -3 or -4;

    public override void Activate()
    {
        State = GoalState.Active;
        RemoveAllSubgoals();
        next = first;
        if (!IsSequence)
        {
            TryToAddNextBehaviour();
            return;
        }
        var isOtherOn = AgentService.Instance.Agents.Any(other => other != Owner && other.IsStaging);   // people gather for one at a time
        _sequence = isOtherOn ? null : AgentService.Instance.PlayAiSequence(Group.behaviour, Owner, OnAiSequenceFinished);
        if (_sequence is null) State = GoalState.Completed;   // nobody would ever say that it is over
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        if (AgentService.Instance.IsQuiet && Owner.Get<PopupChat>() is { IsTalking: true }) return State;   // nobody leaves with half a sentence
        if (!IsSequence && State == GoalState.Active && UpdateAllSubgoals() == GoalState.Completed && !TryToAddNextBehaviour()) State = GoalState.Completed;
        return State;
    }

    bool TryToAddNextBehaviour()
    {
        if (next > last) return false;
        var id = next++;
        if (AIBehaviourUtility.Instance.Get(id) is not { } row)
        {
            VXDebug.LogError("[GoalFinishGroup] behaviour is null " + id);
            return false;
        }
        AddSubgoal(new GoalFinishBehaviour(Owner, row, groupParameter));
        return true;
    }

    void OnAiSequenceFinished() => State = GoalState.Completed;

    public override void Terminate()
    {
        base.Terminate();
        if (_sequence is null) return;
        _sequence.Ended -= OnAiSequenceFinished;
        _sequence.End();
        _sequence = null;
    }
}

/// <summary>A staged scene in which characters pass their time.</summary>
public interface IAiSequence
{
    /// <summary>It has come to its end, or somebody has stopped it.</summary>
    event Action? Ended;

    /// <summary>It has come to its end, and nobody has stopped it.</summary>
    bool IsFinished { get; }

    /// <summary>Who has begun it, for scenes that suit several.</summary>
    Transform? Lead { set; }

    void Play();

    void Resume();

    /// <summary>Stops it and takes it away.</summary>
    void End();
}
