using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Server.Connections;

/// <summary>What each address may do so many times, so that none takes the server from all others.</summary>
/// <param name="period">After it everybody begins anew; none where what was taken is given back.</param>
sealed class Allowance(int most, TimeSpan? period = null)
{
    readonly Dictionary<IPAddress, int> taken = [];
    readonly TimeProvider clock = TimeProvider.System;   // the players' may jump
    long began;

    /// <summary>False when the address has had all that it may.</summary>
    public bool Take(IPAddress? address)
    {
        lock (taken)
        {
            if (clock.GetElapsedTime(began) > period)
            {
                taken.Clear();
                began = clock.GetTimestamp();
            }
            ref var count = ref CollectionsMarshal.GetValueRefOrAddDefault(taken, Household(address), out _);
            if (count == most) return false;
            count++;
            return true;
        }
    }

    public void GiveBack(IPAddress? address)
    {
        var household = Household(address);
        lock (taken)
            if (--taken[household] == 0) taken.Remove(household);
    }

    /// <summary>Who has one of the long addresses has billions of them: the first half tells whose they are.</summary>
    static IPAddress Household(IPAddress? address)
    {
        if (address is null) return IPAddress.None;
        if (address.AddressFamily != AddressFamily.InterNetworkV6) return address;
        var bytes = address.GetAddressBytes();
        bytes.AsSpan(8).Clear();
        return new(bytes);
    }
}
