namespace Engine.Sound;

/// <summary>A recorded sound: 16-bit samples, mono or stereo. They are unpacked when they are first needed.</summary>
public sealed class AudioClip : Living
{
    /// <summary>Frames that the sample array repeats from the other end, so that a reader between two frames finds its neighbours.</summary>
    internal const int Before = 1, After = 2;

    readonly Lazy<short[]> samples;

    /// <param name="unpack">Gives one value a frame for mono, left and right in turn for stereo; on any thread.</param>
    public AudioClip(string name, int channels, int rate, int frames, Func<short[]> unpack)
    {
        if (channels is not (1 or 2)) throw new ArgumentException($"The sound \"{name}\" has {channels} channels; a clip has one or two.");
        if (frames < 1) throw new ArgumentException($"The sound \"{name}\" is empty.");
        (Name, Channels, Rate, Frames) = (name, channels, rate, frames);
        samples = new Lazy<short[]>(() => Framed(unpack()));
    }

    public int Channels { get; }
    public int Rate { get; }
    public int Frames { get; }

    /// <summary>In seconds.</summary>
    public float Length => (float)Frames / Rate;

    /// <summary>None until they are unpacked: a voice waits for them without holding up anybody.</summary>
    internal short[]? Samples => samples.IsValueCreated ? samples.Value : null;

    /// <summary>Unpacks the samples on a worker thread; at once where nobody listens, so that tests run the same each time.</summary>
    internal void Prepare()
    {
        if (samples.IsValueCreated) return;
        if (Speakers.AreOpen) Task.Run(() => samples.Value);
        else _ = samples.Value;
    }

    short[] Framed(short[] plain)
    {
        var framed = new short[(Before + Frames + After) * Channels];
        for (var i = 0; i < framed.Length; i++) framed[i] = plain[(i + (Frames - Before % Frames) * Channels) % (Frames * Channels)];
        return framed;
    }
}
