using Core;
using Lua;

/// <summary>How far a login is.</summary>
public enum kLoginLoading { None = 1, ConnectStart, ConnectQMCLS, ConnectQueryServer, ConnectPullUserInfo, ConnectPullUserInfoOk, OfflineData, ServerData, ResData }

/// <summary>The login for scripts. The screen calls Initialize, GetServerList, SDKLogin and Login, each after the event of the one before.</summary>
public static class LoginModuleExport
{
    const string Consent = "FirstPrivacyPolicy";
    const int Internal = 1, External = 2;

    static kLoginLoading mState = kLoginLoading.None;

    static LoginModuleExport() => World.Renewed += static () => mState = kLoginLoading.None;

    static LoginModule Module => LoginModule.Instance;
    static GameClient Client => GameClient.Instance;

    public static void Initialize()
    {
        Module.Initialize();
        mState = kLoginLoading.None;
    }

    /// <summary>Starts the account platform.</summary>
    public static void Init()
    {
        if (Client.m_SdkInitState == SdkInitState.InitSuccess) return;
        LuaService.Instance.FireEvent("OpenPrivacyPolicyPanel");
        VXDebug.LogWarning("Sdk Init");
        Client.Init();
    }

    /// <summary>Fetches newer content, where the build has a service for it.</summary>
    public static void CheckUpdate()
    {
        if (GameConfig.Setting("ContentService") != "") LoginModule.StartCheckUpdate();
    }

    /// <summary>Answered by "GetServerListResult" with the servers, or with nothing when there is no connection.</summary>
    public static void GetServerList() => Module.ConnectToInitServer();

    /// <summary>Answered by "PullPrivateServerListResult".</summary>
    public static void GetPrivateServerList() => Module.ConnectToInitPrivateServer();

    /// <summary>Answered by "SDKLoginStatus": whether it has succeeded.</summary>
    public static void SDKLogin() => Client.Login();

    /// <summary>Answered by "OnLoginAndPullAllData", or by "OnHideLoginLoading" and a message to the player.</summary>
    public static void Login()
    {
        VXDebug.LogWarning("是否首次" + IsFirstOpen());
        Module.ConnectToServer();
    }

    /// <summary>Ends the play of this player.</summary>
    /// <param name="clearAuth">Taken for the callers' convenience.</param>
    /// <param name="relogin">For the scripts' own function OnMessageLogout, which leads to the login screen.</param>
    public static void Logout(bool clearAuth, bool relogin)
    {
        mState = kLoginLoading.None;
        DataSyncController.Instance.Logout();
        GameEventManager.Instance.RaiseEvent(GameEventDefine.ON_LOGOUT);
        SoundEngineAudioService.Instance.Play("Stop_All");
        Client.SdkLoginIndex = 0;
        LuaService.Instance.Call(LuaService.Instance.Global("OnMessageLogout")).With(relogin).Run();
    }

    /// <summary>The player's data is there. Without a server the scripts call this, after DataSyncExport.DoBeforeLogin.</summary>
    /// <param name="createUser">Taken for the callers' convenience.</param>
    public static void BeforeEnterHallFromLogin(bool offline, bool createUser)
    {
        VXDebug.Log("BeforeEnterHallFromLogin");
        SetLoginLoadingState(kLoginLoading.ResData, 0);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.BEFORE_ENTER_HALL);
        DataSyncController.Instance.BeforeEnterHallFromLogin();
        FormerProgress.Take();
        PlayerController.Instance.BeforeEnterHallFromLogin();
        LuaService.Instance.FireEvent(offline ? "LoginOffline" : "OnLoginAndPullAllData", 1);
    }

    /// <summary>The scripts hear "OnLoginLoadinState" with both. A login never goes back.</summary>
    /// <param name="progress">From 0 to 100. While the server hears of what was done without it, that counts.</param>
    public static void SetLoginLoadingState(kLoginLoading state, int progress)
    {
        if (state < mState) return;
        mState = state;
        if (state == kLoginLoading.OfflineData) progress = PartTold();
        LuaService.Instance.FireEvent("OnLoginLoadinState", (int)state, progress);
    }

    static int PartTold()
    {
        var (current, count) = (DataSyncController.Instance.GetValidationCurrent(), DataSyncController.Instance.GetValidationCount());
        return count == 0 ? 0 : Math.Min((int)(current * 100f / count), 100);
    }

    public static bool IsOnlineMode() => Connection.IsOnlineMode;
    public static bool WhetherConnected() => Connection.WhetherConnected;
    public static bool WhetherPlayerConnected() => Connection.WhetherPlayerConnected;

    /// <summary>Nobody has ever reached a server from here.</summary>
    public static bool IsFirstOpen() => Connection.IsOnlineMode && Client.IsFirstOpen;

    public static bool IsFirstLogin() => LoginDataHandle.Instance.Data.firstLogin;
    public static bool IsBindAccount() => Module.IsBindAccount;
    public static bool LoginStatus() => Client.LoginStatus;
    public static int IsInitState() => (int)Client.m_SdkInitState;
    public static bool IsLoginSuccess() => Client.SdkLoginSuccess;
    public static bool IsRetail() => true;
    public static bool IsInternalNetwork() => NetConfig.GetNetRecord() == Internal;
    public static bool IsOutSideNetwork() => NetConfig.GetNetRecord() is 0 or External;

    public static ulong GetUUID() => Module.UUID;
    public static string GetVersion() => LoginModule.GetVersion();

    public static string GetPrivateServerName() => LoginModule.PrivateServerName;

    public static void SetPrivateServerInfo(string name, string ReportUrl, string WorldUrl)
    {
        LoginModule.PrivateServerName = name;
        (NetConfig.Instance.ReportUrl_Intra, NetConfig.Instance.WorldUrl_Intra) = (ReportUrl, WorldUrl);
    }

    /// <summary>Tells somebody who plays for the first time that this takes a connection.</summary>
    public static void FirstLogin() => LoginPopups.Show("NoNetworkConnection_Tips", "MergeItemUIButtonConfirm");

    /// <summary>Whether the player has agreed to what becomes of their data.</summary>
    public static int GetFirstPrivacyPolicy() => Preferences.GetInt(Consent);
    public static void SetFirstPrivacyPolicy(int value) => Preferences.SetInt(Consent, value);
    public static void OpenPrivacyPolicyURL() => Links.Open(Client.PrivacyClause);
    public static void OpenUserAgreementURL() => Links.Open(Client.UserAgreement);

    /// <summary>Logs in as one of the players of a build for developers.</summary>
    public static void Test1() => Client.Test1();

    /// <inheritdoc cref="Test1"/>
    public static void Test2() => Client.Test2();
}

public static class NoticeExport
{
    /// <summary>There are no notices.</summary>
    public static LuaTable GetNoticeData(int type, string scene) => [];
}
