namespace Engine;

/// <summary>Where a running component stands in the step lists; -1 where it has no such step.</summary>
struct StepSlots
{
    public int Fixed, Update, Animate, Late;
    public static readonly StepSlots None = new() { Fixed = -1, Update = -1, Animate = -1, Late = -1 };
}

/// <summary>The components that take one kind of step, in the order in which they were enabled.</summary>
sealed class StepList(Action<Component> step, Func<Component, int> readSlot, Action<Component, int> writeSlot)
{
    readonly List<Component?> members = [];
    int gaps;
    bool running;

    public void Add(Component component)
    {
        writeSlot(component, members.Count);
        members.Add(component);
    }

    public void Remove(Component component)
    {
        var slot = readSlot(component);
        if (slot < 0) return;
        members[slot] = null;
        writeSlot(component, -1);
        gaps++;
    }

    /// <summary>Steps all members; one that joins meanwhile waits for the next run, one that leaves is passed over.</summary>
    public void Run()
    {
        if (running) return;
        running = true;
        var count = members.Count;
        for (var i = 0; i < count; i++)
        {
            if (members[i] is not { } component) continue;
            try
            {
                step(component);
            }
            catch (Exception failure)
            {
                Log.Exception(failure, component);
            }
        }
        running = false;
        if (gaps > 0) Close();
    }

    void Close()
    {
        var next = 0;
        for (var i = 0; i < members.Count; i++)
        {
            if (members[i] is not { } member) continue;
            writeSlot(member, next);
            members[next++] = member;
        }
        members.RemoveRange(next, members.Count - next);
        gaps = 0;
    }
}
