using tbl;

/// <summary>What neighbours say to each other before the player's eyes: few scenes a day, and none again while there are others.</summary>
static class Visits
{
    public const int GroupType = -3;   // a staged scene: the first one of the group visits the others
    const int MostADay = 3, Rests = 10;   // days until a scene may come again

    /// <summary>The scene that somebody may begin now, best one that was never played. Nobody begins what the player wouldn't see.</summary>
    public static AIGroup? Next(Agent guest, int region)
    {
        if (AgentService.Instance.IsQuiet) return null;
        AIGroup? next = null;
        foreach (var group in AIGroupUtility.Instance.Data.Values)
            if ((group.region == 0 || group.region == region) && Suits(group, guest) && (next is null || IsBefore(DayOf(group), DayOf(next)))) next = group;
        return next is not null && IsBefore(DayOf(next), Day(-Rests)) && PlayedToday() < MostADay ? next : null;
    }

    static bool Suits(AIGroup group, Agent guest)
    {
        if (group.type != GroupType || group.npc is not [var first, ..] || first != guest.npcName || group.garden != 0 && group.garden != GardenService.Instance.CurrentSelectedGardenId) return false;
        for (var i = 1; i < group.npc.Count; i++)
            if (AgentService.Instance.GetAgent(group.npc[i]) is not { state: Agent.State.Auto } host || host.Get<PopupChat>() is not { IsWellInSight: true } || StandingRoom.ToTalk(guest, host) is null) return false;
        return StoryTime.IsNow(group.task_conditions);
    }

    static int PlayedToday()
    {
        var (count, today) = (0, Day(0));
        foreach (var group in AIGroupUtility.Instance.Data.Values)
            if (group.type == GroupType && DayOf(group) == today) count++;
        return count;
    }

    /// <summary>The player has seen it to its end.</summary>
    public static void Remember(AIGroup group) => PlayerNotesExport.Set(NoteOf(group), Day(0));

    /// <summary>When the player has seen it last; empty for never.</summary>
    static string DayOf(AIGroup group) => PlayerNotesExport.Get(NoteOf(group), "");

    static string NoteOf(AIGroup group) => "Played_" + group.id;

    static string Day(int fromToday) => TimeUtil.Now.AddDays(fromToday).ToString("yyyyMMdd");

    static bool IsBefore(string day, string other) => string.CompareOrdinal(day, other) < 0;
}
