using Engine.Motion;
using Engine.Sound;
using tbl;

/// <summary>The sounds of an object of the garden: one that stays while the object is seen, one when it is tapped.</summary>
public sealed class AudioComponent : Component
{
    /// <summary>Events of a skeleton's animation that begin so tap the object.</summary>
    const string SkeletonAudioEventPref = "PostAudioEvent_";

    bool mIsAudioLoaded;
    string _stayEvent = "";

    /// <summary>An event that is stopped when the object goes.</summary>
    [Authored] public string stopWhenDestroy = "";

    public string clickEvent = "";

    /// <summary>The event that plays for as long as the object is active, once the garden's sounds are there.</summary>
    [Authored]
    public string stayEvent
    {
        get => _stayEvent;
        set
        {
            Stop(_stayEvent);
            _stayEvent = value;
            Stay();
        }
    }

    /// <summary>Takes the object's sound from the table: background music begins at once, a tap waits for its tap.</summary>
    public void Init(TableGardenAudio? audioCfg)
    {
        const int music = 1, tap = 2;
        if (audioCfg is null || string.IsNullOrEmpty(audioCfg.dummy)) return;
        var row = AudioEventBaseUtility.Instance.Get(audioCfg.audioId);
        if (audioCfg.type == tap) clickEvent = row?.event_name ?? "";
        if (audioCfg.type != music || row?.res_type != "1") return;
        AudioManager.Instance.PlayAudio(audioCfg.audioId);
        AudioManager.Instance.BGM_AduioSource.Volume = 1;   // the tutorial has turned it down
    }

    public void PostAudioEvent(int audioID) => AudioManager.Instance.PlayAudio(audioID, Object);

    /// <param name="forcePlay">Does not wait for the garden's sounds.</param>
    public void PlayAudio(int audioId, bool forcePlay)
    {
        if (AudioEventBaseUtility.Instance.Get(audioId)?.event_name is not { Length: > 0 } name) return;
        mIsAudioLoaded |= forcePlay;
        stayEvent = name;
    }

    public void OnClick()
    {
        if (mIsAudioLoaded && IsRunning) Play(clickEvent);
    }

    public void Play(string eventName)
    {
        if (eventName != "") SoundEngineAudioService.Instance.Play(Object, eventName);
    }

    public void Stop(string eventName)
    {
        if (eventName != "") SoundEngine.Current.Stop(eventName, Object);
    }

    public void Pause(string eventName)
    {
        if (eventName != "") SoundEngine.Current.Pause(eventName, Object);
    }

    void Stay()
    {
        if (mIsAudioLoaded && IsRunning) Play(_stayEvent);
    }

    void OnGardenLoaded(GameEventArgs? args)
    {
        if (mIsAudioLoaded) return;
        mIsAudioLoaded = true;
        Stay();
    }

    void OnSkeletonSaid(SkeletonPlay play, TimedEvent said)
    {
        if (said.Name.Contains(SkeletonAudioEventPref)) OnClick();
    }

    protected override void OnCreate()
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.AUDIO_GARDEN_LOADED, OnGardenLoaded);
        if (Get<Skeleton>() is { } skeleton) skeleton.Said += OnSkeletonSaid;
    }

    protected override void OnEnable() => Stay();

    protected override void OnDisable() => Stop(_stayEvent);

    protected override void OnDestroy()
    {
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.AUDIO_GARDEN_LOADED, OnGardenLoaded);
        Stop(stopWhenDestroy);
    }
}
