/*
 * Checks who is let in: beginners, known devices, accounts with a secret, old tokens and old
 * games. The way in has two steps: a logon at the World address returns a token, and a logon with
 * it at the Game address returns the player's welcome. Enter takes the first step, Play leads
 * through to the second, and Stranger is a game connection that has not logged on. Some tests
 * start further servers, each with a folder of its own, because the folder holds the players.
 */
using Pb;
using Protocol;
using Server;
using Xunit;

namespace Tests.Servers;

public class LoginTests : ServerTest
{
    /// <summary>What the game waits for before it lets a player in.</summary>
    static readonly MSGID[] Pulls =
    [
        MSGID.CsGamePullBuffReq, MSGID.CsGameGetOffLineBagReq, MSGID.ScGameGetClothDataReq, MSGID.ScGameGetEasterEggDataReq, MSGID.ScGamePullSystemUnlockInfoReq,
        MSGID.CsGameQuestGetAllReq, MSGID.ScGameGetSignDataReq, MSGID.ScGameGetNewGuideDataReq, MSGID.CsGameGetLevelScoreDataReq, MSGID.CsGameCollectRateReq,
        MSGID.CsGamePullItemChapterPopularityReq, MSGID.CsGamePullPraisePopularityReq, MSGID.CsGameGetLevelGoldCostDataReq, MSGID.CsGameGetGardenEggDataReq,
        MSGID.CsGamePullWinNumReq,
    ];

    [Fact]
    public void A_beginner_is_let_in_with_what_beginners_have()
    {
        var entry = Enter();
        Assert.Equal((true, 0, Server.Game.ToString(), Server.Web.ToString()), (entry.Uuid > 0, entry.BindStatus, entry.GameUrl, entry.HttpUrl));

        var game = Play(out var welcome, token: entry.Token);
        Assert.Equal((0, 0, 99, 0, 0L), (welcome.Gold, welcome.Dimond, welcome.Tili, welcome.CurLevelId, welcome.SyncId));
        Assert.Equal((5, 5, 5), (welcome.PlaneNum, welcome.BoomNum, welcome.RainbowNum));
        // An answer carries the number of its request plus one. A hang-up or an error becomes 0
        // here, which matches no request and so fails.
        Assert.All(Pulls, pull => Assert.Equal((int)pull + 1, game.Ask(pull) is { ErrorCode: 0 } answer ? answer.MsgId : 0));
        Assert.Equal(1, game.Ask<GamePullItemChapterPopularityRsp>(MSGID.CsGamePullItemChapterPopularityReq).Data.CurrentGrade);
        Assert.Equal(Now.Seconds, game.Ask<GameHeartBeatRsp>(MSGID.CsGameHeartBeatReq).Curtime);
    }

    [Fact]
    public async Task A_servers_id_moves_with_its_players()
    {
        var id = Enter().ServerId;
        Restart();
        Assert.Equal(id, Enter().ServerId);
        var (moved, another) = (Directory.CreateDirectory(Path.Combine(Folder, "moved")).FullName, Path.Combine(Folder, "another"));
        // The server is stopped before its database is copied. The folder that receives nothing
        // but this file gives the same id, so the id lives in players.db, and a new folder gets
        // another.
        Server.Dispose();
        File.Copy(Path.Combine(Folder, "players.db"), Path.Combine(moved, "players.db"));
        Assert.Equal(id, await IdOf(moved));
        Assert.NotEqual(id, await IdOf(another));

        static async Task<string> IdOf(string folder)
        {
            using var server = await GameServer.Start(new() { Folder = folder });
            using var world = new Caller(server.World);
            return world.Ask<WorldLogonRsp>(MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = "device" }).ServerId;
        }
    }

    [Fact]
    public void Nobody_is_served_without_a_token_that_holds()
    {
        Assert.Equal(40003, Stranger().Ask(MSGID.CsGameQuestGetAllReq)!.ErrorCode);
        Assert.Equal(40003, Stranger().Ask(MSGID.CsGameLogonReq, new GameLogonReq { Token = "guessed" })!.ErrorCode);
        // An offline request is answered even here, but with Syncid -1, which tells the game that
        // it was not taken and has to be kept.
        Assert.Equal(-1, ((GameOfflineCommRsp)Stranger().Tell(1, MSGID.CsGameContinueReq, new GameContinueReq())!.MsgData!).Syncid);
    }

    [Fact]
    public void A_token_outlives_the_server_until_the_player_enters_again()
    {
        var token = Enter().Token;
        Restart();
        var first = Play(out _, token: token);

        // Each Play without a token enters again, which ends the connections made before it: idle
        // and first read null, while second is served.
        var idle = Play();
        var second = Play();   // the same player on another computer
        Assert.Null(idle.Ask(MSGID.CsGameHeartBeatReq));
        Assert.Null(first.Tell(1, MSGID.CsGameContinueReq, new GameContinueReq()));
        Assert.Equal(0, second.Tell(1, MSGID.CsGameContinueReq, new GameContinueReq())!.ErrorCode);

        bool IsForgotten(string token) => ((GameLogonRsp)Stranger().Ask(MSGID.CsGameLogonReq, new GameLogonReq { Token = token })!.MsgData!).IsForgotten;
        // Neither token is current, yet the answers differ: the replaced one is still known to the
        // server, while one it has never seen counts as forgotten.
        Assert.False(IsForgotten(token));
        Assert.True(IsForgotten("given after the backup from which this server came back"));
    }

    [Fact]
    public async Task An_account_opens_with_its_secret_only_and_leads_to_its_player_from_every_device()
    {
        var (account, secret) = await Server.IssueAccount("");
        var player = Enter().Uuid;
        using (var world = new Caller(Server.World))
            Assert.NotEqual(0, world.Ask(MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = "device", AccountId = account, ClientToken = "guessed" })!.ErrorCode);

        var game = Play();
        // Status 4 is a wrong secret, 1 a link that was made, and 3 an account that already leads
        // to another player.
        Assert.Equal(4, Link(game, account, "guessed"));
        Assert.Equal(1, Link(game, account, secret));
        Assert.Equal(3, Link(Play("another"), account, secret));
        Assert.Equal((player, 1), Enter("third", account, secret) is var entry ? (entry.Uuid, entry.BindStatus) : default);

        var (other, key) = await Server.IssueAccount("");
        // A named account decides before the device does. The same device gets a new player under
        // the other account, and its first player again when no account is named.
        Assert.NotEqual(player, Enter("device", other, key).Uuid);   // two accounts on one computer
        Assert.Equal(player, Enter().Uuid);
    }

    [Theory]
    [InlineData("no database at all, but long enough to be one")]
    [InlineData("")]   // cut off behind its head
    public async Task Damaged_players_are_set_aside_where_the_games_have_all_progress(string content)
    {
        var folder = Directory.CreateDirectory(Path.Combine(Folder, "damaged")).FullName;
        var file = Path.Combine(folder, "players.db");
        (await GameServer.Start(new() { Folder = folder })).Dispose();
        // Text replaces the whole file, while the empty case keeps the first 4096 bytes, so that
        // the file still begins like a database.
        if (content != "") File.WriteAllText(file, content);
        else using (var stream = File.OpenWrite(file)) stream.SetLength(4096);

        using var server = await GameServer.Start(new() { Folder = folder, StartsOver = true });
        using var world = new Caller(server.World);
        // Uuid 1 shows that the numbering began anew in an empty database, while the damaged file
        // remains beside it.
        Assert.Equal(1UL, world.Ask<WorldLogonRsp>(MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = "device" }).Uuid);
        Assert.True(File.Exists(file + ".broken"));
    }

    [Fact]
    public async Task Developers_help_themselves_only_where_they_are_allowed_to()
    {
        var coins = new GameGmModiftyReq { Optype = 4, Param = { 1, 1000 } };
        Assert.NotEqual(0, Play().Ask(MSGID.CsGameGmModiftyReq, coins)!.ErrorCode);

        using var workshop = await GameServer.Start(new() { Folder = Path.Combine(Folder, "workshop"), Development = true });
        GameLogonRsp Welcome(out Caller game)
        {
            // Logs on from the start at each call and hands out the new connection, so the values
            // compared are those the server has kept.
            using var world = new Caller(workshop.World);
            var token = world.Ask<WorldLogonRsp>(MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = "device", AccountId = "test" }).Token;
            return (game = new(workshop.Game)).Ask<GameLogonRsp>(MSGID.CsGameLogonReq, new GameLogonReq { Token = token });
        }
        Welcome(out var game);
        game.Ask<GameGmModiftyRsp>(MSGID.CsGameGmModiftyReq, coins);
        // Adds 3 planes to the beginner's 5, which makes the 8 below; Optype 1 later brings back
        // the beginner's 0 and 5.
        game.Ask<GameGmModiftyRsp>(MSGID.CsGameGmModiftyReq, new GameGmModiftyReq { Optype = 10, Param = { 6, 3 } });
        Assert.Equal((1000, 8), Welcome(out game) is var rich ? (rich.Dimond, rich.PlaneNum) : default);
        game.Ask<GameGmModiftyRsp>(MSGID.CsGameGmModiftyReq, new GameGmModiftyReq { Optype = 1 });
        Assert.Equal((0, 5), Welcome(out _) is var anew ? (anew.Dimond, anew.PlaneNum) : default);
    }

    [Fact]
    public async Task A_game_that_is_too_old_is_told_to_update()
    {
        using var modern = await GameServer.Start(new() { Folder = Path.Combine(Folder, "modern"), OldestGame = new(1, 2) });
        using var game = new Caller(modern.Game);
        // Versions are compared by their numbers and not as text: 1.10 is newer than 1.2, passes
        // this check and fails with 40003 for want of a token, while 1.1 and an empty version give
        // 40019.
        Assert.Equal([40019, 40019, 40003], new[] { "1.1", "", "1.10" }.Select(version => game.Ask(MSGID.CsGameLogonReq, new GameLogonReq { Version = version })!.ErrorCode));
    }

    static int Link(Caller game, string account, string secret) =>
        game.Ask<GameBindAccountRsp>(MSGID.CsGameBindAccountReq, new GameBindAccountReq { AccountId = account, PlateUserSign = secret }).Status;
}
