/*
 * Drives a LevelPlay with random choices until the game ends, and reports the first fault as text
 * or null when there is none. The constructor fixes the level and the player's temper from luck;
 * Play then begins the core, ticks it, and at each rest checks the board before it acts. Every
 * action goes through Send, which packs it into a message and hands the parsed command to the
 * core. Tick and Send share the clock now, which must keep growing. At the end CompareWithRecord
 * may play the recorded commands on a second LevelPlay and compare the final states.
 */
using MatchCore;

/// <summary>One game from the start command to its last state, with all that a player may do: moves, items, gifts, bought steps, and impatience.</summary>
sealed class WholeGame
{
    /// <summary>
    /// Both are upper bounds that end a game that would not end by itself: ticks as a fault,
    /// purchases by refusing to buy.
    /// </summary>
    const int MostTicks = 500_000, MostPurchases = 3;
    /// <summary>
    /// 64 &lt;&lt; 20 is 67,108,864 bytes, so the limit is 64 MB for one game.
    /// </summary>
    const long MostBytes = 64 << 20;

    static readonly Timings Timings = new(new ConfigRecords());
    static readonly BonusPrices Prices = new(new ConfigRecords());
    static readonly int[] Tools = [6, 7, 8];

    readonly Level level;
    readonly Random luck;
    readonly Action<string>? tell;
    readonly MatchRecord record = new();
    readonly WireWriter message = new(64);
    readonly LevelPlay play;
    readonly MoveList moves;
    readonly int[] collected;   // what curtains and vacuum cleaners want
    readonly bool isImpatient, isQuick;
    long now;
    int purchases;

    /// <exception cref="LevelException">The board has no first move.</exception>
    public WholeGame(MapRow map, Random luck, uint seed, Action<string>? tell = null)
    {
        (this.luck, this.tell, level) = (luck, tell, new Level(map, StandardKinds.Table, Order(map.Id, luck, seed)));
        // Joins the curtain goals with the first argument of each piece text that starts with
        // "50411:". It may be empty, which Interfere checks before it draws from it.
        collected = [.. map.CurtainTargetList.Select(static goal => goal.Id), .. map.Pieces.Where(static text => text.StartsWith("50411:")).Select(static text => Level.ArgumentsOf(text)[0])];
        (isImpatient, isQuick) = (luck.Next(3) == 0, luck.Next(3) == 0);
        // Open reads level, so level must be set before this.
        play = Open(record);
        moves = new MoveList(level);
    }

    public int Moves { get; private set; }
    public bool IsWon => play.IsWon;

    LevelPlay Open(MatchRecord into) => new(level, Timings, Prices, into, static _ => { }, static _ => { });

    /// <summary>Every third level adapts itself to its player, every third player brings something along.</summary>
    static StartOrder Order(int map, Random luck, uint seed)
    {
        // The upper end of Next is exclusive, so one to three tools are taken from the front: [6],
        // [6, 7] or [6, 7, 8].
        var order = new StartOrder(map, seed) { Tools = luck.Next(3) == 0 ? Tools[..luck.Next(1, 4)] : [] };
        if (luck.Next(3) != 0) return order;
        return order with { Change = luck.Next(-100, 100), HelpsPlayer = true, DropSections = [50, 100], DangerDrops = [30, 30, 20, 10, 10, 0], LastChanceDrops = [50, 50, 0, 0, 0, 0] };
    }

    /// <summary>Plays on to the end; tells what went wrong on the way, null when all was well.</summary>
    public string? Play()
    {
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        // Taken before the first command: a lack found later counts as a fault only if the board
        // had none at the start.
        var isComplete = Supply.FindLack(play.Position) is null;   // random boards may ask for what they don't have
        play.Begin(++now);
        if (luck.Next(3) == 0) Send(CommandKind.StreakGifts, 1, luck.Next(2), luck.Next(2), luck.Next(2));
        Send(CommandKind.LoadFinished);
        while (!IsOver)
        {
            Tick();
            if (play.IsStable && !play.HasWaiting)
            {
                if (FindFault(isComplete) is { } fault) return fault;
                // At rest, a failed level goes on only if steps are bought, and a level in play
                // only if a move or an item is found. In other states the loop just ticks on.
                if (play.State == LevelState.Failed ? !BuySteps() : play.State == LevelState.Playing && !Act()) break;
            }
            else if (isImpatient && luck.Next(150) == 0) Interfere();
            else if (isQuick && play.State == LevelState.Playing && luck.Next(15) == 0) MakeMove();
            if (now > MostTicks) return $"no end after {MostTicks:N0} ticks";
        }
        // Read before the replay, so its allocations don't count against MostBytes. Those for the
        // tell text do, as Send builds it during the game.
        bytes = GC.GetAllocatedBytesForCurrentThread() - bytes;
        if (FindFault(isComplete: false) is { } last) return last;
        if (bytes > MostBytes) return $"{bytes >> 20} MB used";
        // Impatient and quick games are always compared, calm ones one time in four. That makes
        // 5/9 + 4/9 x 1/4, or two games in three.
        return isImpatient || isQuick || luck.Next(4) == 0 ? CompareWithRecord() : null;   // it takes as long as the game
    }

    bool IsOver => play is { State: LevelState.Over, IsStable: true, HasWaiting: false };

    void Tick()
    {
        now++;
        // The view sees every third tick here, but none in the replay, so the comparison also
        // shows whether the outcome depends on isSeen.
        play.Advance(now, isSeen: now % 3 == 0);
    }

    bool BuySteps()
    {
        if (purchases == MostPurchases || luck.Next(2) == 0) return false;
        purchases++;
        Send(CommandKind.AddSteps);
        return true;
    }

    /// <summary>A move, or now and then an item. False when there is nothing to do.</summary>
    bool Act()
    {
        if (luck.Next(12) == 0)
        {
            UseItem();
            return true;
        }
        return MakeMove();
    }

    bool MakeMove()
    {
        moves.Find(play.Position);
        if (moves.Count == 0) return false;
        Moves++;
        // Three times in four the move at index Best is taken, else any from the list, which may
        // be the best again.
        var move = moves[luck.Next(4) > 0 ? moves.Best : luck.Next(moves.Count)];
        var pieces = play.Position.Board.Pieces;
        if (move.IsTap) Send(CommandKind.Trigger, pieces[move.From].Id);
        else Send(CommandKind.Swap, pieces[move.From].Id, pieces[move.To].Id);
        return true;
    }

    void UseItem()
    {
        var layout = level.Layout;
        Send(CommandKind.UseItem, luck.Next(1, 4), luck.Next(layout.Columns), luck.Next(layout.Rows), luck.Next(layout.Columns), luck.Next(layout.Rows));
    }

    /// <summary>What comes while the board moves, or while the core waits for the view.</summary>
    void Interfere()
    {
        // A 3 before the win fails its guard and falls through to CollectAll, so that gets 3, 4
        // and 5. 6 and 7 send nothing when collected is empty.
        switch (luck.Next(8))
        {
            case 0: UseItem(); break;
            case 1: Send(CommandKind.Boosters, luck.Next(2), luck.Next(2), luck.Next(2)); break;
            case 2: Send(CommandKind.ManualReload); break;
            case 3 when play.IsWon: Send(CommandKind.JumpSuccess); break;
            case < 6: Send(CommandKind.CollectAll); break;
            case var _ when collected.Length > 0: Send(CommandKind.PieceCollected, collected[luck.Next(collected.Length)]); break;
        }
    }

    /// <summary>Commands come as messages, since the record keeps those.</summary>
    void Send(CommandKind kind, params ReadOnlySpan<int> numbers)
    {
        message.Clear();
        var body = message.Open(2);
        var content = message.Open((int)kind);
        for (var at = 0; at < numbers.Length; at++)
        {
            // Numbers become fields 1, 2, 3 and so on. UseItem differs: its first number is field
            // 1, then each pair becomes a nested cell. At index 1 the cell is field 1 / 2 + 2 = 2,
            // at index 3 it is field 3. The inner ++at takes the second of a pair, so UseItem
            // needs an odd count of numbers.
            if (kind != CommandKind.UseItem || at == 0)
            {
                message.Int(at + 1, numbers[at]);
                continue;
            }
            var cell = message.Open(at / 2 + 2);
            message.Int(1, numbers[at]);
            message.Int(2, numbers[++at]);
            message.Close(cell);
        }
        message.Close(content);
        message.Close(body);
        // Shows the board before the command acts. Without a listener none of this text is built.
        tell?.Invoke($"{now,7}  {BoardPicture.Write(play.Position.Board)}\n         {kind} {string.Join(' ', numbers.ToArray())}");
        play.Do(Command.Read(message.Bytes), ++now);
        play.Advance(now, isSeen: true);
    }

    string? FindFault(bool isComplete)
    {
        var position = play.Position;
        if (play.Waves >= Resolver.MostWaves) return "an endless move";
        // The supply check is left out once the level is over, and for boards that lacked
        // something from the start.
        if (isComplete && play.State != LevelState.Over && Supply.FindLack(position) is { } goal) return $"less than {goal.Count} x {goal.Id} can be had";
        if (position.Missing.Any(static missing => missing < 0)) return "a goal that counts too much";
        return FindFault(position.Board);
    }

    /// <summary>What a board at rest must never show.</summary>
    static string? FindFault(Board board)
    {
        var layout = board.Layout;
        for (var cell = 0; cell < layout.Count; cell++)
        {
            var piece = board.Pieces[cell];
            if (piece.Exists && LegalMoves.IsInGroup(board, cell)) return $"a match at rest at {Place(cell)}";
            if (!piece.Exists && board.IsOpen(cell) && layout.Born[cell]) return $"an empty birth place at {Place(cell)}";
            if (!piece.Exists && board.IsOpen(cell) && HangsOver(board, cell)) return $"a hanging piece over {Place(cell)}";
            foreach (var layer in (ReadOnlySpan<Layer>)[Layer.Piece, Layer.Covering, Layer.Floor])
            {
                var thing = board.On(layer, cell);
                if (thing.Points < 0) return $"a thing with {thing.Points} points at {Place(cell)}";
                // An object may cover several cells; each must carry the same Id as its root cell.
                if (thing.Exists && board.On(layer, board.Root(layer, cell)).Id != thing.Id) return $"a torn object at {Place(cell)}";
            }
        }
        return null;

        string Place(int cell) => $"({layout.X(cell)},{layout.Y(cell)})";
    }

    /// <summary>The piece above could fall into the cell, and nothing keeps it.</summary>
    static bool HangsOver(Board board, int cell)
    {
        var layout = board.Layout;
        var feed = layout.Feed[cell];
        // Only a feed exactly one row up counts: with 9 columns, cell 20 must be fed from cell 11.
        // A negative feed means there is none.
        if (feed < 0 || layout.Arrival[cell] || cell - feed != layout.Columns) return false;
        return board.Pieces[feed].Exists && board.CanFall(feed) && !board.IsWalled(feed, cell);
    }

    /// <summary>The record, played again, must come to the same end.</summary>
    string? CompareWithRecord()
    {
        var commands = new Queue<Command>();
        var reader = new WireReader(record.ToBytes(level.Order.Seed, now, default));
        while (reader.Next(out var tag))
        {
            if (tag == 1) commands.Enqueue(Command.Read(reader.Bytes()));
            else reader.Skip();
        }
        // A fresh record keeps the replay from writing into the one under test.
        var again = Open(new MatchRecord());
        again.Begin(1);
        // Begin took tick 1 in the first game too, so ticks start at 2. A command with SentAt 41
        // is done at tick 42, before that tick's Advance, the same order as in Send.
        for (var tick = 2L; tick <= now; tick++)
        {
            while (commands.TryPeek(out var command) && command.SentAt < tick) again.Do(commands.Dequeue(), tick);
            again.Advance(tick, isSeen: false);
        }
        var (board, boardAgain) = (BoardPicture.Write(play.Position.Board), BoardPicture.Write(again.Position.Board));
        var isSame = board == boardAgain && (again.State, again.Coins) == (play.State, play.Coins) && again.Position.Missing.SequenceEqual(play.Position.Missing);
        return isSame ? null : $"the record ends elsewhere: {again.State} with {again.Coins} coins and {boardAgain}, not {play.State} with {play.Coins} and {board}";
    }
}
