namespace MatchCore;

/// <summary>An object on the board. Kind 0 is no object.</summary>
public struct Thing
{
    public int Id;
    public short Kind;
    public short Points;

    /// <summary>What some kinds keep beside their points; what it means stands with the kind's rule. Of a wide thing the two lowest bits tell which part lies here.</summary>
    public int State;

    public readonly bool Exists => Kind != 0;
}

/// <summary>Points of the walls on a cell's top and left edge, and the object that shows them.</summary>
public struct Wall
{
    public int Id;
    public byte Up, Left;
}

/// <summary>What lies where: a floor, a piece and a covering on each cell, and the walls between them.</summary>
public sealed class Board(Layout layout, KindTable kinds)
{
    public readonly Layout Layout = layout;
    public readonly KindTable Kinds = kinds;

    readonly Thing[] pieces = new Thing[layout.Count], floors = new Thing[layout.Count], coverings = new Thing[layout.Count];
    readonly Wall[] walls = new Wall[layout.Count];

    // What can match on each cell now. It follows from piece and covering, but the search for groups and moves reads it far more often than it changes.
    readonly byte[] keys = new byte[layout.Count];

    // For each row a bit for every cell without a piece, from the left: looking for those few among all pieces took a third of the time of a move.
    readonly ushort[] gaps = [.. Enumerable.Repeat((ushort)((1 << layout.Columns) - 1), layout.Rows)];

    public bool HasWalls { get; private set; }

    /// <summary>The id of the newest object; ids are never used again in a level.</summary>
    public int LastId { get; private set; }

    public int NewId() => ++LastId;

    public ReadOnlySpan<Thing> Pieces => pieces;
    public ReadOnlySpan<Thing> Floors => floors;
    public ReadOnlySpan<Thing> Coverings => coverings;
    public ReadOnlySpan<Wall> Walls => walls;
    public ReadOnlySpan<byte> Keys => keys;
    public ReadOnlySpan<ushort> Gaps => gaps;

    public void CopyFrom(Board other)
    {
        other.pieces.CopyTo(pieces, 0);
        other.floors.CopyTo(floors, 0);
        other.coverings.CopyTo(coverings, 0);
        other.walls.CopyTo(walls, 0);
        other.keys.CopyTo(keys, 0);
        other.gaps.CopyTo(gaps, 0);
        (HasWalls, LastId) = (other.HasWalls, other.LastId);
    }

    public Thing On(Layer layer, int cell) => (layer switch { Layer.Floor => floors, Layer.Covering => coverings, _ => pieces })[cell];

    public void Put(Layer layer, int cell, Thing thing)
    {
        if (layer == Layer.Floor)
        {
            floors[cell] = thing;
            return;
        }
        (layer == Layer.Covering ? coverings : pieces)[cell] = thing;
        if (layer == Layer.Piece) NoteGap(cell, !thing.Exists);
        FindKey(cell);
    }

    /// <summary>The cell under which a thing is filed: of one that covers four cells the lower right, of all others its own.</summary>
    public int Root(Layer layer, int cell)
    {
        var thing = On(layer, cell);
        return Kinds[thing.Kind].Is(Trait.Wide) ? cell + (thing.State & 1) + (thing.State >> 1 & 1) * Layout.Columns : cell;
    }

    /// <summary>Puts a wide thing onto its four cells, or nothing in its place. The cell is the lower right one.</summary>
    public void PutWide(Layer layer, int root, Thing thing)
    {
        for (var part = 0; part < 4; part++)
            Put(layer, root - (part & 1) - (part >> 1) * Layout.Columns, thing.Exists ? thing with { State = thing.State & ~3 | part } : default);
    }

    /// <summary>Moves a piece to an empty cell.</summary>
    public void Move(int from, int to)
    {
        (pieces[to], pieces[from]) = (pieces[from], default);
        (keys[to], keys[from]) = (keys[from], 0);
        NoteGap(from, true);
        NoteGap(to, false);
        if (coverings[from].Exists || coverings[to].Exists) FindKey(to);
    }

    void NoteGap(int cell, bool isGap)
    {
        var (bit, row) = (1 << Layout.X(cell), Layout.Y(cell));
        gaps[row] = (ushort)(isGap ? gaps[row] | bit : gaps[row] & ~bit);
    }

    void FindKey(int cell)
    {
        var covering = coverings[cell].Kind;
        var kind = pieces[cell].Kind;
        var shows = covering == 0 || Kinds[covering].Is(Trait.MatchesThrough);
        keys[cell] = shows && Kinds[kind].Is(Trait.Matches) ? Kinds.Keys[kind] : (byte)0;
    }

    /// <summary>Exchanges what can match on two cells, to look at a swap without making it.</summary>
    internal void TryKeys(int one, int other) => (keys[one], keys[other]) = (keys[other], keys[one]);

    public PieceKind Piece(int cell) => Kinds[pieces[cell].Kind];

    public void SetWall(int cell, Wall wall)
    {
        walls[cell] = wall;
        HasWalls |= wall.Up + wall.Left > 0;
    }

    /// <summary>A covering keeps the piece in its place: it can neither be swapped nor fall.</summary>
    public bool IsHeld(int cell) => coverings[cell].Exists && Kinds[coverings[cell].Kind].Is(Trait.Holds);

    public bool CanFall(int cell) =>
        Piece(cell).Is(Trait.Falls) && (!coverings[cell].Exists || Kinds[coverings[cell].Kind] is var covering && (!covering.Is(Trait.Holds) || covering.Is(Trait.FallsThrough)));

    public bool CanMove(int cell) => Piece(cell).Is(Trait.Moves) && !IsHeld(cell);

    /// <summary>A piece could enter the cell if it were empty.</summary>
    public bool IsOpen(int cell) =>
        Layout.Playable[cell] && !(floors[cell].Exists && Kinds[floors[cell].Kind].Is(Trait.Closes)) && !IsHeld(cell);

    /// <summary>A wall stands on the edge between two neighbours.</summary>
    public bool IsWalled(int one, int other)
    {
        if (!HasWalls) return false;
        var (first, second) = one < other ? (one, other) : (other, one);
        return (second - first == Layout.Columns ? walls[second].Up : walls[second].Left) > 0;
    }
}
