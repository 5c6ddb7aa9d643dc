namespace Engine.Sound;

/// <summary>One posted event while it sounds.</summary>
sealed class PlayingEvent : IVoiceOwner
{
    const float Hall = 1.5f;   // seconds, at most

    Voice? voice;
    Glide fade;
    float volume, wait;
    bool stopping, pausing;
    Action? ended;

    public uint Id { get; private set; }
    public SoundEvent Event { get; private set; } = null!;
    public SceneObject On { get; private set; } = null!;
    public bool IsOver => voice is null;
    public bool IsLeaving => stopping || IsOver;

    /// <summary>The notes are over, and only the hall still sounds.</summary>
    public bool IsRingingOut => voice is { Loop: false } && voice.Clip.Length - voice.Time < Math.Min(Hall, voice.Clip.Length / 3);

    /// <summary>Seconds until a sound that was stopped has faded.</summary>
    public float SilentIn => stopping && !IsOver ? fade.Left : 0;

    /// <param name="delay">Seconds of silence before it comes in.</param>
    public void Start(uint id, SoundEvent what, SceneObject on, Action? whenEnded, float delay)
    {
        Id = id;
        Event = what;
        On = on;
        ended = whenEnded;
        wait = delay;
        stopping = pausing = false;
        fade = new Glide(what.Fade > 0 ? 0 : 1);
        fade.To(1, what.Fade);
        volume = what.Volume * (1 - what.VolumeSpread * Random.Shared.NextSingle());
        voice = Mixer.Current.Take(this, what.NextClip(), Mixer.Current.Master);
        if (voice is null) return;
        voice.Loop = what.Loop;
        if (what.LeftAt.TryGetValue(voice.Clip, out var place)) voice.Time = place;
        voice.Pitch = MathF.Pow(2, (what.NextPitch() + what.PitchSpread * (2 * Random.Shared.NextSingle() - 1)) / 12);
    }

    public void Go() => voice?.Go();

    public void Stop(float seconds)
    {
        if (!stopping && Event.Resumes && voice is not null) Event.LeftAt[voice.Clip] = voice.Time;
        stopping = true;
        seconds = Math.Max(seconds, Event.Fade);
        if (voice is { Paused: true } || seconds <= 0) voice?.Stop(notify: true);   // at once: the mixer may come before the frame's end
        else fade.To(0, seconds);
    }

    public void Pause(float seconds)
    {
        pausing = true;
        fade.To(0, seconds);
    }

    public void Resume(float seconds)
    {
        if (!pausing) return;
        pausing = false;
        fade.To(1, seconds);
    }

    public void Seek(float seconds)
    {
        if (voice is not null) voice.Time = seconds;
    }

    public void SeekPart(float part)
    {
        if (voice is not null) voice.Time = part * voice.Clip.Length;
    }

    /// <summary>Brings the voice to the volume of this moment.</summary>
    public void Advance(float seconds, float busVolume)
    {
        if (voice is null) return;
        var waited = Math.Min(wait, seconds);
        wait -= waited;
        fade.Advance(seconds - waited);
        voice.Volume = volume * fade.Value * busVolume;
        var isSilent = fade.Value <= 0;
        voice.Paused = wait > 0 || (pausing && isSilent);
        if (stopping && isSilent) voice.Stop(notify: true);
    }

    /// <summary>Lets go of the object that it came from, which may be in a place that goes.</summary>
    /// <returns>Whom to tell that it is over, and that object.</returns>
    public (Action? Notice, SceneObject On) Leave()
    {
        var left = (ended, On);
        (ended, On) = (null, null!);
        return left;
    }

    void IVoiceOwner.OnVoiceEnded() => voice = null;
}
