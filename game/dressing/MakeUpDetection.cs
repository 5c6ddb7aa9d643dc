using System.Numerics;
using Engine.Drawing;
using Engine.Physics;

/// <summary>Hides what stands between the camera of the dressing room, which is its parent, and the character.</summary>
public sealed class MakeUpDetection : Component
{
    readonly List<SceneObject> objs = [];
    Collider? bc;

    [Authored] public Vector3 offset;
    [Authored] public Vector3 size = Vector3.One;
    [Authored] public Vector3 center;

    protected override void OnCreate()
    {
        bc = Get<Collider>() ?? Object.Add<BoxCollider>();
        bc.IsTrigger = true;
        bc.Entered += Hide;
        bc.Left += Show;
    }

    /// <summary>It reaches as far as the camera stands before the character.</summary>
    protected override void OnUpdate()
    {
        (size.Z, center.Z) = (Transform.Parent!.LocalPosition.Z, Transform.Parent.LocalPosition.Z / 2);
        (Transform.LocalScale, Transform.LocalPosition) = (size, offset);
    }

    void Hide(Collider other)
    {
        objs.Add(other.Object);
        ShowRenderers(other.Object, false);
    }

    void Show(Collider other)
    {
        if (objs.Remove(other.Object)) ShowRenderers(other.Object, true);
    }

    protected override void OnDisable()
    {
        foreach (var hidden in objs) ShowRenderers(hidden, true);
        objs.Clear();
    }

    static void ShowRenderers(SceneObject thing, bool isShown)
    {
        if (!thing.Alive()) return;
        foreach (var renderer in thing.GetAllBelow<Renderer>(inactiveToo: true)) renderer.Enabled = isShown;
    }
}
