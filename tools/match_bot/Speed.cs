/*
 * Times the match core at several levels: bare moves by three players, moves on real and random
 * levels, ticks of a full LevelPlay, and the bonus after a forced win. Each measurement first runs
 * code that is not counted, or repeats the same games and keeps the lowest time, so that compiling
 * and other programs disturb little. Moves are timed by the processor time of the process, ticks
 * by the clock. Measure runs all of them in turn and prints one line for each.
 */
using System.Diagnostics;
using MatchCore;

/// <summary>Measures how many moves the players make on a plain board, what a tick costs, and what both allocate.</summary>
static class Speed
{
    /// <summary>
    /// Random players make all of these, greedy ones a tenth and careful ones a hundredth, as they
    /// take longer to choose.
    /// </summary>
    const int Moves = 300_000;
    const int Rounds = 3;

    public static int Measure()
    {
        var level = new Level(PlainBoard(9, 5), StandardKinds.Table, new StartOrder(0, 1));
        Console.WriteLine("9 x 9 cells, 5 colours, one core");
        MeasurePlayer("random", level, new RandomPlayer(level, 1), Moves);
        MeasurePlayer("greedy", level, new GreedyPlayer(level), Moves / 10);
        MeasurePlayer("careful", level, new CarefulPlayer(level), Moves / 100);
        MeasureTicks(level);
        MeasureBonus();
        MeasureLevels();
        return 0;
    }

    /// <summary>Random moves in the game's own levels, and on boards with everything on them.</summary>
    static void MeasureLevels()
    {
        // The path is relative to the working directory. Without the folder the line for levels is
        // left out and the random boards are still measured.
        var levels = Directory.Exists("content/levels") ? Directory.GetFiles("content/levels", "*.txt").Select(static file => LevelPicture.Load(file)) : [];
        Tell("levels", levels);
        // Seeds 1 to 40 give the same boards in each run, so figures can be compared.
        Tell("fuzz", Enumerable.Range(1, 40).Select(static number => RandomBoard.Build(new Random(number), number)));

        static void Tell(string name, IEnumerable<MapRow> maps)
        {
            var all = maps.ToList();
            foreach (var map in all) MovesASecond(map);   // the machine code of all rules is ready
            // Slowest first, so the first five are the slowest and the one at half the count is
            // the middle: index 20 of 40.
            var speeds = all.Select(static map => (map.Id, Moves: MovesASecond(map))).OrderBy(static speed => speed.Moves).ToList();
            if (speeds.Count == 0) return;
            var slowest = speeds.Take(5).Select(static speed => $"{speed.Id} with {speed.Moves:N0}");
            Console.WriteLine($"{name,-8} {speeds[speeds.Count / 2].Moves,10:N0} moves a second in the middle one; the slowest: {string.Join(", ", slowest)}");
        }
    }

    /// <summary>
    /// Plays games with seeds 1, 2, 3 and so on until 4000 moves are made. The last game is played
    /// to its end, so there may be a few more, which the division takes into account. Building the
    /// board stays outside the measured time.
    /// </summary>
    static double MovesASecond(MapRow map)
    {
        const int moves = 4000;
        var (made, worked) = (0, TimeSpan.Zero);
        // The limit on seeds ends the loop even when games are over without a move.
        for (var seed = 1u; made < moves && seed < moves; seed++)
        {
            try
            {
                var level = new Level(map, StandardKinds.Table, new StartOrder(map.Id, seed));
                var (resolver, player) = (new Resolver(StartBoard.Build(level)), new RandomPlayer(level, seed));
                var start = Environment.CpuUsage.UserTime;   // what other programs take does not count
                for (; resolver.Rest() == Outcome.Playing; made++) player.Move(resolver);
                worked += Environment.CpuUsage.UserTime - start;
            }
            catch (LevelException)
            {
                // Sorts behind all measured boards, which keeps it away from the slowest.
                return double.MaxValue;   // a board without a move
            }
        }
        return made / worked.TotalSeconds;
    }

    /// <summary>
    /// Steps and target are the highest int, so that a game does not end while moves are counted.
    /// MeasureBonus sets its own steps.
    /// </summary>
    static MapRow PlainBoard(int size, int colours)
    {
        var map = new MapRow { Row = size, Column = size, MaxStep = int.MaxValue };
        map.Board.AddRange(Enumerable.Repeat(PieceIds.FirstTile, size * size));
        map.ItemsPool.AddRange(Enumerable.Range(PieceIds.FirstColour, colours).Select(id => new MapRow.Share(id, 10)));
        map.Target.Add(new(PieceIds.FirstColour, int.MaxValue));
        return map;
    }

    static void MeasurePlayer(string name, Level level, IPlayer player, int moves)
    {
        var resolver = new Resolver(StartBoard.Build(level));
        // A tenth of the moves as a warm-up on the same resolver; its lists keep the size they
        // have grown to.
        Play(resolver, player, moves / 10);   // the machine code is ready and all lists have their size

        // Allocation is counted for this thread alone, so a player that worked on others would
        // seem to allocate less.
        var (bytes, worked) = (GC.GetAllocatedBytesForCurrentThread(), Environment.CpuUsage.UserTime);
        var destroyed = Play(resolver, player, moves);
        worked = Environment.CpuUsage.UserTime - worked;
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Console.WriteLine($"{name,-8} {moves / worked.TotalSeconds,10:N0} moves a second   {(double)bytes / moves:0.###} bytes a move   {destroyed:0.0} pieces a move");
    }

    /// <summary>
    /// Gives the pieces destroyed for each move, from the tally that the resolver holds after it.
    /// The outcome of Rest is not looked at, since the plain board is made not to end.
    /// </summary>
    static double Play(Resolver resolver, IPlayer player, int moves)
    {
        var destroyed = 0L;
        for (var move = 0; move < moves; move++)
        {
            player.Move(resolver);
            foreach (var count in resolver.Tally) destroyed += count;
            resolver.Rest();
        }
        return (double)destroyed / moves;
    }

    /// <summary>Plays with everything that the game sees, and looks for the dearest tick.</summary>
    static void MeasureTicks(Level level)
    {
        // Room for 1,048,576 ticks, about 524 for each of the 2000 moves that count. More would
        // run past the end.
        var costs = new double[1 << 20];
        var (ticks, bytes, events) = PlayTicks(level, costs);
        var again = new double[costs.Length];
        // Rounds 1 and 2 follow the one above, three in all. The lowest cost of each tick is kept,
        // which works because the same tick does the same work in each round.
        for (var round = 1; round < Rounds; round++)
        {
            PlayTicks(level, again);
            for (var tick = 0; tick < ticks; tick++) costs[tick] = Math.Min(costs[tick], again[tick]);   // the game is the same, only what other programs take differs
        }
        // Cuts off the unused end, which would otherwise sort to the front as zeros and spoil the
        // average.
        Array.Resize(ref costs, ticks);
        Array.Sort(costs);
        // With 50,000 ticks this takes the 50th from the top. There are at least 2000 ticks, one
        // for each move that counts, so the index from the end is never 0.
        Console.WriteLine($"ticks    {costs.Average():0.0} us on average, {costs[^(ticks / 1000)]:0} us for the dearest of 1000, {costs[^1]:0} us at most   "
            + $"{(double)bytes / ticks:0.###} bytes a tick   {events / ticks} bytes of events");
    }

    /// <summary>Fills in what each tick costs, in microseconds, once the machine code is ready and all lists have their size.</summary>
    static (int Ticks, long Bytes, long Events) PlayTicks(Level level, double[] costs)
    {
        var (records, record) = (new ConfigRecords(), new MatchRecord());
        var events = 0L;
        var play = new LevelPlay(level, new Timings(records), new BonusPrices(records), record, message => events += message.Length, _ => { });
        play.Begin(1);
        play.Do(new Command(CommandKind.LoadFinished, -1), 1);
        var moves = new MoveList(level);
        var (now, ticks, bytes) = (2L, 0, 0L);
        for (var move = 0; move < 3000; move++)
        {
            // The first 1000 moves warm up. Setting ticks to 0 makes the following ones overwrite
            // their costs, and bytes holds the starting value until the return.
            if (move == 1000) (ticks, bytes, events) = (0, GC.GetAllocatedBytesForCurrentThread(), 0);
            // Clearing keeps the record as short as in a real level, so that its growth is not
            // measured.
            if (move % 100 == 0) record.Clear();   // no level has more moves
            moves.Find(play.Position);
            var best = moves[moves.Best];
            var pieces = play.Position.Board.Pieces;
            // A tap names one piece and a swap two, by their numbers and not by their cells.
            var command = best.IsTap ? new Command(CommandKind.Trigger, -1, pieces[best.From].Id) : new Command(CommandKind.Swap, -1, pieces[best.From].Id, pieces[best.To].Id);
            // The command goes out in the first tick. After that it is default, which has to mean
            // None, and ticks go by until the board is stable again. Each move takes at least one
            // tick.
            do
            {
                var start = Stopwatch.GetTimestamp();
                if (command.Kind != CommandKind.None) play.Do(command, now);
                play.Advance(now++, isSeen: true);
                costs[ticks++] = Stopwatch.GetElapsedTime(start).TotalMicroseconds;
                command = default;
            }
            while (!play.IsStable);
        }
        return (ticks, GC.GetAllocatedBytesForCurrentThread() - bytes, events);
    }

    /// <summary>The dearest tick of all works out the bonus of a level that is won with many steps left.</summary>
    static void MeasureBonus()
    {
        var map = PlainBoard(9, 5);
        map.MaxStep = 20;
        var records = new ConfigRecords();
        var costs = new double[200];
        Array.Fill(costs, double.MaxValue);
        // 600 games: seeds 1 to 200, three times over. The first pass also readies the machine
        // code, and the lowest of the three costs stays for each seed.
        for (var game = 0; game < costs.Length * Rounds; game++)
        {
            var seed = game % costs.Length;
            var level = new Level(map, StandardKinds.Table, new StartOrder(0, (uint)seed + 1));
            var play = new LevelPlay(level, new Timings(records), new BonusPrices(records), new MatchRecord(), _ => { }, _ => { });
            play.Begin(1);
            var start = Stopwatch.GetTimestamp();
            // Won before any move, so all 20 steps are left for the bonus. Building the level and
            // beginning the game are not timed.
            play.Do(new Command(CommandKind.ForceWin, -1), 2);
            play.Advance(2, isSeen: true);
            costs[seed] = Math.Min(costs[seed], Stopwatch.GetElapsedTime(start).TotalMicroseconds);
        }
        Array.Sort(costs);
        // Of 200 sorted costs, index 100 is the middle, and 190 is the tenth from the top, which
        // one in 20 reaches.
        Console.WriteLine($"bonus    {costs[100]:0} us to work out and write down 20 steps, {costs[190]:0} us for the dearest of 20, {costs[^1]:0} us at most");
    }
}
