/// <summary>The device's clock and calendar, and Unix seconds turned into dates and back.</summary>
public static class TimeUtil
{
    /// <summary>
    /// Needs the System prefix: in an expression here, the bare name DateTime would mean the method
    /// below.
    /// </summary>
    static readonly DateTime epoch = System.DateTime.UnixEpoch;

    /// <summary>Where the device's time and time zone come from; a test sets its own.</summary>
    public static TimeProvider DeviceClock
    {
        get => PerWorld<Device>.Current.Clock;
        set => PerWorld<Device>.Current.Clock = value;
    }

    public static DateTime Now => DeviceClock.GetUtcNow().UtcDateTime;

    public static double TotalSeconds => (Now - epoch).TotalSeconds;

    public static DateTime UniversalTimeFromUnixTime(long unixTime) => epoch.AddSeconds(unixTime);

    /// <summary>
    /// Takes the date as UTC, because subtracting ignores its Kind, and rounds to the nearest
    /// second rather than cutting off.
    /// </summary>
    public static long UniversalTimeToUnixTime(DateTime date) => (long)Math.Round((date - epoch).TotalSeconds);

    public static DateTime LocalTimeFromUnixTime(long unixTime) => ToLocal(UniversalTimeFromUnixTime(unixTime));

    public static string FormatTime(long timestamp) => LocalTimeFromUnixTime(timestamp).ToString("yyyy-MM-dd HH:mm:ss");

    /// <summary>
    /// Ticks are 100 nanoseconds counted from the year 1, not from the Unix epoch.
    /// </summary>
    public static DateTime DateTime(long ticks) => new(ticks, DateTimeKind.Utc);

    public static DateTime LocalTime(long ticks) => ToLocal(DateTime(ticks));

    /// <summary>
    /// Three decimals, so steps of 3.6 seconds: 5400 gives 1.5 and 100 gives 0.028.
    /// </summary>
    public static float GetShortHours(uint TimeInSecond) => MathF.Round(TimeInSecond / 3600f, 3);

    /// <summary>
    /// ConvertTimeFromUtc throws on a date of Kind Local; both callers pass Utc, which AddSeconds
    /// keeps from the epoch.
    /// </summary>
    static DateTime ToLocal(DateTime utc) => TimeZoneInfo.ConvertTimeFromUtc(utc, DeviceClock.LocalTimeZone);

    sealed class Device
    {
        public TimeProvider Clock = TimeProvider.System;
    }
}
