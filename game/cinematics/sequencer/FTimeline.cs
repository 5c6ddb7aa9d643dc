/// <summary>What happens to one object of the world in a sequence. The events stand beside it; those of a kind follow each other.</summary>
public sealed class FTimeline : Component
{
    const string Lead = "Lead";

    readonly List<FTrack> tracks = [];
    FSequence? sequence;

    /// <summary>Whom it is about: a path in the sequence itself, else in the world; "Lead" for who has begun it. Empty for nobody.</summary>
    [Authored] public string Owner { get; set; } = "";

    public Transform? Actor { get; private set; }

    internal void Init(FSequence sequence)
    {
        this.sequence = sequence;
        FindOwner();
        var events = new List<FEvent>();
        Object.GetAll(events);
        foreach (var kind in events.GroupBy(static happening => happening.GetType()))
            tracks.Add(new FTrack([.. kind.OrderBy(static happening => happening.At)]));
        foreach (var happening in events) happening.Attach(sequence, this);
    }

    internal void FindOwner()
    {
        if (Actor.Alive() || Owner == "") return;
        Actor = (Owner == Lead ? sequence?.Lead : null)
            ?? Transform.Root.Find(Owner)
            ?? Transform.Find(Owner)
            ?? (Scenes.FindObject(Owner) ?? Scenes.FindObject(Owner, inactiveToo: true))?.Transform;   // the scene may bring it
        if (Actor is null) VXDebug.LogWarningFormat("[FSequence] {0} has nobody called {1}", Transform.Parent?.Object.Name ?? Object.Name, Owner);
    }

    /// <param name="after">Where the play head was, if it goes backwards.</param>
    internal void Dispatch(float time, float? after)
    {
        if (!IsRunning) return;
        foreach (var track in tracks)
            if (!(after is { } before ? track.DispatchBackwards(time, before) : track.Dispatch(time))) return;
    }

    internal void Skip(float from, float to)
    {
        foreach (var track in tracks) track.Skip(from, to);
    }

    internal void Stop()
    {
        for (var i = tracks.Count - 1; i >= 0; i--) tracks[i].Stop();
    }

    internal void Each(Action<FEvent> tell)
    {
        foreach (var track in tracks) track.EachRunning(tell);
    }

    internal void Preload()
    {
        foreach (var track in tracks) track.Preload();
    }
}
