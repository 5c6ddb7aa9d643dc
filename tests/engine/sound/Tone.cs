using Engine.Sound;

namespace Tests.Engine.Sound;

/// <summary>Small clips whose output can be told by eye.</summary>
static class Tone
{
    /// <summary>Every sample has the same size, so that the output shows the volume.</summary>
    public static AudioClip Flat(float level, int frames, int rate = Mixer.Rate)
    {
        var samples = new short[frames];
        Array.Fill(samples, (short)(level * short.MaxValue));
        return Clip(samples, rate);
    }

    public static AudioClip Clip(short[] samples, int rate = Mixer.Rate) => new("test", 1, rate, samples.Length, () => (first, into) => samples.AsSpan(first, into.Length).CopyTo(into));

    /// <summary>The left channel of what the mixer gives next.</summary>
    public static float[] Hear(int frames)
    {
        var output = new float[frames * 2];
        Mixer.Current.Mix(output);
        return [.. Enumerable.Range(0, frames).Select(i => MathF.Round(output[i * 2], 2))];
    }
}
