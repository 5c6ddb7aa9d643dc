/*
 * Feeds prepared server answers through a login and checks the records that they become. The
 * constructor fills small configuration tables, since several answers only make sense together
 * with table rows. The main test checks the records twice, once after the answers and once after a
 * restart that loads them from disk without a login. The smaller tests cover a refused answer, the
 * rules for clothes and the scoring of levels.
 */
using Pb;
using tbl;
using VX.Game;
using VX.Game.LevelGuide;
using VX.Game.LoginReward;
using VX.Game.RepeatWinReward;
using Xunit;

namespace Tests.Game.Data;

/// <summary>What the server tells at a login on a new computer becomes the player's data.</summary>
public class PullTests : SyncTest
{
    /// <summary>
    /// The detour through object is needed because C# allows no direct cast from another class to
    /// an unconstrained type parameter.
    /// </summary>
    static T Record<T>(kDataLogicTag tag) => (T)(object)Sync.GetLogicData(tag)!;

    public PullTests()
    {
        // Day 4 holds two tasks, both in garden 3, while task 10001 belongs to garden 1 and to no
        // day.
        Fill(TableTaskDayUtility.Instance.Data, static row => row.id, new TableTaskDay { id = 4, TaskIds = { 10007, 10008 } });
        Fill(TableTaskUtility.Instance.Data, static row => row.id, new() { id = 10001, garden_id = 1 }, new() { id = 10007, garden_id = 3 }, new() { id = 10008, garden_id = 3 });
        Fill(TableTaskSkinUtility.Instance.Data, static row => row.id, new TableTaskSkin { id = 10007, skin1 = 301, skin2 = 302, skin3 = 303 });
        // Item 1 is a suit made of items 2 and 3. The type of each item points to the row below
        // that says which part of the body it covers.
        Fill(ClothingConfigUtility.Instance.Data, static row => row.id,
            new() { id = 1, type = 1, suit = { 2, 3 } }, new() { id = 2, type = 221 }, new() { id = 3, type = 231 }, new() { id = 4, type = 222 }, new() { id = 5, type = 251 });
        // Type 222 names 231 as its opposite, so an item of the one cannot be worn with an item of
        // the other.
        Fill(ClothingTypeUtility.Instance.Data, static row => row.id,
            new() { id = 1 }, new() { id = 221, bigType = 2, midType = 22 }, new() { id = 231, bigType = 2, midType = 23 },
            new() { id = 222, bigType = 2, midType = 22, opposites = { 231 } }, new() { id = 251, bigType = 2, midType = 25, smallType = 251 });
    }

    static void Fill<T>(OrderedDictionary<int, T> table, Func<T, int> key, params T[] rows)
    {
        // The tables are shared instances, so rows of an earlier test have to go first; adding an
        // existing key would throw.
        table.Clear();
        foreach (var row in rows) table.Add(key(row), row);
    }

    [Fact]
    public void The_servers_answers_become_the_players_records()
    {
        Server.SyncId = 20;
        // Quest 99 has no row in the task table and must be left out. Skin 302 is the second of
        // the three that task 10007 offers.
        Server.Replies[40005] = new GameQuestGetAllRsp { Items = { new QuestItem { QuestId = 10007, SelectItem = 302 }, new QuestItem { QuestId = 99 }, new QuestItem { QuestId = 10001 } }, Tasklist = { 10008 } };
        Server.Replies[40009] = new GameGetSignDataRsp { SignedDay = { 1 }, WaitedDay = { 2, 3 }, TimeOff = 60 };
        // Guide 7 has type 1 and is looked up among the inside guides, guide 8 has type 5 and is
        // looked up among the outside ones.
        Server.Replies[40011] = new GameGetNewGuideDataRsp { Data = { new NewGuideInfo { GuideId = 7, Type = 1 }, new NewGuideInfo { GuideId = 8, Type = 5 } } };
        Server.Replies[40013] = new GameGetClothDataRsp { Data = { new GameAvataClothData { AvataId = 2004, Data = { new GameClothData { CId = 1, TId = 9 }, new GameClothData { CId = 5 } } } } };
        Server.Replies[40015] = new GameGetEasterEggDataRsp { Data = { new EasterEggInfo { EasterId = 3, State = 2 } } };
        Server.Replies[40025] = new GameCollectRateRsp { ActivityID = 6, Rate = 11 };
        Server.Replies[40027] = new GamePullBuffRsp();
        // The same system twice must lead to one entry.
        Server.Replies[40029] = new GamePullSystemUnlockInfoRsp { SystemId = { 4, 4 } };
        Server.Replies[40033] = new GamePullWinNumRsp { IsActivity = true, Num = 5 };
        Server.Replies[40035] = new GamePullItemChapterPopularityRsp { Data = new PopularityData { AllPopularity = 70, CurrentGrade = 2, NeedFetchIds = { 2 } } };
        Server.Replies[40037] = new GamePullPraisePopularityRsp { Data = 12 };
        Server.Replies[40049] = new GameGetLevelScoreDataRsp { CurrentScore = 1, LastScore = 2, CurrentStageFailNum = 3, LastRating = 4 };
        Server.Replies[40058] = new GameGetOffLineBagRsp();
        Server.Replies[40064] = new GameGetGardenEggDataRsp { GardenId = { 2 } };
        // Two costs for the same level, which have to be added up.
        Server.Replies[40068] = new GameGetLevelGoldCostDataRsp { Data = { new GoldCost { LevelId = 8, Cost = 5 }, new GoldCost { LevelId = 8, Cost = 6 } } };

        LogOn();
        Server.Answer();
        // Each pull that was started must also have ended, including those with an empty answer.
        Assert.Equal(PullsStarted, PullsEnded);
        Check();
        Restart();
        // Reads the saved records only, so the second check shows that the pulled data was written
        // to disk.
        DataSyncExport.DoBeforeLogin();
        Check();
    }

    static void Check()
    {
        var tasks = Record<TaskServiceClientData>(kDataLogicTag.Task).Data.taskProgress;
        // The day and garden follow from the open and finished tasks by way of the tables, and
        // skin 302 is stored as its position, 2.
        Assert.Equal((4, 3, 2), (tasks.day, tasks.garden, tasks.task_Item[10007]));
        Assert.Equal([10001, 10007], tasks.completedTasks);
        // Task 10001 is finished as well, but is not among the tasks of day 4.
        Assert.Equal([10007], tasks.curDayCompleteTasks);
        Assert.Equal([10008], tasks.tasks);
        // These are the gardens before the current one, 3.
        Assert.Equal([1, 2], tasks.gardens);

        var signIn = Record<LoginRewardClientData>(kDataLogicTag.LoginReward).Data.loginRewardInfo;
        Assert.Equal("1 | 2 3 | 60", $"{string.Join(' ', signIn.signedDay)} | {string.Join(' ', signIn.waitedDay)} | {signIn.timeOff}");

        var guides = Record<LevelGuideClientData>(kDataLogicTag.LevelGuide).Data;
        Assert.True(guides.InsideLevelGuidePort.GetLevelGuideInfo(7).is_complete && guides.OutsideLevelGuidePort.GetLevelGuideInfo(8) is { is_complete: true, type: 2 });

        var outfits = Record<MakeUpClientData>(kDataLogicTag.MakeUp).Data;
        // The suit is worn as its parts, 2 above and 3 below, while its texture 9 is kept under
        // the suit's own id, 1.
        Assert.Equal((2, 3, 5, 9), (outfits.clothings[2004].topBody, outfits.clothings[2004].bottomBody, outfits.clothings[2004].hand, outfits.clothingTextureIndex[2004][1]));

        var collect = Record<CollectClientData>(kDataLogicTag.Collect).Data.loginRewardInfo;
        var wins = Record<RepeatWinRewardClientData>(kDataLogicTag.RepeatWinReward).Data.repeatWinRewardInfo;
        var home = Record<PopularityChapterItemClientData>(kDataLogicTag.PopularityChapterItem).Data;
        var score = Record<LevelTagScoreClientData>(kDataLogicTag.LevelTagScore).Data.tagScorePort.tagscore;
        Assert.Equal((6, 11), (collect.dqCollectId, collect.dqCollectProcess));
        Assert.Equal((true, 5), (wins.RepeatWinOpen, wins.RepeatWinNum));
        Assert.Equal((70, 2, 2), (home.AllPopularity, home.curLevel, home.NeedFetchIds[0]));
        Assert.Equal((1, 2, 3, 4), (score.cur_score, score.last_score, score.failed_times, score.last_score_tag));
        Assert.Equal(12, Record<PopularityPraiseCliendData>(kDataLogicTag.PopularityPraise).Data.PraisePopularity);
        Assert.Equal(2, Record<EasterEggsClientData>(kDataLogicTag.EasterEggs).Data.InsideEasterEggsPort.GetEasterEggsInfo(3).type);
        Assert.Equal(1, Record<GardenEggsRewardClientData>(kDataLogicTag.GardenEggsReward).Data.gardenEggsRewardPort.GetGardenEggsRewardInfo(2).type);
        // Single fails on a second entry, which is how the repeated id 4 is checked.
        Assert.True(Assert.Single(Record<SystemUnlockClientData>(kDataLogicTag.SystemUnlock).Data.InsideSystemUnlockPort.carList).claim);
        // 5 + 6 = 11 in a single record for level 8.
        Assert.Equal(11, Assert.Single(Record<LevelGoldCostClientData>(kDataLogicTag.LevelGoldCost).Data.tagscore).gold_cost);
    }

    [Fact]
    public void A_refused_pull_changes_nothing_and_does_not_end()
    {
        LogOn();
        var eggs = Record<EasterEggsClientData>(kDataLogicTag.EasterEggs);
        // Set by hand, so that an empty answer taken at face value would be noticed.
        eggs.Data.InsideEasterEggsPort.SetEasterEggsInfo(3, 2);
        NetworkTalker.Instance.OnNetRecv(new Protocol.ReturnMsg(40016, 5, new GameGetEasterEggDataRsp()));
        Assert.Equal(2, eggs.Data.InsideEasterEggsPort.GetEasterEggsInfo(3).type);
        // A refusal must not count as the end of a pull, or the data would pass for complete.
        Assert.Empty(PullsEnded);
    }

    [Fact]
    public void Clothes_push_off_what_does_not_go_with_them()
    {
        var outfit = new ClothingDefault();
        // Puts on items 2 and 3, so that the next item finds both places taken.
        ClothingRules.ChangePartReal(1, outfit);
        // Item 4 replaces 2 at the top and, through the opposite type 231, removes 3 below, which
        // leaves 0.
        ClothingRules.ChangePartReal(4, outfit);
        Assert.Equal((4, 0), (outfit.topBody, outfit.bottomBody));
    }

    /// <summary>The sum of a hundred levels is kept when the last of them is won.</summary>
    [Theory]
    [InlineData(100, true, 30, "0 100 0")]
    [InlineData(99, true, 30, "100 0 0")]
    [InlineData(100, false, -5, "65 0 3")]
    [InlineData(501, false, 5, "70 0 2")]
    public void Levels_are_scored_by_the_hundred(int level, bool won, int score, string expected)
    {
        // Starts from a sum of 70 and two failures. Winning level 100 with 30 moves the full 100
        // to last_score and clears the rest, while winning level 99 leaves it in cur_score. Losing
        // level 100 with -5 gives 65 and a third failure, and losing level 501 changes nothing.
        var port = new LevelTagScorePort { tagscore = { cur_score = 70, failed_times = 2 } };
        port.AddLevelTagScoreInfo(level, won, score);
        Assert.Equal(expected, $"{port.tagscore.cur_score} {port.tagscore.last_score} {port.tagscore.failed_times}");
    }
}
