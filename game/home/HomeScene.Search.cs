// Where a new piece finds its place by itself.
public sealed partial class HomeScene
{
    const int Beside = 3, Before = 8;   // cells around the player's character, and from her to the eye, where a piece would hide her
    const int Room = 3;   // cells that a new piece would like to have between itself and others

    /// <summary>Looks for free cells, beginning right before the player's character and going farther away.</summary>
    /// <remarks>
    /// A new piece takes a place of its own: with some room around it, away from the door, and if it has a back, with that to a wall.
    /// Only as the home fills up does it make do with less, and at last with any cells that are free.
    /// </remarks>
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
        var (size, kind) = (ParseSize(row.furnitureSize), (kFurnitureTypeFlag)row.furnitureType);
        if ((kind & kFurnitureTypeFlag.Carpet) != 0)
            foreach (var piece in furnitureInfos.Values)
                if (piece.Is(kFurnitureTypeFlag.Carpet)) Mark(piece.Footprint);   // carpets don't lie on each other
        if (ghost is not null) Mark(ghost.Footprint);   // the piece in hand may go back there
        var (x, y) = GetGridPos(walker.GetWorldPosition());
        Mark(new(x, y, 1, 1));
        var (start, body) = (Ahead(walker, x, y), new Footprint(x - Beside, y - Before, 2 * Beside + 1, Before + Beside + 1));

        var found = false;
        for (var room = Room; room > 0 && !found && kind == default; room--)
            found = TryPlace(start, size, (place, turned) => IsAtWall(place, turned) && IsRoomy(place, room), out pos, out degree);
        for (var room = Room; room > 0 && !found; room--)
            found = TryPlace(start, size, (place, _) => IsRoomy(place, room), out pos, out degree);
        found = found || TryPlace(start, size, (place, _) => !place.Overlaps(body), out pos, out degree) || TryPlace(start, size, static (_, _) => true, out pos, out degree);
        MarkGridData();
        return found;

        bool IsRoomy(Footprint place, int room) => !place.Overlaps(body) && !place.Overlaps(Way) && IsFree(place.Grown(room).Within(Floor));
    }

    /// <summary>Whether it has its back to one of the two walls, which stand behind the floor and on its right.</summary>
    bool IsAtWall(Footprint place, int degree) => degree == 0 ? place.Y + place.Depth == Floor.Depth : place.X + place.Width == Floor.Width;

    static (int X, int Y) Ahead(Agent walker, int x, int y)
    {
        var way = walker.GetDirection();
        return ((int)MathF.Round(x + way.X + MathF.Sign(way.X)), (int)MathF.Round(y + way.Z + MathF.Sign(way.Z)));
    }

    /// <summary>Goes through free cells only, the nearest first (a breadth-first search).</summary>
    /// <param name="suits">Tells whether a piece that is turned so may stand there.</param>
    bool TryPlace((int X, int Y) start, (int X, int Y) size, Func<Footprint, int, bool> suits, out (int X, int Y) pos, out int degree)
    {
        var (pending, seen) = (new Queue<(int X, int Y)>([start]), new HashSet<(int X, int Y)> { start });
        while (pending.TryDequeue(out pos))
        {
            for (degree = 0; degree < 2; degree++)
                if (Footprint.Of(pos, size, degree) is var place && CanPlaceFurniture(place) && suits(place, degree)) return true;
            for (var i = -1; i <= 1; i++)
                for (var j = -1; j <= 1; j++)
                    if (CanPlaceFurniture(new(pos.X + i, pos.Y + j, 1, 1)) && seen.Add((pos.X + i, pos.Y + j))) pending.Enqueue((pos.X + i, pos.Y + j));
        }
        degree = 0;
        return false;
    }
}
