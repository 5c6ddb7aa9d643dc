using System.Net;
using Protocol;

/// <summary>Holds the sessions: brings what arrives to <see cref="NetworkTalker"/>, and tells the game when a connection breaks.</summary>
public sealed class NetworkService : Singleton<NetworkService>
{
    readonly List<Session> sessions = [];
    long lastId;

    protected override void OnInit() => GameEventManager.Instance.RegisterEvent(GameEventDefine.ON_LOGOUT, OnLogout);

    /// <summary>Starts to connect. What is sent meanwhile waits for the connection.</summary>
    public Session Create(SessionType type, IPEndPoint address)
    {
        var session = new Session(this, ++lastId, type, address);
        sessions.Add(session);
        return session;
    }

    public Session? GetSession(SessionType type)
    {
        foreach (var session in sessions)
            if (session.SessionType == type) return session;
        return null;
    }

    public void RemoveSession(SessionType type) => GetSession(type)?.Dispose();

    internal void Forget(Session session) => sessions.Remove(session);

    /// <summary>What a message leads to may open and close sessions.</summary>
    protected override void OnUpdate()
    {
        for (var i = 0; i < sessions.Count; i++) sessions[i].Update();
        NetworkTalker.Instance.UpdateRpc();
    }

    /// <summary>A message that can't be read, or that a handler fails at, costs only itself.</summary>
    internal static void OnRead(MemoryStream frame)
    {
        try
        {
            NetworkTalker.Instance.OnNetRecv(NetProtocalHelper.Deserialize(frame));
        }
        catch (Exception failure)
        {
            VXDebug.LogErrorFormat("On Net Recv Error {0}", failure);
        }
    }

    /// <summary>Tells the game in the next frame, so that whoever opens another session does not do it in the midst of this one's end.</summary>
    internal async void OnError(Session session, int error)
    {
        session.Dispose();
        VXDebug.LogErrorFormat("On Session error channelId: {0} type: {1} error: {2}", session.SessionId, session.SessionType, error);
        await Frames.Next;
        GameEventManager.Instance.RaiseEvent(
            GameEventDefine.ON_SESSION_ERROR, new GameEventDefine.SessionErrorArg { sessionType = (int)session.SessionType, error = error });
    }

    void OnLogout(GameEventArgs? args) => CloseAll();

    protected override void OnQuitApp() => CloseAll();

    protected override void OnRelease()
    {
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.ON_LOGOUT, OnLogout);
        CloseAll();
    }

    void CloseAll()
    {
        while (sessions.Count > 0) sessions[^1].Dispose();
    }
}
