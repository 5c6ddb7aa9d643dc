using tbl;

/// <summary>What furniture does with other furniture. A row of <see cref="FreeBuildFurniture"/> has the sum of it.</summary>
[Flags]
public enum kFurnitureTypeFlag
{
    /// <summary>Other pieces can stand on it.</summary>
    StackBase = 2,

    /// <summary>It can stand on a stack base.</summary>
    Stackable = 4,

    /// <summary>It lies on the floor, below everything else.</summary>
    Carpet = 8,

    /// <summary>A carpet as large as a floor: small ones lie on it.</summary>
    Flooring = 16,
}

/// <summary>A piece of furniture that stands in the home.</summary>
public sealed class FurnitureInfo
{
    public const int None = -1;

    /// <summary>The first cell that it covers.</summary>
    public (int X, int Y) TopLeft;

    /// <summary>In cells, as long as it isn't turned.</summary>
    public required (int X, int Y) Size { get; init; }
    public required kFurnitureTypeFlag Kind { get; init; }

    /// <summary>How many quarters it is turned.</summary>
    public int Degree;

    /// <summary>Which item it is, and which piece in this home.</summary>
    public required int itemId { get; init; }
    public required int itemIndex { get; init; }
    public required SceneObject Obj { get; init; }

    /// <summary>The piece on which it stands; <see cref="None"/> for the floor.</summary>
    public int ParentId = None, ParentIndex = None;

    public Footprint Footprint => Footprint.Of(TopLeft, Size, Degree);

    public bool IsCarried => ParentIndex != None;

    public bool Is(kFurnitureTypeFlag kind) => (Kind & kind) != 0;

    /// <summary>Large carpets, small ones and all that stands on them aren't in each other's way.</summary>
    public static kFurnitureTypeFlag LayerOf(kFurnitureTypeFlag kind) => kind & (kFurnitureTypeFlag.Carpet | kFurnitureTypeFlag.Flooring);

    public kFurnitureTypeFlag Layer => LayerOf(Kind);

    /// <summary>The same piece as it stands now, which another object shows.</summary>
    public FurnitureInfo Copy(SceneObject obj)
    {
        var copy = new FurnitureInfo { Size = Size, Kind = Kind, itemId = itemId, itemIndex = itemIndex, Obj = obj };
        copy.CopyFrom(this);
        return copy;
    }

    /// <summary>Takes over where the other one stands.</summary>
    public void CopyFrom(FurnitureInfo other) => (TopLeft, Degree, ParentId, ParentIndex) = (other.TopLeft, other.Degree, other.ParentId, other.ParentIndex);
}

/// <summary>The cells that something covers.</summary>
public readonly record struct Footprint(int X, int Y, int Width, int Depth)
{
    public (int X, int Y) TopLeft => (X, Y);

    /// <summary>The cell in its middle.</summary>
    /// <remarks>No property: records print all of those, and this one has another.</remarks>
    public Footprint Middle() => new(X + Width / 2, Y + Depth / 2, 1, 1);

    /// <param name="size">As long as it isn't turned.</param>
    public static Footprint Of((int X, int Y) topLeft, (int X, int Y) size, int degree) =>
        degree % 2 == 0 ? new(topLeft.X, topLeft.Y, size.X, size.Y) : new(topLeft.X, topLeft.Y, size.Y, size.X);

    public bool Contains(Footprint other) =>
        other.X >= X && other.Y >= Y && other.X - X <= Width - other.Width && other.Y - Y <= Depth - other.Depth;   // differences: others' games may tell of any place

    public bool Overlaps(Footprint other) => X < other.X + other.Width && other.X < X + Width && Y < other.Y + other.Depth && other.Y < Y + Depth;
}
