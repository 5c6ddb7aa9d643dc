/*
 * Plays through tasks and compares four traces of it: the player's stars and money, the saved
 * progress, the requests taken from Asked and the script events returned by Heard. The base
 * constructor loads Story, and after ComeBack a test calls Tell and EnterGarden again before it
 * goes on. Do covers a whole task, from its start to the end of its scene.
 */
using Pb;
using tbl;
using Xunit;

namespace Tests.Gardens;

/// <summary>The player's way through the tasks of the gardens.</summary>
public class TaskProgressTests : TaskTest
{
    static IEnumerable<string> Told(IEnumerable<IOfflineRequest> requests) =>
        requests.OfType<GameQuestFinishOfflineReq>().Select(static told => $"{told.QuestId} {told.CostStar}: {string.Join(' ', told.Tasklist)}");

    [Fact]
    public void The_tasks_of_a_garden_lead_to_the_next_one()
    {
        Player.AddStar(20, PlayerDataOpType.GM);
        EnterGarden();
        // Drops what has been queued so far, so that the list compared below holds only the four
        // finished tasks.
        Asked.Take();
        foreach (var task in (int[])[10001, 10002, 10003]) Do(task);
        Heard();

        // Do would end the scene at once, but OnStoryTold has to come between start and end here.
        // The switch of gardens must wait for OnCinematicEnd.
        Tasks.StartTask(10004, true);
        var scene = new SceneObject("Scene").Add<FSequence>();
        scene.ID = GameCinematicService.Instance.MainCinematicId;
        Tasks.OnStoryTold(scene);
        Assert.Equal("PlayCinematicWhenTaskOk 10004", Heard());   // nobody leaves the garden in the middle of a scene
        Tasks.OnCinematicEnd();
        Assert.Equal("OnTaskChange 3, LuaOnTaskComplete 10004, OnSwitchGarden", Heard());
        Assert.Equal(["10001 2: 10002 10003", "10002 2: ", "10003 2: 10004", "10004 2: 20001"], Told(Asked.Take()));
        // The finished tasks of garden 1 stay listed on arrival in garden 2; once 20001 is done,
        // only that one is left.
        Assert.Equal("2 | 1 | 20001 | 10001 10002 10003 10004", Place());
        Assert.Equal((12, 2), (Player.Star, GardenService.Instance.MaxUnlockedGardenId));

        Tasks.OnCinematicEnd();   // another scene ends before the next task begins
        Assert.Equal(12, Player.Star);
        Do(20001);
        Assert.Equal("2 | 1 | 20002 | 20001", Place());
    }

    static string Place() => string.Join(" | ", Progress.garden, string.Join(' ', Progress.gardens), string.Join(' ', Tasks.currentTasks), string.Join(' ', Progress.completedTasks));

    [Fact]
    public void A_garden_is_as_the_player_left_it()
    {
        EnterGarden();
        Do(10001);
        Do(10003);
        ComeBack();
        Tell(Story);
        EnterGarden();
        Assert.Equal([10002], Tasks.currentTasks);
        // Finished tasks read 2; 10002, which is open, and 10004, which still waits for it, both
        // read 3.
        Assert.Equal("2 3 2 3", string.Join(' ', Story.Take(4).Select(static task => TaskService.GetTaskStatus(task.id))));
    }

    /// <summary>The server knows no open task: only what is done tells where the player is.</summary>
    [Fact]
    public void Who_has_done_everything_stays_in_the_last_garden()
    {
        // Written straight into the progress, so no open task is recorded; EnterGarden has to work
        // out the garden from this list alone.
        Progress.completedTasks.AddRange([10001, 10002, 10003, 10004, 20001]);
        EnterGarden();
        Assert.Equal("2 | 1", $"{Progress.garden} | {string.Join(' ', Progress.gardens)}");
        Assert.Empty(Progress.tasks);
    }

    [Fact]
    public void A_timed_task_is_paid_once_and_done_when_the_player_takes_it()
    {
        Tell(Task(10001, ""), Task(10002, "10001", time: 60), Task(10003, "10002"));
        Player.AddStar(10, PlayerDataOpType.GM);
        // Brings the balance to exactly 50, the price of one speed-up, so a second payment could
        // not go unnoticed.
        Player.AddMoney(50 - Player.Money, PlayerDataOpType.GM);
        EnterGarden();
        Do(10001);
        Do(10002);
        Asked.Take();
        Assert.Equal(6, Player.Star);

        Pass(58);
        ComeBack();
        Tell(Task(10001, ""), Task(10002, "10001", time: 60), Task(10003, "10002"));
        EnterGarden();
        var task = Tasks.taskInfos.tasks[10002];
        Assert.Equal(kTimeTaskStatus.Running, task.statusTimeTask);
        // 58 of the 60 seconds have passed during the absence; the range leaves room for the time
        // the test itself takes.
        Assert.InRange(task.remainTime, 1, 2);
        Assert.True(Tasks.AccelerateTimeTask(10002));
        Assert.False(Tasks.AccelerateTimeTask(10002));
        Assert.Equal((0, kTimeTaskStatus.Confirm), (Player.Money, task.statusTimeTask));

        // The repeated call and the one for 10003, which has no timer, must change nothing: the
        // stars stay at 10 - 2 - 2 = 6 and 10003 stays open.
        Tasks.ReqCompleteTimeTask(10002);
        Tasks.ReqCompleteTimeTask(10002);
        Tasks.ReqCompleteTimeTask(10003);
        Assert.Equal((6, 10003), (Player.Star, Assert.Single(Tasks.currentTasks)));
        Assert.Equal(10002, Tasks.ClientData.LastFinishedTask);
    }

    [Fact]
    public void A_task_begun_by_a_clock_that_was_ahead_takes_no_longer_than_others()
    {
        Tell(Task(10001, ""), Task(10002, "10001", time: 120));
        EnterGarden();
        Do(10001);
        Tasks.ClientData.Data.taskStates.SetTimeTask(10002, TimeUtil.Now.AddDays(30).Ticks);
        // The start lies 30 days ahead, so the first recalculation must cut the wait to 120
        // seconds. Two visits pass 122 seconds; if the second one began the wait anew, 59 would
        // still be left.
        for (var visit = 0; visit < 2; visit++)
        {
            Tasks.ReCalculateTaskStatus();
            Pass(61);
        }
        Assert.Equal(kTimeTaskStatus.Confirm, Tasks.taskInfos.tasks[10002].statusTimeTask);
    }

    [Fact]
    public void A_choice_is_kept_and_told()
    {
        Fill(TableTaskSkinUtility.Instance.Data, static row => row.id, new TableTaskSkin { id = 10002, skin1 = 301, skin2 = 302, skin3 = 303 });
        Assert.Equal((1, 0), (Tasks.getTaskItemSelect(10002), Tasks.getTaskItemConfigSelect(10002)));
        Tasks.saveTaskSelectItem(10002, 0);
        Asked.Take();
        Tasks.saveTaskSelectItem(10002, 2);
        // Choices count from 1, so 2 picks skin2, which is 302. Before any choice the first getter
        // gives 1 and the second 0.
        Assert.Equal((2, 302), (Tasks.getTaskItemSelect(10002), Tasks.getTaskItemConfigSelect(10002)));
        Assert.Equal(2, Assert.IsType<GameQuestChangeItemReq>(Assert.Single(Asked.Take())).SelectItem);
    }
}
