using System.Numerics;
using Engine.Drawing;

/// <summary>Takes soft pictures of what a camera sees, for what lies behind a dialog.</summary>
static class BlurredView
{
    const int Smallest = 16;

    /// <summary>Draws the view smaller and smaller, which mixes neighbouring pixels, and then as large as it was.</summary>
    /// <returns>A texture of its own; whoever shows it destroys it.</returns>
    public static RenderTexture Take(Camera eye, int times, float spread)
    {
        var steps = new List<RenderTexture> { new((int)eye.PixelSize.X, (int)eye.PixelSize.Y, "BlurredView") };
        (eye.Target, var before) = (steps[0], eye.Target);
        eye.Render();
        eye.Target = before;

        for (var i = 0; i < times; i++)
        {
            var size = new Vector2(steps[^1].Width, steps[^1].Height) / (1 + spread);
            if (size.X < Smallest || size.Y < Smallest) break;
            steps.Add(new RenderTexture((int)size.X, (int)size.Y));
            steps[^1].Paint(steps[^2]);
        }
        for (var i = steps.Count - 1; i > 0; i--)
        {
            steps[i - 1].Paint(steps[i]);
            steps[i].Destroy();
        }
        return steps[0];
    }
}
