/*
 * Checks the HTTP requests that ReportExport sends by playing the receiving server. The
 * constructor opens a TcpListener on loopback and points NetConfig at it, and Received then takes
 * one connection, answers it and turns the request into a line of text to compare. Reports are
 * read one by one in the order they were sent. Received blocks until a connection comes, so a
 * report that is never sent hangs the test instead of failing it.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Web;
using Tests.Framework;
using Xunit;

namespace Tests.Net;

public class ReportTests : ScriptTest
{
    readonly TcpListener host = new(IPAddress.Loopback, 0);

    public ReportTests()
    {
        // Port 0 lets the system choose a free port, and LocalEndpoint names the chosen one only
        // after Start.
        host.Start();
        NetConfig.Instance.ReportUrl_Outside = "http://" + host.LocalEndpoint;
    }

    /// <summary>The next report as its path and the names and values of its query.</summary>
    string Received()
    {
        using var peer = host.AcceptTcpClient();
        // The request line reads like "GET /path?query HTTP/1.1", so the second of its parts is
        // the address. This holds only while spaces within values are sent escaped.
        var address = new StreamReader(peer.GetStream(), Encoding.ASCII).ReadLine()!.Split(' ')[1];
        // An answer without a body that closes the connection makes the next report open a new
        // one, which the next accept waits for.
        peer.GetStream().Write("HTTP/1.1 204 No Content\r\nConnection: close\r\n\r\n"u8);
        var query = HttpUtility.ParseQueryString(address[(address.IndexOf('?') + 1)..]);
        return $"{address[..address.IndexOf('?')]} {string.Join(" ", query.AllKeys.Select(key => $"{key}={query[key]}"))}";
    }

    [Fact]
    public void A_report_arrives_as_it_was_sent()
    {
        ReportExport.Report("Start_Login", "a&b=c \"d\"");
        Assert.NotEqual(Device.UniqueId, Device.PublicId);   // which would open the garden
        Assert.Equal($"/uploadData uuid={Device.PublicId} key=Start_Login value=a&b=c \"d\"", Received());

        Connection.PlayerId = 12;
        ReportExport.Report("Level", new Dictionary<string, string> { ["a"] = "1", ["b"] = "say \"\\\n" });
        Assert.Equal("""/uploadData uuid=12 key=Level value={"a":"1", "b":"say \"\\\u000a"}""", Received());
        ReportExport.Report("Level", new Dictionary<string, object>
        {
            ["a"] = 1, ["b"] = new Dictionary<string, string> { ["c"] = "d" }, ["e"] = new Dictionary<string, object> { ["f"] = new List<string> { "g" } },
        });
        Assert.Equal("""/uploadData uuid=12 key=Level value={"a":1,"b":{"c":"d"},"e":{"f":["g"]}}""", Received());
        ReportExport.ReportDeviceInformation();
        Assert.StartsWith("""/uploadErrInfo uuid=12 key=DeviceInformation value={"deviceModel":""", Received());
    }

    [Fact]
    public void Scripts_report_texts_and_tables()
    {
        Start();
        Run("""ReportExport.Report("Name", "Ann", false)""");
        Assert.EndsWith("key=Name value=Ann", Received());
        Run("""ReportExport.Report("Name", nil, false)""");
        Assert.EndsWith("key=Name value=", Received());
        // The entry 5 has no name, only the index 1, and is left out of the expected text; the
        // number 3 arrives as a text.
        Run("""ReportExport.Report("Ids", { id = 3, 5 }, false)""");
        Assert.EndsWith("""key=Ids value={"id":"3"}""", Received());
    }

    [Fact]
    public void Only_players_of_the_publisher_are_counted_by_it()
    {
        ReportExport.ReportAFGoogle("login");
        var counted = new List<string>();
        ReportService.Publisher = counted.Add;
        ReportExport.ReportAFGoogle("reward");
        Assert.Equal(["reward"], counted);
    }

    public override void Dispose()
    {
        host.Stop();
        base.Dispose();
    }
}
