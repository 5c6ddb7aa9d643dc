namespace MatchCore;

/// <summary>How a level went in many games of one player.</summary>
public sealed class LevelReport(MapRow map, string player)
{
    public MapRow Map { get; } = map;
    public string Player { get; } = player;

    public int Games { get; internal set; }
    public int Wins { get; internal set; }

    /// <summary>Of the games that were won.</summary>
    public double StepsLeft { get; internal set; }
    public double StepsLeftSpread { get; internal set; }

    /// <summary>How many steps each of those games took, fewest first.</summary>
    public List<int> StepsTaken { get; } = [];

    /// <summary>For each target: in how many of the lost games it was still open, and the least that any game left of it.</summary>
    public int[] OpenAtLoss { get; } = new int[map.Target.Count];
    internal int[] LeastMissing { get; } = [.. map.Target.Select(goal => goal.Count)];

    /// <summary>Waves of the longest move.</summary>
    public int LongestMove { get; internal set; }
    public int Shuffles { get; internal set; }

    /// <summary>Cells, from 0 at the top left, on which nothing was destroyed in any game.</summary>
    public List<int> NeverCleared { get; } = [];

    /// <summary>What makes the level unfit to be played; empty for a sound one.</summary>
    public List<string> Problems { get; } = [];

    public double WinRate => Games == 0 ? 0 : (double)Wins / Games;
}
