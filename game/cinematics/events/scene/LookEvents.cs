using Engine.Drawing;
using Engine.Motion;
using Engine.Physics;

/// <summary>Shows or hides its owner for a while.</summary>
public class FSetVisibleEvent : FTemporaryEvent
{
    int? lastLayer;

    [Authored] public bool Visible { get; set; } = true;

    protected override void OnInit() => lastLayer = Owner?.Object.Layer;

    protected override void Change()
    {
        if (lastLayer is null) OnInit();   // the owner has come since
        SetLayer(Visible ? lastLayer : LayerUtil.Culling);
    }

    protected override void Undo() => SetLayer(lastLayer);

    void SetLayer(int? layer)
    {
        if (Owner is { } thing && layer is { } number) TransformUtil.SetLayerRecursively(thing, number);
    }
}

/// <summary>Takes its owner out of the picture for a while.</summary>
public sealed class FSetCullingLayerEvent : FSetVisibleEvent
{
    public FSetCullingLayerEvent() => Visible = false;
}

/// <summary>Nobody can touch its owner for a while.</summary>
public sealed class FHideBoxColliderEvent : FTemporaryEvent
{
    readonly List<Collider> boxColliders = [];   // those that could be touched

    protected override void Change()
    {
        boxColliders.Clear();
        boxColliders.AddRange(TransformUtil.FindAllComponents<Collider>(Owner).Where(static shape => shape.Enabled));
        foreach (var shape in boxColliders) shape.Enabled = false;
    }

    protected override void Undo()
    {
        foreach (var shape in boxColliders) shape.OrNone()?.Enabled = true;
    }
}

/// <summary>Switches a part of the sequence on or off: an object with timelines below it.</summary>
public sealed class FContainerSetEnableEvent : FEvent
{
    [Authored(Required = true)] public SceneObject? container;
    [Authored] public bool Enable { get; set; }
    [Authored] public bool SetOppositeOnFinish { get; set; } = true;

    protected override void OnTrigger(float time) => container?.ActiveSelf = Enable;

    protected override void OnFinish()
    {
        if (SetOppositeOnFinish) container?.ActiveSelf = !Enable;
    }

    protected override void OnStop() => OnFinish();
}

/// <summary>Gives its owner another place in the drawing order.</summary>
public sealed class FSetRenderOrderEvent : FEvent
{
    [Authored(Required = true)] public int RenderOrder { get; set; }

    protected override void OnTrigger(float time)
    {
        if (Owner?.Get<Renderer>() is { } shown) shown.SortingOrder = RenderOrder;
        else VXDebug.LogError($"{Object.Name}: Cannot find the Renderer Component!");
    }
}

/// <summary>Dresses a drawn figure.</summary>
public sealed class FSetSkeletonSkinEvent : FEvent
{
    [Authored(Required = true)] public string SkinName { get; set; } = "";

    protected override void OnTrigger(float time)
    {
        if (Owner?.Object.GetBelow<Skeleton>() is { } figure) figure.Skin = SkinName;
        else VXDebug.LogError($"{Object.Name}: Cannot find the Skeleton Graphic Component!");
    }
}

/// <summary>Lets a drawn figure move.</summary>
public sealed class FPlaySkeletonAnimationEvent : FEvent
{
    [Authored(Required = true)] public string AnimationName { get; set; } = "";
    [Authored] public bool Loop { get; set; }

    protected override void OnTrigger(float time)
    {
        if (Owner?.Object.GetBelow<Skeleton>() is not { } figure) VXDebug.LogError($"{Object.Name}: Cannot find the Skeleton Animation Component!");
        else if (figure.Play(AnimationName, Loop) is null) VXDebug.LogError("Cannot Find Animation " + AnimationName);
    }
}

/// <summary>Plays the staged animations of its owner.</summary>
public sealed class FDTAnimPlay : FEvent
{
    protected override void OnTrigger(float time) => Owner?.Get<DTAnimMgr>()?.Play("", null);
}

/// <summary>Another sky comes out of the dark. It stays when the event has come to its end, unless it is to be undone.</summary>
public sealed class FSkyChange : FEvent
{
    const string Exposure = "_Exposure";

    Material? before, shown;
    float lightBefore, exposure;

    [Authored] public Material? sky;

    /// <summary>How much of the soft light there is in the end.</summary>
    [Authored] public float ambientIntensity = 1;

    /// <summary>The old sky comes back at the end.</summary>
    [Authored] public bool unSave;

    static Atmosphere? Air => Atmosphere.Current;

    protected override void OnTrigger(float time)
    {
        (before, lightBefore) = (Camera.Main?.Sky, Air?.Brightness ?? 1);
        if (sky is null) return;
        exposure = sky.Value(Exposure).X is > 0 and var own ? own : 1;
        Camera.Main?.Sky = shown = sky.Copy();   // the asset keeps its own light
    }

    protected override void OnUpdateEvent(float time)
    {
        var part = Lasts > 0 ? Math.Clamp(time / Lasts, 0, 1) : 1;
        var light = part * part * (3 - 2 * part);
        shown?.Set(Exposure, exposure * light);
        Air?.Brightness = ambientIntensity * light;
    }

    protected override void OnFinish()
    {
        if (unSave) Restore();
    }

    protected override void OnStop()
    {
        if (!Sequence.IsFinished) Restore();
    }

    void Restore()
    {
        Camera.Main?.Sky = before;
        Air?.Brightness = lightBefore;
    }
}

/// <summary>An object of the garden with a film, which it shows as it does for a finger.</summary>
public interface IShowsFilm
{
    void Play();
}

/// <summary>Plays the film that its owner carries.</summary>
public sealed class FPlayVideoEvent : FEvent
{
    protected override void OnTrigger(float time)
    {
        if (Owner?.Object.GetBelow<IShowsFilm>() is { } screen) screen.Play();
        else if (Owner?.Object.GetBelow<FilmPlayer>() is { } film) film.Play();
        else VXDebug.LogError($"[FPlayVideoEvent] no film player found on object {Owner?.Object.Name}");
    }
}
