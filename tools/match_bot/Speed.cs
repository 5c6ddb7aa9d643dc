using System.Diagnostics;
using MatchCore;

/// <summary>Measures how many moves the players make on a plain board, what a tick costs, and what both allocate.</summary>
static class Speed
{
    const int Moves = 300_000;

    public static int Measure()
    {
        var level = new Level(PlainBoard(9, 5), StandardKinds.Table, new StartOrder(0, 1));
        Console.WriteLine("9 x 9 cells, 5 colours, one core");
        MeasurePlayer("random", level, new RandomPlayer(level, 1), Moves);
        MeasurePlayer("greedy", level, new GreedyPlayer(level), Moves / 10);
        MeasurePlayer("careful", level, new CarefulPlayer(level), Moves / 100);
        MeasureTicks(level);
        MeasureBonus();
        return 0;
    }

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
        Play(resolver, player, moves / 10);   // the machine code is ready and all lists have their size

        var (bytes, worked) = (GC.GetAllocatedBytesForCurrentThread(), Environment.CpuUsage.UserTime);
        var destroyed = Play(resolver, player, moves);
        worked = Environment.CpuUsage.UserTime - worked;   // what other programs take does not count
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        Console.WriteLine($"{name,-8} {moves / worked.TotalSeconds,10:N0} moves a second   {(double)bytes / moves:0.###} bytes a move   {destroyed:0.0} pieces a move");
    }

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
        var records = new ConfigRecords();
        var events = 0L;
        var play = new LevelPlay(level, new Timings(records), new BonusPrices(records), new MatchRecord(), message => events += message.Length, _ => { });
        play.Begin(1);
        play.Do(new Command(CommandKind.LoadFinished, -1), 1);
        var (moves, costs) = (new MoveList(level), new List<double>(2_000_000));
        var (tick, bytes) = (2L, 0L);
        for (var move = 0; move < 3000; move++)
        {
            if (move == 1000)
            {
                (bytes, events) = (GC.GetAllocatedBytesForCurrentThread(), 0);
                costs.Clear();
            }
            moves.Find(play.Position);
            var best = moves[moves.Best];
            var pieces = play.Position.Board.Pieces;
            var command = best.IsTap ? new Command(CommandKind.Trigger, -1, pieces[best.From].Id) : new Command(CommandKind.Swap, -1, pieces[best.From].Id, pieces[best.To].Id);
            do
            {
                var start = Stopwatch.GetTimestamp();
                if (command.Kind != CommandKind.None) play.Do(command, tick);
                play.Advance(tick++, isSeen: true);
                costs.Add(Stopwatch.GetElapsedTime(start).TotalMicroseconds);
                command = default;
            }
            while (!play.IsStable);
        }
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        costs.Sort();
        Console.WriteLine($"ticks    {costs.Average():0.0} us on average, {costs[^(costs.Count / 1000)]:0} us for the dearest of 1000, {costs[^1]:0} us at most   {(double)bytes / costs.Count:0.###} bytes a tick   {events / costs.Count} bytes of events");
    }

    /// <summary>The dearest tick of all works out the bonus of a level that is won with many steps left.</summary>
    static void MeasureBonus()
    {
        var map = PlainBoard(9, 5);
        map.MaxStep = 20;
        var records = new ConfigRecords();
        var costs = new List<double>();
        for (uint seed = 1; seed <= 200; seed++)
        {
            var level = new Level(map, StandardKinds.Table, new StartOrder(0, seed));
            var play = new LevelPlay(level, new Timings(records), new BonusPrices(records), new MatchRecord(), _ => { }, _ => { });
            play.Begin(1);
            var start = Stopwatch.GetTimestamp();
            play.Do(new Command(CommandKind.ForceWin, -1), 2);
            play.Advance(2, isSeen: true);
            costs.Add(Stopwatch.GetElapsedTime(start).TotalMicroseconds);
        }
        costs.Sort();
        Console.WriteLine($"bonus    {costs[100]:0} us to work out and write down 20 steps, {costs[190]:0} us for the dearest of 20");
    }
}
