/// <summary>Whoever lives in the garden but has no part in the scene is out of the picture for a while: nobody stands in it by chance.</summary>
public sealed class FHideOthersEvent : FTemporaryEvent
{
    readonly List<(Transform Person, int Layer)> hidden = [];

    protected override void Change()
    {
        var cast = Sequence.Object.GetAllBelow<FTimeline>(inactiveToo: true).Select(static part => part.Actor).ToHashSet();
        if (Scenes.FindObject("NPC") is not { } people) return;
        foreach (var person in people.Transform.Children)
        {
            if (cast.Contains(person)) continue;
            hidden.Add((person, person.Object.Layer));
            TransformUtil.SetLayerRecursively(person, LayerUtil.Culling);
        }
    }

    protected override void Undo()
    {
        foreach (var (person, layer) in hidden)
            if (person.Alive()) TransformUtil.SetLayerRecursively(person, layer);
        hidden.Clear();
    }
}
