using System.Numerics;
using Engine.Drawing;
using Engine.Effects;
using Engine.Ui;

/// <summary>A cover that the player wipes away with a finger, to see the picture below it.</summary>
/// <remarks>A camera of its own draws the strokes into a small texture, where they stay. All is uncovered when they have touched a ring of points.</remarks>
public sealed class EraseBlack : Component, IBeginDrag, IDrag, IEndDrag, IRestsWithPanel
{
    /// <summary>Tells the world, by an <see cref="GameEventDefine.EnableArg"/>, that drags are not meant for it, and later that they are again.</summary>
    public const string DragsEvent = "EraseBlackTakesDrags";

    const int MaskSize = 128, RingPoints = 36;
    const float HintTime = 5, SkipTime = 20, FinishStep = 0.05f;

    static readonly Material Growing = new("UI/EraseGrow") { Name = "EraseGrow", Blend = Blend.Opaque };

    readonly List<(Vector3 Place, bool IsErased)> ring = [];
    RenderTexture mask = null!, spare = null!;
    Camera? brush;
    LineRenderer lineBrush = null!;
    Vector3? last;
    float idle, waited, finishing;
    bool isOpen, isFinishing, hasBegun;

    /// <summary>In world units.</summary>
    float lineWidth = 1;

    /// <summary>Seconds that the end may take, for the scripts.</summary>
    float finishTime = 2;

    /// <summary>Moves along with the finger.</summary>
    [Authored] public Transform? sign;

    /// <summary>Shows how it is done, after a while without a stroke.</summary>
    [Authored] public SceneObject? hint;
    /// <summary>Comes after a longer while, and uncovers all.</summary>
    [Authored] public Button? skip_btn;

    /// <param name="line_w">The width of the strokes in world units; 0 and less leaves the usual value, here and with the others.</param>
    /// <param name="skip_time">The seconds for the end, which the scripts are told.</param>
    /// <param name="radius">Of the ring, in interface units.</param>
    /// <param name="camera">Has a line "Brush" below it.</param>
    public void Init(float line_w, float skip_time, float radius, Camera camera)
    {
        Close();
        if (line_w > 0) lineWidth = line_w;
        if (skip_time > 0) finishTime = skip_time;
        (brush, lineBrush) = (camera, camera.Transform.Find("Brush")!.Get<LineRenderer>()!);
        (lineBrush.InWorld, lineBrush.Width, lineBrush.Transform.LocalScale) = (true, lineWidth, new Vector3(lineWidth));

        var size = Object.Rect.Size;
        var pixels = size * (MaskSize / MathF.Max(size.X, size.Y));
        (mask, spare) = (new RenderTexture((int)pixels.X, (int)pixels.Y, "Strokes"), new RenderTexture((int)pixels.X, (int)pixels.Y, "Strokes"));
        (camera.Enabled, camera.IsOverlay, camera.Target) = (false, true, mask);   // without clearing, strokes add up
        camera.HalfHeight = size.Y / 2 * Transform.WorldScale.Y;
        camera.Transform.Rotation = Transform.Rotation;
        camera.Transform.Position = Middle - Transform.Forward * 10;

        ring.Clear();
        for (var i = 0; i < RingPoints; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / RingPoints);
            ring.Add((InWorld(Object.Rect.Middle + new Vector2(cos, sin) * (radius > 0 ? radius : 400)), false));
        }
        var look = new Material("UI/Erase");
        look.Set("_Size", new Vector4(size, 0, 0));
        Get<Graphic>()!.Material = look;
        ShowMask();
        ShowHelp(null, false);
        sign.OrNone()?.Object.ActiveSelf = false;
        last = null;
        idle = waited = 0;
        isFinishing = hasBegun = false;
        TellWorld(false);
    }

    /// <summary>Lets the player begin.</summary>
    public void StartOpperation() => isOpen = true;

    /// <summary>Uncovers the rest by itself.</summary>
    public void SkipBtn()
    {
        if (isFinishing || brush is null) return;
        (isFinishing, finishing) = (true, 0);
        ShowHelp(null, false);
        Stroke(Middle, Middle);
        LuaService.Instance.FireEvent("EraseBlackSkipComplete", finishTime);
    }

    public void OnBeginDrag(PointerEvent pointer) => last = InWorld(Object.Rect.FromScreen(pointer.PressPosition, pointer.PressCamera));

    public void OnDrag(PointerEvent pointer)
    {
        if (!isOpen || isFinishing) return;
        var to = InWorld(pointer.In(Object.Rect));
        sign.OrNone()?.Position = to;
        sign.OrNone()?.Object.ActiveSelf = true;
        Stroke(last ?? to, to);
        Touch(last ?? to, to);
        (last, idle) = (to, 0);
        hint.OrNone()?.ActiveSelf = false;
        if (hasBegun) return;
        hasBegun = true;
        LuaService.Instance.FireEvent("EraseBlackStartOperation", finishTime);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        last = null;
        sign.OrNone()?.Object.ActiveSelf = false;
    }

    protected override void OnUpdate()
    {
        if (!isOpen) return;
        if (isFinishing) Finish();
        else if (ring.TrueForAll(static point => point.IsErased)) SkipBtn();
        else if (last is null) Wait();
    }

    protected override void OnCreate() => skip_btn?.Clicked += SkipBtn;

    protected override void OnDisable() => Close();

    void Close()
    {
        if (brush is null) return;
        (isOpen, isFinishing) = (false, false);
        brush.Object.DestroyNow();
        brush = null;
        mask.Destroy();
        spare.Destroy();
        TellWorld(true);
    }

    Vector3 Middle => InWorld(Object.Rect.Middle);

    Vector3 InWorld(Vector2 point) => Object.Rect.ToWorld(new Vector3(point, 0));

    void Wait()
    {
        idle += Time.Delta;
        waited += Time.Delta;
        if (idle >= HintTime) ShowHelp(hint, true);
        if (waited >= SkipTime) ShowHelp(skip_btn?.Object, true);
    }

    /// <param name="help">Both without one.</param>
    void ShowHelp(SceneObject? help, bool visible)
    {
        foreach (var thing in new[] { hint, skip_btn?.Object })
            if (help is null || thing == help) thing.OrNone()?.ActiveSelf = visible;
    }

    void Stroke(Vector3 from, Vector3 to)
    {
        lineBrush.Points.Clear();
        lineBrush.Points.Add(from);
        lineBrush.Points.Add(to);
        lineBrush.Transform.Position = to;
        brush!.Render();
    }

    void Touch(Vector3 from, Vector3 to)
    {
        var way = to - from;
        for (var i = 0; i < ring.Count; i++)
        {
            var along = way == Vector3.Zero ? 0 : Math.Clamp(Vector3.Dot(ring[i].Place - from, way) / way.LengthSquared(), 0, 1);
            if (Vector3.Distance(ring[i].Place, from + way * along) <= lineWidth) ring[i] = ring[i] with { IsErased = true };
        }
    }

    /// <summary>Lets what is uncovered grow, step by step.</summary>
    void Finish()
    {
        finishing += Time.Delta;
        if (finishing < FinishStep) return;
        finishing = 0;
        Growing.Set("_Step", new Vector4(1f / mask.Width, 1f / mask.Height, 0, 0));
        spare.Paint(mask, Growing);
        (mask, spare) = (spare, mask);
        ShowMask();
    }

    void ShowMask() => Get<Graphic>()!.Material!.Set("_BlitTex", mask);

    static void TellWorld(bool isEnabled) => GameEventManager.Instance.RaiseEvent(DragsEvent, new GameEventDefine.EnableArg { Enable = isEnabled });
}
