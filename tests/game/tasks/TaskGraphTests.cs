/*
 * Fills the task tables with small sets of rows and checks what the task service derives from
 * them: order, star sums, group counts, shared objects, characters and looks. Tell replaces the
 * rows and reloads the scripts before Graph is read. Where progress matters, EnterGarden
 * recalculates the statuses first, and Do then starts a task and ends its scene.
 */
using tbl;
using Xunit;

namespace Tests.Gardens;

/// <summary>What the tables of tasks mean.</summary>
public class TaskGraphTests : TaskTest
{
    static TaskInfoAll Graph => Tasks.taskInfos;

    [Fact]
    public void Tasks_stand_in_the_order_in_which_they_can_be_done()
    {
        // The rows are not in playing order, so the sorted ids can't come from the table. 20002
        // competes with 20001 for the start of garden 2, and 5 and 6 have no link to the chain of
        // garden 1, so these three are left out.
        Tell(Task(10004, "10002;10003"), Task(10003, "10002"), Task(10002, "10001"), Task(10001, ""), Task(20001, "10004", garden: 2), Task(20002, "10004", garden: 2), Task(5, ""), Task(6, "99"));
        Assert.Equal([10001, 10002, 10003, 10004], Graph.gardens[1].taskIds);
        Assert.Equal([20001], Graph.gardens[2].taskIds);
        Assert.Equal(4, Errors.Count);   // a second first task, one that nothing leads to, and one whose forerunner doesn't exist (twice)
        Assert.Equal((10004, 10004), (Graph.dayOfLastTaskIds[1], Graph.GetLastTaskIfForUpperDay(2)));
    }

    [Fact]
    public void A_task_takes_the_stars_of_all_that_must_be_done_before_it()
    {
        Tell(Task(10001, ""), Task(10002, "10001"), Task(10003, "10001"), Task(10004, "10002;10003"), Task(10005, "10001"));
        // A task costs 2 stars and its own are counted: 10001 gives 2, 10004 gives 4 × 2 = 8, and
        // an unknown id gives 0.
        Assert.Equal((2, 8, 0), (TaskExport.GetStarsUntil(10001), TaskExport.GetStarsUntil(10004), TaskExport.GetStarsUntil(77)));   // the fifth isn't needed, and the first only once
    }

    [Fact]
    public void Chains_of_one_group_count_as_one()
    {
        var tasks = new[] { Task(10001, ""), Task(10002, "10001"), Task(10003, "10002") };
        foreach (var task in tasks) task.group_id = 7;
        Tell(tasks);
        EnterGarden();
        Do(10001);
        Assert.Equal((3, 1), (Graph.groups[7].totalCount, Graph.groups[7].currCount));
    }

    /// <summary>An object goes from task to task and looks as its task says.</summary>
    [Fact]
    public void Tasks_share_objects()
    {
        Tell(Sharing(10001, ""), Sharing(10002, "10001"));
        EnterGarden();
        var always = Graph.alwaysPrefabs[30];
        var temp = Graph.tempPrefabs[31];
        always.FindCurrent();
        temp.FindCurrent();
        Assert.Equal("before", temp.CurrentState);
        var heard = new List<EventArgsPrefab?>();
        // Registered after EnterGarden, so only changes made by Do are heard. Finishing 10001
        // hands object 30 to 10002; 10002 has no successor, so both events name 10002.
        Tasks.EventManager.RegisterEventOfPrefab(TaskEvents.TaskUpdate, 30, heard.Add);
        Assert.Equal((10001, "start", false), (always.currId, always.CurrentState, temp.IsFirstTaskStart()));
        Do(10001);
        Assert.Equal((10002, "start", true), (always.currId, always.CurrentState, temp.IsFirstTaskStart()));
        Do(10002);
        Assert.Equal((10002, "end", true), (always.currId, always.CurrentState, temp.IsLastTaskComplete()));
        Assert.Equal([new EventArgsTaskUpdate(10002), new EventArgsTaskUpdate(10002)], heard);

        static TableTask Sharing(int id, string prev)
        {
            var task = Task(id, prev);
            (task.always_obj, task.always_obj_start_status, task.always_obj_end_status) = (30, "start", "end");
            task.temp_obj = """[{"id": "31", "start": "before"}]""";
            return task;
        }
    }

    /// <summary>
    /// A place needs at least two numbers, and a missing third becomes 0; with one number the
    /// character comes without a place. Empty entries and id 0 are dropped.
    /// </summary>
    [Theory]
    [InlineData("7", "7")]
    [InlineData("7:1.5,2", "7 <1.5, 2, 0>")]
    [InlineData("7:1.5,2,0.5;;8", "7 <1.5, 2, 0.5>; 8")]
    [InlineData("7:1.5;0:1,2,3", "7")]
    public void Tasks_bring_characters(string column, string expected)
    {
        var task = Task(10001, "");
        task.task_npc_create = column;
        Tell(task);
        Assert.Equal(expected, string.Join("; ", Graph.tasks[10001].npcCreates.Select(static npc => $"{npc.prefabId} {npc.initPos}".Trim())));
    }

    [Fact]
    public void A_look_is_unlocked_when_the_player_has_all_it_waits_for()
    {
        // Look 1 asks for nothing and is free. Look 2 asks for item 500 and task 10001, and the
        // player has neither.
        Fill(TableObjectSkinUtility.Instance.Data, static row => row.ID, new() { ID = 1, ObjID = 30, ShowOrder = 1 }, new() { ID = 2, ObjID = 30, ItemId = 500, TaskID = 10001 });
        Fill(ItemBaseUtility.Instance.Data, static row => row.id, new ItemBase { id = 500, can_see_in_bag = true, item_canuseinbag = true });
        Assert.Equal((kSkinStatus.Free, kSkinStatus.SkinConditionNotSatisfied), (Tasks.skins.GetSkinStatus(1), Tasks.skins.GetSkinStatus(2)));
        Assert.Equal(1, Tasks.SkinOf(30));
    }
}
