/*
 * Lets logins fail in many ways and checks the popup that the player gets. The constructor starts
 * the scripts with a FireEvent that notes popups and the end of the loading screen, and points the
 * game at a ScriptedServer, which says only what a test tells it to. It plays the world server and
 * the game server at once, and a hand-moved clock decides about timeouts. After each failure no
 * session may be left and nothing more may be heard.
 */
using Pb;
using Protocol;
using Tests.Framework;
using Tests.Net;
using Xunit;

namespace Tests.Login;

/// <summary>What the player hears when a login fails. Nothing of it stays behind.</summary>
public class LoginErrorTests : ScriptTest
{
    /// <summary>
    /// Stands after Recorder in the script, so this FireEvent is the one that counts. A popup is
    /// noted as its message and the event that its confirm button sends; the expected texts end
    /// with a space where that event is empty.
    /// </summary>
    const string Popups = """

        function Application_Update() end
        function FireEvent(name, what)
            if name == "ShowConfirm" then Note(what.messageEnum, what.confirm.sendEvent) elseif name == "OnHideLoginLoading" then Note(name) end
        end
        """;

    readonly ScriptedServer server = new();
    readonly HandClock clock = HandClock.At(1_700_000_000);

    public LoginErrorTests()
    {
        TimeUtil.DeviceClock = clock;
        Start(Recorder + Popups);
        Heard();
        NetConfig.Instance.WorldUrl_Outside = server.Address.ToString();
    }

    /// <summary>Lets the server hear the game's logon of that kind, and answer it.</summary>
    void Answer(int request, int code, Google.Protobuf.IMessage? answer = null)
    {
        // Takes messages off the queue until the wanted one comes, and drops those before it. The
        // answer's number is the request's plus one: 30001 is answered with 30002.
        ReturnMsg? heard = null;
        NetTest.Until(() => server.Heard.TryDequeue(out heard) && heard.MsgId == request);
        server.Say(request + 1, answer, code);
    }

    /// <summary>
    /// Names this same server as the game server, so the game opens its second connection here too.
    /// </summary>
    void LetIntoWorld() => Answer(30001, 0, new WorldLogonRsp { Uuid = 7, Token = "t", GameUrl = server.Address.ToString() });

    [Theory]
    [InlineData("refused by the world server", "Error_On_Login_Server Error_On_Login_Server")]
    [InlineData("refused for a full disk", "Error_On_Login_Server_Full Error_On_Login_Server")]
    [InlineData("sent to no address", "Error_On_Connect_Server ")]
    [InlineData("refused by the game server", "Error_On_Login_Server Error_On_Login_Server")]
    [InlineData("too old", "Error_On_Login_Server_Version_Invalid PullDownLoadAddress")]
    [InlineData("not answered", "Error_On_Login_Server_Timeout ")]
    [InlineData("cut off", "Error_On_Connect_Server ")]
    [InlineData("refused with a new token, too", "Error_On_Login_Server Error_On_Login_Server")]
    public void The_player_hears_why_a_login_fails(string how, string expected)
    {
        LoginModule.Instance.ConnectToServer();
        switch (how)
        {
            case "refused by the world server": Answer(30001, 5); break;
            case "refused for a full disk": Answer(30001, 4); break;
            // The world server agrees, but "nowhere" is no address that the game could connect to.
            case "sent to no address": Answer(30001, 0, new WorldLogonRsp { GameUrl = "nowhere" }); break;
            case "not answered":
                // After two seconds of silence nothing is heard yet; the third brings the timeout.
                clock.Now = clock.Now.AddSeconds(2);
                Step(5, 0);
                Assert.Equal("", Heard());
                clock.Now = clock.Now.AddSeconds(1);
                break;
            case "cut off":
                LetIntoWorld();
                // The second connection is the one to the game server. Waiting for it makes sure
                // that the line is cut after the world logon, not during it.
                NetTest.Until(() => server.Connections == 2);
                server.HangUp();
                break;
            case "refused with a new token, too":
                // After the first 40003 the game goes back to the world server for another token,
                // which is why LetIntoWorld is heard twice. The second refusal ends the login.
                for (var i = 0; i < 2; i++)
                {
                    LetIntoWorld();
                    Answer(40001, 40003);
                }
                break;
            default:
                LetIntoWorld();
                Answer(40001, how == "too old" ? 40019 : 5);
                break;
        }
        var heard = "";
        NetTest.Until(() => (heard += Heard()) != "");
        Assert.Equal("OnHideLoginLoading; " + expected, heard);
        // Yields whichever session exists, so it is null only if both are gone.
        Assert.Null(NetworkService.Instance.GetSession(SessionType.SESSION_WORLD) ?? NetworkService.Instance.GetSession(SessionType.SESSION_GAME));
        // Long past the timeout, neither a late popup nor another try may be heard.
        clock.Now = clock.Now.AddSeconds(30);
        Step(600);
        Assert.Equal("", Heard());
    }

    [Theory]
    [InlineData("no address at all")]
    [InlineData("127.0.0.1")]
    [InlineData("")]
    public void A_server_without_an_address_is_told_at_once(string address)
    {
        NetConfig.Instance.WorldUrl_Outside = address;
        LoginModule.Instance.ConnectToServer();
        Assert.Equal("OnHideLoginLoading; Error_On_Connect_Server ", Heard());
    }

    public override void Dispose()
    {
        // The game lets go of its connections before the server goes away.
        World.Renew();
        server.Dispose();
        base.Dispose();
    }
}
