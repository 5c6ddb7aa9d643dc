/*
 * Plays a level many times with one kind of bot and condenses the games into a report. Play runs
 * the games in parallel; each builds its own level, resolver and player and fills its own slot of
 * the array, so no lock is needed. Once the loop has ended, Sum adds up the slots on one thread
 * and then lets FindProblems turn the sums into sentences. A LevelException becomes a problem in
 * the report instead of reaching the caller.
 */
namespace MatchCore;

/// <summary>Has bots play levels in parallel and reports how they fared.</summary>
public static class LevelCheck
{
    const int GamesInBuild = 100;
    const int MostMoves = 2000;   // of a level whose steps never run out

    /// <summary>
    /// Factories rather than players, because a player is bound to the level of its one game.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Func<Level, IPlayer>> Players = new Dictionary<string, Func<Level, IPlayer>>
    {
        ["random"] = level => new RandomPlayer(level, level.Order.Seed),
        ["matching"] = level => new MatchingPlayer(level, level.Order.Seed),
        ["greedy"] = level => new GreedyPlayer(level),
        ["careful"] = level => new CarefulPlayer(level),
    };

    /// <summary>The check of the content build. A level with problems must not ship.</summary>
    public static IReadOnlyList<string> FindProblems(MapRow map, KindTable kinds) => Play(map, kinds, "greedy", GamesInBuild).Problems;

    /// <param name="row">What is said about play after some wins in a row, with their gifts; none for play without.</param>
    public static LevelReport Play(MapRow map, KindTable kinds, string player, int games, StartOrder? row = null)
    {
        var report = new LevelReport(map, player);
        try
        {
            var results = new Game[games];
            // Seeds follow the game's number, from 1 up to the number of games, so a repeated call
            // plays the same seeds whichever thread takes them.
            Parallel.For(0, games, number => results[number] = new Game(map, kinds, Players[player], (uint)number + 1, row));
            Sum(report, results, kinds);
        }
        catch (Exception failure) when (failure is LevelException || failure is AggregateException { InnerException: LevelException })
        {
            // The loop wraps what a game throws in an AggregateException, so the message that
            // helps is the inner one.
            report.Problems.Add((failure.InnerException ?? failure).Message);
        }
        return report;
    }

    /// <summary>One game from the first move to its end.</summary>
    sealed class Game
    {
        /// <summary>
        /// The loop below reads this before the first move, so Playing must be the enum's default
        /// value, or no move would be made.
        /// </summary>
        public readonly Outcome Outcome;
        public readonly int StepsLeft, LongestMove, Shuffles;
        public readonly int[] Missing;
        public readonly bool[] Cleared;

        public Game(MapRow map, KindTable kinds, Func<Level, IPlayer> choose, uint seed, StartOrder? row)
        {
            var level = new Level(map, kinds, row is null ? new(map.Id, seed) : row with { MapId = map.Id, Seed = seed });
            var resolver = new Resolver(StartBoard.Build(level));
            if (row is not null) resolver.Give([PieceIds.Plane, PieceIds.Row, PieceIds.Area, PieceIds.Rainbow], CreateType.WinStreak);
            var player = choose(level);
            // A game cut off by the limit stays at Playing and counts neither as won nor as stuck.
            for (var move = 0; Outcome == Outcome.Playing && move < MostMoves; move++)
            {
                player.Move(resolver);
                LongestMove = Math.Max(LongestMove, resolver.Waves);
                // Asked before Rest, which may change the board: no move before it and a game that
                // still goes on after it mean a shuffle.
                var hasMove = LegalMoves.Exist(resolver.Position.Board);
                Outcome = resolver.Rest();
                if (!hasMove && Outcome == Outcome.Playing) Shuffles++;
            }
            (StepsLeft, Missing, Cleared) = (resolver.Position.Steps, resolver.Position.Missing, resolver.Cleared);
        }
    }

    static void Sum(LevelReport report, Game[] games, KindTable kinds)
    {
        var won = games.Where(game => game.Outcome == Outcome.Won).Select(game => (double)game.StepsLeft).ToList();
        (report.Games, report.Wins) = (games.Length, won.Count);
        if (won.Count > 0)
        {
            report.StepsLeft = won.Average();
            // The standard deviation over the won games: 2 and 4 steps left give a mean of 3 and a
            // spread of 1.
            report.StepsLeftSpread = Math.Sqrt(won.Average(left => (left - report.StepsLeft) * (left - report.StepsLeft)));
        }
        report.StepsTaken.AddRange(won.Select(left => report.Map.MaxStep - (int)left).Order());
        foreach (var game in games)
        {
            for (var goal = 0; goal < game.Missing.Length; goal++)
            {
                if (game.Missing[goal] > 0) report.OpenAtLoss[goal]++;
                // Starts at the goal's full count and only falls, so a value above 0 at the end
                // means that no game reached this goal.
                report.LeastMissing[goal] = Math.Min(report.LeastMissing[goal], game.Missing[goal]);
            }
        }
        report.LongestMove = games.Max(game => game.LongestMove);
        report.Shuffles = games.Sum(game => game.Shuffles);
        report.NeverCleared.AddRange(Enumerable.Range(0, report.Map.Row * report.Map.Column)
            .Where(cell => report.Map.Board[cell] != PieceIds.Void && !PieceIds.IsHole(report.Map.Board[cell]) && !games.Any(game => game.Cleared[cell])));
        // Comes last, since it reads the wins, the least missing and the longest move set above.
        FindProblems(report, games.Count(game => game.Outcome == Outcome.Stuck), kinds);
    }

    static void FindProblems(LevelReport report, int stuck, KindTable kinds)
    {
        if (stuck > 0) report.Problems.Add($"{stuck} of {report.Games} games got stuck: no move was left, and no piece that a shuffle could use");
        if (report.Wins == 0) report.Problems.Add($"none of {report.Games} games was won");
        for (var goal = 0; goal < report.LeastMissing.Length; goal++)
        {
            if (report.LeastMissing[goal] > 0) report.Problems.Add($"the target {kinds.WordOfTarget(report.Map.Target[goal].Id)} was never reached: at best {report.LeastMissing[goal]} were missing");
        }
        if (report.LongestMove >= Resolver.MostWaves) report.Problems.Add("a move went on without end");
    }
}
