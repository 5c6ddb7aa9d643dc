/// <summary>Events of a kind, one after the other.</summary>
sealed class FTrack(FEvent[] events)
{
    const float Tolerance = 0.001f;   // seconds: what ends where something else begins does so in the same frame

    int current;   // the events before it are over or passed by

    /// <summary>Brings the events to a moment. False when one of them holds the sequence or has moved it.</summary>
    public bool Dispatch(float time)
    {
        while (current > 0 && !HasCome(events[current - 1].Until, time)) current--;
        for (; current < events.Length; current++)
        {
            var next = events[current];
            if (!HasCome(next.At, time))
            {
                next.CallStop();
                return true;
            }
            var isOver = HasCome(next.Until, time);
            if (next.Enabled && !next.IsPassedOver && !next.Bring(MathF.Min(time, next.Until), isOver)) return false;
            if (!isOver) return true;
        }
        return true;
    }

    /// <summary>The same for a sequence that plays backwards: what began after the moment is undone.</summary>
    /// <param name="before">Where the play head was: what lies between happens all the same, and is undone a step later.</param>
    public bool DispatchBackwards(float time, float before)
    {
        for (var i = events.Length - 1; i >= 0; i--)
        {
            var happening = events[i];
            if (!HasCome(time, happening.Until)) return true;
            if (!HasCome(happening.At, time) && (happening.HasTriggered || !HasCome(happening.At, before))) happening.CallStop();
            else if (happening.Enabled && !happening.Bring(MathF.Max(time, happening.At), isOver: false)) return false;
        }
        return true;
    }

    static bool HasCome(float moment, float time) => time > moment - Tolerance;

    /// <summary>The play head jumps forwards.</summary>
    public void Skip(float from, float to)
    {
        foreach (var happening in events) happening.Skip(from, to);
    }

    public void Stop()
    {
        for (var i = events.Length - 1; i >= 0; i--) events[i].CallStop();
        current = 0;
    }

    public void EachRunning(Action<FEvent> tell)
    {
        foreach (var happening in events)
            if (happening is { HasTriggered: true, HasFinished: false }) tell(happening);
    }

    public void Preload()
    {
        foreach (var happening in events) happening.CallPreload();
    }
}
