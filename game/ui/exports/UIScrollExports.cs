using System.Numerics;
using Engine.Ui;
using Lua;
using Vxf.UI;
using static WindowParts;

/// <summary>Scroll views. Positions go from 0 at the left and bottom to 1 at the right and top.</summary>
public static class UIScrollViewExport
{
    public static float GetViewWidth(uint windowId) => On<ScrollView>(windowId)?.View.Width ?? 0;
    public static float GetViewHeight(uint windowId) => On<ScrollView>(windowId)?.View.Height ?? 0;

    /// <summary>Scrolls to the left and to the bottom; the top of a list is at (0, 1).</summary>
    public static void ResetPosition(uint windowId) => SetPosition(windowId, 0, 0);

    public static void SetPosition(uint windowId, float x, float y) => On<ScrollView>(windowId)?.Position = new Vector2(x, y);
    public static float GetPositionX(uint windowId) => On<ScrollView>(windowId)?.PositionOn(0) ?? -1;
    public static float GetPositionY(uint windowId) => On<ScrollView>(windowId)?.PositionOn(1) ?? -1;

    /// <summary>How far a notch of the wheel scrolls.</summary>
    public static void SetMomentumAmount(uint windowId, float momentumAmount) => On<ScrollView>(windowId)?.Sensitivity = momentumAmount;

    public static void SetEnabled(uint windowId, bool enabled) => On<ScrollView>(windowId)?.Enabled = enabled;
    public static bool GetEnabled(uint windowId) => On<ScrollView>(windowId)?.Enabled ?? false;
    public static void StopMovement(uint windowId) => On<ScrollView>(windowId)?.StopMovement();
}

public static class UIScrollSnapExport
{
    public static void SetPage(uint windowId, int page) => On<ScrollSnap>(windowId)?.SetPage(page);
}

public static class UIScrollSnapTransitionBgExport
{
    /// <summary>Gives the pages their backgrounds; empty names are passed over.</summary>
    public static void SetBgPaths(uint windowId, List<string?> pathList) =>
        On<ScrollSnapTransitionBg>(windowId)?.SetBgPaths([.. pathList.Where(static path => !string.IsNullOrEmpty(path)).Select(static path => path!)]);

    public static void ReleaseBgTexture(uint windowId) => On<ScrollSnapTransitionBg>(windowId)?.ReleaseBgTexture();
}

/// <summary>Grids, and the spacing of columns.</summary>
public static class UIGridLayoutGroupExport
{
    public static void SetConstraintCount(uint windowId, int count) => On<GridGroup>(windowId)?.ConstraintCount = count;

    /// <param name="constraint">1 fixes the number of columns, 2 that of rows, 0 neither.</param>
    public static void SetConstraint(uint windowId, int constraint) => On<GridGroup>(windowId)?.Constraint = (GridConstraint)constraint;

    public static float GetVerLayoutGroupSpacing(uint windowId) => On<VerticalGroup>(windowId)?.Spacing ?? 0;

    public static LuaTable? GetVerLayoutGroupPadding(uint windowId)
    {
        if (On<VerticalGroup>(windowId) is not { } group) return null;
        var (left, bottom, right, top) = ((int)group.Padding.X, (int)group.Padding.Y, (int)group.Padding.Z, (int)group.Padding.W);
        return new LuaTable { ["Left"] = left, ["Right"] = right, ["Top"] = top, ["Bottom"] = bottom };
    }
}
