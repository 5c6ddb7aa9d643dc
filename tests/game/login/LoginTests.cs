/*
 * Plays the whole game against its own server and checks that each player's garden survives
 * restarts, lost connections, lost files, other computers and other players on the same one. A
 * test usually begins the program, plays by Win or by clicking, ends it and begins again, then
 * compares the level reached, the stars and the requests not yet acknowledged. What lasts between
 * two starts lies in the persistent folder, as the player's saves, the server's data and the
 * preferences, and the tests delete one of these to see that the others suffice. Winning level n
 * makes n + 1 the level reached, which explains most of the expected pairs.
 */
using System.Reflection;
using System.Text.Json;
using System.Text.RegularExpressions;
using Core;
using Engine.Content;
using VX.Game;
using VX.Game.LevelGuide;
using Xunit;

namespace Tests.Login;

public class LoginTests : LoginTest
{
    /// <summary>
    /// The events that mark the course of a login. Way compares the first word of each heard line
    /// with them.
    /// </summary>
    static readonly string[] Steps = ["FirstOpenLogin", "GetServerListResult", "OnLoginLoadinState", "OnLoginAndPullAllData", "LoginOffline", "OnHideLoginLoading"];

    /// <summary>
    /// Cuts off a Lua table's printed form, which holds an address that differs from run to run:
    /// "GetServerListResult table: ..." becomes "GetServerListResult".
    /// </summary>
    static string Way() => string.Join("; ", Heard().Where(static line => Steps.Contains(line.Split(' ')[0])).Select(static line => line.Split(" table")[0]));

    [Fact]
    public void A_new_player_is_in_without_typing_anything_and_play_opens_the_garden()
    {
        BeginAndLogIn();
        Assert.Equal("FirstOpenLogin false; GetServerListResult; OnLoginLoadinState 9 0; OnLoginLoadinState 9 0; OnLoginAndPullAllData 1", Way());
        // The commands that fetch a new player's data, in the order in which the login sends them.
        Assert.Equal([40027, 40058, 40013, 40015, 40029, 40005, 40009, 40011, 40049, 40025, 40035, 40037, 40068], Pulls);
        Play();
        Until("the first scene is over", GameTest.HasSeenStory);
        Assert.Empty(Errors);
        Assert.DoesNotMatch("[0-9a-f]{64}", string.Join('\n', Log));   // tokens look like that

        Win(1);
        // A count of zero means that the server has acknowledged the level. With nothing left
        // open, the second login below needs no pulls at all.
        Until("the server knows", static () => DataSyncController.Instance.GetValidationCount() == 0);
        End();
        BeginAndLogIn();
        Assert.StartsWith("FirstOpenLogin true", Way());
        Assert.Empty(Pulls);
    }

    [Fact]
    public void A_pull_without_an_answer_ends_the_login_and_the_next_try_succeeds()
    {
        Begin();
        var isLost = false;
        // Announces one more pull during the first, under a number for which no answer comes, so
        // the login waits for it in vain. The flag is set before the event is raised, because
        // raising it calls this handler again and would otherwise never end.
        void Lose(GameEventArgs? args)
        {
            if (isLost) return;
            isLost = true;
            GameEventManager.Instance.RaiseEvent(GameEventDefine.DATA_LOGIN_START, new GameEventDefine.LoginPullDataArg { cmdID = 1 });
        }
        GameEventManager.Instance.RegisterEvent(GameEventDefine.DATA_LOGIN_START, Lose);
        Until("the pulls have begun, and the title is there", () => isLost && !Person.Sees("Cover"));
        Person.Click("Play");
        Pass(1);
        // Whoever presses "Play" during the login stays behind the cover until it has ended.
        Assert.True(Person.Sees("Cover"));
        // Each step is worth a quarter of a second of the game's time, so the wait is short for
        // the test. The login has to give up after more than 15 of those seconds and before 25.
        var begin = Time.RealNow;
        while (!Person.Reads().Contains("Your garden did not arrive. Try again?"))
        {
            Assert.True(Time.RealNow < begin + 25);
            Step(seconds: 0.25f);
            Thread.Sleep(2);
        }
        Assert.True(Time.RealNow > begin + 15);
        // The failed login must leave no session behind, or the next try would begin with a dead
        // one.
        Assert.Null(NetworkService.Instance.GetSession(SessionType.SESSION_GAME));
        Assert.EndsWith("OnHideLoginLoading", Way());
        Pass(1);
        Assert.False(Person.Sees("Cover"));
        Assert.True(Person.Sees("Offline"));

        // Cleared so that the check below counts only the logon of the second try.
        Log.Clear();
        Person.Click("Buttons/Confirm");
        Until("the player is in", static () => LoginModule.Instance.IsPlaying);
        Assert.Single(Log, static line => line.StartsWith("NetInfo: On World LogonRsp"));
        Assert.False(Person.Sees("Offline"));
    }

    [Fact]
    public void A_garden_that_the_disk_does_not_hand_over_ends_the_login_and_is_there_at_the_next()
    {
        // Plays the first level without a server, so the garden exists only in the files of this
        // computer.
        OwnServer.IsWanted = false;
        Begin();
        Play();
        Win(1);
        Pass(0.5f);
        End();

        var inTheWay = Path.Combine(Folders.Persistent, "dataSave", "1");   // the new player's folder can't be made
        // A file of that name keeps a folder of that name from being created, so the login fails
        // after the server has answered.
        File.WriteAllText(inTheWay, "");
        OwnServer.IsWanted = true;
        Begin();
        Until("the login has ended", static () => Way().EndsWith("OnHideLoginLoading"));
        // The failed login has not made the new number the last player; the files still belong to
        // the one known by the device.
        Assert.Equal(Device.UniqueId, PlayerFolder.LastPlayer);
        End();

        File.Delete(inTheWay);
        BeginAndLogIn();
        // With the way clear, the garden played offline is taken over: level 2 reached and one
        // star.
        Assert.Equal((2, 1), (GameLevelExport.GetReachedIndex(), Player.Star));
    }

    [Fact]
    public void What_was_played_without_the_server_reaches_it_at_the_next_login()
    {
        BeginAndLogIn();
        // Each request that the server accepts raises this number by one, so the three levels won
        // below must end at `before` + 3.
        var before = DataSyncController.Instance.syncId;
        OwnServer.Instance.Object.DestroyNow();   // in the midst of the game
        Win(1);
        Win(2);
        Pass(0.5f);
        // Both levels wait for a server. They must still wait after the restart, where the count
        // is 2 again before the third is won.
        Assert.Equal(2, DataSyncController.Instance.GetValidationCount());
        End();

        OwnServer.IsWanted = false;
        Begin();
        Play();
        Assert.Equal((3, 2), (GameLevelExport.GetReachedIndex(), DataSyncController.Instance.GetValidationCount()));
        Win(3);
        Pass(0.5f);
        End();

        OwnServer.IsWanted = true;
        BeginAndLogIn();
        // All three have arrived, and each was counted once.
        Assert.Equal((before + 3, 0), (DataSyncController.Instance.syncId, DataSyncController.Instance.GetValidationCount()));
        var stars = Player.Star;
        Assert.Equal((4, 3), (GameLevelExport.GetReachedIndex(), stars));
        // Deletes the saves of this computer, so the level and the stars that follow can come only
        // from the server.
        Forget();
        BeginAndLogIn();
        Assert.Equal((4, stars), (GameLevelExport.GetReachedIndex(), Player.Star));
    }

    [Fact]
    public void A_new_computer_shows_exactly_what_the_player_has()
    {
        BeginAndLogIn();
        Player.AddStar(120, PlayerDataOpType.None);
        Player.AddMoney(3500, PlayerDataOpType.None);
        var hearts = PlayerHeartService.Instance;
        var most = hearts.Heart;
        // Three hearts fewer than at the start, so that a time for the next heart is running and
        // can be compared.
        hearts.SetHeart(most - 3);
        Player.AddMoney(-900, PlayerDataOpType.BuyStep);
        NetworkTalker.Instance.SendOffline(41008, new Pb.GameContinueReq());
        // Forget deletes the local saves, so the server must have everything before that.
        Until("the server knows", static () => DataSyncController.Instance.GetValidationCount() == 0);
        var next = hearts.UpdateHeart().SecondsToNext;
        Forget();

        BeginAndLogIn();
        // The money is 3500 - 900 = 2600.
        Assert.Equal((120, 2600, most - 3), (Player.Star, Player.Money, PlayerHeartService.Instance.Heart));
        // The countdown goes on during the new login, so up to five seconds less is right, and
        // more than before is wrong.
        Assert.InRange(PlayerHeartService.Instance.UpdateHeart().SecondsToNext, next - 5, next);
    }

    /// <summary>Asked on another computer, which knows only what the server does.</summary>
    [Fact]
    public void A_server_that_has_lost_everything_gets_all_that_the_player_has()
    {
        BeginAndLogIn();
        Win(1);
        Player.AddMoney(3500, PlayerDataOpType.None);
        // Fills as many kinds of records as possible, with negative counts among them, so that a
        // kind missing from the upload shows in the comparison.
        foreach (var (item, count) in new[] { (6, 4), (7, -2), (9, 10), (100, 5), (102, -1), (9001, 1) }) Player.AddItemWithResult(item, count, PlayerDataOpType.None);
        (Player.PlayerDataService.PlayerName, Player.PlayerDataService.RealRoleId) = ("Ida", 3);
        var sync = DataSyncController.Instance;
        sync.GetLogicData<LevelGuideClientData>().Data.InsideLevelGuidePort.SetLevelGuideInfo(101, 1, true);
        sync.GetLogicData<LevelGoldCostClientData>().Data.AddLevelGoldCostClientData(2, 90);
        PlayerHeartService.Instance.SetHeart(90);
        Until("the server knows of the requests", () => !sync.AnyValidationData());
        // Taken before the end, while the services still hold the player's data.
        var before = Belongings();
        End();
        // Only after End, because the server holds its files open until then.
        Directory.Delete(Path.Combine(Folders.Persistent, "server"), recursive: true);

        BeginAndLogIn();
        // The first comparison shows that the login without server data has left the local records
        // alone. The second, after Forget, shows that they were uploaded, since the server is then
        // the only source.
        Assert.Equal(before, Belongings());
        Forget();
        BeginAndLogIn();
        Assert.Equal(before, Belongings());
    }

    /// <summary>What a server would tell of the player who is here.</summary>
    static string Belongings()
    {
        // Gathers everything in one upload message: the base data first, then the part that each
        // kind of record adds for itself. Tags without a record are skipped. The message's text
        // form makes two states comparable with one assertion.
        var all = new Pb.GamePlayerUploadReq { BaseInfo = new() { UserData = Player.PlayerDataService.Snapshot() } };
        foreach (var tag in Enum.GetValues<kDataLogicTag>()) DataSyncController.Instance.GetLogicData(tag)?.Upload(all);
        return all.ToString();
    }

    [Fact]
    public void A_connection_that_breaks_comes_back_without_touching_what_the_player_has()
    {
        BeginAndLogIn();
        Player.AddStar(7, PlayerDataOpType.None);
        // The pulls of the login are forgotten, so whatever stands here later was caused by the
        // break.
        Pulls.Clear();
        var events = new List<string>();
        foreach (var name in new[] { GameEventDefine.NETWORK_CONNECT_LOST, GameEventDefine.NETWORK_CONNECT_RESTABLISH })
            GameEventManager.Instance.RegisterEvent(name, _ => events.Add(name));
        // Taking the session away looks to the game like a lost connection.
        NetworkService.Instance.RemoveSession(SessionType.SESSION_GAME);
        Until("the connection is back", () => events.Contains(GameEventDefine.NETWORK_CONNECT_RESTABLISH));
        // Leaves time for a second loss or a second return, which the exact list below would show.
        Pass(4);
        Assert.Equal(["NetworkConnectLost", "NetworkConnectRestablish"], events);
        Assert.Empty(Pulls);
        Assert.Equal(7, Player.Star);
        // A level won afterwards must be acknowledged, which shows that the new connection works
        // and is not merely announced.
        Win(1);
        Until("the server knows", static () => DataSyncController.Instance.GetValidationCount() == 0);
    }

    [Fact]
    public void Two_people_have_a_garden_each_and_find_it_again()
    {
        BeginAndLogIn();
        Win(1);
        RoleSelectExport.ConfirmName("Tansy");   // the texts have something else under that
        AskForPlayers();
        Assert.Contains("Tansy (you)", Person.Reads());
        ChangeTo("Somebody new");
        Assert.Equal(1, GameLevelExport.GetReachedIndex());
        AskForPlayers();
        Assert.Contains("Tansy", Person.Reads());
        Person.Click("Close");
        // The second player takes the same name, so the list has to tell the two apart and shows
        // the first as "Tansy, player 1".
        RoleSelectExport.ConfirmName("Tansy");
        ChangeTo("Tansy, player 1");
        Assert.Equal(2, GameLevelExport.GetReachedIndex());
        Assert.Empty(Errors);

        End();
        BeginAndLogIn();
        Assert.Equal(2, GameLevelExport.GetReachedIndex());
        // Neither the log nor the preferences may hold a text of 64 hexadecimal digits, the form
        // that tokens have.
        Assert.DoesNotMatch("[0-9a-f]{64}", string.Join('\n', Log) + File.ReadAllText(Path.Combine(Folders.Persistent, "preferences.json")));
    }

    [Fact]
    public void Who_comes_next_finds_what_a_new_computer_has()
    {
        BeginAndLogIn();
        // ToList reads the values now. The query is lazy and would otherwise be run only at the
        // comparison, when it would compare the later state with itself.
        var kept = Statics().Concat(OtherPreferences()).ToList();
        Play();
        var garden = Garden();

        // Completes all tasks of the first garden but the last. The copy is needed because
        // completing tasks may change the list that is being walked.
        foreach (var task in TaskService.Instance.taskInfos.gardens[1].taskIds.SkipLast(1).ToArray()) TaskService.Instance.SetTaskDataComplete(task, true);
        Player.AddMoney(500, default);
        Player.CurrentLevel = GameHelper.GetIDByIndex(15);
        Run("require('loading').go('Login')");
        Play();
        Until("something can be found", static () => TaskExport.GetCurGardenOpenEggNum() > 0);
        // Makes sure that the garden really looks different now; without that, the equality at the
        // end would prove nothing.
        Assert.NotEqual(garden, Garden());
        Run("require('loading').go('Battle')");
        Until("the player is in a level", static () => LevelManager.Instance.IsInBattle() && !Person.Sees("Cover"));
        // Logs out from within a level, where the most state is left to be cleared.
        LoginModuleExport.Logout(true, false);
        Until("the player is at the title", static () => LoginModule.Instance.IsPlaying && Person.Sees("Play") && !Person.Sees("Cover"));

        ChangeTo("Somebody new");
        // Static values and preference names must be as they were for the first new player, in the
        // same order.
        Assert.Equal(kept, Statics().Concat(OtherPreferences()));
        Play();
        Assert.Equal(garden, Garden());
        Assert.Empty(Errors);
    }

    /// <summary>The player's records, what can be found, and who is there, but for guests who come by chance.</summary>
    static string Garden()
    {
        // The serializer leaves out public fields unless told otherwise, and the records would
        // then look equal where they differ.
        var readable = new JsonSerializerOptions { IncludeFields = true };
        var records = DataSyncConstructor.Init().Select(static made => DataSyncController.Instance.GetLogicData(made.tag)!).Where(static record => record is not MakeUpClientData)
            .Select(record => $"{record.tag} {JsonSerializer.Serialize(record.GetType().GetProperty("Data")!.GetValue(record), readable)}");
        // Characters who come by chance are left out, and so are those without a known state.
        // Sorting makes the text independent of the order in which they are found.
        var people = Scenes.FindAll<Agent>().Where(static agent => agent.Transform.Parent is not null)   // one may still stand aside, where surfaces are drawn ahead
            .Select(static agent => agent.npcName).Where(static name => NPCHolders.Instance.GetStates(name)?.head is { state: not kNPCState.RandomNPC }).Order();
        // Removes the list of random numbers up to its closing bracket, since it differs between
        // two gardens that are otherwise the same.
        return Regex.Replace($"{string.Join('\n', records)}\n{string.Join(' ', people)}\n{TaskExport.GetCurGardenOpenEggNum()}", "\"randomNumList.*?]", "");
    }

    /// <summary>Plain values in static fields outlast every service.</summary>
    static IEnumerable<string> Statics() =>
        from type in typeof(GamePortal).Assembly.GetTypes()
        where !type.ContainsGenericParameters && type != typeof(Connection)   // knows the player's number
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic)
        where !field.IsLiteral && (field.FieldType.IsPrimitive || field.FieldType.IsEnum || field.FieldType == typeof(string))
        select $"{type.Name}.{field.Name} = {field.GetValue(null)}";

    /// <summary>All but those that tell who plays on this computer, and what it has agreed to or guesses.</summary>
    static IEnumerable<string> OtherPreferences()
    {
        // Writes the preferences out first, because the names are read from the file. The values
        // are not compared.
        Preferences.Save();
        return JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(Path.Combine(Folders.Persistent, "preferences.json")))!.Keys
            .Where(static key => !Regex.IsMatch(key, "^(AccountOf|PlayerOf|LocalAccounts|UserDeviceId|Bound|FirstPrivacyPolicy|GardenAhead)"));
    }

    [Fact]
    public void Everybody_finds_their_garden_without_the_preferences()
    {
        BeginAndLogIn();
        Win(1);
        ChangeTo("Somebody new");
        // A note that only the second player has. It must follow them and not the computer: false
        // for the one who is in, true for the other below would be the wrong way round, and the
        // checks show which belongs to whom.
        PlayerNotesExport.Set("FirstFail", "1");
        Pass(0.5f);
        End();
        File.Delete(Path.Combine(Folders.Persistent, "preferences.json"));
        End();   // the next start has read them already

        BeginAndLogIn();
        Assert.Equal((1, false), (GameLevelExport.GetReachedIndex(), GameClient.Instance.IsFirstFail));
        ChangeTo("Player 1");
        Assert.Equal((2, true), (GameLevelExport.GetReachedIndex(), GameClient.Instance.IsFirstFail));
        // The players still have their numbers as names, although the list in the preferences is
        // gone.
        AskForPlayers();
        Assert.Contains("Player 2", Person.Reads());
    }

    [Fact]
    public void On_a_server_elsewhere_everybody_has_a_garden_too()
    {
        var folder = Directory.CreateTempSubdirectory("tansy-elsewhere-").FullName;
        var settings = Platform.Instance.GetPath("config/__temp.xml");
        // The server is closed at the end of this block and only then is its folder deleted; the
        // settings go earlier, in the inner finally.
        using (var elsewhere = StartElsewhere(folder))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(settings)!);
            File.WriteAllText(settings, $"<Settings><ServerList_Outside value=\"{elsewhere.Web}\"/></Settings>");
            try
            {
                End();
                BeginAndLogIn();
                Win(1);
                AskForPlayers();
                ChangeTo("Somebody new");
                Assert.Equal(1, GameLevelExport.GetReachedIndex());
                Win(1);
                Win(2);
                // The saves here are deleted below, so the server must know both gardens first.
                Until("the server knows", static () => !DataSyncController.Instance.AnyValidationData());
                ChangeTo("Player 1");
                Assert.Equal(2, GameLevelExport.GetReachedIndex());
                // The preferences stay, so the same player comes back, and the level comes from
                // the server elsewhere.
                Forget();
                BeginAndLogIn();
                Assert.Equal(2, GameLevelExport.GetReachedIndex());
                ChangeTo("Player 2");
                Assert.Equal(3, GameLevelExport.GetReachedIndex());
                End();
            }
            finally
            {
                File.Delete(settings);   // other tests have servers of their own
            }
        }
        Directory.Delete(folder, recursive: true);

        // Without settings and preferences the game is back at its own server and must not offer
        // an account from the other one.
        File.Delete(Path.Combine(Folders.Persistent, "preferences.json"));
        End();   // the next start has read them already
        BeginAndLogIn();
        Assert.Equal("", GameClient.Instance.UserId);   // nobody of that server plays here
    }

    /// <summary>
    /// Blocks until the server has started, so its address can be read right away.
    /// </summary>
    static Server.GameServer StartElsewhere(string folder) => Server.GameServer.Start(new() { Folder = folder, Content = Assets.Folder }).Result;

    [Fact]
    public void Who_is_logged_out_on_the_way_to_a_place_ends_at_the_title()
    {
        BeginAndLogIn();
        Play();
        Run("require('loading').go('Battle')");
        Until("the way has begun", static () => LevelManager.Instance.InSwitching);
        // The logon from elsewhere and the logout both fall into the change of place, which is
        // still running.
        EnterElsewhere();
        LoginModuleExport.Logout(true, false);
        Until("the title is there", static () => LevelManager.Instance.currentProcedureName() == "Login" && Person.Sees("Play") && !Person.Sees("Cover"));
        // The change that had begun might still finish and take the player away from the title;
        // one second shows that it does not.
        Pass(1);
        Assert.Equal("Login", LevelManager.Instance.currentProcedureName());
    }

    [Fact]
    public void A_server_that_lost_its_data_numbers_players_anew_and_everybody_keeps_their_garden()
    {
        BeginAndLogIn();
        Win(1);
        ChangeTo("Somebody new");
        Win(1);
        Win(2);
        // The number that the first server gave the second player, who is the one playing at the
        // end.
        var second = LoginModule.Instance.UUID;
        End();

        Directory.Delete(Path.Combine(Folders.Persistent, "server"), recursive: true);
        BeginAndLogIn();
        Assert.NotEqual(second, LoginModule.Instance.UUID);   // it is the first player's now
        // The second player is the first to come to the emptied server, gets the first number and
        // keeps two levels and two stars.
        Assert.Equal((3, 2), (GameLevelExport.GetReachedIndex(), Player.Star));
        ChangeTo("Somebody new");                             // has the second player's old number
        // The newcomer gets the number that the second player had. Saves of that number still lie
        // on this computer, and yet the newcomer must start at level 1 without stars.
        Assert.Equal((second, 1, 0), (LoginModule.Instance.UUID, GameLevelExport.GetReachedIndex(), Player.Star));
        // Both earlier players find their gardens under their names, whatever numbers the server
        // gives them now.
        ChangeTo("Player 1");
        Assert.Equal((2, 1), (GameLevelExport.GetReachedIndex(), Player.Star));
        ChangeTo("Player 2");
        Assert.Equal((3, 2), (GameLevelExport.GetReachedIndex(), Player.Star));
    }

    [Fact]
    public void Somebody_new_who_begins_without_the_server_touches_nobody_elses_garden()
    {
        BeginAndLogIn();
        Win(1);
        AskForPlayers();
        // Read before the choice, because the account changes as soon as it is confirmed.
        var first = GameClient.Instance.UserId;
        Choose("Somebody new");
        Until("the account has changed", () => GameClient.Instance.UserId != first);
        // Ends the program before the new account has logged in, so the server does not know it
        // when the offline game begins.
        End();

        OwnServer.IsWanted = false;
        Begin();
        Play();
        Assert.Equal(1, GameLevelExport.GetReachedIndex());
        Win(1);
        Win(2);
        Pass(0.5f);
        End();

        OwnServer.IsWanted = true;
        BeginAndLogIn();
        // What was played offline belongs to the new player, and the first player's level and star
        // below are untouched.
        Assert.Equal((3, 2), (GameLevelExport.GetReachedIndex(), Player.Star));
        ChangeTo("Player 1");
        Assert.Equal((2, 1), (GameLevelExport.GetReachedIndex(), Player.Star));
    }

    [Fact]
    public void A_second_game_takes_the_player_over_and_the_first_comes_back_only_when_asked_to()
    {
        BeginAndLogIn();
        Play();
        var other = EnterElsewhere();
        Until("the player is told", static () => Person.Reads().Contains("Your garden is open somewhere else now. Go on here?"));
        // Time enough for the game to reconnect on its own, which it must not do, or two games
        // would push each other out in turn.
        Pass(3);
        Assert.False(LoginModule.Instance.IsPlaying);
        // The same number both times: the server takes each of these logons for the same player.
        Assert.Equal(other, EnterElsewhere());
        Person.Click("Buttons/Confirm");
        Until("the player is back", static () => LoginModule.Instance.IsPlaying);
    }

    /// <summary>The same player logs on from another game.</summary>
    static ulong EnterElsewhere()
    {
        // Talks to the world server directly with this device's identifier, which makes it the
        // same player. The connection is closed on return; the logon alone is enough to push the
        // game out.
        using var world = new Servers.Caller(System.Net.IPEndPoint.Parse(NetConfig.Instance.WorldUrl));
        return world.Ask<Pb.WorldLogonRsp>(Protocol.MSGID.CsWorldLogonReq, new Pb.WorldLogonReq { DeviceUuid = Device.UniqueId }).Uuid;
    }

    static void AskForPlayers()
    {
        Run("require('settings'):open()");
        // The settings need some frames before their button can be clicked, and so does the list
        // after it.
        Pass(0.5f);
        Person.Click("Change player");
        Pass(0.5f);
    }

    /// <summary>
    /// Changes the player the way the program does it, by a restart: the test waits until the game
    /// asks for one, then ends and begins it. The number is read before the choice, so that the
    /// last check proves that somebody else is in.
    /// </summary>
    void ChangeTo(string player)
    {
        var before = LoginModule.Instance.UUID;
        Choose(player);
        Until("the game begins anew", static () => App.IsBeginningAnew);
        End();
        BeginAndLogIn();
        Assert.NotEqual(before, LoginModule.Instance.UUID);
        Pass(0.5f);
    }

    static void Choose(string player)
    {
        // Opens the list only if the name is not on the screen, so it works whether or not the
        // test has opened it already. The name must be exactly what the screen reads.
        if (!Person.Reads().Contains(player)) AskForPlayers();
        Person.Click(player);
        Pass(0.5f);
        Person.Click("Buttons/Confirm");
    }
}
