namespace Engine.Physics;

/// <summary>The running colliders. Once a frame, when all has moved, triggers tell who has entered and left them.</summary>
sealed class Colliders
{
    readonly Dictionary<Collider, List<Collider>> inside = [];
    readonly List<Collider> now = [], came = [], gone = [];

    public Colliders() => World.Current.Each(FrameMoment.Layout, Notice);

    public List<Collider> All { get; } = [];

    public void Add(Collider collider) => All.Add(collider);

    /// <summary>A trigger that is switched off forgets who is within, and tells it anew when it comes back.</summary>
    public void Remove(Collider collider)
    {
        All.Remove(collider);
        inside.Remove(collider);
    }

    void Notice()
    {
        for (var i = 0; i < All.Count; i++)   // listeners may switch colliders on and off
            if (All[i].IsTrigger) Notice(All[i]);
    }

    void Notice(Collider trigger)
    {
        if (!inside.TryGetValue(trigger, out var known)) inside[trigger] = known = [];
        Look(trigger);
        Keep(came, now, known);
        Keep(gone, known, now);
        known.Clear();
        known.AddRange(now);
        foreach (var other in gone) trigger.TellLeft(other);
        foreach (var other in came)
            if (trigger.IsRunning) trigger.TellEntered(other);
    }

    void Look(Collider trigger)
    {
        now.Clear();
        foreach (var other in All)
            if (!other.IsTrigger && other.Object != trigger.Object && trigger.Notices.Has(other.Object.Layer) && trigger.Touches(other)) now.Add(other);
    }

    static void Keep(List<Collider> into, List<Collider> all, List<Collider> without)
    {
        into.Clear();
        foreach (var one in all)
            if (!without.Contains(one)) into.Add(one);
    }
}
