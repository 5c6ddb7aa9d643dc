using System.Net;
using Pb;
using Protocol;

/// <summary>Watches the game session: when the server falls silent or the connection breaks, it connects anew until it succeeds.</summary>
/// <remarks>Its clock is the game's, so that nobody counts as silent while the game stands still.</remarks>
public sealed class SessionKeepAlive : IDisposable
{
    const double HeartbeatPeriod = 3, Silence = 9, RoleOnlinePeriod = 60;
    const int ShortestWait = 2, LongestWait = 10;

    readonly GameHeartBeatReq heartbeat;
    readonly IPEndPoint endPoint;
    readonly Func<IPEndPoint, Session> reconnectAction;
    readonly Action reportRoleOnline;
    Session session;
    double lastSendTime, lastRecvTime, roleOnlineTime, reconnectStartTime;
    int reconnectCount;
    bool isReconnecting;

    /// <param name="reconnectAction">Opens a session at the address and logs on with it.</param>
    /// <param name="reportRoleOnline">Called once a minute while the player plays.</param>
    public SessionKeepAlive(Session session, ulong playerId, IPEndPoint endPoint, Func<IPEndPoint, Session> reconnectAction, Action reportRoleOnline)
    {
        (this.session, this.endPoint, this.reconnectAction, this.reportRoleOnline) = (session, endPoint, reconnectAction, reportRoleOnline);
        heartbeat = new GameHeartBeatReq { Uid = playerId };
        NetworkTalker.Instance.ListenEvent<GameHeartBeatRsp>((int)MSGID.ScGameHeartBeatRsp, HeartbeatRsp, kErrorCodeRoute.Route);
    }

    public bool IsStart { get; private set; }

    /// <summary>The first logon has succeeded.</summary>
    public void Start()
    {
        IsStart = true;
        isReconnecting = false;
        reconnectCount = 0;
        lastSendTime = lastRecvTime = Time.Now;
    }

    /// <summary>A later logon has succeeded.</summary>
    public void Restart()
    {
        VXDebug.LogError("NetInfo:Reconnect Finished");
        Start();
        GameEventManager.Instance.RaiseEvent(GameEventDefine.NETWORK_CONNECT_RESTABLISH);
    }

    /// <summary>Called each frame by the login.</summary>
    public void Update()
    {
        if (!IsStart) return;
        if (Time.Now - lastSendTime > HeartbeatPeriod) SendBeartBeat();
        if (Time.Now - roleOnlineTime > RoleOnlinePeriod)
        {
            roleOnlineTime = Time.Now;
            reportRoleOnline();
        }
        if (isReconnecting ? Time.Now - reconnectStartTime > Wait : Time.Now - lastRecvTime > Silence || session.IsDisposed) Reconnect();
    }

    /// <summary>Seconds between two attempts; they grow with each.</summary>
    int Wait => Math.Clamp(2 * reconnectCount, ShortestWait, LongestWait);

    void Reconnect()
    {
        reconnectCount++;
        isReconnecting = true;
        reconnectStartTime = Time.Now;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.NETWORK_CONNECT_LOST);
        VXDebug.LogError("NetInfo:Reconnect Start");
        session.Dispose();
        session = reconnectAction(endPoint);
    }

    void SendBeartBeat()
    {
        lastSendTime = Time.Now;
        session.SendData((int)MSGID.CsGameHeartBeatReq, heartbeat);
    }

    /// <summary>Whatever the server answers, it is there.</summary>
    void HeartbeatRsp(GameHeartBeatRsp answer, int code)
    {
        lastRecvTime = Time.Now;
        TimeService.Instance.SyncServerTime((uint)answer.Curtime);
    }

    public void Dispose()
    {
        IsStart = false;
        NetworkTalker.Instance.UnListenEvent<GameHeartBeatRsp>((int)MSGID.ScGameHeartBeatRsp, HeartbeatRsp, kErrorCodeRoute.Route);
    }
}
