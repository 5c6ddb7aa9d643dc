/*
 * Checks when the title says that a server can't be reached: for a server that the settings name
 * the words appear and go away once it answers, while for the game's own server nothing is said.
 * Both tests start the whole game through LoginTest, let frames pass with Until and Pass, and read
 * the words off the screen.
 */
using Core;
using Server;
using Xunit;

namespace Tests.Login;

public class CutOffTests : LoginTest
{
    const string Told = "Your server can't be reached, but you can play.";

    [Fact]
    public void The_title_tells_that_a_named_server_is_away_until_it_is_back()
    {
        var folder = Directory.CreateTempSubdirectory("tansy-away-").FullName;
        var settings = Platform.Instance.GetPath("config/__temp.xml");
        int port;
        // Port 0 lets the system choose a free port. The server is closed again at once, so the
        // settings name an address at which nobody listens until the second Start takes the same
        // port.
        using (var server = Start(0)) port = server.Web.Port;
        Directory.CreateDirectory(Path.GetDirectoryName(settings)!);
        File.WriteAllText(settings, $"<Settings><ServerList_Outside value=\"127.0.0.1:{port}\"/></Settings>");
        try
        {
            // The running program ends first, so that the one begun next starts with the settings
            // just written.
            End();
            Begin();
            Until("the player is told", static () => Person.Reads().Contains(Told));
            using var server = Start(port);
            Until("the player is in", static () => LoginModule.Instance.IsPlaying);
            // Gives the title time to take the words away after the login.
            Pass(0.5f);
            Assert.DoesNotContain(Told, Person.Reads());
            End();
        }
        finally
        {
            File.Delete(settings);   // other tests have servers of their own
            Directory.Delete(folder, recursive: true);
        }

        GameServer Start(int web) => GameServer.Start(new() { Folder = folder, WebPort = web }).Result;
    }

    [Fact]
    public void Nobody_hears_of_the_games_own_server()
    {
        OwnServer.IsWanted = false;   // as if it could not run
        Begin();
        Until("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
        Pass(1);
        // Makes sure that the server list has been dealt with; otherwise the missing words might
        // merely be late.
        Assert.Contains("GetServerListResult", string.Join(' ', Heard()));
        Assert.DoesNotContain(Told, Person.Reads());
    }
}
