namespace Engine.Ui;

public enum SizeFit { Unconstrained, Min, Preferred }

/// <summary>Makes its rectangle as large as what is in it asks for.</summary>
public sealed class ContentSizeFitter : LayoutController
{
    [Authored] public SizeFit Horizontal { get; set => Change(ref field, value); }
    [Authored] public SizeFit Vertical { get; set => Change(ref field, value); }

    protected internal override void Arrange(int axis) => Resize(Rect, axis, Extent(axis));

    /// <summary>How large it makes the rectangle. Groups around it need to know before it has done so.</summary>
    internal float Extent(int axis) => (axis == 0 ? Horizontal : Vertical) switch
    {
        SizeFit.Min => Layout.Measure(Rect, axis).Min,
        SizeFit.Preferred => Layout.Measure(Rect, axis).Preferred,
        _ => Rect.Size[axis],
    };
}
