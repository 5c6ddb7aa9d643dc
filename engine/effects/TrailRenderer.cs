using System.Numerics;
using Engine.Drawing;
using Engine.Motion;

namespace Engine.Effects;

/// <summary>Draws a band where its object has just been.</summary>
public sealed class TrailRenderer : Renderer
{
    readonly List<(Vector3 Place, double Born)> way = [];
    RibbonPoint[] ribbon = [];

    /// <summary>How many seconds each point of the way stays.</summary>
    [Authored] public float Duration { get; set; } = 0.5f;

    /// <summary>How far the object moves, in world units, before the way gets a new point.</summary>
    [Authored] public float MinDistance { get; set; } = 0.05f;
    [Authored] public float Width { get; set; } = 0.2f;

    /// <summary>A factor on the width from the object, at 0, to the end of the trail, at 1.</summary>
    [Authored] public Curve? WidthAlong { get; set; }
    [Authored] public Color Color { get; set; } = Color.White;
    [Authored] public Curve? ColorAlong { get; set; }

    /// <summary>The picture that is stretched over the trail, plain colour without one.</summary>
    [Authored] public Sprite? Sprite { get; set; }
    [Authored] public float Glow { get; set; }

    /// <summary>Forgets the way so far, for instance after a jump.</summary>
    public void Clear() => way.Clear();

    protected override void OnDisable() => Clear();

    protected override void OnLateUpdate()
    {
        var old = 0;
        while (old < way.Count && Time.Now - way[old].Born > Duration) old++;
        way.RemoveRange(0, old);
        var here = Transform.Position;
        if (way.Count == 0 || Vector3.Distance(way[^1].Place, here) >= MinDistance) way.Add((here, Time.Now));
    }

    protected internal override void Draw(DrawList list)
    {
        if (way.Count == 0 || Duration <= 0) return;
        var count = way.Count + 1;
        if (ribbon.Length < count) ribbon = new RibbonPoint[Math.Max(count, ribbon.Length * 2)];
        for (var i = 0; i < count; i++)
        {
            var (place, born) = i == 0 ? (Transform.Position, Time.Now) : way[^i];
            var part = Math.Clamp((float)(Time.Now - born) / Duration, 0, 1);
            ribbon[i] = new RibbonPoint
            {
                Place = place,
                Width = Width * (WidthAlong?.At(part) ?? 1 - part),
                Color = (ColorAlong is null ? Color : Color * ColorAlong.ColorAt(part)).Pack(),
                Along = part,
            };
        }
        Ribbon.Draw(list, ribbon.AsSpan(0, count), Sprite, Glow);
    }
}
