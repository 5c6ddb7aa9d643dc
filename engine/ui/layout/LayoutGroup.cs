using System.Numerics;
using Engine.Text;

namespace Engine.Ui;

/// <summary>Places the rectangles directly below it in order; inactive ones take no room.</summary>
public abstract class LayoutGroup : LayoutController, ILayoutSource
{
    private protected readonly List<RectTransform> Members = [];

    /// <summary>Left, bottom, right and top.</summary>
    [Authored] public Vector4 Padding { get; set => Change(ref field, value); }

    /// <summary>Where the members stand when there is room left over.</summary>
    [Authored] public Align Align { get; set => Change(ref field, value); }

    public LayoutSize Measure(int axis)
    {
        Gather();
        return MeasureMembers(axis);
    }

    private protected abstract LayoutSize MeasureMembers(int axis);

    private protected float PaddingOf(int axis) => axis == 0 ? Padding.X + Padding.Z : Padding.Y + Padding.W;

    /// <summary>Where something of this extent begins, counted from the left or upper edge.</summary>
    private protected float StartOf(int axis, float extent)
    {
        var free = Rect.Size[axis] - extent - PaddingOf(axis);
        return axis == 0 ? Padding.X + free * Align.Left() : Padding.W + free * Align.Above();
    }

    private protected void Gather()
    {
        Members.Clear();
        foreach (var child in Transform.Children)
            if (child is RectTransform rect && child.Object.ActiveSelf && child.Get<LayoutElement>() is not { IsRunning: true, IgnoresLayout: true })
                Members.Add(rect);
    }

    private protected override int Look()
    {
        var look = new HashCode();
        look.Add(Rect.Size);
        foreach (var child in Transform.Children)
        {
            if (child is not RectTransform rect || !child.Object.ActiveSelf) continue;
            look.Add(rect);
            look.Add(rect.Size);
        }
        return look.ToHashCode();
    }
}
