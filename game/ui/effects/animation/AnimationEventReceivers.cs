// What clips can call on the object that plays them. The names of the methods stand in the clips.

/// <summary>Tells the scripts.</summary>
public sealed class PanelAnimationEvent : Component
{
    void OnAnimationEvent(string text)
    {
        if (Get<Window>() is { } window) LuaService.Instance.FireEvent("OnPanelMessage", window.PanelId, window.Id, "OnAnimationEvent", text);
    }
}

/// <summary>Raises events of the game and plays sounds.</summary>
public sealed class AnimationEventDispatcher : Component
{
    void OnAnimationEventString(string name) => GameEventManager.Instance.RaiseEvent(name);
    void OnAnimationEventPlayAudio(int id) => AudioManager.Instance.PlayAudio(id);
    void OnAnimationEventPlayAudioLoop(int id) => AudioManager.Instance.ManualLoopPlayAudio(id);
    void OnAnimationEventStopAudio(int id) => AudioManager.Instance.StopAudio(id, null);
}

/// <summary>Raises events of the game, and nothing else that clips ask for.</summary>
public sealed class AnimationEventDispatcherEx : Component
{
    void OnAnimationEventString(string name) => GameEventManager.Instance.RaiseEvent(name);
}
