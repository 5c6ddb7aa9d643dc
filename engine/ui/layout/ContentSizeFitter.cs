namespace Engine.Ui;

public enum SizeFit { Unconstrained, Min, Preferred }

/// <summary>Makes its rectangle as large as what is in it asks for.</summary>
public sealed class ContentSizeFitter : LayoutController
{
    [Authored] public SizeFit Horizontal { get; set => Change(ref field, value); }
    [Authored] public SizeFit Vertical { get; set => Change(ref field, value); }

    protected internal override void Arrange(int axis)
    {
        var fit = axis == 0 ? Horizontal : Vertical;
        if (fit == SizeFit.Unconstrained) return;
        var size = Layout.Measure(Rect, axis);
        Resize(Rect, axis, fit == SizeFit.Min ? size.Min : size.Preferred);
    }
}
