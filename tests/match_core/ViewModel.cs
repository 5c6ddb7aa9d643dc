/*
 * Keeps a picture of the board that is changed by events and checked at each of them. Receive
 * takes a message apart and hands it to the method for its kind, which finds the objects by id,
 * compares what the event claims with the picture and then changes it. The event that builds the
 * board has to come first, since Find fails on an unknown id. Falls, swaps and rides come in
 * pairs: the start sets Doing, and the end demands that state before it puts the piece to rest.
 * AssertEquals compares the picture with the core's own board and belongs to moments of rest.
 */
using MatchCore;
using Xunit;
using static MatchCore.EventKind;

namespace Tests.Match;

/// <summary>A small model of the board as the game shows it, driven by the core's events alone. It fails as soon as an event makes no sense to it.</summary>
/// <remarks>
/// It knows what the real view demands: nothing may be told of an object that it does not have or that has crashed,
/// pieces rest one to a cell, a goal is never served twice, and when the core reports rest, all lies where the core has it.
/// </remarks>
sealed class ViewModel(KindTable kinds)
{
    /// <summary>
    /// What a view is busy with. Cell keeps its old value while a piece falls or is carried, so
    /// Cell tells where a piece lies only together with this state.
    /// </summary>
    enum Doing { Rests, Swaps, Falls, Flies, IsCarried, WaitsForNext }

    sealed class View
    {
        public required int Kind;
        public required Layer Layer;
        public (int X, int Y) Cell;
        public (int X, int Y) Point;   // in ten-thousandths, while it falls
        public Doing Doing;
        /// <summary>
        /// Next is the id of the successor that a replaced piece waits for; Create looks for it to
        /// remove the old piece.
        /// </summary>
        public int Points, Next;
    }

    const int NoPortal = -1, RubberBall = 50250;

    readonly Dictionary<int, View> views = [];
    /// <summary>
    /// Ids that were removed. They are kept so that Find can tell a late event from an unknown id,
    /// and Add can refuse an id that comes back.
    /// </summary>
    readonly HashSet<int> gone = [];
    readonly Dictionary<int, int> collected = [];
    /// <summary>
    /// Ids that a goal has counted and that must still leave the board. Remove takes them out, and
    /// at rest none may be left.
    /// </summary>
    readonly HashSet<int> claimed = [];
    readonly Dictionary<int, (int X, int Y)> flights = [];
    (int X, int Y) size;

    public readonly List<string> Told = [];

    public int StepsLeft { get; private set; } = -1;
    public int Coins { get; private set; }
    public int Combo { get; private set; }
    public bool? Result { get; private set; }
    public int Pressed { get; set; }

    public void Receive(ReadOnlySpan<byte> bytes)
    {
        var (kind, message) = Message.Event(bytes);
        // Noted before the event is handled, so that the last entry in a failure's text is the
        // event that failed. A kind without a case below leaves just this trace.
        Told.Add($"{kind}");
        switch (kind)
        {
            case evt_init: Build(message); break;
            case evt_collect: Collect(message); break;
            case evt_left_operates: StepsLeft = message.Int(1); break;
            case evt_button_down: Pressed = message.Int(1); break;
            case evt_drop: StartFall(message); break;
            case evt_stop_drop: Land(message); break;
            case evt_sync_pos: MoveFalling(message); break;
            case evt_result: Result = message.Int(1) == 1; break;
            case evt_swap: StartSwap(message); break;
            case evt_stop_swap: StopSwap(message); break;
            case evt_init_coin: Coins = message.Int(1); break;
            case evt_coin: PayCoins(message); break;
            case evt_rocket: Fly(message); break;
            case evt_explode: Explode(message); break;
            case evt_crash: Crash(message); break;
            case evt_combo_add: AddCombo(message.Int(1)); break;
            case evt_combo_finish: FinishCombo(message); break;
            case evt_rainbow: Find(message.Int(1)); break;   // beams pass over pieces that have gone meanwhile
            case evt_dual_rainbow: Assert.All([message.Int(1), message.Int(2)], id => Find(id)); break;
            case evt_hit: Assert.All(message.Ints(4), id => Assert.True(gone.Contains(id) || views.ContainsKey(id))); break;   // the player may have played on, and what shakes has gone
            case evt_rubber_ball: Find(message.Int(1)).Cell = message.Cell(2); break;
            case evt_start_move: StartRide(message); break;
            case evt_stop_move: StopRide(message); break;
            case evt_hp_sync: LosePoint(message); break;
            case evt_create: Create(message); break;
            case evt_replace: Replace(message); break;
            case evt_simple_move: Assert.All([message.Int(1), message.Int(5)], id => Find(id)); break;
            case evt_switch_wallpaper or evt_wallhp_sync: Find(message.Int(1)); break;
            case evt_new_reload: Shuffle(message); break;
            case evt_inside_exchange: Exchange(message); break;
        }
    }

    /// <summary>What lies where, for comparing two plays.</summary>
    public string Picture => string.Join(' ', views.Values.OrderBy(view => (view.Cell, view.Layer)).Select(view => $"{view.Cell}{view.Kind}/{view.Points}"));

    /// <summary>
    /// Throws unless exactly one piece has this cell. A falling piece still counts for the cell it
    /// left, so the answer is clear when the board rests.
    /// </summary>
    public int IdOn(int x, int y) => views.Single(view => view.Value is { Layer: Layer.Piece } shown && shown.Cell == (x, y)).Key;

    /// <summary>
    /// False also for an id that is unknown, has gone or is on its way.
    /// </summary>
    public bool LiesElsewhere(int id, (int X, int Y) cell) => views.TryGetValue(id, out var view) && view.Doing == Doing.Rests && view.Cell != cell;

    View Find(int id)
    {
        Assert.False(gone.Contains(id), $"{id} has gone already; told: {string.Join(' ', Told.TakeLast(12))}");
        Assert.True(views.TryGetValue(id, out var view), $"{id} is unknown; told: {string.Join(' ', Told.TakeLast(12))}");
        return view!;
    }

    void Build(Message message)
    {
        size = message.Cell(2);
        var blocks = message.All(3);
        Assert.Equal(size.X * size.Y, blocks.Count);
        // Blocks come row by row: on a board 5 wide, index 7 must be the cell (2,1).
        for (var index = 0; index < blocks.Count; index++)
        {
            Assert.Equal((index % size.X, index / size.X), blocks[index].Cell(2));
            var layers = blocks[index].All(1).Select(thing => Add(thing.Int(1), thing.Int(2), (index % size.X, index / size.X)).Layer).ToList();
            Assert.Equal(layers.Distinct().Order(), layers);   // one object a layer, from the ground up
        }
    }

    View Add(int id, int kindId, (int X, int Y) cell)
    {
        // Number turns the id of a kind into its row in the table, and 0 or less means that there
        // is none. Layer and points come from that row and not from the event.
        var number = kinds.Number(kindId);
        Assert.True(number > 0, $"kind {kindId} has no row");
        Assert.False(gone.Contains(id), $"{id} is used again");
        var view = new View { Kind = kindId, Layer = kinds[number].Layer, Cell = cell, Points = kinds[number].Points };
        views.Add(id, view);
        return view;
    }

    /// <summary>
    /// The one way out of views. It keeps the three collections in step; a view removed by other
    /// means would leave its claim behind and could be told of again unnoticed.
    /// </summary>
    void Remove(int id)
    {
        Assert.True(views.Remove(id));
        gone.Add(id);
        claimed.Remove(id);
    }

    /// <summary>Counts rise one by one and stop at the goal: a surplus would tell the game that the goal is complete once more.</summary>
    void Collect(Message message)
    {
        foreach (var entry in message.All(2))
        {
            var (id, goal, current, target) = (entry.Int(1), entry.Int(2), entry.Int(5), entry.Int(6));
            Assert.Equal(goal, entry.Int(4));
            collected[goal] = collected.GetValueOrDefault(goal) + 1;
            Assert.Equal(collected[goal], current);
            Assert.True(current <= target);
            Find(id);
            // Wallpaper is exempt, because one sheet can count for several cells. For other goals
            // a second claim on the same id would count one object twice.
            if (message.Int(1) == 1 && goal != PieceIds.Wallpaper) Assert.True(claimed.Add(id), $"{id} is claimed twice");
        }
    }

    void StartSwap(Message message)
    {
        var (piece, partner) = (Find(message.Int(3)), Find(message.Int(2)));
        Assert.Equal((piece.Cell, partner.Cell), (message.Cell(6), message.Cell(5)));
        piece.Doing = partner.Doing = Doing.Swaps;
    }

    void StopSwap(Message message)
    {
        // StartSwap demands the partner's cell in field 5 and the piece's in field 6. Here they
        // are given out the other way round: with (2,1) in 5 and (2,2) in 6, the piece ends on
        // (2,1).
        var (piece, partner) = (Find(message.Int(3)), Find(message.Int(2)));
        Assert.Equal((Doing.Swaps, Doing.Swaps), (piece.Doing, partner.Doing));
        (piece.Cell, partner.Cell) = (message.Cell(5), message.Cell(6));
        piece.Doing = partner.Doing = Doing.Rests;
    }

    /// <summary>
    /// Both cells change within one event, without a start and a stop, so Doing stays as it is.
    /// </summary>
    void Exchange(Message message)
    {
        var (piece, partner) = (Find(message.Int(1)), Find(message.Int(2)));
        Assert.Equal((piece.Cell, partner.Cell), (message.Cell(3), message.Cell(4)));
        (piece.Cell, partner.Cell) = (partner.Cell, piece.Cell);
    }

    void StartFall(Message message)
    {
        var piece = Find(message.Int(1));
        Assert.Equal(Doing.Rests, piece.Doing);
        piece.Doing = Doing.Falls;
        piece.Point = message.Cell(3);
        // At most one cell of distance on either axis: a piece on (2,1) must start within 10000 of
        // (20000, 10000). Through a portal the point may be anywhere, so the check is left out.
        if (message.Int(6) == NoPortal) Assert.True(Distance(piece.Point, (piece.Cell.X * 10000, piece.Cell.Y * 10000)) <= 10000, "a fall starts far from where the piece lay");
    }

    void MoveFalling(Message message)
    {
        var piece = Find(message.Int(1));
        Assert.Equal(Doing.Falls, piece.Doing);
        var point = message.Cell(3);
        // Two reports of one fall must lie less than eight cells apart, unless a portal is named.
        if (message.Int(6) == NoPortal) Assert.True(Distance(piece.Point, point) < 8 * 10000, "a falling piece jumps");
        piece.Point = point;
    }

    /// <summary>
    /// The greater of the two distances along the axes, so that a step aslant counts as one cell.
    /// </summary>
    static int Distance((int X, int Y) one, (int X, int Y) other) => Math.Max(Math.Abs(one.X - other.X), Math.Abs(one.Y - other.Y));

    void Land(Message message)
    {
        var piece = Find(message.Int(1));
        Assert.Equal(Doing.Falls, piece.Doing);
        (piece.Doing, piece.Cell) = (Doing.Rests, message.Cell(2));
        AssertAlone(piece);
    }

    void StartRide(Message message)
    {
        var piece = Find(message.Int(1));
        Assert.Equal((Doing.Rests, message.Cell(4)), (piece.Doing, piece.Cell));
        piece.Doing = Doing.IsCarried;
    }

    void StopRide(Message message)
    {
        var piece = Find(message.Int(1));
        Assert.Equal(Doing.IsCarried, piece.Doing);
        (piece.Doing, piece.Cell) = (Doing.Rests, message.Cell(5));
        AssertAlone(piece);
    }

    /// <summary>
    /// Only pieces that rest or swap are counted as others. On a belt the first to arrive takes a
    /// cell whose former piece is still being carried and still has that cell in its view; counting
    /// it would fail a proper ride.
    /// </summary>
    void AssertAlone(View piece)
    {
        var others = views.Where(view => view.Value != piece && view.Value.Layer == piece.Layer && view.Value.Cell == piece.Cell
            && view.Value.Doing is Doing.Rests or Doing.Swaps);
        Assert.True(!others.Any(), $"{piece.Kind} and {others.Select(view => view.Key).FirstOrDefault()} lie on {piece.Cell} together; told: {string.Join(' ', Told.TakeLast(12))}");
    }

    void Crash(Message message)
    {
        var ids = message.Ints(4).Concat(message.Ints(5)).Concat(message.Ints(6)).ToList();
        Assert.Equal(ids.Distinct(), ids);
        Assert.NotEmpty(ids);
        foreach (var id in ids)
        {
            Assert.NotEqual(Doing.Falls, Find(id).Doing);
            // Each lost point must have been told before the crash: a piece that starts with 2
            // points needs two events that LosePoint counts.
            Assert.Equal(0, Find(id).Points);   // the last knock is seen too
            Remove(id);
        }
    }

    void Explode(Message message)
    {
        // With 0 the blast names no object, and there is nothing to look up.
        if (message.Int(3) != 0) Find(message.Int(3));
        var (x, y) = message.Cell(2);
        // Fields 4 to 7 are the reach up, down, left and right, and must already be cut at the
        // edge. For x = 1 on a board 4 wide, at most 1 to the left and 2 to the right pass.
        Assert.True(x - message.Int(6) >= 0 && x + message.Int(7) < size.X && y - message.Int(4) >= 0 && y + message.Int(5) < size.Y, "a blast leaves the board");
    }

    /// <summary>A plane with one target flies itself and is gone when it lands; for several the view makes copies.</summary>
    void Fly(Message message)
    {
        Find(message.Int(1));
        Assert.Equal(message.All(2).Count, message.Ints(3).Count);
        // Removed as soon as the flight is told, so a later event that names this id fails. With
        // several targets the plane stays and has to crash like other pieces.
        if (message.All(2).Count == 1) Remove(message.Int(1));
    }

    void LosePoint(Message message)
    {
        var view = Find(message.Int(1));
        if (message.Int(3) == 1 || message.Int(4) != 0 || message.Int(5) != 0 || view.Kind == RubberBall) return;   // a hit in vain, a cat, a vine that has just grown, and a ball that swells
        // Points go down one at a time, and the event carries what is left: from 2 it must say 1.
        // A jump to 0 would mean that a knock was not told.
        Assert.Equal(view.Points - 1, message.Int(2));
        view.Points--;
    }

    void Create(Message message)
    {
        var (id, how) = (message[1].Int(1), message.Int(4));
        var piece = Add(id, message[1].Int(2), message.Cell(2));
        // Finds the pieces that Replace has left waiting for this id. They go before the check
        // below, or the new piece could meet its predecessor on the same cell.
        foreach (var old in views.Where(view => view.Value.Next == id).Select(view => view.Key).ToList())
        {
            Assert.NotEqual(CreateType.ByRainbow, claimed.Contains(old) ? 0 : how);   // its arrival is never reported: the old piece would wait for ever
            Remove(old);
        }
        // A piece made by a rainbow or a merger may share its cell for a while, so it is not
        // checked here.
        if (how is not (CreateType.ByRainbow or CreateType.Merged)) AssertAlone(piece);
    }

    void Replace(Message message)
    {
        // Replace and Create may come in either order. If the new piece is there already, the old
        // one goes at once; otherwise it waits with the new id in Next until Create removes it.
        var old = Find(message.Int(1));
        if (views.ContainsKey(message.Int(2))) Remove(message.Int(1));
        else (old.Doing, old.Next) = (Doing.WaitsForNext, message.Int(2));
    }

    void Shuffle(Message message)
    {
        // Field 4 is 1 on the message that sets the flights anew, with ids and target cells paired
        // by position. Later messages must name the same ids in the same order, and use the cells
        // kept from the first.
        if (message.Int(4) == 1)
        {
            flights.Clear();
            foreach (var (id, cell) in message.Ints(1).Zip(message.All(3))) flights.Add(id, (cell.Int(1), cell.Int(2)));
        }
        Assert.Equal(flights.Keys, message.Ints(1));
        // All cells are set before the first is checked, since halfway through a shuffle two
        // pieces may well share one.
        foreach (var (id, cell) in flights) Find(id).Cell = cell;
        foreach (var id in flights.Keys) AssertAlone(Find(id));
    }

    void PayCoins(Message message)
    {
        Assert.InRange(message.Int(3), 0, 5);
        Coins += message.Int(3);
        // A payment must add up: 10 coins and 3 paid give 13. If nothing was paid, the told total
        // is taken over without a check.
        if (message.Int(3) > 0) Assert.Equal(Coins, message.Int(4));
        Coins = message.Int(4);
    }

    /// <summary>Every move has a chain of its own, and the longest counts.</summary>
    void AddCombo(int count)
    {
        // With Combo at 2, the counts 1, 2 and 3 pass and 4 fails, for no chain can skip a step. A
        // 1 from another move leaves Combo at 2.
        Assert.InRange(count, 1, Combo + 1);
        Combo = Math.Max(Combo, count);
    }

    void FinishCombo(Message message)
    {
        // Must be told the longest chain; the next one then starts from 0.
        Assert.Equal(Combo, message.Int(1));
        Combo = 0;
    }

    /// <summary>At rest everything lies where the core has it, and nothing is left in the air.</summary>
    public void AssertEquals(Board board)
    {
        Assert.All(views.Values, view => Assert.Equal(Doing.Rests, view.Doing));
        Assert.Empty(claimed);
        foreach (var layer in (Layer[])[Layer.Floor, Layer.Piece, Layer.Covering])
        {
            // ToDictionary throws when two views of a layer share a cell, so this also proves that
            // they lie alone.
            var shown = views.Where(view => view.Value.Layer == layer).ToDictionary(view => view.Value.Cell, view => (view.Key, view.Value.Kind));
            // The board holds a kind as its row in the table, the views hold its id; Kinds
            // translates, so that cell, id and kind can be compared. Both sides are sorted by
            // cell, because the order in views depends on the play.
            var held = Enumerable.Range(0, board.Layout.Count).Where(cell => board.On(layer, cell).Exists)
                .ToDictionary(cell => (board.Layout.X(cell), board.Layout.Y(cell)), cell => (board.On(layer, cell).Id, board.Kinds[board.On(layer, cell).Kind].Id));
            Assert.Equal(held.OrderBy(thing => thing.Key), shown.OrderBy(thing => thing.Key));
        }
    }
}
