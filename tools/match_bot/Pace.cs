using MatchCore;

/// <summary>How many steps a player takes for a level when nobody counts them.</summary>
sealed class Pace
{
    public const int ForCoins = 2, MostSteps = 300, Near = 5, FewDefeats = 20;
    public const double LeastNear = 0.6, LeastSaved = 0.15;

    readonly List<int> taken;
    readonly int games;

    public Pace(MapRow map, KindTable kinds, string player, int games)
    {
        var limit = map.MaxStep;
        map.MaxStep = Math.Max(limit, MostSteps);
        taken = LevelCheck.Play(map, kinds, player, games).StepsTaken;
        (map.MaxStep, this.games) = (limit, games);
    }

    public double Average => taken.Count > 0 ? Math.Max(taken.Average(), 1) : MostSteps;   // steps that never run out are not counted

    public double WonIn(int steps) => (double)taken.Count(each => each <= steps) / games;

    /// <summary>The share of the defeats that a few more steps would have turned into wins.</summary>
    public double NearShare(int steps) => WonIn(steps) is < 1 and var won ? (WonIn(steps + Near) - won) / (1 - won) : 1;
}
