using Lua;
using Pb;
using Protocol;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

/// <summary>Gives the player groups of rewards, and tells scripts what is in them.</summary>
public static partial class LuaRewardExport
{
    /// <summary>What a group gives: a list of item_id and count, the least where that is drawn. Nothing for an unknown one.</summary>
    public static void GetRewardGroupInfo(int groupId, LuaTable infotable)
    {
        if (GroupOf(groupId) is not { } group) return;
        for (var i = 0; i < group.ItemIds.Count; i++) infotable[i + 1] = new LuaTable { ["item_id"] = group.ItemIds[i], ["count"] = RangeOf(group.ItemCounts[i]).Least };
    }

    /// <returns>Whether there is such a group.</returns>
    public static bool ReceiveReward(int groupId)
    {
        if (GroupOf(groupId) is not { } group) return false;
        PlayerController.Instance.AddRewardGroup(group, PlayerDataOpType.ReciveReward);
        return true;
    }

    /// <summary>Gives what a level has for who wins it, and fills a list with how many of each item that was.</summary>
    /// <param name="needSend">Tells the server.</param>
    public static void ReqLevelReward(int groupId, LuaTable table, bool needSend)
    {
        if (GroupOf(groupId) is not { } group)
        {
            VXDebug.LogError("g过关奖励配错！！" + groupId);
            return;
        }
        GiveDrawn(group, table);
        if (needSend) NetworkTalker.Instance.SendOffline((int)MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = groupId });
    }

    /// <summary>What a day of the story gives when all is done: "rewardGroupId", "addFansCount", and "targetExp".</summary>
    public static void GetProgressReward(int day, LuaTable table)
    {
        if (TableTaskDayUtility.Instance.Get(day) is not { } row) return;
        (table["rewardGroupId"], table["targetExp"], table["addFansCount"]) = (row.RewardGroupId, row.targetExp, row.FansAddCount);
    }

    /// <summary>Gives that. Whoever calls it sees to it that each day comes once.</summary>
    public static void ReqProgressReward(int day)
    {
        if (TableTaskDayUtility.Instance.Get(day) is not { } row || GroupOf(row.RewardGroupId) is not { } group) return;
        PlayerController.Instance.AddRewardGroup(group, PlayerDataOpType.Task);
        if (row.FansAddCount > 0)
        {
            PlayerController.Instance.AddItemWithResult(ItemTableHelper.FansCountItemID, row.FansAddCount, PlayerDataOpType.Task);
            VXDebug.Log("增加粉丝数 ：：：：：：：：" + row.FansAddCount);
        }
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameTaskGroupRewardReq, new GameTaskGroupRewardReq { TaskId = day });
    }

    /// <summary>A count such as "10-20" is drawn between the two; one draw holds for the whole group.</summary>
    static void GiveDrawn(TableRewardGroup group, LuaTable table)
    {
        var (drawn, of) = PlayerController.Instance.PlayerDataService.GetRandomNum();
        for (var i = 0; i < group.ItemIds.Count; i++)
        {
            var (least, most) = RangeOf(group.ItemCounts[i]);
            var count = least + (most - least) * drawn / of;
            table[i + 1] = count;
            PlayerController.Instance.AddItemWithResult(group.ItemIds[i], count, PlayerDataOpType.Task);
        }
    }

    static (int Least, int Most) RangeOf(string count)
    {
        var ends = count.Split('-');
        return (int.Parse(ends[0]), int.Parse(ends[^1]));
    }

    static TableRewardGroup? GroupOf(int id) => TableRewardGroupUtility.Instance.Get(id);
}
