using System.Numerics;

namespace Engine.Drawing;

/// <summary>Makes pictures soft: each is drawn smaller and smaller, which mixes neighbouring pixels, and then larger again.</summary>
/// <remarks>The textures on the way are kept, so that the next picture of that size allocates nothing.</remarks>
public sealed class Blur
{
    const int FirstStep = 4, Smallest = 8;

    static readonly Material Mixing = new("Blur") { Name = "Blur", Blend = Blend.Opaque };

    readonly List<RenderTexture> steps = [];

    /// <summary>Takes a picture of what the window shows behind a sorting order of a camera.</summary>
    /// <param name="times">How often it is made softer.</param>
    /// <param name="spread">How much each time, from 0 to 1.</param>
    /// <param name="shade">A colour that lies over the picture, as far as it covers.</param>
    /// <returns>A small picture, which the next one may replace.</returns>
    public RenderTexture Take(Camera eye, int order, int times, float spread, Color shade = default)
    {
        var size = eye.PixelSize / (times > 0 ? FirstStep : 1);   // what is made soft needs no more pixels
        eye.RenderBehind(order, Step(0, size));
        var last = 0;
        while (last < times)
        {
            size /= 1 + spread;
            if (MathF.Min(size.X, size.Y) < Smallest) break;
            Mix(Step(last + 1, size), steps[last++]);
        }
        for (; last > 0; last--) Mix(steps[last - 1], steps[last]);
        if (shade.A > 0) steps[0].Paint(shade);
        return steps[0];
    }

    /// <summary>Paints a picture over a texture and mixes each pixel with its neighbours, or with others some pixels away.</summary>
    public static void Mix(RenderTexture target, Texture source, float pixels = 1)
    {
        Mixing.Set("_Step", new Vector4(pixels / source.Width, pixels / source.Height, 0, 0));
        target.Paint(source, Mixing);
    }

    RenderTexture Step(int index, Vector2 size)
    {
        var (width, height) = ((int)size.X, (int)size.Y);
        if (index == steps.Count) steps.Add(new RenderTexture(width, height, "Blur"));
        else if (steps[index] is var step && (step.IsDestroyed || step.Width != width || step.Height != height))
        {
            step.Destroy();
            steps[index] = new RenderTexture(width, height, "Blur");
        }
        return steps[index];
    }
}
