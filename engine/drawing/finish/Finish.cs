using System.Numerics;

namespace Engine.Drawing;

/// <summary>The last steps to a camera's picture (post-processing): all refinements on the camera's object, in one pass over the pixels.</summary>
/// <param name="inHaste">For pictures whose fine details nobody sees.</param>
sealed class Finish(bool inHaste = false)
{
    const int Smaller = 4;   // soft light needs few pixels
    const int Patience = 600;   // frames
    static readonly Material Shining = new("Shine") { Blend = Blend.Opaque }, Occluding = new("Occlude") { Blend = Blend.Opaque }, Softening = new("Soften") { Blend = Blend.Opaque };

    readonly Material?[] materials = new Material?[32];
    readonly DrawList finished = new();
    StandingPart? standing;
    RenderTexture? picture, refined, small, between, shine, closed;
    int refinedAt, shoneAt;   // the last frames

    /// <summary>Chooses what is in focus; the result is <see cref="FrameValues.Focus"/>.</summary>
    public static Vector4 Aim(Camera camera)
    {
        foreach (var component in camera.Object.Components)
            if (component is DepthOfField { IsShown: true } aimed) aimed.Aim(camera);
        if (Shown(camera).Field is not { Strength: >= 1 } field) return default;
        var far = field.Focus + field.Sharp;
        return new Vector4(far + field.Fall, far, field.Focus - field.Sharp - field.Fall / 2, 0);
    }

    /// <summary>Draws the picture and gives what shows it refined; the list itself where there is nothing to refine.</summary>
    public DrawList Refine(Camera camera, DrawList list, Painter painter)
    {
        if (camera.IsOverlay) return list;
        var (bloom, field, grading, occlusion) = Shown(camera);
        if (bloom is null && field is null && grading is null && occlusion is null && !IsSmoothedHere(camera)) return list;
        var size = camera.PixelSize * (!IsSmoothedHere(camera) ? 1 : inHaste ? Screen.HastyScale : Screen.WorldScale);
        Prepare((int)size.X, (int)size.Y, withDepth: field is not null || occlusion is not null);
        if (IsSmoothedHere(camera) && !inHaste) standing ??= new StandingPart(Card.Current!);
        if (standing is null) painter.Paint(picture!, list, isMeasured: field is not null);
        else standing.Paint(picture!, list, isMeasured: field is not null);

        var isCurved = grading is not null && Screen.Quality == 0 && bloom is null;   // for the second in which bloom fades, another shader would take longer than it saves
        var material = Choose(bloom is not null, field is not null, grading is not null, occlusion is not null, isCurved);
        material.Set("_Smoothness", standing?.Smoothness ?? 0);
        if (occlusion is not null) Darken(material, camera, occlusion);
        if (field is not null) Defocus(material, camera, field, list);
        if (bloom is not null) LetShine(material, bloom, from: field is null ? picture! : small!);
        if (isCurved) grading!.SetCurves(material);
        else if (grading is not null)
        {
            material.Set("_Lookup", grading.Lookup!);
            material.Set("_GradingStrength", grading.Strength);
        }

        if (size == camera.PixelSize) finished.Cover(picture!, material, Color.White);
        else
        {
            refined!.Paint(picture!, material);
            finished.Cover(refined!, RenderTexture.Copying, Color.White);
        }
        return finished;
    }

    void Darken(Material material, Camera camera, AmbientOcclusion occlusion)
    {
        var spread = 2 * MathF.Tan(camera.UprightAngle * MathF.PI / 360);
        Occluding.Set("_Reach", new Vector4(1 / (spread * camera.Aspect), 1 / spread, occlusion.Radius, 0));
        Measure(Occluding, camera);
        closed!.Paint(picture!, Occluding);
        Soften(closed, 1);
        material.Set("_Closed", closed);
        material.Set("_ClosedStrength", occlusion.Strength * occlusion.Share);
    }

    void Defocus(Material material, Camera camera, DepthOfField field, DrawList list)
    {
        foreach (var step in (ReadOnlySpan<Material>)[Softening, material])
        {
            Measure(step, camera);
            step.Set("_Focus", new Vector4(field.Focus, field.Sharp, Math.Max(field.Fall, 0.01f), field.Strength * field.Share));
        }
        small!.Paint(picture!, Softening);
        Soften(small, 0.7f);
        material.Set("_Soft", small);
        material.Set("_Haze", (list.Values.Fog + list.Values.SunColor) / 2 * field.Haze);
    }

    void LetShine(Material material, Bloom bloom, RenderTexture from)
    {
        if (!IsShineNew)
        {
            shoneAt = Time.Frame;
            Shining.Set("_From", bloom.From);
            shine!.Paint(from, Shining);
            Soften(shine, 2);
        }
        material.Set("_Shine", shine!);
        material.Set("_ShineStrength", bloom.Strength * bloom.Share);
    }

    void Prepare(int width, int height, bool withDepth)
    {
        refinedAt = Time.Frame;
        if (picture is not null && picture.Width == width && picture.Height == height && picture.KeepsDepth == withDepth) return;
        Release();
        shoneAt = 0;
        picture = new RenderTexture(width, height, "Unfinished") { KeepsDepth = withDepth, Samples = Device.DrawsBySoftware ? 1 : 4 };
        refined = new RenderTexture(width, height, "Refined") { Samples = 1 };
        (small, between, shine, closed) = (Make("Small"), Make("Between"), Make("Shine"), Make("Closed"));

        RenderTexture Make(string name) => new(Math.Max(width / Smaller, 1), Math.Max(height / Smaller, 1), name);
    }

    /// <summary>Does without its pictures when there has been nothing to refine for a while.</summary>
    public void LeaveUnused()
    {
        if (picture is not null && Time.Frame - refinedAt > Patience) Release();
    }

    public void Release()
    {
        foreach (var texture in (ReadOnlySpan<RenderTexture?>)[picture, refined, small, between, shine, closed]) texture?.Destroy();
        standing?.Release();
        (picture, standing) = (null, null);
    }

    /// <summary>Soft light may follow what moves some frames later: nobody sees that where the rest stands still or rushes by.</summary>
    bool IsShineNew => Time.Frame - shoneAt < (standing is { Smoothness: > 0 } ? StandingPart.Lifetime : inHaste ? 2 : 1);

    void Soften(RenderTexture texture, float pixels)
    {
        Blur.Mix(between!, texture, pixels);
        Blur.Mix(texture, between!, pixels * 2);
    }

    /// <summary>Where the processor plays the graphics card, several samples a pixel would cost far more than one more look at the picture.</summary>
    public static bool IsSmoothedHere(Camera camera) => Device.DrawsBySoftware && camera is { IsFlat: false, Target: null };

    static (Bloom? Bloom, DepthOfField? Field, ColorGrading? Grading, AmbientOcclusion? Occlusion) Shown(Camera camera)
    {
        Bloom? bloom = null;
        DepthOfField? field = null;
        ColorGrading? grading = null;
        AmbientOcclusion? occlusion = null;
        foreach (var component in camera.Object.Components)
        {
            if (component is not Refinement { IsShown: true }) continue;
            if (component is Bloom) bloom = (Bloom)component;
            else if (component is DepthOfField { Strength: > 0 } && !camera.Orthographic) field ??= (DepthOfField)component;
            else if (component is ColorGrading { Lookup.IsDestroyed: false }) grading = (ColorGrading)component;
            else if (component is AmbientOcclusion && !camera.Orthographic) occlusion = (AmbientOcclusion)component;
        }
        return (bloom, field, grading, occlusion);
    }

    /// <summary>The shader does only what is asked for: each combination is a text of its own.</summary>
    Material Choose(bool bloom, bool field, bool grading, bool occlusion, bool curves)
    {
        ref var material = ref materials[(bloom ? 1 : 0) + (field ? 2 : 0) + (grading ? 4 : 0) + (occlusion ? 8 : 0) + (curves ? 16 : 0)];
        if (material is not null) return material;
        var switches = Shader.Switch("Bloom", bloom)
            + Shader.Switch("DepthOfField", field)
            + Shader.Switch("ColorGrading", grading)
            + Shader.Switch("ToneCurves", curves)
            + Shader.Switch("AmbientOcclusion", occlusion)
            + Shader.Switch("Smoothing", Device.DrawsBySoftware);
        var name = "Finish" + switches.Replace("#define ", " ").Replace("\n", "");
        if (!Shader.Exists(name)) Shader.Add(name, switches + (field ? Shader.BuiltIn("Focus") : "") + Shader.BuiltIn("Finish"));
        return material = new Material(name) { Blend = Blend.Opaque };
    }

    /// <summary>Tells a shader how far away everything is.</summary>
    void Measure(Material material, Camera camera)
    {
        material.Set("_Depth", picture!.Depth!);
        material.Set("_Near", camera.Near);
        material.Set("_Far", camera.Far);
        material.Set("_Ground", GroundSeenBy(camera));
    }

    /// <summary>Where nothing solid stands there is ground, which leaves no depth: the height of the eye, and how steeply it looks down straight ahead, per picture height and per width.</summary>
    static Vector4 GroundSeenBy(Camera camera)
    {
        var (eye, spread) = (camera.Transform, MathF.Tan(camera.UprightAngle * MathF.PI / 360));
        return new Vector4(eye.Position.Y, -eye.Forward.Y, -eye.Up.Y * spread, -eye.Right.Y * spread * camera.Aspect);
    }
}
