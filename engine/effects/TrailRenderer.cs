using System.Numerics;
using Engine.Drawing;
using Engine.Motion;

namespace Engine.Effects;

/// <summary>Draws a band where its object has just been.</summary>
public sealed class TrailRenderer : Renderer
{
    readonly List<(Vector3 Place, Vector3 Up, double Born)> way = [];
    RibbonPoint[] ribbon = [];

    /// <summary>How many seconds each point of the way stays.</summary>
    [Authored] public float Duration { get; set; } = 0.5f;

    /// <summary>How long the way may be at most, in world units; 0 sets no limit.</summary>
    [Authored] public float Length { get; set; }

    /// <summary>The band stands upright on the way, as its object does there, and doesn't turn to the eye.</summary>
    [Authored] public bool Stands { get; set; }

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
        if (way.Count == 0 || Vector3.Distance(way[^1].Place, here) >= MinDistance) way.Add((here, Transform.Up, Time.Now));
    }

    protected internal override void Draw(DrawList list)
    {
        if (way.Count == 0 || Duration <= 0) return;
        if (ribbon.Length <= way.Count) ribbon = new RibbonPoint[Math.Max(way.Count + 1, ribbon.Length * 2)];
        var (count, length) = (0, 0f);
        for (var isLast = false; count <= way.Count && !isLast; count++)
        {
            var (place, up, born) = count == 0 ? (Transform.Position, Transform.Up, Time.Now) : way[^count];
            var part = Math.Clamp((float)(Time.Now - born) / Duration, 0, 1);
            if (Length > 0 && count > 0)
            {
                var before = ribbon[count - 1].Place;
                var step = Vector3.Distance(before, place);
                isLast = length + step >= Length;
                if (isLast && step > 0) place = Vector3.Lerp(before, place, (Length - length) / step);
                length = Math.Min(length + step, Length);
                part = Math.Max(part, length / Length);
            }
            ribbon[count] = new RibbonPoint
            {
                Place = place,
                Up = Stands ? up : default,
                Width = Width * (WidthAlong?.At(part) ?? 1 - part),
                Color = (ColorAlong is null ? Color : Color * ColorAlong.ColorAt(part)).Pack(),
                Along = part,
            };
        }
        Ribbon.Draw(list, ribbon.AsSpan(0, count), Sprite, Glow);
    }
}
