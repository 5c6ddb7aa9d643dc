namespace Engine.Motion;

/// <summary>The day of the world, the same in all its places. It begins at the computer's hour and then passes faster, so that everybody sees an evening.</summary>
public sealed class Day
{
    /// <summary>After how many minutes it is how late: evenings last longest, as they are loveliest, and nights are short.</summary>
    static readonly (double Minute, double Hour)[] Course = [(0, 0), (8, 5), (46, 17.5), (80, 22.5), (84, 24)];

    static readonly double Length = Course[^1].Minute;

    double begun = MinuteAt(DateTime.Now.TimeOfDay.TotalHours) - Played;

    static Day Current => PerWorld<Day>.Current;

    static double Played => Time.Now / 60;

    /// <summary>From 0 to below 24.</summary>
    public static float Hour
    {
        get => HourAt((Current.begun + Played) % Length);
        set => Current.begun = MinuteAt(value % 24) - Played + Length;
    }

    static float HourAt(double minute)
    {
        var next = 1;
        while (Course[next].Minute <= minute) next++;
        var (from, to) = (Course[next - 1], Course[next]);
        return (float)(from.Hour + (to.Hour - from.Hour) * (minute - from.Minute) / (to.Minute - from.Minute));
    }

    static double MinuteAt(double hour)
    {
        var next = 1;
        while (Course[next].Hour <= hour) next++;
        var (from, to) = (Course[next - 1], Course[next]);
        return from.Minute + (to.Minute - from.Minute) * (hour - from.Hour) / (to.Hour - from.Hour);
    }
}
