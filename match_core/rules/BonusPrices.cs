namespace MatchCore;

/// <summary>What a won level pays, and how often each special is drawn for a step that is left.</summary>
public sealed class BonusPrices(ConfigRecords records)
{
    readonly int line = records.Get("BombConfig", 18, 2), area = records.Get("BombConfig", 19, 3), cross = records.Get("BombConfig", 20, 4);
    readonly int bigArea = records.Get("BombConfig", 21, 5), plane = records.Get("BombConfig", 22, 2), rainbow = records.Get("RainbowConfig", 7, 5);

    public readonly int LineShare = records.Get("ResultConfig", 9, 3), AreaShare = records.Get("ResultConfig", 10, 1), PlaneShare = records.Get("ResultConfig", 11, 1);

    readonly int first = records.Get("ResultConfig", 4, 20), hardPercent = records.Get("ResultConfig", 5, 150), veryHardPercent = records.Get("ResultConfig", 15, 200);

    /// <summary>The coins with which the bonus begins, by the level's difficulty.</summary>
    public int First(int difficulty) => first * (difficulty switch { 1 => hardPercent, 2 => veryHardPercent, _ => 100 }) / 100;

    internal int Of(CrashType type) => type switch
    {
        CrashType.Row or CrashType.Column => line,
        CrashType.Area => area,
        CrashType.Cross => cross,
        CrashType.BigArea => bigArea,
        CrashType.Plane => plane,
        CrashType.Rainbow => rainbow,
        _ => 0,
    };
}
