using System.Collections;
using Engine.Motion;
using Engine.Sound;
using QmCore.Data;
using tbl;

/// <summary>Plays sounds by their id in the audio table: as events of the sound engine, or as clips on the game's own sources.</summary>
public sealed class AudioManager : Singleton<AudioManager>
{
    /// <summary>The categories of clips; the table writes each as a digit, one higher.</summary>
    public enum SoundType { BGM, Inside, Effect, UI, Plot, Spare }

    public enum VolumeType { Master, BGM, Inside, Effect, UI, Polt, Spare }

    [RowOf(typeof(AudioEventBase))] const int CrowdedAudio = 40117, GMAudio = 20004, AmbienceAudio = 30001;
    const int MostInFrame = 5;   // pieces fall by the dozen
    const float Dawn = 5, Dusk = 19.4f;   // the hours of clips/Voices.xml

    readonly List<AudioSource>[] sources = [.. Enum.GetValues<SoundType>().Select(static _ => new List<AudioSource>())];
    readonly Dictionary<string, AudioClip> mSound_Dic = [];
    readonly Dictionary<int, int> playingAudionDic = [];
    int crowdedInFrame;
    float _time;

    public bool NotPlayGMAudion { get; set; }

    /// <summary>Clips asked for again while they play wait for their turn instead of sounding together.</summary>
    [Authored] public bool allowed_simultaneous;

    /// <summary>The one source of background music.</summary>
    public AudioSource BGM_AduioSource { get; private set; } = null!;

    protected override void OnInit()
    {
        BGM_AduioSource = AddSource(SoundType.BGM);
        BGM_AduioSource.Loop = true;
    }

    /// <summary>Plays the sound for the whole game.</summary>
    /// <returns>The playing id; 0 when nothing sounds.</returns>
    public uint PlayAudio(int id)
    {
        if (id == CrowdedAudio && crowdedInFrame++ >= MostInFrame) return 0;
        if (id == 0 || (id == GMAudio && NotPlayGMAudion)) return 0;
        if (id == AmbienceAudio && DayClock.Now is <= Dawn or >= Dusk) return SoundEngineAudioService.Instance.Play("Night");
        return Row(id)?.event_name is { Length: > 0 } name ? SoundEngineAudioService.Instance.Play(name) : 0;
    }

    /// <summary>Plays the sound on an object, with which it ends.</summary>
    public uint PlayAudio(int id, SceneObject? obj)
    {
        if (id == 0 || !obj.Alive()) return 0;
        return EventName(id) is { Length: > 0 } name ? SoundEngineAudioService.Instance.Play(obj, name) : 0;
    }

    /// <param name="obj">None stops what plays for the whole game.</param>
    public void StopAudio(int id, SceneObject? obj)
    {
        if (id != 0 && EventName(id) is { Length: > 0 } name) SoundEngine.Current.Stop(name, obj ?? SoundEngineAudioService.Instance.Object);
    }

    static AudioEventBase? Row(int id) => AudioEventBaseUtility.Instance.Get(id);

    static string? EventName(int id)
    {
        if (Row(id) is { } row) return row.event_name;
        VXDebug.LogErrorFormat("[QmAudioManager] can not find audio {0}", id);
        return null;
    }

    protected override void OnUpdate()
    {
        crowdedInFrame = 0;
        if (!LevelManager.IsCreated || !LevelManager.Instance.IsInGarden()) return;
        _time -= Time.Delta;
        if (_time > 0) return;
        _time = Random.Shared.Next(30, 100);
        PlayAudio(AmbienceAudio);
    }

    /// <summary>Plays the clip of the id, over and over.</summary>
    /// <returns>1 when it plays, 0 when there is none.</returns>
    public int ManualLoopPlayAudio(int id) => PlayClip(id, loop: true);

    /// <summary>Plays the clip of the id once.</summary>
    public int AudioSourcePlay(int id) => PlayClip(id, loop: false);

    int PlayClip(int id, bool loop)
    {
        if (Row(id) is not { } row) return 0;
        VXDebug.Log($"AudioManager AudioSourcePlay：{id}路径：{row.res_path}");
        if (getAudioClipByUrl(row.res_path) is not { } clip || getAudioSourceByType(row.res_type) is not { } source) return 0;
        if (source == BGM_AduioSource && source.IsPlaying && source.Clip == clip && source.Volume == 1) return 1;

        if (loop || source != BGM_AduioSource) source.Loop = loop;   // a source that looped before must end this time
        (source.Clip, source.Volume) = (clip, 1);
        source.Play(0.001f);
        if (allowed_simultaneous && !source.Loop) StartRoutine(Finish(id, clip.Length));
        return 1;
    }

    /// <summary>Plays the clip once; with <see cref="allowed_simultaneous"/> after those of the same id that were asked for before.</summary>
    public int Engine_Audio_Play(int id)
    {
        if (!allowed_simultaneous) return AudioSourcePlay(id);
        playingAudionDic[id] = playingAudionDic.GetValueOrDefault(id) + 1;
        return playingAudionDic[id] > 1 ? 1 : AudioSourcePlay(id);
    }

    IEnumerator Finish(int id, float seconds)
    {
        yield return Wait.Seconds(seconds);
        PlayFinish(id);
    }

    public void PlayFinish(int id)
    {
        if (playingAudionDic.TryGetValue(id, out var waiting) && (playingAudionDic[id] = waiting - 1) > 0) AudioSourcePlay(id);
    }

    public void StopAudioByTypeEnmu(SoundType type)
    {
        foreach (var source in sources[(int)type]) source.Stop();
    }

    /// <param name="type">The digit of the audio table.</param>
    public void StopAudioByType(string type)
    {
        if (TypeOf(type) is { } known) StopAudioByTypeEnmu(known);
    }

    static SoundType? TypeOf(string code) => code is [>= '1' and <= '6'] ? (SoundType)(code[0] - '1') : null;

    /// <summary>A source of the category that is free; a new one when all play.</summary>
    public AudioSource? getAudioSourceByType(string type)
    {
        if (TypeOf(type) is not { } known) return null;
        if (known == SoundType.BGM) return BGM_AduioSource;
        return sources[(int)known].Find(static source => !source.IsPlaying) ?? AddSource(known);
    }

    /// <summary>The source that plays the clip of the id.</summary>
    public AudioSource? getAudioSourceById(int id)
    {
        if (Row(id) is not { } row || TypeOf(row.res_type) is not { } type) return null;
        if (type == SoundType.BGM) return BGM_AduioSource;
        return getAudioClipByUrl(row.res_path) is { } clip ? sources[(int)type].Find(source => source.IsPlaying && source.Clip == clip) : null;
    }

    AudioSource AddSource(SoundType type)
    {
        var pool = sources[(int)type];
        var source = new SceneObject($"{type}{pool.Count}", Transform).Add<AudioSource>();
        source.Group = ((VolumeType)(type + 1)).ToString();
        pool.Add(source);
        return source;
    }

    public AudioClip? getAudioClipByUrl(string url) => mSound_Dic.TryGetValue(url, out var known) ? known : LoadSound(url);

    public AudioClip? LoadSound(string path)
    {
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Sound) is null) ResourceService.Instance.Initialize();
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Sound)!.Load<AudioClip>(path, logError: false) is { } clip) return mSound_Dic[path] = clip;
        VXDebug.LogErrorFormat("[AudionManager][LoadSound]资源不存在:{0},请确认！", path);
        return null;
    }

    /// <param name="volume">From 0 to 100 decibels above silence.</param>
    public void SetVolume(VolumeType type, float volume) => Mixer.Current.SetParameter(type + "Volume", Math.Clamp(volume, 0, 100) + AudioGroup.Silence);

    public float GetVolume(VolumeType type) => Mixer.Current.TryGetParameter(type + "Volume", out var decibels) ? decibels - AudioGroup.Silence : 0;
}
