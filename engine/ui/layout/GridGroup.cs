/*
 * Derives a column count first; the row count, the wished sizes and each member's cell follow from
 * it. Measuring and arranging share these formulas. Flexible columns depend on the rectangle's
 * present width, so that must be settled before heights are worked out.
 */
using System.Numerics;

namespace Engine.Ui;

public enum GridConstraint
{
    /// <summary>As many columns as the width has room for.</summary>
    Flexible,
    FixedColumnCount,
    /// <summary>
    /// An upper limit: 5 members with a count of 4 get 2 columns, which fill only 3 rows.
    /// </summary>
    FixedRowCount,
}

/// <summary>Members in cells of one size, row after row.</summary>
public sealed class GridGroup : LayoutGroup
{
    [Authored] public Vector2 CellSize { get; set => Change(ref field, value); } = new(100);
    [Authored] public Vector2 Spacing { get; set => Change(ref field, value); }
    [Authored] public GridConstraint Constraint { get; set => Change(ref field, value); }

    /// <summary>How many columns or rows there are, where their number is fixed.</summary>
    [Authored] public int ConstraintCount { get; set => Change(ref field, Math.Max(value, 1)); } = 2;

    private protected override LayoutSize MeasureMembers(int axis)
    {
        var columns = Columns();
        var cells = axis == 0 ? columns : Rows(columns);
        // Flexible columns can shrink to one, so the minimum width doesn't hold the present
        // number.
        var least = axis == 0 && Constraint == GridConstraint.Flexible ? 1 : cells;
        return new LayoutSize(Extent(axis, least) + PaddingOf(axis), Extent(axis, cells) + PaddingOf(axis), -1);
    }

    protected internal override void Arrange(int axis)
    {
        Gather();
        var columns = Columns();
        // A single short row is aligned by the cells it fills.
        var start = StartOf(axis, Extent(axis, axis == 0 ? Math.Min(columns, Members.Count) : Rows(columns)));
        for (var i = 0; i < Members.Count; i++)
        {
            var cell = axis == 0 ? i % columns : i / columns;
            Place(Members[i], axis, start + cell * (CellSize[axis] + Spacing[axis]), CellSize[axis]);
        }
    }

    float Extent(int axis, int cells) => cells == 0 ? 0 : cells * (CellSize[axis] + Spacing[axis]) - Spacing[axis];

    int Rows(int columns) => (Members.Count + columns - 1) / columns;

    /// <summary>
    /// Without padding, width 320, cells of 100 and spacing 10 give 330 / 110 = 3; the added 0.001
    /// absorbs rounding errors.
    /// </summary>
    int Columns() => Constraint switch
    {
        GridConstraint.FixedColumnCount => ConstraintCount,
        GridConstraint.FixedRowCount => Math.Max(1, (Members.Count + ConstraintCount - 1) / ConstraintCount),
        _ => Math.Max(1, (int)((Rect.Size.X - PaddingOf(0) + Spacing.X + 0.001f) / MathF.Max(CellSize.X + Spacing.X, 0.001f))),
    };
}
