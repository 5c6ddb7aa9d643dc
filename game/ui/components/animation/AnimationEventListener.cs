/// <summary>Passes the ends of panel animations on to the scripts. An animation raises the event that has its clip's name.</summary>
public sealed class AnimationEventListener : Component
{
    [Authored] public List<string> events = [];

    GameEventHandler[] callbacks = [];

    protected override void OnCreate()
    {
        callbacks = [.. events.Select(static name => new GameEventHandler(args => Pass(name, args)))];
        for (var i = 0; i < callbacks.Length; i++) GameEventManager.Instance.RegisterEvent(events[i], callbacks[i]);
    }

    protected override void OnDestroy()
    {
        for (var i = 0; i < callbacks.Length; i++) GameEventManager.Instance.UnregisterEvent(events[i], callbacks[i]);
    }

    static void Pass(string name, GameEventArgs? args)
    {
        if (args is GameEventDefine.PanelAnimationEvent ended) LuaService.Instance.FireEvent(name, ended.end);
    }
}
