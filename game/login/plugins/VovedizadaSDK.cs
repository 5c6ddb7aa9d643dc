/// <summary>The game's side of the publisher's plug-in: accounts, and counting who plays. The plug-in finds it by its object's name.</summary>
public sealed class VovedizadaSDK : Singleton<VovedizadaSDK>
{
    /// <summary>
    /// Each is null until somebody asks, and an answer that comes before then is dropped. None is
    /// cleared after its answer, so a second answer of the same kind calls the same callback again.
    /// </summary>
    Action<string>? loginCallBack, switchAccountcallback, AssociateCallBack, localCallBack, timeZoneCallBack, PayCallback;

    /// <summary>
    /// Guards the questions about locale and time zone and the reports about roles. Logging in,
    /// switching, linking and paying go out without this check.
    /// </summary>
    static bool IsUsed => GameClient.Instance.m_AuthPlatforms == AuthPlatform.Vovedizada;

    protected override void OnInit() => Object.Name = "Engine_Integration_SDK";

    public void Init()
    {
        // Set before the plug-in is called, because its answer moves the state on through
        // InitSuccess or InitFail.
        GameClient.Instance.m_SdkInitState = SdkInitState.Initializing;
        // From here on each reported name goes out twice, once to each of the two counting
        // services.
        ReportService.Publisher = static name =>
        {
            Activity.Current.Call("Appsflyer", name);
            Activity.Current.Call("Firebase", name);
        };
        Activity.Current.Call("Init");
    }

    /// <summary>Answers of each kind go to whoever asked last.</summary>
    public void Login(Action<string> callback) => Ask("SdkLogin", out loginCallBack, callback);
    public void SwitchAccount(Action<string> callback) => Ask("SwitchAccount", out switchAccountcallback, callback);
    /// <summary>
    /// Shares its callback with RelationFacebook, as both are answered by AssociateSuccess or
    /// AssociateFailed: asking for one while the other is open takes over its answer.
    /// </summary>
    public void RelationGoogle(Action<string> callback) => Ask("RelationGoogle", out AssociateCallBack, callback);
    public void RelationFacebook(Action<string> callback) => Ask("RelationFacebook", out AssociateCallBack, callback);

    public void OnLocal(Action<string> callback)
    {
        // On another platform the callback is neither stored nor called, so a caller must not wait
        // for it.
        if (IsUsed) Ask("OnLocal", out localCallBack, callback);
    }

    public void OnTimeZone(Action<string> callback)
    {
        if (IsUsed) Ask("OnTimeZone", out timeZoneCallBack, callback);
    }

    static void Ask(string method, out Action<string> place, Action<string> callback)
    {
        // The out parameter is the field itself, so the callback is in place before the call
        // leaves. For a login the path is Ask, Activity.Call, then LoginSuccess or LoginFailed,
        // which reads loginCallBack.
        place = callback;
        Activity.Current.Call(method);
    }

    public void OpenFBHomePage() => Activity.Current.Call("OpenFBHomePage");

    public void CreateRole(string serverId, string serverName, string Level, string roleId, string roleName) => TellRole("CreateRole", serverId, serverName, Level, roleId, roleName);
    public void EnterGame(string serverId, string serverName, string Level, string roleId, string roleName) => TellRole("EnterGame", serverId, serverName, Level, roleId, roleName);
    public void UpdateRole(string serverId, string serverName, string Level, string roleId, string roleName) => TellRole("UpdateRole", serverId, serverName, Level, roleId, roleName);
    public void RoleOnline(string serverId, string serverName, string Level, string roleId, string roleName) => TellRole("RoleOnline", serverId, serverName, Level, roleId, roleName);

    /// <summary>
    /// The five texts are passed on by position alone: server id, server name, level, role id, role
    /// name. Swapping two of them would still compile.
    /// </summary>
    static void TellRole(string method, params string[] role)
    {
        if (IsUsed) Activity.Current.Call(method, role);
    }

    public void Pay(string orderId, string productId, string serverId, string roleId, string roleName, string extra, string roleLevel, Action<string> cb)
    {
        // The callback stays on this side; only the seven texts go to the plug-in, in this order.
        PayCallback = cb;
        Activity.Current.Call("Pay", orderId, productId, serverId, roleId, roleName, extra, roleLevel);
    }

    // What follows is called by the plug-in, with the names that it knows.

    public void InitSuccess(string pages)
    {
        // The text is cut at underscores, so neither page may contain one: "a_b_c" gives the terms
        // "a" and the privacy page "b", and drops the rest.
        if (pages.Split('_') is [var terms, var privacy, ..])
        {
            // Kept before the state tells of success and before the privacy panel is asked for, so
            // that both find the pages there.
            GameClient.Instance.KeepPages(terms, privacy);
            GameClient.Instance.m_SdkInitState = SdkInitState.InitSuccess;
        }
        LuaService.Instance.FireEvent("OnSDKInitLoadingClose");
        LuaService.Instance.FireEvent("OpenPrivacyPolicyPanel");
    }

    public void InitFail(string code)
    {
        VXDebug.Log("InitFail Code" + code);
        // The loading display has to close after a failure too, but no privacy panel follows.
        LuaService.Instance.FireEvent("OnSDKInitLoadingClose");
        GameClient.Instance.m_SdkInitState = SdkInitState.InitFailed;
        LoginPopups.Show("SdkInitFail_Tip");
    }

    public void LoginSuccess(string account)
    {
        // An empty text means failure to the login callback, so it is not passed on as a success.
        // Anything else arrives uncut, and the receiver splits it at the underscores.
        if (account != "") loginCallBack?.Invoke(account);
    }

    public void LoginFailed(string reason)
    {
        VXDebug.Log(reason);
        // The reason goes to the log only; the caller learns of the failure from the empty text.
        loginCallBack?.Invoke("");
    }

    /// <summary>
    /// SettingService expects user, token and code here, joined by underscores, and ignores an
    /// answer with fewer than three parts.
    /// </summary>
    public void onSwitchAccount(string account) => switchAccountcallback?.Invoke(account);
    public void AssociateSuccess(string account) => AssociateCallBack?.Invoke(account);
    /// <summary>
    /// The empty text splits into a single part, which SettingService.OnAssociated takes for a
    /// failed link and tells the player.
    /// </summary>
    public void AssociateFailed(string reason) => AssociateCallBack?.Invoke("");
    public void GetLocal(string locale) => localCallBack?.Invoke(locale);
    public void GetTimeZone(string zone) => timeZoneCallBack?.Invoke(zone);
    public void PaySuccess(string order) => PayCallback?.Invoke(order);

    public void onPayFailed(string reason)
    {
        VXDebug.LogError("error:" + reason);
        // The payment callback gets the reason itself, unlike those for login and linking, which
        // get an empty text.
        PayCallback?.Invoke(reason);
    }
}
