/// <summary>What an event carries. Handlers share the object, and some raisers use one again: copy what is to be kept.</summary>
public class GameEventArgs;

public delegate void GameEventHandler(GameEventArgs? args);

/// <summary>Tells the fallback of an event that nobody handled what was raised.</summary>
public sealed class HandlerUnHandleArg : GameEventArgs
{
    public string Event = "";
    public GameEventArgs? arg;
}

/// <summary>The game's event bus: whoever registered a name is called at once when that name is raised.</summary>
/// <remarks>
/// Three registries that never meet: single calls, which nearly all use; lists; and fallbacks for names without a handler.
/// Nothing is caught: a handler's exception reaches the raiser.
/// </remarks>
public sealed class GameEventManager : TSingleton<GameEventManager>
{
    readonly Dictionary<string, List<GameEventHandler>> handlers = [];
    readonly Dictionary<string, List<GameEventHandler>> listHandlers = [];
    readonly Dictionary<string, GameEventHandler> unHandleHandlers = [];
    readonly List<GameEventHandler> calling = [];   // for all raises under way, one within the other: the handlers that the name had at the beginning

    public void RegisterEvent(string Event, GameEventHandler? handler)
    {
        if (handler is null) return;
        if (!handlers.TryGetValue(Event, out var list)) handlers[Event] = list = [];
        list.Add(handler);
    }

    /// <summary>Takes back the last registration of the same method on the same object.</summary>
    public void UnregisterEvent(string Event, GameEventHandler? handler)
    {
        if (handler is not null && handlers.TryGetValue(Event, out var list) && list.LastIndexOf(handler) is >= 0 and var last) list.RemoveAt(last);
    }

    /// <summary>Registers the handler or takes it back, so that a component can list all that it hears once for both.</summary>
    public void Listen(bool isOn, string Event, GameEventHandler handler)
    {
        if (isOn) RegisterEvent(Event, handler);
        else UnregisterEvent(Event, handler);
    }

    /// <summary>Calls the handlers that the name has now, in order; changes they make count from the next raise on.</summary>
    /// <param name="unHandleEvent">The fallback name to call when the event has no handler; empty for none.</param>
    public void RaiseEvent(string Event, GameEventArgs? arg = null, string unHandleEvent = "")
    {
        if (handlers.TryGetValue(Event, out var list) && list.Count > 0) Call(list, arg);
        else if (unHandleEvent != "" && unHandleHandlers.TryGetValue(unHandleEvent, out var fallback))
            fallback(new HandlerUnHandleArg { Event = Event, arg = arg });
    }

    void Call(List<GameEventHandler> list, GameEventArgs? arg)
    {
        var (first, count) = (calling.Count, list.Count);
        calling.AddRange(list);
        try
        {
            for (var i = 0; i < count; i++) calling[first + i](arg);
        }
        finally
        {
            calling.RemoveRange(first, count);
        }
    }

    public void RegisterUnHandleEvent(string Event, GameEventHandler? handler) => Add(unHandleHandlers, Event, handler);

    public void UnregisterUnHandleEvent(string Event, GameEventHandler? handler) => Remove(unHandleHandlers, Event, handler);

    public void RegisterEventList(string Event, GameEventHandler? handler)
    {
        if (handler is null) return;
        if (!listHandlers.TryGetValue(Event, out var list)) listHandlers[Event] = list = [];
        list.Add(handler);
    }

    public void UnregisterEventList(string Event, GameEventHandler? handler)
    {
        if (handler is null || !listHandlers.TryGetValue(Event, out var list)) return;
        list.Remove(handler);
        if (list.Count == 0) listHandlers.Remove(Event);
    }

    /// <summary>Calls the list as it stands at each step: one added meanwhile waits, one removed shifts those behind it.</summary>
    public void RaiseEventList(string Event, GameEventArgs? arg = null)
    {
        if (!listHandlers.TryGetValue(Event, out var list)) return;
        var count = list.Count;
        for (var i = 0; i < count && i < list.Count; i++) list[i](arg);
    }

    /// <summary>Forgets the single-call handlers; lists and fallbacks stay.</summary>
    public void Dispose() => handlers.Clear();

    static void Add(Dictionary<string, GameEventHandler> registry, string name, GameEventHandler? handler)
    {
        if (handler is not null) registry[name] = registry.GetValueOrDefault(name) + handler;
    }

    static void Remove(Dictionary<string, GameEventHandler> registry, string name, GameEventHandler? handler)
    {
        if (handler is null || !registry.TryGetValue(name, out var registered)) return;
        if (registered - handler is { } rest) registry[name] = rest;
        else registry.Remove(name);
    }
}
