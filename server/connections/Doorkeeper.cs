using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Server.Connections;

/// <summary>Sees to it that no address holds all connections, brings players without end, or fills the log.</summary>
sealed class Doorkeeper(GameServerOptions options)
{
    readonly Allowance connections = new(options.MostConnections), connectionsOfOne = new(options.MostConnectionsOfOne);
    readonly Allowance newcomers = new(options.MostNewPlayersOfOne, TimeSpan.FromHours(1));
    readonly Allowance complaints = new(most: 1, TimeSpan.FromMinutes(1)), complaintsOfCrowds = new(most: 1, TimeSpan.FromMinutes(1));

    public static IPAddress? AddressOf(ConnectionContext connection) => connection.RemoteEndPoint is IPEndPoint caller ? Signpost.Plain(caller.Address) : null;

    /// <summary>Serves connections as long as there are few enough of them, at their address and all together.</summary>
    public ConnectionDelegate Guard(ConnectionDelegate serve) => async connection =>
    {
        var address = AddressOf(connection);
        if (!LetsIn(address))
        {
            connection.Abort();
            return;
        }
        try { await serve(connection); }
        finally
        {
            connections.GiveBack(null);
            connectionsOfOne.GiveBack(address);
        }
    };

    bool LetsIn(IPAddress? address)
    {
        if (!connectionsOfOne.Take(address))
        {
            Complain($"{address} has {options.MostConnectionsOfOne} connections and gets no more; --most-of-one allows more.", address);
            return false;
        }
        if (connections.Take(null)) return true;
        connectionsOfOne.GiveBack(address);
        if (complaintsOfCrowds.Take(null)) options.Log($"There are {options.MostConnections} connections, and nobody else gets in; --most allows more.");
        return false;
    }

    /// <summary>Whether one more player may begin there.</summary>
    public bool LetsBegin(IPAddress? address)
    {
        if (newcomers.Take(address)) return true;
        Complain($"{options.MostNewPlayersOfOne} players have begun at {address} within an hour, and no more may; --new-of-one allows more.", address);
        return false;
    }

    /// <summary>Tells whoever runs the server what went wrong. What an address does is told once a minute, whatever it does.</summary>
    /// <param name="address">Whose fault it is; none where it is the server's own.</param>
    public void Complain(string what, IPAddress? address = null)
    {
        if (complaints.Take(address)) options.Log(what);
    }
}
