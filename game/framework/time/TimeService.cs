/// <summary>The game's clock: the server's time, carried on by the device's clock. It announces each new day once, at 00:00 UTC.</summary>
public sealed class TimeService : Singleton<TimeService>
{
    public enum TimeUpdateMode { DateTime, SystemUptime }
    public enum TimeSyncStatus { None, ServerSynced, OfflineSynced }

    const int SecondsOfDay = 86400;

    TimeUpdateMode timeUpdateMode;
    TimeSyncStatus timeSyncStatus;
    uint mServerTimestampLastSync, localTimestampLastSync;
    int mCurrDayOfYear, mLastCrossDayOfYear;   // 0 when none

    public bool IsTimeCheat { get; set; }

    /// <summary>From now on a server's older time does not turn the clock back.</summary>
    public void Initialize() => timeUpdateMode = TimeUpdateMode.SystemUptime;

    protected override void OnInit() => GameEventManager.Instance.RegisterEvent(GameEventDefine.ON_LOGOUT, OnLogout);

    protected override void OnRelease() => GameEventManager.Instance.UnregisterEvent(GameEventDefine.ON_LOGOUT, OnLogout);

    /// <summary>The server's time as it last came, and what this computer's clock showed then.</summary>
    public (uint Server, uint Device) LastSync => (mServerTimestampLastSync, localTimestampLastSync);

    public bool HasSyncServerTime() => mServerTimestampLastSync != 0;

    /// <summary>Unix seconds. A device clock that was set back holds the time until it has caught up.</summary>
    public uint GetCurrentTimestamp()
    {
        var device = DeviceTimestamp;
        if (!HasSyncServerTime()) return device;
        return mServerTimestampLastSync + (device > localTimestampLastSync ? device - localTimestampLastSync : 0);
    }

    static uint DeviceTimestamp => (uint)TimeUtil.TotalSeconds;

    public void SyncServerTime(uint serverTimestamp)
    {
        if (serverTimestamp == 0)
        {
            VXDebug.LogError("[TimeService] server timestamp is 0");
            return;
        }
        var isFirst = timeSyncStatus != TimeSyncStatus.ServerSynced;
        if (!isFirst && timeUpdateMode == TimeUpdateMode.SystemUptime && serverTimestamp < GetCurrentTimestamp()) return;

        localTimestampLastSync = DeviceTimestamp;
        mServerTimestampLastSync = serverTimestamp;
        timeSyncStatus = TimeSyncStatus.ServerSynced;
        FollowDay();
        LuaService.Instance.FireEvent("OnSyncServerTime");
        if (isFirst) GameEventManager.Instance.RaiseEvent(GameEventDefine.FIRST_SYNC_SERVER_TIME);
    }

    /// <summary>The server may tell of a new day before the timer does.</summary>
    void FollowDay()
    {
        var before = mCurrDayOfYear;
        mCurrDayOfYear = TimeUtil.UniversalTimeFromUnixTime(mServerTimestampLastSync).DayOfYear;
        if (before == 0 || before == mCurrDayOfYear) WaitForNextDay();
        else OnCrossDay(null);
    }

    void WaitForNextDay()
    {
        var now = TimeUtil.UniversalTimeFromUnixTime(GetCurrentTimestamp());
        var due = SecondsOfDay - (int)now.TimeOfDay.TotalSeconds;
        TimerManager.Instance.TimerStart(OnCrossDay, null, due, -1);
    }

    /// <summary>A device that slept may wake several days after the one that the timer was for: the day that it is now counts.</summary>
    void OnCrossDay(object? _)
    {
        WaitForNextDay();   // first: neither a day announced before nor a failing listener may leave no timer
        var today = TimeUtil.UniversalTimeFromUnixTime(GetCurrentTimestamp()).DayOfYear;
        if (today == mLastCrossDayOfYear) return;
        mLastCrossDayOfYear = today;
        LuaService.Instance.FireEvent("OnCrossDay");
        GameEventManager.Instance.RaiseEvent(GameEventDefine.OnCrossDay);
    }

    void OnLogout(GameEventArgs? args)
    {
        TimerManager.Instance.TimerDispose(OnCrossDay);
        (mCurrDayOfYear, mLastCrossDayOfYear) = (0, 0);
        (mServerTimestampLastSync, localTimestampLastSync) = (0, 0);
        timeSyncStatus = TimeSyncStatus.None;
        IsTimeCheat = false;
    }

    /// <summary>The start of the day that the player sees on the wall.</summary>
    public uint GetToday00TimeStamp() => GetSomeday00TimeStamp(GetCurrentTimestamp());

    public uint GetToday24TimeStamp() => GetToday00TimeStamp() + SecondsOfDay;

    public uint GetSomeday00TimeStamp(uint timeStamp) => timeStamp - (uint)TimeUtil.LocalTimeFromUnixTime(timeStamp).TimeOfDay.TotalSeconds;

    public uint GetSomeday24TimeStamp(uint timeStamp) => GetSomeday00TimeStamp(timeStamp) + SecondsOfDay;

    /// <summary>The last second of the coming Sunday.</summary>
    public uint GetThisWeek24TimeStamp()
    {
        var now = GetCurrentTimestamp();
        var local = TimeUtil.LocalTimeFromUnixTime(now);
        var daysToSunday = (7 - (int)local.DayOfWeek) % 7;
        return now + (uint)(local.Date.AddDays(daysToSunday + 1).AddSeconds(-1) - local).TotalSeconds;
    }

    public string DumpTime()
    {
        var lines = Line("当前客户端时间", GetCurrentTimestamp()) + Line("当前设备时间", DeviceTimestamp)
            + Line("上次同步时的服务器时间", mServerTimestampLastSync) + Line("上次同步时的设备时间", localTimestampLastSync);
        var countsUptime = timeUpdateMode == TimeUpdateMode.SystemUptime && timeSyncStatus == TimeSyncStatus.ServerSynced;
        return countsUptime ? lines + "上次同步时的设备运行时长: 0\n" : lines;

        static string Line(string label, uint time) => $"{label}: {TimeUtil.FormatTime(time)} - {time}\n";
    }
}
