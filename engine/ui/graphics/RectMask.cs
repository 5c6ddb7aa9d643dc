using Engine.Drawing;

namespace Engine.Ui;

/// <summary>Shows what is below only within its rectangle. It costs next to nothing.</summary>
public sealed class RectMask : Masking
{
    internal override void Open(DrawList list) => list.PushClip(Transform.WorldMatrix, Object.Rect.Min, Object.Rect.Max);

    internal override void Close(DrawList list) => list.PopClip();
}
