/*
 * Plays the same number of games of every level in a folder and ranks the levels by their longest
 * bonus. Print loads the maps, Longest runs the games of one map in parallel, and Play measures a
 * single game by the ticks at which its state changes. Timings and Prices are shared by all these
 * games, while the level and its play are built anew for each.
 */
using MatchCore;

/// <summary>Measures how long players watch the bonus after a win, with all steps that were left when they won.</summary>
static class BonusTimes
{
    const int TicksASecond = 60, TicksAtOnce = 6, MostSeconds = 20, MostShown = 10;

    static readonly Timings Timings = new(new ConfigRecords());
    static readonly BonusPrices Prices = new(new ConfigRecords());

    /// <summary>The exit code: 0 when none lasts too long.</summary>
    public static int Print(string folder, int games)
    {
        var longest = Directory.GetFiles(folder, "*.txt").Select(static file => LevelPicture.Load(file)).Select(map => Longest(map, games)).OrderByDescending(static bonus => bonus.Seconds).ToList();
        Console.WriteLine($"The longest bonus of {games} games of each level:");
        foreach (var (level, seconds, seed) in longest.Take(MostShown)) Console.WriteLine($"{level,6} {seconds,6:0.0} s   seed {seed}");
        var tooLong = longest.Count(static bonus => bonus.Seconds > MostSeconds);
        Console.WriteLine($"{tooLong} of {longest.Count} levels have one of more than {MostSeconds} s");
        return tooLong == 0 ? 0 : 1;
    }

    static (int Level, double Seconds, int Seed) Longest(MapRow map, int games)
    {
        var times = new double[games];
        Parallel.For(0, games, game => times[game] = Play(map, (uint)game + 1));
        // Game 0 has seed 1, so the index of the longest time plus 1 is the seed that plays it
        // again; of equal times the first counts.
        return (map.Id, times.Max(), Array.IndexOf(times, times.Max()) + 1);
    }

    /// <summary>Plays as the hints say, and tells how many seconds the bonus took: 0 after a defeat.</summary>
    static double Play(MapRow map, uint seed)
    {
        var (now, begun, ended) = (1L, 0L, 0L);
        var level = new Level(map, StandardKinds.Table, new StartOrder(map.Id, seed));
        var play = new LevelPlay(level, Timings, Prices, new MatchRecord(), static _ => { }, state =>
        {
            // The callback reads the tick that the loop below has just set. From tick 601 to tick
            // 1321 are 720 ticks, or 12 s.
            if (state == LevelState.BonusSpecials) begun = now;
            if (state == LevelState.Counting) ended = now;
        });
        play.Begin(now);
        play.Do(new Command(CommandKind.LoadFinished, -1), now);
        for (var moves = new MoveList(level); play.State == LevelState.Playing;)
        {
            moves.Find(play.Position);
            var move = moves[moves.Best];
            var pieces = play.Position.Board.Pieces;
            play.Do(move.IsTap ? new Command(CommandKind.Trigger, -1, pieces[move.From].Id) : new Command(CommandKind.Swap, -1, pieces[move.From].Id, pieces[move.To].Id), now);
            // The clock moves on before Advance runs, in steps of 6 ticks, so times are exact to
            // about 0.1 s. The next move waits until the board is stable.
            do play.Advance(now += TicksAtOnce, isSeen: false);
            while (!play.IsStable);
        }
        return (double)(ended - begun) / TicksASecond;
    }
}
