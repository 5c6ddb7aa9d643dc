using System.Diagnostics;
using Google.Protobuf;
using Protocol;
using Tests.Engine;
using Xunit;

namespace Tests.Net;

/// <summary>A test with a server of its own.</summary>
public abstract class NetTest : WorldTest
{
    protected readonly ScriptedServer Server = new();
    readonly List<string> broken = [];

    protected NetTest() => GameEventManager.Instance.RegisterEvent(GameEventDefine.ON_SESSION_ERROR, args =>
    {
        var told = (GameEventDefine.SessionErrorArg)args!;
        broken.Add($"{(SessionType)told.sessionType} {told.error}");
    });

    protected static NetworkTalker Talker => NetworkTalker.Instance;

    /// <summary>What the game was told of broken connections.</summary>
    protected string Broken => string.Join(", ", broken);

    protected Session Connect(SessionType type = SessionType.SESSION_GAME)
    {
        var before = Server.Connections;
        var session = NetworkService.Instance.Create(type, Server.Address);
        Until(() => Server.Connections > before);
        return session;
    }

    /// <summary>Lets frames pass, in which no time passes for the game, until the network has done its part.</summary>
    internal static void Until(Func<bool> condition)
    {
        for (var start = Stopwatch.GetTimestamp(); !condition(); Thread.Sleep(1))
        {
            Assert.True(Stopwatch.GetElapsedTime(start).TotalSeconds < 30, "The network has not done its part.");
            Step(seconds: 0);
        }
    }

    /// <summary>Notes the error codes of all messages with this number.</summary>
    protected static List<int> Listen<T>(MSGID id) where T : IMessage
    {
        var codes = new List<int>();
        Talker.ListenEvent<T>((int)id, (_, code) => codes.Add(code), kErrorCodeRoute.Route);
        return codes;
    }

    public override void Dispose()
    {
        World.Renew();   // closes the game's side first
        Server.Dispose();
        base.Dispose();
    }
}
