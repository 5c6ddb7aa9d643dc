using Lua;

// What is hidden in the garden where the player is.
public static partial class TaskExport
{
    static int Here => GardenService.Instance.CurrentSelectedGardenId;

    /// <summary>There is something to be found, or a gift to be taken.</summary>
    public static bool CurrentSelectedGardenShowEggTips() => !EasterEggs.IsRewarded(Here) && GetCurGardenOpenEggNum() > 0;

    /// <summary>How many have been found or can be.</summary>
    public static int GetCurGardenOpenEggNum() => EasterEggs.Of(Here).Count(static egg => EasterEggs.StateOf(egg.id) == EasterEggs.Found || EasterEggs.Current.WasShown(egg.id));

    /// <summary>Fills in total, and finish: how many the player has begun with.</summary>
    public static void GetCurGardenEggInfo(LuaTable table)
    {
        table.Set("total", EasterEggs.Of(Here).Count());
        table.Set("finish", EasterEggs.Of(Here).Count(static egg => EasterEggs.StateOf(egg.id) > 0));
    }

    /// <summary>The group of rewards for who has found all; 0 for none.</summary>
    public static int GetCurGardenReward() => EasterEggs.Of(Here).FirstOrDefault()?.garden_reward_id ?? 0;
}
