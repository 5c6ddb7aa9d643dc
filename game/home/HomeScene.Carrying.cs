using System.Numerics;

// Where a piece may stand, and on what.
public sealed partial class HomeScene
{
    const string Son = "son_", StackPt = "StackPt";

    List<FurnitureInfo> CarriedBy(FurnitureInfo piece) => [.. furnitureInfos.Values.Where(other => other.ParentIndex == piece.itemIndex)];

    /// <summary>Carpets lie below everything but their like. Small things stand on large ones, all others on the free floor, and nothing on the player's character.</summary>
    bool Fits(FurnitureInfo piece, out FurnitureInfo? father)
    {
        father = null;
        var place = piece.Footprint;
        if (IsOutofBorder(place) || !piece.Is(kFurnitureTypeFlag.Flooring) && IsHaveNPc(place)) return false;
        foreach (var other in furnitureInfos.Values)
        {
            if (other == piece || other.IsCarried || other.Layer != piece.Layer || !other.Footprint.Overlaps(place)) continue;
            if (!CanStack(piece, other)) return false;
            father = other;
        }
        return father is not null ? !IsHaveOtherStackFurniture(piece) : !promised.Exists(other => other.Layer == piece.Layer && other.Place.Overlaps(place));
    }

    static bool CanStack(FurnitureInfo son, FurnitureInfo father) =>
        son.Is(kFurnitureTypeFlag.Stackable) && father.Is(kFurnitureTypeFlag.StackBase) && father.Footprint.Contains(son.Footprint) && IsOnOneBoard(son, father);

    /// <summary>A table has one board, and steps have several, one behind the other.</summary>
    static bool IsOnOneBoard(FurnitureInfo son, FurnitureInfo father)
    {
        var count = BoardsOf(father).Count;
        if (count < 2) return count == 1;
        var (on, below, deep) = (son.Footprint, father.Footprint, father.Size.Y / count);
        var (start, depth) = father.Degree % 2 == 0 ? (on.Y - below.Y, on.Depth) : (on.X - below.X, on.Width);
        return start / deep == (start + depth - 1) / deep;
    }

    static List<Transform> BoardsOf(FurnitureInfo piece) => piece.Obj.Transform.Children.ToArray().Where(static part => part.Object.Name == StackPt).ToList();

    bool IsHaveOtherStackFurniture(FurnitureInfo piece)
    {
        foreach (var other in furnitureInfos.Values)
            if (other != piece && other.IsCarried && other.ParentIndex != piece.itemIndex && other.Footprint.Overlaps(piece.Footprint)) return true;
        return false;
    }

    /// <summary>The middle of something that stands on a piece, or on the floor.</summary>
    Vector3 SpotOn(FurnitureInfo? father, Footprint place)
    {
        var middle = GetWorldPos(place);
        return father is null ? middle : middle with { Y = BoardsOf(father).MinBy(board => Vector3.DistanceSquared(board.Position with { Y = 0 }, middle))?.Position.Y ?? 0 };
    }
}
