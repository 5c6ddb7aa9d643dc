using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>What there is to do in the gardens, and what is done.</summary>
static class Tasks
{
    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGameQuestGetAllReq, All),
        Route.Told<GameQuestFinishOfflineReq>(MSGID.CsGameQuestFinishOfflineReq, Finish),
        Route.Told<GameQuestChangeItemReq>(MSGID.CsGameQuestChangeItemReq, static (turn, told) => turn.Player.Styles[told.QuestId] = told.SelectItem),
        Route.Told<GameTaskGroupRewardReq>(MSGID.CsGameTaskGroupRewardReq, TakeDayReward),
    ];

    static GameQuestGetAllRsp All(Turn turn) => new()
    {
        Tasklist = { turn.Player.OpenTasks },
        Items = { turn.Player.FinishedTasks.Select(task => new QuestItem { QuestId = task, State = 1, SelectItem = Look(turn, task) }) },
    };

    /// <summary>Players choose one of three by its place; the game wants to know what stands there.</summary>
    static int Look(Turn turn, int task) => turn.Tables.TaskSkins[task] is not { } looks ? 0 : turn.Player.Styles.GetValueOrDefault(task) switch
    {
        1 => looks.Skin1,
        2 => looks.Skin2,
        3 => looks.Skin3,
        _ => 0,
    };

    /// <summary>The game returns what <see cref="All"/> has told it, and what has been done since.</summary>
    public static void TakeOver(Turn turn, GameQuestGetAllRsp told)
    {
        var player = turn.Player;
        player.OpenTasks.Clear();
        player.OpenTasks.Add(told.Tasklist);
        player.FinishedTasks.Clear();
        player.FinishedTasks.Add(told.Items.Select(static task => task.QuestId));
        player.Styles.Clear();
        foreach (var task in told.Items)
            if (task.SelectItem != 0 && turn.Tables.TaskSkins[task.QuestId] is { } looks)
                player.Styles[task.QuestId] = 1 + Array.IndexOf([looks.Skin1, looks.Skin2, looks.Skin3], task.SelectItem);
    }

    /// <summary>The list that comes along holds what this task opened, or all that is open.</summary>
    static void Finish(Turn turn, GameQuestFinishOfflineReq told)
    {
        var (open, finished) = (turn.Player.OpenTasks, turn.Player.FinishedTasks);
        open.Remove(told.QuestId);
        finished.Remove(told.QuestId);
        finished.Add(told.QuestId);
        open.Add(told.Tasklist.Except(finished).Except(open).ToList());
    }

    static void TakeDayReward(Turn turn, GameTaskGroupRewardReq told)
    {
        if (turn.Tables.TaskDays[told.TaskId] is not { } day) return;
        Goods.GrantGroup(turn, day.RewardGroupId);
        Goods.Grant(turn, Item.Fans, day.FansAddCount);
    }
}
