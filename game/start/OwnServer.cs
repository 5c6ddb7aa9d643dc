using Core;
using Engine.Content;
using Server;

/// <summary>The game's own server, for players who use no other. It runs beside the game, reachable from this computer only.</summary>
public sealed class OwnServer : Singleton<OwnServer>
{
    Task<GameServer?> starting = null!;

    /// <summary>Set it to false to play without a server, as tests do whose frames pass faster than time.</summary>
    public static bool IsWanted { get; set; } = true;

    /// <summary>Starts it, unless a setting names another server.</summary>
    public static void Begin()
    {
        if (IsWanted && KnownServers.Address == "") _ = Instance;
    }

    protected override void OnInit()
    {
        var options = new GameServerOptions
        {
            Folder = Folders.Persistent + "/server",
            StartsOver = true,
            Content = Assets.Folder,
            Development = GameConfig.Instance.IsDevelopment,
            Clock = TimeUtil.DeviceClock,
            Log = static line => Log.Warning("[OwnServer]" + line),
        };
        starting = Task.Run(() => Start(options));   // nothing of it waits for a frame
        LoginModule.OwnServer = starting.ContinueWith(static server => server.Result?.Web.ToString() ?? "", TaskScheduler.Default);
        LocalActivity.Issuer = async account => await starting is { } server ? await server.IssueAccount(account) : throw new IOException("The server does not run.");
    }

    /// <summary>The game can be played without it, and tells the server later.</summary>
    static async Task<GameServer?> Start(GameServerOptions options)
    {
        try
        {
            return await GameServer.Start(options);
        }
        catch (Exception failure)
        {
            Log.Error($"The game's own server can't run in {options.Folder}: {failure.GetBaseException().Message}");
            return null;
        }
    }

    protected override void OnRelease() => starting.Result?.Dispose();
}
