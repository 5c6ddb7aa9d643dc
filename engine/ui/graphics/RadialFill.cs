using System.Numerics;

namespace Engine.Ui;

/// <summary>Cuts a slice around the middle out of a rectangle, as clocks and cool-downs show it.</summary>
static class RadialFill
{
    /// <param name="start">Degrees clockwise from the top.</param>
    /// <param name="amount">The share of the full turn; below 0 it goes against the clock.</param>
    public static void Add(Shape shape, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, float start, float amount)
    {
        var half = (max - min) / 2;
        var (from, sweep) = (start * MathF.PI / 180, amount * MathF.Tau);
        var middle = Corner(Vector2.Zero);
        var last = Corner(Rim(from));
        for (var done = 0f; done < MathF.Abs(sweep);)
        {
            done = MathF.Min(NextEdge(done), MathF.Abs(sweep));
            var next = Corner(Rim(from + MathF.CopySign(done, sweep)));
            shape.AddTriangle(middle, last, next);
            last = next;
        }

        int Corner(Vector2 fromMiddle)
        {
            var share = fromMiddle / half / 2 + new Vector2(0.5f);
            return shape.AddCorner(min + half + fromMiddle, uvMin + (uvMax - uvMin) * share);
        }

        // Where the hand of a clock leaves the rectangle.
        Vector2 Rim(float angle)
        {
            var hand = new Vector2(MathF.Sin(angle), MathF.Cos(angle));
            return hand * MathF.Min(half.X / MathF.Max(MathF.Abs(hand.X), 1e-6f), half.Y / MathF.Max(MathF.Abs(hand.Y), 1e-6f));
        }

        // How far the hand has turned when it passes the next corner of the rectangle.
        float NextEdge(float done)
        {
            var corner = MathF.Atan2(half.X, half.Y);
            var nearest = float.MaxValue;
            foreach (var angle in (ReadOnlySpan<float>)[corner, MathF.PI - corner, MathF.PI + corner, -corner])
            {
                var turned = (angle - from) * MathF.Sign(sweep) % MathF.Tau;
                if (turned <= done + 1e-4f) turned += MathF.Tau;
                if (turned > done + 1e-4f) nearest = MathF.Min(nearest, turned);
            }
            return nearest;
        }
    }
}
