using Core;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;

// How hard the next level is made, and whether the running one goes well.
public static partial class GameLevelExport
{
    const int NotKnown = 9999, MostSteps = 998;

    static QmConfigGameConstConfig Config => QmConfig.Instance.GameConstConfig;
    static LevelTagScoreService Skill => LevelTagScoreService.Instance;

    /// <summary>How much of the targets is done, in percent.</summary>
    public static int GetLevelTargetProgress() => LastLevelTargetProgress = LevelProgress.GetLevelTargetProgress();

    /// <summary>What the last call of <see cref="GetLevelTargetProgress"/> has told.</summary>
    public static int GetLastLevelTargetProgress() => LastLevelTargetProgress;

    static int LastLevelTargetProgress;

    static GameLevelExport() => World.Renewed += static () => LastLevelTargetProgress = 0;

    public static bool OpenlevelDynamicdrop(int mapid) => LevelProgress.OpenlevelDynamicdrop(mapid);

    /// <summary>Whether the running level is on schedule: 100 is, less is behind. 9999 where that does not matter.</summary>
    public static int GetLevelDanger(int mapid)
    {
        if (!OpenlevelDynamicdrop(mapid) || VXMapController.Instance.OrNone()?.Map.MapInfo is not { MaxStep: >= 1 and <= MostSteps and var most }) return NotKnown;
        return Player.RemainSteps < most ? LevelProgress.GetLevelDanger(most, Player.RemainSteps) : NotKnown;
    }

    /// <summary>What a danger value means: 1 normal, 2 danger, 3 the last chance.</summary>
    public static int GetLevelDangerSectionInt(int danger, int map_id) => LevelProgress.GetLevelDangerSectionInt(danger, map_id);

    /// <inheritdoc cref="GetLevelDangerSectionInt"/>
    public static string GetLevelDangerSection(int danger, int map_id) => GetLevelDangerSectionInt(danger, map_id) switch { 1 => "正常", 2 => "危险", _ => "濒死" };

    /// <summary>How well the player plays, for the next level: 1 weak, 2 normal, 3 strong.</summary>
    public static int GetPlayerTag()
    {
        const int firstRated = 101;
        if (!Player.OpenPlayerTag || MapTableUtility.Instance.Get(Player.StartGameLevel) is not { LevelModel: Normal }) return 2;
        if (Player.PlayerGmSetTag != PlayerController.PlayerGmTag.None) return (int)Player.PlayerGmSetTag;
        return GameHelper.GetMapNumber(Player.CurrentLevel) >= firstRated ? Skill.GetPlayerLastTag() : 2;
    }

    /// <summary>For developers: how well the player plays, whatever the results say; 0 = as they say.</summary>
    public static void SetPlayerGmTag(int value)
    {
        if (GameConfig.Instance.IsDevelopment) Player.PlayerGmSetTag = (PlayerController.PlayerGmTag)value;
    }

    public static void SetPlayerOpenTag(bool value) => Player.OpenPlayerTag = value;
    public static void SetPlayerOpenLevelSettleDrop(bool value) => Player.OpenLevelSettleDrop = value;

    public static string GetPlayerTagString() => Skill.GetPlayerTagString();
    public static int GetPlayerTagLastScore() => Skill.GetPlayerLastScore();
    public static int GetPlayerTagCurScore() => Skill.GetPlayerCurScore();

    /// <summary>How often the player has lost since the last win.</summary>
    public static int GetCurrentFaileTimes() => Skill.GetCurrentFaileTimes();

    /// <summary>Whether the next level drops what helps: after wins in a row, and after many defeats.</summary>
    public static bool Openlevelspecialdrop() => MapTableUtility.Instance.Get(Player.CurrentLevel) is { LevelModel: Normal }
        && (Player.OpenLevelSettleDrop || QmNativeCore.LevelSurroundings.Current.WinStreak > 1 || Skill.LevelFaileTimes());

    /// <summary>What speaks for an easier level when it is below 0, and for a harder one above: coins not spent, defeats, time away.</summary>
    /// <remarks>Asking moves the records on from which they come. Ask when a level begins or ends, not to show them.</remarks>
    internal static (float Gold, float Failures, float TimeAway) Setbacks(int map)
    {
        if (MapTableUtility.Instance.Get(map) is not { LevelModel: Normal } || GameHelper.GetMapSequence(map) is null) return default;
        var number = GameHelper.GetMapNumber(map);
        if (number < Config.NewDynamicOpenLevel || number > Config.NewDynamicCloseLevel) return default;
        return (GetLevelExpectGoldCost(number), GetLevelFailExpec(number), GetOffineTimeExpec(number));
    }

    /// <summary>Below 0 when the player has spent more in the last levels than was expected.</summary>
    static float GetLevelExpectGoldCost(int number)
    {
        const int levels = 10, step = 5;
        if (number <= Config.NewDynamicOpenLevel + levels) return 0;
        var last = number / step * step;
        var unspent = 0;
        for (var level = last; level > last - levels; level--)
            if (FindByNumber(level) is { } row) unspent += row.level_default_gold - Skill.GetLevelGoldCost(row.mapid);
        return Math.Min(Math.Max(Config.GoldImpactFactor * unspent, Config.GoldMinImpactValue), Config.GoldMaxImpactValue);
    }

    /// <summary>A row of defeats counts less and less in the four levels after it.</summary>
    static float GetLevelFailExpec(int number)
    {
        const int fades = 5;
        var (since, fails) = (number - Skill.GetStartFailLevel(), Skill.GetLevelFailTimes());
        if (since is >= 1 and < fades && fails >= 1) return Config.FailImpactFactor * ((fades - since) / (float)fades * fails);
        if (Player.LevelFailedTimes < Config.FailTimesBase) return 0;
        fails = Math.Min(Player.LevelFailedTimes, Config.FailTimesMax);
        Skill.SetStartFailLevel(number, fails);
        return Config.FailImpactFactor * fails;
    }

    /// <summary>A long time away counts in the level in which the player comes back and in the four after it.</summary>
    static float GetOffineTimeExpec(int number)
    {
        const int counts = 5;
        var (since, away, now) = (number - Skill.GetStartOfflineLevelName(), Skill.GetLastOfflineTime(), Player.OfflineDuration);
        if (since is >= 0 and < counts)
        {
            if (away < now) Skill.SetStartOfflineLevelName(number, away = now);
            Player.OfflineDuration = 0;
            return TimeAway(away);
        }
        var isLong = TimeUtil.GetShortHours(now) >= Config.OffLineTimeBase;
        Skill.SetStartOfflineLevelName(isLong ? number : 0, isLong ? now : 0);
        return isLong ? TimeAway(now) : 0;
    }

    static float TimeAway(uint seconds) =>
        Config.OffLineImpactFactor * (Math.Clamp(TimeUtil.GetShortHours(seconds), Config.OffLineTimeBase, Config.OffLineTimeMax) - Config.OffLineTimeBase);

    static NormalMapSequenceBase? FindByNumber(int number)
    {
        foreach (var row in NormalMapSequenceBaseUtility.Instance.Data.Values)
            if (int.TryParse(row.mapName, out var name) && name == number && name > 0) return row;
        return null;
    }
}
