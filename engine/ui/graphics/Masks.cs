using System.Numerics;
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
    internal virtual bool LetsThrough(in (Vector3 From, Vector3 Direction) line) =>
        ScreenPoints.TryCross(Object.Rect, line, out var point) && Object.Rect.Contains(point);

    protected override void OnHierarchyChanged() => CanvasPlan.Current.Unsettle();

    internal override void Enlist() => CanvasPlan.Current.Unsettle();

    internal override void Delist() => CanvasPlan.Current.Unsettle();
}

/// <summary>Shows what is below only within its rectangle. It costs next to nothing.</summary>
public sealed class RectMask : Masking
{
    internal override void Open(DrawList list) => list.PushClip(Transform.WorldMatrix, Object.Rect.Min, Object.Rect.Max);

    internal override void Close(DrawList list) => list.PopClip();
}

/// <summary>Shows what is below only where the graphic on the same object is opaque. It costs about two draw calls.</summary>
public sealed class Mask : Masking
{
    /// <summary>Whether the graphic that gives the shape is seen itself.</summary>
    [Authored]
    public bool ShowsGraphic
    {
        get;
        set
        {
            field = value;
            CanvasPlan.Current.Unsettle();
        }
    } = true;

    /// <summary>Cuts the shape out: what is below shows only outside of it.</summary>
    [Authored] public bool CutsOut { get; set; }

    internal override void Open(DrawList list)
    {
        list.PushMask();
        Get<Graphic>()?.Draw(list, 1);
        list.UseMask(inside: !CutsOut);
    }

    internal override void Close(DrawList list) => list.PopMask();

    internal override bool LetsThrough(in (Vector3 From, Vector3 Direction) line) => base.LetsThrough(line) != CutsOut;
}
