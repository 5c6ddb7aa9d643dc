/*
 * Checks timers against a clock that moves only by hand, and a worker thread against real time.
 * The constructor gives the test's clock to TimeUtil, and Pass moves that clock before it calls
 * Step, so timers are judged at the new time. Rings gather in heard through Ring, which is also
 * what TimerManager knows a timer by.
 */
using System.Collections.Concurrent;
using Tests.Engine;
using ThreadingFrame;
using Xunit;

namespace Tests.Framework;

/// <summary>A device clock that goes only when a test moves it, in a time zone of its choice.</summary>
public sealed class HandClock(DateTime start, int hoursFromUtc = 0) : TimeProvider
{
    /// <summary>
    /// Must not be of the local kind: GetUtcNow pairs it with an offset of zero, which
    /// DateTimeOffset refuses for local times elsewhere than at UTC.
    /// </summary>
    public DateTime Now = start;

    public static HandClock At(long unixSeconds, int hoursFromUtc = 0) => new(DateTime.UnixEpoch.AddSeconds(unixSeconds), hoursFromUtc);

    public override TimeZoneInfo LocalTimeZone { get; } =
        TimeZoneInfo.CreateCustomTimeZone("Test", TimeSpan.FromHours(hoursFromUtc), "Test", "Test");

    public override DateTimeOffset GetUtcNow() => new(Now, TimeSpan.Zero);
}

public class TimerTests : WorldTest
{
    readonly HandClock clock = HandClock.At(1_000_000);
    readonly List<object?> heard = [];

    public TimerTests() => TimeUtil.DeviceClock = clock;

    void Ring(object? state) => heard.Add(state);

    void Pass(int seconds)
    {
        clock.Now = clock.Now.AddSeconds(seconds);
        Step();
    }

    /// <summary>
    /// Both timers share Ring, so the second start drops the first: at 4 seconds the old one, due
    /// at 2, is silent.
    /// </summary>
    [Fact]
    public void A_timer_rings_once_and_starting_it_again_replaces_it()
    {
        TimerManager.Instance.TimerStart(Ring, "old", 2, 0);
        TimerManager.Instance.TimerStart(Ring, "new", 5, 0);
        Pass(4);
        Assert.Empty(heard);
        Pass(1);
        Pass(60);
        Assert.Equal(["new"], heard);
    }

    /// <summary>
    /// After the ring at 0, the one at 7 stands for those due at 2, 4 and 6. The next is due at 7 +
    /// 2 = 9, so 8 stays silent.
    /// </summary>
    [Fact]
    public void A_late_repeating_timer_rings_once_and_counts_on_from_there()
    {
        TimerManager.Instance.TimerStart(Ring, null, 0, 2);
        Pass(0);
        Pass(7);
        Assert.Equal(2, heard.Count);
        Pass(1);
        Assert.Equal(2, heard.Count);
        Pass(1);
        Assert.Equal(3, heard.Count);
        TimerManager.Instance.TimerDispose(Ring);
        Pass(10);
        Assert.Equal(3, heard.Count);
    }

    /// <summary>
    /// A step back counts as no time: 1 + 0 + 1 seconds make the first ring.
    /// </summary>
    [Fact]
    public void A_clock_that_is_set_back_holds_no_timer()
    {
        TimerManager.Instance.TimerStart(Ring, null, 2, 2);
        Pass(1);
        Pass(-86400);
        Pass(1);
        Assert.Single(heard);
        Pass(86400);
        Pass(-3600);
        Pass(2);
        Assert.Equal(3, heard.Count);
    }

    /// <summary>
    /// The exception ends the round, so "after" waits for the next step although no time passes.
    /// </summary>
    [Fact]
    public void A_failing_timer_is_over_and_the_others_ring_a_frame_later()
    {
        TimerManager.Instance.TimerStart(_ => throw new InvalidOperationException("no"), null, 1, 0);
        TimerManager.Instance.TimerStart(Ring, "after", 1, 0);
        Pass(1);
        Assert.Empty(heard);
        Assert.Single(Errors);
        Pass(0);
        Assert.Equal(["after"], heard);
        Assert.Single(Errors);
    }

    [Fact]
    public void A_worker_keeps_the_order_and_survives_a_failing_task()
    {
        var done = new ConcurrentQueue<int>();
        var worker = new ThreadedWorker();
        using var end = new ManualResetEventSlim();
        for (var i = 0; i < 100; i++)
        {
            // The closures would otherwise share the loop's one variable and see its later values.
            var number = i;
            worker.PushTask(new ThreadingFrame.Task(() =>
            {
                if (number == 40) throw new InvalidOperationException("forty");
                done.Enqueue(number);
                // Set follows Enqueue, so all 99 numbers are in the queue once the wait ends.
                if (number == 99) end.Set();
            }));
        }
        Assert.True(end.Wait(10_000));
        worker.AbortThread();
        Assert.Equal(Enumerable.Range(0, 100).Where(number => number != 40), done);
        Assert.StartsWith("ThreadedWorker: System.InvalidOperationException: forty", Assert.Single(Errors));
    }
}
