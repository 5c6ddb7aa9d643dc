/*
 * Checks how ServerList reads a list of servers, chooses one for a version of the game and adds a
 * port to a host. Body builds the text of a list from short names and Read turns it into a list,
 * or null. Choose returns a table and leaves the chosen addresses in the shared NetConfig, where
 * the test looks for them.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using Tests.Engine;
using Xunit;

namespace Tests.Login;

public class ServerListTests : WorldTest
{
    /// <summary>
    /// The relaxed encoder writes an inner quote with a backslash, where the default one would
    /// write it as a Unicode escape.
    /// </summary>
    static readonly JsonSerializerOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    /// <summary>The list as its host sends it, from names such as "live a" and "review b 1.0.0".</summary>
    static string Body(string servers) => JsonSerializer.Serialize(JsonSerializer.Serialize(
        servers.Split(", ", StringSplitOptions.RemoveEmptyEntries).Select(static server => server.Split(' ')).Select(static server => new Dictionary<string, string>
        {
            ["Name"] = server[1], ["Version"] = server.ElementAtOrDefault(2) ?? "", ["Type"] = server[0] == "live" ? "1" : "2",
            ["Addr"] = $"{server[1]}:1|{server[1]}:2", ["GooglePlayUrl"] = "https://" + server[1], ["Time"] = "t" + server[1], ["State"] = "s" + server[1],
        }), Plain), Plain);

    /// <summary>
    /// The results can come from different entries. In the second case c is chosen but the time is
    /// that of the live a; in the third a is chosen but the store page is that of c, the last in
    /// the list.
    /// </summary>
    [Theory]
    [InlineData("live a, live b", "b", "tb", false)]
    [InlineData("review c 1.0.0, live a", "c", "ta", true)]
    [InlineData("live a, review c 0.9.0", "a", "ta", false)]
    [InlineData("", "", "", false)]
    public void The_player_goes_to_the_last_live_server_or_to_one_that_reviews_this_version(string servers, string chosen, string time, bool reviews)
    {
        var list = ServerList.Read(Body(servers))!;
        var table = list.Choose("1.0.0");
        Assert.Equal(chosen == "" ? ("", "") : (chosen + ":1", $"http://{chosen}:2"), (NetConfig.Instance.WorldUrl_Outside, NetConfig.Instance.ReportUrl_Outside));
        Assert.Equal((time, reviews), (table.Get<string>("server_time"), table.Get<bool>("server_arraigned")));
        Assert.Equal(servers == "" ? "" : "https://" + servers.Split(", ")[^1].Split(' ')[1], list.StorePage);
    }

    /// <summary>
    /// In fd00::7 the 7 is part of the address and not a port, so brackets are needed before 9900
    /// can follow.
    /// </summary>
    [Theory]
    [InlineData("192.168.0.7", "192.168.0.7:9900")]
    [InlineData("192.168.0.7:80", "192.168.0.7:80")]
    [InlineData("fd00::7", "[fd00::7]:9900")]
    [InlineData("[fd00::7]:80", "[fd00::7]:80")]
    [InlineData("school", "school:9900")]
    [InlineData("school:80", "school:80")]
    public void The_host_of_a_list_may_be_named_in_any_way(string host, string expected) => Assert.Equal(expected, ServerList.WithPort(host));

    /// <summary>
    /// A bare [] is refused because the array has to stand inside a JSON string, the form in which
    /// Body gives an empty list that is accepted.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("[]")]
    [InlineData("\"{}\"")]
    [InlineData("\"[1]\"")]
    [InlineData("\"[{\\\"Addr\\\":\\\"a:1\\\"}]\"")]
    [InlineData("<html>")]
    public void What_is_no_list_is_refused(string body) => Assert.Null(ServerList.Read(body));
}
