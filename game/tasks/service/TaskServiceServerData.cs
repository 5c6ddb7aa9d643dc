using Pb;
using Protocol;
using tbl;

/// <summary>Tells the server what was done in the gardens, and books what it costs and gives.</summary>
public static class TaskServiceServerData
{
    /// <param name="acceptTaskIds">What the task has opened, or all that is open.</param>
    public static void ReqTaskCompleteOffline(TaskInfoBasis task, List<int> acceptTaskIds)
    {
        var row = task.table;
        VXDebug.Log($"上传服务器任务数据：Task ID：{row.id} msg.CostStar：{row.consume_star}  acceptTaskIdIDs : {string.Concat(acceptTaskIds.Select(static id => $"acceptTaskIdID :{id} "))}");
        if (!task.IsTimeTask) PlayerController.Instance.AddStar(-row.consume_star, PlayerDataOpType.Task);   // a timed one was paid when its clock started
        GiveRewards(row);
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameQuestFinishOfflineReq,
            new GameQuestFinishOfflineReq { QuestId = row.id, CostStar = row.consume_star, State = 1, Tasklist = { acceptTaskIds } });

        var record = TaskService.Instance.ClientData;
        record.Data.lastLevelWhenAcceptedTask = PlayerController.Instance.CurrentLevel;
        record.Save();
        GameEventManager.Instance.RaiseEvent(GameEventDefine.TaskComplete);
    }

    static void GiveRewards(TableTask row)
    {
        if (row.rewards == "" || TableRewardGroupUtility.Instance.Get(int.Parse(row.rewards)) is not { } group) return;
        TaskExport.SetHasNewMakeFree(group.id, false);
        PlayerController.Instance.AddRewardGroup(group, PlayerDataOpType.Task);
    }
}
