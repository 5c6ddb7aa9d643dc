using System.Numerics;

namespace Engine.Ui;

public enum AspectFit
{
    WidthControlsHeight, HeightControlsWidth,

    /// <summary>As large as fits into the parent.</summary>
    FitInParent,

    /// <summary>As small as still covers the parent.</summary>
    CoverParent,
}

/// <summary>Keeps its rectangle's width and height in one ratio.</summary>
public sealed class AspectFitter : LayoutController
{
    [Authored] public AspectFit Mode { get; set => Change(ref field, value); }

    /// <summary>Width by height.</summary>
    [Authored] public float Ratio { get; set => Change(ref field, Math.Max(value, 0.001f)); } = 1;

    protected internal override void Arrange(int axis)
    {
        if (axis == 0) return;   // both at once, when all widths are known
        if (Mode == AspectFit.WidthControlsHeight) Resize(Rect, 1, Rect.Size.X / Ratio);
        else if (Mode == AspectFit.HeightControlsWidth) Resize(Rect, 0, Rect.Size.Y * Ratio);
        else if (Transform.Parent is RectTransform parent)
        {
            var room = parent.Size;
            var widthLeads = room.X / room.Y < Ratio == (Mode == AspectFit.FitInParent);
            Rect.Size = widthLeads ? new Vector2(room.X, room.X / Ratio) : new Vector2(room.Y * Ratio, room.Y);
        }
    }

    private protected override int Look() => HashCode.Combine(Rect.Size, (Transform.Parent as RectTransform)?.Size);
}
