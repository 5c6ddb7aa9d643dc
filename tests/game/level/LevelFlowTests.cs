/*
 * Plays levels from the garden to their result and compares three things: the player's purse, the
 * requests told to the server, and what is left after a restart. Play starts a level, Move or a
 * BoardPlayer makes moves, and QmRequest.Win decides a level without playing it out. Take hands
 * over the requests gathered in told and empties it, so a test calls it before an act to judge
 * only what follows. The first move costs a heart and a win gives it back, which explains the 4
 * and 5 in many of the sums.
 */
using coremsg;
using Lua;
using NetProto;
using Pb;
using QmCore.Data;
using QmNativeCore;
using tbl;
using Tests.Game.Data;
using Xunit;

namespace Tests.Game.Level;

/// <summary>Levels from the road to their result, in the real game.</summary>
public class LevelFlowTests : LevelTest
{
    const int GiftOfFirst = 10001;   // the group that the first level gives who wins it

    static (int Level, int Hearts, int Coins, int Stars) Purse => (Player.CurrentLevel, PlayerHeartService.Instance.Heart, Player.Money, Player.Star);

    /// <summary>
    /// Winning sets the state of success first, but the running state becomes Invalid only when the
    /// end has been worked through; purses and end requests are read after that.
    /// </summary>
    static void WaitForEnd() => Person.WaitUntil("the level has ended", static () => Levels.CurrentState == QmGameController.RunningState.Invalid, 60);

    [Fact]
    public void A_won_level_is_the_same_here_and_on_the_server()
    {
        Enter(hasServer: true);
        Assert.Equal((1, 5, 0, 0), Purse);
        Play(1);
        // Opening a level tells nothing; the first move does, and by then the heart is gone, hence
        // the stamina of 4.
        Assert.Empty(told.Take());
        Move();
        var start = told.Take();
        Assert.Equal([typeof(GameStartRecoverReq), typeof(GameLevelStartReq)], start.Select(static request => request.GetType()));
        Assert.All(start, static request => Assert.Equal(4, request.BaseInfo!.UserData.Stamina));

        QmRequest.Win(Core, 0);
        WaitForEnd();
        GameEventManager.Instance.RaiseEvent("OnSyncStep");
        var end = Assert.Single(told.Take().OfType<GameLevelEndReq>());
        Assert.Equal((0, ((GameLevelStartReq)start[1]).BattleId), (end.Result, end.BattleId));
        Assert.InRange(end.RewardUsd, 20, 500);
        // The level's reward and the gift are booked apart: the end request knows only the first
        // as Gold, while the purse holds both.
        var coins = end.RewardUsd + CoinsIn(GiftOfFirst);
        Assert.Equal((2, 5, coins, 1), Purse);
        Assert.Equal(new GameOfflineUserBaseData { CurLevelId = 2, Stamina = 5, Gold = end.RewardUsd, Star = 1 }, end.BaseInfo!.UserData);
        Assert.Equal(1, Ends);
        Assert.NotNull(VXMapController.Instance!.Map.GetPiece(new(3, 3)));
        Person.Wait(2);   // what is left of the board is gathered
        Assert.Null(VXMapController.Instance.Map.GetPiece(new(3, 3)));
        Person.Click("LevelWon(Clone)/Sheet/Close");   // not the next level now
        WaitFor("Garden");

        // Every poll sleeps for 5 real milliseconds, so that the exchange with the server can go
        // on. The count must be 0 before the save is deleted, or the purse that comes back could
        // lack something.
        Person.WaitUntil("the server knows all", () =>
        {
            Thread.Sleep(5);
            return DataSyncController.Instance.GetValidationCount() == 0;
        });
        var purse = Purse;
        World.Renew();
        Directory.Delete(Folders.Persistent + "/dataSave", recursive: true);   // only the server knows the player now
        Enter(hasServer: true);
        Assert.Equal(purse, Purse);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_level_and_its_bonus_can_be_passed_over()
    {
        Enter();
        Run("GameLevelExport.SkipMapTarget(true) require('level').play(3)");
        Person.WaitUntil("the level is won without a move", static () => Core.State >= (uint)QmEnumLevelStateType.EN_ELST_SUCCESS, 60);
        Person.Wait(2.1f);   // pieces fall, and coins lie on others
        // The money is noted after the win but before the bonus is gathered, so the difference
        // below is the bonus alone.
        var (before, reward) = (Player.Money, BattleUIController.Instance!.CoinDummy!.Object.GetAbove<BattleTargetItemController>()!);
        Person.Click("Tap to skip");
        var promised = reward.count;
        WaitForEnd();
        Person.Wait(1.9f);
        // The pairs are crossed on purpose: the money gained must equal the promise, and the
        // promise must equal the count shown after the coins have landed.
        Assert.Equal((Player.Money - before, promised), (promised, reward.count));   // coins in the air add nothing
        Assert.DoesNotContain(VXMapController.Instance!.Map.Entities.ToArray(), static view => view.EnumLayer == QmPieceInfo.QmEnumLayer.LayerPiece);   // all of it is gathered
        Assert.Empty(Errors);
    }

    [Fact]
    public void Every_try_is_told_from_its_first_move_to_its_result()
    {
        Enter();
        told.Take();
        // These sums run through all five levels, because the purse is never emptied between them;
        // level and hearts are set anew for each.
        var (coins, stars) = (0, 0);
        foreach (var number in new[] { 1, 2, 3, 20, 30 })
        {
            Player.CurrentLevel = number;
            PlayerHeartService.Instance.SetHeart(5);
            Play(number);
            using var bot = new BoardPlayer(VXMapController.Instance!);
            Person.WaitUntil("the level is decided", () =>
            {
                bot.Act();
                // A lost board stops the bot but can leave the level open with its offer of more
                // moves, so either sign ends the wait. Going to the garden then closes what is
                // still open.
                return bot.IsOver || Levels.CurrentState == QmGameController.RunningState.Invalid;
            }, 1200);
            Run("require('loading').go('Garden')");
            WaitFor("Garden");

            var requests = told.Take();
            var (start, end) = (Assert.Single(requests.OfType<GameLevelStartReq>()), Assert.Single(requests.OfType<GameLevelEndReq>()));
            Assert.Equal((number, number, start.BattleId), (start.LevelId, end.LevelId, end.BattleId));
            var isWon = end.Result == 0;
            // Coins also come from gifts and parties, which are told in requests of their own;
            // without them the sum would fall short of the purse.
            coins += requests.OfType<GameFetchRewardReq>().Sum(static gift => CoinsIn(gift.RewardId));
            coins += requests.OfType<GameCollectReceiveAwardReq>().Sum(static party => CoinsIn(TableCollectTasksRewardUtility.Instance.Get(party.ActivityID)!.reward_group_ID));
            (coins, stars) = (coins + (isWon ? end.RewardUsd : 0), stars + (isWon ? end.RewardStar : 0));
            // A win leads to the next level with five hearts, a loss stays at the same number with
            // four. Should a win name the same level as next, -1 is expected, which no purse can
            // match, so the test fails.
            Assert.Equal((isWon ? GameLevelExport.GetNextLevelID(number) is var next && next != number ? next : -1 : number, isWon ? 5 : 4, coins, stars), Purse);
        }
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Item 1 is coins, and its count stands at the same index in ItemCounts: items 3 and 1 with
    /// counts 2 and 50 give 50. A group that doesn't exist, or has no item 1, gives 0.
    /// </summary>
    static int CoinsIn(int group) => TableRewardGroupUtility.Instance.Get(group) is { ItemIds: var items, ItemCounts: var counts } && items.IndexOf(1) is >= 0 and var at ? int.Parse(counts[at]) : 0;

    [Fact]
    public void A_window_that_closes_during_the_celebration_costs_no_win()
    {
        Enter();
        Play(1);
        QmRequest.Win(Core, 0);
        // The state of success comes before the level has ended, so the world is renewed in the
        // middle of the celebration.
        Person.WaitUntil("it is won", static () => Core.State == (uint)QmEnumLevelStateType.EN_ELST_SUCCESS);
        World.Renew();
        Begin();
        Enter();
        Assert.Equal((2, 1), (Player.CurrentLevel, Player.Star));
        Assert.InRange(Player.Money, 20, 500);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_crash_during_the_celebration_costs_no_win_either()
    {
        Enter();
        Player.CurrentLevel = 3;
        // Four defeats are booked beforehand, so that the 0 after the restart proves that the win
        // cleared them.
        for (var defeat = 0; defeat < 4; defeat++) LevelTagScoreService.Instance.AddLevelTagScoreFailed(3, 50);
        Play(3);
        Move();
        // The 90 coins are given and spent at once: the purse is as before, but the battle has a
        // cost that its end request must still name after the crash.
        Player.AddMoney(90, default);
        Player.ContinueStepReq(90);
        var battle = told.Take().OfType<GameLevelStartReq>().Single().BattleId;
        QmRequest.Win(Core, 0);
        Person.WaitUntil("it is won", static () => Core.State == (uint)QmEnumLevelStateType.EN_ELST_SUCCESS);
        Person.Wait(0.1f);
        // The reward has to be read before the kill, as the core that knows it is gone afterwards.
        var coins = Core.GetResultData()!.coin;
        Assert.InRange(coins, 20, 500);
        Kill();

        // The first start makes good the lost end: it shows the win and tells the server once. The
        // second must find nothing left to do and the same purse.
        for (var start = 0; start < 2; start++)
        {
            Begin();
            var onArrival = new Notebook();
            // The notebook is put in place before Enter, since the late end request is sent on the
            // way in.
            NetworkTalker.Instance.OfflineQueue = onArrival;
            Enter();
            Assert.Equal((4, 1, coins + 50), (Player.CurrentLevel, Player.Star, Player.Money));   // with the level's gift, and once
            Assert.Contains("Level 4", Person.Reads());
            Assert.Equal(start == 0, Person.Sees("LevelWon(Clone)"));
            Assert.Equal(0, LevelTagScoreService.Instance.GetCurrentFaileTimes());
            var ends = onArrival.Take().OfType<GameLevelEndReq>().ToArray();
            Assert.Equal(start == 0 ? [(0, battle, 90)] : [], ends.Select(static end => (end.Result, end.BattleId, end.GoldCost)));
            Assert.All(ends, static end => Assert.True(end.Score > 0));
            World.Renew();
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_leaves_before_the_first_move_has_lost_nothing()
    {
        Enter();
        Play(1);
        told.Take();
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        // A level without a move still ends and is told as result 1, but with no score, no cost,
        // no heart taken and no defeat counted.
        var end = Assert.Single(told.Take().OfType<GameLevelEndReq>());
        Assert.Equal((1, 0, 0, 1), (end.Result, end.Score, end.GoldCost, Ends));
        Assert.Equal((1, 5, 0, 0), Purse);
        Assert.Equal(0, LevelTagScoreService.Instance.GetCurrentFaileTimes());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_lost_level_goes_on_for_coins_and_can_still_be_won()
    {
        Enter();
        // Two moves can't collect 500 pieces, so the level is sure to run out of moves. The change
        // must come before Play, which reads the map.
        Change(1, static map => (map.MaxStep, map.Target[0].Count) = (2, 500));
        Play(1);
        Move(2);
        Person.WaitUntil("the game offers more moves", static () => Person.Sees("Sheet/Buy"));
        Person.Click("Sheet/Buy");
        Person.Wait(0.5f);
        // The heart went with the first move; with an empty purse the click buys nothing and sends
        // the player nowhere.
        Assert.Equal((1, 4, 0, 0), Purse);   // that was too dear, and the offer stands
        Player.AddMoney(100, default);
        Person.Click("Sheet/Buy");
        Person.WaitUntil("there are more moves", static () => Player.RemainSteps == 5 && IsAtRest);
        // Taking the last request also empties the list, so that the end request further down is
        // the only one of its kind.
        Assert.Equal((1, 1), (Player.LevelRetryTimes, ((GameContinueReq)told.Take()[^1]).Cnt));

        QmRequest.Win(Core, 0);
        WaitForEnd();
        var end = Assert.Single(told.Take().OfType<GameLevelEndReq>());
        Assert.Equal((0, 90), (end.Result, end.GoldCost));
        // Of the 100 coins 90 were paid for five moves, which leaves 10 beside the reward and the
        // gift.
        Assert.Equal((2, 5, 10 + end.RewardUsd + CoinsIn(GiftOfFirst), 1), Purse);
        Assert.Equal((0, 0), (Player.LevelRetryTimes, Player.LevelFailedTimes));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_level_that_is_given_up_waits_on_the_road()
    {
        Enter();
        Play(1);
        Move();
        Run("LuaGamePlayExport.RequestEndGame()");
        // Giving up moves the player on to level 2 without star or coins, and the heart stays
        // lost. Ends stays 0, as no result is announced.
        Assert.Equal((2, 4, 0, 0), Purse);
        Assert.Equal(0, Ends);
        Play(1);
        Move();
        Run("LuaGamePlayExport.RequestEndGame()");   // the level that comes next is not this one
        // Level 1 is given up again while level 2 is the current one: another heart goes, but the
        // player must not be moved on to 3.
        Assert.Equal((2, 3, 0, 0), Purse);
        Play(1);
        Move();
        WaitForMove();
        Person.Click("Set1");
        Person.Wait(0.5f);
        Person.Click("Buttons/Exit");
        Person.Wait(0.5f);
        Person.Click("Buttons/Cancel");   // the player thinks better of it
        QmRequest.Win(Core, 0);
        WaitForEnd();
        // Winning the level that was left behind brings its star, and the current level stays 2.
        Assert.Equal((2, 1), (Player.CurrentLevel, Player.Star));
        Play(1);
        QmRequest.Win(Core, 0);
        WaitForEnd();
        Assert.Equal((2, 1), (Player.CurrentLevel, Player.Star));   // it gives its star once
        Assert.Empty(Errors);
    }

    [Fact]
    public void Scripts_see_how_the_colours_of_the_level_shift()
    {
        Enter();
        Play(1);
        // The rows fit this reckoning: shares are multiplied by 10, giving 200, 100 and 50. A
        // positive change fills the smallest up to 200 and passes the rest on, so 200 lifts 50 to
        // 200 and 100 to 150. Filling all takes 250, so 256 makes them equal. A negative change
        // drains the smallest first: -100 removes the 50 and takes 50 from the next. Colours that
        // were filled stand first in the list.
        foreach (var (pool, change, expected) in new[]
                 {
                     ("1 20, 2 10, 3 5", 0.5f, "1 20, 2 10, 3 5; 4"),
                     ("1 20, 2 10, 3 5", 60, "3 110, 1 200, 2 100; 4"),
                     ("1 20, 2 10, 3 5", 200, "3 200, 2 150, 1 200; 4"),
                     ("1 20, 2 10, 3 5", 256, "1 100, 2 100, 3 100; 3"),
                     ("1 20, 2 10, 3 5", -100, "1 200, 2 50; 4"),
                     ("1 5, 2 20, 3 5", 200, "1 200, 3 100, 2 200; 4"),
                 })
        {
            // This is the running level's own pool, so it is cleared and filled again for every
            // row.
            var colours = VXMapController.Instance!.Map.MapInfo!.ItemsPool;
            colours.Clear();
            foreach (var piece in pool.Split(", ")) colours.Add(new() { Id = int.Parse(piece.Split(' ')[0]), Probability = int.Parse(piece.Split(' ')[1]) });
            var table = new LuaTable();
            GameLevelExport.GetLevelDynamicUpdatePool(table, change);
            // Lua arrays begin at 1. The number of pieces is in the same table under a name, and
            // so not among these entries.
            var shown = Enumerable.Range(1, table.ArrayLength).Select(i => table[i].Read<LuaTable>()).Select(static piece => $"{piece["id"]} {piece["pro"]}");
            Assert.Equal(expected, $"{string.Join(", ", shown)}; {table["block_creat_piece_number"]}");
        }
    }

    [Fact]
    public void No_level_plays_on_beside_the_next_one()
    {
        Enter();
        GameStaticManager.Instance.LastGameStatics.OnClearGame();   // as after any level
        told.Take();
        // The level is requested and left in one script, before it can be opened; the guide must
        // then run its own battle and not this one.
        Run("GameLevelExport.SetGameMode(1) GameLevelExport.RequestStartGame() require('loading').go('Guide')");
        WaitFor("Guide");
        Person.Wait(0.2f);
        Assert.Equal((uint)QmEnumLevelStateType.EN_ELST_WAIT, Core.State);
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        // Leaving the guide must clear both the core's state and the running mode, and no request
        // may tell of it.
        Assert.Equal((0u, LevelType.LevelType_Invalid), (Core.State, Levels.RunningMode));
        Assert.Empty(told.Take());

        Play(1);
        Play(2);   // anew, from within the level
        // Starting level 2 from within level 1 has to end level 1 first, which shows as one end
        // request that names 1.
        Assert.Equal((1, 2), (Assert.Single(told.Take().OfType<GameLevelEndReq>()).LevelId, VXMapController.Instance!.Map.MapInfo!.Id));
        Run("require('loading').go('Login')");
        WaitFor("Login");
        Assert.Equal((0u, LevelType.LevelType_Invalid), (Core.State, Levels.RunningMode));
        Assert.Empty(told.Take());
        Assert.Empty(Errors);
    }
}
