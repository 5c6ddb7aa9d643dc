namespace Engine.Sound;

/// <summary>A recorded sound: 16-bit samples, mono or stereo. Its file is read when it is first needed, and unpacked piece by piece while it sounds.</summary>
public sealed class AudioClip : Living
{
    /// <summary>From so many seconds on the samples of a sound lie in memory only while somebody plays it.</summary>
    const float Long = 4;

    readonly Func<SampleReader> open;
    readonly WeakReference<SampleReader?> opened = new(null);
    SampleReader? kept;
    int isOpening;

    /// <param name="open">Reads the file, on any thread.</param>
    public AudioClip(string name, int channels, int rate, int frames, Func<SampleReader> open)
    {
        if (channels is not (1 or 2)) throw new ArgumentException($"The sound \"{name}\" has {channels} channels; a clip has one or two.");
        if (frames < 1) throw new ArgumentException($"The sound \"{name}\" is empty.");
        Name = name;
        Channels = channels;
        Rate = rate;
        Frames = frames;
        this.open = open;
    }

    public int Channels { get; }
    public int Rate { get; }
    public int Frames { get; }

    /// <summary>In seconds.</summary>
    public float Length => (float)Frames / Rate;

    /// <summary>None while the file is being read for the speakers, which wait for nobody. Whoever plays the samples holds them.</summary>
    internal SampleReader? Samples
    {
        get
        {
            if (opened.TryGetTarget(out var ready)) return ready;
            if (!Speakers.AreOpen) return Open();
            Prepare();
            return null;
        }
    }

    /// <summary>Has the file read, if anybody is going to hear it.</summary>
    internal void Prepare()
    {
        if (Speakers.AreOpen && !opened.TryGetTarget(out _) && Interlocked.Exchange(ref isOpening, 1) == 0) Task.Run(Open);
    }

    SampleReader Open()
    {
        SampleReader samples;
        try
        {
            samples = open();
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or InvalidOperationException)
        {
            Log.Error($"The sound \"{Name}\" stays silent: {failure.Message}");
            samples = static (_, into) => into.Clear();
        }
        if (Length < Long) kept = samples;
        opened.SetTarget(samples);
        isOpening = 0;
        return samples;
    }
}

/// <summary>Fills in the samples from one frame on: one value a frame for mono, left and right in turn for stereo.</summary>
public delegate void SampleReader(int first, Span<short> into);
