using Engine.Drawing;
namespace Vxf;

/// <summary>Frees the mesh that was made for a character when the character goes.</summary>
public sealed class MakeUpLifeManager : Component
{
    protected override void OnDestroy() => DestoryOneLayerShareMesh(Object);

    public static void DestoryOneLayerShareMesh(SceneObject parent)
    {
        foreach (var child in parent.Transform.Children) child.Object.Get<SkinnedMeshRenderer>()?.Mesh?.Destroy();
    }
}
