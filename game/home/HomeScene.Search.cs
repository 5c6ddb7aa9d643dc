// Where a new piece finds its place by itself.
public sealed partial class HomeScene
{
    const int Beside = 3, Before = 8;   // cells around the player's character, and from her to the eye, where a piece would hide her

    /// <summary>Looks for free cells, beginning right before the player's character and going farther away.</summary>
    public bool TryPlaceFurniture(int itemId, out (int X, int Y) pos, out int degree)
    {
        (pos, degree) = ((1, 1), 0);
        if (RowOf(itemId) is not { } row) return false;
        if (AgentService.Instance.MainAgent is not { } walker)
        {
            VXDebug.LogError("Cant find agent pos");
            return false;
        }
        MarkGridData();
        var (size, isCarpet) = (ParseSize(row.furnitureSize), ((kFurnitureTypeFlag)row.furnitureType & kFurnitureTypeFlag.Carpet) != 0);
        foreach (var piece in furnitureInfos.Values)
            if (isCarpet && piece.Is(kFurnitureTypeFlag.Carpet)) Mark(piece.Footprint);   // carpets don't lie on each other
        if (ghost is not null) Mark(ghost.Footprint);   // the piece in hand may go back there
        var (x, y) = GetGridPos(walker.GetWorldPosition());
        Mark(new(x, y, 1, 1));
        var (start, body) = (Ahead(walker, x, y), new Footprint(x - Beside, y - Before, 2 * Beside + 1, Before + Beside + 1));
        var found = TryPlace(start, size, body, out pos, out degree) || TryPlace(start, size, default, out pos, out degree);
        MarkGridData();
        return found;
    }

    static (int X, int Y) Ahead(Agent walker, int x, int y)
    {
        var way = walker.GetDirection();
        return ((int)MathF.Round(x + way.X + MathF.Sign(way.X)), (int)MathF.Round(y + way.Z + MathF.Sign(way.Z)));
    }

    /// <summary>Goes through free cells only, the nearest first (a breadth-first search).</summary>
    /// <param name="spared">Stays free.</param>
    bool TryPlace((int X, int Y) start, (int X, int Y) size, Footprint spared, out (int X, int Y) pos, out int degree)
    {
        var (pending, seen) = (new Queue<(int X, int Y)>([start]), new HashSet<(int X, int Y)> { start });
        while (pending.TryDequeue(out pos))
        {
            for (degree = 0; degree < (size.X == size.Y ? 1 : 2); degree++)
                if (Footprint.Of(pos, size, degree) is var place && !place.Overlaps(spared) && CanPlaceFurniture(place)) return true;
            for (var i = -1; i <= 1; i++)
                for (var j = -1; j <= 1; j++)
                    if (CanPlaceFurniture(new(pos.X + i, pos.Y + j, 1, 1)) && seen.Add((pos.X + i, pos.Y + j))) pending.Enqueue((pos.X + i, pos.Y + j));
        }
        degree = 0;
        return false;
    }
}
