namespace Engine.Motion;

/// <summary>Poses its object by the hour: a second of the clip is an hour of the day, from 0 to 24.</summary>
public sealed class DayClip : Component
{
    const float Noticeable = 0.01f, Pace = 3;   // hours, and hours in a second
    Poser? poser;
    DayStill? still;
    float posed = float.MaxValue;

    [Authored(Required = true)] public Clip Clip { get; set; } = Clip.None;

    protected override void OnCreate() => still = Object.GetAbove<DayStill>();

    protected override void OnEnable() => posed = float.MaxValue;

    protected override void OnAnimate() => Pose();

    /// <summary>It does so by itself while it is in the world. A scene that is later in the day lets the hours until then pass in sight; another day is there at once.</summary>
    public void Pose()
    {
        var hour = still?.Hour ?? DayClock.Now;
        if (DayClock.Current is { IsNewDay: false } && hour > posed) hour = MathF.Min(hour, posed + MathF.Max(Pace * Time.Delta, 2 * Noticeable));
        if (MathF.Abs(hour - posed) < Noticeable) return;
        posed = hour;
        (poser ??= new Poser(this)).Pose(Clip, hour);
    }
}

/// <summary>Lets all day clips below it keep the hour at which they came into view.</summary>
public sealed class DayStill : Component
{
    public float Hour { get; private set; }

    protected override void OnEnable() => Hour = DayClock.Now;
}

/// <summary>The hour of a scene that has its own. Where it is later already, it stays so: no day goes back. With the scene's end the world's day goes on from there.</summary>
public sealed class DayClock : Component
{
    float before;   // the world's hour when this one came

    static List<DayClock> All => PerWorld<List<DayClock>>.Current;

    /// <summary>The one that holds.</summary>
    public static DayClock? Current => All.Count > 0 ? All[^1] : null;

    /// <summary>The hour in the world, from 0 to below 24.</summary>
    public static float Now => Current?.Shown ?? Day.Hour;

    [Authored] public float Hour { get; set; } = 12;

    /// <summary>It is the hour of another day, and may be an earlier one.</summary>
    [Authored] public bool IsNewDay { get; set; }

    float Shown => IsNewDay ? Hour : MathF.Max(Hour, before);

    internal override void Enlist()
    {
        before = Day.Hour;
        All.Add(this);
    }

    internal override void Delist()
    {
        if (Current == this) Day.Hour = Shown;
        All.Remove(this);
    }
}
