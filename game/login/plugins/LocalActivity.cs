using System.Globalization;
using Core;

/// <summary>Gives a fresh token for an account; an empty name opens a new one.</summary>
public delegate Task<(string Account, string Token)> AccountIssuer(string account);

/// <summary>Stands in for the publisher's plug-in on a computer: the people who share it have an account and a garden each.</summary>
/// <remarks>
/// The game's own server has the accounts. It gives a new token with each login, so that none is ever written down. A server elsewhere
/// takes each account for a device of its own, so nobody has to keep a secret there either.
/// </remarks>
public sealed class LocalActivity : Activity
{
    const string KindOfUser = "1", Linked = "1";

    string? chosen;   // none is somebody new

    static LocalActivity() => World.Renewed += static () => Issuer = null;

    /// <summary>Set by whoever runs a server.</summary>
    public static AccountIssuer? Issuer { get; set; }

    static GameClient Client => GameClient.Instance;
    static string KnownKey => KnownServers.At("LocalAccounts");

    /// <summary>
    /// Who has played here, in the order in which they came. The first is the computer itself, without an account: on a server
    /// elsewhere for good, else until somebody wants to change.
    /// </summary>
    static string[] Known
    {
        get => [.. Preferences.GetString(KnownKey).Split(',').Append(Client.UserId).Where(static account => account != "" || Issuer is null || Client.UserId == "").Distinct()];
        set => Preferences.SetString(KnownKey, string.Join(',', value.Distinct()));
    }

    static string Locale => CultureInfo.CurrentCulture.Name.Replace('-', ' ');   // answers are cut at underscores

    public override string DeviceId => Issuer is null && Client.UserId != "" ? Device.IdOf(Client.UserId) : Device.UniqueId;

    protected override async void OnCall(string method, string[] arguments)
    {
        await Frames.Next;
        switch (method)
        {
            case "Init":
                Remember();
                Answer("InitSuccess", $"{GameConfig.Setting("TermsPage")}_{GameConfig.Setting("PrivacyPage")}");
                break;
            case "OnLocal": Answer("GetLocal", Locale); break;
            case "OnTimeZone": Answer("GetTimeZone", TimeZoneInfo.Local.Id); break;
            case "Pay": Answer("onPayFailed", "There is no payment here."); break;
            case "SdkLogin": await LogIn(); break;
            case "RelationGoogle" or "RelationFacebook": await Link(); break;
            case "SwitchAccount": await Switch(); break;
        }
    }

    static void Answer(string method, string text) => VovedizadaSDK.Instance.Object.Call(method, text);

    /// <summary>Everybody finds their garden again without the preferences.</summary>
    static void Remember()
    {
        if (PlayerFolder.Recover() is not var (all, last)) return;
        Known = [.. all.Select(AccountOf)];
        Client.UserId = AccountOf(last);

        static string AccountOf(string owner) =>   // empty for the computer itself, and for players of another server
            owner.Split('@')[0] is var account && account != Device.UniqueId && owner == KnownServers.At(account) ? account : "";
    }

    static async Task LogIn()
    {
        if (Client.UserId == "" || Issuer is null) Answer("LoginSuccess", $"{Client.UserId}__{KindOfUser}_{Client.VovedizadaAssociateCode}_{Locale}");   // as the computer
        else if (await Issue(Client.UserId) is not var (account, token)) Answer("LoginFailed", "The server gives no token.");
        else Answer("LoginSuccess", $"{account}_{token}_{KindOfUser}_{Linked}_{Locale}");
    }

    /// <summary>Somebody else may go on. While the player chooses, the garden that is there gets the first account: without one nobody would find it again.</summary>
    static async Task Link()
    {
        LuaService.Instance.FireEvent("OnChooseAccount", Known.Length, Array.IndexOf(Known, Client.UserId) + 1);
        if (Client.UserId != "" || Issuer is null) return;
        if (await Issue("") is var (account, token)) Answer("AssociateSuccess", $"{account}_{token}_{KindOfUser}_{Linked}");
        else Answer("AssociateFailed", "");
    }

    internal static string NameOf(int number) => PlayerFolder.NameOf(LoginModule.AccountOf(Known.ElementAtOrDefault(number - 1) ?? ""));

    /// <param name="number">Of a player who was here before; 0 for a new one.</param>
    internal void Choose(int number)
    {
        chosen = Known.ElementAtOrDefault(number - 1);
        LoginPopups.Show("SwitchAccount_SecondConfirm_Tip", SettingService.IsSwitchAccount);   // whoever has chosen need not be asked twice
    }

    async Task Switch()
    {
        if (Client.UserId == "" && Issuer is not null || await Issue(chosen) is not var (account, token))
        {
            LoginPopups.Show("BindAccount_Fail_Tip");
            return;
        }
        if (chosen is null) LuaService.Instance.FireEvent("OnNewPlayer");
        Known = [.. Known, account];
        Answer("onSwitchAccount", $"{account}_{token}_{Linked}");
    }

    static async Task<(string Account, string Token)?> Issue(string? account)
    {
        try
        {
            return Issuer is null ? (account ?? Guid.NewGuid().ToString("n"), "") : await Issuer(account ?? "");
        }
        catch (Exception failure)
        {
            VXDebug.LogError($"[LocalActivity]The server gives no account: {failure.Message}");
            return null;
        }
    }
}

/// <summary>The scripts' answer to "OnChooseAccount", which tells how many players there are, and who of them plays.</summary>
public static class AccountExport
{
    /// <inheritdoc cref="LocalActivity.Choose"/>
    public static void Choose(int number) => (Activity.Current as LocalActivity)?.Choose(number);

    /// <summary>What a player is called; empty before they have said it.</summary>
    public static string NameOf(int number) => LocalActivity.NameOf(number);

    /// <summary>Somebody else can play on this computer, in a garden of their own. It takes the title, and a server that listens.</summary>
    public static bool CanChange() => Activity.Current is LocalActivity && GameClient.Instance.m_AuthPlatforms == AuthPlatform.Vovedizada
        && LoginModule.Instance.IsPlaying && LevelManager.Instance.currentProcedureName() == LevelManager.LoginScene;
}
