using System.Diagnostics;

namespace Engine;

/// <summary>The clocks: game time, which the scale stretches and stops, and real time.</summary>
public static class Time
{
    public const float FixedStep = 1f / 60;

    /// <summary>Scaled seconds of this frame.</summary>
    public static float Delta => Clock.Delta;
    public static float RealDelta => Clock.RealDelta;

    /// <summary>Scaled seconds since the world began.</summary>
    public static double Now => Clock.Now;
    public static double RealNow => Clock.RealNow;

    /// <summary>Frames since the world began; the first is 1.</summary>
    public static int Frame => Clock.Frame;

    /// <summary>0 stops game time, 1 is normal; at most 100.</summary>
    public static float Scale
    {
        get => Clock.Scale;
        set => Clock.Scale = Math.Clamp(value, 0, 100);
    }

    /// <summary>Frames per second that the host aims at.</summary>
    public static int TargetFrameRate { get; set; } = 60;

    /// <summary>The seconds that the last frame kept the machine busy; 0 while nobody sees the pictures, or where they don't keep a pace.</summary>
    public static float Work { get => Clock.Work; set => Clock.Work = value; }

    /// <summary>Frames follow each other without a rest, while the player waits for what needs many of them.</summary>
    public static bool IsHurried { get => Clock.IsHurried; set => Clock.IsHurried = value; }

    static Clock Clock => World.Current.Clock;
}

sealed class Clock
{
    const float LongestFrame = 1;     // a computer that slept a night must not play it back
    const double MostOwed = 1.0 / 3;   // after a stall the fixed steps go on instead of catching up
    long began;
    double owedToFixed;

    public float Scale = 1;
    public float Delta, RealDelta, Work;
    public double Now, RealNow;
    public int Frame;
    public bool IsHurried;

    /// <summary>How long this frame has been at work.</summary>
    public TimeSpan Spent => Stopwatch.GetElapsedTime(began);

    public void Advance(float realSeconds)
    {
        began = Stopwatch.GetTimestamp();
        Frame++;
        RealDelta = realSeconds;
        Delta = Math.Min(realSeconds, LongestFrame) * Scale;
        RealNow += realSeconds;
        Now += Delta;
        owedToFixed = Math.Min(owedToFixed + Delta, Math.Max(MostOwed, MostOwed * Scale));
    }

    public bool TakeFixedStep()
    {
        const double tolerance = 1e-6;   // a frame of exactly one step must not fall short by rounding
        if (owedToFixed + tolerance < Time.FixedStep) return false;
        owedToFixed -= Time.FixedStep;
        return true;
    }
}
