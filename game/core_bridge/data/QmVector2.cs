using coremsg;
using VX.Core.QmCore.Enum;

namespace VX.Core.QmCore.Common;

/// <summary>A cell of the board: column and row from the top left. Its arithmetic wraps and never fails.</summary>
public struct QmVector2(int x, int y) : IEquatable<QmVector2>
{
    public const int MAX_NUM = 32767;

    public static readonly QmVector2 Invalid = new(-1, -1);   // the same value as UpLeft
    public static readonly QmVector2 Zero = new(0, 0);
    public static readonly QmVector2 Left = new(-1, 0);
    public static readonly QmVector2 Right = new(1, 0);
    public static readonly QmVector2 Up = new(0, -1);
    public static readonly QmVector2 Down = new(0, 1);
    public static readonly QmVector2 UpLeft = new(-1, -1);
    public static readonly QmVector2 UpRight = new(1, -1);
    public static readonly QmVector2 DownLeft = new(-1, 1);
    public static readonly QmVector2 DownRight = new(1, 1);
    public static readonly QmVector2 One = new(1, 1);

    public int X = x, Y = y;

    public void Set(int x, int y) => (X, Y) = (x, y);
    public void SetAdd(QmVector2 pt1, QmVector2 pt2) => this = pt1 + pt2;

    public readonly QmVector2 Add(QmVector2 pt) => this + pt;
    public readonly QmVector2 Sub(QmVector2 pt) => this - pt;

    /// <summary>The number of cells of a size.</summary>
    public readonly int Multiply() => X * Y;

    /// <summary>Steps along columns and rows.</summary>
    public readonly int Distance(QmVector2 pt) => Size(pt.X - X) + Size(pt.Y - Y);

    /// <summary>The straight distance, squared.</summary>
    public readonly int Distance2(QmVector2 pt) => (pt.X - X) * (pt.X - X) + (pt.Y - Y) * (pt.Y - Y);

    public readonly bool Equal(QmVector2 pt) => this == pt;
    public readonly bool EqualLess(QmVector2 pt) => X <= pt.X && Y <= pt.Y;

    /// <summary>Whether the cell lies on a board of this size.</summary>
    public readonly bool In(QmVector2 size) => X >= 0 && X < size.X && Y >= 0 && Y < size.Y;

    public static QmVector2 operator +(QmVector2 a, QmVector2 b) => new(a.X + b.X, a.Y + b.Y);
    public static QmVector2 operator -(QmVector2 a, QmVector2 b) => new(a.X - b.X, a.Y - b.Y);
    public static QmVector2 operator *(QmVector2 a, int times) => new(a.X * times, a.Y * times);
    public static bool operator ==(QmVector2 a, QmVector2 b) => a.X == b.X && a.Y == b.Y;
    public static bool operator !=(QmVector2 a, QmVector2 b) => !(a == b);

    public readonly bool Equals(QmVector2 other) => this == other;
    public override readonly bool Equals(object? other) => other is QmVector2 cell && this == cell;
    public override readonly int GetHashCode() => X * MAX_NUM + Y;
    public override readonly string ToString() => $"[x : {X}, y : {Y}]";

    public static QmVector2 Convert(VectorI2 v) => new(v.x, v.y);

    /// <summary>The cell with this number on a board of so many columns, counted row by row.</summary>
    public static QmVector2 Convert(int index, int Column) => new(index % Column, index / Column);

    public static QmVector2[] ConvertArray(List<VectorI2> cells) => [.. cells.Select(Convert)];

    /// <summary>The main direction from one cell to another; halfway between two it is the level one.</summary>
    public static QmDirection GetDirection(QmVector2 src, QmVector2 trg)
    {
        if (trg == src) return QmDirection.None;
        return Size(trg.X - src.X) >= Size(trg.Y - src.Y)
            ? trg.X >= src.X ? QmDirection.Right : QmDirection.Left
            : trg.Y >= src.Y ? QmDirection.Down : QmDirection.Up;
    }

    public static QmDirection GetOppositeDirection(QmDirection dir) => dir switch
    {
        QmDirection.Up => QmDirection.Down,
        QmDirection.Down => QmDirection.Up,
        QmDirection.Left => QmDirection.Right,
        QmDirection.Right => QmDirection.Left,
        _ => QmDirection.None,
    };

    static int Size(int value) => value < 0 ? -value : value;   // Math.Abs fails for the smallest number
}

/// <summary>A pair of numbers on the board.</summary>
public struct QmVector2F(float x, float y)
{
    public static readonly QmVector2F Zero = new(0, 0);

    public float X = x, Y = y;

    public void Set(float x, float y) => (X, Y) = (x, y);
    public void AddSelf(QmVector2F pt) => this = Add(pt);

    public readonly QmVector2F Add(QmVector2F pt) => new(X + pt.X, Y + pt.Y);
    public readonly QmVector2F Multiply(float v) => new(X * v, Y * v);

    public static QmVector2F operator -(QmVector2F pt) => new(-pt.X, -pt.Y);

    public override readonly string ToString() => $"[x : {X}, y : {Y}]";
}
