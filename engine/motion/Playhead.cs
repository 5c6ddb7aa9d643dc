namespace Engine.Motion;

/// <summary>What happens when a clip reaches its end.</summary>
public enum Wrap
{
    /// <summary>It stops there.</summary>
    Once,
    Loop,
    PingPong,

    /// <summary>It holds its last pose and goes on playing.</summary>
    Clamp,
}

/// <summary>Something that a clip says at a certain time: for keyframe clips the method to call, for skeletons a free name.</summary>
public sealed record TimedEvent(float Time, string Name, object? Argument = null);

/// <summary>Events in the order in which they are given and in the order of time.</summary>
sealed class EventList(TimedEvent[] given)
{
    public readonly TimedEvent[] Given = given;
    public readonly TimedEvent[] ByTime = [.. given.OrderBy(static e => e.Time)];
}

/// <summary>A place on a time line. It moves from one event or end to the next, so that whoever hears of one may change the play.</summary>
struct Playhead
{
    const float Tolerance = 1e-5f;   // sums of frame times fall short of round numbers

    EventList? events;
    int next;       // the first event ahead when moving forward
    bool turned;    // on the way back of a ping-pong

    /// <summary>The end was told, and nothing comes after it.</summary>
    public bool IsOver { get; private set; }

    public float Time { get; private set; }

    /// <summary>How many ends were passed and played over.</summary>
    public int Rounds { get; private set; }

    public static Playhead At(float time) => new() { Time = time };

    /// <summary>Moves on, at most to the next event or end, and takes the way from the seconds left; false once they are used up.</summary>
    /// <param name="passed">The event, or null at an end.</param>
    public bool Advance(ref float seconds, float length, Wrap wrap, EventList list, out TimedEvent? passed)
    {
        passed = null;
        var forward = seconds >= 0 != turned;
        var left = Math.Abs(seconds);
        if (left == 0) return false;
        if (events != list) Meet(list, forward);

        var ahead = forward ? next : next - 1;
        var place = ahead >= 0 && ahead < list.ByTime.Length ? list.ByTime[ahead].Time : forward ? float.MaxValue : float.MinValue;
        var end = forward ? length : 0;
        var distance = Math.Max(0, forward ? Math.Min(place, end) - Time : Time - Math.Max(place, end));
        if (distance > 0) IsOver = false;
        if (distance > left + Tolerance)
        {
            Time += forward ? left : -left;
            seconds = 0;
            return false;
        }

        seconds = MathF.CopySign(Math.Max(0, left - distance), seconds);
        if (forward ? place <= end : place >= end)
        {
            Time = place;
            next = forward ? ahead + 1 : ahead;
            passed = list.ByTime[ahead];
            return true;
        }
        Time = end;
        return PassEnd(ref seconds, length, wrap, forward);
    }

    bool PassEnd(ref float seconds, float length, Wrap wrap, bool forward)
    {
        if (wrap is Wrap.Once or Wrap.Clamp)
        {
            seconds = 0;
            if (IsOver) return false;
            return IsOver = true;
        }
        if (length <= 0) seconds = 0;
        var list = events!.ByTime;
        if (wrap == Wrap.PingPong)
        {
            Rounds++;
            turned = !turned;
            while (forward && next > 0 && list[next - 1].Time >= length) next--;      // what was said at the turn
            while (!forward && next < list.Length && list[next].Time <= 0) next++;
            return true;
        }
        Rounds += forward ? 1 : -1;
        Time = forward ? 0 : length;
        next = forward ? 0 : list.Length;
        return true;
    }

    /// <summary>Finds the place among the events; one exactly here is still to come, unless the play is under way.</summary>
    void Meet(EventList list, bool forward)
    {
        var skipsHere = forward == events is not null;
        events = list;
        next = 0;
        while (next < list.ByTime.Length && (skipsHere ? list.ByTime[next].Time <= Time : list.ByTime[next].Time < Time)) next++;
    }
}
