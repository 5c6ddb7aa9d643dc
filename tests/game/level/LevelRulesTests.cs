/*
 * Checks the rules around levels by calling the game's services directly: the order of levels, the
 * points that rate a player, the easing after setbacks, the start message to the core, and
 * progress with danger. Tests that need an order of levels first call BuildRoad, which replaces
 * the shared sequence table, and then ask by map id. The services and the Player keep state from
 * call to call, so the order of calls inside a test is part of what it checks. Start brings a
 * level only as far as its recorded start message.
 */
using coremsg;
using Engine.Motion;
using Lua;
using NetProto;
using QmCore.Data;
using QmNativeCore;
using tbl;
using Tests.Game.Data;
using VX.Core.QmCore.Data;
using Xunit;

namespace Tests.Game.Level;

/// <summary>The order of levels, and how hard the next one is made.</summary>
public class LevelRulesTests : PlayerTest
{
    const int Bonus = 1000, Trowel = 100;

    static QmConfigGameConstConfig Config => QmConfig.Instance.GameConstConfig;
    static LevelTagScoreService Skill => LevelTagScoreService.Instance;

    /// <summary>A road of 600 levels: number n is map 1000 + n, behind number 200 comes a bonus level.</summary>
    static void BuildRoad()
    {
        // Both are the live tables of the game. The road is emptied first, while maps keeps its
        // other entries and is only overwritten by id.
        var (road, maps) = (NormalMapSequenceBaseUtility.Instance.Data, MapTableUtility.Instance.Data);
        road.Clear();
        for (var number = 1; number <= 600; number++)
        {
            Add($"{number}", Bonus + number, kind: 1);
            if (number == 200) Add("Bonus", Bonus, kind: 2);
        }

        void Add(string name, int map, int kind)
        {
            maps[map] = new QmMapInfo { Id = map, LevelModel = kind, Star = 1 };
            // The index runs over bonus levels too: numbers 1 to 200 sit at 1 to 200, the bonus at
            // 201, and number 201 therefore at 202.
            road.Add(road.Count + 1, new NormalMapSequenceBase { sequence = road.Count + 1, mapid = map, mapName = name, level_default_gold = 10 });
        }
    }

    [Fact]
    public void The_order_of_levels_is_that_of_its_table()
    {
        BuildRoad();
        Assert.Equal((1001, 1001, 1002), (GameLevelExport.GetStartLevelID(), GameLevelExport.GetNextLevelID(0), GameLevelExport.GetNextLevelID(1001)));
        Assert.Equal((Bonus, 1201), (GameLevelExport.GetNextLevelID(1200), GameLevelExport.GetNextLevelID(Bonus)));
        Assert.Equal((1600, 7), (GameLevelExport.GetNextLevelID(1600), GameLevelExport.GetNextLevelID(7)));   // the last one, and one outside
        // A bonus level has the name "0" for Lua, and a map outside the road gets 99999.
        Assert.Equal(("0", "201", "99999"), (GameLevelExport.GetMapNameByIDLua(Bonus), GameLevelExport.GetMapNameByIDLua(1201), GameLevelExport.GetMapNameByID(7)));
        // An index counts the bonus level and a name does not, so map 1201 has index 202 but is
        // found by 201.
        Assert.Equal((202, 1201), (GameLevelExport.GetMapIndexByID(1201), GameLevelExport.GetIDByName(201)));
        // A bonus level takes the number of the level before it, here 200.
        Assert.Equal((200, 99999), (GameHelper.GetMapNumber(Bonus), GameHelper.GetMapNumber(7)));

        // Ends the road at index 150: the last level is then followed by itself, and the index
        // behind it yields 0.
        ConstTableUtility.Instance.Data["last_level_index"] = new() { val = "150" };
        Assert.True(GameLevelExport.IsLastMap(1150));
        Assert.Equal((1150, 0), (GameLevelExport.GetNextLevelID(1150), GameLevelExport.GetIDByIndex(151)));
        LoginDataHandle.Instance.SetMaxLevelIndex(160);
        Assert.Equal(160, GameLevelExport.GetLastLevelIndex());   // nobody loses what they have passed
    }

    [Theory]
    [InlineData(57, 8, 30, 0)]    // ten points and two for each of at most ten moves: 10 + 16, over the 4 that were there
    [InlineData(100, 0, 0, 2)]    // 4 + 10 lies between -20 and 25
    [InlineData(200, 99, 0, 3)]   // 4 + 30 makes the player better by one
    public void Wins_add_up_and_the_hundredth_judges(int number, int leftMoves, int sum, int rating)
    {
        BuildRoad();
        if (number == 200) Skill.AddLevelTagScoreWin(1100, 0);   // 14: usual
        // The integer division gives map 1001 for numbers 57 and 100, and 1101 for 200, behind the
        // judgement at 1100. Three moves below zero cost six of the ten points.
        Skill.AddLevelTagScoreWin(1001 + number / 200 * 100, -3);   // 4
        var (score, judged) = Skill.AddLevelTagScoreWin(Bonus + number, leftMoves);
        // A judgement empties the sum, which is why only number 57 still has its 30 points.
        Assert.Equal((10 + 2 * Math.Min(leftMoves, 10), rating, sum), (score, judged, Skill.GetPlayerCurScore()));
        Assert.Equal((0, 0), Skill.AddLevelTagScoreWin(Bonus, 5));   // bonus levels judge nobody
        Assert.Equal((0, 0), Skill.AddLevelTagScoreWin(1501, 5));
    }

    [Fact]
    public void Defeats_take_points_until_there_are_too_many_and_lower_the_skill_for_a_while()
    {
        BuildRoad();
        // Five defeats of -45 make -225, and the sixth takes nothing more.
        for (var i = 0; i < 5; i++) Assert.Equal(-(5 + 40), Skill.AddLevelTagScoreFailed(1007, progress: 30));   // it counts as 60
        Assert.Equal(0, Skill.AddLevelTagScoreFailed(1007, progress: 30));
        Assert.Equal(-225, Skill.GetPlayerCurScore());

        // The hundredth level judges -225 + 10 = -215, far below -20, and so gives the lowest
        // rating seen here.
        Assert.Equal(1, Skill.AddLevelTagScoreWin(1100, 0).Rating);
        Player.CurrentLevel = Player.StartGameLevel = 1101;
        Assert.Equal((1, "新手"), (GameLevelExport.GetPlayerTag(), Skill.GetPlayerTagString()));
        // With the tag switched off the player counts as usual, 2, whatever the rating was.
        Player.OpenPlayerTag = false;
        Assert.Equal(2, GameLevelExport.GetPlayerTag());

        // A hundred wins of 30 points are far over 25, yet the judgement at 1200 lifts the rating
        // by one step only, from 1 to 2.
        for (var level = 1101; level <= 1200; level++) Skill.AddLevelTagScoreWin(level, 10);
        Assert.Equal(2, Skill.GetPlayerLastTag());
        for (var i = 0; i < 4; i++) Skill.AddLevelTagScoreFailed(1101, 90);
        Assert.Equal(1, Skill.GetPlayerLastTag());
    }

    /// <summary>
    /// Each call makes new surroundings, so whatever carries over from one level to the next must
    /// lie in the player or the services.
    /// </summary>
    static (float Gold, float Failures, float TimeAway) Setbacks(int map) => new LevelPlaySurroundings().Setbacks(map);

    [Fact]
    public void Levels_get_easier_after_defeats_time_away_and_coins_spent()
    {
        BuildRoad();
        (Config.NewDynamicOpenLevel, Config.GoldImpactFactor, Config.GoldMinImpactValue, Config.GoldMaxImpactValue) = (20, 0.1f, -2, 4);
        (Config.FailTimesBase, Config.FailTimesMax, Config.FailImpactFactor) = (2, 3, -1);
        (Config.OffLineTimeBase, Config.OffLineTimeMax, Config.OffLineImpactFactor) = (24, 48, -0.5f);
        Assert.Equal((0, 0, 0), Setbacks(1030));
        Skill.AddLevelGoldCost(1021, 70);
        // (100 - 70) * 0.1 = 3, within the limits of -2 and 4.
        Assert.Equal((3, 0, 0), Setbacks(1031));   // 100 were expected in ten levels
        Skill.AddLevelGoldCost(1035, 900);

        (Player.LevelFailedTimes, Player.OfflineDuration) = (7, 30 * 3600);
        // Coins: 900 spent against 100 expected would be -80, held at -2. Failures: seven count as
        // at most 3, times -1. Time away: 30 hours are 6 over the base of 24, times -0.5.
        Assert.Equal((-2, -3, -3), Setbacks(1040));
        Player.LevelFailedTimes = 0;
        // With no new defeats, 0.6 of the former -3 is left two levels later, while the time away
        // still counts in full.
        Assert.Equal((-2, -(0.6f * 3), -3), Setbacks(1042));
        // The tuple is filled from left to right, so OfflineDuration was already 0 before level
        // 1045 was asked about.
        Assert.Equal((0u, 0f, 0f), (Player.OfflineDuration, Setbacks(1045).Failures, Setbacks(1045).TimeAway));
        Assert.Equal((0, 0, 0), Setbacks(Bonus));
    }

    [Theory]
    [InlineData(3, "..B..B")]
    [InlineData(1, "BBBBBB")]
    [InlineData(0, "......")]
    public void Every_so_many_tries_a_level_takes_its_other_scheme(int every, string expected)
    {
        // The count includes the first try: with 3, the tries at retry times 2 and 5 take scheme
        // B. Zero means never.
        MapTableUtility.Instance.Get(1)!.SchemeBCount = every;
        var (tries, battles) = ("", new HashSet<string>());
        // The player's own retry counter drives the loop, because the start reads it from there.
        for (Player.LevelRetryTimes = 0; Player.LevelRetryTimes < expected.Length; Player.LevelRetryTimes++)
        {
            var start = Start();
            tries += start.useB ? 'B' : '.';
            Assert.Equal(start.useB ? LevelDifficulty.LevelDifficulty_Easy : default, Player.LevelDifficulty);
            // Add returns false for a repeated value, so the first 36 characters must differ on
            // every try. The rest is the time of the start.
            Assert.True(battles.Add(start.battle_id[..36]) && long.Parse(start.battle_id[36..]) == Now);
        }
        Assert.Equal(expected, tries);
    }

    [Fact]
    public void Chosen_items_begin_with_the_level()
    {
        Player.AddItemWithResult(Trowel, 1, default);
        var later = TimeService.Instance.GetCurrentTimestamp() + 600;
        Data.AddBuff(new() { buffType = 9003, buffID = 7, buffStartTime = Now, buffEndTime = later, additional = { [1] = 1 } });
        Player.NextNormalLevelRewardBombProbability = 30;
        LuaGamePlayExport.SetGameUseItems(new LuaTable { [1] = Trowel, [2] = 4711 }, 2, 0);
        var start = Start();
        Assert.Equal([Trowel, VX.Core.QmCore.Data.TableHelper.ItemTableHelper.ConsumeList[1]], start.init_tools);
        // The probability goes to the core once: it is read here after Start, when the player's
        // own value is back at 0.
        Assert.Equal((9003, 30, 0), (Assert.Single(start.bufflist), start.bomb_probability, Player.NextNormalLevelRewardBombProbability));

        Player.StartGameLevel = 2;   // the buff is for level 1
        LuaGamePlayExport.SetGameUseItems(new LuaTable(), 0, 0);
        Assert.Empty(Start().init_tools);
    }

    /// <summary>What the core is told when a level begins.</summary>
    static MsgStartReq Start()
    {
        GameControllerManager.Instance.RequestStartGame(0);
        // Must be on before the event below, which makes the game send the start, or the message
        // would not be recorded.
        NativeCoreImport.Context.CommandWriteFlag = true;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.NOTIFY_SCENE_LOAD_END, new GameEventDefine.NotifySceneLoadArg { SceneName = "Battle" });
        // The start request is the last but one message; anything else recorded after it would
        // shift this index.
        return NativeCoreImport.Context.localRecordMsgs.msgs[^2].body!.start_req!;
    }

    /// <summary>Targets on a screen that nobody sees.</summary>
    sealed record Target(int collectID, int count, int maxCount) : IBattleTarget;

    sealed class Screen(params Target[] targets) : IBattleScreen
    {
        public IReadOnlyList<IBattleTarget> Targets => targets;
        public Transform? CenterDummy => null;
        public Transform? StepDummy => null;
        public Transform? RainbowTrans => null;
        public Transform? ReloadCenter => null;
        public Skeleton? Shovel => null;
        public Skeleton? GoldTouch => null;
    }

    [Fact]
    public void Progress_weighs_the_targets_and_danger_measures_it_by_the_moves()
    {
        BuildRoad();
        (Config.PieceNormalTarget, Config.PieceDropTarget, Config.PieceObstacleTarget) = (1, 2, 3);
        Assert.Equal(0, GameLevelExport.GetLevelTargetProgress());
        Boards.Screen = new Screen(new(50003, 5, 10), new(50201, 1, 2), new(50080, 0, 4));
        // Done against wanted, by weight: (5*1 + 1*2 + 0*3) / (10*1 + 2*2 + 4*3) = 7 / 26, which
        // is 26.9 percent, cut to 26.
        Assert.Equal((26, 26), (GameLevelExport.GetLevelTargetProgress(), GameLevelExport.GetLastLevelTargetProgress()));
        // Progress over the share of moves used: 26 / (20 / 30) = 39.
        Assert.Equal(39, LevelProgress.GetLevelDanger(most: 30, left: 10));

        var row = GameHelper.GetMapSequence(1001)!;
        Assert.Equal("正常", GameLevelExport.GetLevelDangerSection(1, 1001));
        row.open_drop = 1;
        row.drop_section.AddRange([0.6f, 0.8f]);
        // The limits are shares of a hundred and belong to the better section: 80 is in the first,
        // 75 between the limits in the second, 59 below 0.6 in the third.
        Assert.Equal((1, 2, 3), (GameLevelExport.GetLevelDangerSectionInt(80, 1001), GameLevelExport.GetLevelDangerSectionInt(75, 1001), GameLevelExport.GetLevelDangerSectionInt(59, 1001)));
    }
}
