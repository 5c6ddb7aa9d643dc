namespace MatchCore;

/// <summary>Finds the cell at which a plane flies: where it helps most.</summary>
public sealed class Aim(Level level)
{
    // What planes look for, best first. A map may put some of these, or kinds and cells of its own, before all others.
    enum Want { GoalObject, DropItemPath, GoalColour, Obstacle, Colour, AnyPiece, OwnKinds, OwnCells }

    readonly int[] found = new int[level.Layout.Count];
    readonly bool[] taken = new bool[level.Layout.Count];
    readonly (Want Want, MapRow.Aim Of)[] own = [.. level.Map.RocketTargetPrioritys.SelectMany(Translate)];

    // By kind, as long as a choice takes: whether one is needed is asked for each cell, and costs most where vacuums and curtains collect.
    readonly bool?[] needed = new bool?[level.Kinds.Count];

    int count;
    bool softOnly;

    /// <summary>No two planes of one wave fly to the same cell; a new wave may use all of them again.</summary>
    public void Forget() => Array.Clear(taken);

    /// <param name="position">The play.</param>
    /// <param name="softOnly">Something else must be able to take the place of what lies there.</param>
    public int Choose(Position position, bool softOnly = false)
    {
        this.softOnly = softOnly;
        Array.Clear(needed);
        foreach (var (want, of) in own)
        {
            if (Look(position, want, of)) return Pick(position);
        }
        for (var want = Want.GoalObject; want <= Want.AnyPiece; want++)
        {
            if (Look(position, want, null)) return Pick(position);
        }
        return Layout.Nowhere;
    }

    static IEnumerable<(Want, MapRow.Aim)> Translate(MapRow.Aim aim) => aim.Type switch
    {
        1 => [(Want.GoalObject, aim), (Want.GoalColour, aim)],
        4 => [(Want.DropItemPath, aim)],
        7 => [(Want.OwnKinds, aim)],
        8 => [(Want.OwnCells, aim)],
        _ => [],
    };

    int Pick(Position position)
    {
        var cell = found[count == 1 ? 0 : position.Aim.Below(count)];
        taken[cell] = true;
        return cell;
    }

    bool Look(Position position, Want want, MapRow.Aim? of)
    {
        count = 0;
        var board = position.Board;
        for (var cell = 0; cell < found.Length; cell++)
        {
            if (want == Want.DropItemPath) AddPath(position, cell);
            else if (Fits(position, board, cell, want, of)) Add(board, cell);
        }
        return count > 0;
    }

    void Add(Board board, int cell)
    {
        if (!taken[cell] && (!softOnly || IsSoft(board, cell))) found[count++] = cell;
    }

    bool IsSoft(Board board, int cell)
    {
        var (piece, floor) = (board.Piece(cell), board.Floors[cell].Kind);
        return piece.Is(Trait.HurtByBlast) && !piece.Is(Trait.Wide) && piece.Special == Special.None && !board.Coverings[cell].Exists && level.Rules[board.Pieces[cell].Kind] is null
            && (level.Rules[floor] is null || !level.Kinds[floor].Is(Trait.MindsPieces));   // something may rise from the floor
    }

    bool Fits(Position position, Board board, int cell, Want want, MapRow.Aim? of)
    {
        if (IsShut(level.Kinds[board.Coverings[cell].Kind])) return false;
        var piece = board.Piece(cell);
        var isColour = board.Keys[cell] != 0;   // one that can be seen
        return want switch
        {
            Want.GoalObject => !piece.Is(Trait.Matches) && Serves(position, board, cell, Layer.Piece) || Serves(position, board, cell, Layer.Floor) || Serves(position, board, cell, Layer.Covering),
            Want.GoalColour => isColour && IsNeeded(position, board.Pieces[cell]),
            Want.Obstacle => IsObstacle(board, cell),
            Want.Colour => isColour,
            Want.AnyPiece => piece.Is(Trait.HurtByBlast),
            Want.OwnKinds => of!.Kinds.Contains(piece.Id) || of.Kinds.Contains(level.Kinds[board.Coverings[cell].Kind].Id) || of.Kinds.Contains(level.Kinds[board.Floors[cell].Kind].Id),
            _ => of!.Cells.Contains((level.Layout.X(cell), level.Layout.Y(cell))) && (piece.Is(Trait.HurtByBlast) || board.Coverings[cell].Exists),
        };
    }

    /// <summary>No blast gets through the covering, or does it any harm.</summary>
    static bool IsShut(PieceKind covering) => covering.Id != 0 && !covering.Is(Trait.HurtByBlast) && !covering.Is(Trait.MatchesThrough);

    /// <summary>A hit on the cell brings an open goal nearer, now or when what lies above has gone.</summary>
    bool Serves(Position position, Board board, int cell, Layer layer)
    {
        var thing = board.On(layer, cell);
        if (!thing.Exists || !IsNeeded(position, thing)) return false;
        var kind = level.Kinds[thing.Kind];
        return level.IsHurt(thing, key: 0) || kind.Id == PieceIds.Wallpaper && thing.Points == 0 || MindsPieceOn(board, cell, thing);
    }

    /// <summary>A floor that breaks with the piece above it, or only with one of its colour.</summary>
    bool MindsPieceOn(Board board, int cell, Thing floor) =>
        level.Kinds[floor.Kind].Is(Trait.MindsPieces) && board.Piece(cell).Is(Trait.HurtsFloor) && (level.Kinds.Keys[floor.Kind] is var key && key == 0 || key == board.Keys[cell]);

    bool IsNeeded(Position position, in Thing thing) => needed[thing.Kind] ??= position.Needs(thing);

    bool IsObstacle(Board board, int cell)
    {
        var (piece, covering) = (board.Piece(cell), level.Kinds[board.Coverings[cell].Kind]);
        return covering.Is(Trait.HurtByBlast) || piece.Is(Trait.HurtByBlast) && !piece.Is(Trait.Matches) && piece.Special == Special.None;
    }

    /// <summary>For a drop item, unless its goal is reached: the nearest obstacle on its way down, else the piece right below it.</summary>
    void AddPath(Position position, int cell)
    {
        var (board, layout) = (position.Board, level.Layout);
        if (board.Piece(cell).Id != PieceIds.DropItem || level.GoalOf[board.Pieces[cell].Kind] >= 0 && !position.Needs(board.Pieces[cell])) return;
        for (var (below, steps) = (layout.Drain[cell], 0); below != Layout.Nowhere && steps < layout.Count; below = layout.Drain[below], steps++)
        {
            if (!IsObstacle(board, below)) continue;
            Add(board, below);
            return;
        }
        if (layout.Drain[cell] is var next and not Layout.Nowhere && board.Piece(next).Is(Trait.HurtByBlast)) Add(board, next);
    }
}
