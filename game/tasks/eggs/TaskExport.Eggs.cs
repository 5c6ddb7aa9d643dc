using Lua;

// What is hidden in the garden where the player is.
public static partial class TaskExport
{
    static int Here => GardenService.Instance.CurrentSelectedGardenId;

    /// <summary>There is something to be found, or a gift to be taken.</summary>
    public static bool CurrentSelectedGardenShowEggTips() => EasterEggsService.Instance.GetGardenEggsReward(Here) != 1 && GetCurGardenOpenEggNum() > 0;

    /// <summary>How many have been found or can be.</summary>
    public static int GetCurGardenOpenEggNum() =>
        EasterEggsService.Instance.GetEasterEggsByGarden(Here).Count(static egg => egg.type == EasterEggsService.Completed || EasterEggsService.Instance.hasShowEggsPrefab(egg.id));

    /// <summary>Fills in total, and finish: how many the player has begun with.</summary>
    public static void GetCurGardenEggInfo(LuaTable table)
    {
        var eggs = EasterEggsService.Instance.GetEasterEggsByGarden(Here);
        table.Set("total", eggs.Count);
        table.Set("finish", eggs.Count(static egg => egg.type > 0));
    }

    /// <summary>A list with the id of each, whether it isFound, whether it isSmall, whether its level isWaiting: the player has seen it, whether it isOpen: there, and whether it isToday: there or found since the morning.</summary>
    public static void GetCurGardenEggs(LuaTable list)
    {
        var (today, found) = (EasterEggsService.Instance.SmallOnesOf(Here).ToArray(), EasterEggsService.FoundToday);
        foreach (var egg in EasterEggsService.Instance.GetEasterEggsByGarden(Here))
        {
            var isSmall = EasterEggsService.IsSmall(egg.id);
            var isOpen = EasterEggsService.Instance.hasShowEggsPrefab(egg.id) && (!isSmall || today.Contains(egg.id));
            list[list.ArrayLength + 1] = new LuaTable { ["id"] = egg.id, ["isFound"] = egg.type == EasterEggsService.Completed, ["isSmall"] = isSmall, ["isWaiting"] = egg.type == EasterEggsService.Begun, ["isOpen"] = isOpen, ["isToday"] = found.Contains(egg.id) || isOpen && egg.type is not (EasterEggsService.Begun or EasterEggsService.Completed) };
        }
    }

    /// <inheritdoc cref="EggTrail.ShowWay"/>
    public static bool ShowWayToEgg() => EggTrail.ShowWay();

    /// <inheritdoc cref="EggTrail.HintAt"/>
    public static float HintAtEgg(int id) => EggTrail.HintAt(id);

    /// <inheritdoc cref="EggTrail.Show"/>
    public static float ShowEgg(int id) => EggTrail.Show(id);

    /// <summary>Finds what the player has tapped while something else was just being found.</summary>
    public static void FindNextEgg() => EggTrail.FindNext();

    /// <inheritdoc cref="EasterEggsService.CheckEggCinematic"/>
    public static void CheckEggCinematic() => EasterEggsService.Instance.CheckEggCinematic();

    /// <summary>The player has the gift for all that is hidden here.</summary>
    public static bool IsCurGardenRewarded() => EasterEggsService.Instance.GetGardenEggsReward(Here) == 1;

    /// <summary>The group of rewards for who has found all; 0 for none.</summary>
    public static int GetCurGardenReward() => EasterEggsService.RowsOf(Here).FirstOrDefault()?.garden_reward_id ?? 0;
}
