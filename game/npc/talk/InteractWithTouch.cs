using tbl;

/// <summary>What a character does when it is tapped: it answers, or says that it is busy.</summary>
public sealed class InteractWithTouch : Component
{
    const int AIGroupTypeForInterrupt = -2;

    Agent owner = null!;

    /// <summary>The answer, and what it says while busy, where the group of the moment has none of its own.</summary>
    [Authored] public int aiGroupForInterrupt;
    [Authored] public int aiUnitForBusy;

    bool IsTelling => owner.Brain.GetFirstGoal() is GoalFinishGroup { IsSequence: true };

    AIGroup? Running => (owner.Brain.GetFirstGoal() as GoalFinishGroup)?.Group;

    protected override void OnAttach() => owner = Get<Agent>()!;

    public void OnTapped()
    {
        if (IsTelling) return;   // nobody says two things at once
        LuaService.Instance.FireEvent("PersonTapped", owner.npcName);
        if (Running is { } group && (group.type == AIGroupTypeForInterrupt || group.id == aiGroupForInterrupt)) return;   // it answers already
        if (!TryToInterruptCurrentGoal()) ShowBusyPopup();
    }

    bool TryToInterruptCurrentGoal()
    {
        var id = Running is { ai_group_for_interrupt: not 0 and var own } ? own : aiGroupForInterrupt;
        if (AIGroupUtility.Instance.Get(id) is not { } answer)
        {
            VXDebug.LogErrorFormat("[InteractWithTouch] GetAIGroup {0} not exist!", id);
            return false;
        }
        var current = owner.Brain.FindCurrentGoal();
        if (current?.IsInterruptable() == false) return false;
        current?.Interrupt();
        owner.Brain.AddSubgoalToFront(new GoalFinishGroup(owner, answer));
        return true;
    }

    void ShowBusyPopup()
    {
        var id = Running is { ai_unit_for_busy: not 0 and var own } ? own : aiUnitForBusy;
        if (AIUnitUtility.Instance.Get(id) is { } unit) Get<PopupChat>()?.ShowPopup(unit);
        else VXDebug.LogErrorFormat("[InteractWithTouch] ai unit {0} not exist!", id);
    }
}
