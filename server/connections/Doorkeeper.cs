using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Server.Connections;

/// <summary>Sees to it that no address holds all connections, brings players without end, or fills the log.</summary>
sealed class Doorkeeper(GameServerOptions options)
{
    readonly Allowance connections = new(options.MostConnectionsOfOne), newcomers = new(options.MostNewPlayersOfOne, TimeSpan.FromHours(1));
    readonly Allowance complaints = new(most: 1, TimeSpan.FromMinutes(1));

    public static IPAddress? AddressOf(ConnectionContext connection) => (connection.RemoteEndPoint as IPEndPoint)?.Address;

    /// <summary>Serves connections as long as their address has few enough of them.</summary>
    public ConnectionDelegate Guard(ConnectionDelegate serve) => async connection =>
    {
        var address = AddressOf(connection);
        if (!connections.Take(address))
        {
            Complain($"{address} has too many connections.", address);
            connection.Abort();
            return;
        }
        try { await serve(connection); }
        finally { connections.GiveBack(address); }
    };

    /// <summary>Whether one more player may begin there.</summary>
    public bool LetsBegin(IPAddress? address) => newcomers.Take(address);

    /// <summary>Tells whoever runs the server what went wrong. What an address does is told once a minute, whatever it does.</summary>
    /// <param name="address">Whose fault it is; none where it is the server's own.</param>
    public void Complain(string what, IPAddress? address = null)
    {
        if (complaints.Take(address)) options.Log(what);
    }
}
