/*
 * Fills the world with a fixed load of sprites, skeletons, particles and texts, so that
 * measurements can be compared. Build makes the camera and runs the rows of Parts, and Contents
 * describes the same rows for the report. Sprites, skeletons and texts move by a Wanderer, whose
 * place and angle follow from its number and the time alone; BareSprites uses the same formulas
 * without any objects.
 */
using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;
using Engine.Ui;

namespace Bench;

/// <summary>A scene with as much going on as the game ever shows. A new kind of visible thing joins with a line.</summary>
static class BusyScene
{
    public const int Sprites = 300;

    static readonly (int Count, string What, Action<int> Build)[] Parts =
    [
        (Sprites, "moving sprites", AddSprites),
        (20, "skeletons", AddSkeletons),
        (2000, "particles", AddParticles),
        (100, "texts", AddTexts),
    ];

    /// <summary>
    /// BareSprites draws them all with the texture of the first, so a piece added here has to lie
    /// in that texture, too.
    /// </summary>
    public static readonly Sprite[] Pieces =
        [.. new[] { "blue", "green", "pink", "red", "acorn", "plane" }.Select(static name => Assets.Load<Sprite>($"pieces/{name}")!)];

    public static string Contents => string.Join(", ", Parts.Select(static part => $"{part.Count} {part.What}"));

    public static void Build()
    {
        var camera = new SceneObject("Camera") { Tag = Tags.MainCamera }.Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        foreach (var (count, _, build) in Parts) build(count);
    }

    static void AddSprites(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var shown = Wanderer.Make("Sprite", i).Add<SpriteRenderer>();
            shown.Sprite = Pieces[i % Pieces.Length];
        }
    }

    static void AddSkeletons(int count)
    {
        var bee = Assets.Load<SkeletonData>("Bee");
        for (var i = 0; i < count; i++)
        {
            // Bee 0 gets number 5 and so flies the path of sprite 5, one sorting order above it.
            var shown = Wanderer.Make("Bee", i + 5).Add<Skeleton>();
            (shown.Data, shown.SortingOrder) = (bee, 1);
            shown.Play("Fly", loop: true);
        }
    }

    static void AddParticles(int count)
    {
        // Rate equals Limit because Life is 1: as many petals are born as die, and the number
        // stays full. Another Life needs another Rate.
        var petals = new SceneObject("Petals").Add<ParticleSystem>();
        (petals.Shape, petals.Extent) = (EmitterShape.Circle, new Vector3(2));
        (petals.Limit, petals.Rate, petals.Prewarm, petals.SortingOrder) = (count, count, true, 2);
        (petals.Life, petals.StartSpeed, petals.StartSize) = (1, 4, 0.2f);
        petals.Sprites.Add(Assets.Load<Sprite>("petal")!);
    }

    static void AddTexts(int count)
    {
        var canvas = new SceneObject("Canvas", rectangle: true);
        canvas.Add<Canvas>().SortingOrder = 3;
        for (var i = 0; i < count; i++)
        {
            // Every other text has an outline: text 0 gets width 0, text 1 gets 3.
            var text = new SceneObject("Text", rectangle: true).Add<Text>();
            text.Transform.SetParent(canvas.Transform, keepWorld: false);
            (text.Content, text.OutlineWidth) = ($"Text {i}", i % 2 * 3);
            text.Object.Add<Wanderer>().Number = i;
        }
    }
}

/// <summary>Moves and turns its object all the time.</summary>
sealed class Wanderer : Component
{
    public int Number;

    public static SceneObject Make(string name, int number)
    {
        var wanderer = new SceneObject(name).Add<Wanderer>();
        wanderer.Number = number;
        return wanderer.Object;
    }

    protected override void OnUpdate()
    {
        // Computed afresh from the time rather than added up, so that nothing drifts and the
        // length of a frame doesn't matter.
        var place = Place(Number, Time.Now);
        // Place answers in world units; a RectTransform under the canvas counts in smaller ones,
        // hence the factor.
        Transform.LocalPosition = new Vector3(Transform is RectTransform ? place * Sprite.UnitsPerWorldUnit : place, 0);
        Transform.LocalRotation = Turns.Euler(0, 0, Angle(Number, Time.Now));
    }

    /// <summary>
    /// Stays within 2.5 to the sides and 4.5 up and down, inside the camera's 2.8125 and 5. The
    /// number shifts the phase and spreads the objects: at time 0, number 0 is at (0, 0) and number
    /// 1 near (2.48, 3.36).
    /// </summary>
    public static Vector2 Place(int number, double time) =>
        new(2.5f * MathF.Sin((float)time * 0.7f + number * 1.7f), 4.5f * MathF.Sin((float)time * 0.4f + number * 2.3f));

    /// <summary>
    /// In degrees: a full turn takes nine seconds, and each number starts 7 degrees further on.
    /// </summary>
    public static float Angle(int number, double time) => (float)time * 40 + number * 7;
}
