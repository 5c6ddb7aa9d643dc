/*
 * Tests how NetworkTalker hands messages to listeners and waiting calls, without any socket:
 * Receive passes a ready ReturnMsg straight to OnNetRecv. What the handlers and calls get is
 * collected in heard and fetched by Noted, while the Lua recorder notes what the player would be
 * shown, fetched by Heard. Both sides are compared after each step. The last tests check how
 * reach, mode and server address decide whether the player is connected, and which address is
 * used.
 */
using Pb;
using Protocol;
using Tests.Framework;
using Xunit;

namespace Tests.Net;

public class TalkerTests : ScriptTest
{
    const int Bag = (int)MSGID.ScGameGetBagItemInfoRsp, Request = (int)MSGID.CsGameGetBagItemInfoReq;
    const string NoConnection = "OnOpenUILabelTips NoNetworkConnection_Tips";

    /// <summary>Notes alerts as their priority, title and code, and can close them.</summary>
    const string Alerts = Recorder + """

        function FireEvent(name, what)
            if name == "ShowConfirm" then last = what Note(what.priority, what.titleEnum, what.messageErrorCode) else Note(name, what) end
        end
        function Close() GameEventManagerExport.SendEvent(last.sendEvent, last.sendEventData) end
        """;

    readonly List<string> heard = [];

    static NetworkTalker Talker => NetworkTalker.Instance;

    static void Receive(int code = 0) => Talker.OnNetRecv(new ReturnMsg(Bag, code, new GameGetBagItemInfoRsp()));

    /// <summary>
    /// The overload is chosen by the call: listening with a route takes this one with the code,
    /// listening without a route takes the one below.
    /// </summary>
    void OnBag(GameGetBagItemInfoRsp message, int code) => heard.Add("handler " + code);

    void OnBag(GameGetBagItemInfoRsp message) => heard.Add("handler");

    string Noted()
    {
        // Emptied with each reading, so an assertion sees only what came since the last one.
        var all = string.Join(", ", heard);
        heard.Clear();
        return all;
    }

    /// <summary>
    /// The columns after the route are what the handler hears at once, the alert shown, and what
    /// the handler hears once the alert is closed. With AlertAndRoute the handler has to wait for
    /// the player.
    /// </summary>
    [Theory]
    [InlineData(kErrorCodeRoute.Alert, "", "96 ErrorCode_Title 5", "")]
    [InlineData(kErrorCodeRoute.Route, "handler 5", "", "")]
    [InlineData(kErrorCodeRoute.AlertAndRoute, "", "96 ErrorCode_Title 5", "handler 5")]
    public void An_error_code_goes_where_the_listener_wants_it(kErrorCodeRoute route, string atOnce, string alert, string whenClosed)
    {
        Start(Alerts);
        Talker.ListenEvent<GameGetBagItemInfoRsp>(Bag, OnBag, route);
        // Throws away what the start of the scripts has noted.
        Heard();

        // Code 0 is no error and reaches the handler at once on each of the routes.
        Receive();
        Assert.Equal(("handler 0", ""), (Noted(), Heard()));
        Receive(5);
        Assert.Equal((atOnce, alert), (Noted(), Heard()));
        if (alert != "") Run("Close()");
        Assert.Equal(whenClosed, Noted());
    }

    [Fact]
    public void Who_has_stopped_listening_hears_nothing()
    {
        Talker.ListenEvent<GameGetBagItemInfoRsp>(Bag, OnBag);
        Talker.ListenEvent<GameGetBagItemInfoRsp>(Bag, OnBag, kErrorCodeRoute.Route);
        Receive();
        Assert.Equal("handler, handler 0", Noted());
        // Takes off only the listener without a route; the same name with a route stays
        // registered.
        Talker.UnListenEvent<GameGetBagItemInfoRsp>(Bag, OnBag);
        Receive();
        Assert.Equal("handler 0", Noted());
        Assert.Empty(Errors);
        // The route differs from the one used for listening. That is logged as an error, but the
        // listener is removed all the same, as the empty notes below show.
        Talker.UnListenEvent<GameGetBagItemInfoRsp>(Bag, OnBag, kErrorCodeRoute.Alert);
        Assert.Contains("类型和route不匹配", Errors.Single());
        Receive();
        Assert.Equal("", Noted());
    }

    [Fact]
    public void Listeners_may_come_and_go_while_a_message_is_told()
    {
        // Once removes itself and adds another listener while the message is being told. The next
        // listener must not be skipped, and the new one hears only the following message, where it
        // comes last.
        Talker.ListenEvent<GameGetBagItemInfoRsp>(Bag, Once, kErrorCodeRoute.Route);
        Talker.ListenEvent<GameGetBagItemInfoRsp>(Bag, OnBag, kErrorCodeRoute.Route);
        Receive();
        Assert.Equal("once, handler 0", Noted());
        Receive();
        Assert.Equal("handler 0, handler", Noted());

        void Once(GameGetBagItemInfoRsp message, int code)
        {
            heard.Add("once");
            Talker.UnListenEvent<GameGetBagItemInfoRsp>(Bag, Once, kErrorCodeRoute.Route);
            Talker.ListenEvent<GameGetBagItemInfoRsp>(Bag, OnBag);
        }
    }

    [Fact]
    public void Each_answer_ends_one_call_in_the_order_in_which_they_asked()
    {
        Network.Reach = Reach.Local;
        Talker.ListenEvent<GameGetBagItemInfoRsp>(Bag, OnBag, kErrorCodeRoute.Route);
        // When answered, this one asks again and so lines up behind "second": the codes 3, 4 and 5
        // go to first, second and again. The plain listener hears each answer before the call
        // does.
        Ask("first", again: true);
        Ask("second");
        Receive(3);
        Assert.Equal("handler 3, first 3", Noted());
        Receive(4);
        Receive(5);
        Assert.Equal("handler 4, second 4, handler 5, again 5", Noted());

        // Returns to the caller at the await. The rest runs within Receive, which is why Noted can
        // be read straight after it.
        async void Ask(string name, bool again = false)
        {
            var answer = await Talker.SendRpc(Request, new GameGetBagItemInfoReq(), Bag);
            heard.Add($"{name} {answer.ErrorCode}");
            if (again) Ask("again");
        }
    }

    [Fact]
    public void A_call_without_an_answer_fails_after_three_seconds()
    {
        Start(Recorder + "function Application_Update() end");
        Network.Reach = Reach.Local;
        Time.Scale = 0;   // players wait in real time
        var call = Talker.SendRpc(Request, new GameGetBagItemInfoReq(), Bag);
        Heard();
        // Three frames of one second do not end the call yet; the frames after them do.
        Step(3, seconds: 1);
        Assert.False(call.IsCompleted);
        Step(2);
        // A task wraps its failure in an AggregateException, so the timeout is the inner one.
        Assert.IsType<TimeoutException>(call.Exception?.InnerException);
        Assert.Equal(NoConnection, Heard());
    }

    [Fact]
    public void Offline_a_call_is_answered_at_once()
    {
        Start();
        // The server must lie outside this computer, since a local one counts as reachable even
        // without a network.
        NetConfig.Instance.WorldUrl_Outside = "192.0.2.1:11001";
        Network.Reach = Reach.None;
        Heard();
        var call = Talker.SendRpc(Request, new GameGetBagItemInfoReq(), Bag);
        Assert.True(call.IsCompletedSuccessfully);
        Assert.Equal(NoConnection, Heard());
    }

    /// <summary>
    /// WhetherConnected is false only in online mode with a distant server and no network.
    /// WhetherPlayerConnected also needs online mode, so the last two rows differ.
    /// </summary>
    [Theory]
    [InlineData(Reach.None, true, "192.0.2.1:11001", false, false)]
    [InlineData(Reach.None, true, "127.0.0.1:11001", true, true)]   // a server on this computer needs no network
    [InlineData(Reach.Carrier, true, "192.0.2.1:11001", true, true)]
    [InlineData(Reach.Local, false, "192.0.2.1:11001", true, false)]
    [InlineData(Reach.None, false, "192.0.2.1:11001", true, false)]
    public void The_player_is_connected_when_the_server_can_be_reached(Reach reach, bool online, string server, bool connected, bool playerConnected)
    {
        (Network.Reach, Connection.IsOnlineMode, NetConfig.Instance.WorldUrl_Outside) = (reach, online, server);
        Assert.Equal((connected, playerConnected), (Connection.WhetherConnected, Connection.WhetherPlayerConnected));
    }

    [Fact]
    public void The_players_choice_decides_between_the_servers()
    {
        (NetConfig.Instance.WorldUrl_Intra, NetConfig.Instance.WorldUrl_Outside) = ("inside", "outside");
        // Without a choice the outside address is used; 1 selects the inside one and 2 the outside
        // one again.
        Assert.Equal("outside", NetConfig.Instance.WorldUrl);
        NetConfig.SetNetRecord(1);
        Assert.Equal("inside", NetConfig.Instance.WorldUrl);
        // A choice of 3 is not taken over, and the record keeps its 1.
        NetConfig.SetNetRecord(3);
        Assert.Equal(1, NetConfig.GetNetRecord());
        NetConfig.SetNetRecord(2);
        Assert.Equal("outside", NetConfig.Instance.WorldUrl);
    }
}
