/*
 * Has a bot play levels and records time, allocated bytes and draw calls of the frames in which
 * the board isn't stable. Measure loads the board, warms up on one level and tells of that level
 * in detail. PlayAll then goes through the levels of the sequence table in several rounds, looking
 * for logged errors, pooled objects still in use and the dearest levels. The runs share one board,
 * so Play needs it loaded, and PlayAll destroys each level before the next.
 */
using System.Diagnostics;
using Engine;
using Engine.Content;
using Engine.Drawing;
using tbl;

namespace Bench;

/// <summary>Measures the frames in which a full board moves, and lets a bot play many levels on it.</summary>
static class Cascades
{
    /// <summary>
    /// LongestLevel is 36000 frames, ten minutes at 60 a second: it ends a level that the bot can't
    /// finish.
    /// </summary>
    const int FullBoard = 24, Rounds = 3, LongestLevel = 60 * 60 * 10;

    static MapIndividualController Board => MapIndividualController.Instance!;

    [Word("board", Purpose.Always, "what cascades on a full board cost")]
    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        // From here on the graphics card ignores the calls, so the times hold the work of game and
        // engine without the driver's.
        SilentCard.Use();
        Assets.Steady = true;
        var load = Scenes.Load("Board");
        while (!load.IsDone || Board.Context.State != (uint)coremsg.QmEnumLevelStateType.EN_ELST_GAME) Step();
        for (var i = 0; i < 6; i++) Play(FullBoard, null);   // every pool has grown by then, and its copies have been in use

        var frames = new List<Frame>();
        Play(FullBoard, frames);
        Tell("A full board of 9 x 9 in cascades", frames);

        PlayAll();
        Assets.Steady = false;
    }

    /// <summary>What a frame of a level costs: on average, and the draw calls at most.</summary>
    readonly record struct LevelCosts(int Level, int Calls, double Milliseconds, double Bytes);

    static void PlayAll()
    {
        var (frames, costs) = (new List<Frame>(), new List<LevelCosts>());
        var errors = new List<string>();
        Log.Written += Note;
        var (played, won, left) = (0, 0, 0);
        var levels = NormalMapSequenceBaseUtility.Instance.Data.Values.Select(static row => row.mapid).ToList();
        for (var round = 1; round <= Rounds; round++)
        {
            foreach (var level in levels)
            {
                // The list is used again for each level, so CostsOf has to read it before the next
                // one begins.
                frames.Clear();
                played++;
                // The seed differs by round and level: level 24 gets 1024, 2024 and 3024.
                if (Play(level, frames, (uint)(level + round * 1000))) won++;
                Board.DestroyLevel();
                // Counted only after DestroyLevel, when the level has had its chance to give
                // everything back.
                left += Board.Map.Pools.Pools.Values.Sum(static pool => pool.UsedCount);
                // Only the last round counts, when the earlier ones have warmed up code and pools.
                // A level without moving frames is left out, because Max and Average throw on an
                // empty list.
                if (round == Rounds && frames.Count > 0) costs.Add(CostsOf(level, frames));
            }
        }
        Log.Written -= Note;
        Console.WriteLine($"{played} levels played by a bot: {won} won");
        Bars.Tell("error lines", errors.Count, bar: 0);
        Bars.Tell("objects not given back", left, bar: 0);
        TellDearest("most draw calls", costs, static level => level.Calls, "0");
        TellDearest("most time a frame", costs, static level => level.Milliseconds, "0.00 ms");
        TellDearest("most bytes a frame", costs, static level => level.Bytes, "0");
        // Equal lines are counted together, and the ten most frequent are shown.
        foreach (var error in errors.CountBy(static line => line).OrderByDescending(static line => line.Value).Take(10)) Console.WriteLine($"  {error.Value} x {error.Key}");

        void Note(LogLevel level, string text)
        {
            if (level == LogLevel.Error) errors.Add(text);
        }
    }

    static LevelCosts CostsOf(int level, List<Frame> frames) => new(
        level,
        frames.Max(static frame => frame.Calls),
        frames.Average(static frame => frame.Milliseconds),
        frames.Average(static frame => frame.Bytes));

    static void TellDearest(string what, List<LevelCosts> levels, Func<LevelCosts, double> cost, string format)
    {
        var dearest = levels.OrderByDescending(cost).Take(4).Select(level => $"{cost(level).ToString(format)} in level {level.Level}");
        Console.WriteLine($"  {what,-20} {string.Join(", ", dearest)}");
    }

    static void Tell(string what, List<Frame> frames)
    {
        var times = frames.Select(static frame => frame.Milliseconds).Order().ToList();
        var bytes = frames.Select(static frame => frame.Bytes).Order().ToList();
        Console.WriteLine($"{what}, {frames.Count} moving frames");
        Bars.Tell("draw calls", frames.Max(static frame => frame.Calls), bar: 59);
        // Whole numbers cut the share down: 2 of 300 frames show as 0%, though the average beside
        // it still tells of them.
        var share = bytes.Count(static count => count > 0) * 100 / bytes.Count;
        Bars.Tell("a frame usually allocates", bytes[bytes.Count / 2], "B", 0, more: $"on average {bytes.Average():0} B, by {share}% of the frames");
        // With 300 frames the median is entry 150 of the sorted times, and entry 297 has 99 of 100
        // before it.
        Bars.Tell("update and drawing", times[times.Count / 2], "ms", 3, more: $"99 of 100 below {times[times.Count * 99 / 100]:0.00} ms");
    }

    /// <summary>Lets a bot play a level to its end, for whoever looks or listens.</summary>
    public static void Play(int level) => Play(level, frames: null);

    /// <returns>Whether the level was won.</returns>
    static bool Play(int level, List<Frame>? frames, uint seed = 1)
    {
        // Set before the level starts. Without a seed from the caller it is 1, so the measured
        // full board begins like its warm-up runs.
        Board.RandomSeed = seed;
        Board.Play(level);
        using var bot = new BoardPlayer(Board);
        for (var i = 0; i < LongestLevel && !bot.IsOver; i++)
        {
            // The bot chooses before the clock and the byte count start, so its thinking isn't
            // charged to the frame.
            bot.Act();
            var (start, before) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
            Step();
            // Asked after the step, so the frame in which the board comes to rest is left out. The
            // readings are taken before Add, so the list's own growth isn't counted.
            if (frames is not null && !Board.Context.IsStable)
                frames.Add(new Frame(Stopwatch.GetElapsedTime(start).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - before, Screen.DrawCalls));
        }
        // A level stopped by the frame limit isn't a win, whatever state the board is in.
        return bot.IsOver && Board.Context.State == (uint)coremsg.QmEnumLevelStateType.EN_ELST_RESULT_WIN;
    }

    static void Step() => World.Current.Step(Time.FixedStep);

    readonly record struct Frame(double Milliseconds, long Bytes, int Calls);
}
