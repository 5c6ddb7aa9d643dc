using Engine.Drawing;

namespace Engine.Ui;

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

    internal override bool LetsThrough(in Ray line) => base.LetsThrough(line) != CutsOut;
}
