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

    /// <summary>A list with the id of each, and whether it isThere and isFound.</summary>
    public static void GetCurGardenEggs(LuaTable list)
    {
        foreach (var egg in EasterEggsService.Instance.GetEasterEggsByGarden(Here))
            list[list.ArrayLength + 1] = new LuaTable { ["id"] = egg.id, ["isThere"] = EasterEggsService.Instance.hasShowEggsPrefab(egg.id), ["isFound"] = egg.type == EasterEggsService.Completed };
    }

    /// <summary>The player has the gift for all that is hidden here.</summary>
    public static bool IsCurGardenRewarded() => EasterEggsService.Instance.GetGardenEggsReward(Here) == 1;

    /// <summary>The group of rewards for who has found all; 0 for none.</summary>
    public static int GetCurGardenReward() => EasterEggsService.RowsOf(Here).FirstOrDefault()?.garden_reward_id ?? 0;
}
