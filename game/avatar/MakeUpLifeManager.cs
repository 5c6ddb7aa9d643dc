namespace Vxf;

/// <summary>Frees the mesh that was made for a character when the character goes.</summary>
public sealed class MakeUpLifeManager : Component
{
    protected override void OnDestroy() => MakeUpService.DestoryOneLayerShareMesh(Object);
}
