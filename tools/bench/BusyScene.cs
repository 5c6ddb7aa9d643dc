/*
 * Fills the scene that the benchmark steps and draws. Build sets up a camera, then goes through
 * Parts and calls each Add method with the numbers from 0 up to its count. The number picks
 * pictures and shifts motions, so that things of a kind differ but come out the same in each run.
 * Sprites and skeletons are moved by a Wanderer, while the particles stay where they are made.
 */
using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Effects;
using Engine.Motion;

namespace Bench;

/// <summary>A scene with as much going on as the game ever shows. A new kind of visible thing joins with a line.</summary>
static class BusyScene
{
    /// <summary>
    /// The 12 bones and 2000 particles are only words here, and have to be changed along with
    /// Figure and AddParticles.
    /// </summary>
    static readonly (int Count, string What, Action<int> Add)[] Parts =
    [
        (300, "moving sprites", AddSprite),
        (20, "skeletons of 12 bones", AddSkeleton),
        (1, "system of 2000 particles", AddParticles),
    ];

    public static string Contents => string.Join(", ", Parts.Select(static part => $"{part.Count} {part.What}"));

    /// <summary>
    /// Adds to what is there, so a second call would double the load.
    /// </summary>
    public static void Build()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        foreach (var (count, _, add) in Parts)
            for (var i = 0; i < count; i++) add(i);
    }

    static void AddSprite(int number)
    {
        var shown = new SceneObject("Sprite").Add<SpriteRenderer>();
        shown.Sprite = Art.Pieces[number % Art.Pieces.Length];
        shown.Object.Add<Wanderer>().Number = number;
    }

    static void AddSkeleton(int number)
    {
        var figure = new SceneObject("Figure").Add<Skeleton>();
        figure.Data = Figure;
        // Starts each figure 0.05 further on, from 0 to 0.95, which spreads the twenty over the
        // animation's length of 1.
        figure.Play("Wave", loop: true)!.Time = number * 0.05f;
        figure.Object.Add<Wanderer>().Number = number;
    }

    static void AddParticles(int number)
    {
        // A rate of 4000 and a life of 1 ask for twice the limit, which keeps the system full at
        // 2000.
        var particles = new SceneObject("Particles").Add<ParticleSystem>();
        (particles.Rate, particles.Limit, particles.Life) = (4000, 2000, 1);
        (particles.StartSpeed, particles.StartSize, particles.Angle, particles.Gravity) = (new Spread(2, 5), 0.1f, 180, 5);
        (particles.SizeOverLife, particles.ColorOverLife) = (Curve.Parse("0: 0; 0.2: 1; 1: 0"), Curve.Parse("0: #fff; 1: #f80"));
        particles.Sprites.AddRange(Art.Pieces);
    }

    /// <summary>A chain of bones that curls up and down, with a picture on each.</summary>
    static readonly SkeletonData Figure = new()
    {
        Bones = [.. Enumerable.Range(0, 12).Select(static i => new BoneData($"{i}", i - 1, new Vector2(0, 20), 0, Vector2.One))],
        Slots = [.. Enumerable.Range(0, 12).Select(static i => new SlotData($"{i}", i, "", Color.White, 0, [new Look("", Art.Pieces[i % 8], Vector2.Zero, 0, Vector2.One)]))],
        Skins = [],
        Animations = [new SkeletonAnimation("Wave", 1, 0, [.. Enumerable.Range(0, 12).Select(static i => new BoneCurves(i, null, Curve.Parse("0: -20; 0.5: 20; 1: -20"), Curve.Parse("0: 1; 0.5: 1.1 0.9; 1: 1"), 0))], [], [])],
    };
}

/// <summary>Moves and turns its object all the time.</summary>
sealed class Wanderer : Component
{
    public int Number;

    protected override void OnUpdate()
    {
        Transform.LocalPosition = new Vector3(Place(Number, Time.Now), 0);
        Transform.LocalRotation = Turns.Euler(0, 0, Angle(Number, Time.Now));
    }

    /// <summary>
    /// Depends on nothing but its arguments. The sines keep x within 2.5 and y within 4.5 of the
    /// middle, and their different speeds and shifts keep objects from moving in step.
    /// </summary>
    public static Vector2 Place(int number, double time) =>
        new(2.5f * MathF.Sin((float)time * 0.7f + number * 1.7f), 4.5f * MathF.Sin((float)time * 0.4f + number * 2.3f));

    /// <summary>
    /// Grows without end: number 10 at time 1 is at 40 + 70 = 110.
    /// </summary>
    public static float Angle(int number, double time) => (float)time * 40 + number * 7;
}
