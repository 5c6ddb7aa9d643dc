/*
 * Checks CronSchedule, which tells whether a time fits a cron expression, and CronService, which
 * runs jobs by such expressions. Schedules are asked directly about a fixed time. Jobs are added
 * to the shared clock, and CheckTime makes those that are due put their numbers into done. Jobs
 * belong to a stay in a garden: Enter raises the event that begins one, so it comes before AddJob.
 */
using Tests.Engine;
using Xunit;

namespace Tests.Gardens;

/// <summary>Some things in gardens happen by the player's clock.</summary>
public class ScheduleTests : WorldTest
{
    static CronService Clock => CronService.Instance;
    readonly List<int> done = [];

    /// <summary>
    /// An example to trace: 5-10/3 takes the multiples of 3 from 5 up to but not including 10,
    /// which are 6 and 9. Likewise 0-30/10 gives 0, 10 and 20, while 0-30 without a step includes
    /// 30.
    /// </summary>
    [Theory]
    //          minute hour day month weekday   in 2026, where it begins on a Thursday
    [InlineData("0 8 * * *", "03-02 08:00", true)]
    [InlineData("0 8 * * *", "03-02 20:00", false)]
    [InlineData("*/15 9-17 * * 1-5", "03-02 17:45", true)]      // a Monday
    [InlineData("*/15 9-17 * * 1-5", "03-02 17:50", false)]
    [InlineData("*/15 9-17 * * 1-5", "03-02 18:00", false)]
    [InlineData("*/15 9-17 * * 1-5", "03-07 09:00", false)]     // a Saturday
    [InlineData("0-30/10 * * * *", "03-02 08:20", true)]
    [InlineData("0-30/10 * * * *", "03-02 08:30", false)]       // a stepped range leaves out its end
    [InlineData("0-30 * * * *", "03-02 08:30", true)]
    [InlineData("5-10/3 * * * *", "03-02 08:05", false)]        // steps are multiples of their number
    [InlineData("5-10/3 * * * *", "03-02 08:09", true)]
    [InlineData("0 0 */5 * *", "03-05 00:00", true)]
    [InlineData("0 0 */5 * *", "03-01 00:00", false)]
    [InlineData("0 12 1 * 0", "03-01 12:00", true)]             // the first, and a Sunday
    [InlineData("0 12 1 * 0", "04-01 12:00", false)]
    [InlineData("0 12 1 * 0", "03-08 12:00", false)]
    [InlineData("1,2,99 * * * *", "03-02 08:02", true)]
    [InlineData("1-5,7 * * * *", "03-02 07:03", true)]          // what follows the range counts as the hour
    [InlineData("1-5,7 * * * *", "03-02 08:03", false)]
    [InlineData("* * * 6 *", "03-02 08:00", false)]
    public void A_schedule_knows_its_minutes(string expression, string time, bool expected)
    {
        Assert.Equal(expected, new CronSchedule(expression).isTime(DateTime.Parse("2026-" + time)));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("")]
    [InlineData("every morning")]
    [InlineData("0 8 * *")]
    public void What_is_no_schedule_is_told_once_and_never_comes(string expression)
    {
        Assert.False(new CronSchedule(expression).isTime(new DateTime(2026, 3, 2, 8, 0, 0)));
        // The constructor and isTime together must log exactly one error.
        Assert.Single(Errors);
    }

    [Fact]
    public void Each_minute_happens_once_and_whoever_fails_keeps_nobody_else_from_coming()
    {
        Enter();
        // The failing job is added first, so that job 2 shows that others still run. 08:00:35
        // falls into a minute already done, so job 1 fails at 08:00 and 08:01, job 2 runs at both,
        // and job 3 runs at 09:01.
        Clock.AddJob("* 8 * * *", _ => throw new InvalidOperationException("overslept"), 1);
        Clock.AddJob("* 8 * * *", done.Add, 2);
        Clock.AddJob("* 9 * * *", done.Add, 3);
        foreach (var time in (string[])["08:00:05", "08:00:35", "08:01:05", "09:01:05"]) Clock.CheckTime(DateTime.Parse("2026-03-02 " + time));
        Assert.Equal([2, 2, 3], done);
        Assert.Equal(2, Errors.Count);
    }

    [Fact]
    public void Who_leaves_the_garden_leaves_its_plans_behind()
    {
        Enter();
        Clock.AddJob("* * * * *", done.Add, 1);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.LEAVE_GARDEN, new GameEventDefine.LeaveGardenArg());
        // The player is in a garden again, so the empty list can only come from the job being
        // gone.
        Enter();
        Clock.CheckTime(new DateTime(2026, 3, 2, 8, 0, 0));
        Assert.Empty(done);
    }

    static void Enter()
    {
        _ = Clock;   // it must be there to hear of it
        GameEventManager.Instance.RaiseEvent(GameEventDefine.ENTER_GARDEN, new GameEventDefine.EnterGardenArg { gardenId = 1 });
    }
}
