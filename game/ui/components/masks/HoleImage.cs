using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>A rectangle, disc or ring in one colour, without the <see cref="Hole"/>s above it: what lies behind shows through them and can be touched.</summary>
public sealed class HoleImage : Graphic
{
    const float SoftEdge = 2;   // units over which a circle fades outwards

    /// <summary>How much of the circle there is, from 0 to 1.</summary>
    [Authored] public float fillAmount { get; set => Change(ref field, value); }

    /// <summary>A disc, otherwise a ring.</summary>
    [Authored] public bool fill { get; set => Change(ref field, value); } = true;

    /// <summary>That of the ring.</summary>
    [Authored] public int thickness { get; set => Change(ref field, value); } = 5;

    /// <summary>The corners of a whole circle.</summary>
    [Authored] public int segments { get; set => Change(ref field, value); } = 360;
    [Authored] public bool useCirle { get; set => Change(ref field, value); }

    public override void Draw(DrawList list, float alpha)
    {
        var hasHoles = false;
        for (var at = Transform.Parent; at is not null; at = at.Parent)
        {
            if (at.Object.Get<Hole>() is not { IsRunning: true, m_Graphic: { } shape }) continue;
            if (!hasHoles) list.PushMask();
            hasHoles = true;
            shape.Draw(list, 1);
        }
        if (hasHoles) list.UseMask(inside: false);
        base.Draw(list, alpha);
        if (hasHoles) list.PopMask();
    }

    protected override bool Covers(Vector2 point)
    {
        if (!base.Covers(point)) return false;
        var world = Transform.ToWorld(new Vector3(point, 0));
        for (var at = Transform.Parent; at is not null; at = at.Parent)
        {
            if (at.Object.Get<Hole>() is not { IsRunning: true, m_Graphic: { } shape }) continue;
            var inHole = shape.Transform.ToLocal(world);
            if (shape.Rect.Contains(new Vector2(inHole.X, inHole.Y))) return false;
        }
        return true;
    }

    protected override void Fill(Shape shape)
    {
        if (useCirle) FillCircle(shape);
        else shape.AddQuad(Rect.Min, Rect.Max, Vector2.Zero, Vector2.Zero);
    }

    /// <summary>As wide as the rectangle, from its left edge on.</summary>
    void FillCircle(Shape shape)
    {
        var count = (int)(fillAmount * (segments + 1)) - 1;
        var outer = -Rect.Width / 2;
        var inner = fill ? 0 : outer + thickness;
        var color = shape.Color;
        for (var i = 0; i <= count; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / segments);
            var way = new Vector2(cos, sin);
            var corner = shape.AddCorner(Rect.Middle + way * outer, Vector2.Zero);
            shape.AddCorner(Rect.Middle + way * inner, Vector2.Zero);
            shape.Color = color & 0xffffff;
            shape.AddCorner(Rect.Middle + way * (outer - SoftEdge), Vector2.Zero);
            shape.Color = color;
            if (i == 0) continue;
            foreach (var next in (ReadOnlySpan<int>)[corner + 1, corner + 2])
            {
                shape.AddTriangle(corner - 3, corner, next);
                shape.AddTriangle(corner - 3, next, next - 3);
            }
        }
    }
}
