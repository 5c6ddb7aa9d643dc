using System.Globalization;
using System.Numerics;

namespace Engine.Motion;

/// <summary>A point of a curve. The ease shapes the way to the next key.</summary>
public readonly record struct CurveKey(float Time, Vector4 Value, Ease Ease = Ease.Smooth)
{
    /// <summary>How steeply a smooth curve arrives and leaves, per second.</summary>
    public Vector4 SlopeIn { get; init; }
    public Vector4 SlopeOut { get; init; }

    /// <summary>The slopes are given; otherwise the curve finds them from the neighbours.</summary>
    public bool HasSlopes { get; init; }

    public CurveKey(float time, float value, float slopeIn, float slopeOut) : this(time, new Vector4(value))
    {
        (SlopeIn, SlopeOut, HasSlopes) = (new Vector4(slopeIn), new Vector4(slopeOut), true);
    }
}

/// <summary>A number, vector or colour that changes over time; it never changes itself and may be shared.</summary>
/// <remarks>
/// As text: "0: 1; 0.5: 1.2 OutBack; 1: 0" (seconds, value, and how it goes on from there). Vectors are "0: 1 0.5", colours
/// "0: #ff8800", steep keys "0: 1 in 0 out 2", and a value alone stays the same for ever. One number fills a whole vector.
/// </remarks>
public sealed class Curve
{
    readonly CurveKey[] keys;

    public Curve(params ReadOnlySpan<CurveKey> keys)
    {
        if (keys.IsEmpty) throw new ArgumentException("A curve needs a key.");
        this.keys = keys.ToArray();
        for (var i = 1; i < keys.Length; i++)
            if (keys[i].Time < keys[i - 1].Time) throw new FormatException($"The key at {keys[i].Time} stands behind the one at {keys[i - 1].Time}.");
        for (var i = 0; i < keys.Length; i++)
            if (!keys[i].HasSlopes) this.keys[i] = keys[i] with { SlopeIn = Slope(keys, i), SlopeOut = Slope(keys, i) };
    }

    public static Curve Constant(float value) => new(new CurveKey(0, new Vector4(value)));

    public ReadOnlySpan<CurveKey> Keys => keys;

    /// <summary>How many numbers a key's text held; 0 where the curve was not read from text.</summary>
    public int Width { get; private init; }

    /// <summary>The time of the last key.</summary>
    public float End => keys[^1].Time;

    public float At(float time) => VectorAt(time).X;

    public Color ColorAt(float time)
    {
        var value = VectorAt(time);
        return new Color(value.X, value.Y, value.Z, value.W);
    }

    /// <summary>Before the first and after the last key their values hold.</summary>
    public Vector4 VectorAt(float time)
    {
        if (!(time > keys[0].Time)) return keys[0].Value;
        if (time >= keys[^1].Time) return keys[^1].Value;
        var next = 1;
        while (keys[next].Time <= time) next++;
        ref readonly var from = ref keys[next - 1];
        ref readonly var to = ref keys[next];

        var span = to.Time - from.Time;
        var t = (time - from.Time) / span;
        if (from.Ease != Ease.Smooth) return Vector4.Lerp(from.Value, to.Value, from.Ease.At(t));
        var (t2, t3) = (t * t, t * t * t);
        return from.Value * (2 * t3 - 3 * t2 + 1) + to.Value * (3 * t2 - 2 * t3)
            + (from.SlopeOut * (t3 - 2 * t2 + t) + to.SlopeIn * (t3 - t2)) * span;
    }

    /// <summary>The slope through a key that passes it smoothly and never shoots over it: none at the ends and at turning points.</summary>
    static Vector4 Slope(ReadOnlySpan<CurveKey> keys, int at)
    {
        if (at == 0 || at == keys.Length - 1) return Vector4.Zero;
        var before = (keys[at].Value - keys[at - 1].Value) / Math.Max(keys[at].Time - keys[at - 1].Time, 1e-6f);
        var after = (keys[at + 1].Value - keys[at].Value) / Math.Max(keys[at + 1].Time - keys[at].Time, 1e-6f);
        var slope = Vector4.Zero;
        for (var i = 0; i < 4; i++)
            if (before[i] * after[i] > 0) slope[i] = 2 * before[i] * after[i] / (before[i] + after[i]);
        return slope;
    }

    public static Curve Parse(string text)
    {
        var width = 0;
        CurveKey[] keys = text.Contains(':')
            ? [.. TimedText.Split(text).Select(key => ReadKey(key.Time, key.Value, ref width))]
            : [ReadKey(0, text, ref width)];
        return new Curve(keys) { Width = width };
    }

    static CurveKey ReadKey(float time, string text, ref int width)
    {
        var key = new CurveKey(time, Vector4.Zero);
        var value = Vector4.Zero;
        var count = 0;
        var words = new Queue<string>(text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries));
        while (words.TryDequeue(out var word))
        {
            if (count < 4 && TryNumber(word, out var number)) value[count++] = number;
            else if (word[0] == '#' && Color.TryParse(word, out var color)) (value, count) = (color.ToVector(), 4);
            else if (bool.TryParse(word, out var flag)) (value.X, count, key) = (flag ? 1 : 0, 1, key with { Ease = Ease.Hold });
            else if (word == "in" && words.TryDequeue(out var arriving) && TryNumber(arriving, out var slope)) key = key with { SlopeIn = new Vector4(slope), HasSlopes = true };
            else if (word == "out" && words.TryDequeue(out var leaving) && TryNumber(leaving, out slope)) key = key with { SlopeOut = new Vector4(slope), HasSlopes = true };
            else if (char.IsLetter(word[0]) && Enum.TryParse<Ease>(word, out var ease)) key = key with { Ease = ease };
            else throw new FormatException($"\"{word}\" in \"{text}\" is neither a value nor an ease. Write a key such as \"0.5: 1.2 OutBack\".");
        }
        if (count == 0) throw new FormatException($"The key \"{text}\" at {time} lacks its value.");
        width = Math.Max(width, count);
        return key with { Value = count == 1 ? new Vector4(value.X) : value };
    }

    static bool TryNumber(string word, out float number) => float.TryParse(word, CultureInfo.InvariantCulture, out number);
}

/// <summary>Text that says what holds from when on, such as "0: open; 0.8: closed".</summary>
static class TimedText
{
    public static (float Time, string Value)[] Split(string text)
    {
        return [.. text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(ReadEntry)];

        static (float, string) ReadEntry(string entry)
        {
            var colon = entry.IndexOf(':');
            if (colon < 0 || !float.TryParse(entry.AsSpan(0, colon), CultureInfo.InvariantCulture, out var time))
                throw new FormatException($"\"{entry}\" lacks its time. Write entries such as \"0.5: value\", with \";\" between them.");
            return (time, entry[(colon + 1)..].Trim());
        }
    }
}
