// What clips can call on the object that plays them. The names of the methods stand in the clips.

/// <summary>Tells the scripts.</summary>
public sealed class PanelAnimationEvent : Component
{
    public void OnAnimationEvent(string text)
    {
        if (Get<Window>() is { } window) LuaService.Instance.FireEvent("OnPanelMessage", window.PanelId, window.Id, "OnAnimationEvent", text);
    }
}

/// <summary>Raises events of the game and plays sounds.</summary>
public sealed class AnimationEventDispatcher : Component
{
    public void OnAnimationEventString(string name) => GameEventManager.Instance.RaiseEvent(name);
    public void OnAnimationEventPlayAudio(int id) => AudioManager.Instance.PlayAudio(id);
    public void OnAnimationEventPlayAudioLoop(int id) => AudioManager.Instance.ManualLoopPlayAudio(id);
    public void OnAnimationEventStopAudio(int id) => AudioManager.Instance.StopAudio(id, null);
}

/// <summary>Raises events of the game, and nothing else that clips ask for.</summary>
public sealed class AnimationEventDispatcherEx : Component
{
    public void OnAnimationEventString(string name) => GameEventManager.Instance.RaiseEvent(name);
}
