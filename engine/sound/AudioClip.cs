namespace Engine.Sound;

/// <summary>A recorded sound: 16-bit samples, mono or stereo. They are unpacked when they are first needed; those of long ones go again when nobody plays them.</summary>
public sealed class AudioClip : Living
{
    /// <summary>Frames that the sample array repeats from the other end, so that a reader between two frames finds its neighbours.</summary>
    internal const int Before = 1, After = 2;

    const float Long = 10;   // seconds: a tune, of which a minute takes ten megabytes

    readonly Action<Span<short>> unpack;
    readonly WeakReference<short[]?> unpacked = new(null);
    short[]? kept;
    int isUnpacking;

    /// <param name="unpack">Fills in one value a frame for mono, left and right in turn for stereo; on any thread.</param>
    public AudioClip(string name, int channels, int rate, int frames, Action<Span<short>> unpack)
    {
        if (channels is not (1 or 2)) throw new ArgumentException($"The sound \"{name}\" has {channels} channels; a clip has one or two.");
        if (frames < 1) throw new ArgumentException($"The sound \"{name}\" is empty.");
        (Name, Channels, Rate, Frames, this.unpack) = (name, channels, rate, frames, unpack);
    }

    public int Channels { get; }
    public int Rate { get; }
    public int Frames { get; }

    /// <summary>In seconds.</summary>
    public float Length => (float)Frames / Rate;

    /// <summary>None while they are being unpacked for the speakers, which wait for nobody. Whoever plays them holds them.</summary>
    internal short[]? Samples
    {
        get
        {
            if (unpacked.TryGetTarget(out var ready)) return ready;
            if (!Speakers.AreOpen) return Unpack();
            Prepare();
            return null;
        }
    }

    /// <summary>Has the samples unpacked, if anybody is going to hear them.</summary>
    internal void Prepare()
    {
        if (Speakers.AreOpen && !unpacked.TryGetTarget(out _) && Interlocked.Exchange(ref isUnpacking, 1) == 0) Task.Run(Unpack);
    }

    short[] Unpack()
    {
        var framed = new short[(Before + Frames + After) * Channels];
        var (start, length) = (Before * Channels, Frames * Channels);
        try
        {
            unpack(framed.AsSpan(start, length));
        }
        catch (IOException failure)
        {
            Log.Error($"The sound \"{Name}\" stays silent: {failure.Message}");
        }
        for (var i = 0; i < start; i++) framed[i] = framed[i + length];
        for (var i = start + length; i < framed.Length; i++) framed[i] = framed[i - length];
        if (Length < Long) kept = framed;
        unpacked.SetTarget(framed);
        isUnpacking = 0;
        return framed;
    }
}
