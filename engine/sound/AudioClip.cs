namespace Engine.Sound;

/// <summary>A recorded sound: 16-bit samples, mono or stereo. They are unpacked when they are first needed.</summary>
public sealed class AudioClip : Living
{
    /// <summary>Frames that the sample array repeats from the other end, so that a reader between two frames finds its neighbours.</summary>
    internal const int Before = 1, After = 2;

    readonly Lazy<short[]> samples;

    /// <param name="unpack">Fills in one value a frame for mono, left and right in turn for stereo; on any thread.</param>
    public AudioClip(string name, int channels, int rate, int frames, Action<Span<short>> unpack)
    {
        if (channels is not (1 or 2)) throw new ArgumentException($"The sound \"{name}\" has {channels} channels; a clip has one or two.");
        if (frames < 1) throw new ArgumentException($"The sound \"{name}\" is empty.");
        (Name, Channels, Rate, Frames) = (name, channels, rate, frames);
        samples = new Lazy<short[]>(() => Framed(unpack));
    }

    public int Channels { get; }
    public int Rate { get; }
    public int Frames { get; }

    /// <summary>In seconds.</summary>
    public float Length => (float)Frames / Rate;

    /// <summary>None while they are being unpacked for the speakers, which wait for nobody.</summary>
    internal short[]? Samples => Speakers.AreOpen && !samples.IsValueCreated ? null : samples.Value;

    /// <summary>Has the samples unpacked, if anybody is going to hear them.</summary>
    internal void Prepare()
    {
        if (Speakers.AreOpen && !samples.IsValueCreated) Task.Run(() => samples.Value);
    }

    short[] Framed(Action<Span<short>> unpack)
    {
        var framed = new short[(Before + Frames + After) * Channels];
        var (start, length) = (Before * Channels, Frames * Channels);
        unpack(framed.AsSpan(start, length));
        for (var i = 0; i < start; i++) framed[i] = framed[i + length];
        for (var i = start + length; i < framed.Length; i++) framed[i] = framed[i - length];
        return framed;
    }
}
