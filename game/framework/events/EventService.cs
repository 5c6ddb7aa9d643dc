namespace Vxf;

/// <summary>What an event of the framework's own bus carries: any one object.</summary>
public sealed class EventArgs(object? arg)
{
    public readonly object? arg = arg;

    public int GetInt() => (int)arg!;

    public T? GetObject<T>() where T : class => arg as T;
}

/// <summary>The framework's own small event bus, apart from the game's: the network and the data synchronisation use it.</summary>
public sealed class EventService
{
    readonly Dictionary<string, EventListenerList> mEventListenerListMap = [];

    public static EventService Instance => PerWorld<EventService>.Current;

    /// <summary>The boot calls this so that the service stands before anyone fires.</summary>
    public void Init() { }

    public void AddEventListener(string name, EventListener? listener)
    {
        if (listener is null) return;
        if (!mEventListenerListMap.TryGetValue(name, out var list)) mEventListenerListMap[name] = list = new EventListenerList();
        if (!list.Add(listener)) VXDebug.LogErrorFormat("在事件Event({0})重复添加Listener", name);
    }

    public void RemoveEventListener(string name, EventListener? listener)
    {
        if (listener is not null && mEventListenerListMap.TryGetValue(name, out var list)) list.RemoveListener(listener);
    }

    public static void FireEvent(string name, object? args) => Instance._FireEvent(name, new EventArgs(args));

    public void _FireEvent(string name, EventArgs args)
    {
        if (mEventListenerListMap.TryGetValue(name, out var list)) list.FireEvent(name, args);
    }

    /// <summary>The listeners of one name. They may leave while they are called; a name fired from within itself is dropped.</summary>
    sealed class EventListenerList
    {
        readonly List<EventListener?> entries = [];
        EventListener? mFiring;

        public bool Add(EventListener listener)
        {
            if (entries.Contains(listener)) return false;
            entries.Add(listener);
            return true;
        }

        /// <summary>The listener being called only empties its place, so that the walk keeps its step; the next firing closes it.</summary>
        public void RemoveListener(EventListener listener)
        {
            if (listener != mFiring) entries.Remove(listener);
            else if (entries.IndexOf(listener) is >= 0 and var at) entries[at] = null;
        }

        public void FireEvent(string name, EventArgs args)
        {
            if (mFiring is not null) return;
            try
            {
                for (var i = 0; i < entries.Count;)
                {
                    mFiring = entries[i];
                    if (mFiring is null)
                    {
                        entries.RemoveAt(i);
                        continue;
                    }
                    mFiring._OnEvent(name, args);
                    i++;
                }
            }
            finally
            {
                mFiring = null;   // a failing listener must not make the name dead
            }
        }
    }
}
