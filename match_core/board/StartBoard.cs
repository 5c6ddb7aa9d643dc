namespace MatchCore;

/// <summary>Lays out the board on which a play begins: what the map fixes, and colours without a group that leave a move to make.</summary>
public static class StartBoard
{
    const int Attempts = 100;

    /// <summary>Tiles and exits never change, so their ids follow from the cell; all other objects come after them.</summary>
    public static int TileId(int cell) => cell + 1;
    public static int ExitId(Layout layout, int cell) => layout.Count + cell + 1;

    public static Position Build(Level level)
    {
        var position = new Position(level);
        var random = LetFall(position, PlaceFixed(position));
        var board = position.Board;
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            foreach (var cell in random) Colour(position, cell, 0);
            foreach (var cell in random) Colour(position, cell, DrawQuietly(position, cell));
            if (LegalMoves.Exist(board)) return position;
        }
        if (random.Count > 0 && !PlantMove(position, random)) throw new LevelException($"map {level.Map.Id}: no first move can be made");
        return position;
    }

    /// <summary>Gives every object its place and id; the cells whose colour is still open come back.</summary>
    static List<int> PlaceFixed(Position position)
    {
        var (level, board) = (position.Level, position.Board);
        var (map, layout) = (level.Map, level.Layout);
        while (board.LastId < layout.Count * 2) board.NewId();

        var random = new List<int>();
        for (var cell = 0; cell < layout.Count; cell++)
        {
            var (up, left) = map.Walls.At(cell);
            if (up + left > 0 && (layout.Playable[cell] || layout.Hole[cell])) board.SetWall(cell, new Wall { Id = board.NewId(), Up = (byte)up, Left = (byte)left });
            if (!layout.Playable[cell]) continue;
            if (map.Floor.At(cell) is { Length: > 0 } floor) Place(Layer.Floor, cell, level.Kind(floor), level.Kind(floor) == level.Kinds.Number(PieceIds.Wallpaper) ? 1 : null);
            else if (level.HasWallpaper) Place(Layer.Floor, cell, level.Kinds.Number(PieceIds.Wallpaper), 0);   // still bare

            var piece = level.Order.UseB && map.PiecesB.At(cell) is not 0 and var other ? other.ToString() : map.Pieces.At(cell);
            if (piece is null or "" or "0") random.Add(cell);
            if (piece != "-1") Place(Layer.Piece, cell, piece is null or "" or "0" ? (short)0 : level.Kind(piece), null);

            if (map.Coverings.At(cell) is { Length: > 0 } covering) Place(Layer.Covering, cell, level.Kind(covering), null);
        }
        level.Rules.Begin(position);
        return random;

        void Place(Layer layer, int cell, short kind, int? points)
        {
            var thing = new Thing { Id = board.NewId(), Kind = kind, Points = (short)(points ?? level.Kinds[kind].Points) };
            if (!level.Kinds[kind].Is(Trait.Wide)) board.Put(layer, cell, thing);
            else if (layout.X(cell) > 0 && layout.Y(cell) > 0) board.PutWide(layer, cell, thing);
            else throw new LevelException($"map {map.Id}: what covers four cells is named in the lower right one");
        }
    }

    /// <summary>What the map leaves hanging over an empty cell comes down before anybody sees the board. The cells whose colour is open now come back.</summary>
    static List<int> LetFall(Position position, List<int> random)
    {
        var (board, lastId) = (position.Board, position.Board.LastId);
        var open = random.ConvertAll(cell => board.Pieces[cell].Id);
        foreach (var cell in random) Colour(position, cell, position.Level.Colours.Kinds[0]);
        if (!new Gravity(position.Level, null).Settle(position, isQuiet: false)) return random;
        return [.. Enumerable.Range(0, board.Layout.Count).Where(cell => board.Piece(cell).Is(Trait.Matches) && board.Pieces[cell].Id is var id && (id > lastId || open.Contains(id)))];
    }

    static void Colour(Position position, int cell, short kind) =>
        position.Board.Put(Layer.Piece, cell, position.Board.Pieces[cell] with { Kind = kind });

    /// <summary>A colour that completes no group with what lies around already; any colour where none is left.</summary>
    static short DrawQuietly(Position position, int cell)
    {
        var pool = position.Level.Colours;
        var first = pool.Draw(ref position.Fill);
        if (IsQuiet(position, cell, first)) return first;
        for (var draw = 0; draw < 10; draw++)
        {
            var next = pool.Draw(ref position.Fill);
            if (IsQuiet(position, cell, next)) return next;
        }
        foreach (var kind in pool.Kinds)
        {
            if (IsQuiet(position, cell, kind)) return kind;
        }
        return first;
    }

    internal static bool IsQuiet(Position position, int cell, short kind)
    {
        Colour(position, cell, kind);
        return !LegalMoves.IsInGroup(position.Board, cell);
    }

    /// <summary>Changes single colours until one of them allows a move.</summary>
    static bool PlantMove(Position position, List<int> random)
    {
        foreach (var cell in random)
        {
            var before = position.Board.Pieces[cell].Kind;
            foreach (var kind in position.Level.Colours.Kinds)
            {
                if (IsQuiet(position, cell, kind) && LegalMoves.Exist(position.Board)) return true;
            }
            Colour(position, cell, before);
        }
        return false;
    }
}
