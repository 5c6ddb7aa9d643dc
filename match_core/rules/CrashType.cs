namespace MatchCore;

/// <summary>What causes a crash, as the messages number it. Groups use the numbers of <see cref="Shape"/>.</summary>
public enum CrashType
{
    None = 0, Neighbour = 8, Row = 9, Column = 10, Area = 11, BigArea = 12, Rainbow = 13, Cross = 14, Plane = 15, TwoPlanes = 16,
    Landing = 19, LandingRow = 21, LandingColumn = 22, LandingArea = 23, BigCross = 24, TwoRainbows = 25,
    RubberBall = 28, Curtain = 29, Flowerpot = 36, Puzzle = 39, SpotRemove = 40, VacuumItself = 41, Vacuum = 42,
}

/// <summary>How an object comes onto the board, as the messages number it.</summary>
public static class CreateType
{
    public const int Ordinary = 0, Bonus = 2, Booster = 3, Combined = 7, Merged = 9, ByRainbow = 10, WinStreak = 11;
}
