using System.Numerics;
using VX.Core.QmCore.Common;

// Where cells stand.
public sealed partial class Grids
{
    int IndexOf(QmVector2 pos) => Size.X * (pos.Y + 1) + pos.X;

    public Transform? GetLayoutTrans(QmVector2 pos) =>
        pos.X >= 0 && pos.X < Size.X && pos.Y >= -1 && pos.Y < Size.Y && IndexOf(pos) < LayoutRoot.Count ? LayoutRoot[IndexOf(pos)] : null;

    public bool GetLayoutPos(Transform entityTrans, out QmVector2 pos)
    {
        var index = LayoutRoot.IndexOf(entityTrans);
        pos = index < 0 ? default : new QmVector2(index % Size.X, index / Size.X - 1);
        return index >= 0;
    }

    /// <summary>The cell of the board at a point of the world.</summary>
    public bool TryFind(Vector3 point, out QmVector2 pos)
    {
        pos = default;
        if (LayoutGrid is null || LayoutRoot.Count == 0) return false;
        var at = LayoutRoot[0].ToLocal(point) / LayoutGrid.CellSize.X;
        pos = new QmVector2((int)MathF.Floor(at.X + 0.5f), (int)MathF.Floor(0.5f - at.Y) - 1);
        return pos.In(Size);
    }

    public Vector3 GetBasePosition(QmVector2 pos)
    {
        if (pos.In(Size) && GetLayoutTrans(pos) is { } cell) return cell.Position;
        VXDebug.LogErrorFormat("[Grids]Error Base Transform {0}", pos);
        return default;
    }

    /// <summary>The place of a point between cells; zero for what lies off the board.</summary>
    public Vector3 GetPosition(float x, float y)
    {
        if (LayoutGrid is null || GetLayoutTrans(new QmVector2((int)x, (int)y)) is not { } cell) return default;
        return cell.ToWorld(new Vector3(x - (int)x, (int)y - y, 0) * LayoutGrid.CellSize.X);
    }

    /// <summary>The same for what falls.</summary>
    public Vector3 GetDropPosition(float x, float y) =>
        GetPosition((int)x, (int)y) + new Vector3(x - (int)x, (int)y - y, 0) * Step;

    public Vector3 GetCenter() => (GetBasePosition(default) + GetBasePosition(Size - QmVector2.One)) / 2;

    /// <summary>How far a point is on the way from the first cell to the last, in each direction.</summary>
    public Vector3 GetRatio(Vector3 pos)
    {
        var (first, last) = (GetBasePosition(default), GetBasePosition(Size - QmVector2.One));
        return new Vector3((pos.X - first.X) / (last.X - first.X), (pos.Y - first.Y) / (last.Y - first.Y), 0);
    }
}
