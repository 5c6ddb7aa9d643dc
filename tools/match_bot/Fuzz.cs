using System.Diagnostics;
using System.Runtime.InteropServices;
using MatchCore;

/// <summary>Plays whole games on all levels and on random boards with everything on them, and looks for what must never be.</summary>
static class Fuzz
{
    const int MostSeconds = 60, MostShown = 20;

    static readonly MapRow[] Levels = Directory.Exists("content/levels") ? [.. Directory.GetFiles("content/levels", "*.txt").Order().Select(LevelPicture.Load)] : [];

    static readonly HashSet<(int Number, TimeSpan Since)> running = [];   // since which time of the processor: others may need it, too

    /// <summary>Whoever ends it early hears what it has found so far.</summary>
    public static int Run(int games)
    {
        var (played, won, moves, faults, isEnded) = (0, 0, 0L, 0, false);
        var watch = Stopwatch.StartNew();
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
        using var guard = new Timer(_ => EndWhatHangs(), null, 1000, 1000);
        Parallel.For(0, games, number =>
        {
            if (isEnded) return;
            var entry = (number, Environment.CpuUsage.TotalTime);
            lock (running) running.Add(entry);
            var fault = Play(number, null, out var game);
            lock (running) running.Remove(entry);
            if (fault is not null && Interlocked.Increment(ref faults) <= MostShown) Console.WriteLine($"game {number}: {fault}");
            if (game is null) return;
            Interlocked.Increment(ref played);
            Interlocked.Add(ref moves, game.Moves);
            if (game.IsWon) Interlocked.Increment(ref won);
        });
        Console.WriteLine($"{played:N0} whole games with {moves:N0} moves in {watch.Elapsed.TotalSeconds:0} s, {won:N0} of them won: {faults:N0} with a fault");
        return faults == 0 ? 0 : 1;

        void End(PosixSignalContext signal) => signal.Cancel = isEnded = true;
    }

    /// <summary>Plays a single game again, and tells all that happens.</summary>
    public static int Show(int number)
    {
        Console.WriteLine(Play(number, Console.WriteLine, out _) ?? "nothing wrong");
        return 0;
    }

    /// <summary>Every other game is one of a level that the game has.</summary>
    static string? Play(int number, Action<string>? tell, out WholeGame? game)
    {
        var luck = new Random(number);
        game = null;
        try
        {
            var map = number % 2 == 0 && Levels.Length > 0 ? Levels[number / 2 % Levels.Length] : RandomBoard.Build(luck, number);
            tell?.Invoke($"map {map.Id}: {string.Join(", ", map.Target.Select(static goal => $"{goal.Count} x {goal.Id}"))}");
            game = new WholeGame(map, luck, (uint)number, tell);
            return game.Play() is { } fault ? $"map {map.Id}, {fault}" : null;
        }
        catch (LevelException) when (game is null)
        {
            return null;   // a board without a move
        }
        catch (Exception mistake) when (mistake is not OutOfMemoryException)
        {
            return $"{mistake.GetType().Name} {mistake.Message} {mistake.StackTrace?.Split('\n').FirstOrDefault(static line => line.Contains("MatchCore"))}";
        }
    }

    /// <summary>Nothing but the end of the program stops a game that hangs.</summary>
    static void EndWhatHangs()
    {
        lock (running)
        {
            foreach (var (number, since) in running)
            {
                if ((Environment.CpuUsage.TotalTime - since).TotalSeconds < MostSeconds) continue;
                Console.WriteLine($"game {number} never ends");
                Environment.Exit(1);
            }
        }
    }
}
