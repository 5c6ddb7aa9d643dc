/*
 * Gives each derived test a running server over a fresh temporary folder, with callers that speak
 * to it. The constructor starts the server; tests write tables, then log on through Play, which
 * fetches a token from the world server by Enter and hands it to the game server. Folder and Now
 * outlive a Restart, so whatever the server stored is there again afterwards. Dispose ends the
 * callers, the server and the folder in that order.
 */
using Pb;
using Protocol;
using Server;
using Wire;

namespace Tests.Servers;

/// <summary>A server with an empty folder and a clock that tests can turn.</summary>
public abstract class ServerTest : IDisposable
{
    protected readonly string Folder = Directory.CreateTempSubdirectory("tansy-server-").FullName;
    protected readonly Clock Now = new();
    readonly List<IDisposable> callers = [];

    private protected GameServer Server { get; private set; }

    protected ServerTest() => Server = Start();

    protected void Restart()
    {
        Server.Dispose();
        Server = Start();
    }

    /// <summary>
    /// The server gets the Now object itself, so a test that sets its Time turns the clock of a
    /// running server.
    /// </summary>
    GameServer Start() => GameServer.Start(new() { Folder = Folder, Content = Path.Combine(Folder, "content"), Clock = Now }).Result;

    /// <summary>A connection to the game server on which nobody has said who they are.</summary>
    private protected Caller Stranger()
    {
        var caller = new Caller(Server.Game);
        callers.Add(caller);
        return caller;
    }

    private protected WorldLogonRsp Enter(string device = "device", string account = "", string secret = "")
    {
        using var world = new Caller(Server.World);
        return world.Ask<WorldLogonRsp>(MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = device, AccountId = account, ClientToken = secret, GameId = 1 });
    }

    private protected Caller Play(out GameLogonRsp welcome, string device = "device", string? token = null)
    {
        var caller = Stranger();
        welcome = caller.Ask<GameLogonRsp>(MSGID.CsGameLogonReq, new GameLogonReq { Token = token ?? Enter(device).Token, Version = "1.0" });
        return caller;
    }

    private protected Caller Play(string device = "device") => Play(out _, device);

    /// <summary>Builds a table as the content build does. Before the first player asks, since tables are read once.</summary>
    protected void Write<TRow>(params TRow[] rows) where TRow : class
    {
        // The table's type is found by name beside the row's: rows of TableStore need a
        // TableStore_Tbl, and land in content/tables/TableStore.bytes.
        var table = typeof(TRow).Assembly.GetType($"{typeof(TRow).FullName}_Tbl")!;
        dynamic built = Activator.CreateInstance(table)!;
        foreach (var row in rows) built.items.Add((dynamic)row);
        var folder = Directory.CreateDirectory(Path.Combine(Folder, "content", "tables")).FullName;
        File.WriteAllBytes(Path.Combine(folder, $"{typeof(TRow).Name}.bytes"), Codec.Encode((object)built));
    }

    protected string Web(string page)
    {
        using var client = new HttpClient();
        return client.GetStringAsync($"http://{Server.Web}/{page}").Result;
    }

    public void Dispose()
    {
        // Also ends callers from before a Restart, as the list is never emptied.
        foreach (var caller in callers) caller.Dispose();
        Server.Dispose();
        Directory.Delete(Folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    protected sealed class Clock : TimeProvider
    {
        public DateTimeOffset Time { get; set; } = new(2026, 5, 1, 12, 0, 0, TimeSpan.Zero);

        public int Seconds => (int)Time.ToUnixTimeSeconds();
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
        public override DateTimeOffset GetUtcNow() => Time;
    }
}
