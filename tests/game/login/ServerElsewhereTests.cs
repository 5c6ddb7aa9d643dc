/*
 * Plays the game against servers that stop, move to other ports or give way to another server, and
 * checks which garden the player finds afterwards. A test starts a GameServer on a subfolder,
 * whose name says which server it is, writes its address to the settings file with Name, and wins
 * levels with WinOnline or WinAlone. Both assert the level reached before they win it, so the
 * level numbers in a test are checks as well as steps. StartServer can take over the ports of a
 * server that has ended, which puts two servers at one address in turn.
 */
using Core;
using Engine.Content;
using Microsoft.Data.Sqlite;
using Server;
using Xunit;

namespace Tests.Login;

/// <summary>A server that is not the game's own: it goes away and comes back, elsewhere or with another one in its place.</summary>
public class ServerElsewhereTests : LoginTest
{
    /// <summary>
    /// Lies in the game's config folder and not in the temporary one, so Dispose has to delete it
    /// separately.
    /// </summary>
    static readonly string Settings = Platform.Instance.GetPath("config/__temp.xml");

    readonly string folder = Directory.CreateTempSubdirectory("tansy-elsewhere-").FullName;

    [Fact]
    public void What_was_won_while_a_server_was_away_reaches_it_wherever_it_comes_back()
    {
        var school = StartServer("school");
        Name($"127.0.0.1:{school.Web.Port}");
        WinOnline(1);
        school.Dispose();
        WinAlone(2);
        // Only the name of the host changes and no server is running, so level 3 is reached only
        // if the garden with levels 1 and 2 is opened under the new name too.
        Name($"localhost:{school.Web.Port}");
        WinAlone(3);

        using (var moved = StartServer("school"))
        {
            Name($"localhost:{moved.Web.Port}");
            WinOnline(4);
            Assert.Equal((5, 4), Progress);
            Forget();
            BeginAndLogIn();
            Assert.Equal((5, 4), Progress);
        }
        // A single folder means that neither the new host name nor the new port has opened a
        // second garden.
        Assert.Single(Directory.GetDirectories(PlayerFolder.Of("")));
    }

    [Fact]
    public void Each_server_has_a_garden_of_its_own_though_they_take_turns_at_an_address()
    {
        var school = StartServer("school");
        Name(school.Web.ToString());
        WinOnline(1);
        school.Dispose();
        WinAlone(2);
        // The new server runs on the ports of school and still starts at level 1, so the two wins
        // made for school stay out of its garden. The next two lines count on from there, while
        // school's garden waits at level 3.
        using (StartServer("friends", school)) WinOnline(1);
        WinAlone(2);
        WinAlone(3);
        using (StartServer("school", school)) WinOnline(3);
        Assert.Equal((4, 3), Progress);
        // This server has only heard of level 1. Starting at 4 shows that 2 and 3, won alone, were
        // kept for it and not mixed with school's.
        using (StartServer("friends", school)) WinOnline(4);
        Assert.Equal((5, 4), Progress);
    }

    [Fact]
    public void A_server_that_takes_the_place_of_another_during_play_hears_nothing_that_was_done_there()
    {
        var school = StartServer("school");
        Name(school.Web.ToString());
        WinOnline(1);
        school.Dispose();
        // The game is still running here, so level 2 is won after the server has gone, and the
        // same game then meets another server at the old address.
        Win(2);
        // (1, 0) is a garden without a win; had the wins from school come along, it would be (3,
        // 2).
        using (StartServer("friends", school)) Until("the player is in the other garden", static () => LoginModule.Instance.IsPlaying && Progress == (1, 0));
        using (StartServer("school", school)) WinOnline(3);
        Assert.Equal((4, 3), Progress);
    }

    [Theory]
    [InlineData("an old copy")]
    [InlineData("a copy from before servers had ids")]
    [InlineData("nothing")]
    public void A_server_that_goes_on_with_less_is_the_same_and_hears_what_it_lacks(string with)
    {
        var school = StartServer("school");
        Name(school.Web.ToString());
        WinOnline(1);
        school.Dispose();
        var (players, copy) = (Path.Combine(folder, "school", "players.db"), Path.Combine(folder, "copy.db"));
        // The copy is taken after level 1, so a server that goes back to it lacks level 2, which
        // it once knew, and level 3, which it has never heard of.
        File.Copy(players, copy);
        using (StartServer("school", school)) WinOnline(2);
        WinAlone(3);

        // File.Copy doesn't overwrite, so the present database has to go before the copy takes its
        // place.
        File.Delete(players);
        if (with != "nothing") File.Copy(copy, players);
        if (with == "a copy from before servers had ids") ForgetId(players);
        using (StartServer("school", school))
        {
            // Level 4 is demanded right after the login, so the older data of the server must not
            // set the player back to 2.
            WinOnline(4);
            Forget();
            BeginAndLogIn();
            Assert.Equal((5, 4), Progress);
        }
    }

    static void ForgetId(string players)
    {
        // Without pooling the file is closed as soon as the connection is disposed; a pooled
        // connection could still hold it when the server opens it.
        using var data = new SqliteConnection($"Data Source={players};Pooling=False");
        data.Open();
        using var drop = data.CreateCommand();
        drop.CommandText = "DROP TABLE server";
        drop.ExecuteNonQuery();
    }

    [Fact]
    public void Without_the_preferences_the_player_is_still_the_same()
    {
        using var school = StartServer("school");
        Name(school.Web.ToString());
        WinOnline(1);
        var player = LoginModule.Instance.UUID;
        End();
        File.Delete(Path.Combine(Folders.Persistent, "preferences.json"));
        End();   // the next start has read them already

        Name($"localhost:{school.Web.Port}");
        BeginAndLogIn();
        // The UUID is compared too, because the progress alone would look the same for another
        // player with one win.
        Assert.Equal((player, (2, 1)), (LoginModule.Instance.UUID, Progress));
        Assert.Single(Directory.GetDirectories(PlayerFolder.Of("")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_an_older_game_has_named_after_an_address_is_found_again(bool hasMoved)
    {
        var school = StartServer("school");
        Name(school.Web.ToString());
        WinOnline(1);
        school.Dispose();
        WinAlone(2);
        Age(school.Web.ToString());
        // With hasMoved the server gets new ports, so the address in the old names is no longer
        // the one it is met at.
        using (var newer = StartServer("school", hasMoved ? null : school))
        {
            Name(newer.Web.ToString());
            WinOnline(3);
        }
        Assert.Equal((4, 3), Progress);
        Assert.Single(Directory.GetDirectories(PlayerFolder.Of("")));
    }

    /// <summary>Makes the player's files those of an older game, which knew no ids of servers.</summary>
    static void Age(string address)
    {
        // The folder and the id are both taken from LastPlayer before anything is changed, as the
        // edit below replaces that id.
        var (preferences, folder) = (Path.Combine(Folders.Persistent, "preferences.json"), PlayerFolder.Of(PlayerFolder.LastPlayer));
        var id = PlayerFolder.LastPlayer.Split('@')[1];
        // Saving first brings the file up to date with the preferences in memory, since the edit
        // works on the lines of the file.
        Preferences.Save();
        File.WriteAllLines(preferences, File.ReadAllLines(preferences).Where(static line => !line.Contains("\"Server")).Select(line => line.Replace(id, address)));
        Directory.Move(folder, PlayerFolder.Of($"1@{address}"));
    }

    /// <summary>Servers without an id leave everything named after their address, too.</summary>
    [Fact]
    public void What_is_named_after_an_address_belongs_to_the_first_server_there_that_tells_its_id()
    {
        var said = new List<string>();
        // The school server is the first to tell an id at a:1, so it keeps 1@a:1 even when it is
        // met at b:1. The other two come to addresses where school has already been and are named
        // after their ids. The sixth meeting brings no id and stays with club, the last one met at
        // a:1.
        foreach (var (address, id) in new[] { ("a:1", ""), ("a:1", "school"), ("b:1", "school"), ("b:1", "friends"), ("a:1", "club"), ("a:1", ""), ("c:1", "friends"), ("a:1", "school") })
        {
            Name(address);
            KnownServers.Meet(id, player: 1, known: 0);
            said.Add(KnownServers.At("1"));
            Directory.CreateDirectory(PlayerFolder.Of(KnownServers.At("1")));
        }
        Assert.Equal(["1@a:1", "1@a:1", "1@a:1", "1@friends", "1@club", "1@club", "1@friends", "1@a:1"], said);
    }

    /// <summary>
    /// Winning the levels in order up to n gives (n + 1, n), such as (5, 4) after level 4.
    /// </summary>
    static (int Level, int Stars) Progress => (GameLevelExport.GetReachedIndex(), Player.Star);

    /// <summary>
    /// The wait at the end matters, because a test may dispose of the server right after this and
    /// the win has to have arrived by then.
    /// </summary>
    void WinOnline(int level)
    {
        End();
        BeginAndLogIn();
        Assert.Equal(level, GameLevelExport.GetReachedIndex());
        Win(level);
        Until("the server knows", static () => !DataSyncController.Instance.AnyValidationData());
    }

    /// <summary>
    /// Plays without logging in and leaves the game ended, so a caller can change files or servers
    /// next.
    /// </summary>
    void WinAlone(int level)
    {
        End();
        Begin();
        Play();
        Assert.Equal(level, GameLevelExport.GetReachedIndex());
        Win(level);
        Pass(0.5f);
        End();
    }

    /// <param name="before">One that has ended: the new one takes its place.</param>
    GameServer StartServer(string name, GameServer? before = null) => GameServer.Start(new()
    {
        Folder = Path.Combine(folder, name), Content = Assets.Folder, WorldPort = before?.World.Port ?? 0, GamePort = before?.Game.Port ?? 0, WebPort = before?.Web.Port ?? 0,
    }).Result;

    /// <summary>The next start looks for the list of servers there.</summary>
    static void Name(string address)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Settings)!);
        File.WriteAllText(Settings, $"<Settings><ServerList_Outside value=\"{address}\"/></Settings>");
        End();
    }

    public override void Dispose()
    {
        base.Dispose();
        File.Delete(Settings);   // other tests have servers of their own
        Directory.Delete(folder, recursive: true);
    }
}
