/*
 * Checks which address the game server names to a player who logs on. The first test asks Signpost
 * alone, with the address that was reached, the caller's and an optional outer one. The second
 * goes the player's whole way on a real server: list of servers, world server, then the address of
 * the game server in the answer.
 */
using System.Net;
using System.Net.NetworkInformation;
using Pb;
using Protocol;
using Server;
using Server.Connections;
using Xunit;

namespace Tests.Servers;

/// <summary>Players find the game server behind the first address that they know.</summary>
public class SignpostTests : ServerTest
{
    /// <summary>
    /// The outer address is expected only where a short-address caller is in another network than
    /// the address reached. Short addresses in long form come out short.
    /// </summary>
    [Theory]
    [InlineData("192.168.0.7", "192.168.0.9", null, "192.168.0.7")]
    [InlineData("::ffff:192.168.0.7", "::ffff:192.168.0.9", null, "192.168.0.7")]
    [InlineData("::ffff:192.168.0.7", "::ffff:198.51.100.1", "203.0.113.1", "203.0.113.1")]   // through the router
    [InlineData("192.168.0.7", "192.168.0.9", "203.0.113.1", "192.168.0.7")]                   // within the house: many routers let nobody out and in again
    [InlineData("172.17.0.2", "192.168.0.9", "192.168.0.7", "192.168.0.7")]                    // a computer within a computer
    [InlineData("2001:db8::7", "2001:db8:1::9", "203.0.113.1", "2001:db8::7")]                 // no router changes long addresses
    public void Everybody_is_sent_to_the_address_that_they_can_reach(string reached, string caller, string? outer, string expected) =>
        Assert.Equal(expected, new Signpost(outer is null ? null : IPAddress.Parse(outer)).For(IPAddress.Parse(reached), IPAddress.Parse(caller)).ToString());

    [Fact]
    public async Task A_server_at_all_addresses_lets_players_in_at_short_and_long_ones()
    {
        // Runs beside the server of the base class, in a subfolder, and is disposed before that
        // folder is deleted.
        using var open = await GameServer.Start(new() { Folder = Path.Combine(Folder, "open"), Address = IPAddress.IPv6Any });
        using var client = new HttpClient();
        var own = NetworkInterface.GetAllNetworkInterfaces().SelectMany(static card => card.GetIPProperties().UnicastAddresses).Select(static address => address.Address);
        foreach (var address in own.Where(IPAddress.IsLoopback))   // some systems have no long one
        {
            var list = global::ServerList.Read(await client.GetStringAsync($"http://{new IPEndPoint(address, open.Web.Port)}/GetServerList"))!;
            // Lua tables count from 1, so this is the first server listed.
            using var world = new Caller(IPEndPoint.Parse(list.ToTable().Get<Lua.LuaTable>(1)!.Get<string>("WorldUrl_Intra")!));
            var entry = world.Ask<WorldLogonRsp>(MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = "device" });
            Assert.Equal(new IPEndPoint(address, open.Game.Port), IPEndPoint.Parse(entry.GameUrl));
        }
    }
}
