namespace Vxf;

/// <summary>Knows what was made for a character, which goes with the character or its clothes.</summary>
public sealed class MakeUpLifeManager : Component
{
    /// <summary>What hangs on it, as glasses do.</summary>
    public List<SceneObject> Hung { get; } = [];

    protected override void OnDestroy() => MakeUpService.DestoryOneLayerShareMesh(Object);

    /// <summary>Makes room for other clothes.</summary>
    public void Undress()
    {
        MakeUpService.DestoryOneLayerShareMesh(Object);
        foreach (var part in Hung) part.OrNone()?.DestroyNow();
        Hung.Clear();
    }
}
