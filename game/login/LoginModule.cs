using System.Net;
using Engine.Content;
using Pb;
using Protocol;
using QmCore.Data;
using static GameEventDefine;

/// <summary>Takes the player from the title into the game, and keeps the connection while they play.</summary>
/// <remarks>
/// <code>
/// step       begins with                                    ends with                       within
/// World      30001 on a connection to the world server      30002: who plays, and where     3 s
/// Game       40001 on a connection to the game server       40002: how the player stands    3 s
/// Data       comparing that with this computer, and         the outcome                     20 s without progress
///            telling the server what it has not heard
/// Again      40001, if the server knows more since then     40002, and once more Data       3 s
/// Pulls      the requests for all records                   the last answer                 20 s
/// Playing    the hall                                       "On_Logout"
/// </code>
/// Whoever has also played elsewhere may have to choose within Data, which takes as long as it takes.
/// What goes wrong before the hall ends in <see cref="Fail"/>: everything is closed and the player is told, and can try again or
/// play without a server. In the hall nothing ends: <see cref="SessionKeepAlive"/> connects anew until it succeeds.
/// </remarks>
public sealed partial class LoginModule : Singleton<LoginModule>
{
    enum Step { None, World, Game, Data, Again, Pulls, Playing }

    const int SecondsToAnswer = 3;
    const double SecondsToPull = 20;
    const string Refused = "Error_On_Login_Server", Unanswered = "Error_On_Login_Server_Timeout", Unreachable = "Error_On_Connect_Server";
    const int DiskIsFull = 4, TokenIsOld = 40003, GameIsOld = 40019;   // the server's error codes

    readonly HashSet<int> mAllPullData = [];   // requests without an answer
    Step step;
    SessionKeepAlive? keepAlive;
    Session? gameSession;
    string token = "", serverId = "";
    bool triesNewToken;
    double pullsSince;

    /// <summary>As whom the server knows the player.</summary>
    public ulong UUID { get; private set; }

    /// <summary>The player is logged in.</summary>
    public bool IsPlaying => step == Step.Playing;

    /// <summary>The player can go on with this progress on other computers.</summary>
    public bool IsBindAccount { get; private set; }

    public static string GetVersion() => typeof(LoginModule).Assembly.GetName().Version!.ToString(fieldCount: 3);

    static GameClient Client => GameClient.Instance;
    static NetworkService Network => NetworkService.Instance;

    (string Name, GameEventHandler Handler)[] Handlers =>
    [
        (ON_LOGOUT, OnLogout), (ON_SESSION_ERROR, OnSessionError), (ON_VALIDATE_DATA_FAILED, OnDataValidateFailed),
        (PULLUP_DOWNLOAD_ADDRESS, PullDownLoadAddress), (DATA_LOGIN_START, OnLoginPullDataStart), (DATA_LOGIN_END, OnLoginPullDataEnd),
    ];

    protected override void OnInit()
    {
        PlayerFolder.Account = static () => AccountOf(Client.UserId);
        foreach (var (name, handler) in Handlers) GameEventManager.Instance.RegisterEvent(name, handler);
        NetworkTalker.Instance.ListenEvent<WorldLogonRsp>((int)MSGID.ScWorldLogonRsp, WorldLogonRsp, kErrorCodeRoute.Route);
        NetworkTalker.Instance.ListenEvent<GameLogonRsp>((int)MSGID.ScGameLogonRsp, GameLogonRsp, kErrorCodeRoute.Route);
    }

    protected override void OnRelease()
    {
        foreach (var (name, handler) in Handlers) GameEventManager.Instance.UnregisterEvent(name, handler);
        NetworkTalker.Instance.UnListenEvent<WorldLogonRsp>((int)MSGID.ScWorldLogonRsp, WorldLogonRsp, kErrorCodeRoute.Route);
        NetworkTalker.Instance.UnListenEvent<GameLogonRsp>((int)MSGID.ScGameLogonRsp, GameLogonRsp, kErrorCodeRoute.Route);
        keepAlive?.Dispose();
    }

    /// <summary>The login screen is there.</summary>
    public void Initialize()
    {
        Close();
        Client.SdkLoginIndex = 0;   // another try needs another answer
        LuaService.Instance.FireEvent("FirstOpenLogin", !Client.IsFirstOpen);
    }

    /// <summary>Logs in at the chosen server: with the player's account if there is one, else as this computer.</summary>
    public void ConnectToServer()
    {
        triesNewToken = false;
        EnterWorld();
    }

    void EnterWorld()
    {
        Close();
        if (RequestToken()) Await(Step.World);
    }

    bool RequestToken()
    {
        if (AddressOf(NetConfig.Instance.WorldUrl) is not { } address) return false;
        Network.Create(SessionType.SESSION_WORLD, address).SendData((int)MSGID.CsWorldLogonReq, new WorldLogonReq
        {
            DeviceUuid = Activity.Current.DeviceId, GameId = 1, PlateType = Client.ChannelId, PlateUserType = Client.VovedizadaUserType,
            AccountId = Client.UserId, ClientToken = Client.ChannelToken, Area = Client.Local,
        });
        return true;
    }

    /// <summary>What is no IP address with a port can't be connected to, and ends the login.</summary>
    IPEndPoint? AddressOf(string text)
    {
        if (IPEndPoint.TryParse(text, out var address) && address.Port > 0) return address;
        VXDebug.LogError($"[LoginModule]\"{text}\" is no address of a server.");
        Fail(Unreachable);
        return null;
    }

    void Await(Step answer)
    {
        step = answer;
        TimerManager.Instance.TimerStart(ConnectTimerCallBack, null, SecondsToAnswer, -1);
    }

    void ConnectTimerCallBack(object? state) => Fail(Unanswered);

    void WorldLogonRsp(WorldLogonRsp reply, int code)
    {
        TimerManager.Instance.TimerDispose(ConnectTimerCallBack);
        Network.RemoveSession(SessionType.SESSION_WORLD);
        if (code != 0)
        {
            VXDebug.LogError("NetError: On World LogonRsp failed error Code  " + code);
            if (step != Step.Playing) FailRefused(code);
            return;
        }
        if (step == Step.Playing && reply.ServerId != serverId)
        {
            LoginModuleExport.Logout(true, false);   // another server has taken its place, where the player has another garden
            return;
        }
        VXDebug.LogWarning($"NetInfo: On World LogonRsp uuid {reply.Uuid} msg.GameUrl{reply.GameUrl}");
        (UUID, token, randomNumberUrl, serverId) = (reply.Uuid, reply.Token, reply.HttpUrl, reply.ServerId);
        Connection.PlayerId = UUID;
        if (step == Step.Playing) return;   // the next try to connect brings the token
        NoteAccount(reply);
        if (AddressOf(reply.GameUrl.Split('|')[0]) is not { } address) return;
        keepAlive = new SessionKeepAlive(ReconnectGameServer(address), UUID, address, ReconnectGameServer, static () => TellPublisher(VovedizadaSDK.Instance.RoleOnline));
        Await(Step.Game);
        StartRoutine(ReportLogin(isFirst: Client.IsFirstOpen));
        Preferences.SetInt("FirstOpen", 1);
    }

    void NoteAccount(WorldLogonRsp reply)
    {
        const int blocked = 1, unknown = 3, unlinked = 4;
        if (reply.BindStatus != 0)
        {
            if (reply.DeviceUuid != UUID.ToString()) Client.UserDeviceId = reply.DeviceUuid;
            Client.LoginStatus = IsBindAccount = true;
        }
        if (reply.Status == unlinked) Client.LoginStatus = IsBindAccount = false;
        if (reply.Status is blocked or unknown or unlinked) Tell(Refused);   // and the server lets the player in all the same
    }

    /// <summary>Connects to the game server and logs on there, the first time and whenever the connection was lost.</summary>
    Session ReconnectGameServer(IPEndPoint address)
    {
        gameSession = Network.Create(SessionType.SESSION_GAME, address);
        gameSession.PlayerId = UUID;
        LogOn();
        return gameSession;
    }

    void LogOn() => gameSession!.SendData((int)MSGID.CsGameLogonReq, new GameLogonReq { Token = token, Version = GetVersion() });

    void GameLogonRsp(GameLogonRsp reply, int code)
    {
        TimerManager.Instance.TimerDispose(ConnectTimerCallBack);
        if (code != 0)
        {
            VXDebug.LogWarning("NetError: On Game LogonRsp failed error Code  " + code);
            OnRefused(code, reply.IsForgotten);
        }
        else if (step is Step.Game or Step.Again)
        {
            keepAlive!.Start();
            CompareData(reply, isFirst: step == Step.Game);
        }
        else if (step == Step.Playing && !DataSyncController.Instance.Resume(reply)) LoginModuleExport.Logout(true, false);
        else keepAlive?.Restart();
    }

    /// <summary>Whatever fails here ends the login: no timer would.</summary>
    void CompareData(GameLogonRsp reply, bool isFirst)
    {
        step = Step.Data;
        try
        {
            if (isFirst) OpenData(reply);
            DataSyncController.Instance.PullAllDataOnLogin(reply, OnPullAllData);
        }
        catch (Exception failure)
        {
            VXDebug.LogError(failure);
            FailPulls();
        }
    }

    void OpenData(GameLogonRsp reply)
    {
        KnownServers.Meet(serverId, UUID, reply.SyncId);
        DataSyncController.Instance.DoBeforeLogin(2, PlayerFolder.Find(KnownServers.At(UUID.ToString())), isNewPlayer: reply.SyncId == 0);
        PlayerController.Instance.OfflineDuration = (uint)reply.TimeGap;
    }

    /// <summary>Who has no account plays as this computer.</summary>
    internal static string AccountOf(string user) => KnownServers.At(user == "" ? Device.UniqueId : user);

    /// <summary>In the hall the connection is tried again, unless the player goes on in another game.</summary>
    /// <param name="isForgotten">There is no other game: the server has come back from a backup, and gives a new token for the next try.</param>
    void OnRefused(int code, bool isForgotten)
    {
        if (step == Step.Playing && code == TokenIsOld && !isForgotten) GiveWay();
        else if (step == Step.Playing)
        {
            Network.RemoveSession(SessionType.SESSION_GAME);
            if (isForgotten) RequestToken();
        }
        else if (code == TokenIsOld && !triesNewToken)
        {
            triesNewToken = true;
            EnterWorld();
        }
        else if (code == GameIsOld) Fail("Error_On_Login_Server_Version_Invalid", PULLUP_DOWNLOAD_ADDRESS);
        else FailRefused(code);
    }

    void FailRefused(int code) => Fail(code == DiskIsFull ? "Error_On_Login_Server_Full" : Refused, Refused);

    /// <summary>Two games can't go on with one player. The later one has them, until they ask for this one again.</summary>
    static void GiveWay()
    {
        LuaService.Instance.FireEvent("OnPlayedElsewhere");
        LoginModuleExport.Logout(true, false);
        LoginPopups.Show("Error_On_Login_Elsewhere", Refused);
    }

    void OnPullAllData(kPullAllData result)
    {
        switch (result)
        {
            case kPullAllData.Done:
                (step, pullsSince) = (Step.Pulls, Time.RealNow);
                break;
            case kPullAllData.LogOnAgain:
                LogOn();
                Await(Step.Again);
                break;
            default:
                FailPulls();
                break;
        }
    }

    void OnLoginPullDataStart(GameEventArgs? args)
    {
        if (args is LoginPullDataArg pull) mAllPullData.Add(pull.cmdID);
    }

    void OnLoginPullDataEnd(GameEventArgs? args)
    {
        if (args is LoginPullDataArg pull) mAllPullData.Remove(pull.cmdID);
    }

    protected override void OnUpdate()
    {
        keepAlive?.Update();
        if (step == Step.Data) ShowProgress();
        if (step != Step.Pulls) return;
        if (mAllPullData.Count == 0) EnterHall();
        else if (Time.RealNow - pullsSince > SecondsToPull) FailPulls();
    }

    /// <summary>Whoever played long without a connection has much to tell.</summary>
    static void ShowProgress()
    {
        if (DataSyncController.Instance.GetValidationCount() > 1) LoginModuleExport.SetLoginLoadingState(kLoginLoading.OfflineData, 0);
    }

    void EnterHall()
    {
        step = Step.Playing;
        VXDebug.Log(" 结束全拉数据 ");
        DataSyncController.Instance.SetNeedUpdateData(false, (int)kUpdateDataReason.Clear, "");
        ReportExport.ReportDeviceInformation();
        GetRandomNum();
        LoginModuleExport.SetLoginLoadingState(kLoginLoading.ResData, 0);
        LoginModuleExport.BeforeEnterHallFromLogin(false, false);
    }

    void FailPulls()
    {
        VXDebug.LogError("Pull All data failed");
        Fail("Error_On_Pull_UserData", Refused);
    }

    /// <param name="confirmEvent">What the player's yes raises.</param>
    void Fail(string message, string confirmEvent = "")
    {
        if (ContentUpdates.AreOnTrial) QmTableLoader.Load();   // the game's own server breaks off when it can't read one of them, and only the game can say so
        Close();
        Tell(message, confirmEvent);
    }

    static void Tell(string message, string confirmEvent = "")
    {
        LuaService.Instance.FireEvent("OnHideLoginLoading");
        LoginPopups.Show(message, confirmEvent);
    }

    /// <summary>Nothing of a login is left, and another one can begin. What was played without a server waits until both sides have been compared.</summary>
    void Close()
    {
        TimerManager.Instance.TimerDispose(ConnectTimerCallBack);
        keepAlive?.Dispose();
        keepAlive = null;
        Network.RemoveSession(SessionType.SESSION_WORLD);
        Network.RemoveSession(SessionType.SESSION_GAME);
        mAllPullData.Clear();
        DataSyncController.Instance.Logout();
        step = Step.None;
    }

    void OnLogout(GameEventArgs? args) => Close();

    void OnSessionError(GameEventArgs? args)
    {
        if (step is not (Step.None or Step.Playing)) Fail(Unreachable);
    }

    void OnDataValidateFailed(GameEventArgs? args)
    {
        if (step == Step.Playing) LoginModuleExport.Logout(true, false);
    }
}
