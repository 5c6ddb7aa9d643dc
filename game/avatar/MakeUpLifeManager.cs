namespace Vxf;

/// <summary>Knows what was made for a character, which goes with it.</summary>
public sealed class MakeUpLifeManager : Component
{
    protected override void OnDestroy() => MakeUpService.DestoryOneLayerShareMesh(Object);
}
