using System.Numerics;

namespace Engine;

/// <summary>The placement of an interface element: a rectangle held to its parent's rectangle by anchors.</summary>
/// <remarks>
/// The anchors are fractions of the parent's rectangle (0, 0 at its lower left). <see cref="AnchoredPosition"/> is where the pivot
/// stands from the anchors; <see cref="SizeDelta"/> is the size beyond the anchored span, so the size itself where the anchors meet.
/// </remarks>
public sealed class RectTransform : Transform
{
    Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    Vector2 anchoredPosition, sizeDelta = new(100);
    float depth;
    Vector2 size;
    Vector3 place;
    bool unresolved = true;

    [Authored] public Vector2 AnchorMin { get => anchorMin; set => Change(ref anchorMin, value); }
    [Authored] public Vector2 AnchorMax { get => anchorMax; set => Change(ref anchorMax, value); }
    [Authored] public Vector2 Pivot { get => pivot; set => Change(ref pivot, value); }
    [Authored] public Vector2 AnchoredPosition { get => anchoredPosition; set => Change(ref anchoredPosition, value); }
    [Authored] public Vector2 SizeDelta { get => sizeDelta; set => Change(ref sizeDelta, value); }

    /// <summary>Width and height; setting it keeps the anchors.</summary>
    public Vector2 Size
    {
        get
        {
            Resolve();
            return size;
        }
        set => SizeDelta = value - ParentSize * (anchorMax - anchorMin);
    }

    public float Width { get => Size.X; set => Size = Size with { X = value }; }
    public float Height { get => Size.Y; set => Size = Size with { Y = value }; }

    /// <summary>The lower left corner, seen from the pivot.</summary>
    public Vector2 Min => -pivot * Size;
    public Vector2 Max => Min + Size;
    public Vector2 Middle => Min + Size / 2;

    /// <summary>The lower left corner seen from the parent's anchors; setting it moves that corner alone.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var moved = value - OffsetMin;
            SizeDelta -= moved;
            AnchoredPosition += moved * (Vector2.One - pivot);
        }
    }

    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var moved = value - OffsetMax;
            SizeDelta += moved;
            AnchoredPosition += moved * pivot;
        }
    }

    public override Vector3 LocalPosition
    {
        get
        {
            Resolve();
            return place;
        }
        set
        {
            if (LocalPosition == value) return;
            depth = value.Z;
            anchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
            Invalidate();
        }
    }

    /// <summary>Fills the parent, leaving the same margin on all sides.</summary>
    public void Stretch(float margin = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        AnchoredPosition = Vector2.Zero;
        SizeDelta = new Vector2(-2 * margin);
    }

    public bool Contains(Vector2 local)
    {
        var (min, max) = (Min, Max);
        return local.X >= min.X && local.X <= max.X && local.Y >= min.Y && local.Y <= max.Y;
    }

    internal override void OnParentChanged() => Invalidate();

    Vector2 ParentSize => Parent is RectTransform parent ? parent.Size : Vector2.Zero;

    /// <summary>Where the anchors put the pivot, in the parent's own coordinates.</summary>
    Vector2 AnchorPoint => Parent is RectTransform parent
        ? parent.Min + parent.Size * (anchorMin + (anchorMax - anchorMin) * pivot)
        : Vector2.Zero;

    void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Invalidate();
    }

    void Invalidate()
    {
        Touch();
        if (unresolved) return;
        unresolved = true;
        foreach (var child in Children) child.OnParentChanged();
    }

    void Resolve()
    {
        if (!unresolved) return;
        size = ParentSize * (anchorMax - anchorMin) + sizeDelta;
        place = new Vector3(AnchorPoint + anchoredPosition, depth);
        unresolved = false;
    }
}
