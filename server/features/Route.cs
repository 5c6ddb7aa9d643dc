using Google.Protobuf;
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>A request that players make, and what becomes of it.</summary>
sealed class Route
{
    public required MSGID Request { get; init; }
    public required MSGID Answer { get; init; }
    public required Func<Turn, IMessage, IMessage> Serve { get; init; }

    /// <summary>The request changes nothing, so it need not wait until others are kept.</summary>
    public bool OnlyLooks { get; init; }

    /// <summary>All routes by their request: each feature lists its own as Routes. Developers' commands only where they are allowed.</summary>
    public static Dictionary<int, Route> Table(bool development) =>
        typeof(Route).Assembly.GetTypes().Where(feature => development || feature != typeof(Commands))
            .SelectMany(static feature => feature.GetField("Routes")?.GetValue(null) as Route[] ?? []).ToDictionary(static route => (int)route.Request);

    /// <summary>The player asks what is kept, which changes nothing.</summary>
    public static Route Pull(MSGID request, Func<Turn, IMessage> answer) => Look<IMessage>(request, (turn, _) => answer(turn));

    /// <summary>The same where it matters what exactly they ask.</summary>
    public static Route Look<TRequest>(MSGID request, Func<Turn, TRequest, IMessage> answer) where TRequest : IMessage =>
        new() { Request = request, Answer = request + 1, Serve = (turn, asked) => answer(turn, (TRequest)asked), OnlyLooks = true };

    /// <summary>The player asks for something to be done.</summary>
    public static Route Act<TRequest>(MSGID request, Func<Turn, TRequest, IMessage> act) where TRequest : IMessage => new()
    {
        Request = request,
        Answer = request + 1,
        Serve = (turn, asked) =>
        {
            turn.Changed = true;
            return act(turn, (TRequest)asked);
        },
    };

    /// <summary>
    /// The player tells what they have done, perhaps long ago and perhaps not for the first time. It counts once: requests are
    /// numbered, and what isn't newer than the last one has been dealt with.
    /// </summary>
    public static Route Told<TRequest>(MSGID request, Action<Turn, TRequest>? apply = null) where TRequest : IOfflineRequest => new()
    {
        Request = request,
        Answer = MSGID.ScGameOfflineCommRsp,
        Serve = (turn, told) =>
        {
            var header = ((TRequest)told).BaseInfo ?? throw new InvalidDataException("An offline request came without its header.");
            if (header.Syncid > turn.Player.SyncId)
            {
                (turn.Changed, turn.When, turn.Player.SyncId) = (true, (int)header.SvrOccurTime, header.Syncid);
                turn.Player.ToldAt = header.SvrOccurTime;
                Wallets.TakeOver(turn, header);
                apply?.Invoke(turn, (TRequest)told);
            }
            return new GameOfflineCommRsp { Syncid = header.Syncid, Cmd = (int)request };
        },
    };
}
