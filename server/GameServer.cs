using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;
using Server.Accounts;
using Server.Connections;
using Server.Features;
using Server.Players;
using Server.Web;

namespace Server;

/// <summary>
/// All servers of the game in one: the world server lets players in, the game server keeps their progress, and pages tell the
/// rest. Runs within the game or alone.
/// </summary>
public sealed class GameServer : IDisposable
{
    const int Buffered = 64 * 1024;
    static readonly TimeSpan LongestGoodbye = TimeSpan.FromSeconds(1);

    readonly CancellationTokenSource closing = new();
    readonly Database data;
    readonly KestrelServer listener;
    readonly AccountStore accounts;
    readonly Signpost signpost;
    readonly WebPages pages;
    readonly ListenOptions world, game, web;

    public IPEndPoint World => world.IPEndPoint!;
    public IPEndPoint Game => game.IPEndPoint!;

    /// <summary>The list of servers, random numbers and reports.</summary>
    public IPEndPoint Web => web.IPEndPoint!;

    GameServer(GameServerOptions options)
    {
        var file = Path.Combine(Directory.CreateDirectory(options.Folder).FullName, "players.db");
        if (options.StartsOver && !Database.IsWhole(file)) options.Log($"The players can't be read and begin anew; the old file is now {Database.SetAside(file)}.");
        data = new(file);
        var id = ServerId.Of(data, Path.Combine(options.Folder, "server.id"));
        var doorkeeper = new Doorkeeper(options);
        var players = new PlayerStore(data, new(options.Content), options.Clock);
        accounts = new AccountStore(data, players, trusting: options.Development);
        signpost = new Signpost(options.PublicAddress);
        pages = new WebPages(new(data), options, doorkeeper, signpost, () => World.Port);
        var routes = Route.Table(options.Development);

        var settings = new KestrelServerOptions { AddServerHeader = false };
        world = Listen(options.WorldPort, connection => new WorldConversation(id, accounts, options, doorkeeper, Doorkeeper.AddressOf(connection), Beside(connection, Game), Beside(connection, Web)));
        game = Listen(options.GamePort, connection => new GameConversation(players, accounts, routes, options, doorkeeper, Doorkeeper.AddressOf(connection)));
        web = Listen(options.WebPort, null);
        var sockets = new SocketTransportOptions { MaxReadBufferSize = Buffered, MaxWriteBufferSize = Buffered };
        listener = new(Options.Create(settings), new SocketTransportFactory(Options.Create(sockets), NullLoggerFactory.Instance), NullLoggerFactory.Instance);

        ListenOptions Listen(int port, Func<ConnectionContext, IConversation>? begin)
        {
            ListenOptions door = null!;
            if (options.Address.Equals(IPAddress.IPv6Any)) settings.ListenAnyIP(port, opened => door = opened);   // also where the system has only short addresses
            else settings.Listen(options.Address, port, opened => door = opened);
            door.Use(doorkeeper.Guard);
            if (begin is not null) door.Run(connection => new FrameConnection(connection, begin(connection), options, doorkeeper).Run(closing.Token));
            return door;
        }
    }

    /// <summary>Starts beside whatever the caller does, and is done when all ports are open.</summary>
    public static Task<GameServer> Start(GameServerOptions options) => Task.Run(async () =>
    {
        var server = new GameServer(options);
        try
        {
            await server.listener.StartAsync(server.pages, default);
            return server;
        }
        catch
        {
            server.Dispose();
            throw;
        }
    });

    /// <summary>Opens an account or gives a new secret for a known one. For whoever runs the server: nobody can ask for it from outside.</summary>
    public Task<(string Account, string Secret)> IssueAccount(string account) => account == "" ? accounts.Open() : accounts.Renew(account);

    /// <summary>Ends all conversations, and returns when everything is on the disk.</summary>
    public void Dispose()
    {
        closing.Cancel();
        using (var patience = new CancellationTokenSource(LongestGoodbye)) Task.Run(() => listener.StopAsync(patience.Token)).Wait();
        listener.Dispose();
        data.Dispose();
    }

    /// <summary>Where the caller reaches another port.</summary>
    IPEndPoint Beside(ConnectionContext connection, IPEndPoint other) =>
        new(signpost.For(((IPEndPoint)connection.LocalEndPoint!).Address, ((IPEndPoint)connection.RemoteEndPoint!).Address), other.Port);
}
