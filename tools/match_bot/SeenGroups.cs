/*
 * Follows a game through its event bytes and finds rows of three equal pieces at rest. Hear keeps
 * where each piece lies, and Look, called with the board and the current tick, compares the rows
 * of now with those it knew. A row that stops being one is counted in Lying if it lasted long; if
 * its three pieces still exist, it waits in a second list until Look can tell whether they burst
 * after all or were torn apart. Events of a tick should be heard before its Look, or rows are
 * judged by old places.
 */
using MatchCore;

/// <summary>Rows of three that a player sees at rest, known from events alone: how long do they lie there, and do they burst?</summary>
sealed class SeenGroups(Level level)
{
    /// <summary>
    /// All are compared with differences of ticks. A row has to last more than 12 to be noticed and
    /// more than 15 to count as long; 40 ticks after its end its pieces are counted again.
    /// </summary>
    const int Noticed = 12, Long = 15, Later = 40;   // ticks

    readonly Dictionary<int, (int Kind, int Cell)> pieces = [];   // -1 while one moves
    /// <summary>
    /// The piece number at each cell, or 0 where nothing lies that can match now. Look fills it
    /// anew each time.
    /// </summary>
    readonly int[] lies = new int[level.Layout.Count];
    readonly Dictionary<(int, int, int), long> groups = [];       // since when
    /// <summary>
    /// Here the tick is the one at which the row ended.
    /// </summary>
    readonly List<((int, int, int) Group, long Since)> ended = [];
    readonly int[] numbers = new int[64];
    readonly List<int> gone = [];

    /// <summary>
    /// Noticed rows that were parted and of which two or three pieces still existed 40 ticks later.
    /// </summary>
    public int Torn { get; private set; }
    /// <summary>
    /// Counted when a row ends, however it ends, so one that still lies there is not in it yet.
    /// </summary>
    public int Lying { get; private set; }

    public void Hear(ReadOnlySpan<byte> bytes)
    {
        var reader = new WireReader(bytes);
        while (reader.Next(out var tag))
        {
            // Events are in field 2. Within it the tag of each field is the kind of event and its
            // bytes are the event.
            if (tag != 2) reader.Skip();
            else
            {
                var body = new WireReader(reader.Bytes());
                while (body.Next(out var kind)) Hear((EventKind)kind, body.Bytes());
            }
        }
    }

    void Hear(EventKind kind, ReadOnlySpan<byte> event_)
    {
        // Leaves out events that change nothing here before they are decoded. A kind added to this
        // list needs its own case below, because the default one treats what reaches it as a
        // crash.
        if (kind is not (EventKind.evt_create or EventKind.evt_drop or EventKind.evt_stop_drop or EventKind.evt_swap or EventKind.evt_stop_swap or EventKind.evt_crash
            or EventKind.evt_replace or EventKind.evt_start_move or EventKind.evt_stop_move or EventKind.evt_rocket or EventKind.evt_new_reload)) return;
        Read(event_);
        var id = Number(1);
        switch (kind)
        {
            // Here field 1 is a message with the number and kind of the new piece, so id is not
            // used.
            case EventKind.evt_create: pieces[Number(1, 1)] = (level.Kinds.Number(Number(1, 2)), Cell(2)); break;
            case EventKind.evt_drop or EventKind.evt_start_move: Put(id, Layout.Nowhere); break;
            case EventKind.evt_stop_drop: Put(id, Cell(2)); break;
            case EventKind.evt_stop_move: Put(id, Cell(5)); break;
            case EventKind.evt_replace or EventKind.evt_rocket: pieces.Remove(id); break;
            case EventKind.evt_new_reload: pieces.Clear(); break;   // all lie elsewhere, and are looked for anew
            case EventKind.evt_swap:
                Put(Number(3), Layout.Nowhere);
                Put(Number(2), Layout.Nowhere);
                break;
            case EventKind.evt_stop_swap:
                Put(Number(3), Cell(5));
                Put(Number(2), Cell(6));
                break;
            default:
                foreach (var crashed in gone) pieces.Remove(crashed);
                break;
        }
    }

    /// <summary>Keeps each number under its tag, and that of a message within the event under both.</summary>
    void Read(ReadOnlySpan<byte> event_)
    {
        // Clearing makes a field that the event lacks read as 0 and not as that of the event
        // before.
        Array.Clear(numbers);
        gone.Clear();
        var reader = new WireReader(event_);
        while (reader.Next(out var tag))
        {
            if (tag >= 8) reader.Skip();
            else if (reader.Width == Width.Varint)
            {
                numbers[tag * 8] = reader.Int();
                // These fields may come several times. The array keeps the last value, so all are
                // gathered in the list, which the crash case uses.
                if (tag is >= 4 and <= 6) gone.Add(numbers[tag * 8]);
            }
            else if (reader.Width == Width.Block)
            {
                var inner = new WireReader(reader.Bytes());
                while (inner.Next(out var part))
                {
                    // Eight places for each tag: part 2 of field 5 is at 5 * 8 + 2 = 42, and
                    // Cell(5) reads 41 and 42.
                    if (part < 8 && inner.Width == Width.Varint) numbers[tag * 8 + part] = inner.Int();
                    else inner.Skip();
                }
            }
            else reader.Skip();
        }
    }

    int Number(int tag, int part = 0) => numbers[tag * 8 + part];

    int Cell(int tag) => level.Layout.Cell(Number(tag, 1), Number(tag, 2));

    void Put(int id, int cell)
    {
        // A number that is not known is passed over. A known one keeps its kind.
        if (pieces.TryGetValue(id, out var piece)) pieces[id] = (piece.Kind, cell);
    }

    /// <summary>Takes the pieces that the board began with.</summary>
    void Begin(Board board)
    {
        for (var cell = 0; cell < lies.Length; cell++)
            if (board.Pieces[cell].Exists) pieces.TryAdd(board.Pieces[cell].Id, (board.Pieces[cell].Kind, cell));
    }

    public void Look(Board board, long now)
    {
        // Empty at the start and after a reload, when the board is the one source for where pieces
        // lie.
        if (pieces.Count == 0) Begin(board);
        Array.Clear(lies);
        foreach (var (id, piece) in pieces)
            if (piece.Cell != Layout.Nowhere && CanMatch(board, piece.Kind, piece.Cell)) lies[piece.Cell] = id;

        foreach (var (group, since) in groups)
        {
            if (IsGroup(group)) continue;
            // A Dictionary allows removal while it is walked through, but not adding, so new rows
            // are added in the loop after this one.
            groups.Remove(group);
            if (now - since > Long) Lying++;
            // A row that burst has lost pieces by now and is left out. With all three still there,
            // one has moved or can no longer match.
            if (now - since > Noticed && CountOf(group) == 3) ended.Add((group, now));
        }
        for (var cell = 0; cell < lies.Length; cell++)
        {
            // Rows to the right start at most two cells before the edge: with 9 columns, at x 6.
            // Four in a row give two overlapping groups.
            AddGroup(board, cell, 1, level.Layout.X(cell) + 2 < level.Layout.Columns, now);
            AddGroup(board, cell, level.Layout.Columns, level.Layout.Y(cell) + 2 < level.Layout.Rows, now);
        }
        // Backwards, so that removing one does not shift those still to be looked at.
        for (var at = ended.Count - 1; at >= 0; at--)
        {
            if (now - ended[at].Since < Later) continue;
            if (CountOf(ended[at].Group) >= 2) Torn++;
            ended.RemoveAt(at);
        }
    }

    bool CanMatch(Board board, int kind, int cell) =>
        level.Kinds[(short)kind].Is(Trait.Matches) && (!board.Coverings[cell].Exists || level.Kinds[board.Coverings[cell].Kind].Is(Trait.MatchesThrough));

    void AddGroup(Board board, int cell, int step, bool isInside, long now)
    {
        // The edge is tested first, as the cells further on may not exist. A wall between any two
        // of the three parts them.
        if (!isInside || lies[cell] == 0 || board.IsWalled(cell, cell + step) || board.IsWalled(cell + step, cell + 2 * step)) return;
        var group = (lies[cell], lies[cell + step], lies[cell + 2 * step]);
        // TryAdd leaves the tick at which a known row was first seen.
        if (IsGroup(group)) groups.TryAdd(group, now);
    }

    /// <summary>All three still lie there, and match.</summary>
    bool IsGroup((int, int, int) group) =>
        KindOf(group.Item1) is var kind and > 0 && KindOf(group.Item2) == kind && KindOf(group.Item3) == kind;

    /// <summary>
    /// Gives 0 for a piece that is gone, moving or not able to match, and 0 never makes a group.
    /// </summary>
    int KindOf(int id) => id != 0 && pieces.TryGetValue(id, out var piece) && piece.Cell != Layout.Nowhere && lies[piece.Cell] == id ? piece.Kind : 0;

    int CountOf((int, int, int) group) => (pieces.ContainsKey(group.Item1) ? 1 : 0) + (pieces.ContainsKey(group.Item2) ? 1 : 0) + (pieces.ContainsKey(group.Item3) ? 1 : 0);
}
