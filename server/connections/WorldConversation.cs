/*
 * Serves the first connection a game makes, where it learns who it is and where to go on. A logon
 * has the account store find or begin a player, and the answer carries a token together with the
 * addresses of the game server and the pages. Any other request is taken for a heartbeat and gets
 * its own player number back with the time. Nothing is remembered between requests.
 */
using System.Net;
using Google.Protobuf;
using Microsoft.Data.Sqlite;
using Pb;
using Protocol;
using Server.Accounts;

namespace Server.Connections;

/// <summary>Lets players in and sends them to the game server.</summary>
/// <param name="id">The server's own.</param>
/// <param name="game">Where the game server is for this caller.</param>
/// <param name="web">Where the pages are.</param>
sealed class WorldConversation(string id, AccountStore accounts, GameServerOptions options, Doorkeeper doorkeeper, IPAddress? address, IPEndPoint game, IPEndPoint web) : IConversation
{
    /// <summary>
    /// Answer casts all but the logon to a heartbeat, so a third entry here needs a case of its own
    /// there.
    /// </summary>
    static readonly Dictionary<int, Func<IMessage>> Known = new()
    {
        [(int)MSGID.CsWorldLogonReq] = static () => new WorldLogonReq(),
        [(int)MSGID.CsWorldHeartBeatReq] = static () => new WorldHeartBeatReq(),
    };

    public IReadOnlyDictionary<int, Func<IMessage>> Requests => Known;
    /// <summary>
    /// So the connection never extends its first patience, and heartbeats don't keep it open beyond
    /// that.
    /// </summary>
    public bool Trusted => false;   // there is nothing to stay for

    public async ValueTask<ReturnMsg?> Answer(ReturnMsg request) => request.MsgData is WorldLogonReq who ? await LogOn(who)
        : new((int)MSGID.ScWorldHeartBeatRsp, 0, new WorldHeartBeatRsp { Uid = ((WorldHeartBeatReq)request.MsgData!).Uid, Curtime = Now });

    public Task End() => Task.CompletedTask;

    int Now => (int)options.Clock.GetUtcNow().ToUnixTimeSeconds();

    async Task<ReturnMsg> LogOn(WorldLogonReq who)
    {
        try
        {
            // Passed as a function because asking uses up one of the address's new players for the
            // hour. It must be called only when a player is really about to begin.
            if (await accounts.Enter(who.DeviceUuid, who.AccountId, who.ClientToken, () => doorkeeper.LetsBegin(address)) is not { } entry) return Refuse(ErrorCode.NotLoggedOn);
            return new((int)MSGID.ScWorldLogonRsp, 0, new WorldLogonRsp
            {
                Uuid = (ulong)entry.Player,
                Token = entry.Token,
                GameUrl = game.ToString(),
                HttpUrl = web.ToString(),
                Curtime = Now,
                BindStatus = entry.Linked ? 1 : 0,
                DeviceUuid = entry.Device.ToString(),
                ServerId = id,
            });
        }
        catch (SqliteException e)
        {
            // No address is given, since the caller isn't to blame.
            doorkeeper.Complain($"A player could not be let in: {e.Message}");
            return Refuse(ErrorCode.NotSaved);
        }
    }

    static ReturnMsg Refuse(ErrorCode why) => new((int)MSGID.ScWorldLogonRsp, (int)why, null);
}
