/*
 * Checks the player's state through the real controllers: balances, bag, buffs, hearts and levels.
 * Things given by AddItemWithResult or told by the server through Tell are read back through
 * Player, Data and Hearts. The base class logs a player on before each test and puts a notebook
 * before the offline queue, so Asked.Take shows what would go to the server. Time moves by Pass,
 * but ended items and buffs go only when an update runs after it. ComeBack restarts the program
 * and finds the same player, whereas Restart alone leaves nobody logged on.
 */
using Core;
using Pb;
using Protocol;
using tbl;
using Xunit;

namespace Tests.Game.Data;

public class PlayerDataTests : PlayerTest
{
    /// <summary>
    /// Ids of items as AddItemWithResult and the bag know them. EndlessHearts and Squadron become
    /// buffs, and the others are counted.
    /// </summary>
    const int EndlessHearts = 9002, Squadron = 9001, Trowel = 100, Ticket = 5, Plane = 6;

    /// <summary>
    /// Hands the message straight to the talker's receiving end, so the handlers run as for a real
    /// answer and no server need send it.
    /// </summary>
    static void Tell(MSGID id, Google.Protobuf.IMessage message) => NetworkTalker.Instance.OnNetRecv(new ReturnMsg((int)id, 0, message));

    /// <summary>
    /// An item that is absent counts as 0, so tests that care whether the entry itself is gone ask
    /// GetItemByUUID for null instead.
    /// </summary>
    static int InBag(int item) => Player.BagData.GetItemByUUID(item)?.count ?? 0;

    [Fact]
    public void The_logon_tells_the_balances_and_each_request_carries_them()
    {
        // Each number differs from the others, so two fields that are mixed up would show.
        Data.UpdatePlayerData(new() { Gold = 12, Dimond = 300, Tili = 7, RecoverSec = (int)Now, CurLevelId = 4, PlaneNum = 1, BoomNum = 2, RainbowNum = 3, Fans = 9, Name = "Ana", Id = 5 });
        // The names cross here: Gold arrives as Star (12) and Dimond as Money (300).
        Assert.Equal((12, 300, 4, 1, 2, 3, 9), (Player.Star, Player.Money, Player.CurrentLevel, Player.Avion, Player.Bomb, Player.Rainbow, Player.FansCount));
        Assert.Equal(("Ana and Ana", 5), (Data.ReplacePlayerName("{Name} and {Name}"), Data.RealRoleId));

        NetworkTalker.Instance.SendOffline(41008, new GameContinueReq());
        // In the request, Gold is the money (300) and Star the stars (12), the other way round
        // than at logon. Single also proves that one call makes one request.
        Assert.Equal(new GameOfflineUserBaseData { Gold = 300, Star = 12, Stamina = 7, CurLevelId = 4 }, Assert.Single(Asked.Take()).BaseInfo!.UserData);
    }

    /// <summary>The server, which doesn't know of its end, can't bring it back.</summary>
    [Fact]
    public void Boosters_for_a_day_cost_nothing_until_they_end()
    {
        // The booster that lasts a day is an item apart from Plane, and the two counted planes are
        // there to show whether a game uses them up.
        const int forADay = 61;
        Player.AddItemWithResult(Plane, 2, default);
        Player.AddItemWithResult(forADay, 1, default);
        (int Told, int Left) Play()
        {
            // The choice is made first, then ProcessUseItem writes into the request what it costs
            // and takes it from the balance. Play returns both, so a plane that is told but not
            // taken, or the reverse, fails.
            var told = new GameLevelStartReq();
            Player.SetUseOutSideItem(true, false, false, true);
            Player.ProcessUseItem(told);
            return (told.UsePlane, Player.Avion);
        }
        Assert.Equal((0, 2), Play());
        // The end is 86400 seconds from now, with 5 seconds of leeway because the clock may tick
        // between the two readings.
        Assert.Equal(Now + 24 * 60 * 60, Player.BagData.GetItemByUUID(forADay)!.EndTime, 5u);

        // Ending it here and then letting the server list it once more is the case in question: if
        // the item came back to life, the second game would give (0, 2) instead of (1, 1).
        Player.BagData.GetItemByUUID(forADay)!.EndTime = Now;
        Player.BagData.Update();
        Tell(MSGID.ScGameGetOffLineBagRsp, new GameGetOffLineBagRsp { Data = { new OffLineBagInfo { ItemId = forADay, ItemNum = 1 } } });
        Assert.Equal((1, 1), Play());
    }

    [Theory]
    [InlineData("Tansy", "TANSY T T... A... N...")]
    [InlineData("Jo", "JO J J... O...")]
    [InlineData("ó Éva", "Ó ÉVA Ó Ó... É... V...")]
    public void Names_are_carved_letter_by_letter(string name, string carved)
    {
        // {Carved} is the name in capitals, {Initial} its first letter, and {Letters} up to three
        // letters with dots: Tansy stops after N, Jo has only two, and the space in "ó Éva" is
        // passed over.
        Data.PlayerName = name;
        Assert.Equal(carved, Data.ReplacePlayerName("{Carved} {Initial} {Letters}"));
    }

    [Theory]
    [InlineData("", 0, 0)]
    [InlineData("true", 3, 5)]
    public void Only_developers_give_themselves_what_they_like(string development, int commands, int planes)
    {
        // The file must be there before ComeBack, so that the program which starts then finds the
        // setting.
        var settings = Platform.Instance.GetPath("config/__temp.xml");
        Directory.CreateDirectory(Path.GetDirectoryName(settings)!);
        File.WriteAllText(settings, $"<config><Development value=\"{development}\"/></config>");
        try
        {
            ComeBack();
            // Taken after the restart and before the four calls, as what they add is measured
            // against it.
            var (before, hearts) = (Player.Avion, Hearts.Heart);
            Player.GMAddOutsideItem(5);
            PlayerHeartExport.AddHeart(7);
            PlayerHeartExport.GmInfinityHeart(true);
            Player.GMSetLevelID(17);
            // The four calls make three requests for a developer and none for anybody else, and
            // the planes grow by five or not at all.
            Assert.Equal((commands, before + planes), (Server.Heard.Count(static id => id == (int)MSGID.CsGameGmModiftyReq), Player.Avion));
            // Comparing with commands > 0 lets one line serve both rows: the effect must be there
            // for developers and missing for others.
            Assert.Equal(commands > 0, Player.CurrentLevel == 17);
            Assert.Equal(commands > 0, Hearts.Heart > hearts);
            Assert.Equal(commands > 0, Player.GetBuffByType(BuffCDItem.EndlessHearts) is not null);
        }
        finally
        {
            File.Delete(settings);   // other tests are no developers
        }
    }

    [Fact]
    public void All_that_a_player_has_is_there_after_a_restart()
    {
        Player.AddMoney(50, default);
        Player.AddItemWithResult(Trowel, 4, default);
        Player.AddItemWithResult(Squadron, 1, default);
        Player.CurrentLevel = 3;
        // The second argument is the place to begin at: index 1 gives 9, and reading moves on to
        // index 2.
        Data.SetRandomNum([7, 9, 11], 1);
        Assert.Equal((9, 3), Data.GetRandomNum());
        // Skipping level 3 leads to level 4, and leaves 3 as the last one passed and as the first
        // entry of the skipped levels.
        Data.RequestSkipLevel();

        ComeBack();
        Assert.Equal((50, 4, 4, 3), (Player.Money, Player.SpotRemove, Player.CurrentLevel, Player.LastPassLevel));
        Assert.True(Player.HasBuff(Squadron));
        // The place in the list outlives the restart, so 11 comes next. At the end of the list the
        // last number is given again.
        Assert.Equal([(11, 3), (11, 3)], [Data.GetRandomNum(), Data.GetRandomNum()]);
        Assert.Equal((3, 3), (Data.GetSkipLevelData().levels[0].levelId, Data.GetSkipLevelData().levels[0].levelSeq));
    }

    [Fact]
    public void Nobody_owns_nothing()
    {
        // Only Restart, without the Init and login that ComeBack adds, so no player is there to
        // own anything.
        Restart();
        Player.AddMoney(5, default);
        Assert.Null(Player.AddItemWithResult(Trowel, 1, default));
        // What is given is dropped without an exception, and reading yields defaults: -1 for the
        // failures and 1 for the level.
        Assert.Equal((0, 0, 0, -1, 1), (Player.Money, Player.Avion, Player.SpotRemove, Player.LastLevelFailedTimes, Player.CurrentLevel));
    }

    /// <summary>Where something given lies afterwards: in a balance, in the bag, or, for the boosters of old, in both.</summary>
    [Theory]
    [InlineData(1, 50, 50, 0)]
    [InlineData(1, -50, -50, 0)]
    [InlineData(3, 2, 2, 0)]
    [InlineData(2, 2, 2, 0)]
    [InlineData(Plane, 2, 2, 2)]
    [InlineData(9, 4, 4, 4)]
    [InlineData(Ticket, 1, 0, 1)]
    [InlineData(Trowel, 3, 3, 3)]
    [InlineData(77777, 1, 0, 0)]
    public void What_is_given_goes_where_it_belongs(int item, int count, int balance, int bag)
    {
        // Hearts begin at 0, so that the row for item 2 can expect exactly what was given.
        Hearts.SetHeart(0);
        var given = Player.AddItemWithResult(item, count, PlayerDataOpType.Lua);
        // Some items have a balance of their own, while the rest are asked for by id. The first
        // item may go below zero: -50 from nothing leaves -50.
        Assert.Equal(balance, item switch { 2 => Hearts.Heart, Plane => Player.Avion, 9 => Player.FansCount, Ticket => (int)Player.Ticket, _ => Player.GetItemCountByUUID(item) });
        Assert.Equal(bag, InBag(item));
        // The result lists just the thing given. Taking away and unknown ids list nothing, and a
        // null result counts as an empty list.
        Assert.Equal(count > 0 && item != 77777 ? [(item, count)] : [], given?.items.Select(static item => (item.id, item.cnt)) ?? []);
    }

    [Fact]
    public void Endless_hearts_add_up_and_end()
    {
        // Kept from before the first gift, since both ends are reckoned from it: each item lasts
        // 1800 seconds.
        var start = Now;
        Assert.Equal(1, Player.AddItemWithResult(EndlessHearts, 1, default)!.items[0].buff_items[0].buff_type);
        Hearts.UseHeart(5);
        // Using five hearts changes nothing while the buff lasts.
        Assert.Equal(99, Hearts.Heart);
        Pass(600, frame: 600);
        Player.AddItemWithResult(EndlessHearts, 1, default);
        // A second item lengthens the one buff instead of adding another: start + 2 * 1800. After
        // 600 seconds, 3000 are left.
        Assert.Equal(start + 3600, Assert.Single(Player.GetBuffList()).buffEndTime);
        Assert.Equal(3000, Hearts.UpdateHeart().EndlessSeconds);

        Pass(3000, frame: 3000);
        // The buff is removed by this update, not by the passing of time alone. From then on
        // hearts cost again: 99 - 5 = 94.
        Player.Update(1);
        Assert.Empty(Player.GetBuffList());
        Hearts.UseHeart(5);
        Assert.Equal(94, Hearts.Heart);
    }

    /// <summary>The computer's clock was more than a year ahead, and has been set right.</summary>
    [Fact]
    public void Endless_hearts_never_last_longer_than_they_should()
    {
        // 400 days in seconds. Left alone, the buff would last 34,561,800 seconds from now instead
        // of 1800.
        const uint ahead = 400 * 86400;
        Player.AddItemWithResult(EndlessHearts, 1, default);
        var endless = Assert.Single(Player.GetBuffList());
        (endless.buffStartTime, endless.buffEndTime) = (Now + ahead, Now + ahead + 1800);
        // The update moves a buff that begins in the future back to now and keeps its length of
        // 1800 seconds.
        Player.Update(1);
        Assert.Equal(1800, Hearts.UpdateHeart().EndlessSeconds);
        Pass(1800, frame: 1800);
        Player.Update(1);
        Assert.Empty(Player.GetBuffList());
    }

    [Fact]
    public void What_has_ended_can_be_had_again()
    {
        Player.AddItemWithResult(Trowel, 2, default);
        var item = Player.BagData.GetItemByUUID(Trowel)!;
        (item.StartTime, item.EndTime) = (Now - 10, Now + 10);
        // Ten seconds before its end the item must survive an update, so that its going later is
        // due to the end alone.
        Player.Update(1);
        Assert.Equal(2, InBag(Trowel));
        Pass(10, frame: 10);
        Player.Update(1);
        Assert.Null(Player.BagData.GetItemByUUID(Trowel));
        // The new count is 3 and not 5: nothing of the ended entry may be added to it.
        Assert.NotNull(Player.AddItemWithResult(Trowel, 3, default));
        Assert.Equal(3, InBag(Trowel));
    }

    [Fact]
    public void The_server_s_items_and_buffs_take_the_place_of_those_here()
    {
        Player.AddItemWithResult(Trowel, 7, default);
        Player.AddItemWithResult(Squadron, 1, default);
        // The logon has pulls of its own, and only those caused by the two messages below are to
        // be counted.
        PullsEnded.Clear();
        // The server's list replaces the bag and isn't added to it: 7 trowels become 5. Item 7 is
        // told too, yet finds no place in the bag.
        Tell(MSGID.ScGameGetOffLineBagRsp, new GameGetOffLineBagRsp { Data = { new OffLineBagInfo { ItemId = Trowel, ItemNum = 5 }, new OffLineBagInfo { ItemId = 102, ItemNum = 2 }, new OffLineBagInfo { ItemId = 7, ItemNum = 9 } } });
        // Squadron isn't among the told buffs and so must go. The one with id 1 is left out, which
        // leaves only type 1 of the endless hearts.
        Tell(MSGID.ScGamePullBuffRsp, new GamePullBuffRsp { Buffs = { new UserBuffInfo { BuffId = EndlessHearts, StartTime = (int)Now, EndTime = (int)Now + 60 }, new UserBuffInfo { BuffId = 1 } } });
        Assert.Equal((5, 0, 2, 0), (Player.SpotRemove, Player.CrossRemove, Player.Exchange, InBag(7)));
        Assert.Equal([1], Player.GetCurrentAllBuffTypes());
        // Each message reports its own pull as ended, in the order in which they came.
        Assert.Equal([40058, 40027], PullsEnded);
    }

    [Fact]
    public void A_new_level_forgets_the_failures_of_the_last()
    {
        Assert.Equal((1, 1), (Player.CurrentLevel, Player.StartGameLevel));
        // Leaving a game and a result with default values both go into the counters, but not
        // equally: they stand at 1 and 2 afterwards.
        GameEventManager.Instance.RaiseEvent(GameEventDefine.QUIT_GAME);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_RESULT, new GameEventDefine.GameResultArg());
        Assert.Equal((1, 2), (Player.LevelRetryTimes, Player.LastLevelFailedTimes));
        // No such level exists, so the level stays at 1 and its count of retries, too.
        Player.CurrentLevel = 99999;
        Assert.Equal((1, 1), (Player.CurrentLevel, Player.LevelRetryTimes));
        Player.CurrentLevel = 2;
        Assert.Equal((2, 2, 0), (Player.CurrentLevel, Player.StartGameLevel, Player.LevelRetryTimes));
        // -1 is accepted though it is no level: it stands for all levels passed.
        Player.CurrentLevel = -1;
        Assert.Equal((-1, -1), (Player.CurrentLevel, Player.StartGameLevel));
    }

    /// <summary>Whether all levels were passed here or the server tells so.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Levels_that_are_added_later_follow_the_last(bool here)
    {
        var constants = ConstTableUtility.Instance.Data;
        // The table decides how many levels there are. With 5 as the last, -1 means that 5 was
        // passed, so once it says 7 the player goes on at 6.
        constants["last_level_index"] = new ConstTable { val = "5" };
        if (here) Player.CurrentLevel = -1;
        else Data.UpdatePlayerData(new() { CurLevelId = -1 });
        Assert.Equal(-1, Player.CurrentLevel);
        constants["last_level_index"].val = "7";
        Assert.Equal(6, Player.CurrentLevel);
    }

    [Fact]
    public void Levels_that_were_added_are_there_on_a_new_computer_too()
    {
        var constants = ConstTableUtility.Instance.Data;
        constants["last_level_index"] = new ConstTable { val = "5" };
        Player.CurrentLevel = -1;
        var told = Data.Snapshot();
        constants["last_level_index"].val = "7";
        // Forgetting the last level makes this a new computer: the 6 has to come from the
        // LastLevelId that was told, 5 + 1.
        Player.LastPassLevel = 0;
        Data.UpdatePlayerData(new() { CurLevelId = told.CurLevelId, LastLevelId = told.LastLevelId });
        Assert.Equal(6, Player.CurrentLevel);
    }

    [Theory]
    [InlineData(11, 1, 0, false)]
    [InlineData(11, 1, 2, true)]
    [InlineData(12, 0, 0, true)]
    [InlineData(12, 0, 2, true)]
    public void An_item_is_taken_unless_it_is_free_to_try(int level, int taken, int owned, bool works)
    {
        // This makes the tool free to try at level 12, while level 11 stays as it is for
        // comparison.
        GameHelper.GetMapSequence(12)!.buff_list.Add(6);
        Player.CurrentLevel = level;
        // With owned = 0 this adds nothing, which is the case where only a free level lets the
        // tool work.
        Player.AddItemWithResult(Trowel, owned, default);
        Assert.Equal(works, Player.UseInsideItemByid(1));
        Assert.Equal(works ? owned - taken : owned, Player.SpotRemove);
        // A free use is told to the server as well, though the count stays the same. A refused one
        // isn't told.
        Assert.Equal(works ? [(Trowel, 1)] : [], Asked.Take().Cast<GameUseInsidePropReq>().Select(static use => (use.PropID, use.Num)));
        Assert.False(Player.UseInsideItemByid(4));
    }

    [Fact]
    public void Looking_after_the_player_allocates_nothing()
    {
        // An item, a buff and hearts that aren't full give each update something to look through.
        Player.AddItemWithResult(Trowel, 1, default);
        Player.AddItemWithResult(Squadron, 1, default);
        Hearts.InitHeartData(5, Now);
        // The first round may allocate, for instance while code is compiled and caches fill. Only
        // the second is judged, over 100 updates of each.
        for (var i = 0; i < 2; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var second = 0; second < 100; second++)
            {
                Player.Update(1);
                Hearts.UpdateHeart();
            }
            if (i > 0) Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        }
    }
}
