using System.Diagnostics;
using MatchCore;

/// <summary>Plays random moves and items on random boards with everything on them, and looks for what must never be.</summary>
static class Fuzz
{
    const int MovesOfAGame = 60;

    // Each with what it needs behind the colon; what covers four cells stands in the lower right one.
    static readonly string[] Pieces =
    [
        .. Range(50011, 5), .. Range(50081, 5), .. Range(50121, 30), "500010", "500030", "50101", "50103", "50104", "50105", "50106", "50107", "50108", "50077", "50061:2", "50061:3",
        .. Range(50067, 4), "50072", "50075", "50091", "50421", .. Range(50151, 10), "50201", "50250", .. Range(50301, 5), "50311:1", "50312:2", "50322:1,50104", "50323:1,50011",
        .. Range(50331, 5), .. Range(50341, 5), "50351:0,3", "50352:1,2", "50353:3,4", "50362", "50364", "50371", "50372", "50381", "50392", "50402", "50405",
        "50411:50001,4,3,5", "50411:50002,2,0,3", "50411:50003,6,7,4", "50431", "50432", "50433", "50441:1,50433,2", "50443:0,50432,3", "50452:1,1,0,0", "50454:1,1,1,1",
    ];
    static readonly string[] Floors = ["40001", "40003", "40061", "40071", "40072", "40073", "40051"];
    static readonly string[] Coverings = ["60001", "60002", "60003", "60007", "60008", "60009", "60101", "60111:1", "60112:2", "60020"];

    static IEnumerable<string> Range(int first, int count) => Enumerable.Range(first, count).Select(static id => $"{id}");

    public static int Run(int moves)
    {
        var (done, faults) = (0L, 0);
        var watch = Stopwatch.StartNew();
        Parallel.For(0, moves / MovesOfAGame, (number, loop) =>
        {
            var mistake = PlayGame(number, out var played);
            Interlocked.Add(ref done, played);
            if (mistake == null) return;
            if (Interlocked.Increment(ref faults) <= 5) Console.WriteLine($"game {number}: {mistake}");
        });
        Console.WriteLine($"{done:N0} moves and items in {watch.Elapsed.TotalSeconds:0} s: {faults} games with a fault");
        return faults == 0 ? 0 : 1;
    }

    /// <summary>Plays a single game again, and tells all that happens.</summary>
    public static int Show(int number)
    {
        Console.WriteLine(PlayGame(number, out var played, static line => Console.WriteLine(line)) ?? $"nothing wrong in {played} moves");
        return 0;
    }

    static string? PlayGame(int number, out int played, Action<string>? tell = null)
    {
        played = 0;
        var luck = new Random(number);
        Level level;
        Position position;
        try
        {
            level = new Level(Build(luck, number), StandardKinds.Table, Order(luck, number));
            position = StartBoard.Build(level);
        }
        catch (LevelException)
        {
            return null;   // a board without a move
        }
        var resolver = new Resolver(position, luck.Next(2) == 0 ? new MatchCore.Trace() : null);
        var moves = new MoveList(level);
        try
        {
            tell?.Invoke(BoardPicture.Write(position.Board));
            while (played < MovesOfAGame && resolver.Rest() == Outcome.Playing)
            {
                played++;
                Move(luck, level, resolver, moves, tell);
                tell?.Invoke(BoardPicture.Write(position.Board));
                if (FindFault(resolver) is { } fault) return $"{fault} after move {played}";
            }
        }
        catch (Exception mistake) when (mistake is not OutOfMemoryException)
        {
            return $"move {played}: {mistake.GetType().Name} {mistake.Message} {mistake.StackTrace?.Split('\n').FirstOrDefault(static line => line.Contains("MatchCore"))}";
        }
        return null;
    }

    /// <summary>Every third level adapts itself to its player.</summary>
    static StartOrder Order(Random luck, int number)
    {
        var order = new StartOrder(number, (uint)number);
        if (luck.Next(3) != 0) return order;
        return order with { Change = luck.Next(-100, 100), HelpsPlayer = true, DropSections = [50, 100], DangerDrops = [30, 30, 20, 10, 10, 0], LastChanceDrops = [50, 50, 0, 0, 0, 0] };
    }

    static void Move(Random luck, Level level, Resolver resolver, MoveList moves, Action<string>? tell)
    {
        var (cell, other) = (luck.Next(level.Layout.Count), luck.Next(level.Layout.Count));
        switch (luck.Next(12))
        {
            case 0: resolver.Use(Item.SpotRemove, cell); break;
            case 1: resolver.Use(Item.CrossRemove, cell); break;
            case 2: resolver.Use(Item.Exchange, cell, other); break;
            default:
                moves.Find(resolver.Position);
                if (moves.Count == 0) return;
                var move = moves[luck.Next(3) == 0 ? moves.Best : luck.Next(moves.Count)];
                tell?.Invoke($"{(move.IsTap ? "tap" : "swap")} ({level.Layout.X(move.From)},{level.Layout.Y(move.From)}) ({level.Layout.X(move.To)},{level.Layout.Y(move.To)})");
                if (move.IsTap) resolver.Tap(move.From);
                else resolver.Swap(move.From, move.To);
                break;
        }
    }

    /// <summary>What a board at rest must never show.</summary>
    static string? FindFault(Resolver resolver)
    {
        var (position, board, layout) = (resolver.Position, resolver.Position.Board, resolver.Position.Level.Layout);
        if (resolver.Waves >= Resolver.MostWaves) return "an endless move";
        for (var cell = 0; cell < layout.Count; cell++)
        {
            var piece = board.Pieces[cell];
            if (piece.Exists && LegalMoves.IsInGroup(board, cell)) return $"a match at rest at ({layout.X(cell)},{layout.Y(cell)})";
            if (!piece.Exists && board.IsOpen(cell) && layout.Born[cell]) return $"an empty birth place at ({layout.X(cell)},{layout.Y(cell)})";
            if (!piece.Exists && board.IsOpen(cell) && layout.Feed[cell] is >= 0 and var feed && board.Pieces[feed].Exists && board.CanFall(feed) && !board.IsWalled(feed, cell) && !layout.Arrival[cell] && cell - feed == layout.Columns) return $"a hanging piece over ({layout.X(cell)},{layout.Y(cell)})";
            foreach (var layer in (ReadOnlySpan<Layer>)[Layer.Piece, Layer.Covering, Layer.Floor])
            {
                var thing = board.On(layer, cell);
                if (thing.Exists && board.On(layer, board.Root(layer, cell)).Id != thing.Id) return $"a torn object at ({layout.X(cell)},{layout.Y(cell)})";
            }
        }
        return position.Missing.Any(static missing => missing < 0) ? "a goal that counts too much" : null;
    }

    /// <summary>A board of any size with anything on it.</summary>
    /// <param name="luck">What it is made of.</param>
    /// <param name="number">Its number.</param>
    /// <param name="exists">Leaves out kinds; all of the game exist unless it says so.</param>
    public static MapRow Build(Random luck, int number, Func<int, bool>? exists = null)
    {
        exists ??= static id => StandardKinds.Table.Number(id) > 0;
        string[] Known(string[] texts) => [.. texts.Where(text => exists(int.Parse(text.Split(':')[0])))];
        var (pieces, floors, coverings) = (Known(Pieces), Known(Floors), Known(Coverings));
        var (columns, rows) = (luck.Next(5, 10), luck.Next(5, 10));
        var map = new MapRow { Id = number, Row = rows, Column = columns, MaxStep = 200, LevelModel = 1, MinDropUpperlimit = 1 };
        var share = luck.Next(5, 35);
        for (var cell = 0; cell < rows * columns; cell++)
        {
            map.Board.Add(luck.Next(40) == 0 ? luck.Next(2) == 0 ? PieceIds.Void : PieceIds.Hole : PieceIds.FirstTile);
            map.Pieces.Add(luck.Next(100) < share ? pieces[luck.Next(pieces.Length)] : "");
            map.Floor.Add(luck.Next(100) < share / 2 ? floors[luck.Next(floors.Length)] : "");
            map.Coverings.Add(luck.Next(100) < share / 3 ? coverings[luck.Next(coverings.Length)] : "");
            map.Walls.Add(new(luck.Next(20) == 0 ? 1 : 0, luck.Next(20) == 0 ? 2 : 0));
        }
        JoinWide(map, map.Pieces, "-1");
        JoinWide(map, map.Coverings, "");
        if (luck.Next(3) == 0) LayBelt(map, luck);
        if (luck.Next(3) == 0) ChooseBirths(map);
        map.CurtainTargetList.AddRange([new(50001, 8), new(50002, 3)]);
        map.QuestionBox.AddRange([new(1) { Contents = [new(50104, 3, 0)] }, new(2) { Contents = [new(50011, 2, 1), new(50371, 2, 0)] }]);
        map.ItemsPool.AddRange(Enumerable.Range(PieceIds.FirstColour, luck.Next(4, 7)).Select(static id => new MapRow.Share(id, 10)));
        map.Target.Add(new(50003, 500));
        map.Target.Add(new(50431, 500));
        foreach (var box in map.QuestionBox) box.Contents.RemoveAll(content => !exists(content.Kind));
        foreach (var birth in map.Drops) birth.SpecialPool.RemoveAll(share => !exists(share.Id));
        return map;
    }

    /// <summary>Makes room for what covers four cells, or takes it away where there is none.</summary>
    static void JoinWide(MapRow map, List<string> layer, string elsewhere)
    {
        for (var cell = 0; cell < layer.Count; cell++)
        {
            if (layer[cell] is "" or "-1" || !StandardKinds.Table[StandardKinds.Table.Number(int.Parse(layer[cell].Split(':')[0]))].Is(Trait.Wide)) continue;
            int[] others = [cell - 1, cell - map.Column, cell - map.Column - 1];
            if (cell % map.Column == 0 || cell < map.Column || others.Append(cell).Any(part => map.Board[part] != PieceIds.FirstTile) || others.Any(part => layer[part] is not "")) layer[cell] = "";
            else foreach (var part in others) layer[part] = elsewhere;
        }
    }

    /// <summary>Each column bears its pieces in one of three ways.</summary>
    static void ChooseBirths(MapRow map)
    {
        for (var cell = 0; cell < map.Board.Count; cell++) map.Drops.Add(new(0));
        for (var x = 0; x < map.Column; x++)
        {
            var cell = Enumerable.Range(0, map.Row).Select(y => x + y * map.Column).FirstOrDefault(cell => map.Board[cell] == PieceIds.FirstTile, -1);
            if (cell >= 0) map.Drops[cell] = x % 3 == 0 ? new(1) : x % 3 == 1 ? new(2) { SpecialPool = [new(50001, 3), new(50082, 1), new(50250, 1)] } : new(1) { SpecialCoveringsPool = [new(60001, 1), new(60004, 1), new(0, 3)] };
        }
    }

    static void LayBelt(MapRow map, Random luck)
    {
        var row = luck.Next(map.Row);
        for (var x = 0; x < map.Column; x++)
        {
            var cell = row * map.Column + x;
            if (map.Board[cell] != PieceIds.FirstTile) return;
            map.Floor[cell] = $"40101:{(x == 0 ? 0 : x + 1 < map.Column ? 1 : 2)},3";
        }
    }
}
