namespace Engine.Sound;

/// <summary>The short part of a clip that is just heard, unpacked. Whole tunes would take tens of megabytes.</summary>
sealed class Passage
{
    const int Most = 4096;   // frames

    /// <summary>Frames around it, so that a reader between two frames finds its neighbours. Beyond an end of the clip they are those of the other one.</summary>
    const int Before = 1, After = 2;

    short[] samples = [];
    int first, length, channels;

    /// <summary>The next clip begins with nothing of the last one.</summary>
    public void Forget() => length = 0;

    /// <summary>The sample at a position, on a smooth curve through its four neighbours.</summary>
    public float Read(AudioClip clip, SampleReader reader, double position, int channel)
    {
        var frame = (int)position;
        if ((uint)(frame - first) >= (uint)length) Fill(clip, reader, frame);
        var at = (frame - first + Before) * channels + channel;
        float here = samples[at];
        var between = (float)(position - frame);
        if (between == 0) return here;

        float before = samples[at - channels], next = samples[at + channels], after = samples[at + 2 * channels];
        var slope = (next - before) / 2;
        var bend = before - 2.5f * here + 2 * next - after / 2;
        var twist = (after - before) / 2 + 1.5f * (here - next);
        return here + between * (slope + between * (bend + between * twist));
    }

    void Fill(AudioClip clip, SampleReader reader, int from)
    {
        (first, length, channels) = (from, Math.Min(clip.Frames, Most), clip.Channels);
        var size = (Before + length + After) * channels;
        if (samples.Length < size) samples = new short[size];
        var next = (from - Before + clip.Frames) % clip.Frames;
        for (var left = samples.AsSpan(0, size); left.Length > 0; next = 0)
        {
            var part = left[..Math.Min(left.Length, (clip.Frames - next) * channels)];
            reader(next, part);
            left = left[part.Length..];
        }
    }
}
