using MatchCore;

/// <summary>Measures how many moves a player makes on a plain board, and what they allocate.</summary>
static class Speed
{
    const int Moves = 2_000_000;

    public static void Measure()
    {
        var map = PlainBoard(9, 5);
        Print("random", map, level => new RandomPlayer(level, 1), Moves);
        if (Environment.GetEnvironmentVariable("ONLY") != null) return;
        Print("greedy", map, level => new GreedyPlayer(level), Moves / 10);
        Print("careful", map, level => new CarefulPlayer(level), Moves / 100);
    }

    static MapRow PlainBoard(int size, int colours)
    {
        var map = new MapRow { Row = size, Column = size, MaxStep = int.MaxValue };
        map.Board.AddRange(Enumerable.Repeat(PieceIds.FirstTile, size * size));
        map.ItemsPool.AddRange(Enumerable.Range(PieceIds.FirstColour, colours).Select(id => new MapRow.Share(id, 10)));
        map.Target.Add(new(PieceIds.FirstColour, int.MaxValue));
        return map;
    }

    static void Print(string name, MapRow map, Func<Level, IPlayer> choose, int moves)
    {
        var level = new Level(map, StandardKinds.Table, new StartOrder(0, 1));
        var resolver = new Resolver(StartBoard.Build(level));
        var player = choose(level);
        Play(resolver, player, moves / 10);   // the machine code is ready and all lists have their size

        var (bytes, worked) = (GC.GetAllocatedBytesForCurrentThread(), Environment.CpuUsage.UserTime);
        var destroyed = Play(resolver, player, moves);
        worked = Environment.CpuUsage.UserTime - worked;   // other programs on the machine do not count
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
}
