using System.Net;

namespace Server;

/// <summary>Where a server listens, what it keeps, and what it puts up with.</summary>
public sealed class GameServerOptions
{
    /// <summary>Where the players' progress is kept; made if it isn't there.</summary>
    public required string Folder { get; init; }

    /// <summary>
    /// Sets a damaged file of players aside and begins an empty one, where the games have all progress themselves. Otherwise the
    /// server doesn't start, so that somebody brings a copy back.
    /// </summary>
    public bool StartsOver { get; init; }

    /// <summary>The game's built content. Without it rewards can't be followed.</summary>
    public string? Content { get; init; }

    /// <summary>Only this computer can reach the server unless told otherwise.</summary>
    public IPAddress Address { get; init; } = IPAddress.Loopback;

    /// <summary>The address of a router that hands on what comes for the server, if players are beyond it.</summary>
    public IPAddress? PublicAddress { get; init; }

    /// <summary>Ports; with 0 the system chooses a free one.</summary>
    public int WorldPort { get; init; }
    public int GamePort { get; init; }
    public int WebPort { get; init; }

    /// <summary>What the server list tells of this server.</summary>
    public string Name { get; init; } = "Tansy";
    public string StorePage { get; init; } = "";

    /// <summary>Games older than this are asked to update.</summary>
    public Version? OldestGame { get; init; }

    /// <summary>Obeys the commands of developers, which give players whatever they ask for.</summary>
    public bool Development { get; init; }

    /// <summary>How many connections there may be at a time. A game takes about three.</summary>
    public int MostConnections { get; init; } = 10_000;

    /// <summary>How many connections an address may have at a time, and how many new players may begin there in an hour. Whole schools share one.</summary>
    public int MostConnectionsOfOne { get; init; } = 500;
    public int MostNewPlayersOfOne { get; init; } = 500;

    /// <summary>How long a connection may be silent. A game that stands still sends nothing.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromMinutes(5);

    /// <summary>How long a connection may take to say who plays.</summary>
    public TimeSpan PatienceWithStrangers { get; init; } = TimeSpan.FromSeconds(15);

    public TimeProvider Clock { get; init; } = TimeProvider.System;

    /// <summary>Told in words what went wrong. Secrets never stand there.</summary>
    public Action<string> Log { get; init; } = static _ => { };
}
