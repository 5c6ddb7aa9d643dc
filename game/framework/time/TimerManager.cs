/// <summary>Timers on the device's clock. A timer is known by its callback: starting it again replaces it.</summary>
/// <remarks>A clock that is set forward makes them due, as a night's sleep of the device does. One that is set back holds none of them.</remarks>
public sealed class TimerManager : Singleton<TimerManager>
{
    readonly List<TimerInfo?> mTimers = [];
    DateTime deviceTime;
    TimeSpan setBack;

    /// <summary>The device's time without its steps back.</summary>
    DateTime Now
    {
        get
        {
            var now = TimeUtil.Now;
            if (now < deviceTime) setBack += deviceTime - now;
            deviceTime = now;
            return now + setBack;
        }
    }

    /// <param name="due">Seconds until the first call; 0 or less means the next frame.</param>
    /// <param name="period">Seconds between later calls; below 1 there are none.</param>
    public void TimerStart(Action<object?> callback, object? state, int due, int period)
    {
        var timer = new TimerInfo(callback, state, Now.AddSeconds(due), period);
        var at = Find(callback);
        if (at < 0) mTimers.Add(timer);
        else mTimers[at] = timer;
    }

    public void TimerDispose(Action<object?> callback)
    {
        if (Find(callback) is >= 0 and var at) mTimers[at] = null;
    }

    int Find(Action<object?> callback)
    {
        for (var i = 0; i < mTimers.Count; i++)
            if (mTimers[i]?.Callback == callback) return i;
        return -1;
    }

    /// <summary>Calls what is due. Timers started meanwhile are visited too; a failing callback leaves the rest to the next frame.</summary>
    protected override void OnUpdate()
    {
        if (mTimers.Count == 0) return;
        var now = Now;
        for (var i = 0; i < mTimers.Count; i++)
        {
            if (mTimers[i] is not { } timer || timer.EndTime > now) continue;
            if (timer.Period < 1) mTimers[i] = null;
            else timer.EndTime = Now.AddSeconds(timer.Period);
            timer.Callback(timer.State);
        }
        mTimers.RemoveAll(static timer => timer is null);
    }

    sealed class TimerInfo(Action<object?> callback, object? state, DateTime endTime, int period)
    {
        public readonly Action<object?> Callback = callback;
        public readonly object? State = state;
        public readonly int Period = period;
        public DateTime EndTime = endTime;
    }
}
