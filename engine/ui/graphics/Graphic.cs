using System.Numerics;
using Engine.Drawing;

namespace Engine.Ui;

/// <summary>A visible part of an interface. A canvas above it draws it, and pointers hit it.</summary>
/// <remarks>Kinds of their own fill a <see cref="Shape"/>; it is kept until <see cref="Refill"/> is called or the rectangle lies elsewhere around its pivot.</remarks>
public abstract class Graphic : Component, IColored
{
    readonly Shape shape = new();
    (Vector2 Min, Vector2 Max) filled;
    bool isFilled;

    [Authored] public Color Color { get; set => Change(ref field, value); } = Color.White;

    /// <summary>Whether pointers hit it. Where none is hit, they reach what lies behind.</summary>
    [Authored] public bool HitTarget { get; set; } = true;

    /// <summary>How far the colours go to grey, from 0 to 1.</summary>
    [Authored] public float Grey { get; set => Change(ref field, value); }

    /// <summary>How far the colours go to white, from 0 to 1.</summary>
    [Authored] public float Whiten { get; set => Change(ref field, value); }

    /// <summary>A look of its own; such graphics don't share draw calls with others. Its shader finds the place in the rectangle, counted from the lower left, in <c>extra</c>.</summary>
    public Material? Material { get; set; }

    /// <summary>Multiplies the colour; controls show their state with it.</summary>
    public Color Tint { get; set => Change(ref field, value); } = Color.White;

    public float Alpha { get => Color.A; set => Color = Color.WithAlpha(value); }

    public RectTransform Rect => Object.Rect;

    /// <summary>The nearest canvas above; null where nothing draws the graphic.</summary>
    public Canvas? Canvas { get; internal set; }

    /// <summary>It gives a mask its shape and isn't seen itself.</summary>
    internal bool OnlyMasks;

    /// <summary>Has the shape filled anew before it is drawn next.</summary>
    public void Refill() => isFilled = false;

    /// <summary>The texture that the shape's corners refer to; null draws nothing.</summary>
    protected virtual Texture? Surface => Texture.White;

    /// <summary>Whether something beside the size and the own members has changed what the shape holds.</summary>
    protected virtual bool IsOutdated => false;

    /// <summary>Brings the shape into the world.</summary>
    private protected virtual Matrix4x4 Placement => Transform.WorldMatrix;

    protected abstract void Fill(Shape shape);

    /// <summary>Whether a pointer at this point of the rectangle's coordinates hits it.</summary>
    protected internal virtual bool Covers(Vector2 point) => Rect.Contains(point);

    /// <summary>Adds the shape to what its canvas draws.</summary>
    /// <param name="alpha">What the groups above leave of it.</param>
    public virtual void Draw(DrawList list, float alpha)
    {
        if (!isFilled || filled != (Rect.Min, Rect.Max) || IsOutdated) FillAnew();
        if (Surface is { } surface) shape.Draw(list, surface, Material, Placement, alpha);
    }

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Refill();
    }

    protected override void OnHierarchyChanged() => CanvasPlan.Current.Unsettle();

    internal override void Enlist() => CanvasPlan.Current.Unsettle();

    internal override void Delist()
    {
        CanvasPlan.Current.Unsettle();
        Canvas = null;
    }

    void FillAnew()
    {
        (isFilled, filled) = (true, (Rect.Min, Rect.Max));
        shape.Clear((Color * Tint).Pack());
        try
        {
            Fill(shape);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, this);   // the rest of the canvas is still drawn
        }
        Get<Gradient>()?.Apply(shape);
        var (grey, whiten) = (ToByte(Grey), ToByte(Whiten));
        var low = Rect.Min;
        foreach (ref var corner in shape.Corners)
        {
            (corner.Grey, corner.Whiten) = (grey, whiten);
            corner.Extra = new Vector2(corner.Position.X, corner.Position.Y) - low;
        }
        shape.Complete();
    }

    static byte ToByte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255);
}
