using System.Numerics;
using Engine.Ui;
using QmCore.Data;
using VX.Core.QmCore.Common;
using static AttachType;

// What lies on the cells.
public sealed partial class Grids
{
    readonly List<Portal_Mask_Data> portal_Mask_Datas = [];

    /// <summary>Puts an object under a root and on a cell.</summary>
    /// <returns>Whether there is such a root; a missing cell is only reported.</returns>
    public bool AddObject(Transform child, QmVector2 pos, QmPieceInfo.DrawGroupType type, AttachType attachType = AttachTypeNormal, int mask_dir = 0)
    {
        if (RootTransArray[(int)type] is not { } root)
        {
            VXDebug.LogErrorFormat("[Grids][AddObject] type[{0}] invalid", type);
            return false;
        }
        if (Cell(pos) is not { } cell) return true;
        child.SetParent(root, keepWorld: false);
        _resetObjectTransform(child, cell, attachType, pos, mask_dir);
        return true;
    }

    /// <summary>Fits an object to a cell once more, after the cells have moved.</summary>
    public bool ResetObjectTransform(Transform child, QmVector2 pos, AttachType attachType, int mask_dir)
    {
        if (Cell(pos) is not { } cell) return false;
        _resetObjectTransform(child, cell, attachType, pos, mask_dir);
        return true;
    }

    Transform? Cell(QmVector2 pos)
    {
        if (GetLayoutTrans(pos) is { } cell) return cell;
        VXDebug.LogErrorFormat("[Grids][AddObjectTemplate] Pos[{0}] TransIndex[{1}] is null Invalid", pos, IndexOf(pos));
        return null;
    }

    void _resetObjectTransform(Transform child, Transform cell, AttachType attachType, QmVector2 pos, int mask_dir)
    {
        child.Position = cell.Position;
        if (child is not RectTransform rect || cell is not RectTransform cellRect) return;
        var size = rect.Size = cellRect.Size + new Vector2(2);
        rect.AnchoredPosition += attachType switch
        {
            AttachTypeTop => new Vector2(0, size.Y / 2),
            AttachTypeBottom => new Vector2(0, -size.Y / 2),
            AttachTypeLeft => new Vector2(-size.X / 2, 0),
            AttachTypeRight => new Vector2(size.X / 2, 0),
            AttachTypeMask => size * mask_dir switch { 0 => Vector2.UnitY, 1 => -Vector2.UnitY, 2 => -Vector2.UnitX, 3 => Vector2.UnitX, _ => default },
            _ => default,
        };
        if (attachType != AttachTypeMask || mask_dir is < 0 or > 3) return;
        child.SetParent(RootTransArray[MaskRoot], keepWorld: false);
        portal_Mask_Datas.Add(new Portal_Mask_Data(child.Child(0), mask_dir, pos));
    }

    /// <summary>Moves what falls, and hides it behind the mask of a portal while it passes.</summary>
    /// <param name="dir">The side of the portal that it passes: 0 top, 1 bottom, 2 left, 3 right, -1 none.</param>
    public void SetDynamic(QMEntityController? entity, float x, float y, int dir)
    {
        if (entity?.Transform is not { Parent: not null } trans) return;
        trans.Position = GetDropPosition(x, y);
        EntityUtil.SetAlpha(entity, Seen(x, y));
        if (dir == -1) return;
        foreach (var (mask, side, pos) in portal_Mask_Datas)
        {
            if (side != dir || (dir is 0 or 1 ? pos.X != (int)x : pos.Y != (int)y)) continue;
            var isNear = Vector3.Distance(trans.Position, mask.Position) < Step / 2;
            if (isNear == (trans.Parent == mask)) continue;
            trans.SetParent(isNear ? mask : RootTransArray[(int)QmPieceInfo.DrawGroupType.EntityGreen]);
            if (trans.Get<Canvas>() is { } canvas) canvas.Enabled = !isNear;
        }
    }

    /// <summary>How much of something at this place lies over cells. The rest is above the board or passes below a hole.</summary>
    float Seen(float x, float y)
    {
        var (column, row) = ((int)MathF.Round(x), (int)MathF.Floor(y));
        return float.Lerp(IsOpen(column, row), IsOpen(column, row + 1), y - row);

        int IsOpen(int x, int y) => Map is not null && GridBoardGraphic.ISHavePiece(Map, new QmVector2(x, y)) ? 1 : 0;
    }

    public void ClearMasks() => portal_Mask_Datas.Clear();

    /// <summary>A mask, the side of the portal it stands on, and its cell.</summary>
    readonly record struct Portal_Mask_Data(Transform Mask, int Mask_dir, QmVector2 pos);
}
