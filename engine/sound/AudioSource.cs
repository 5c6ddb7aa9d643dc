namespace Engine.Sound;

/// <summary>Plays one clip at a time.</summary>
public class AudioSource : Component, IVoiceOwner
{
    Voice? voice;
    float volume = 1, pitch = 1;
    bool loop;

    /// <summary>The clip has come to its end by itself.</summary>
    public event Action? Finished;

    [Authored] public AudioClip? Clip { get; set; }

    /// <summary>The name of the group whose volume holds for this source too.</summary>
    [Authored] public string Group { get; set; } = "Master";

    [Authored] public bool PlayOnEnable { get; set; }

    [Authored]
    public float Volume
    {
        get => volume;
        set
        {
            volume = Math.Max(value, 0);
            if (voice is not null) voice.Volume = volume;
        }
    }

    /// <summary>2 plays twice as fast and an octave higher.</summary>
    [Authored]
    public float Pitch
    {
        get => pitch;
        set
        {
            pitch = Math.Clamp(value, 0.01f, 10);
            if (voice is not null) voice.Pitch = pitch;
        }
    }

    [Authored]
    public bool Loop
    {
        get => loop;
        set
        {
            loop = value;
            if (voice is not null) voice.Loop = loop;
        }
    }

    /// <summary>Plays or waits for its delayed start; not while paused.</summary>
    public bool IsPlaying => voice is { IsFree: false, Paused: false };

    /// <summary>Where the clip stands, in seconds.</summary>
    public float Time
    {
        get => voice?.Time ?? 0;
        set
        {
            if (voice is not null) voice.Time = value;
        }
    }

    /// <summary>Plays the clip from its start, after a delay in seconds; what the source played before ends.</summary>
    public void Play(float delay = 0)
    {
        Stop();
        if (Clip is not { } clip || !IsRunning) return;
        voice = Mixer.Current.Take(this, clip, Mixer.Current.Group(Group), delay);
        if (voice is null) return;
        (voice.Volume, voice.Pitch, voice.Loop) = (volume, pitch, loop);
        voice.Go();
    }

    public void Stop()
    {
        voice?.Stop(notify: false);
        voice = null;
    }

    public void Pause()
    {
        if (voice is not null) voice.Paused = true;
    }

    public void Resume()
    {
        if (voice is not null) voice.Paused = false;
    }

    protected override void OnEnable()
    {
        if (PlayOnEnable) Play();
    }

    protected override void OnDisable() => Stop();

    void IVoiceOwner.OnVoiceEnded()
    {
        voice = null;
        Finished.Tell(this);
    }
}
