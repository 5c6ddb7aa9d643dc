namespace Engine.Sound;

/// <summary>A recorded sound: 16-bit samples, mono or stereo.</summary>
public sealed class AudioClip : Living
{
    /// <summary>Frames that the sample array repeats from the other end, so that a reader between two frames finds its neighbours.</summary>
    internal const int Before = 1, After = 2;

    /// <param name="samples">One value a frame for mono, left and right in turn for stereo.</param>
    public AudioClip(string name, ReadOnlySpan<short> samples, int channels, int rate)
    {
        if (channels is not (1 or 2)) throw new ArgumentException($"The sound \"{name}\" has {channels} channels; a clip has one or two.");
        if (samples.Length < channels) throw new ArgumentException($"The sound \"{name}\" is empty.");
        Name = name;
        Channels = channels;
        Rate = rate;
        Frames = samples.Length / channels;
        Samples = new short[(Before + Frames + After) * channels];
        for (var i = 0; i < Samples.Length; i++)
            Samples[i] = samples[(i + (Frames - Before) * channels) % (Frames * channels)];
    }

    public int Channels { get; }
    public int Rate { get; }
    public int Frames { get; }

    /// <summary>In seconds.</summary>
    public float Length => (float)Frames / Rate;

    internal short[] Samples { get; }
}
