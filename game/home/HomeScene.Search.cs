using System.Numerics;
using Engine.Drawing;

// Where there is free floor: for a new piece, or for somebody.
public sealed partial class HomeScene
{
    const int Beside = 3, Before = 8;   // cells around the player's character, where a piece would hide her, or she it
    const int Body = 2;                 // cells that somebody takes

    /// <summary>Looks for free cells, beginning right before the player's character and going farther away: rather with air around them, and rather where the piece is seen and hides nothing.</summary>
    public bool TryPlaceFurniture(int itemId, out (int X, int Y) pos, out int degree)
    {
        (pos, degree) = ((1, 1), 0);
        if (RowOf(itemId) is not { } row) return false;
        if (AgentService.Instance.MainAgent is not { } walker)
        {
            VXDebug.LogError("Cant find agent pos");
            return false;
        }
        var (size, kind, (x, y)) = (ParseSize(row.furnitureSize), (kFurnitureTypeFlag)row.furnitureType, GetGridPos(walker.GetWorldPosition()));
        MarkGridData(FurnitureInfo.LayerOf(kind));
        if (ghost is not null && ghost.Layer == FurnitureInfo.LayerOf(kind)) Mark(ghost.Footprint);   // the piece in hand may go back there
        var found = (kind & kFurnitureTypeFlag.Flooring) != 0 ? TryPlace(MiddleOf(RoomAt(x), size), size, static place => place.Y >= Terrace, out pos, out degree)
            : (kind & kFurnitureTypeFlag.Carpet) != 0 ? TryPlace(Ahead(walker, x, y), size, place => !place.Contains(new(x, y, 1, 1)), out pos, out degree)
            : TryPlace(Ahead(walker, x, y), size, new Footprint(x - Beside, y - Before, 2 * Beside + 1, 2 * Before + 1), out pos, out degree);
        MarkGridData();
        return found;
    }

    static (int X, int Y) MiddleOf(Footprint room, (int X, int Y) size) => (room.X + (room.Width - size.X) / 2, room.Y + (room.Depth - size.Y) / 2);

    static (int X, int Y) Ahead(Agent walker, int x, int y)
    {
        var way = walker.GetDirection();
        return ((int)MathF.Round(x + way.X + MathF.Sign(way.X)), (int)MathF.Round(y + way.Z + MathF.Sign(way.Z)));
    }

    /// <param name="body">Where it would hide the player's character.</param>
    bool TryPlace((int X, int Y) start, (int X, int Y) size, Footprint body, out (int X, int Y) pos, out int degree)
    {
        foreach (var air in (ReadOnlySpan<int>)[4, 2, 0])
            if (TryPlace(start, size, place => HasAir(place, air) && !place.Overlaps(body) && IsInSight(place), out pos, out degree, turns: false)) return true;
        return TryPlace(start, size, place => !place.Overlaps(body), out pos, out degree) || TryPlace(start, size, place => !IsHaveNPc(place), out pos, out degree);
    }

    /// <summary>Whether nothing else is so many cells around a place.</summary>
    bool HasAir(Footprint place, int cells)
    {
        var (left, front) = (Math.Max(place.X - cells, 0), Math.Max(place.Y - cells, 0));
        return CanPlaceFurniture(new(left, front, Math.Min(place.X + place.Width + cells, Floor.Width) - left, Math.Min(place.Y + place.Depth + cells, Floor.Depth) - front));
    }

    /// <summary>Where somebody can stand and is seen, as near to a point as possible; the point itself in a home that is too full.</summary>
    public Vector3 FreeSpot(Vector3 near)
    {
        var (start, size) = (TopLeftAt(near, (Body, Body), 0), (Body, Body));
        return TryPlace(start, size, IsInSight, out var pos, out _) || TryPlace(start, size, static _ => true, out pos, out _) ? GetWorldPos(Footprint.Of(pos, size, 0)) : near;
    }

    /// <summary>Whether the player would see something there that is about as high as people, and still see all furniture: small things are lost behind large ones.</summary>
    bool IsInSight(Footprint place)
    {
        const float tall = 1.5f;   // units: as most new pieces are, or less
        if (Camera.Main?.Transform.Position is not { } eye) return true;
        var shape = Bounds.Around(GetWorldPos(place, tall / 2), new Vector3(place.Width * girdsize, tall, place.Depth * girdsize));
        foreach (var piece in furnitureInfos.Values)
        {
            if (piece.Is(kFurnitureTypeFlag.Carpet) || piece.Obj.Get<Furniture>()?.Collider is not { } other) continue;
            if (Hides(other.Bounds, place, eye) || Hides(shape, piece.Footprint, eye)) return false;
        }
        return true;
    }

    /// <summary>Whether a shape stands between the eye and the left end, the middle or the right end of something low.</summary>
    bool Hides(Bounds shape, Footprint thing, Vector3 eye)
    {
        const float low = 0.25f, end = 0.4f;   // units, and a part of the width
        for (var side = -1; side <= 1; side++)
        {
            var seen = GetWorldPos(thing, low) + new Vector3(side * end * thing.Width * girdsize, 0, 0);
            if (shape.Meets(new Ray(eye, seen - eye), out var distance) && distance < 1) return true;
        }
        return false;
    }

    /// <summary>Goes through all cells, the nearest first (a breadth-first search), also past furniture that stands all around.</summary>
    /// <param name="turns">It may also show its side.</param>
    bool TryPlace((int X, int Y) start, (int X, int Y) size, Func<Footprint, bool> suits, out (int X, int Y) pos, out int degree, bool turns = true)
    {
        start = (Math.Clamp(start.X, 0, Floor.Width - 1), Math.Clamp(start.Y, 0, Floor.Depth - 1));
        var (pending, seen) = (new Queue<(int X, int Y)>([start]), new HashSet<(int X, int Y)> { start });
        while (pending.TryDequeue(out pos))
        {
            for (degree = 0; degree < (!turns || size.X == size.Y ? 1 : 2); degree++)
                if (Footprint.Of(pos, size, degree) is var place && CanPlaceFurniture(place) && suits(place)) return true;
            for (var i = -1; i <= 1; i++)
                for (var j = -1; j <= 1; j++)
                    if (Floor.Contains(new(pos.X + i, pos.Y + j, 1, 1)) && seen.Add((pos.X + i, pos.Y + j))) pending.Enqueue((pos.X + i, pos.Y + j));
        }
        degree = 0;
        return false;
    }
}
