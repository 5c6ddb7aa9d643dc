/// <summary>Events of a kind, one after the other.</summary>
sealed class FTrack(FEvent[] events)
{
    int current;   // the events before it are over or passed by

    /// <summary>Brings the events to a moment. False when one of them holds the sequence or has moved it.</summary>
    public bool Dispatch(float time)
    {
        while (current > 0 && time < events[current - 1].Until) current--;
        for (; current < events.Length; current++)
        {
            var next = events[current];
            if (time < next.At)
            {
                next.CallStop();
                return true;
            }
            var isOver = time >= next.Until;
            if (next.Enabled && !next.IsPassedOver && !next.Bring(MathF.Min(time, next.Until), isOver)) return false;
            if (!isOver) return true;
        }
        return true;
    }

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
