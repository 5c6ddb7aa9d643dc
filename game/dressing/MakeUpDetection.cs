using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;

/// <summary>Hides what stands between the camera of the dressing room, which is its parent, and the character, what is huge beside them because it stands so near, and what would grow out of their head.</summary>
/// <remarks>It looks at shapes themselves: most of what stands in gardens has no collider.</remarks>
public sealed class MakeUpDetection : Component
{
    const float Ground = 0.08f;   // what is no higher hides nobody
    const float Lower = 1;   // so much lower may be what flowers grow on, as around the home's floor
    const float Patch = 5;   // of what is strewn over more ground than that, only what stands before the character goes: most of it is elsewhere

    const float Deep = 16, Slim = 2.2f, Chin = 1.6f;   // so far behind the character lamps and signposts look like hats: what is no wider, and higher than that

    readonly List<Renderer> around = [], objs = [];
    readonly List<SpriteField> meadows = [];
    readonly Dictionary<Renderer, Renderer> houses = [];   // of what belongs to another shape, as the light in its windows does

    /// <summary>Where it begins, seen from the camera, and how wide and high it is.</summary>
    [Authored] public Vector3 offset;
    [Authored] public Vector3 size = Vector3.One;

    /// <summary>How wide the camera sees, and how far before the character all of that becomes free.</summary>
    [Authored] public float view = 8, free = 1.2f;

    protected override void OnEnable()
    {
        around.Clear();
        meadows.Clear();
        houses.Clear();
        foreach (var renderer in Scenes.FindAll<Renderer>())
            if (renderer is MeshRenderer or SpriteRenderer or Skeleton or ParticleSystem && renderer.SortingOrder >= 0 && renderer.Object.Layer != LayerUtil.MakeUp) around.Add(renderer);
        foreach (var strewn in Scenes.FindAll<SpriteField>().Where(static strewn => !strewn.IsLying))
            if (MathF.Max(strewn.Area.X, strewn.Area.Y) <= Patch) around.Add(strewn);
            else meadows.Add(strewn);
        foreach (var renderer in around)
            if (HouseOf(renderer) is { } house) houses[renderer] = house;
    }

    /// <summary>The shape around a renderer that is fixed to it, or beside it to the same thing.</summary>
    Renderer? HouseOf(Renderer renderer)
    {
        if (renderer.Transform.Parent is not { } thing) return null;
        var middle = Extent(renderer).Center;
        return around.Find(other => other is MeshRenderer && other != renderer && (other.Transform == thing || other.Transform.Parent == thing) && Extent(other).Contains(middle));
    }

    static Bounds Extent(Renderer renderer) =>
        (renderer is SpriteField strewn ? Bounds.Around(Vector3.UnitY / 2, new Vector3(strewn.Area.X, 1, strewn.Area.Y)) : renderer.LocalBounds).Under(renderer.Transform.WorldMatrix);

    /// <summary>It reaches as far as the camera stands before the character.</summary>
    protected override void OnLateUpdate()
    {
        var reach = Transform.Parent!.LocalPosition.Z;
        var between = Bounds.Around(offset + new Vector3(0, 0, reach / 2), size with { Z = reach }).Under(Transform.WorldMatrix);
        var foreground = Bounds.Around(new Vector3(0, 0, (reach - free) / 2), new Vector3(view, view / 2, reach - free)).Under(Transform.WorldMatrix);
        var before = Bounds.Around(new Vector3(0, 0, reach / 2), new Vector3(size.X, 2 * Lower, reach)).Under(Transform.Parent.Parent!.WorldMatrix);   // from the feet on
        var behind = Bounds.Around(new Vector3(0, Chin + Deep / 2, -Deep / 2), new Vector3(size.X, Deep, Deep)).Under(Transform.Parent.Parent!.WorldMatrix);
        foreach (var meadow in meadows)
            if (meadow.Alive()) meadow.Clearing = before;
        var hasChanged = false;
        foreach (var renderer in around)
        {
            if (!renderer.Alive()) continue;
            var isHidden = IsInTheWay(renderer) || houses.TryGetValue(renderer, out var house) && house.Alive() && IsInTheWay(house);
            if (isHidden == objs.Contains(renderer)) continue;
            Hide(renderer, isHidden);
            hasChanged |= renderer is MeshRenderer;   // flat things cast none that lasts
        }
        if (hasChanged) BakedShadows.RenewAll();   // none without its thing

        bool IsInTheWay(Renderer renderer)
        {
            var bounds = Extent(renderer);
            return bounds.Max.Y > Ground && (bounds.Overlaps(between) || bounds.Overlaps(foreground) || bounds.Size is { X: < Slim, Z: < Slim } && bounds.Overlaps(behind));
        }
    }

    void Hide(Renderer renderer, bool isHidden)
    {
        renderer.Enabled = !isHidden;
        if (isHidden) objs.Add(renderer);
        else objs.Remove(renderer);
    }

    protected override void OnDisable()
    {
        foreach (var hidden in objs)
            if (hidden.Alive()) hidden.Enabled = true;
        if (objs.Exists(static hidden => hidden is MeshRenderer)) BakedShadows.RenewAll();
        foreach (var meadow in meadows)
            if (meadow.Alive()) meadow.Clearing = null;
        objs.Clear();
        meadows.Clear();
        around.Clear();   // the room outlives the place where it was opened
        houses.Clear();
    }
}
