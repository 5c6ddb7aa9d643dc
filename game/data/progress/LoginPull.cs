using Google.Protobuf;
using Protocol;

/// <summary>One request for the server's data of a record, and what becomes of the answer.</summary>
/// <remarks>The login waits until every pull that has started has ended.</remarks>
public sealed class LoginPull<TReply> where TReply : class, IMessage
{
    readonly int cmd;
    readonly IMessage request;
    readonly Action<TReply> take;
    readonly string caller;
    readonly bool isAwaited, tellsPlayer;

    /// <param name="take">Puts the answer into the record and saves it.</param>
    /// <param name="caller">What the log calls it when the server refuses.</param>
    /// <param name="isAwaited">Whether the login waits for it.</param>
    /// <param name="tellsPlayer">Whether the player hears of it when the server refuses.</param>
    public LoginPull(MSGID cmd, IMessage request, Action<TReply> take, string caller, bool isAwaited = true, bool tellsPlayer = false)
    {
        this.cmd = (int)cmd;
        this.request = request;
        this.take = take;
        this.caller = caller;
        this.isAwaited = isAwaited;
        this.tellsPlayer = tellsPlayer;
        NetworkTalker.Instance.ListenEvent<TReply>((int)cmd + 1, OnReply, kErrorCodeRoute.Route);   // an answer's number follows its request's
    }

    public void Start()
    {
        Request();
        if (isAwaited) Tell(GameEventDefine.DATA_LOGIN_START);
    }

    /// <summary>Asks again, at any time.</summary>
    public void Request() => NetworkTalker.Instance.SendReq(cmd, request);

    void OnReply(TReply reply, int code)
    {
        if (code != 0)
        {
            VXDebug.LogError($"{caller}server error: {code}");
            if (tellsPlayer) NetworkTalker.Instance.Alert(code);
            return;
        }
        take(reply);
        if (isAwaited) Tell(GameEventDefine.DATA_LOGIN_END);
    }

    void Tell(string what) => GameEventManager.Instance.RaiseEvent(what, new GameEventDefine.LoginPullDataArg { cmdID = cmd });
}
