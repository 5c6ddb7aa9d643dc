namespace ContentBuild;

/// <summary>What surrounds the players: the hall that they sound in, an echo, and a chorus.</summary>
static class Room
{
    /// <summary>Eight delays that feed each other, so that single echoes melt into one soft tail.</summary>
    /// <param name="seconds">Until the tail has died away.</param>
    public static Tape Hall(Tape dry, float seconds)
    {
        const float damping = 0.35f;   // how much of its brightness the tail loses on each way
        ReadOnlySpan<float> ways = [0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0533f, 0.0617f, 0.0683f, 0.0797f];
        var (left, right) = (Smeared(dry.Left, dry.Rate), Smeared(dry.Right, dry.Rate));
        var wet = new Tape(dry.Rate, dry.Frames);
        var lines = new float[ways.Length][];
        var keep = new float[ways.Length];
        for (var i = 0; i < lines.Length; i++)
        {
            lines[i] = new float[(int)(ways[i] * dry.Rate)];
            keep[i] = MathF.Pow(0.001f, ways[i] / seconds) / MathF.Sqrt(lines.Length);
        }
        Span<float> now = stackalloc float[lines.Length];
        Span<float> soft = stackalloc float[lines.Length];
        for (var frame = 0; frame < dry.Frames; frame++)
        {
            for (var i = 0; i < lines.Length; i++)
            {
                now[i] = lines[i][frame % lines[i].Length];
                (i % 2 == 0 ? wet.Left : wet.Right)[frame] += i % 4 < 2 ? now[i] : -now[i];
            }
            Spread(now);
            for (var i = 0; i < lines.Length; i++)
            {
                soft[i] += (1 - damping) * (now[i] * keep[i] - soft[i]);
                lines[i][frame % lines[i].Length] = soft[i] + (i % 2 == 0 ? left : right)[frame];
            }
        }
        return wet;
    }

    /// <summary>Spreads a hit over some hundredths of a second without colouring it, so that no single echo stands out.</summary>
    static float[] Smeared(float[] dry, int rate)
    {
        const float share = 0.62f;
        var samples = dry.ToArray();
        foreach (var seconds in (ReadOnlySpan<float>)[0.0047f, 0.0036f, 0.0127f, 0.0093f])
        {
            var line = new float[(int)(seconds * rate)];
            for (var i = 0; i < samples.Length; i++)
            {
                ref var past = ref line[i % line.Length];
                var now = samples[i] - share * past;
                samples[i] = past + share * now;
                past = now;
            }
        }
        return samples;
    }

    /// <summary>Gives every delay a share of all others, without making the whole louder or softer.</summary>
    static void Spread(Span<float> values)
    {
        for (var half = 1; half < values.Length; half *= 2)
            for (var i = 0; i < values.Length; i++)
                if ((i & half) == 0) (values[i], values[i + half]) = (values[i] + values[i + half], values[i] - values[i + half]);
    }

    /// <summary>Repeats from side to side, each time softer and darker.</summary>
    public static Tape Echo(Tape dry, float seconds)
    {
        const float kept = 0.42f, damping = 0.45f;
        var wet = new Tape(dry.Rate, dry.Frames);
        var way = (int)(seconds * dry.Rate);
        var (left, right) = (0f, 0f);
        for (var i = way; i < dry.Frames; i++)
        {
            var source = (dry.Left[i - way] + dry.Right[i - way]) / 2;
            left += (1 - damping) * (source + kept * wet.Right[i - way] - left);
            right += (1 - damping) * (kept * wet.Left[i - way] - right);
            (wet.Left[i], wet.Right[i]) = (left, right);
        }
        return wet;
    }

    /// <summary>Lays a second, slightly drifting copy over each side, as if several played together.</summary>
    public static void Chorus(Tape tape, float amount)
    {
        var (left, right) = (tape.Left.ToArray(), tape.Right.ToArray());
        for (var i = 0; i < tape.Frames; i++)
        {
            var turn = MathF.Tau * 0.6f * i / tape.Rate;
            tape.Left[i] += amount * At(left, i - (0.012f + 0.004f * MathF.Sin(turn)) * tape.Rate);
            tape.Right[i] += amount * At(right, i - (0.014f + 0.004f * MathF.Cos(turn)) * tape.Rate);
        }
    }

    static float At(float[] samples, float place)
    {
        if (place < 0) return 0;
        var whole = (int)place;
        return samples[whole] + (samples[Math.Min(whole + 1, samples.Length - 1)] - samples[whole]) * (place - whole);
    }
}
