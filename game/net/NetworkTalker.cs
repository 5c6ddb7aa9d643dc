using Google.Protobuf;
using Pb;
using Protocol;

/// <summary>What becomes of an answer with an error code. Without one the handler is called at once.</summary>
public enum kErrorCodeRoute
{
    None,

    /// <summary>The player is told, the handler is not called.</summary>
    Alert,

    /// <summary>The handler gets the code and decides.</summary>
    Route,

    /// <summary>The player is told, and the handler is called when they have closed the message.</summary>
    AlertAndRoute,
}

/// <summary>Keeps what the player has done until the server has confirmed it.</summary>
public interface IOfflineQueue
{
    void AddDataOffline(int cmd, IOfflineRequest message);
}

/// <summary>The one door to the servers: sends requests by their number and brings what arrives to those who listen for its number.</summary>
public sealed class NetworkTalker : TSingleton<NetworkTalker>
{
    const double SecondsToAnswer = 3;
    const string NoConnection = "NoNetworkConnection_Tips";

    readonly Dictionary<int, MessageRoute[]> messageRoutes = [];
    readonly List<RpcInfo> rpcInfos = [];

    /// <summary>Takes messages from whoever raises "OnNetRecv", as well as from the connections.</summary>
    public NetworkTalker() => new EventListener().ListenEvent("OnNetRecv", args =>
    {
        if (args.GetObject<ReturnMsg>() is { } message) OnNetRecv(message);
    });

    /// <summary>Set by whoever keeps the player's data.</summary>
    public IOfflineQueue? OfflineQueue { get; set; }

    /// <summary>Hears all that goes out; a test plays the server with it.</summary>
    public Action<int, IMessage>? Sending { get; set; }

    /// <summary>Sends a request on the session that its number belongs to. Without that session it is lost.</summary>
    public void SendReq(int cmd, IMessage message)
    {
        Sending?.Invoke(cmd, message);
        NetworkService.Instance.GetSession(cmd >= (int)MSGID.GameMin ? SessionType.SESSION_GAME : SessionType.SESSION_WORLD)?.SendData(cmd, message);
    }

    /// <summary>Sends a request and waits for its answer. Servers answer in order, so whoever asked first gets the first message with that number.</summary>
    /// <remarks>
    /// Offline the answer is an <see cref="ReturnMsg.ErrorCode"/> of 1 without a message; none within three seconds is a
    /// <see cref="TimeoutException"/>. The player has been told in both cases. An answer that is later than that goes to whoever
    /// has asked the same since.
    /// </remarks>
    public Task<ReturnMsg> SendRpc(int cmd, IMessage message, int rspId)
    {
        if (!Connection.WhetherPlayerConnected)
        {
            TellNoConnection();
            return Task.FromResult(new ReturnMsg(rspId, 1, null));
        }
        var call = new RpcInfo(rspId, Time.RealNow);
        rpcInfos.Add(call);
        SendReq(cmd, message);
        return call.Tcs.Task;
    }

    /// <summary>Tells the server what the player has done already: now or, without a connection, when there is one.</summary>
    /// <remarks>Coins, stars, hearts and the level travel along as they are in this moment, and the server keeps them as told. So book first, then tell.</remarks>
    public void SendOffline(int cmd, IOfflineRequest message)
    {
        if (OfflineQueue is { } queue) queue.AddDataOffline(cmd, message);
        else VXDebug.LogError($"[NetworkTalker][SendOffline]{cmd} is lost: there is no queue to keep it.");
    }

    /// <summary>From now on the handler gets each message of this number, and the error code of the answer.</summary>
    public void ListenEvent<T>(int cmd, Action<T, int> handler, kErrorCodeRoute route) where T : IMessage =>
        Add(cmd, new MessageRoute(handler, (message, code) => handler((T)message!, code), route));

    /// <summary>For whom error codes don't matter: the player is told of them.</summary>
    public void ListenEvent<T>(int cmd, Action<T> handler) where T : IMessage =>
        Add(cmd, new MessageRoute(handler, (message, _) => handler((T)message!), kErrorCodeRoute.Alert));

    public void UnListenEvent<T>(int cmd, Action<T, int> handler, kErrorCodeRoute route) where T : IMessage => Remove(cmd, handler, route);

    public void UnListenEvent<T>(int cmd, Action<T> handler) where T : IMessage => Remove(cmd, handler, kErrorCodeRoute.Alert);

    void Add(int cmd, MessageRoute route) => messageRoutes[cmd] = [.. messageRoutes.GetValueOrDefault(cmd, []), route];

    void Remove(int cmd, Delegate handler, kErrorCodeRoute kind)
    {
        var routes = messageRoutes.GetValueOrDefault(cmd, []);
        var at = Array.FindIndex(routes, route => route.Handler == handler);
        if (at < 0) return;
        if (routes[at].Kind != kind) VXDebug.LogError($"Detach协议{cmd}回调{handler.Method}({handler.Target})类型和route不匹配！{routes[at].Kind} {kind}");
        messageRoutes[cmd] = [.. routes[..at], .. routes[(at + 1)..]];
    }

    /// <summary>Brings a message to its handlers, in the order in which they came, then to the first call that waits for it.</summary>
    public void OnNetRecv(ReturnMsg message)
    {
        foreach (var route in messageRoutes.GetValueOrDefault(message.MsgId, [])) Execute(route, message);   // they may listen and leave meanwhile
        for (var i = 0; i < rpcInfos.Count; i++)
        {
            if (rpcInfos[i] is var call && call.RspId != message.MsgId) continue;
            rpcInfos.RemoveAt(i);
            call.Tcs.SetResult(message);
            return;
        }
    }

    void Execute(MessageRoute route, ReturnMsg message)
    {
        var (data, code) = (message.MsgData, message.ErrorCode);
        switch (route.Kind)
        {
            case kErrorCodeRoute.None:
                VXDebug.LogError($"[MessageRoute][Execute]{message.MsgId} 不支持类型: {route.Kind} {route.Handler.Method} {route.Handler.Target}");
                break;
            case kErrorCodeRoute.Alert when code != 0:
                Alert(code);
                break;
            case kErrorCodeRoute.AlertAndRoute when code != 0:
                AlertAndCall(route, data, code);
                break;
            default:
                route.Call(data, code);
                break;
        }
    }

    /// <summary>Apart from the rest, which would allocate for each message what only this needs.</summary>
    void AlertAndCall(MessageRoute route, IMessage? data, int code) => Alert(code, _ => route.Call(data, code));

    /// <summary>Gives up calls that nobody has answered. The network service calls it each frame.</summary>
    public void UpdateRpc()
    {
        for (var i = rpcInfos.Count - 1; i >= 0; i--)
        {
            var call = rpcInfos[i];
            if (Time.RealNow - call.Time <= SecondsToAnswer) continue;
            rpcInfos.RemoveAt(i);
            TellNoConnection();
            call.Tcs.SetException(new TimeoutException($"No message {call.RspId} came within {SecondsToAnswer} seconds."));
        }
    }

    static void TellNoConnection() => LuaService.Instance.FireEvent("OnOpenUILabelTips", NoConnection);

    /// <summary>Tells the player what an error code of the server means.</summary>
    public void Alert(int code, GameEventHandler? callback = null)
    {
        VXDebug.LogError("Show Alert result " + code);
        CommonPopupText.Alert(new AlertSystemInfo { priority = 96, titleEnum = "ErrorCode_Title", messageErrorCode = code, callback = callback });
    }

    sealed record MessageRoute(Delegate Handler, Action<IMessage?, int> Call, kErrorCodeRoute Kind);

    sealed record RpcInfo(int RspId, double Time)
    {
        public readonly TaskCompletionSource<ReturnMsg> Tcs = new();
    }
}
