using Engine.Motion;

/// <summary>What happens at certain minutes while the player is in a garden. Who knows of such things adds them whenever a garden is entered.</summary>
public sealed class CronService : Singleton<CronService>
{
    const float SecondsBetweenLooks = 30;

    readonly List<(CronSchedule Schedule, Action<int> Action, int Row)> cronJobs = [];
    DateTime last = MinuteOf(DateTime.Now);
    bool isInGarden;
    float untilNext;

    protected override void OnInit()
    {
        LifeCycleService.Instance.onGameResumeEvent += LookSoon;
        var events = GameEventManager.Instance;
        events.RegisterEvent(GameEventDefine.ENTER_GARDEN, OnEnterGarden);
        events.RegisterEvent(GameEventDefine.LEAVE_GARDEN, OnLeaveGarden);
        events.RegisterEvent(GameEventDefine.ON_LOGOUT, OnLeaveGarden);
    }

    /// <param name="schedule">As <see cref="CronSchedule"/> reads it.</param>
    /// <param name="action">Called with the row.</param>
    public void AddJob(string schedule, Action<int> action, int row)
    {
        cronJobs.Add((new CronSchedule(schedule), action, row));
        LookSoon();
    }

    void LookSoon() => untilNext = 0;

    void OnEnterGarden(GameEventArgs? arg)
    {
        isInGarden = true;
        LookSoon();
    }

    void OnLeaveGarden(GameEventArgs? arg)
    {
        isInGarden = false;
        cronJobs.Clear();
    }

    protected override void OnUpdate()
    {
        if (!isInGarden || cronJobs.Count == 0 || !LifeCycleService.Instance.isPlaying || (untilNext -= Time.Delta) > 0) return;
        untilNext = SecondsBetweenLooks;
        CheckTime(Now);
    }

    /// <summary>Minutes are the player's, as they have to pass one after the other; the hour is the one that they see, so that nobody says good night in the sun.</summary>
    static DateTime Now => DateTime.Now is var now ? now.AddHours((int)DayClock.Now - now.Hour) : now;

    /// <summary>Does what this minute brings, once.</summary>
    public void CheckTime(DateTime now)
    {
        if (MinuteOf(now) == last) return;
        last = MinuteOf(now);
        foreach (var (schedule, action, row) in cronJobs.ToArray())
        {
            if (!schedule.isTime(now)) continue;
            try
            {
                action(row);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);   // the others still come
            }
        }
    }

    static DateTime MinuteOf(DateTime time) => time.AddTicks(-(time.Ticks % TimeSpan.TicksPerMinute));
}
