using Lua;
using Lua.Standard;
using tbl;
using Tests.Game.Data;
using Xunit;

namespace Tests.Gardens;

/// <summary>Two gardens with a few tasks, and a player who does them.</summary>
public abstract class TaskTest : PlayerTest
{
    protected static TaskService Tasks => TaskService.Instance;
    protected static TaskProgress Progress => Tasks.ClientData.Data.taskProgress;

    /// <summary>10001 leads to 10002 and 10003, both lead to 10004, and that to the second garden.</summary>
    protected static readonly TableTask[] Story =
    [
        Task(10001, ""), Task(10002, "10001"), Task(10003, "10001"), Task(10004, "10002;10003"), Task(20001, "10004", garden: 2), Task(20002, "20001", garden: 2),
    ];

    protected TaskTest() => Tell(Story);

    protected static TableTask Task(int id, string prev, int garden = 1, int time = 0) => new()
    {
        id = id, garden_id = garden, region = 1, group_id = id, prev_task = prev, consume_star = 2, task_time = time, acc_jinbi = 50,
        name = "", rewards = "", temp_obj = "", task_npc_create = "", task_npc_destroy = "", main_npc = "",
        always_obj_start_status = "", always_obj_middle_status = "", always_obj_end_status = "",
    };

    /// <summary>The tables hold these tasks, and the scripts note what they hear.</summary>
    protected static void Tell(params TableTask[] tasks)
    {
        Fill(TableTaskUtility.Instance.Data, static row => row.id, tasks);
        Fill(TableTaskDayUtility.Instance.Data, static row => row.id, new TableTaskDay { id = 1, TaskIds = { 10001, 10002, 10003, 10004 } }, new TableTaskDay { id = 2, TaskIds = { 20001, 20002 } });
        Scripts.LuaEnv = LuaState.Create();
        Scripts.LuaEnv.OpenStandardLibraries();
        Run<object>("heard = {} function FireEvent(name, ...) if name:find('Task') or name:find('Garden') then heard[#heard + 1] = table.concat({name, ...}, ' ', 1, math.min(select('#', ...), 1) + 1) end end");
        Scripts.ReloadLua();
    }

    protected static void Fill<T>(OrderedDictionary<int, T> table, Func<T, int> key, params T[] rows)
    {
        table.Clear();
        foreach (var row in rows) table.Add(key(row), row);
    }

    static LuaService Scripts => LuaService.Instance;

    protected static T? Run<T>(string script) => Scripts.Call(Scripts.LuaEnv!.Load(script, "test")).Run<T>();

    /// <summary>What the scripts have heard of tasks since the last call, with the first value of each event.</summary>
    protected static string? Heard() => Run<string>("local all = table.concat(heard, ', ') heard = {} return all");

    /// <summary>The login is over, and the player stands in the garden.</summary>
    protected static void EnterGarden()
    {
        _ = Tasks;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.BEFORE_ENTER_HALL);
        Tasks.ReCalculateTaskStatus();
        Heard();
    }

    /// <summary>The player begins with a task and sees its scene.</summary>
    protected static void Do(int task)
    {
        Assert.Equal(0, Tasks.StartTask(task, true));
        Tasks.OnCinematicEnd();
    }
}
