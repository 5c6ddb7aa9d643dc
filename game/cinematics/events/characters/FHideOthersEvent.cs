using Engine.Drawing;

/// <summary>Whoever lives in the garden but has no part in the scene is out of the picture for a while: nobody stands in it by chance.</summary>
public sealed class FHideOthersEvent : FTemporaryEvent
{
    readonly List<(Transform Thing, int Layer)> hidden = [];
    HashSet<Transform?> cast = [];
    Transform? people;

    /// <summary>Those with a part in the scene go, too: the picture belongs to things. Give it a place after all that shows or hides people.</summary>
    [Authored] public bool Everybody { get; set; }

    /// <summary>Names of things that would stand before the people, as the camera sees it. All that are called so go, and what stands in their places until tasks mend these.</summary>
    [Authored] public string[] Things { get; set; } = [];

    protected override void Change()
    {
        foreach (var root in Scenes.Active.Roots)
        {
            if (root.Object.Name == "NPC") people = root;
            else HideThings(root);
        }

        if (hidden.Count > 0) BakedShadows.RenewAll();
        HidePeople();
    }

    /// <summary>Some come while the scene plays, or waits for the player.</summary>
    protected override void OnLateUpdate() => HidePeople();

    void HidePeople()
    {
        if (!people.Alive()) return;
        foreach (var person in people.Children)
        {
            if (person.Object.Layer == LayerUtil.Culling || cast.Contains(person)) continue;
            if (!Everybody)
            {
                Sequence.ReAwake();   // whoever gets other clothes is made anew
                cast = Sequence.Cast;
            }
            if (!cast.Contains(person)) Hide(person);
        }
    }

    void HideThings(Transform at)
    {
        if (Things.Contains(at.Object.Name)) Hide(at);
        else foreach (var part in at.Children) HideThings(part);
        if (at.Find("Old") is { } old && at.Find("New") is { } mended && Things.Any(name => mended.Find(name) is not null)) Hide(old);   // as templates/world/Mended names them
    }

    void Hide(Transform thing)
    {
        if (thing.Object.Layer == LayerUtil.Culling) return;   // somebody else has hidden it, and shows it again
        hidden.Add((thing, thing.Object.Layer));
        thing.Object.Layer = LayerUtil.Culling;
        foreach (var part in thing.Children) Hide(part);
    }

    protected override void Undo()
    {
        foreach (var (thing, layer) in hidden)
            if (thing.Alive()) TransformUtil.SetLayerRecursively(thing, layer);   // what has come since is shown with it; parts with a layer of their own follow
        hidden.Clear();
        people = null;
        BakedShadows.RenewAll();
    }
}
