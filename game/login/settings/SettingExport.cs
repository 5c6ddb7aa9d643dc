using Engine.Drawing;

/// <summary>What the garden does when the player wants night there, or not. Set by the garden.</summary>
public interface IGardenNight
{
    bool IsNightTime { get; }
    bool IsNight { get; set; }
}

/// <summary>The player's settings for scripts. A switch is only remembered: who changes one also changes what it governs.</summary>
public static class SettingExport
{
    const string Music = "setting_music", Sound = "setting_sound", LocalNotification = "setting_local_notification", GardenNight = "setting_gardennight";

    static SettingExport() => World.Renewed += static () => Garden = null;

    public static IGardenNight? Garden { get; set; }

    public static bool IsMusicOn() => IsOn(Music);
    public static bool IsSoundOn() => IsOn(Sound);
    public static bool IsLocalNotificationOn() => IsOn(LocalNotification);
    public static bool IsGardenNightOn() => IsOn(GardenNight);

    public static void ChangeMusic(bool on) => Change(Music, on);
    public static void ChangeSound(bool on) => Change(Sound, on);
    public static void ChangeLocalNotification(bool on) => Change(LocalNotification, on);

    /// <summary>By day there is never night. Tells whether the garden has changed.</summary>
    public static bool ChangeGardenNight(bool on)
    {
        Change(GardenNight, on);
        if (Garden is not { } garden || garden.IsNight == on || on && !garden.IsNightTime) return false;
        garden.IsNight = on;
        return true;
    }

    static bool IsOn(string key) => Preferences.GetInt(key, 1) > 0;
    static void Change(string key, bool on) => Preferences.SetInt(key, on ? 1 : 0);

    public static void SetQualityLevel(int level) => GameQualityLevel.Instance.SetQualityLevel(level);

    /// <summary>The refinements of the main camera's picture. The quality level decides which of them this machine can have at all.</summary>
    public static bool IsPostProcessEnabled() => PostProcess.Exists(static one => one.Enabled);
    public static void SetPostProcessEnable(bool on) => PostProcess.ForEach(one => one.Enabled = on);

    /// <summary>The shade in corners, one of these refinements.</summary>
    public static bool IsSSAOEnabled() => PostProcess.Exists(static one => one is AmbientOcclusion { Enabled: true });
    public static void SetSSAOEnable(bool on) => PostProcess.FindAll(static one => one is AmbientOcclusion).ForEach(one => one.Enabled = on);

    /// <summary>Water paints its reflections by itself: there is nothing to switch.</summary>
    public static bool IsReflectEnabled() => false;
    public static void SetReflectEnable(bool on) { }

    public static bool IsShadowEnabled() => Shadows.Exists(static one => one.Enabled);
    public static void SetShadowEnable(bool on) => Shadows.ForEach(one => one.Enabled = on);

    static List<BakedShadows> Shadows => Scenes.FindAll<BakedShadows>(inactiveToo: true);

    static List<Refinement> PostProcess
    {
        get
        {
            var found = new List<Refinement>();
            CameraManager.GetIntance()?.DefaultCamera.OrNone()?.Object.GetAll(found);
            return found;
        }
    }

    /// <summary>Opens a web page.</summary>
    public static void OpenURL(string url) => Links.Open(url);

    /// <summary>The pages that the account platform has named.</summary>
    public static string UserAgreement() => GameClient.Instance.UserAgreement;
    public static string PrivacyClause() => GameClient.Instance.PrivacyClause;

    /// <summary>Not empty when the player's progress is linked to an account.</summary>
    public static string IsBind() => GameClient.Instance.VovedizadaAssociateCode;

    public static void BindFacebook() => SettingService.Instance.BindFacebook();
    public static void BindGoogle() => SettingService.Instance.BindGoogle();

    /// <summary>Tells a player who has linked an account that there can be only one.</summary>
    public static void BindAccount()
    {
        if (!Connection.IsOnlineMode) LoginPopups.Show("NoNetworkConnection_Tips");
        else if (LoginModule.Instance.IsBindAccount) LoginPopups.Show("BindAccount_Fail_Tip2");
    }

    public static void OpenFBHomePage()
    {
        if (SettingService.IsConnected()) VovedizadaSDK.Instance.OpenFBHomePage();
    }
}
