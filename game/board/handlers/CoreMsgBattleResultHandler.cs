using coremsg;
using Lua;
using QmNativeCore;
using static GameEventDefine;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>The level is won or lost, and everybody shows it.</summary>
/// <remarks>What a win gives is booked when its celebration is over: the core's last state, EN_ELST_RESULT_WIN, leads to <see cref="CommonGameController"/>.</remarks>
public static class CoreMsgBattleResultHandler
{
    static readonly HashSet<string> Milestones = ["10", "50", "100", "150", "200", "250", "300", "350", "400"];

    public static void OnAction(MsgResult data, IMapController controller)
    {
        var level = controller as BoardController;
        if (data.is_success && level?.Map.MapInfo is { } map && GameHelper.GetMapNameByID(map.Id) is var name && Milestones.Contains(name)) LevelSurroundings.Current.Report("pass_level_" + name);
        GameEventManager.Instance.RaiseEvent(GAME_RESULT, new GameResultArg { result = data.is_success });

        var result = ParseLevelTargetToTable(Boards.Screen?.CountedTargets);
        (result["Result"], result["NeedReload"], result["StepLeft"]) = (data.is_success, data.need_reload, level?.RemainStepCount ?? 0);
        LevelSurroundings.Current.Complete(result);
        LuaService.Instance.FireEvent(LuaEventDefine.GAME_RESULT_EVENT, result);
    }

    /// <summary>The targets as scripts read them.</summary>
    public static LuaTable ParseLevelTargetToTable(IReadOnlyList<IBattleTarget>? targets)
    {
        var list = new LuaTable();
        foreach (var target in targets ?? [])
            list[list.ArrayLength + 1] = new LuaTable { ["Count"] = target.count, ["ID"] = target.collectID, ["MaxCount"] = target.maxCount };
        return new LuaTable { ["Target"] = list };
    }
}
