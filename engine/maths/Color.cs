/*
 * Carries colours as four floats and converts them to and from packed bytes and hex text.
 * Arithmetic doesn't clamp, so parts may leave 0 to 1 until Pack limits them. Packed values keep
 * red in the lowest byte, whereas parsed text has it in the highest.
 */
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>A colour with straight alpha, each part from 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color Lerp(Color a, Color b, float t) =>
        new(float.Lerp(a.R, b.R, t), float.Lerp(a.G, b.G, t), float.Lerp(a.B, b.B, t), float.Lerp(a.A, b.A, t));

    public Vector4 ToVector() => new(R, G, B, A);

    /// <summary>Four bytes, red first, as vertices hold them.</summary>
    public uint Pack() => Byte(R) | Byte(G) << 8 | Byte(B) << 16 | Byte(A) << 24;

    public static Color Unpack(uint packed) =>
        new((packed & 255) / 255f, (packed >> 8 & 255) / 255f, (packed >> 16 & 255) / 255f, (packed >> 24) / 255f);

    /// <summary>Reads "#rgb", "#rrggbb" or "#rrggbbaa"; the "#" may be left out.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        // Stays white when parsing fails.
        color = White;
        var digits = text.TrimStart('#');
        if (!uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var value)) return false;
        switch (digits.Length)
        {
            // Dividing by 15 equals doubling the digit: 8 gives 8/15, as 88 gives 136/255.
            case 3: color = new((value >> 8 & 15) / 15f, (value >> 4 & 15) / 15f, (value & 15) / 15f); return true;
            // Appends full alpha, so ff8800 becomes ff8800ff and shares the eight-digit path.
            case 6: value = value << 8 | 255; break;
            case 8: break;
            default: return false;
        }
        color = new((value >> 24) / 255f, (value >> 16 & 255) / 255f, (value >> 8 & 255) / 255f, (value & 255) / 255f);
        return true;
    }

    /// <summary>
    /// Clamping keeps a part from spilling into its neighbours' bits; adding 0.5 rounds, so 0.5
    /// gives 128.
    /// </summary>
    static uint Byte(float part) => (uint)(Math.Clamp(part, 0, 1) * 255 + 0.5f);
}
