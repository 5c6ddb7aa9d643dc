using System.Net.NetworkInformation;

namespace Engine;

public enum Reach { None, Carrier, Local }

/// <summary>Tells whether the machine is connected to a network at all.</summary>
public static class Network
{
    static bool? connected;
    static Reach? given;

    static Network()
    {
        NetworkChange.NetworkAddressChanged += static (_, _) => connected = null;
        World.Renewed += static () => given = null;
    }

    /// <summary>Set it to play offline, or to play with a server on this machine while there is no other.</summary>
    public static Reach Reach
    {
        get => given ?? ((connected ??= NetworkInterface.GetIsNetworkAvailable()) ? Reach.Local : Reach.None);
        set => given = value;
    }
}
