/*
 * Lines up the members of a group in a row or a column, one axis per call of Arrange. ArrangeAlong
 * moves a pen down the line and shares out the room, while ArrangeAcross fits each member into the
 * breadth by itself. Both get their cells from MeasureMember and hand them to PlaceInCell, and
 * both need Members gathered first.
 */
using Engine.Text;

namespace Engine.Ui;

/// <summary>Members side by side.</summary>
public sealed class HorizontalGroup() : LinearGroup(0);

/// <summary>Members one below the other.</summary>
public sealed class VerticalGroup() : LinearGroup(1);

/// <summary>Lines its members up. They keep their sizes, unless the group is told to control them.</summary>
public abstract class LinearGroup : LayoutGroup
{
    readonly int line;

    private protected LinearGroup(int line) => this.line = line;

    [Authored] public float Spacing { get; set => Change(ref field, value); }

    /// <summary>Members get the width they ask for.</summary>
    [Authored] public bool ControlsWidth { get; set => Change(ref field, value); }
    [Authored] public bool ControlsHeight { get; set => Change(ref field, value); }

    /// <summary>Members share the width that is left over.</summary>
    [Authored] public bool ExpandsWidth { get; set => Change(ref field, value); }
    [Authored] public bool ExpandsHeight { get; set => Change(ref field, value); }

    private protected override LayoutSize MeasureMembers(int axis)
    {
        var (min, preferred, flexible) = (0f, 0f, 0f);
        foreach (var member in Members)
        {
            var size = MeasureMember(member, axis);
            if (axis == line) (min, preferred, flexible) = (min + size.Min, preferred + size.Preferred, flexible + size.Flexible);
            else (min, preferred, flexible) = (MathF.Max(min, size.Min), MathF.Max(preferred, size.Preferred), MathF.Max(flexible, size.Flexible));
        }
        // An empty group has no gaps; without the Max it would count -1 of them. Flexible gets no
        // extra, being a weight and not a length.
        var extra = PaddingOf(axis) + (axis == line ? Spacing * Math.Max(0, Members.Count - 1) : 0);
        return new LayoutSize(min + extra, preferred + extra, flexible);
    }

    protected internal override void Arrange(int axis)
    {
        Gather();
        if (axis == line) ArrangeAlong(axis);
        else ArrangeAcross(axis);
    }

    void ArrangeAlong(int axis)
    {
        var total = MeasureMembers(axis);
        var room = Rect.Size[axis];
        var surplus = room - total.Preferred;
        // Flexible members use up the surplus, so the line then fills all the room inside the
        // padding and Align has nothing to shift.
        var pen = StartOf(axis, surplus > 0 && total.Flexible > 0 ? room - PaddingOf(axis) : MathF.Min(total.Preferred, room) - PaddingOf(axis));
        var share = surplus > 0 && total.Flexible > 0 ? surplus / total.Flexible : 0;
        // Short of room, cells give up the same part of their way from preferred to min. Two
        // members of 50 to 100 with spacing 10 in a room of 160: (160 - 110) / (210 - 110) = 0.5,
        // so 75 each. Equal sums would divide by zero.
        var ease = total.Preferred > total.Min ? Math.Clamp((room - total.Min) / (total.Preferred - total.Min), 0, 1) : 1;
        foreach (var member in Members)
        {
            var size = MeasureMember(member, axis);
            var cell = float.Lerp(size.Min, size.Preferred, ease) + size.Flexible * share;
            PlaceInCell(member, axis, pen, cell);
            pen += cell + Spacing;
        }
    }

    void ArrangeAcross(int axis)
    {
        var room = Rect.Size[axis] - PaddingOf(axis);
        foreach (var member in Members)
        {
            var size = MeasureMember(member, axis);
            // The inner Max keeps the upper bound from falling below the lower, where Math.Clamp
            // throws. In a room of 100, min 20 and preferred 60 give 60, or 100 if flexible; a min
            // of 120 stays 120.
            var cell = Controls(axis) ? Math.Clamp(room, size.Min, MathF.Max(size.Min, size.Flexible > 0 ? room : size.Preferred)) : size.Preferred;
            PlaceInCell(member, axis, StartOf(axis, cell), cell);
        }
    }

    void PlaceInCell(RectTransform member, int axis, float start, float cell)
    {
        // A member that isn't controlled keeps its own size, even in a cell that a share of the
        // surplus has widened.
        var extent = Controls(axis) ? cell : OwnSize(member, axis).Preferred;
        var aside = (cell - extent) * (axis == 0 ? Align.Left() : Align.Above());
        Place(member, axis, start + aside, extent);
    }

    LayoutSize MeasureMember(RectTransform member, int axis)
    {
        var size = Controls(axis) ? Layout.Measure(member, axis) : OwnSize(member, axis);
        return Expands(axis) ? size with { Flexible = MathF.Max(size.Flexible, 1) } : size;
    }

    static LayoutSize OwnSize(RectTransform member, int axis)
    {
        var extent = member.Object.Get<ContentSizeFitter>() is { IsRunning: true } fitter ? fitter.Extent(axis) : member.Size[axis];
        return new LayoutSize(extent, extent, 0);
    }

    bool Controls(int axis) => axis == 0 ? ControlsWidth : ControlsHeight;

    bool Expands(int axis) => axis == 0 ? ExpandsWidth : ExpandsHeight;
}
