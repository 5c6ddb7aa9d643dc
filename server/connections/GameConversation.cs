/*
 * Answers one player's requests on a connection, one at a time. A logon hashes the token sent,
 * runs a first turn under that hash and then keeps hash and player number; until one succeeds,
 * other requests are refused. After that a request is a heartbeat, an account link or one of the
 * routes. A route's turn may leave messages, which wait in a queue until the connection asks for
 * them after sending the answer. A null answer makes the connection hang up, and its end gives the
 * player back to the store.
 */
using System.Net;
using Google.Protobuf;
using Microsoft.Data.Sqlite;
using Pb;
using Protocol;
using Server.Accounts;
using Server.Features;
using Server.Players;

namespace Server.Connections;

/// <summary>Serves one player, once a token has told who it is.</summary>
sealed class GameConversation(
    PlayerStore players, AccountStore accounts, IReadOnlyDictionary<int, Route> routes, GameServerOptions options, Doorkeeper doorkeeper, IPAddress? address) : IConversation
{
    /// <summary>All requests; six of them stand among the answers.</summary>
    static readonly Dictionary<int, Func<IMessage>> Known = NetProtobuffProtocalAdapter.CsMap.Concat(NetProtobuffProtocalAdapter.ScMap)
        .Where(static entry => entry.Key > (int)MSGID.GameMin && $"{(MSGID)entry.Key}".EndsWith("Req")).ToDictionary();

    /// <summary>
    /// Filled only after a turn has succeeded, and emptied by News, which the connection reads
    /// after each answer.
    /// </summary>
    readonly Queue<ReturnMsg> news = [];
    /// <summary>
    /// Set during the logon's turn, before the token is. It is 0 until then, which is also what a
    /// complaint shows.
    /// </summary>
    long player;
    /// <summary>
    /// The hash of the token, not its text. Having one is what being logged on means here.
    /// </summary>
    byte[]? token;

    public IReadOnlyDictionary<int, Func<IMessage>> Requests => Known;
    /// <summary>
    /// Once this is true, the connection starts its longer patience anew with each answer.
    /// </summary>
    public bool Trusted => token is not null;

    public async ValueTask<ReturnMsg?> Answer(ReturnMsg request)
    {
        try
        {
            // The order of the cases counts. A logon must come before the check for a token, and
            // all that stand below that check may rely on having one.
            return request.MsgData switch
            {
                GameLogonReq who => await LogOn(request, who),
                _ when token is null => Refuse(request, ErrorCode.NotLoggedOn),
                GameHeartBeatReq => players.Look(token) is not null ? Accept(request, Beat()) : null,   // soon tells a game that another has the player
                GameBindAccountReq link => Accept(request, new GameBindAccountRsp { Status = (int)await accounts.Link(player, link.AccountId, link.PlateUserSign) }),
                _ when routes.TryGetValue(request.MsgId, out var route) => await Serve(request, route),
                _ => Refuse(request, ErrorCode.NotServed),
            };
        }
        catch (SqliteException e)
        {
            // Told without the address, because failing to store something is the server's own
            // fault and counts against its own allowance of complaints.
            doorkeeper.Complain($"Request {request.MsgId} of player {player} could not be kept: {e.Message}");
            return Refuse(request, ErrorCode.NotSaved);
        }
        catch (Exception e)
        {
            // Whatever a route throws over a bad request ends here too, such as opening a chest
            // the player doesn't have. The player gets a refusal and the connection stays open.
            doorkeeper.Complain($"Request {request.MsgId} of player {player} makes no sense: {e.Message}", address);
            return Refuse(request, ErrorCode.Senseless);
        }
    }

    public IEnumerable<ReturnMsg> News()
    {
        while (news.TryDequeue(out var next)) yield return next;
    }

    public async Task End()
    {
        // Without a token no player is held: nobody has logged on, or the last attempt failed.
        if (token is null) return;
        try { await players.Leave(token); }
        catch (SqliteException e) { doorkeeper.Complain($"Player {player} left, which could not be kept: {e.Message}"); }
    }

    async Task<ReturnMsg> LogOn(ReturnMsg request, GameLogonReq who)
    {
        // Dropped before anything is checked, so that a second logon that fails doesn't leave the
        // connection trusted.
        token = null;
        // A version that can't be read counts as too old. Missing parts make a version lower: with
        // 1.2.0 as the oldest, 1.2 is refused. Without an oldest version nothing is checked.
        if (options.OldestGame is { } oldest && !(Version.TryParse(who.Version, out var version) && version >= oldest)) return Refuse(request, ErrorCode.GameTooOld);
        var claimed = Secret.Hash(who.Token);
        GameLogonRsp? welcome = null;
        // The turn sets both player and welcome, so a result of true has to mean that it has run:
        // the answer below relies on it.
        if (!await players.Serve(claimed, turn => (player, welcome) = (turn.Id, Welcome(turn))))
        {
            // This refusal carries a message besides its error code. It says forgotten unless the
            // accounts know that the token was replaced by another.
            var refusal = new GameLogonRsp { IsForgotten = !accounts.HasReplaced(claimed) };
            return new((int)MSGID.ScGameLogonRsp, (int)ErrorCode.NotLoggedOn, refusal);
        }
        // Kept only now, so that an exception while the turn is served leaves nobody logged on.
        token = claimed;
        return Accept(request, welcome!);
    }

    GameHeartBeatRsp Beat() => new() { Uid = (ulong)player, Curtime = (int)options.Clock.GetUtcNow().ToUnixTimeSeconds() };

    static GameLogonRsp Welcome(Turn turn)
    {
        // Mind the crossed names below: the wire's Gold is the wallet's Star, and its Dimond is
        // the wallet's Gold. Items the player has none of are told as 0.
        var player = turn.Player;
        return new()
        {
            Gold = player.Wallet.Star,   // the names are the wire's
            Dimond = player.Wallet.Gold,
            Tili = player.Wallet.Stamina,
            RecoverSec = player.RecoverStart,
            CurLevelId = player.Wallet.CurLevelId,
            LastLevelId = player.Wallet.LastLevelId,
            SyncId = player.SyncId,
            ToldAt = player.ToldAt,
            RecentQuestid = player.FinishedTasks.LastOrDefault(),
            PlaneNum = player.Items.GetValueOrDefault(Item.Planes),
            BoomNum = player.Items.GetValueOrDefault(Item.Bombs),
            RainbowNum = player.Items.GetValueOrDefault(Item.Rainbows),
            Fans = player.Items.GetValueOrDefault(Item.Fans),
            Name = player.Name,
            Id = player.Role,
            Curtime = turn.Now,
            TimeGap = turn.Away,
        };
    }

    /// <summary>Hangs up when another game goes on with this player: what this one tells would be lost.</summary>
    async Task<ReturnMsg?> Serve(ReturnMsg request, Route route)
    {
        // Such a route gets the player without a turn, so it leaves no news.
        if (route.OnlyLooks) return players.Look(token!) is { } seen ? new((int)route.Answer, 0, route.Serve(seen, request.MsgData!)) : null;
        IMessage? answer = null;
        Turn? served = null;
        if (!await players.Serve(token!, turn => answer = route.Serve(served = turn, request.MsgData!))) return null;
        // Reached only when the turn was served. If that throws or returns false, none of its news
        // is told.
        foreach (var (id, message) in served!.News) news.Enqueue(new((int)id, 0, message));
        return new((int)route.Answer, 0, answer);
    }

    /// <summary>
    /// An answer's number is its request's plus one. Routes name theirs themselves and don't come
    /// through here.
    /// </summary>
    static ReturnMsg Accept(ReturnMsg request, IMessage answer) => new(request.MsgId + 1, 0, answer);

    /// <summary>
    /// The game takes an offline request off its queue when it finds its number in the answer. So one that was not kept gets
    /// another number, and comes again.
    /// </summary>
    static ReturnMsg Refuse(ReturnMsg request, ErrorCode why) => request.MsgData is not IOfflineRequest told ? new(request.MsgId + 1, (int)why, null)
        : new((int)MSGID.ScGameOfflineCommRsp, (int)why, new GameOfflineCommRsp
        {
            Syncid = why is ErrorCode.Senseless or ErrorCode.NotServed ? told.BaseInfo?.Syncid ?? 0 : -1,
            Cmd = request.MsgId,
        });
}
