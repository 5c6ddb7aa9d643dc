namespace Engine.Sound;

/// <summary>Mixes all sounds of a world. Without speakers it goes on with the frames and nobody hears it.</summary>
public sealed class Mixer
{
    public const int Rate = 48000;

    /// <summary>Frames of a block, the grain in which volumes change: about 5 ms.</summary>
    internal const int Block = 256;

    const int MostVoices = 40, FadingVoices = 24;

    readonly Voice[] voices = new Voice[MostVoices + FadingVoices];
    readonly Dictionary<string, AudioGroup> groups = [];
    readonly Limiter limiter = new();
    readonly float[] heard = new float[Block * 2];
    long started;
    double owed;
    float opened = 1;

    public Mixer()
    {
        for (var i = 0; i < voices.Length; i++) voices[i] = new Voice();
        Master = groups["Master"] = new AudioGroup("Master", null);
        World.Current.Each(FrameMoment.End, Step);
        Speakers.Play(this);
    }

    public static Mixer Current => PerWorld<Mixer>.Current;

    public AudioGroup Master { get; }

    /// <summary>All sounds stand still in silence.</summary>
    public bool Suspended { get; set; }

    /// <summary>How many voices sound or wait to.</summary>
    public int VoiceCount
    {
        get
        {
            var count = 0;
            foreach (var voice in voices)
                if (!voice.IsFree && !voice.Stopping) count++;
            return count;
        }
    }

    /// <summary>The group of that name; made when first asked for.</summary>
    public AudioGroup Group(string name) =>
        groups.TryGetValue(name, out var group) ? group : groups[name] = new AudioGroup(name, Master);

    /// <summary>Sets a volume in decibels by its parameter: "EffectVolume" is the volume of the group "Effect".</summary>
    public bool SetParameter(string name, float decibels)
    {
        if (GroupOf(name) is not { } group) return false;
        group.Decibels = decibels;
        return true;
    }

    public bool TryGetParameter(string name, out float decibels)
    {
        var group = GroupOf(name);
        decibels = group?.Decibels ?? 0;
        return group is not null;
    }

    /// <summary>Hears all that speakers would play, block by block and at the pace of the frames, on a machine where none are open.</summary>
    public event SoundHandler? Heard;

    /// <summary>Fills the block with what comes out of the speakers next: <see cref="Mix"/>, and never too loud.</summary>
    internal void Play(Span<float> block)
    {
        Mix(block);
        limiter.Pass(block);
    }

    /// <summary>Fills the block with what comes next, left and right in turn.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        for (; output.Length > 0; output = output[Math.Min(output.Length, Block * 2)..])
            MixBlock(output[..Math.Min(output.Length, Block * 2)]);
    }

    /// <summary>A voice for the clip, which the caller sets up and lets go; none when far too many start at once.</summary>
    internal Voice? Take(IVoiceOwner? owner, AudioClip clip, AudioGroup group, float delay = 0)
    {
        clip.Prepare();
        if (VoiceCount >= MostVoices) LeastMissed().Stop(notify: true);
        foreach (var voice in voices)
        {
            if (!voice.IsFree || voice.Owner is not null) continue;
            voice.Start(++started, owner, clip, group, delay);
            return voice;
        }
        return null;
    }

    AudioGroup? GroupOf(string parameter) =>
        parameter.Length > "Volume".Length && parameter.EndsWith("Volume") ? Group(parameter[..^"Volume".Length]) : null;

    /// <summary>The oldest sound that ends by itself; a loop only when there is nothing else.</summary>
    Voice LeastMissed()
    {
        Voice? least = null;
        foreach (var voice in voices)
        {
            if (voice.IsFree || voice.Stopping) continue;
            if (least is null || (voice.Loop, voice.Serial).CompareTo((least.Loop, least.Serial)) < 0) least = voice;
        }
        return least!;
    }

    void MixBlock(Span<float> block)
    {
        var target = Suspended ? 0 : 1;
        if (target == 0 && opened == 0) return;
        foreach (var voice in voices)
            if (!voice.IsFree) voice.MixInto(block);

        var slope = (target - opened) / (block.Length / 2);
        for (var i = 0; i < block.Length; i++) block[i] *= opened + slope * (i / 2);
        opened = target;
    }

    void Step()
    {
        if (!Speakers.AreOpen) PassTime();
        foreach (var voice in voices)
            if (voice.IsFree) voice.TakeOwner()?.OnVoiceEnded();
    }

    void PassTime()
    {
        owed += Time.RealDelta * (double)Rate;
        if (Heard is { } listener)
        {
            for (; owed >= Block; owed -= Block)
            {
                Play(heard);
                listener(heard);
            }
            return;
        }
        var frames = (int)owed;
        owed -= frames;
        if (Suspended) return;
        foreach (var voice in voices)
            if (!voice.IsFree) voice.Pass(frames);
    }
}

/// <param name="block">Left and right in turn.</param>
public delegate void SoundHandler(ReadOnlySpan<float> block);
