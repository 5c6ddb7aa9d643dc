using System.Net;
using System.Net.NetworkInformation;

namespace Server.Connections;

/// <summary>Tells players at which address they reach the other ports: mostly the one at which they have reached the first.</summary>
/// <param name="outer">The address of a router that hands on what comes for the server; none where players reach the server itself.</param>
public sealed class Signpost(IPAddress? outer)
{
    static readonly IPNetwork[] Inner =
    [
        .. new[]
        {
            "10.0.0.0/8", "100.64.0.0/10", "127.0.0.0/8", "169.254.0.0/16", "172.16.0.0/12", "192.168.0.0/16",
            "::1/128", "fc00::/7", "fe80::/10",
        }.Select(static network => IPNetwork.Parse(network)),
    ];

    /// <param name="reached">The server's address, as the connection tells it.</param>
    /// <param name="caller">Who comes from the same side of the router as its address has come through it.</param>
    public IPAddress For(IPAddress reached, IPAddress caller)
    {
        reached = Plain(reached);
        if (outer is not null && IsInner(reached) && IsInner(Plain(caller)) == IsInner(outer)) return outer;
        return reached.IsIPv6LinkLocal ? Neighbour(reached) : reached;
    }

    static bool IsInner(IPAddress address) => Inner.Any(network => network.Contains(address));

    /// <summary>A server that listens at all addresses sees the short ones as long ones.</summary>
    internal static IPAddress Plain(IPAddress address) => address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address;

    /// <summary>Names of computers often lead to an address that counts only with the caller's own number for the network: another one there serves everybody.</summary>
    static IPAddress Neighbour(IPAddress local) =>
        NetworkInterface.GetAllNetworkInterfaces().Select(static card => card.GetIPProperties().UnicastAddresses.Select(static own => own.Address).ToList())
            .FirstOrDefault(own => own.Contains(local))?.Where(static own => !own.IsIPv6LinkLocal).MinBy(static own => own.AddressFamily) ?? local;
}
