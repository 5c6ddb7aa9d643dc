using System.Numerics;

namespace Engine.Drawing;

/// <summary>The soft shadows of what stands still (a variance shadow map), on the object of the sun. Made once, and anew when the sun has turned.</summary>
public sealed class BakedShadows : Refinement
{
    const float Depth = 60, TurnedBy = 0.9995f;   // the cosine of about two degrees
    static readonly Material Depths = new("Depths") { Blend = Blend.Opaque };

    Camera? eye;
    RenderTexture? map;
    Vector3 madeFor;

    /// <summary>How many units around the object have shadows, seen from the sun.</summary>
    [Authored] public float Size { get; set; } = 40;

    /// <summary>How wide the edges are, in units.</summary>
    [Authored] public float Softness { get; set; } = 0.2f;

    /// <summary>The width and height of the texture in pixels. A processor that plays the graphics card gets half: its world has fewer pixels, too.</summary>
    [Authored] public int Pixels { get; set; } = 1024;

    /// <summary>The layers that cast shadows.</summary>
    [Authored] public LayerMask Mask { get; set; } = -1;

    /// <summary>Turns places in the world into places on the texture, with the depth as z.</summary>
    internal static Matrix4x4 View { get; private set; }

    /// <summary>How much of them is seen while a lower quality takes them away.</summary>
    internal static float ShareNow { get; private set; }

    /// <summary>Something has come, gone or moved: the next frame makes them anew.</summary>
    public void Renew() => madeFor = Vector3.Zero;

    /// <inheritdoc cref="Renew"/>
    public static void RenewAll()
    {
        foreach (var shadows in Scenes.FindAll<BakedShadows>()) shadows.Renew();
    }

    /// <summary>Makes them for a picture that is taken within this frame.</summary>
    /// <param name="mask">The layers that cast them.</param>
    internal void MakeNow(LayerMask mask)
    {
        if (!IsShown || Card.Current is null) return;
        (Mask, ShareNow, madeFor) = (mask, Share, Transform.Forward);
        Make();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        ShareNow = Share;
        var way = Transform.Forward;
        if (!IsShown) Drop();
        else if (Card.Current is not null && !Time.IsHurried && Vector3.Dot(way, madeFor) <= TurnedBy)   // while it is hurried, things still come, and a cover hides them
        {
            madeFor = way;
            Make();
        }
    }

    protected override void OnDisable() => Drop();

    void Drop()
    {
        if (map is null) return;
        Renew();
        Material.Common.Set("_Shadows", Texture.White);
        map.Destroy();
        map = null;
        RenewAll();   // those of another sun may have been there before
    }

    void Make()
    {
        var width = Device.DrawsBySoftware ? Pixels / 2 : Pixels;
        map ??= new RenderTexture(width, width, "Shadows") { HoldsNumbers = true, Samples = 1 };
        var between = new RenderTexture(width, width, "Shadows") { HoldsNumbers = true, Samples = 1 };
        if (eye is null)
        {
            eye = new SceneObject("Shadows").Add<Camera>();
            (eye.Enabled, eye.Surface, eye.Background) = (false, Depths, Color.White);
            eye.Transform.SetParent(Transform, keepWorld: false);
        }
        eye.Transform.Position = Transform.Position - Transform.Forward * (Depth / 2);
        eye.Target = map;
        eye.Mask = Mask;
        eye.HalfHeight = Size / 2;
        eye.Near = 0;
        eye.Far = Depth;
        eye.Render();

        var pixels = Softness / Size * width / 3;
        Blur.Mix(between, map, pixels);
        Blur.Mix(map, between, pixels * 2);
        between.Destroy();
        Card.Current!.Targets.Finish(map);   // the sun takes its time
        Material.Common.Set("_Shadows", map);
        View = eye.View * eye.Projection * new Matrix4x4(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 1, 0, 0.5f, 0.5f, 0, 1);
    }
}
