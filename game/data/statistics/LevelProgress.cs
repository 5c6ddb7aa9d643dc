using QmCore.Data;
using VX.Core.QmCore.Data;

/// <summary>How the running level goes: how much of its targets is done, and whether that is enough for the moves that are used.</summary>
public static class LevelProgress
{
    const int AllWell = 1, Danger = 2, LastChance = 3;

    static QmConfigGameConstConfig Weights => QmConfig.Instance.GameConstConfig;

    /// <summary>Per cent. Obstacles count for more than plain pieces.</summary>
    public static int GetLevelTargetProgress()
    {
        if (Boards.Screen is not { } screen) return 0;
        var (done, all) = (0, 0);
        foreach (var target in screen.Targets)
        {
            var weight = WeightOf(target.collectID);
            done += target.count * weight * 100;
            all += target.maxCount * weight;
        }
        return all < 1 ? 100 : done / all;
    }

    static int WeightOf(int target) => target switch
    {
        >= 50001 and <= 50006 or >= 500010 and <= 500060 => Weights.PieceNormalTarget,
        50201 => Weights.PieceDropTarget,
        _ => Weights.PieceObstacleTarget,
    };

    /// <summary>Whether what drops in the level follows how the player fares.</summary>
    public static bool OpenlevelDynamicdrop(int mapId) =>
        MapTableUtility.Instance.Get(mapId) is { LevelModel: 1 } && GameHelper.GetMapSequence(mapId) is { open_drop: > 0 };

    /// <summary>100 is on schedule, less is behind.</summary>
    /// <param name="left">Moves; fewer than there were.</param>
    public static int GetLevelDanger(int most, int left) => GetLevelTargetProgress() * most / (most - left);

    public static int GetLevelDangerSectionInt(int danger, int mapId)
    {
        if (!OpenlevelDynamicdrop(mapId) || GameHelper.GetMapSequence(mapId)?.drop_section is not [var last, var first, ..] || danger >= first * 100) return AllWell;
        return danger >= last * 100 ? Danger : LastChance;
    }
}
