using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Drawing;

namespace Engine.Ui;

public enum CanvasMode
{
    /// <summary>Fills what its camera shows.</summary>
    Camera,

    /// <summary>Stands in the world where its object does.</summary>
    World,
}

/// <summary>Draws the graphics below it in hierarchy order. A canvas inside a canvas only does so with a sorting order of its own.</summary>
public sealed class Canvas : Renderer
{
    const float LargestScale = 4;   // for letters right before the eye

    internal readonly List<CanvasItem> Items = [];
    Camera? camera, chosenCamera;
    bool overridesSorting;
    float pixelsPerUnit = 1;

    [Authored] public CanvasMode Mode { get; set; }

    /// <summary>Draws by its own sorting order, and not among the graphics of the canvas around it.</summary>
    [Authored]
    public bool OverridesSorting
    {
        get => overridesSorting;
        set
        {
            overridesSorting = value;
            CanvasPlan.Current.Unsettle();
        }
    }

    /// <summary>How far in front of its camera a canvas stands, in world units.</summary>
    [Authored] public float Distance { get; set; } = 50;

    /// <summary>What the canvas fills and what pointers look through; as long as none is set, that of the canvas around it or the last camera that sees its layer.</summary>
    public Camera? Camera
    {
        get => (DrawsItself ? camera.OrNone() : null) ?? Outer?.Camera ?? chosenCamera.OrNone();
        set => camera = value;
    }

    /// <summary>The canvas around this one.</summary>
    public Canvas? Outer { get; private set; }

    /// <summary>The outermost canvas, which may be this one.</summary>
    public Canvas Root => Outer?.Root ?? this;

    /// <summary>The canvas whose place in the drawing order counts for what lies on this one; it may be this one.</summary>
    public Canvas Drawer => DrawsItself ? this : Outer!.Drawer;

    /// <summary>Screen pixels for each interface unit.</summary>
    public float PixelsPerUnit => Root.pixelsPerUnit;

    internal bool DrawsItself => Outer is null || overridesSorting;

    /// <summary>The camera that shows it in the window.</summary>
    internal Camera? Eye => Drawer is { IsRunning: true } drawer && drawer.Camera is { Target: null, IsRunning: true } eye && eye.Mask.Has(drawer.Object.Layer) ? eye : null;

    /// <summary>Whether pointers can hit its graphics.</summary>
    internal bool TakesHits;

    protected internal override void Draw(DrawList list)
    {
        CanvasPlan.Current.Settle();
        if (Root.Mode == CanvasMode.Camera && list.Camera != Camera) return;
        foreach (ref readonly var item in CollectionsMarshal.AsSpan(Items)) item.Draw(list);
    }

    /// <summary>The next picture does without all that lies behind it.</summary>
    internal void CloseCurtain()
    {
        if (Eye is { } eye) PerWorld<Curtain>.Current.Close(eye, Drawer.SortingOrder);
    }

    internal override void Enlist()
    {
        base.Enlist();
        FindOuter();
        CanvasPlan.Current.Add(this);
        Fit();
    }

    internal override void Delist()
    {
        base.Delist();
        CanvasPlan.Current.Remove(this);
        Items.Clear();
    }

    protected override void OnHierarchyChanged()
    {
        FindOuter();
        CanvasPlan.Current.Unsettle();
    }

    internal void FindOuter() => Outer = Transform.Parent?.Object.GetAbove<Canvas>();

    /// <summary>Brings an outermost canvas before its camera, as large as what the camera shows.</summary>
    internal void Fit()
    {
        if (Outer is not null) return;
        chosenCamera = LastToSee(Object.Layer) ?? chosenCamera;
        if (Camera is not { } eye) return;
        var pixels = eye.PixelSize;
        var away = Mode == CanvasMode.World ? MathF.Max(MathF.Abs(Vector3.Dot(Transform.Position - eye.Transform.Position, eye.Transform.Forward)), eye.Near) : Distance;
        var shownHeight = eye.Orthographic ? 2 * eye.HalfHeight : 2 * away * MathF.Tan(eye.UprightAngle * MathF.PI / 360);
        if (Mode == CanvasMode.World)
        {
            var exact = Transform.WorldScale.Y * pixels.Y / shownHeight;
            pixelsPerUnit = eye.Orthographic ? exact : StepAbove(MathF.Min(exact, LargestScale));   // cameras come closer and closer
            return;
        }
        pixelsPerUnit = Get<CanvasScaler>() is { IsRunning: true } scaler ? scaler.PixelsPerUnit(pixels) : 1;
        var rect = Object.Rect;
        rect.Size = pixels / pixelsPerUnit;
        rect.LocalScale = new Vector3(shownHeight / pixels.Y * pixelsPerUnit);
        rect.Rotation = eye.Transform.Rotation;
        rect.Position = eye.Transform.Position + eye.Transform.Forward * Distance;
    }

    /// <summary>The next of few scales, for letters that would otherwise be drawn anew in every frame.</summary>
    internal static float StepAbove(float scale) => MathF.Pow(2, MathF.Ceiling(MathF.Log2(scale) * 2 - 0.05f) / 2);

    static Camera? LastToSee(int layer)
    {
        for (var i = Camera.All.Count - 1; i >= 0; i--)
            if (Camera.All[i] is { Target: null } seen && (seen.Mask & 1 << layer) != 0) return seen;
        return null;
    }
}
