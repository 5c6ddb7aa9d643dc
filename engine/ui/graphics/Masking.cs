using Engine.Drawing;

namespace Engine.Ui;

/// <summary>Hides parts of what lies below its object, from sight and from pointers. Canvases with a sorting order of their own are free of it.</summary>
public abstract class Masking : Component
{
    /// <summary>The next one further up that counts for the same graphics.</summary>
    internal Masking? Outer;

    internal abstract void Open(DrawList list);

    internal abstract void Close(DrawList list);

    /// <summary>Whether a pointer gets through to what is below.</summary>
    internal virtual bool LetsThrough(in Ray line) =>
        ScreenPoints.TryCross(Object.Rect, line, out var point) && Object.Rect.Contains(point);

    protected override void OnHierarchyChanged() => CanvasPlan.Current.Unsettle();

    internal override void Enlist() => CanvasPlan.Current.Unsettle();

    internal override void Delist() => CanvasPlan.Current.Unsettle();
}
