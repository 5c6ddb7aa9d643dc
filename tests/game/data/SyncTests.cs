/*
 * Tests how numbered requests are stored, sent, confirmed and recovered, and how a logon settles
 * differences between this computer and the server. Most tests build a history with LogOn, Enter,
 * Ask and Pass, call Restart, change the server's fields or the files on disk, and log on again.
 * They then compare the steps that LogOn returns with the numbers and player data on both sides.
 * PlayTen supplies the shared starting point of ten confirmed requests.
 */
using VX.Game;
using Xunit;

namespace Tests.Game.Data;

public class SyncTests : SyncTest
{
    static string Hex(string name) => Convert.ToHexString(File.ReadAllBytes(Root + name));

    [Fact]
    public void Waiting_requests_lie_in_files_and_an_index()
    {
        LogOn();
        for (var i = 0; i < 3; i++) Ask();
        Pass(0.5);
        // The index holds the last number given in eight bytes, the count of waiting requests in
        // two, then each waiting number in eight, all with the low byte first. Once all are
        // confirmed the number stays 3 and the count is 0.
        Assert.Equal("0300000000000000" + "0300" + "0100000000000000" + "0200000000000000" + "0300000000000000", Hex("validation.dat"));
        Assert.Equal(["validation_1", "validation_2", "validation_3"], Directory.GetFiles(Root + "validations").Select(Path.GetFileName).Order());

        Enter();
        Pass(2);
        for (var i = 0; i < 3; i++) Server.Answer();
        Pass(0.5);
        Assert.Equal("0300000000000000" + "0000", Hex("validation.dat"));
        Assert.Empty(Directory.GetFiles(Root + "validations"));
        Assert.Equal([1, 2, 3], Server.Applied);
    }

    [Fact]
    public void A_late_answer_confirms_nothing_but_its_own_request()
    {
        LogOn();
        for (var i = 0; i < 3; i++) Ask();
        Enter();
        Pass(6);   // the first goes out a second time
        // Both answers belong to request 1, because the second and third are held back until it is
        // confirmed.
        Assert.Equal(2, Server.Waiting);
        Server.Answer(1);
        // The first answer confirmed request 1 and sent out request 2; this one repeats the answer
        // to 1 and must not confirm 2.
        Server.Answer(1);
        Assert.Equal((1, 41003), (Sync.GetValidationCurrent(), Sync.GetFirstValidationCMD()));

        Server.Connect();   // the answer to the second is lost with the connection
        GameEventManager.Instance.RaiseEvent(GameEventDefine.NETWORK_CONNECT_LOST);
        Assert.Equal(2, Sync.GetValidationCount());
        GameEventManager.Instance.RaiseEvent(GameEventDefine.NETWORK_CONNECT_RESTABLISH);
        Pass(2);
        Server.Answer(2);
        // The server had applied 2 before its answer was lost. Sent again, it is merely
        // acknowledged, so it is listed once.
        Assert.Equal([1, 2, 3], Server.Applied);
        Assert.False(Sync.AnyValidationData());
    }

    [Fact]
    public void Nothing_is_sent_before_it_is_on_the_disk()
    {
        LogOn();
        Enter();
        Ask();
        // No frame has passed since Ask, so the request is not saved yet and even a direct push
        // must hold it back. Pass saves the disk and lets it go.
        Sync.PushValidationDatas();
        Assert.Empty(Server.Applied);
        Pass(1);
        Assert.Equal([1], Server.Applied);
    }

    /// <summary>What a logon leads to: what is numbered and waits here, what the server has applied, and whether its data was asked for before.</summary>
    [Theory]
    [InlineData(0, 0, 20, 0, "Done", 20, true)]      // a new computer
    [InlineData(20, 0, 20, 0, "Done", 20, false)]
    [InlineData(15, 3, 12, 0, "push Done", 15, false)]
    [InlineData(12, 0, 12, 2, "Done", 12, true)]     // a login before did not get all data
    [InlineData(15, 3, 12, 2, "push LogOnAgain Done", 15, true)]
    [InlineData(12, 2, 15, 0, "Done", 15, true)]     // played elsewhere meanwhile
    [InlineData(3, 3, 0, 0, "push Done", 3, false)]  // played before the server knew the player
    [InlineData(5, 2, 0, 0, "push Done", 6, false)]  // the server has lost the player: a last request tells everything
    [InlineData(5, 0, 0, 2, "push LogOnAgain Done", 6, true)]
    [InlineData(15, 1, 12, 0, "push Done", 16, false)]   // the server knows the player from an old copy of its files
    public void A_logon_brings_both_sides_together(int local, int waiting, int server, int wanted, string expected, int syncId, bool pulls)
    {
        // Zero stands for a computer without any history, so nothing is prepared and the logon
        // below is its first.
        if (local > 0)
        {
            LogOn();
            // Sets the confirmed number, and the requests below count on from it: with local 15
            // and waiting 3 it is 12, and 13 to 15 wait.
            Sync.ResetValidationData(kResetValidation.CreateUser, local - waiting, "", 0);
            for (var i = 0; i < waiting; i++) Ask();
            // Enter, which would clear this mark, is not called here, so it is cleared by hand
            // before wanted is set.
            Sync.SetNeedUpdateData(false, 0, "");
            Sync.SetNeedUpdateData(true, wanted, "");
            Restart();
            PullsStarted.Clear();
        }
        Server.SyncId = server;

        Assert.Equal(expected, LogOn());
        Assert.Equal(syncId, Sync.syncId);
        Assert.Equal(0, Sync.GetValidationCount());
        // The data is asked for in this fixed order and once, even where LogOnAgain makes the
        // logon take two rounds.
        Assert.Equal(pulls ? [40027, 40058, 40013, 40015, 40029, 40005, 40009, 40011, 40049, 40025, 40035, 40037, 40068] : [], PullsStarted);
        // With local 5, waiting 2 and a server at 0, requests 4 and 5 are sent and an extra 6
        // follows: the range starts at 4 and has three numbers. For a server at 12 that lacks 13
        // and 14, the list is 15 and 16.
        if (waiting > 0 && expected.StartsWith("push")) Assert.Equal(Enumerable.Range(local - waiting + 1, syncId - local + waiting).Select(static id => (long)id), Server.Applied);
    }

    /// <summary>Ten requests are known to both, then each goes on alone. What the player has in the end is what the server has.</summary>
    [Theory]
    [InlineData(14, 0, 0, 3, 500, 7, true, "Done", 500)]           // a laptop that was only opened undoes nothing
    [InlineData(3, 0, 0, 14, 500, 7, true, "Done", 500)]
    [InlineData(3, 200, 1, 14, 0, 0, true, "push LogOnAgain Done", 200)]      // nor does one that was only opened keep the laptop's levels out
    [InlineData(14, 200, 1, 3, 500, 7, true, "ask push Done", 200)]
    [InlineData(14, 200, 1, 3, 500, 7, false, "ask Done", 500)]
    [InlineData(5, 200, 1, 5, 500, 7, false, "ask Done", 500)]     // both have the same number
    [InlineData(5, 200, 1, 0, 0, 0, true, "push Done", 200)]       // nobody was elsewhere
    [InlineData(0, 0, 0, 5, -90, 0, true, "Done", -90)]
    public void Who_plays_on_two_computers_loses_nothing_unasked(
        int here, int coinsHere, int levelsHere, int there, int coinsThere, int levelsThere, bool keepsHere, string expected, int coins)
    {
        PlayTen();
        // From here no request is answered, so all that are made on this computer wait, numbered
        // from 11.
        Server.IsDown = true;
        for (var i = 0; i < here; i++)
        {
            // Changed just before the last request, so the earlier ones still carry the old coins
            // and level. With three requests and 200 coins, two tell of 100 and the third of 300.
            if (i == here - 1) (Player.Gold, Player.Level) = (Player.Gold + coinsHere, Player.Level + levelsHere);
            Ask();
        }
        // Null when nothing was played here; used below when the logon pushes.
        var playedAt = Sync.ValidationQueue.Waiting.LastOrDefault()?.time;
        Pass(5);
        Restart();

        Server.IsDown = false;
        // Plays the other computer by moving the server on directly. With 14 here and 3 there,
        // this side stands at 24 and the server at 13, so the higher number alone doesn't tell
        // whose progress counts.
        if (there > 0) (Server.SyncId, Server.ToldAt, Server.Gold, Server.Level) = (Server.SyncId + there, Server.ToldAt + 60, Server.Gold + coinsThere, Server.Level + levelsThere);
        Assert.Equal(expected, LogOn(keepsHere: keepsHere));
        // The server must get the time at which the last request was made, not the time of the
        // logon that delivered it.
        if (expected.StartsWith("push")) Assert.Equal(playedAt, Server.ToldAt);   // what comes once a day goes by that
        // Both start from the 100 coins of PlayTen; coins is the gain that survives, such as 200
        // when this side is kept and 500 when the other is.
        Assert.Equal((100 + coins, 100 + coins), (Player.Gold, Server.Gold));
        Assert.Equal((Server.SyncId, Server.Level, 0), (Sync.syncId, Player.Level, Sync.GetValidationCount()));
        Enter();
        // A second start must find nothing to settle, so the outcome of the first logon has to be
        // stored along with the data.
        Restart();
        Assert.Equal("Done", LogOn());   // both have the same now
    }

    /// <summary>The server is back from a backup that knows four requests of ten; then nobody, or another computer, has played on with it.</summary>
    [Theory]
    [InlineData(0, -50, 1, "push Done")]
    [InlineData(3, 0, 2, "push Done")]   // has only looked
    [InlineData(3, 50, 1, "ask push Done")]
    [InlineData(30, 50, 1, "ask push Done")]
    public void A_server_that_came_back_from_a_backup_gets_what_it_lacks(int since, int coins, int level, string expected)
    {
        PlayTen();
        Restart();
        Server.Level = level;
        // This computer stands at 10. With since 30 the server is at 34, ahead of it, although it
        // lacks requests 5 to 10.
        Server.SyncId = 4 + since;
        // An earlier time than the one both know goes with a server nobody used since the backup;
        // a later one shows that someone did.
        Server.ToldAt = since == 0 ? Server.ToldAt - 10 : Server.ToldAt + 100;
        Server.Gold = 100 + coins;
        Assert.Equal(expected, LogOn());
        // LogOn keeps the data here when asked, so each case ends with 100 coins and level 2 on
        // both sides.
        Assert.Equal((100, 100, 2, Sync.syncId), (Player.Gold, Server.Gold, Server.Level, Server.SyncId));
    }

    [Fact]
    public void A_damaged_note_of_what_both_know_keeps_nobody_out()
    {
        PlayTen();
        // Renew and Begin are called apart so that the file changes while no controller is
        // running.
        World.Renew();
        var file = PlayerFolder.Of("7") + "syncmeta.dat";
        var meta = DataSyncFileSystem.FromBytes<DataSyncMeta>(File.ReadAllBytes(file));
        // The file can still be read as a DataSyncMeta; just the content of agreed is wrong, and
        // that must not lead to a question or a failure.
        meta.agreed[0] = 0xFF;
        File.WriteAllBytes(file, DataSyncFileSystem.ToBytes(meta));
        Begin();
        Assert.Equal("Done", LogOn());
    }

    /// <summary>
    /// Leaves ten confirmed requests, 100 coins and level 2 on both sides. Coins and level are set
    /// after LogOn, because the logon reply overwrites them, and before the first Ask, so that the
    /// server learns them. The last Pass writes the final confirmation to disk.
    /// </summary>
    void PlayTen()
    {
        LogOn();
        Enter();
        (Player.Gold, Player.Level) = (100, 2);
        for (var i = 0; i < 10; i++)
        {
            Ask();
            Pass(3);
            Server.Answer();
        }
        Pass(0.5);
    }

    [Fact]
    public void A_login_ends_when_the_server_stops_answering()
    {
        LogOn();
        Ask();
        Restart();
        Sync.DoBeforeLogin(2, "7");
        kPullAllData? outcome = null;
        Sync.PullAllDataOnLogin(Server.Logon(), result => outcome = result);
        // Time passes but Answer is not called, so the pushed request stays open. The logon must
        // give up between 19 and 22 seconds, and the request must stay for a later try.
        Pass(19);
        Assert.Null(outcome);
        Pass(3);
        Assert.Equal(kPullAllData.Failed, outcome);
        Assert.Equal(1, Sync.GetValidationCount());
    }

    [Fact]
    public void Each_player_of_a_computer_has_data_of_their_own()
    {
        // Looks the record up on each call, since another player's logon brings other data.
        static LevelGoldCostPort Levels() => ((LevelGoldCostClientData)Sync.GetLogicData(kDataLogicTag.LevelGoldCost)!).Data;
        void Spend(int coins)
        {
            Levels().AddLevelGoldCostClientData(1, coins);
            Sync.GetLogicData(kDataLogicTag.LevelGoldCost)!.Save();
            Ask();
        }

        DataSyncExport.DoBeforeLogin();   // nobody has an account yet
        Spend(10);
        Pass(1);
        // What was played without an account goes to the first player who logs on: the ten coins
        // stay and the request is pushed as number 1.
        Assert.Equal("push Done", LogOn("first"));
        Assert.Equal(10, Levels().GetLevelGoldCost(1).gold_cost);
        Assert.Equal([1], Server.Applied);

        Sync.Logout();
        // With nobody logged on after a logout, the request is not taken into the queue.
        Ask();
        Assert.Equal(0, Sync.GetValidationCount());
        Server.SyncId = 0;
        // A player name with path parts must still lead to a folder below the persistent one,
        // which the check on Root shows.
        LogOn("../second");
        Assert.Equal(0, Levels().GetLevelGoldCost(1).gold_cost);
        Spend(3);
        Assert.StartsWith(Path.GetFullPath(Folders.Persistent), Path.GetFullPath(Root));

        Restart();
        // Without a logon the last player's data is opened: the second player's 3 coins and one
        // waiting request, not the 10 of the first.
        DataSyncExport.DoBeforeLogin();
        Assert.Equal((3, 1), (Levels().GetLevelGoldCost(1).gold_cost, Sync.GetValidationCount()));
    }

    /// <summary>Without the player's own record everyone would have a beginner's coins: those must not reach the server, however often the program starts.</summary>
    [Theory]
    [InlineData(kDataLogicTag.PlayerStatics, 1, false)]
    [InlineData(kDataLogicTag.LevelGoldCost, 3, false)]
    [InlineData(kDataLogicTag.PlayerStatics, 1, true)]
    public void A_damaged_record_comes_back_from_the_server_and_costs_nothing_else(kDataLogicTag tag, int kept, bool isGone)
    {
        LogOn();
        Enter();
        Sync.GetLogicData(tag)!.Save();
        Ask();
        Restart();
        // Searched for because the folder depends on the player.
        var file = Directory.GetFiles(Path.Combine(Folders.Persistent, "dataSave"), tag + ".dat", SearchOption.AllDirectories)[0];
        if (isGone) File.Delete(file);
        else File.WriteAllText(file, "junk");

        // One request was made before the damage and each start adds another. With PlayerStatics
        // damaged these two must not count, so the server ends at 1; with LevelGoldCost they do,
        // and it ends at 3.
        for (var start = 0; start < 2; start++)
        {
            DataSyncExport.DoBeforeLogin();
            Sync.GetLogicData(tag)!.Save();
            Ask();
            Restart();
        }
        Assert.Equal("push LogOnAgain Done", LogOn());
        Assert.Equal(kept, Server.SyncId);
        Assert.Contains(40068, PullsStarted);
        // Once the server's data has arrived, requests are taken again.
        Ask();
        Assert.Equal(1, Sync.GetValidationCount());
    }

    [Theory]
    [InlineData(0, 3, "push Done")]   // the server has lost the player as well
    [InlineData(0, 0, "push Done")]
    [InlineData(3, 3, "push Done")]
    [InlineData(6, 0, "Done")]
    public void A_damaged_list_of_waiting_requests_costs_nothing(int server, int waiting, string expected)
    {
        LogOn();
        Enter();
        for (var i = 0; i < 6; i++)
        {
            // The last requests, as many as waiting says, go unanswered; with 0 the server stays
            // up throughout.
            if (i == 6 - waiting) Server.IsDown = true;
            Ask();
            Pass(3);
            Server.Answer();
        }
        Pass(0.5);
        Sync.SetNeedUpdateData(false, 0, "");
        var list = Root + "validation.dat";
        Restart();
        // Three bytes are less than the ten that the number and the count take, so the index can't
        // be read.
        File.WriteAllBytes(list, [1, 2, 3]);
        // This start meets the damaged index and ends without a logon, so what was recovered has
        // to last until the start after it.
        Sync.DoBeforeLogin(2, "7");
        Restart();   // nobody could log on

        (Server.SyncId, Server.IsDown) = (server, false);
        Assert.Equal(expected, LogOn());
        // A server that lost the player gets one request beyond the six, which tells everything.
        // With the server at 3 and three waiting, 4 to 6 are pushed and the number stays 6.
        Assert.Equal(server == 0 ? 7 : 6, Server.SyncId);
        Assert.Equal(0, Sync.GetNeedUpdateData());
    }

    [Fact]
    public void Requests_without_their_files_are_noted_and_given_up()
    {
        LogOn();
        for (var i = 0; i < 3; i++) Ask();
        Pass(1);
        var file = Root + "validations/validation_2";
        Restart();
        File.Delete(file);
        DataSyncExport.DoBeforeLogin();
        // One missing file gives up all three requests, yet the number stays 3 so that it isn't
        // used again. The loss is noted as a count of 3.
        Assert.Equal((0, 3), (Sync.GetValidationCount(), Sync.syncId));
        Assert.Equal(3, Assert.Single(((DropOfflineClientData)Sync.GetLogicData(kDataLogicTag.DropOfflineData)!).Data.datas).dropMsgCount);
    }

    [Fact]
    public void Steady_play_with_a_connection_allocates_nothing()
    {
        LogOn();
        Enter();
        // Lets first-time work finish before measuring. The frames below have no requests to send,
        // and the test's own clock and Pass are measured with them.
        Pass(5);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Pass(5, frame: 1 / 60.0);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
