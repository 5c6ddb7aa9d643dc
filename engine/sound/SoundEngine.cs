namespace Engine.Sound;

/// <summary>Plays events by name: what sounds, and how, stands in the sound banks.</summary>
/// <remarks>
/// A parameter runs from 0 to 100, for all sounds, for those of one object or for one playing id. The parameter that is named
/// like a bus is the volume of that bus.
/// </remarks>
public sealed class SoundEngine
{
    const float FullParameter = 100;
    const string Music = "Music";   // the bus that makes room for others
    const float MakesRoom = 0.15f, ComesBack = 1.5f;   // seconds
    const float LongestStep = 0.1f;   // seconds: a place that loads in one long frame would cut tunes off in place of fading them

    readonly Dictionary<string, SoundEvent> events = [];
    readonly Dictionary<SoundBank, int> banks = [];
    readonly HashSet<string> unknown = [];
    readonly List<PlayingEvent> playing = [];
    readonly Stack<PlayingEvent> spare = [];
    readonly List<Parameter> parameters = [];
    double renderedAt = Time.RealNow;
    Glide music = new(1);
    float musicLeft = 1;
    uint lastId;

    public SoundEngine() => World.Current.Each(FrameMoment.End, Render);

    public static SoundEngine Current => PerWorld<SoundEngine>.Current;

    /// <summary>Makes the bank's events known; each load asks for an unload.</summary>
    public void Load(SoundBank bank)
    {
        banks[bank] = banks.GetValueOrDefault(bank) + 1;
        foreach (var one in bank.Events)
            if (one.Clips.Count > 0) events[one.Name] = one;
    }

    /// <summary>Forgets the bank's events and ends their sounds, once nobody needs the bank any more.</summary>
    public void Unload(SoundBank bank)
    {
        if (!banks.TryGetValue(bank, out var users)) return;
        banks[bank] = users - 1;
        if (users > 1) return;
        banks.Remove(bank);
        foreach (var one in bank.Events)
        {
            if (events.GetValueOrDefault(one.Name) == one) events.Remove(one.Name);
            foreach (var sound in playing)
                if (sound.Event == one) sound.Stop(0);
        }
    }

    /// <summary>Hears of every event that is asked for: its name, whether a bank has it, and the playing id that the asker gets.</summary>
    public event Action<string, bool, uint>? Asked;

    /// <summary>The names of all events that can be played.</summary>
    public IEnumerable<string> Known => events.Keys;

    /// <summary>Those that sound just now.</summary>
    public IEnumerable<SoundEvent> Sounding => playing.Where(static sound => !sound.IsLeaving).Select(static sound => sound.Event);

    public bool Knows(string name) => events.ContainsKey(name);

    /// <summary>Seconds that the event's longest clip takes; 0 for an unknown event.</summary>
    public float Length(string name) => events.TryGetValue(name, out var known) ? known.Clips.Max(static clip => clip.Length) : 0;

    /// <summary>Plays the event. Loops end with the object; everything else rings out.</summary>
    /// <param name="ended">Called once the sound is over, stopped or not.</param>
    /// <returns>The playing id; 0 when nothing sounds.</returns>
    public uint Post(string name, SceneObject on, Action? ended = null)
    {
        var isKnown = events.TryGetValue(name, out var what);
        var id = isKnown ? Begin(what!, on, ended) : 0;
        Asked?.Invoke(name, isKnown, id);
        if (!isKnown && unknown.Add(name)) Log.Warning($"No loaded sound bank has the event \"{name}\".");
        return id;
    }

    uint Begin(SoundEvent what, SceneObject on, Action? ended)
    {
        if (Time.RealNow < what.SilentUntil) return 0;
        if (Mixer.Current.Suspended && !what.Loop) return 0;   // it would burst out with all others on waking
        var silentIn = 0f;
        if (what.Alone && ClearBus(what, out silentIn) is { } goesOn) return goesOn.Id;
        MakeRoom(what);
        what.SilentUntil = Time.RealNow + what.Cooldown;

        var sound = spare.Count > 0 ? spare.Pop() : new PlayingEvent();
        sound.Start(++lastId, what, on, ended, silentIn);   // two tunes at once are noise
        sound.Advance(0, BusVolume(sound));
        sound.Go();
        playing.Add(sound);
        return sound.Id;
    }

    /// <summary>Ends the event on the object, or on all; a playing id picks one sound.</summary>
    public void Stop(string name, SceneObject? on = null, uint id = 0, float fade = 0) => Each(name, on, id, fade, static (sound, fade) => sound.Stop(fade));

    public void Pause(string name, SceneObject? on = null, uint id = 0, float fade = 0) => Each(name, on, id, fade, static (sound, fade) => sound.Pause(fade));

    public void Resume(string name, SceneObject? on = null, uint id = 0, float fade = 0) => Each(name, on, id, fade, static (sound, fade) => sound.Resume(fade));

    public void Seek(string name, SceneObject? on, float seconds) => Each(name, on, 0, seconds, static (sound, seconds) => sound.Seek(seconds));

    /// <param name="part">0 is the clip's start, 1 its end.</param>
    public void SeekPart(string name, SceneObject? on, float part) => Each(name, on, 0, part, static (sound, part) => sound.SeekPart(part));

    /// <summary>Sets a parameter, 0 to 100, over some seconds: of one object, of one playing id, else of all.</summary>
    public void SetParameter(string name, float value, SceneObject? on = null, uint id = 0, float seconds = 0)
    {
        if (Find(name, on, id) is not { } parameter) parameters.Add(parameter = new Parameter(name, on, id));
        parameter.Value.To(Math.Clamp(value, 0, FullParameter), seconds);
    }

    /// <summary>100 until it is set.</summary>
    public float GetParameter(string name, SceneObject? on = null, uint id = 0) => Find(name, on, id)?.Value.Value ?? FullParameter;

    /// <summary>Silence; everything goes on from here when the engine wakes.</summary>
    public void Suspend() => Mixer.Current.Suspended = true;

    public void Wake() => Mixer.Current.Suspended = false;

    /// <summary>Ends all sounds and forgets all banks and parameters.</summary>
    public void Clear()
    {
        foreach (var sound in playing) sound.Stop(0);
        events.Clear();
        banks.Clear();
        parameters.Clear();
    }

    /// <summary>Brings volumes up to date and tells who waits for an end. Runs with every frame; call it to have the effect sooner.</summary>
    public void Render()
    {
        var passed = Math.Min((float)(Time.RealNow - renderedAt), LongestStep);
        renderedAt = Time.RealNow;
        foreach (var parameter in parameters) parameter.Value.Advance(passed);
        MakeRoomInMusic(passed);

        for (var i = playing.Count - 1; i >= 0; i--)
        {
            var sound = playing[i];
            if (sound.Event.Loop && !sound.IsLeaving && !sound.On.Alive()) sound.Stop(0);
            sound.Advance(passed, BusVolume(sound));
            if (!sound.IsOver) continue;
            playing.RemoveAt(i);
            spare.Push(sound);
            Forget(sound.Id);
            var (notice, on) = sound.Leave();
            notice.Tell(on);
        }
    }

    void MakeRoomInMusic(float passed)
    {
        var left = 1f;
        foreach (var sound in playing)
            if (sound.Event.Music < left && !sound.IsLeaving && !sound.IsRingingOut && BusVolume(sound) > 0) left = sound.Event.Music;
        if (left != musicLeft) music.To(left, left < musicLeft ? MakesRoom : ComesBack);
        musicLeft = left;
        music.Advance(passed);
    }

    void Each(string name, SceneObject? on, uint id, float argument, Action<PlayingEvent, float> act)
    {
        foreach (var sound in playing)
            if (sound.Event.Name == name && (on is null || sound.On == on) && (id == 0 || sound.Id == id)) act(sound, argument);
    }

    /// <summary>Ends all else on the event's bus; the answer is the event itself if it already plays there.</summary>
    /// <param name="silentIn">Seconds until the others have faded.</param>
    PlayingEvent? ClearBus(SoundEvent what, out float silentIn)
    {
        PlayingEvent? same = null;
        silentIn = 0;
        foreach (var sound in playing)
        {
            if (sound.Event.Bus != what.Bus) continue;
            if (!sound.IsLeaving)
            {
                if (sound.Event == what)
                {
                    same = sound;
                    continue;
                }
                sound.Stop(what.Fade);
            }
            silentIn = Math.Max(silentIn, sound.SilentIn);
        }
        return same;
    }

    void MakeRoom(SoundEvent what)
    {
        PlayingEvent? oldest = null;
        var count = 0;
        foreach (var sound in playing)
        {
            if (sound.Event != what || sound.IsLeaving) continue;
            oldest ??= sound;
            count++;
        }
        if (count >= what.Voices) oldest?.Stop(0);
    }

    /// <summary>Half the parameter sounds half as loud, which takes a quarter of the amplitude.</summary>
    float BusVolume(PlayingEvent sound)
    {
        var volume = 1f;
        foreach (var parameter in parameters)
        {
            if (parameter.Name != sound.Event.Bus) continue;
            if (parameter.On is not null && parameter.On != sound.On) continue;
            if (parameter.Id != 0 && parameter.Id != sound.Id) continue;
            volume *= parameter.Value.Value / FullParameter;
        }
        return sound.Event.Bus == Music ? volume * volume * music.Value : volume * volume;
    }

    Parameter? Find(string name, SceneObject? on, uint id)
    {
        foreach (var parameter in parameters)
            if (parameter.Name == name && parameter.On == on && parameter.Id == id) return parameter;
        return null;
    }

    /// <summary>A parameter leaves with the sound or the object that it belongs to.</summary>
    void Forget(uint id)
    {
        for (var i = parameters.Count - 1; i >= 0; i--)
            if (parameters[i].Id == id || parameters[i].On is { IsDestroyed: true }) parameters.RemoveAt(i);
    }

    sealed class Parameter(string name, SceneObject? on, uint id)
    {
        public readonly string Name = name;
        public readonly SceneObject? On = on;
        public readonly uint Id = id;
        public Glide Value = new(FullParameter);
    }
}
