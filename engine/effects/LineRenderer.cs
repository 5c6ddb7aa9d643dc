using System.Numerics;
using Engine.Drawing;
using Engine.Motion;

namespace Engine.Effects;

/// <summary>Draws a line through points.</summary>
public sealed class LineRenderer : Renderer
{
    RibbonPoint[] ribbon = [];

    [Authored] public List<Vector3> Points { get; set; } = [];

    /// <summary>The points are places in the world and not seen from the object.</summary>
    [Authored] public bool InWorld { get; set; }
    [Authored] public bool IsClosed { get; set; }

    /// <summary>In world units.</summary>
    [Authored] public float Width { get; set; } = 0.1f;

    /// <summary>A factor on the width from the line's start, at 0, to its end, at 1.</summary>
    [Authored] public Curve? WidthAlong { get; set; }
    [Authored] public Color Color { get; set; } = Color.White;
    [Authored] public Curve? ColorAlong { get; set; }

    /// <summary>The picture on the line, plain colour without one.</summary>
    [Authored] public Sprite? Sprite { get; set; }

    /// <summary>After how many world units the picture starts over, on a texture that repeats; 0 stretches it over the line.</summary>
    [Authored] public float RepeatAfter { get; set; }
    [Authored] public float Glow { get; set; }

    protected internal override void Draw(DrawList list)
    {
        var count = Points.Count + (IsClosed ? 1 : 0);
        if (Points.Count < 2) return;
        if (ribbon.Length < count) ribbon = new RibbonPoint[Math.Max(count, ribbon.Length * 2)];

        var placement = InWorld ? Matrix4x4.Identity : Transform.WorldMatrix;
        var length = 0f;
        for (var i = 0; i < count; i++)
        {
            ribbon[i].Place = Vector3.Transform(Points[i % Points.Count], placement);
            if (i > 0) length += Vector3.Distance(ribbon[i - 1].Place, ribbon[i].Place);
            ribbon[i].Along = length;
        }
        if (length <= 0) return;
        foreach (ref var point in ribbon.AsSpan(0, count))
        {
            var part = point.Along / length;
            point.Width = Width * (WidthAlong?.At(part) ?? 1);
            point.Color = (ColorAlong is null ? Color : Color * ColorAlong.ColorAt(part)).Pack();
            point.Along = RepeatAfter > 0 ? point.Along / RepeatAfter : part;
        }
        Ribbon.Draw(list, ribbon.AsSpan(0, count), Sprite, Glow);
    }
}
