/// <summary>Tells the objects in the garden what their tasks do: all of them, those of one task, or one object.</summary>
/// <remarks>Callbacks run at once, in the order in which they came. Who comes or goes meanwhile counts from the next raise on.</remarks>
public sealed class EventManager
{
    const int All = 0;

    readonly Dictionary<(string Name, int Id), Action<EventArgsCommon?>> callbacksOfCommon = [];
    readonly Dictionary<(string Name, int Id), Action<EventArgsTask?>> callbacksOfTask = [];
    readonly Dictionary<(string Name, int Id), Action<EventArgsPrefab?>> callbacksOfPrefab = [];

    public void RegisterEventOfCommon(string eventName, Action<EventArgsCommon?>? callback) => Register(callbacksOfCommon, eventName, All, callback);
    public void UnregisterEventOfCommon(string eventName, Action<EventArgsCommon?>? callback) => Unregister(callbacksOfCommon, eventName, All, callback);
    public void RaiseEventOfCommon(string eventName, EventArgsCommon? args = null) => callbacksOfCommon.GetValueOrDefault((eventName, All))?.Invoke(args);

    public void RegisterEventOfTask(string eventName, int taskId, Action<EventArgsTask?>? callback) => Register(callbacksOfTask, eventName, taskId, callback);
    public void UnregisterEventOfTask(string eventName, int taskId, Action<EventArgsTask?>? callback) => Unregister(callbacksOfTask, eventName, taskId, callback);
    public void RaiseEventOfTask(string eventName, int taskId, EventArgsTask? args = null) => callbacksOfTask.GetValueOrDefault((eventName, taskId))?.Invoke(args);

    /// <param name="prefabId">A row of <see cref="tbl.TableTaskPrefab"/>.</param>
    public void RegisterEventOfPrefab(string eventName, int prefabId, Action<EventArgsPrefab?>? callback) => Register(callbacksOfPrefab, eventName, prefabId, callback);
    public void UnregisterEventOfPrefab(string eventName, int prefabId, Action<EventArgsPrefab?>? callback) => Unregister(callbacksOfPrefab, eventName, prefabId, callback);
    public void RaiseEventOfPrefab(string eventName, int prefabId, EventArgsPrefab? args = null) => callbacksOfPrefab.GetValueOrDefault((eventName, prefabId))?.Invoke(args);

    /// <summary>Drops all who listen to one task or object.</summary>
    public void Release()
    {
        callbacksOfTask.Clear();
        callbacksOfPrefab.Clear();
    }

    /// <summary>The same method of the same object is called once, however often it registers.</summary>
    static void Register<T>(Dictionary<(string, int), Action<T?>> channel, string name, int id, Action<T?>? callback)
    {
        if (callback is null) return;
        var key = (name, id);
        if (!channel.TryGetValue(key, out var registered)) channel[key] = callback;
        else if (!registered.GetInvocationList().Contains(callback)) channel[key] = registered + callback;
    }

    static void Unregister<T>(Dictionary<(string, int), Action<T?>> channel, string name, int id, Action<T?>? callback)
    {
        if (callback is null || !channel.TryGetValue((name, id), out var registered)) return;
        if (registered - callback is { } rest) channel[(name, id)] = rest;
        else channel.Remove((name, id));
    }
}
