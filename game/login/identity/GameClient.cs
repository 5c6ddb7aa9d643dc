using Core;

/// <summary>Whose accounts the game logs in with.</summary>
public enum AuthPlatform
{
    /// <summary>The computer is the player.</summary>
    None,
    Facebook,

    /// <summary>The publisher's accounts.</summary>
    Vovedizada,
}

public enum SdkInitState { Uninitialized, Initializing, InitializationCompleted, InitSuccess, InitFailed }

/// <summary>Who plays on this computer, as the account platform has told it. All but the token is kept in the preferences.</summary>
public sealed class GameClient : Singleton<GameClient>
{
    const string ChannelTokenKey = "ChannelToken";
    const int SecondsToLogin = 20;   // the platform may show the player a form of its own

    /// <summary>Chosen in the scene of the boot.</summary>
    [Authored] public AuthPlatform m_AuthPlatforms;

    public SdkInitState m_SdkInitState;

    /// <summary>The platform as the servers number it.</summary>
    public int ChannelId { get; set; }

    public int VovedizadaUserType { get; private set; }
    public bool SdkLoginSuccess { get; private set; }

    /// <summary>Logins that the platform has told of since this one began; only the first counts.</summary>
    public int SdkLoginIndex { get; set; }

    /// <summary>Another player comes now. The title begins the world anew for them, so that nobody has to forget the last one.</summary>
    public bool IsSomebodyElse { get; set; }

    /// <summary>A gift waits for whoever loses for the first time. Set by the activities.</summary>
    public bool IsOpenFirstFailGift { get; set; }

    public string UserId { get => Preferences.GetString("UserId"); set => Preferences.SetString("UserId", value); }

    /// <summary>Tells whether the account is linked, as the settings show it.</summary>
    public string VovedizadaAssociateCode
    {
        get => Preferences.GetString("VovedizadaAssociateCode");
        set => Preferences.SetString("VovedizadaAssociateCode", value);
    }

    public string Local { get => Preferences.GetString("Local"); private set => Preferences.SetString("Local", value); }
    public string UserDeviceId { get => Preferences.GetString("UserDeviceId"); set => Preferences.SetString("UserDeviceId", value); }

    /// <summary>The page with the terms of service.</summary>
    public string UserAgreement => Preferences.GetString("UserAgreement");

    /// <summary>The page that tells what becomes of the player's data.</summary>
    public string PrivacyClause => Preferences.GetString("PrivacyClause");

    /// <summary>Proves that the account is the player's: never to be logged or written to a plain file.</summary>
    public string ChannelToken
    {
        get;
        set
        {
            if (field == value) return;   // the desktop may ask its user before it keeps a secret
            field = value;
            Secrets.Write(ChannelTokenKey, value);
        }
    } = "";

    /// <summary>Nobody has ever reached a server from here.</summary>
    public bool IsFirstOpen => !Preferences.Has("FirstOpen");

    /// <summary>The player has never lost a level.</summary>
    public bool IsFirstFail => PlayerNotesExport.Get("FirstFail", "") == "";

    /// <summary>The player can be found again from other computers.</summary>
    public bool LoginStatus
    {
        get => Preferences.Has("Bound");
        set
        {
            if (value) Preferences.SetString("Bound", "1");
            else Preferences.Delete("Bound");
        }
    }

    public bool IsNetworkReachability() => Connection.IsNetworkReachability;

    protected override void OnInit()
    {
        Object.Name = nameof(GameClient);
        if (UserId != "") _ = Remember();
    }

    async Task Remember()
    {
        var kept = await Secrets.Read(ChannelTokenKey);
        if (ChannelToken == "" && !SdkLoginSuccess) ChannelToken = kept;
    }

    public void KeepPages(string terms, string privacy)
    {
        Preferences.SetString("UserAgreement", terms);
        Preferences.SetString("PrivacyClause", privacy);
    }

    public void Init()
    {
        switch (m_AuthPlatforms)
        {
            case AuthPlatform.None:
                KeepPages(GameConfig.Setting("TermsPage"), GameConfig.Setting("PrivacyPage"));
                GooglePayPlugin.Init(GameConfig.Setting("GoogleClientId"), publicKey: "");
                break;
            case AuthPlatform.Facebook:
                ChannelId = 1;
                VXDebug.LogWarning("Facebook Init");
                break;
            case AuthPlatform.Vovedizada:
                ChannelId = 3;
                VXDebug.Log("Vovedizada Init");
                VovedizadaSDK.Instance.Init();
                break;
        }
    }

    /// <summary>The scripts hear "SDKLoginStatus".</summary>
    public void Login()
    {
        VXDebug.LogWarning("m_AuthPlatforms" + m_AuthPlatforms);
        if (m_AuthPlatforms == AuthPlatform.Vovedizada)
        {
            TimerManager.Instance.TimerStart(OnSilence, null, SecondsToLogin, -1);
            VovedizadaSDK.Instance.Login(OnLogin);
        }
        else TellLogin(m_AuthPlatforms == AuthPlatform.None);   // Facebook has no login of its own
    }

    void OnSilence(object? state) => OnLogin("");

    /// <param name="result">User id, token, kind of user, associate code and locale, joined by underscores; empty when the login failed.</param>
    void OnLogin(string result)
    {
        TimerManager.Instance.TimerDispose(OnSilence);
        if (result.Split('_') is [var user, var token, var kind, var code, var locale, ..] && int.TryParse(kind, out var type))
        {
            if (++SdkLoginIndex > 1) return;
            VovedizadaUserType = type;
            VovedizadaAssociateCode = code;
            UserId = user;
            ChannelToken = token;
            Local = locale;
            SdkLoginSuccess = true;
            TellLogin(true);
            return;
        }
        SdkLoginSuccess = false;
        TellLogin(false);
        LoginPopups.Show("SdkInitFail_Tip");
        VXDebug.LogError("SDK 登录失败");
    }

    static void TellLogin(bool succeeded) => LuaService.Instance.FireEvent("SDKLoginStatus", succeeded);

    /// <summary>Logs in as one of the players that developers try things with.</summary>
    public void Test1() => LoginAs(1);

    /// <inheritdoc cref="Test1"/>
    public void Test2() => LoginAs(2);

    void LoginAs(int number)
    {
        if (!GameConfig.Instance.IsDevelopment) return;
        ChannelId = 1;
        VXDebug.LogWarning($"login test{number}-----");
        UserId = GameConfig.Setting("TestAccount" + number);
        LuaService.Instance.FireEvent("LoginStatus" + number, true);
    }
}
