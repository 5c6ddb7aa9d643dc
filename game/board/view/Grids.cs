using System.Numerics;
using Engine.Ui;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Game.Effect;

/// <summary>The cells of a board: where they stand in the world, what lies on them, and the roots under which it is drawn.</summary>
/// <remarks>The layout has one more row above the board, from which pieces fall: cell (x, y) is number width * (y + 1) + x.</remarks>
public sealed partial class Grids
{
    public const string SCENENODE_BASE_GRID_ROOT = "BaseGridRoot";
    public const string SCENENODE_ENTITY_GRID_ROOT = "EntityGridRoot";
    public const string SCENENODE_DYNAMIC_GRID_ROOT = "DynamicGridRoot";
    public const string SCENENODE_LAYOUT_GRID_ROOT = "LayoutGridRoot";
    const int MaskRoot = (int)QmPieceInfo.DrawGroupType.Count;

    readonly Transform?[] RootTransArray = new Transform?[MaskRoot + 1];
    readonly List<Transform> LayoutRoot = [];
    readonly GridGroup? LayoutGrid;

    /// <param name="parent">The board's root in the scene, with the roots named above below it.</param>
    /// <param name="size">Width and height of a cell in interface units.</param>
    public Grids(Transform parent, float size)
    {
        RootTransArray[0] = parent.Find(SCENENODE_BASE_GRID_ROOT);
        RootTransArray[1] = parent.Find(SCENENODE_ENTITY_GRID_ROOT);
        RootTransArray[2] = parent.Find(SCENENODE_DYNAMIC_GRID_ROOT);
        if (RootTransArray[2] is { } dynamic)
            for (var group = 3; group <= MaskRoot; group++) RootTransArray[group] = CopyRoot(dynamic, group);
        foreach (var root in RootTransArray)
            if (root?.Get<Canvas>() is { } canvas) canvas.OverridesSorting = true;

        LayoutGrid = Array.Find([.. parent.Object.GetAllBelow<GridGroup>(inactiveToo: true)], static grid => grid.Object.Name == SCENENODE_LAYOUT_GRID_ROOT);
        if (LayoutGrid is not null) LayoutGrid.CellSize = new Vector2(size);
    }

    /// <summary>Width and height of the board; nothing between two levels.</summary>
    public QmVector2 Size { get; private set; }

    /// <summary>The level whose cells these are.</summary>
    public QmMapInfo? Map { get; set; }

    public Transform? BaseRootTrans => RootTransArray[0];

    public Transform? GetPieceRoot(int gridsItemType) => RootTransArray[gridsItemType];

    /// <summary>From one cell to the next, in the world.</summary>
    public float Step => LayoutGrid is null ? 0 : LayoutGrid.CellSize.X * LayoutGrid.Transform.WorldScale.X;

    /// <summary>Lays out the cells of a level.</summary>
    public void Init(QmVector2 size, string objPath, ObjectsPool? pools)
    {
        if (pools is null || LayoutGrid is null) return;
        Size = size;
        LayoutGrid.Constraint = GridConstraint.FixedColumnCount;
        LayoutGrid.ConstraintCount = size.X;
        if (pools.Init(objPath, 1) is not { } pool) return;
        for (var i = 0; i < size.X * (size.Y + 1); i++)
        {
            var cell = pool.Get();
            cell.Transform.SetParent(LayoutGrid.Transform, keepWorld: false);
            cell.Transform.LocalPosition = new Vector3(0, 0, -0.01f * i);
            cell.Transform.LocalScale = Vector3.One;
            LayoutRoot.Add(cell.Transform);
            cell.ActiveSelf = true;
        }
    }

    /// <summary>Takes the cells down.</summary>
    public void Release()
    {
        Size = default;
        LayoutRoot.Clear();
        if (!LayoutGrid.Alive())
        {
            VXDebug.LogError("没有LayoutGrid！！！！！！！ ");
            return;
        }
        for (var i = LayoutGrid.Transform.ChildCount - 1; i >= 0; i--)
        {
            var cell = LayoutGrid.Transform.Child(i).Object;
            VXEffectManager.Instance.RemoveHolder(cell);
            ObjectsPool.Recycle(cell);
        }
    }

    /// <summary>Destroys the roots that were copied; the board is of no use afterwards.</summary>
    public void Dispose()
    {
        for (var group = 3; group <= MaskRoot; group++)
        {
            RootTransArray[group].OrNone()?.Object.Destroy();
            RootTransArray[group] = null;
        }
    }

    static Transform CopyRoot(Transform dynamic, int group)
    {
        var root = dynamic.Object.Copy(dynamic.Parent);
        root.Name = group == MaskRoot ? "EntityMask" : ((QmPieceInfo.DrawGroupType)group).ToString();
        root.Transform.LocalPosition = default;
        root.Transform.LocalRotation = Quaternion.Identity;
        root.Transform.LocalScale = Vector3.One;
        return root.Transform;
    }
}
