/*
 * Paints eight discs into one texture of 512 by 256 pixels and cuts it into eight sprites. Atlas
 * has to stay above Pieces, because static fields are set in the order of the text and each sprite
 * takes the texture.
 */
using System.Numerics;
using Engine.Drawing;

namespace Bench;

/// <summary>Plain pictures to draw: eight discs on one texture.</summary>
static class Art
{
    const int Across = 4, Down = 2, Side = 128;

    public static readonly Texture Atlas = Paint();

    public static readonly Sprite[] Pieces =
    [
        .. Enumerable.Range(0, Across * Down).Select(static i =>
        {
            var cell = new Vector2(1f / Across, 1f / Down);
            // Whole-number division gives the row: disc 5 is in column 1, row 1, with its corner
            // at (0.25, 0.5).
            var corner = new Vector2(i % Across, i / Across) * cell;
            return new Sprite(Atlas, $"Disc{i}", corner, corner + cell, new Vector2(80));
        }),
    ];

    static Texture Paint()
    {
        var pixels = new byte[Across * Side * Down * Side * 4];
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var (x, y) = (i / 4 % (Across * Side), i / 4 / (Across * Side));
            var away = Vector2.Distance(new Vector2(x % Side, y % Side), new Vector2(Side / 2));
            // Full up to 56.6 pixels from the middle and nothing from 57.6 on, which leaves an
            // edge one pixel soft. The colours below are multiplied by it too.
            var alpha = Math.Clamp(Side * 0.45f - away, 0, 1);
            pixels[i] = (byte)(alpha * (100 + 40 * (x / Side)));
            pixels[i + 1] = (byte)(alpha * (220 - away));
            pixels[i + 2] = (byte)(alpha * (90 + 100 * (y / Side)));
            pixels[i + 3] = (byte)(alpha * 255);
        }
        var atlas = new Texture(Across * Side, Down * Side, "Discs");
        atlas.Write(0, 0, atlas.Width, atlas.Height, pixels);
        return atlas;
    }
}
