namespace ContentBuild;

/// <summary>Sound that is being made: two channels of samples around 0.</summary>
sealed class Tape(int rate, int frames)
{
    public int Rate { get; } = rate;
    public int Frames { get; } = frames;
    public float[] Left { get; } = new float[frames];
    public float[] Right { get; } = new float[frames];

    public static float Gain(float decibels) => MathF.Pow(10, decibels / 20);

    /// <summary>Adds a sound at a moment; the pan runs from -1, left, to 1.</summary>
    public void Add(float[] samples, float seconds, float gain, float pan)
    {
        var first = (int)(seconds * Rate);
        var (left, right) = (gain * MathF.Sqrt(1 - pan), gain * MathF.Sqrt(1 + pan));   // as loud in the middle as at the sides
        var count = Math.Min(samples.Length, Frames - first);
        for (var i = 0; i < count; i++)
        {
            Left[first + i] += samples[i] * left;
            Right[first + i] += samples[i] * right;
        }
    }

    public void Add(Tape other, float gain)
    {
        for (var i = 0; i < Frames; i++)
        {
            Left[i] += other.Left[i] * gain;
            Right[i] += other.Right[i] * gain;
        }
    }

    /// <summary>Lays what rings on after the length over the beginning, so that the end runs into it without a seam.</summary>
    public Tape Wrapped(int length)
    {
        var loop = new Tape(Rate, length);
        for (var i = 0; i < Frames; i++)
        {
            loop.Left[i % length] += Left[i];
            loop.Right[i % length] += Right[i];
        }
        return loop;
    }

    /// <summary>Cuts off the silence at the end, softly.</summary>
    public Tape Trimmed()
    {
        const float audible = 0.001f;
        var end = Frames;
        while (end > 1 && Math.Max(Math.Abs(Left[end - 1]), Math.Abs(Right[end - 1])) < audible) end--;
        var cut = new Tape(Rate, end);
        var fade = Math.Min(end, Rate / 100);
        for (var i = 0; i < end; i++)
        {
            var volume = Math.Min(1, (end - 1 - i) / (float)fade);
            cut.Left[i] = Left[i] * volume;
            cut.Right[i] = Right[i] * volume;
        }
        return cut;
    }

    public void Amplify(float gain)
    {
        for (var i = 0; i < Frames; i++)
        {
            Left[i] *= gain;
            Right[i] *= gain;
        }
    }

    /// <summary>Makes the whole as loud as people shall hear it, in LUFS.</summary>
    public void AmplifyTo(float loudness) => Amplify(Gain(loudness - Loudness.Of(this)));

    /// <summary>Left and right in turn; one channel where both are the same.</summary>
    public (short[] Samples, int Channels) ToSamples()
    {
        var channels = Left.AsSpan().SequenceEqual(Right) ? 1 : 2;
        var samples = new short[Frames * channels];
        for (var i = 0; i < Frames; i++)
        {
            samples[i * channels] = ToSample(Left[i]);
            samples[i * channels + channels - 1] = ToSample(Right[i]);
        }
        return (samples, channels);
    }

    /// <summary>Bends peaks under the limit instead of cutting them off.</summary>
    static short ToSample(float value)
    {
        const float knee = 0.7f, limit = 0.97f;
        var size = Math.Abs(value);
        if (size > knee) value = MathF.CopySign(knee + (limit - knee) * MathF.Tanh((size - knee) / (limit - knee)), value);
        return (short)MathF.Round(value * short.MaxValue);
    }
}
