namespace MatchCore;

public enum Layer { None = 0, Tile = 1, Portal = 2, Conveyor = 3, Floor = 4, Piece = 5, Covering = 6, Wall = 11 }

/// <summary>What goes off when a piece is fired. The numbers are those of the piece table.</summary>
public enum Special
{
    None = 0, Ordinary = 1, Row = 2, Column = 3, Area = 4, BigArea = 5, Rainbow = 6, Plane = 7, Cross = 8,
    PlaneWithColumn = 9, PlaneWithRow = 10, PlaneWithArea = 11, PlaneWithPlane = 12, BigCross = 13, Collected = 14,
}

/// <summary>How a kind behaves. A new kind is a new mixture of these wherever that is possible.</summary>
[Flags]
public enum Trait
{
    None = 0,
    Moves = 1 << 0,            // may be swapped
    Falls = 1 << 1,
    Matches = 1 << 2,          // may be part of a group of its match key
    HurtBeside = 1 << 3,       // loses a point by a group next to it; a kind with a match key only by a group of that key
    HurtByBlast = 1 << 4,
    Holds = 1 << 5,            // a covering that keeps its piece in place
    MatchesThrough = 1 << 6,   // a covering that shows its piece: the piece matches, the covering takes the hit
    BlastsThrough = 1 << 7,    // a covering under which a blast hits the piece as well
    FallsThrough = 1 << 8,     // a covering from under which the piece can still fall
    Closes = 1 << 9,           // nothing enters the cell, nothing is born on it
    HurtsFloor = 1 << 10,      // when it is destroyed, a floor that minds loses a point
    MindsPieces = 1 << 11,     // such a floor; one with a match key only minds pieces of that key
    Wide = 1 << 12,            // covers four cells
}

/// <summary>One kind of board object, as its row in the piece table describes it.</summary>
public sealed record PieceKind(int Id, Layer Layer, Trait Traits)
{
    /// <summary>What level files call it. Kinds that share a name are counted: "box 1", "box 2".</summary>
    public string Name { get; init; } = "";

    /// <summary>Kinds with the same key match each other; 0 matches nothing.</summary>
    public int CrashId { get; init; }

    public Special Special { get; init; }

    /// <summary>Points at the start; a kind without points is gone with the first hit.</summary>
    public int Points { get; init; }

    /// <summary>What this kind turns into when its points are used up; 0 when nothing is left of it.</summary>
    public int NextId { get; init; }

    /// <summary>The target for which it counts at its end, and the one for which every lost point counts.</summary>
    public int CollectId { get; init; }
    public int PointCollectId { get; init; }

    public bool Is(Trait trait) => (Traits & trait) != 0;

    const int BigObstacle = 15, Roulette = 23;   // piece types of the table

    internal static PieceKind Read(ReadOnlySpan<byte> row)
    {
        var (id, name, layer, traits, crashId, special) = (0, "", Layer.None, Trait.None, 0, Special.None);
        var (points, next, collect, pointCollect) = (0, 0, 0, 0);
        var reader = new WireReader(row);
        while (reader.Next(out var tag))
        {
            switch (tag)
            {
                case 1: id = reader.Int(); break;
                case 2: name = reader.Text(); break;
                case 4: layer = (Layer)reader.Int(); break;
                case 5: special = (Special)Property(reader.Bytes()); break;
                case 6: Set(Trait.Matches, reader.Bytes()); break;
                case 7: Set(Trait.HurtBeside, reader.Bytes()); break;
                case 8: Set(Trait.HurtByBlast, reader.Bytes()); break;
                case 9: Set(Trait.Holds, reader.Bytes()); break;
                case 10: Set(Trait.Closes, reader.Bytes()); break;
                case 11: collect = Property(reader.Bytes()); break;
                case 12: Set(Trait.Falls, reader.Bytes()); break;
                case 13: Set(Trait.Moves, reader.Bytes()); break;
                case 14: crashId = Property(reader.Bytes()); break;
                case 16: Set(Trait.HurtsFloor, reader.Bytes()); break;
                case 17: Set(Trait.MindsPieces, reader.Bytes()); break;
                case 18: Set(Trait.MatchesThrough, reader.Bytes()); break;
                case 19: Set(Trait.BlastsThrough, reader.Bytes()); break;
                case 20: Set(Trait.FallsThrough, reader.Bytes()); break;
                case 23: points = Property(reader.Bytes()); break;
                case 32: pointCollect = Property(reader.Bytes()); break;
                case 124: traits |= reader.Int() is BigObstacle or Roulette ? Trait.Wide : Trait.None; break;
                case 127: next = reader.Int(); break;
                default: reader.Skip(); break;
            }
        }
        return new PieceKind(id, layer, traits)
        {
            Name = name, CrashId = crashId, Special = special, Points = points, NextId = next, CollectId = collect, PointCollectId = pointCollect,
        };

        void Set(Trait trait, ReadOnlySpan<byte> property)
        {
            if (Property(property) != 0) traits |= trait;
        }
    }

    /// <summary>A property holds its value in the field of its type; the others are at their defaults.</summary>
    static int Property(ReadOnlySpan<byte> property)
    {
        var value = 0;
        var reader = new WireReader(property);
        while (reader.Next(out var tag))
        {
            if (tag is >= 3 and <= 6) value |= reader.Int();
            else reader.Skip();
        }
        return value;
    }
}
