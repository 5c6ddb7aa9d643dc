/*
 * Sets up the camera and canvas for UI tests and gives them short ways to place objects and play
 * input. The constructor sizes the screen first, then fits the camera to it. Point, Press and Type
 * post their events and step the world, so a test can check the outcome on the next line.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

namespace Tests.Engine.Ui;

/// <summary>A test on a canvas of 1080 by 1920 units, each a pixel, with the middle at 0, 0.</summary>
public abstract class UiTest : WorldTest
{
    protected readonly Camera Eye;
    protected readonly Canvas Canvas;

    protected UiTest()
    {
        Screen.Resize(1080, 1920);
        Eye = new SceneObject("Camera").Add<Camera>();
        // Half of the 1920 pixels in world units, so that one canvas unit covers one pixel.
        Eye.HalfHeight = 1920 / 2 / Sprite.UnitsPerWorldUnit;
        Eye.Transform.Position = new Vector3(3, 4, -10);
        Canvas = new SceneObject("Canvas", rectangle: true).Add<Canvas>();
        Canvas.Object.Add<CanvasScaler>();
    }

    protected SceneObject Place(string name, float x, float y, float width, float height, SceneObject? parent = null)
    {
        var made = new SceneObject(name, (parent ?? Canvas.Object).Transform, rectangle: true);
        (made.Rect.AnchoredPosition, made.Rect.SizeDelta) = (new Vector2(x, y), new Vector2(width, height));
        return made;
    }

    protected T Make<T>(string name, float x, float y, float width, float height, SceneObject? parent = null) where T : Component, new() =>
        Place(name, x, y, width, height, parent).Add<T>();

    /// <summary>Moves, presses or releases a pointer at a place of the canvas, and plays the frame.</summary>
    protected static void Point(InputKind kind, float x, float y, int pointer = 0, float wheel = 0)
    {
        Input.Post(new InputEvent(kind, new Vector2(x + 540, y + 960), pointer, Wheel: wheel));
        Step();
    }

    protected static void Click(float x, float y)
    {
        // Press and release fall into two frames, since Point steps after each.
        Point(InputKind.PointerDown, x, y);
        Point(InputKind.PointerUp, x, y);
    }

    protected static void Press(params Key[] keys)
    {
        // The keys all go down before the first goes up, so several together make a chord within
        // one step.
        foreach (var key in keys) Input.Post(new InputEvent(InputKind.KeyDown, Key: key));
        foreach (var key in keys) Input.Post(new InputEvent(InputKind.KeyUp, Key: key));
        Step();
    }

    protected static void Type(string text)
    {
        Input.Post(new InputEvent(InputKind.Text, Text: text));
        Step();
    }
}
