/*
 * Checks how the server keeps the progress that a game reports: coins, hearts, items, tasks,
 * rewards, level results and sign-in days. The game reports through Tell under rising numbers; the
 * server takes a number above the last one it has kept, gaps included, and answers a repeat
 * without counting it again. The named arguments of Tell carry totals, which the server takes over
 * as told. Ask and a new Play then show what was kept. Tests move the clock, Now, by hand.
 */
using Microsoft.Data.Sqlite;
using Pb;
using Protocol;
using tbl;
using Xunit;

namespace Tests.Servers;

public class ProgressTests : ServerTest
{
    [Fact]
    public void What_was_done_counts_once_however_often_it_is_told()
    {
        var token = Enter().Token;
        // Both use the same token and stay open side by side; a Play without it would enter anew
        // and end the other.
        var (game, copy) = (Play(out _, token: token), Play(out _, token: token));
        foreach (var connection in new[] { game, copy, game })
        {
            // Told three times over two connections, number 1 gets the same answer each time, but
            // one plane is spent: 5 become 4 below.
            var answer = connection.Tell(1, MSGID.CsGameLevelStartReq, new GameLevelStartReq { UsePlane = 1 }, coins: 120, stars: 3, hearts: 98, level: 2)!;
            Assert.Equal((0, 1L, 41003), (answer.ErrorCode, ((GameOfflineCommRsp)answer.MsgData!).Syncid, ((GameOfflineCommRsp)answer.MsgData).Cmd));
        }
        game.Tell(7, MSGID.CsGameUseInsidePropReq, new GameUseInsidePropReq { PropID = 101, Num = 1 }, coins: 90, stars: 3, hearts: 98, level: 2);   // a gap is none of the server's business
        // Number 6 comes after 7 and counts as old, so neither its 5000 coins nor a second use of
        // 101 shows below.
        game.Tell(6, MSGID.CsGameUseInsidePropReq, new GameUseInsidePropReq { PropID = 101, Num = 1 }, coins: 5000);

        Restart();
        game = Play(out var welcome);
        // The welcome has other names for what was told: stars come back as Gold, coins as Dimond
        // and hearts as Tili.
        Assert.Equal((3, 90, 98, 2, 7L, 4), (welcome.Gold, welcome.Dimond, welcome.Tili, welcome.CurLevelId, welcome.SyncId, welcome.PlaneNum));
        Assert.Equal([(100, 3), (101, 2), (102, 3)], game.Ask<GameGetOffLineBagRsp>(MSGID.CsGameGetOffLineBagReq).Data.Select(static item => (item.ItemId, item.ItemNum)));
    }

    [Fact]
    public void Everything_that_can_be_told_is_taken()
    {
        var (game, number) = (Play(), 0);
        // Walks through the protocol's own map, so an offline request is covered as soon as it is
        // listed there. The messages are sent empty, each under a new number, because a repeat
        // would be answered without being carried out.
        Assert.All(NetProtobuffProtocalAdapter.CsMap.Where(static entry => entry.Value() is IOfflineRequest),
            entry => Assert.Equal(0, game.Tell(++number, (MSGID)entry.Key, (IOfflineRequest)entry.Value())!.ErrorCode));
    }

    [Fact]
    public void What_cannot_be_kept_is_not_taken_over_and_comes_again()
    {
        var game = Play();
        using (var other = new SqliteConnection($"Data Source={Path.Combine(Folder, "players.db")};Pooling=False"))
        {
            other.Open();
            // BeginTransaction takes SQLite's write lock at once, so the server can read but not
            // save until the block is disposed.
            using var block = other.BeginTransaction();
            var refused = game.Tell(1, MSGID.CsGameContinueReq, new GameContinueReq(), coins: 10)!;
            Assert.NotEqual(0, refused.ErrorCode);
            Assert.Equal(-1, ((GameOfflineCommRsp)refused.MsgData!).Syncid);   // the game keeps a request until it reads its number
            Assert.Equal(0, game.Ask(MSGID.CsGameQuestGetAllReq)!.ErrorCode);             // who only looks needs no room
        }
        // Had the server moved on in memory when saving failed, this number would pass as a repeat
        // and the 10 coins would be missing from the welcome.
        Assert.Equal(0, game.Tell(1, MSGID.CsGameContinueReq, new GameContinueReq(), coins: 10)!.ErrorCode);
        Play(out var welcome);
        Assert.Equal((10, 1L), (welcome.Dimond, welcome.SyncId));
    }

    [Fact]
    public void Hearts_go_on_recovering_while_the_player_is_away()
    {
        Write(new ConstTable { id = "heart_max_count", val = "5" });
        var game = Play(out var welcome);
        Assert.Equal((5, 0), (welcome.Tili, welcome.RecoverSec));

        game.Tell(1, MSGID.CsGameStartRecoverReq, new GameStartRecoverReq { TimeSec = Now.Seconds }, hearts: 4);
        Now.Time += TimeSpan.FromHours(1);
        Play(out welcome);
        // No heart is added for the hour: the server returns the 4 as told, the start of the
        // recovery and the 3600 seconds gone by.
        Assert.Equal((4, Now.Seconds - 3600, 3600), (welcome.Tili, welcome.RecoverSec, welcome.TimeGap));
    }

    [Fact]
    public void Finished_tasks_open_others_and_keep_the_chosen_look()
    {
        Write(new TableTaskSkin { id = 10002, skin1 = 301, skin2 = 302, skin3 = 303 });
        var game = Play();
        game.Tell(1, MSGID.CsGameQuestFinishOfflineReq, new GameQuestFinishOfflineReq { QuestId = 10001, Tasklist = { 10002, 10003 } });
        // SelectItem 2 is a place among the three skins, and the server keeps the item found
        // there, skin2 = 302. Task 10001 has no row and shows 0.
        game.Tell(2, MSGID.CsGameQuestChangeItemReq, new GameQuestChangeItemReq { QuestId = 10002, SelectItem = 2 });
        game.Tell(3, MSGID.CsGameQuestFinishOfflineReq, new GameQuestFinishOfflineReq { QuestId = 10002, Tasklist = { 10003, 10004 } });

        var tasks = game.Ask<GameQuestGetAllRsp>(MSGID.CsGameQuestGetAllReq);
        Assert.Equal([10003, 10004], tasks.Tasklist);
        Assert.Equal([(10001, 0), (10002, 302)], tasks.Items.Select(static task => (task.QuestId, task.SelectItem)));
    }

    [Fact]
    public void A_player_whom_the_server_has_lost_is_taken_over_from_the_game()
    {
        Write(new TableTaskSkin { id = 10002, skin1 = 301, skin2 = 302, skin3 = 303 });
        var game = Play();
        // The order of Items matters: 10001 stands last and becomes RecentQuestid, although 10002
        // is the higher number. TimeOff is asked from the server first, so that SignIn can be
        // compared as a whole.
        var told = new GamePlayerUploadReq
        {
            Player = new() { PlaneNum = 1, Fans = 20, Name = "Ida", RecoverSec = Now.Seconds - 60 },
            Bag = new() { Data = { new OffLineBagInfo { ItemId = 101, ItemNum = 9 }, new OffLineBagInfo { ItemId = 700001, ItemNum = 1 } } },
            Tasks = new() { Tasklist = { 10003 }, Items = { new QuestItem { QuestId = 10002, State = 1, SelectItem = 302 }, new QuestItem { QuestId = 10001, State = 1 } } },
            SignIn = new() { SignedDay = { 1 }, WaitedDay = { 2, 3 }, TimeOff = game.Ask<GameGetSignDataRsp>(MSGID.ScGameGetSignDataReq).TimeOff },
            GoldCosts = new() { Data = { new GoldCost { LevelId = 3, Cost = 180 } } },
        };
        game.Tell(41, MSGID.CsGamePlayerUploadReq, told, coins: 900, hearts: 4);

        game = Play(out var welcome);
        // Left out of the upload, BoomNum falls from the beginner's 5 to 0, while the items 100
        // and 102 keep their 3 in the bag.
        Assert.Equal((900, 1, 0, 20, "Ida", 10001, 41L), (welcome.Dimond, welcome.PlaneNum, welcome.BoomNum, welcome.Fans, welcome.Name, welcome.RecentQuestid, welcome.SyncId));
        Assert.Equal(Now.Seconds - 60, welcome.RecoverSec);
        Assert.Equal("100:3 101:9 102:3 700001:1", string.Join(' ', game.Ask<GameGetOffLineBagRsp>(MSGID.CsGameGetOffLineBagReq).Data.Select(static item => $"{item.ItemId}:{item.ItemNum}")));
        Assert.Equal(told.Tasks, game.Ask<GameQuestGetAllRsp>(MSGID.CsGameQuestGetAllReq));
        Assert.Equal(told.SignIn, game.Ask<GameGetSignDataRsp>(MSGID.ScGameGetSignDataReq));
        Assert.Equal(told.GoldCosts, game.Ask<GameGetLevelGoldCostDataRsp>(MSGID.CsGameGetLevelGoldCostDataReq));
    }

    /// <summary>Before the first move too, when the server has heard of no level but the last.</summary>
    [Fact]
    public void Boosters_are_free_in_the_levels_that_say_so()
    {
        Write(new NormalMapSequenceBase { sequence = 12, mapid = 12, buff_list = { 6 } });
        var game = Play();
        var dig = new GameUseInsidePropReq { PropID = 100, Num = 1 };
        game.Tell(1, MSGID.CsGameLevelStartReq, new GameLevelStartReq { LevelId = 12 }, level: 12);
        game.Tell(2, MSGID.CsGameUseInsidePropReq, dig, level: 12);
        game.Tell(3, MSGID.CsGameLevelEndReq, new GameLevelEndReq { LevelId = 12 }, level: 13);
        game.Tell(4, MSGID.CsGameUseInsidePropReq, dig, level: 13);
        // The first entry is item 100, of which a beginner has 3. Its use in level 12 is free and
        // the one in level 13 costs 1, which leaves 2.
        Assert.Equal(2, game.Ask<GameGetOffLineBagRsp>(MSGID.CsGameGetOffLineBagReq).Data[0].ItemNum);
    }

    [Fact]
    public void Rewards_are_followed_with_the_tables_of_the_game()
    {
        Write(new ItemBase { id = 9002, item_type = 1, item_extents = { 77 } }, new ItemBase { id = 6, item_type = 3 });
        Write(new BuffListTable { id = 77, type = 1, time = 1800, addType = 1 });
        Write(new TableRewardGroup { id = 4, type = "", ItemIds = { 6, 1, 9002 }, ItemCounts = { "2", "500", "1" } });
        Write(new TableTaskDay { id = 1, RewardGroupId = 4, FansAddCount = 20 });
        var game = Play();
        // Both requests lead to reward group 4, the second by way of the task, so planes are 5 + 2
        // + 2 = 9. The second buff lengthens the first: 1000 + 1800 + 1800 = 4600. Coins are the
        // told total, and the 500 of the group are not added on top.
        game.Tell(1, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 }, coins: 500, when: 1000);
        game.Tell(2, MSGID.CsGameTaskGroupRewardReq, new GameTaskGroupRewardReq { TaskId = 1 }, coins: 1000, when: 1600);

        var buff = Assert.Single(game.Ask<GamePullBuffRsp>(MSGID.CsGamePullBuffReq).Buffs);
        Assert.Equal((77, 1000, 4600), (buff.BuffId, buff.StartTime, buff.EndTime));
        Play(out var welcome);
        Assert.Equal((9, 1000, 20), (welcome.PlaneNum, welcome.Dimond, welcome.Fans));
    }

    [Fact]
    public void A_lost_level_ends_the_streak_and_pays_nothing()
    {
        var game = Play();
        void End(int number, int result, int score, int rating = 0) => game.Tell(number, MSGID.CsGameLevelEndReq,
            new GameLevelEndReq { LevelId = 3, LevelTyp = 1, Result = result, Score = score, Rating = rating, RewardStar = 1, RewardUsd = 100, GoldCost = 60 * number });
        End(1, result: 0, score: 10);
        End(2, result: 0, score: 12, rating: 3);
        Assert.Equal(2, game.Ask<GamePullWinNumRsp>(MSGID.CsGamePullWinNumReq).Num);
        End(3, result: 1, score: 4);

        Assert.Equal(0, game.Ask<GamePullWinNumRsp>(MSGID.CsGamePullWinNumReq).Num);
        // The two wins, told with result 0, add up to 10 + 12 = 22, and the lost 4 stays apart as
        // CurrentScore. GoldCost was told as 60, 120 and 180; the last figure is kept, not the
        // sum.
        Assert.Equal(new GameGetLevelScoreDataRsp { CurrentScore = 4, CurrentStageFailNum = 1, LastScore = 22, LastRating = 3 }, game.Ask<GameGetLevelScoreDataRsp>(MSGID.CsGameGetLevelScoreDataReq));
        Assert.Equal([new GoldCost { LevelId = 3, Cost = 180 }], game.Ask<GameGetLevelGoldCostDataRsp>(MSGID.CsGameGetLevelGoldCostDataReq).Data);
        Play(out var welcome);
        Assert.Equal((0, 0), (welcome.Gold, welcome.Dimond));
    }

    [Fact]
    public void One_more_day_of_signing_in_falls_due_each_day_and_after_five_they_begin_anew()
    {
        var game = Play();
        var told = 0;
        Assert.Equal("|1", Days());
        Take(1);
        Assert.Equal("1|", Days());
        Now.Time += TimeSpan.FromDays(2);
        Assert.Equal("1|2 3", Days());
        Now.Time += TimeSpan.FromDays(7);
        foreach (var day in new[] { 2, 3, 4, 5, 5 }) Take(day);
        Assert.Equal("1 2 3 4 5|", Days());
        Now.Time += TimeSpan.FromDays(1);
        Assert.Equal("|1", Days());
        Take(1);
        Now.Time += TimeSpan.FromDays(4);
        foreach (var day in new[] { 2, 3, 4 }) Take(day);
        var withoutConnection = (uint)Now.Seconds;
        Now.Time += TimeSpan.FromDays(2);
        // Day 5 arrives two days late but carries the time at which it was taken. The new round
        // counts from then, so days 1 and 2 are already due.
        Take(5, withoutConnection);
        Assert.Equal("|1 2", Days());
        Take(1);
        Now.Time -= TimeSpan.FromDays(1000);   // the clock was wrong
        Assert.Equal("1|2", Days());

        // The steps never lead past the day on which the first pass completed the round, so no new
        // round opens.
        foreach (var days in new[] { 4, -4, 4, -1, 1 })   // there and back, and nothing comes twice
        {
            Now.Time += TimeSpan.FromDays(days);
            foreach (var day in new[] { 2, 3, 4, 5 }) Take(day);
            Assert.Equal("1 2 3 4 5|", Days());
        }
        Now.Time += TimeSpan.FromDays(4);
        Assert.Equal("|1", Days());

        // The number rises even when the clock goes back, so a day taken twice is judged as such
        // and not passed over as a repeated message.
        void Take(int day, uint? when = null) => game.Tell(++told, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { SignDay = day }, when: when ?? (uint)Now.Seconds);
        string Days()
        {
            var days = game.Ask<GameGetSignDataRsp>(MSGID.ScGameGetSignDataReq);
            // TimeOff is the coming midnight in UTC, checked whenever the days are read.
            Assert.Equal(new DateTimeOffset(Now.Time.Date, TimeSpan.Zero).AddDays(1).ToUnixTimeSeconds(), days.TimeOff);
            return $"{string.Join(' ', days.SignedDay)}|{string.Join(' ', days.WaitedDay)}";
        }
    }
}
