using System.Numerics;
using Engine.Content;
using Engine.Drawing;

namespace Engine.Ui;

/// <summary>Gives its rectangle another place, size or scale in windows that are clearly wider than high, so that a sheet can lie on its side there.</summary>
/// <remarks>What isn't given stays as scripts and tweens have left it. Of all else, what they change belongs to the shape that the window has at that time.
/// A copy only knows the shape in which it was made: rows that scripts copy stay without it.</remarks>
public sealed class WhenWide : LayoutController
{
    const float Wide = 1.25f;   // the width by the height

    Placement? other;
    bool isWide;

    /// <summary>The words that an element's "anchor" knows.</summary>
    [Authored] public string? Anchor { get; set; }
    [Authored] public Vector2? Position { get; set; }
    [Authored] public Vector2? Size { get; set; }
    [Authored] public Vector2? Scale { get; set; }

    /// <summary>So much larger all is shown in what fills its parent, which therefore shows less of it.</summary>
    [Authored] public float? Zoom { get; set; }

    public static bool IsWindowWide => Screen.Width >= Wide * Screen.Height;

    protected internal override void Arrange(int axis)
    {
        if (isWide == IsWindowWide) return;
        isWide = !isWide;
        var keeper = Object.Get<IScaleKeeper>();
        if (keeper is not null) Rect.LocalScale = new Vector3(keeper.RestingScale);
        var before = Placement.Of(Rect);
        if (other is { } known) Return(known);
        else Lie();
        other = before;
        if (keeper is not null) keeper.RestingScale = Rect.LocalScale.X;
    }

    void Lie()
    {
        if (Anchor is not null) ObjectAttributes.SetAnchor(Rect, Anchor);
        if (Size is { } size) Rect.SizeDelta = size;
        if (Position is { } position) Rect.AnchoredPosition = position;
        if (Scale is { } scale) Rect.LocalScale = new Vector3(scale, 1);
        if (Zoom is not { } zoom) return;
        var half = new Vector2(0.5f / zoom);
        (Rect.AnchorMin, Rect.AnchorMax) = (new Vector2(0.5f) - half, new Vector2(0.5f) + half);
        Rect.LocalScale = new Vector3(zoom, zoom, 1);
    }

    void Return(in Placement known)
    {
        if (Anchor is not null || Zoom is not null) (Rect.AnchorMin, Rect.AnchorMax, Rect.Pivot) = (known.AnchorMin, known.AnchorMax, known.Pivot);
        if (Anchor is not null || Size is not null) Rect.SizeDelta = known.Size;
        if (Anchor is not null || Position is not null) Rect.AnchoredPosition = known.Position;
        if (Scale is not null || Zoom is not null) Rect.LocalScale = known.Scale;
    }

    private protected override int Look() => IsWindowWide ? 1 : 0;

    readonly record struct Placement(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Size, Vector2 Position, Vector3 Scale)
    {
        public static Placement Of(RectTransform rect) => new(rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta, rect.AnchoredPosition, rect.LocalScale);
    }
}
