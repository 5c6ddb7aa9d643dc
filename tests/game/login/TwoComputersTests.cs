/*
 * Lets one player use two computers, each a folder that GoTo makes the game's persistent one, and
 * checks what becomes of progress made on both. The constructor wins level 1 at home with a server
 * and copies the files to the laptop, so both start as the same player. LogIn plays with the
 * server, while Begin and Play without Connect play alone. Two gardens with new wins lead to a
 * question, and otherwise the changes are joined. The server's data is a folder too, so Copy also
 * serves for a backup.
 */
using Engine.Content;
using Server;
using VX.Game.LevelGuide;
using Xunit;

namespace Tests.Login;

/// <summary>One player with a computer at home and a laptop, and a server elsewhere.</summary>
public sealed class TwoComputersTests : LoginTest
{
    const int Chest = 601;

    readonly string folder = Directory.CreateTempSubdirectory("tansy-elsewhere-").FullName;
    GameServer server;

    public TwoComputersTests()
    {
        OwnServer.IsWanted = false;
        server = Start();
        GoTo("home");
        LogIn();
        Win(1);
        UntilServerKnows();
        End();
        // Both computers now stand at (2, 1), and the wins in the tests come on top of that.
        Copy("home", "laptop");
    }

    [Theory]
    [InlineData(1, 3)]
    [InlineData(3, 1)]
    public void Who_has_won_levels_on_both_chooses_between_them(int here, int there)
    {
        GoTo("home");
        LogIn();
        WinMore(there);
        UntilServerKnows();
        GoTo("laptop");
        Begin();
        Play();
        WinMore(here);
        // The larger count of wins is 3 in both cases, so level 5 and four stars are kept either
        // way; only this item tells the laptop's garden from the one at home.
        Player.AddItemWithResult(Chest, 1, default);
        Pass(0.5f);

        GoTo("laptop");
        Begin();
        Until("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
        Connect();
        Person.Click("Play");
        Until("the player is asked", static () => Person.Reads().Contains("Two gardens"));
        Pass(0.5f);
        // Except leaves the expected texts that are not on the screen. For (1, 3) they include
        // Level 3 for this computer and Level 5 for the other.
        Assert.Empty(new[] { "This computer", $"Level {2 + here}", "Another computer", $"Level {2 + there}", "played today" }.Except(Person.Reads()));
        Person.Click("Keep");   // the one that is further
        Until("the garden is there", static () => LoginModule.Instance.IsPlaying && LevelManager.Instance.IsInGarden() && !Person.Sees("Cover"));
        UntilServerKnows();
        var kept = (5, 4, here > there ? 1 : 0);
        Assert.Equal(kept, (GameLevelExport.GetReachedIndex(), Player.Star, Player.GetItemCountByUUID(Chest)));
        GoTo("home");
        LogIn();
        Assert.Equal(kept, (GameLevelExport.GetReachedIndex(), Player.Star, Player.GetItemCountByUUID(Chest)));
    }

    /// <summary>The laptop has played without a server, and its player returns to the title when there is one again.</summary>
    [Fact]
    public void The_server_hears_nothing_while_the_player_still_thinks()
    {
        GoTo("home");
        LogIn();
        WinMore(1);
        UntilServerKnows();
        GoTo("laptop");
        Begin();
        Play();
        WinMore(3);
        Connect();
        Run("require('loading').go('Login')");
        Until("the player is asked", static () => Person.Reads().Contains("Two gardens"));
        Pass(30);
        Assert.Contains("Two gardens", Person.Reads());
        GoTo("home");
        LogIn();
        // These are home's own two wins; had the laptop sent its three before the player answered,
        // home would find (5, 4).
        Assert.Equal((3, 2), (GameLevelExport.GetReachedIndex(), Player.Star));
    }

    [Fact]
    public void What_was_done_on_both_comes_together_while_only_one_has_won_anything()
    {
        GoTo("home");
        LogIn();
        Guides.AddLevelGuide(101, LevelGuideClientData.Inside, complete: true);
        UntilServerKnows();
        GoTo("laptop");
        Begin();
        Play();
        WinMore(2);
        Pass(0.5f);

        // The laptop goes first, as its two wins have yet to reach the server, where home then
        // finds them. Guide 101 goes the other way, from home to the laptop.
        foreach (var computer in new[] { "laptop", "home" })
        {
            GoTo(computer);
            LogIn();
            UntilServerKnows();
            Assert.Equal((4, 3, true), (GameLevelExport.GetReachedIndex(), Player.Star, Guides.Data.InsideLevelGuidePort.GetLevelGuideInfo(101).is_complete));
        }
    }

    static LevelGuideClientData Guides => DataSyncController.Instance.GetLogicData<LevelGuideClientData>();

    [Fact]
    public void Who_plays_while_the_server_comes_back_from_a_backup_plays_on_and_loses_nothing()
    {
        GoTo("home");
        // The server is stopped while its files are copied. It may come back on other ports, which
        // LogIn passes on through Connect.
        server.Dispose();
        Copy("server", "backup");
        server = Start();
        LogIn();   // with a token that the backup doesn't know
        Play();
        WinMore(2);
        UntilServerKnows();

        // The game keeps running and looks for the server where it was, so the restored one has to
        // take the same ports.
        var (game, world, web) = (server.Game.Port, server.World.Port, server.Web.Port);
        server.Dispose();
        // Copy doesn't overwrite, and a newer file left behind would not belong to the backup.
        Directory.Delete(Path.Combine(folder, "server"), recursive: true);
        Copy("backup", "server");
        server = Start(game, world, web);
        // An earlier reconnection in the log must not end the wait below.
        Log.Clear();
        Until("the connection is back", () => Log.Contains("NetInfo:Reconnect Finished"));
        UntilServerKnows();
        Assert.Equal((true, "Garden"), (LoginModule.Instance.IsPlaying, LevelManager.Instance.currentProcedureName()));

        GoTo("laptop");
        LogIn();
        // The laptop took no part in levels 2 and 3, so they come from the server, which must have
        // been told of them again after the backup.
        Assert.Equal((4, 3), (GameLevelExport.GetReachedIndex(), Player.Star));
    }

    GameServer Start(int game = 0, int world = 0, int web = 0) =>
        GameServer.Start(new() { Folder = Path.Combine(folder, "server"), Content = Assets.Folder, GamePort = game, WorldPort = world, WebPort = web }).Result;

    /// <summary>The program on the other computer starts.</summary>
    void GoTo(string computer)
    {
        End();
        Folders.Persistent = Path.Combine(folder, computer);
        End();   // what stood there has been read already
    }

    /// <summary>
    /// The server can change its address during a test, so the current one is handed over anew at
    /// each login.
    /// </summary>
    void Connect() => LoginModule.OwnServer = Task.FromResult(server.Web.ToString());

    void LogIn()
    {
        Connect();
        BeginAndLogIn();
    }

    /// <summary>
    /// The level is read again in each round, because every win moves it on.
    /// </summary>
    static void WinMore(int levels)
    {
        for (; levels > 0; levels--) Win(GameLevelExport.GetReachedIndex());
    }

    static void UntilServerKnows() => Until("the server knows", static () => !DataSyncController.Instance.AnyValidationData());

    void Copy(string from, string to)
    {
        foreach (var file in Directory.GetFiles(Path.Combine(folder, from), "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(folder, to, Path.GetRelativePath(Path.Combine(folder, from), file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        // The server goes before its folder, as it may still have files open there.
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }
}
