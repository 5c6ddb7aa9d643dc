namespace Engine.Sound;

/// <summary>One clip as it sounds: the game starts and steers it, the mixing thread moves it on and ends it.</summary>
/// <remarks>Neither thread waits for the other: only the game takes a free voice, only the mixer makes it free again.</remarks>
sealed class Voice
{
    volatile bool busy;
    long seek = -1;
    int delay;
    double position;
    float gain;
    bool fresh;
    SampleReader? samples;   // held while they sound
    readonly Passage passage = new();

    public AudioClip Clip { get; private set; } = null!;
    public AudioGroup Group { get; private set; } = null!;

    /// <summary>Who hears of the end; none after a stop.</summary>
    public IVoiceOwner? Owner { get; private set; }

    /// <summary>Counts the plays of this voice in the order in which all voices started.</summary>
    public long Serial { get; private set; }

    public bool Stopping { get; private set; }
    public float Volume { get; set; }
    public float Pitch { get; set; }
    public bool Loop { get; set; }
    public bool Paused { get; set; }

    public bool IsFree => !busy;

    /// <summary>In seconds from the clip's start.</summary>
    public float Time
    {
        get => (float)((seek >= 0 ? seek : position) / Clip.Rate);
        set => Volatile.Write(ref seek, Math.Clamp((long)(value * Clip.Rate), 0, Clip.Frames - 1));
    }

    public void Start(long serial, IVoiceOwner? owner, AudioClip clip, AudioGroup group, float delaySeconds)
    {
        Serial = serial;
        Owner = owner;
        Clip = clip;
        Group = group;
        delay = (int)(delaySeconds * Mixer.Rate);
        position = 0;
        seek = -1;
        fresh = true;
        passage.Forget();
        Stopping = Paused = Loop = false;
        Volume = Pitch = 1;
    }

    /// <summary>Hands the voice to the mixing thread, once all is set.</summary>
    public void Go() => busy = true;

    /// <summary>Fades out within a block, so that nothing clicks.</summary>
    public void Stop(bool notify)
    {
        if (!notify) Owner = null;
        Stopping = true;
    }

    public IVoiceOwner? TakeOwner()
    {
        var owner = Owner;
        Owner = null;
        return owner;
    }

    double StepInClip => (double)Clip.Rate / Mixer.Rate * Pitch;

    /// <summary>Adds the next piece of the clip to the block, left and right in turn.</summary>
    public void MixInto(Span<float> block)
    {
        if ((samples ??= Clip.Samples) is { } heard)
        {
            var target = Paused || Stopping ? 0 : Volume * Group.Gain / short.MaxValue;
            if (fresh) gain = target;   // a beginning sounds at once; every later change glides over one block
            fresh = false;
            if (gain > 0 || !Paused) Advance(block, heard, (target - gain) / (block.Length / 2));
            gain = target;
        }
        if (Stopping) End();
    }

    /// <summary>Moves on by so many frames that nobody hears.</summary>
    public void Pass(int frames)
    {
        if (!Paused) position += StepInClip * (frames - Begin(frames));
        if (position >= Clip.Frames && Loop) position %= Clip.Frames;
        if (position >= Clip.Frames || Stopping) End();
    }

    void End()
    {
        samples = null;
        busy = false;
    }

    /// <summary>Jumps where the game wants it; answers how many of the frames the delayed start still takes.</summary>
    int Begin(int frames)
    {
        var wanted = Interlocked.Exchange(ref seek, -1);
        if (wanted >= 0) position = wanted;
        var waited = Math.Min(delay, frames);
        delay -= waited;
        return waited;
    }

    void Advance(Span<float> block, SampleReader samples, float slope)
    {
        var (frames, step) = (block.Length / 2, StepInClip);
        for (var i = Begin(frames); i < frames; i++)
        {
            if (position >= Clip.Frames)
            {
                if (!Loop)
                {
                    End();
                    return;
                }
                position %= Clip.Frames;
            }
            var volume = gain + slope * i;
            if (Clip.Channels == 1)
            {
                var sample = passage.Read(Clip, samples, position, 0) * volume;
                block[2 * i] += sample;
                block[2 * i + 1] += sample;
            }
            else
            {
                block[2 * i] += passage.Read(Clip, samples, position, 0) * volume;
                block[2 * i + 1] += passage.Read(Clip, samples, position, 1) * volume;
            }
            position += step;
        }
    }
}

/// <summary>Hears on the main thread that its voice has ended.</summary>
interface IVoiceOwner
{
    void OnVoiceEnded();
}
