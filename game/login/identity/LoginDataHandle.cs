/*
 * Holds one record of the last login in memory and mirrors it to a file under the persistent
 * folder. The setters here pass through Change, which edits the record and then writes the whole
 * of it; code that edits Data directly must call SaveData itself. Initialize swaps in the record
 * read from disk, so it belongs before the first edit: what was set earlier is replaced. The same
 * record also carries the pair of server and device times, the highest level reached and the wait
 * after failed logins.
 */
using Core;
/// <summary>Why the last login's platform is written down.</summary>
public enum kRefreshOfflineLogin { MSDKLoginBegin, MSDKLoginFail, MSDKLoginSuccess, PCLogin, Logout }

/// <summary>Keeps <see cref="OfflineLoginData"/>: whatever is set is on the disk at once.</summary>
public sealed class LoginDataHandle : Singleton<LoginDataHandle>
{
    public const short FrequencyLimit_Level_1 = 3, FrequencyLimit_Level_2 = 6, FrequencyLimit_Seconds_1 = 10, FrequencyLimit_Seconds_2 = 300;

    OfflineLoginData mOfflineLoginData = new();

    static string File => Folders.Persistent + "/offlog.dat";

    /// <summary>To be saved by whoever changes it.</summary>
    public OfflineLoginData Data => mOfflineLoginData;

    public bool payTokenExpire
    {
        get => Data.payTokenExpire;
        set => Change(data => data.payTokenExpire = value);
    }

    /// <summary>
    /// Puts another object in place of the old one, so a reference taken from Data before this call
    /// is no longer the one that gets saved.
    /// </summary>
    public void Initialize() => mOfflineLoginData = DataSyncFileSystem.Read<OfflineLoginData>(File);

    public void SaveData() => DataSyncFileSystem.Write(File, mOfflineLoginData);

    protected override void OnInit()
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.FIRST_SYNC_SERVER_TIME, KeepTime);
        App.PauseChanged += KeepTimeAtPause;
        // Asking for the level must not create this singleton, hence the check of IsCreated and
        // the 0.
        GameHelper.MaxLevelIndex = static () => IsCreated ? Instance.Data.maxLevelIndex : 0;
    }

    protected override void OnRelease()
    {
        // The event would otherwise go on calling, and keep alive, a released object.
        App.PauseChanged -= KeepTimeAtPause;
        SaveData();
    }

    void KeepTimeAtPause(bool isPaused)
    {
        // Before the first sync there is no server time worth keeping, and the pair already on
        // disk would be overwritten.
        if (isPaused && TimeService.Instance.HasSyncServerTime()) KeepTime(null);
    }

    void KeepTime(GameEventArgs? args) => SetTimestampLastSync(TimeService.Instance.LastSync.Server, TimeService.Instance.LastSync.Device);

    void Change(Action<OfflineLoginData> change)
    {
        change(Data);
        SaveData();
    }

    public bool HasData() => Data.platform != NetworkPlatform.None;

    public int GetOfflineLoginPlatform() => (int)Data.platform;

    public void RefreshOfflineLogin(kRefreshOfflineLogin type, NetworkPlatform platform, string openid) => Change(data =>
    {
        // A success clears the flag for good, as true & false is false and nothing here sets it
        // again; other types leave it as it was. Platform and openid are replaced whatever the
        // type.
        data.firstLogin &= type != kRefreshOfflineLogin.MSDKLoginSuccess;
        (data.platform, data.openid) = (platform, openid);
    });

    public void ClearGuestLoginOfflineData()
    {
        // Other platforms keep their login, and the file is not written.
        if (Data.platform == NetworkPlatform.Guest) Change(static data => (data.platform, data.openid) = (NetworkPlatform.None, ""));
    }

    public void SetUserInfo(string uid, string userName, string userIcon, string userGameName, string accountId) => Change(data =>
    {
        data.uid = uid;
        data.userPlatformName = userName;
        data.userPlatformIcon = userIcon;
        data.userGameName = userGameName;
        data.accountId = accountId;
    });

    /// <param name="platform">Taken for the callers' convenience.</param>
    public void SetConnectInfo(NetworkPlatform platform, string url) => Change(data => data.url = url);

    /// <summary>
    /// Both go into one change, so the file never holds a server time beside the device time of
    /// another sync.
    /// </summary>
    public void SetTimestampLastSync(uint server, uint local) => Change(data => (data.serverTimestampLastSync, data.localTimestampLastSync) = (server, local));

    public void SetTimestampLastActive(uint local) => Change(data => data.localTimestampLastActive = local);

    public void SetIsiOSAudit(bool value) => Change(data => data.isiOSAudit = value);

    public void SetMaxLevelIndex(int index)
    {
        // The value only rises: an equal or lower index changes nothing and writes nothing.
        if (index > Data.maxLevelIndex) Change(data => data.maxLevelIndex = index);
    }

    /// <summary>Whole seconds for which the player may not try again. More than the most allowed, as after a changed clock, is cut to that.</summary>
    public int CheckLoginFailFrequencyLimit()
    {
        if (GameConfig.Instance.IsDevelopment && Preferences.GetInt("SwitchMSDKContiniousFails") == 1) return 0;
        // Negative ticks would make the constructor throw. 0 becomes the year 1, which leaves a
        // negative rest and so no wait.
        var left = new DateTime(Math.Max(Data.endtimeLoginFrequencyLimit, 0), DateTimeKind.Utc) - TimeUtil.Now;
        if (left <= TimeSpan.Zero) return 0;
        // With 5 failures the most is 10 seconds, with 6 it is 300.
        var most = Data.countLoginFail < FrequencyLimit_Level_2 ? FrequencyLimit_Seconds_1 : FrequencyLimit_Seconds_2;
        // Rounding comes before the comparison: 10.4 seconds left count as 10 and pass a limit of
        // 10, while 10.6 become 11 and are cut.
        if (Math.Round(left.TotalSeconds) is var seconds && seconds <= most) return (int)seconds;
        // The shortened end is stored, so that the wait runs down from here. With 2 failures and
        // 4000 seconds left this returns 10, and three seconds later 7; unsaved, each call would
        // start again at 10.
        Change(data => data.endtimeLoginFrequencyLimit = TimeUtil.Now.AddSeconds(most).Ticks);
        return most;
    }
}
