using QmCore.Data;
using tbl;

/// <summary>Which parts of the game are open to the player. A row in the table of unlocks says what opens each.</summary>
public static class SystemUnlocks
{
    /// <summary>Parts that open with the story or the road of levels.</summary>
    [RowOf(typeof(TableSystemUnlock))] public const int Collecting = 1000401, WinStreak = 1000601, Income = 1000701;

    const int LevelPassed = 1, TaskComplete = 2, ScenePlaying = 3, TaskRunning = 4, MapPassed = 5, Fame = 6;

    static GardenSurroundings Story => GardenSurroundings.Current;

    /// <summary>Whether the player has done what opens the part.</summary>
    public static bool IsOpen(int id) => RowOf(id) is { } row && (row.check_type, row.check_id_list) switch
    {
        (TaskRunning, { Count: < 2 }) => Complain("系统解锁表 检查id 表的数量小于2为空！！"),
        ( >= LevelPassed and <= Fame, []) => Complain("系统解锁表 检查id为空！！"),
        (LevelPassed, [var level, ..]) => GameLevelExport.MapIscomplete(level, is_level_id: false),
        (TaskComplete, [var task, ..]) => Story.IsTaskComplete(task),
        (ScenePlaying, [var task, ..]) => IsPlaying(task),
        (TaskRunning, [var level, var task, ..]) => Story.IsTaskRunning(task) && GameLevelExport.MapIscomplete(level, is_level_id: false),
        (MapPassed, [var map, ..]) => GameLevelExport.MapIscomplete(map, is_level_id: true),
        (Fame, [var level, ..]) => DataSyncController.Instance.GetLogicData<PopularityChapterItemClientData>().Data.curLevel >= level,
        _ => Complain($"系统解锁表没有对应的type  id：{id} type :{row.check_type}"),
    };

    /// <summary>The scene with which the task begins is on.</summary>
    static bool IsPlaying(int task) => Story.GetCurTaskCinematicId(task) is not -1 and var scene
        ? scene == Story.MainCinematicTableId : Complain("系统解锁表 检查当前任务没有剧情id ：" + task);

    /// <summary>The number of the level that opens the part; empty when it is opened by something else.</summary>
    public static string LevelOf(int id) =>
        RowOf(id) is { check_type: LevelPassed, check_id_list: [var last, ..] } ? (GameHelper.GetMapNumber(GameHelper.GetIDByIndex(last)) + 1).ToString() : "";

    static TableSystemUnlock? RowOf(int id)
    {
        var row = TableSystemUnlockUtility.Instance.Get(id);
        if (row is null) VXDebug.LogError("系统解锁表没有对应得id ：" + id);
        return row;
    }

    static bool Complain(string why)
    {
        VXDebug.LogError(why);
        return false;
    }
}
