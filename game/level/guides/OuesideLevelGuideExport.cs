using Lua;
using tbl;
using VX.Game.LevelGuide;

/// <summary>The guides of the menus, for the scripts that run them.</summary>
public static partial class OuesideLevelGuideExport
{
    const int LevelPassed = 1, TaskComplete = 2, StoryRuns = 3, TaskRunsAfterLevel = 4, MapPassed = 5;   // conditions
    const int UsualButton = 140;

    static GardenSurroundings Garden => GardenSurroundings.Current;

    static LevelGuideClientData Guides => DataSyncController.Instance.GetLogicData<LevelGuideClientData>();

    static OutsideLevelGuideUtil? On(uint windowId) => PanelService.GetWindowObject(windowId)?.GetBelow<OutsideLevelGuideUtil>(inactiveToo: true);

    static Transform? Target(int windowId) => windowId > 0 ? PanelService.GetWindowObject((uint)windowId)?.Transform : null;

    /// <summary>Kept for scripts, which note here what the player has chosen.</summary>
    public static int ChooseIndex { get; set; } = 1;

    /// <summary>Whether the player wants no guides, for scripts to ask.</summary>
    public static bool SkipGuide { get; set; }

    public static bool IsSkipGuide(bool skip) => SkipGuide = skip;

    static OuesideLevelGuideExport() => World.Renewed += static () => (ChooseIndex, SkipGuide) = (1, false);

    /// <summary>Lists the guides that a panel still has to give when it opens.</summary>
    public static void GetOutsideLevelGuideToLua(LuaTable lt, string panelName)
    {
        foreach (var row in TableOutsideLevelGuideUtility.Instance.Data.Values)
            if (row.panel_check && row.system_name == panelName && GetLevelGuideInfo(row.id, LevelGuideClientData.Outside) is { is_complete: false }) lt[lt.ArrayLength + 1] = row.id;
    }

    /// <summary>Whether the guide should begin now.</summary>
    public static bool CheckOutLevelGuide(int id)
    {
        if (TableOutsideLevelGuideUtility.Instance.Get(id) is not { } row || GetLevelGuideInfo(id, LevelGuideClientData.Outside) is not { } known)
        {
            VXDebug.LogError("id 不对 :" + id);
            return false;
        }
        return !known.is_complete && Holds(row.check_type, row.check_id_list);
    }

    static bool Holds(int condition, List<int> ids)
    {
        if (condition is < LevelPassed or > MapPassed) return false;
        if (ids.Count < (condition == TaskRunsAfterLevel ? 2 : 1))
        {
            VXDebug.LogError(condition switch
            {
                TaskRunsAfterLevel => "局外新手引导表 检查id 表的数量小于2为空！！",
                MapPassed => "系统解锁表 检查id为空！！",
                _ => "局外新手引导表 检查id为空！！",
            });
            return false;
        }
        return condition switch
        {
            TaskComplete => Garden.IsTaskComplete(ids[0]),
            StoryRuns => IsStoryRunning(ids[0]),
            TaskRunsAfterLevel => Garden.IsTaskRunning(ids[1]) && GameLevelExport.MapIscomplete(ids[0], is_level_id: false),
            _ => GameLevelExport.MapIscomplete(ids[0], is_level_id: condition == MapPassed),
        };
    }

    static bool IsStoryRunning(int task)
    {
        var story = Garden.GetCurTaskCinematicId(task);
        if (story == -1) VXDebug.LogError("局外新手引导表 检查当前任务没有剧情id ：" + task);
        return story != -1 && story == Garden.MainCinematicTableId;
    }

    /// <summary>What scripts need to know of a guide.</summary>
    public static void LuaGetOutSideLevelSystem(int id, LuaTable t)
    {
        if (TableOutsideLevelGuideUtility.Instance.Get(id) is not { } row) return;
        (t["system_name"], t["control_path"], t["show_path"], t["guide_type"]) = (row.system_name, row.control_path, row.show_path, row.guide_type);
        (t["wait_operate_time"], t["delay_time"], t["start_delay_time"]) = (row.wait_operate_time, row.delay_time, row.start_delay_time);
        (t["btn_w"], t["btn_h"]) = row.show_size is [var width, var height, ..] ? (width, height) : (UsualButton, UsualButton);
        (t["hint_x"], t["hint_y"]) = row.hint_local_pos is [var x, var y, ..] ? (x, y) : (0, 0);
        (t["mode"], t["next_id"], t["bg_show"], t["target_show"]) = (row.mode, row.next_id, row.bg_show, row.target_show);
        (t["effect_id"], t["hint_name"], t["hint_time"]) = (row.effect_id, row.hint_name, row.hint_time);
    }

    public static uint GetChileIDByPath(uint windowId, string childPath) => PanelService.AutoGetWindowIDByPath(windowId, childPath);

    /// <summary>Begins a guide on the overlay of a window.</summary>
    /// <param name="holeWindowId">The control that it points at; 0 for none.</param>
    public static void StartInitOutsideLevelGuide(uint windowId, int guide_id, int holeWindowId)
    {
        var hole = Target(holeWindowId);
        On(windowId)?.SetLevelGuide(guide_id, hole is not null, hole);
    }

    /// <summary>Points at another control.</summary>
    public static void UpdateOutsideLevelRole(uint windowId, int guide_id, int holeWindowId) => On(windowId)?.UpdateHole(guide_id, Target(holeWindowId));

    /// <summary>The player has done what the guide asks for. <see cref="AddLevelGuide"/> keeps it.</summary>
    public static void SwitchComplete(uint windowId) => On(windowId)?.SwitchComplete();

    /// <summary>Ends the guide at once, whatever it still waits for.</summary>
    public static void SkipComplete(uint windowId) => On(windowId)?.SkipComplete();

    public static LevelGuideInfo? GetLevelGuideInfo(int levelId, int type) => Guides.GetLevelGuideInfo(levelId, type);

    /// <param name="type">1 within levels, 2 outside.</param>
    public static void AddLevelGuide(int levelId, int type, bool complete) => Guides.AddLevelGuide(levelId, type, complete);

    /// <summary>The player is new again, on this computer alone.</summary>
    public static void OnResetGuideClick()
    {
        Guides.Reset();
        Guides.Save();
    }
}
