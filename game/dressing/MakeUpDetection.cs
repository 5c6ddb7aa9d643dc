using System.Numerics;
using Engine.Drawing;

/// <summary>Hides what stands between the camera of the dressing room, which is its parent, and the character.</summary>
/// <remarks>It looks at shapes themselves: most of what stands in gardens has no collider.</remarks>
public sealed class MakeUpDetection : Component
{
    const float Ground = 0.12f;   // what is no higher hides nobody

    readonly List<MeshRenderer> around = [], objs = [];

    [Authored] public Vector3 offset;
    [Authored] public Vector3 size = Vector3.One;
    [Authored] public Vector3 center;

    protected override void OnEnable()
    {
        around.Clear();
        foreach (var renderer in Scenes.FindAll<MeshRenderer>())
            if (renderer.SortingOrder >= 0 && renderer.Object.Layer != LayerUtil.MakeUp) around.Add(renderer);
    }

    /// <summary>It reaches as far as the camera stands before the character.</summary>
    protected override void OnLateUpdate()
    {
        (size.Z, center.Z) = (Transform.Parent!.LocalPosition.Z, Transform.Parent.LocalPosition.Z / 2);
        var volume = Bounds.Around(offset + center, size).Under(Transform.WorldMatrix);
        foreach (var renderer in around)
        {
            if (!renderer.Alive()) continue;
            var bounds = renderer.LocalBounds.Under(renderer.Transform.WorldMatrix);
            var isHidden = bounds.Max.Y > Ground && bounds.Overlaps(volume);
            if (isHidden != objs.Contains(renderer)) Hide(renderer, isHidden);
        }
    }

    void Hide(MeshRenderer renderer, bool isHidden)
    {
        renderer.Enabled = !isHidden;
        if (isHidden) objs.Add(renderer);
        else objs.Remove(renderer);
    }

    protected override void OnDisable()
    {
        foreach (var hidden in objs)
            if (hidden.Alive()) hidden.Enabled = true;
        objs.Clear();
    }
}
