using Engine.Sound;
using QmCore.Data;
using tbl;

/// <summary>An event that plays a sound. It ends with its scene unless that has come to its end by itself.</summary>
public abstract class FSoundEvent : FEvent
{
    [Authored] public bool StopWhileFinish { get; set; }

    /// <summary>Also when the scene was over already.</summary>
    [Authored] public bool StopWhileSequenceStop { get; set; }

    protected abstract void Silence();

    protected override void OnFinish()
    {
        if (StopWhileFinish) Silence();
    }

    protected override void OnStop()
    {
        if (StopWhileSequenceStop || !Sequence.IsFinished) Silence();
    }
}

/// <summary>Plays a sound by its number in the table <see cref="AudioEventBase"/>.</summary>
public sealed class FPlayAudioEvent : FSoundEvent
{
    SceneObject? emitter;

    [Authored(Required = true), RowOf(typeof(AudioEventBase))] public int AudioId { get; set; }

    /// <summary>It sounds on the owner; else for the whole game.</summary>
    [Authored] public bool hasOwner;

    protected override void OnTrigger(float time)
    {
        emitter = hasOwner ? Owner?.Object : null;
        if (AudioId == 0) VXDebug.LogError("[FPlayAudioEvent] _audioId cannot be empty");
        else if (hasOwner) AudioManager.Instance.PlayAudio(AudioId, emitter);
        else AudioManager.Instance.PlayAudio(AudioId);
    }

    protected override void Silence()
    {
        if (!hasOwner || emitter.Alive()) AudioManager.Instance.StopAudio(AudioId, emitter);
    }
}

/// <summary>Plays a sound by the name that the sound banks have for it.</summary>
public sealed class FPlayGlobalAudioEvent : FSoundEvent
{
    uint _playingID;

    [Authored(Required = true), RowOf(typeof(SoundEvent))] public string EventName { get; set; } = "";

    static SoundEngineAudioService Sounds => SoundEngineAudioService.Instance;

    protected override void OnInit()
    {
        if (EventName == "") VXDebug.LogError("event名字不能为空");
    }

    protected override void OnTrigger(float time) => _playingID = Sounds.Play(EventName);

    protected override void OnPause()
    {
        if (_playingID != 0 && !Sequence.IsFinished) Sounds.Pause(EventName);
    }

    protected override void OnResume()
    {
        if (_playingID != 0) Sounds.Resume(EventName);
    }

    protected override void Silence()
    {
        if (_playingID != 0) Sounds.Stop(EventName);
        _playingID = 0;
    }
}

/// <summary>Gives the sounds of a thing another one to begin with; it sounds even when the player skips this.</summary>
public sealed class FPlayGameObjectAudioEvent : FEvent
{
    public override bool ForceTriggerOnSkip => true;

    [Authored(Required = true), RowOf(typeof(AudioEventBase))] public int AudioId { get; set; }

    protected override void OnTrigger(float time)
    {
        if (Owner?.Get<AudioComponent>() is { } sounds) sounds.PlayAudio(AudioId, true);
        else VXDebug.LogError("Play GameObject Audio找不到QmAudioComponent " + (Owner is { } thing ? TransformUtil.GetPathUpwards(thing, null) : ""));
    }
}

/// <summary>Makes one source louder or softer.</summary>
public sealed class FVolumeAudioEvent : FTweenEvent
{
    [Authored] public float From { get; set; }
    [Authored] public float To { get; set; } = 1;

    protected override void ApplyProperty(float part) => Owner?.Get<AudioSource>()?.Volume = float.Lerp(From, To, part);
}

/// <summary>Makes everything louder or softer. When the scene is over, all is as loud as it was: how loud that is the player decides.</summary>
public sealed class FGlobalVolumeAudioEvent : FTweenEvent
{
    float before;

    [Authored] public float From { get; set; }
    [Authored] public float To { get; set; } = 1;

    protected override void OnTrigger(float time) => before = Mixer.Current.Master.Volume;
    protected override void ApplyProperty(float part) => Mixer.Current.Master.Volume = float.Lerp(From, To, part);

    protected override void OnStop() => Mixer.Current.Master.Volume = before;
}
