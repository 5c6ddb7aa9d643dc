using System.Numerics;

namespace Engine.Drawing;

/// <summary>An eye on the world. It draws to the window, or into a texture.</summary>
/// <remarks>Screen points are pixels from the lower left with the distance from the camera as z; view points go from 0 to 1.</remarks>
public sealed class Camera : Component
{
    static readonly Comparison<Camera> ByOrder = static (a, b) => a.Order.CompareTo(b.Order);

    /// <summary>The first running camera tagged as the main one.</summary>
    public static Camera? Main
    {
        get
        {
            foreach (var camera in All)
                if (camera.Object.Tag == Tags.MainCamera) return camera;
            return null;
        }
    }

    /// <summary>The running cameras in drawing order.</summary>
    public static List<Camera> All => PerWorld<List<Camera>>.Current;

    /// <summary>Projections give a depth from 0 to 1; the card wants it from -1 to 1.</summary>
    static readonly Matrix4x4 ToCardDepth = new(1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 2, 0, 0, 0, -1, 1);

    static readonly List<DrawList> OnScreen = [];

    DrawList list = new();
    readonly Finish finish = new(), hastyFinish = new(inHaste: true);
    readonly Haste haste = new();
    int order, seenAt;

    /// <summary>Cameras draw in this order, each over the ones before.</summary>
    [Authored]
    public int Order
    {
        get => order;
        set
        {
            order = value;
            All.Sort(ByOrder);
        }
    }

    /// <summary>Draws over the picture of the cameras before it instead of clearing it.</summary>
    [Authored] public bool IsOverlay { get; set; }
    [Authored] public Color Background { get; set; } = Color.Black;

    /// <summary>Fills the view before anything else: a sky. Its shader finds far away places in <c>place</c>.</summary>
    [Authored] public Material? Sky { get; set; }

    /// <summary>The layers it sees, a bit each.</summary>
    [Authored] public LayerMask Mask { get; set; } = -1;

    [Authored] public bool Orthographic { get; set; } = true;

    /// <summary>Half the height of what an orthographic camera shows, in world units.</summary>
    [Authored] public float HalfHeight { get; set; } = 5;

    /// <summary>The upright opening angle of a perspective camera, in degrees.</summary>
    [Authored] public float FieldOfView { get; set; } = 45;

    /// <summary>So many degrees it sees from left to right at the least: in narrow pictures it opens wider upwards, too.</summary>
    [Authored] public float LeastAcross { get; set; }

    /// <summary>It sees things in the friendly light of a world without a sun, whatever the hour is.</summary>
    [Authored] public bool InOwnLight { get; set; }

    /// <summary>The upright opening angle in a picture of the present shape, in degrees.</summary>
    public float UprightAngle => MathF.Max(FieldOfView, 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(LeastAcross / 2)) / Aspect)));

    /// <summary>Half the height of what it shows so far ahead, in units, as long as the picture isn't narrow: it tells close views from wide ones.</summary>
    public float HalfHeightAt(float ahead) => Orthographic ? HalfHeight : ahead * MathF.Tan(float.DegreesToRadians(FieldOfView / 2));

    [Authored] public float Near { get; set; } = 0.1f;
    [Authored] public float Far { get; set; } = 500;

    /// <summary>Solid things get their finer forms where half the height of the picture shows fewer units than this. Gardens are seen from farther away.</summary>
    [Authored] public float FineBelow { get; set; } = 4;

    /// <summary>Stands in for the material of everything solid; all else isn't seen then.</summary>
    public Material? Surface { get; set; }

    /// <summary>Its picture was in the window a moment ago, and not behind something that covers all.</summary>
    public bool IsSeen => Time.Frame - seenAt <= 1;

    /// <summary>Where it draws; null is the window.</summary>
    public RenderTexture? Target { get; set; }

    /// <summary>It looks straight along z without perspective, as at a board or an interface: order alone tells what is in front.</summary>
    public bool IsFlat => Orthographic && Transform.Forward.Z > 0.9999f;

    /// <summary>Draws now what it sees. Running cameras also do so by themselves in each frame.</summary>
    public void Render() => Render(int.MinValue, int.MaxValue);

    /// <summary>Draws into a texture what the window shows behind a sorting order of this camera.</summary>
    public void RenderBehind(int order, RenderTexture into)
    {
        into.Paint(Color.Black);
        foreach (var camera in All)
        {
            if (camera.Target is not null) continue;
            camera.Target = into;
            camera.Render(int.MinValue, camera == this ? order - 1 : int.MaxValue);
            camera.Target = null;
            if (camera == this) return;
        }
    }

    void Render(int from, int to)
    {
        if (Card.Current is not { } card || Target is { IsDestroyed: true }) return;
        var picture = Target ?? card.Targets.Screen;
        card.Painter.Paint(picture, Look(card, from, to));
        if (HasEffects) ApplyEffects(card, picture);
    }

    bool HasEffects => Object.Get<IPictureEffect>() is not null;

    void ApplyEffects(Card card, RenderTexture picture)
    {
        foreach (var component in Object.Components)
        {
            if (component is not IPictureEffect effect || !component.IsRunning) continue;
            card.Targets.Join(picture);
            effect.Apply(picture);
        }
    }

    /// <summary>What is to be drawn now: all that it sees from one sorting order to another, or the refined picture of that.</summary>
    DrawList Look(Card card, int from, int to)
    {
        var values = new FrameValues { ViewProjection = View * Projection * ToCardDepth, Eye = new Vector4(Transform.Position, (float)(Time.Now % 3600)) };
        Light.Shine(ref values, InOwnLight);
        Atmosphere.Fill(ref values, InOwnLight);
        (values.Shadows, values.ShadowShare) = (BakedShadows.View, InOwnLight ? 0 : BakedShadows.ShareNow);
        values.Focus = Finish.Aim(this);
        var sky = Sky ?? (Orthographic || IsOverlay ? null : Atmosphere.CommonSky);
        list.Begin(this, values, IsOverlay ? null : Background);
        if (sky is not null) AddSky(sky);
        PerWorld<RendererList>.Current.Draw(list, this, from, to);
        var isHasty = Finish.IsSmoothedHere(this) && haste.Follow(this);
        if (!isHasty) hastyFinish.LeaveUnused();
        return (isHasty ? hastyFinish : finish).Refine(this, list, card.Painter);
    }

    void AddSky(Material sky)
    {
        const float far = 0.99f;
        if (!Orthographic && ViewToWorld(new Vector3(0.5f, 1, Far)).Y < Transform.Position.Y) return;   // it looks at the ground alone
        var quad = list.AddQuads(Texture.White, 1, sky);
        for (var corner = 0; corner < 4; corner++)
        {
            var at = new Vector2(corner >> 1, corner is 1 or 2 ? 1 : 0);
            quad[corner] = new Vertex(ViewToWorld(new Vector3(at, Far * far)), at, uint.MaxValue);
        }
        list.EndRenderer();
    }

    /// <summary>Draws a frame: every running camera in its order, without what lies behind a closed curtain.</summary>
    internal static void RenderAll(Card card)
    {
        card.Sweep();
        RestingPictures.Tend(card);
        card.Painter.BeginFrame();
        var (before, order) = PerWorld<Curtain>.Current.Open();
        var isHidden = before is not null && All.Contains(before);
        OnScreen.Clear();
        var isTouched = false;   // an effect has worked on the picture, and the rest is drawn over that
        foreach (var camera in All)
        {
            isHidden &= camera != before;
            if (camera.Target is not null) camera.Render();
            if (isHidden || camera.Target is not null) continue;
            camera.seenAt = Time.Frame;
            var seen = camera.Look(card, camera == before ? order : int.MinValue, int.MaxValue);
            if (isTouched) card.Painter.Paint(card.Targets.Screen, seen);
            else OnScreen.Add(seen);
            if (!camera.HasEffects) continue;
            if (!isTouched) card.Painter.PaintScreen(OnScreen);
            isTouched = true;
            camera.ApplyEffects(card, card.Targets.Screen);
        }
        if (!isTouched) card.Painter.PaintScreen(OnScreen);
    }

    public Vector2 PixelSize => Target is { } target ? new(target.Width, target.Height) : Screen.Size;
    public float Aspect => PixelSize.X / PixelSize.Y;

    public Matrix4x4 View => Matrix4x4.Invert(
        Matrix4x4.CreateFromQuaternion(Transform.Rotation) * Matrix4x4.CreateTranslation(Transform.Position), out var view) ? view : Matrix4x4.Identity;

    public Matrix4x4 Projection => Orthographic
        ? Matrix4x4.CreateOrthographicLeftHanded(2 * HalfHeight * Aspect, 2 * HalfHeight, Near, Far)
        : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(UprightAngle * MathF.PI / 180, Aspect, Near, Far);

    public Vector3 WorldToScreen(Vector3 world)
    {
        var seen = Vector3.Transform(world, View);
        var clip = Vector4.Transform(seen, Projection);
        var flat = new Vector2(clip.X, clip.Y) / (clip.W == 0 ? 1 : clip.W);
        return new Vector3((flat + Vector2.One) / 2 * PixelSize, seen.Z);
    }

    public Vector3 ScreenToWorld(Vector3 screen)
    {
        var flat = new Vector2(screen.X, screen.Y) / PixelSize * 2 - Vector2.One;
        var projection = Projection;
        var spread = Orthographic ? 1 : screen.Z;
        var seen = new Vector3(flat.X * spread / projection.M11, flat.Y * spread / projection.M22, screen.Z);
        return Vector3.Transform(seen, Matrix4x4.CreateFromQuaternion(Transform.Rotation) * Matrix4x4.CreateTranslation(Transform.Position));
    }

    public Vector3 WorldToView(Vector3 world) => WorldToScreen(world) / new Vector3(PixelSize, 1);

    public Vector3 ViewToWorld(Vector3 view) => ScreenToWorld(view * new Vector3(PixelSize, 1));

    /// <summary>The line from the eye through a pixel.</summary>
    public Ray Ray(Vector2 screen)
    {
        var from = ScreenToWorld(new Vector3(screen, Near));
        return new Ray(from, Vector3.Normalize(ScreenToWorld(new Vector3(screen, Near + 1)) - from));
    }

    internal override void Enlist()
    {
        All.Add(this);
        All.Sort(ByOrder);
    }

    internal override void Delist()
    {
        All.Remove(this);
        list = new DrawList();   // the old one holds all that was seen last
        finish.Release();
        hastyFinish.Release();
    }
}
