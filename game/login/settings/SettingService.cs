using System.Collections;
using Pb;
using Protocol;

/// <summary>Links the player's progress to an account, and changes between accounts.</summary>
public sealed class SettingService : Singleton<SettingService>
{
    const string LogoutEvent = "LogoutUIButtonConfirm", IsSwitchAccountSecondConfirm = "SwitchAccountSecondConfirmButton";

    /// <summary>Changes to the account that the platform has chosen.</summary>
    public const string IsSwitchAccount = "IsSwitchAccountButton";

    const float SecondsToSuccess = 1.5f, SecondsToFailure = 0.5f;

    /// <summary>What the player reads when the server does not link an account, by the status that it tells.</summary>
    static readonly Dictionary<int, string> Refusals = new() { [2] = "BindAccount_Fail_Tip2", [3] = "Bound", [4] = "SignCheck_Fail_Tip", [5] = "Server_Error_Tip" };

    /// <summary>The account that is being linked, until the server has answered.</summary>
    string tempUserId = "", tempAssociateCode = "";

    static GameClient Client => GameClient.Instance;

    /// <summary>From now on the server's answer is heard.</summary>
    public void Init() => NetworkTalker.Instance.ListenEvent<GameBindAccountRsp>((int)MSGID.ScGameBindAccountRsp, OnRspBindAccount, kErrorCodeRoute.Route);

    protected override void OnEnable()
    {
        GameEventManager.Instance.RegisterEvent(LogoutEvent, OnLogout);
        GameEventManager.Instance.RegisterEvent(IsSwitchAccount, SwitchAccount);
        GameEventManager.Instance.RegisterEvent(IsSwitchAccountSecondConfirm, SwitchAccountSecondConfirm);
    }

    protected override void OnDisable()
    {
        GameEventManager.Instance.UnregisterEvent(LogoutEvent, OnLogout);
        GameEventManager.Instance.UnregisterEvent(IsSwitchAccount, SwitchAccount);
        GameEventManager.Instance.UnregisterEvent(IsSwitchAccountSecondConfirm, SwitchAccountSecondConfirm);
        NetworkTalker.Instance.UnListenEvent<GameBindAccountRsp>((int)MSGID.ScGameBindAccountRsp, OnRspBindAccount, kErrorCodeRoute.Route);
    }

    public void BindFacebook()
    {
        if (IsConnected()) VovedizadaSDK.Instance.RelationFacebook(OnAssociated);
    }

    public void BindGoogle()
    {
        VXDebug.LogWarning("BindGoogle");
        if (!IsConnected()) return;
        if (Client.m_AuthPlatforms == AuthPlatform.Vovedizada) VovedizadaSDK.Instance.RelationGoogle(OnAssociated);
        else GooglePlaySDK.Instance.Login(OnSignedIn);
    }

    /// <summary>Tells the player when there is no connection.</summary>
    public static bool IsConnected()
    {
        if (!Connection.WhetherConnected) LoginPopups.Show("NoNetworkConnection_Tips");
        return Connection.WhetherConnected;
    }

    /// <param name="answer">User id, signature, platform and associate code, joined by underscores.</param>
    void OnAssociated(string answer)
    {
        if (answer.Split('_') is not [var user, var sign, _, var code, ..] || user == "")
        {
            LoginPopups.Show("BindAccount_Fail_Tip");
            VXDebug.Log("绑定失败");
            return;
        }
        (tempUserId, tempAssociateCode) = (user, code);
        if (Client.UserId is not "" and var own && own != user) ShowLater("IsSwitchAccount_Tip", IsSwitchAccountSecondConfirm);   // it has progress of its own
        else RequestBind(user, sign, code);
    }

    /// <param name="answer">User id, token and client id, joined by underscores; empty when the player did not sign in.</param>
    void OnSignedIn(string answer)
    {
        if (answer.Split('_') is not [var user, var token, ..]) return;
        (tempUserId, tempAssociateCode) = (user, "");
        RequestBind(user, token, "");
    }

    static void RequestBind(string user, string sign, string code)
    {
        _ = int.TryParse(code, out var type);
        NetworkTalker.Instance.SendReq((int)MSGID.CsGameBindAccountReq, new GameBindAccountReq
        {
            AccountId = user, PlateUserSign = sign, PlateType = Client.ChannelId, PlateUserType = type,
        });
    }

    void OnRspBindAccount(GameBindAccountRsp answer, int code)
    {
        if (code != 0) return;
        if (answer.Status != 1)
        {
            ShowLater(Refusals.GetValueOrDefault(answer.Status, "BindAccount_Fail_Tip"), "", SecondsToFailure);
            return;
        }
        Client.LoginStatus = true;
        if (tempUserId != "") Client.UserId = tempUserId;
        PlayerFolder.Keep(PlayerFolder.LastPlayer);   // and takes this garden along
        if (tempAssociateCode != "") Client.VovedizadaAssociateCode = tempAssociateCode;
        TellState();
        ShowLater("BindAccount_Success_Tip", LogoutEvent);
        LoginModuleExport.SetFirstPrivacyPolicy(0);
        LuaService.Instance.FireEvent("OpenPrivacyPolicyPanel");
    }

    static void TellState() => LuaService.Instance.FireEvent("BindState", Client.VovedizadaAssociateCode);

    void OnLogout(GameEventArgs? args)
    {
        if (tempUserId != "") TellState();
    }

    void SwitchAccountSecondConfirm(GameEventArgs? args) => ShowLater("SwitchAccount_SecondConfirm_Tip", IsSwitchAccount);

    void SwitchAccount(GameEventArgs? args) => VovedizadaSDK.Instance.SwitchAccount(static answer =>
    {
        if (answer.Split('_') is not [var user, var token, var code, ..]) return;
        (Client.UserId, Client.ChannelToken, Client.VovedizadaAssociateCode) = (user, token, code);
        TellState();
        LuaService.Instance.FireEvent("Close");
        Client.IsSomebodyElse = true;
        LoginModuleExport.Logout(true, false);
    });

    /// <summary>Questions that follow one another come after a while, so that the player sees that there is a new one.</summary>
    void ShowLater(string message, string confirmEvent, float seconds = SecondsToSuccess)
    {
        StartRoutine(Show());

        IEnumerator Show()
        {
            yield return Wait.RealSeconds(seconds);
            LoginPopups.Show(message, confirmEvent);
        }
    }
}
