using System.Numerics;

namespace Engine.Ui;

/// <summary>Stands in the middle of a box, as large as fits in: all below it is scaled together. In wide windows it can have another box.</summary>
public sealed class BoxFitter : LayoutController
{
    Canvas? canvas;

    /// <summary>An empty rectangle that marks the place.</summary>
    [Authored(Required = true)] public Transform Box { get; set; } = null!;

    /// <summary>The same for windows that are wider by height than <see cref="WideFrom"/>.</summary>
    [Authored] public Transform? WideBox { get; set; }
    [Authored] public float WideFrom { get; set; } = 1.12f;

    /// <summary>Whether the window is one for the wide box.</summary>
    public bool IsWide => WideBox is not null && Screen.X > Screen.Y * WideFrom;

    Vector2 Screen => (canvas ??= Object.GetAbove<Canvas>()!.Root).Object.Rect.Size;

    protected internal override void Arrange(int axis)
    {
        if (axis == 0) return;   // both at once, when all widths are known
        var box = (IsWide ? WideBox! : Box).Object.Rect;
        var room = box.Size * box.WorldScale.X / (Transform.Parent?.WorldScale.X ?? 1);
        Rect.LocalScale = new Vector3(MathF.Min(room.X / Rect.Size.X, room.Y / Rect.Size.Y));
        Rect.Position = box.ToWorld(new Vector3(box.Middle, 0));
    }

    private protected override int Look() => HashCode.Combine(Screen, Rect.Size);

    protected override void OnHierarchyChanged() => canvas = null;
}
