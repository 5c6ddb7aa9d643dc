using System.Numerics;
using Engine.Drawing;
using tbl;

// What stands on other pieces: on the top of a table, or in rows on steps.
public sealed partial class HomeScene
{
    const string StackPt = "StackPt";
    const float Broad = 1.3f, Tall = 1.8f;   // units: tables are a little more than two wide, and what is taller would hide whatever is behind them
    const float Inwards = 2;   // how much a thing is drawn to the middle of a table, where it can't hang over its edge
    const int Stall = 3;   // cells: so much of a step has each thing that stands there

    /// <summary>It would hide the table on which it stands, and whatever else stands there.</summary>
    static bool IsBroad(FreeBuildFurniture row) => ShapeOf(row) is { X: > Broad } or { Y: > Tall };

    List<FurnitureInfo> CarriedBy(FurnitureInfo piece) => [.. furnitureInfos.Values.Where(other => other.ParentIndex == piece.itemIndex)];

    /// <summary>Where things stand on a piece: a table has one board, and steps have several, each of which takes as much of its depth.</summary>
    static List<Transform> BoardsOf(FurnitureInfo piece) => BoardsOf(piece.Obj.Transform);

    static List<Transform> BoardsOf(Transform thing)
    {
        var boards = new List<Transform>();
        foreach (var part in thing.Children)
            if (part.Object.Name == StackPt) boards.Add(part);
        return boards;
    }

    /// <summary>The place that something gets on a piece: on a table where it is, and on steps in one row, side by side with others.</summary>
    static Footprint PlaceOn(FurnitureInfo carrier, Footprint place)
    {
        if (!carrier.Is(kFurnitureTypeFlag.Steps)) return place;
        var (isTurned, deep) = (carrier.Degree % 2 != 0, carrier.Size.Y / BoardsOf(carrier).Count);
        return place with { X = Align(place.X, carrier.TopLeft.X, isTurned), Y = Align(place.Y, carrier.TopLeft.Y, !isTurned) };

        int Align(int at, int start, bool isUpward) => start + (isUpward ? (at - start) / deep * deep : (at - start + 1) / Stall * Stall);
    }

    /// <summary>The middle of something that stands on a piece, or on the floor.</summary>
    Vector3 SpotOn(FurnitureInfo? carrier, Footprint place)
    {
        if (carrier is null) return GetWorldPos(place);
        var (below, middle) = (carrier.Obj.Transform, GetWorldPos(PlaceOn(carrier, place)));
        var board = BoardsOf(carrier).MinBy(board => Vector3.DistanceSquared(below.ToWorld(board.LocalPosition with { Y = 0 }) with { Y = 0 }, middle));
        return middle with { Y = board!.LocalPosition.Y * below.LocalScale.Y };
    }

    /// <summary>What a small thing can stand on, and where: steps as long as they have room, unless it is fine and has air on the floor, or a table, rather one where few things stand, away from those, and near the middle.</summary>
    /// <param name="within">Only what stands there; none for all.</param>
    /// <param name="moving">The thing itself, if it stands in the home already.</param>
    FurnitureInfo? FindCarrier(int itemId, out (int X, int Y) pos, Footprint? within = null, FurnitureInfo? moving = null)
    {
        const int most = 2, crowded = 1000;   // more would look like a market stall; how bad another thing on the same table is
        const int filled = 6;   // things on steps: what is new stands rather where it has air
        const int lively = 12;   // a part of the floor: with more than that taken, fine things are seen better on steps than among all others
        pos = default;
        if (RowOf(itemId) is not { } row || !Is(row, kFurnitureTypeFlag.Stackable)) return null;
        if ((!row.IsFine || IsTaken(lively)) && FindSteps(itemId, out pos, within, moving is null ? filled : int.MaxValue) is { } steps) return steps;
        if (IsBroad(row)) return null;
        var (size, found, least) = (ParseSize(row.furnitureSize), default(FurnitureInfo), float.MaxValue);
        foreach (var piece in furnitureInfos.Values)
        {
            if (piece == currentSelected || !piece.Is(kFurnitureTypeFlag.StackBase) || BoardsOf(piece).Count != 1 || within?.Contains(piece.Footprint) is false) continue;
            var (top, carried) = (piece.Footprint, CarriedBy(piece));
            if (carried.Count >= most || 2 * (carried.Sum(static other => CellsOf(other.Size)) + CellsOf(size)) > CellsOf(piece.Size) || carried.Exists(static other => RowOf(other.itemId) is { } thing && IsBroad(thing))) continue;
            var overlap = Overlap(row, piece, moving);
            foreach (var y in SideBySide(top.Y, top.Depth, size.Y))
                foreach (var x in SideBySide(top.X, top.Width, size.X))
                {
                    var place = new Footprint(x, y, size.X, size.Y);
                    var off = OffMiddle(top, place);
                    if (off > 1 || carried.Exists(other => other.Footprint.Overlaps(place)) || IsSpokenFor(place)) continue;
                    var harm = crowded * carried.Count + carried.Sum(other => Closeness(place, other.Footprint)) + off;
                    if (harm < least && overlap(place).Hidden <= Corner) (found, least, pos) = (piece, harm, (x, y));
                }
        }
        return found;

        static int CellsOf((int X, int Y) size) => size.X * size.Y;
    }

    /// <summary>How far from the middle of a table something stands: tables are round, and end where it is 1.</summary>
    static float OffMiddle(Footprint top, Footprint place) =>
        new Vector2((2f * (place.X - top.X) + place.Width) / top.Width - 1, (2f * (place.Y - top.Y) + place.Depth) / top.Depth - 1).LengthSquared();

    /// <summary>Where a small thing comes to stand that the player lets go on a table, or so that they see it there; none where it stands on something already, or has no room.</summary>
    (int X, int Y)? FindTop(FurnitureInfo piece)
    {
        if (!piece.Is(kFurnitureTypeFlag.Stackable) || CanPlace && stackFather is not null || Camera.Main?.Transform.Position is not { } eye || piece.Obj.Get<Furniture>() is not { } shown) return null;
        var (before, held, found, nearest) = (piece.Footprint, GetWorldPos(piece.Footprint, CanPlace ? shown.Shape.Y / 2 : shown.Hanging), default((int, int)?), float.MaxValue);
        foreach (var table in furnitureInfos.Values)
        {
            if (!table.Is(kFurnitureTypeFlag.StackBase) || table == piece) continue;
            foreach (var board in BoardsOf(table))
            {
                var seen = held + (eye - held) * ((board.Position.Y - held.Y) / (eye.Y - held.Y));   // as high as the board, on the way to the eye
                var (x, y) = GetGridPos(seen);
                if (!table.Footprint.Contains(new(x, y, 1, 1)) && !table.Footprint.Overlaps(before)) continue;
                for (var cell = 0; cell < table.Footprint.Width * table.Footprint.Depth; cell++)
                {
                    piece.TopLeft = (table.Footprint.X + cell % table.Footprint.Width, table.Footprint.Y + cell / table.Footprint.Width);
                    var off = table.Is(kFurnitureTypeFlag.Steps) ? 0 : OffMiddle(table.Footprint, piece.Footprint);
                    if (off > 1 || !Fits(piece, out var father) || father != table) continue;
                    var away = Vector3.DistanceSquared(SpotOn(table, piece.Footprint), seen) + Inwards * off;
                    if (away < nearest) (found, nearest) = (piece.TopLeft, away);
                }
            }
        }
        piece.TopLeft = before.TopLeft;
        return found;
    }

    /// <summary>Where things of a size stand along a table; what is half as long stands in the middle, alone.</summary>
    static IEnumerable<int> SideBySide(int start, int length, int size) =>
        2 * size >= length ? [start + (length - size) / 2] : Enumerable.Range(0, length / size).Select(i => start + i * size);

    /// <summary>How much two things on a table are in each other's way: seen from before it, more if one stands behind the other than if it stands beside.</summary>
    static float Closeness(Footprint one, Footprint other)
    {
        var (aside, behind) = (one.X - other.X + (one.Width - other.Width) / 2f, one.Y - other.Y + (one.Depth - other.Depth) / 2f);
        return 1 / (aside * aside + behind * behind / 4);
    }
}
