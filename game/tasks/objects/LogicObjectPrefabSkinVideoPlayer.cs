/// <summary>A look that shows a film: a tap starts it. Who holds it sees the other looks without it.</summary>
public sealed class LogicObjectPrefabSkinVideoPlayer : LogicObject, IShowsFilm
{
    [Authored] public VideoController? videoController;

    protected override void OnStart()
    {
        base.OnStart();
        videoController ??= Get<VideoController>();
        Tasks.EventManager.RegisterEventOfCommon(TaskEvents.SkinCancel, Show);
        Tasks.EventManager.RegisterEventOfCommon(TaskEvents.SkinConfirm, Show);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnStopAllVideoAndRelatedAudio, Stop);
    }

    /// <summary>
    /// The stop listener is always taken off, but the look listeners only while the program isn't
    /// quitting, so that TaskService isn't used for them then.
    /// </summary>
    protected override void OnDestroy()
    {
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.OnStopAllVideoAndRelatedAudio, Stop);
        if (TaskService.IsQuiting) return;
        Tasks.EventManager.UnregisterEventOfCommon(TaskEvents.SkinCancel, Show);
        Tasks.EventManager.UnregisterEventOfCommon(TaskEvents.SkinConfirm, Show);
    }

    /// <summary>
    /// Cancel and confirm both end here, whichever look was taken. The registrations last from
    /// OnStart to OnDestroy, not just while the object is active, because it is inactive when this
    /// has to bring it back.
    /// </summary>
    void Show(EventArgsCommon? args) => Object.ActiveSelf = true;

    public override void OnClick() => Play();

    public void Play()
    {
        if (IsChosen) OnLongPress();
        else if (Object.ActiveSelf) videoController?.Play();
    }

    /// <summary>
    /// Doesn't call the base, so no press events go to Lua. The object stays hidden until
    /// SkinCancel or SkinConfirm arrives.
    /// </summary>
    public override void OnLongPress()
    {
        Stop(null);
        Object.ActiveSelf = false;
    }

    void Stop(GameEventArgs? args) => videoController?.Stop();
}
