using Lua;

// What the hidden things of the gardens give. Both fill a list with how many of each item that was, and whoever calls them sees to it that it comes once.
public static partial class LuaRewardExport
{
    /// <summary>Gives the gift of one of them, which is completed with it.</summary>
    public static void ReqEasterEggsReward(int easterId, int groupId, LuaTable table)
    {
        if (!GiveForEggs(groupId, table)) return;
        EasterEggsService.Instance.AddEasterEggs(easterId, EasterEggsService.Completed);
    }

    /// <summary>Gives the gift for all that is hidden in the garden where the player is.</summary>
    public static void ReqCurGardenReward(int groupId, LuaTable table)
    {
        if (!GiveForEggs(groupId, table)) return;
        EasterEggsService.Instance.ReceiveGardenEggsReward(GardenService.Instance.CurrentSelectedGardenId);
    }

    static bool GiveForEggs(int groupId, LuaTable table)
    {
        if (GroupOf(groupId) is { } group)
        {
            GiveDrawn(group, table);
            return true;
        }
        VXDebug.LogError("There is no group of rewards with the id " + groupId);
        return false;
    }
}
