namespace Vxf;

/// <summary>Hears events of <see cref="EventService"/>: one subscription for each name, any number of callbacks behind it.</summary>
public sealed class EventListener
{
    readonly List<Slot> mSlots = [];

    public void ListenEvent(string name, Action<EventArgs> callback) => ListenEvent(name, 1, callback);

    public void ListenEvent(string name, Action<string, EventArgs> callback) => ListenEvent(name, 2, callback);

    /// <param name="type">What the callback takes: 0 nothing, 1 the arguments, 2 the name and the arguments.</param>
    public void ListenEvent(string name, int type, object action)
    {
        mSlots.Add(new Slot(name, type, action));
        EventService.Instance.AddEventListener(name, this);
    }

    /// <summary>Drops the first callback of the name and the subscription with it: others of the name fall silent too.</summary>
    public void UnlistenEvent(string name)
    {
        var at = mSlots.FindIndex(slot => slot.Name == name);
        if (at < 0) return;
        mSlots.RemoveAt(at);
        EventService.Instance.RemoveEventListener(name, this);
    }

    public void UnlistenAllEvents()
    {
        foreach (var slot in mSlots) EventService.Instance.RemoveEventListener(slot.Name, this);
        mSlots.Clear();
    }

    public void _OnEvent(string name, EventArgs args)
    {
        for (var i = 0; i < mSlots.Count; i++)
        {
            var slot = mSlots[i];
            if (slot.Name != name) continue;
            switch (slot.Type)
            {
                case 0: ((Action)slot.Action)(); break;
                case 1: ((Action<EventArgs>)slot.Action)(args); break;
                case 2: ((Action<string, EventArgs>)slot.Action)(name, args); break;
            }
        }
    }

    readonly record struct Slot(string Name, int Type, object Action);
}
