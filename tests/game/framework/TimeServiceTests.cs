/*
 * Checks a clock that takes its time from the server and carries it on with the device's clock.
 * The device clock is set by hand and Pass moves it, then runs one frame so the service can
 * notice. A list collects the announcements of a new day and of a first sync. The last test sets a
 * device eight hours ahead of UTC and works out the bounds of day and week.
 */
using Xunit;

namespace Tests.Framework;

public class TimeServiceTests : ScriptTest
{
    const uint BeforeMidnight = 1704153570;   // 2024-01-01 23:59:30 UTC

    readonly HandClock device = HandClock.At(1_700_000_100);
    readonly List<string> heard = [];

    public TimeServiceTests()
    {
        TimeUtil.DeviceClock = device;
        foreach (var name in new[] { "OnCrossDay", "FirstSyncServerTime" }) GameEventManager.Instance.RegisterEvent(name, _ => heard.Add(name));
    }

    static TimeService Clock => TimeService.Instance;

    void Pass(int seconds)
    {
        device.Now = device.Now.AddSeconds(seconds);
        // The frame has zero length; the time that passes comes from the device clock alone.
        Step(1, 0);
    }

    [Fact]
    public void The_clock_follows_the_server_and_never_goes_back()
    {
        Clock.Initialize();
        Assert.False(Clock.HasSyncServerTime());
        Assert.Equal(1_700_000_100u, Clock.GetCurrentTimestamp());

        Clock.SyncServerTime(1_700_000_000);
        Pass(50);
        // The device was 100 seconds ahead of the server, and that difference is kept: 50 seconds
        // later it shows 150, the service 50.
        Assert.Equal(1_700_000_050u, Clock.GetCurrentTimestamp());
        Clock.SyncServerTime(1_700_000_049);
        // A server time one second behind does not pull the clock back.
        Assert.Equal(1_700_000_050u, Clock.GetCurrentTimestamp());
        Pass(-3600);
        // With the device set back by an hour, the result stops at the synced 1_700_000_000 and
        // does not follow it further down.
        Assert.Equal(1_700_000_000u, Clock.GetCurrentTimestamp());

        Clock.SyncServerTime(0);
        Assert.Equal(["[TimeService] server timestamp is 0"], Errors);
        GameEventManager.Instance.RaiseEvent("On_Logout");
        Assert.False(Clock.HasSyncServerTime());
        Clock.SyncServerTime(5);
        // Logging out forgets the sync, so the next one counts as a first again, even with a far
        // smaller time.
        Assert.Equal(["FirstSyncServerTime", "FirstSyncServerTime"], heard);
    }

    [Fact]
    public void A_new_day_is_announced_once_whoever_tells_of_it_first()
    {
        Start();
        Heard();
        device.Now = DateTime.UnixEpoch.AddSeconds(BeforeMidnight);
        Clock.Initialize();
        Clock.SyncServerTime(BeforeMidnight);
        heard.Clear();
        // 23:59:30 and 29 seconds is 23:59:59, still the old day; the next second brings midnight.
        Pass(29);
        Assert.Empty(heard);
        Pass(1);
        Pass(3);
        Clock.SyncServerTime(BeforeMidnight + 33);
        Assert.Equal(["OnCrossDay"], heard);
        Assert.Equal("OnSyncServerTime; OnCrossDay; OnSyncServerTime", Heard());

        // It is now 00:00:03, and 3 + 86396 = 86399, the last second of that day.
        Pass(86396);
        Assert.Single(heard);
        Pass(1);
        Assert.Equal(["OnCrossDay", "OnCrossDay"], heard);

        Clock.SyncServerTime(BeforeMidnight + 3 * 86400);   // the server is a day ahead of the timer
        Assert.Equal(3, heard.Count);
    }

    [Fact]
    public void Days_that_the_device_slept_through_are_announced_as_one()
    {
        Clock.SyncServerTime(BeforeMidnight);
        Pass(3 * 86400);
        Clock.SyncServerTime(BeforeMidnight + 3 * 86400 + 1);
        // Three midnights went by in one frame and give one announcement; the sync a second later
        // adds none.
        Assert.Equal(["FirstSyncServerTime", "OnCrossDay"], heard);
        Pass(86400);
        Assert.Equal(3, heard.Count);
    }

    [Fact]
    public void Days_and_weeks_are_the_players_own()
    {
        TimeUtil.DeviceClock = HandClock.At(1704130200, hoursFromUtc: 8);   // Monday 17:30 UTC, there 01:30 on Tuesday
        Assert.Equal(1704124800u, Clock.GetToday00TimeStamp());
        Assert.Equal(1704124800u + 86400, Clock.GetToday24TimeStamp());
        // 1704124800 + 6 * 86400 - 1, the last second of Sunday. The day's end above is the next
        // midnight itself, without the second taken off.
        Assert.Equal(1704643199u, Clock.GetThisWeek24TimeStamp());
        Assert.Equal("2024-01-02 01:30:00", TimeExport.GetCurTimeToString(1704130200));

        TimeUtil.DeviceClock = HandClock.At(1704612600, hoursFromUtc: 8);   // Sunday there
        // Sunday closes the week that began on Monday, so the end is the same as on Tuesday, not a
        // week later.
        Assert.Equal(1704643199u, Clock.GetThisWeek24TimeStamp());
    }
}
