using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;

namespace Engine.Ui;

/// <summary>Shows a place of the world behind an interface, as a picture (a pre-rendered background): the place comes into the world, its own camera draws it, and within the same moment it is gone.</summary>
/// <remarks>It is to fill the view. The picture has the window's shape and the hour at which it was made; one of another shape fills the view with its middle until a new one is made.</remarks>
public sealed class Vista : RawImage
{
    const int Alone = Layers.Count - 1;   // the layer of what nobody else is to see
    const float MostPixels = 1 << 21, Settled = 0.4f;   // seconds for which a window keeps its size after it was drawn wider or higher

    Vector2 drawnFor, seen;
    float settling;
    bool isPreparing;

    /// <summary>How many pictures were made so far. Whoever keeps a copy of what is seen makes a new one when there are more.</summary>
    internal static int Made { get; private set; }

    /// <summary>The template of the place, with its camera.</summary>
    [Authored]
    public string Place
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Drop();
        }
    } = "";

    /// <summary>Makes the picture while something covers it, with all that takes long on other threads. Without this it is made for the frame in which it is seen first.</summary>
    public async Task Prepare()
    {
        if (Texture is not null || Place == "") return;
        isPreparing = true;
        try
        {
            await Assets.Prepare<SceneObject>(Place);
            Lazy<Mesh>[] fine = [];
            if (!Assets.Steady && Assets.Load<SceneObject>(Place) is { } template)
            {
                fine = [.. template.GetAllBelow<MeshRenderer>().Select(static shown => shown.Mesh?.Finer).OfType<Lazy<Mesh>>()];
                Assets.Release(template);
                await Task.Run(() => Array.ForEach(fine, static mesh => _ = mesh.Value));
                await Frames.Next;
            }
            for (var number = 0; number < StandingPart.Shifts.Length; number++)
            {
                var isWanted = number == 0 ? Texture is null : Texture is not null;   // meanwhile somebody may have made it, or dropped it
                if (!IsRunning || !isWanted) break;
                Take(number);
                await Frames.Next;   // what covers it goes on moving
            }
            Array.ForEach(fine, static mesh => mesh.Value.Rest());   // far away nobody takes them, and gardens have the same things
        }
        finally
        {
            isPreparing = false;
        }
    }

    protected override void OnDisable() => Drop();

    protected override void OnLateUpdate()
    {
        if (Place == "" || isPreparing || Eye is not { } eye) return;
        if (seen != eye.PixelSize) (seen, settling) = (eye.PixelSize, Settled);
        settling -= Time.RealDelta;
        if (Texture is not null && (drawnFor == seen || settling > 0)) return;
        for (var number = 0; number < StandingPart.Shifts.Length; number++) Take(number);
    }

    protected override void Fill(Shape shape)
    {
        if (Texture is not { } picture) return;
        var (own, wanted) = ((float)picture.Width / picture.Height, Rect.Size.X / Rect.Size.Y);
        var part = new Vector2(MathF.Min(wanted / own, 1), MathF.Min(own / wanted, 1));
        shape.AddQuad(Rect.Min, Rect.Max, (Vector2.One - part) / 2, (Vector2.One + part) / 2);
    }

    Camera? Eye => Object.GetAbove<Canvas>()?.Eye;

    void Drop()
    {
        if (Texture is RenderTexture picture) picture.Destroy();
        Texture = null;
    }

    /// <summary>Takes one of the pictures whose mean is shown.</summary>
    void Take(int number)
    {
        if (Card.Current is null || Place == "") return;
        if (Assets.Load<SceneObject>(Place) is not { } template)
        {
            Log.Error($"There is no place \"{Place}\". Places are templates with a camera, as those in content/templates/places.");
            Place = "";
            return;
        }
        if (number == 0) Begin();
        var mean = (RenderTexture)Texture!;
        var picture = new RenderTexture(mean.Width, mean.Height, Place) { Samples = 0 };
        var hour = Day.Hour;
        var place = template.Copy();
        try
        {
            foreach (var shown in place.GetAllBelow<Renderer>()) shown.Object.Layer = Alone;
            foreach (var clip in place.GetAllBelow<DayClip>()) clip.Pose();
            foreach (var shadows in place.GetAllBelow<BakedShadows>()) shadows.MakeNow(1 << Alone);
            if (place.GetAllBelow<Camera>().Find(static eye => eye.IsRunning) is { } eye)   // that of the shadows draws by itself
            {
                (eye.Mask, eye.Target) = (1 << Alone, picture);
                KeepHorizon(eye);
                eye.Transform.LocalEuler += new Vector3(StandingPart.Shifts[number], 0) * (eye.UprightAngle / picture.Height);
                eye.Render();
                mean.Paint(picture, 1f / (number + 1));
            }
        }
        finally
        {
            place.DestroyNow();
            Day.Hour = hour;   // a place may have its own, but nobody has been there
            Assets.Leave(template);
            picture.Destroy();
        }
        Made++;
    }

    void Begin()
    {
        Drop();
        drawnFor = Eye?.PixelSize ?? Screen.Size;
        var size = drawnFor * MathF.Min(MathF.Sqrt(MostPixels / (drawnFor.X * drawnFor.Y)), 1);
        Texture = new RenderTexture((int)size.X, (int)size.Y, Place) { Samples = 0 };
    }

    /// <summary>In a high picture the eye sees farther upwards and downwards. It looks down more steeply then, so that the horizon is as far from the top as in a wide one.</summary>
    static void KeepHorizon(Camera eye)
    {
        var way = eye.Transform.LocalEuler;
        var higher = TanOfHalf(eye.UprightAngle) / TanOfHalf(eye.FieldOfView);
        eye.Transform.LocalEuler = way with { X = float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(way.X)) * higher)) };

        static float TanOfHalf(float angle) => MathF.Tan(float.DegreesToRadians(angle / 2));
    }
}
