using System.Numerics;
using Engine;
using Engine.Drawing;

namespace Bench;

/// <summary>A scene with as much going on as the game ever shows. A new kind of visible thing joins with a line.</summary>
static class BusyScene
{
    static readonly (int Count, string What, Action<int> Add)[] Parts =
    [
        (100, "texts, every tenth counting", Letters.AddText),
        (300, "moving sprites", AddSprite),
    ];

    public static string Contents => string.Join(", ", Parts.Select(static part => $"{part.Count} {part.What}"));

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

    public static Vector2 Place(int number, double time) =>
        new(2.5f * MathF.Sin((float)time * 0.7f + number * 1.7f), 4.5f * MathF.Sin((float)time * 0.4f + number * 2.3f));

    public static float Angle(int number, double time) => (float)time * 40 + number * 7;
}
