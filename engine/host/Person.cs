using System.Numerics;
using Engine.Drawing;

namespace Engine;

/// <summary>Plays the running world as a person would: looks, points, types and waits. For tests and tools.</summary>
public static class Person
{
    /// <summary>Lets time pass in frames of a sixtieth of a second.</summary>
    public static void Wait(float seconds)
    {
        for (var frames = MathF.Round(seconds / Time.FixedStep); frames > 0; frames--) World.Current.Step(Time.FixedStep);
    }

    /// <summary>Waits until something is so, and fails after that many seconds.</summary>
    public static void WaitUntil(string what, Func<bool> isSo, float seconds = 20)
    {
        for (var waited = 0f; !isSo(); waited += Time.FixedStep)
        {
            if (waited > seconds) throw new TimeoutException($"Waited {seconds} s in vain until {what}. The player reads: {string.Join(" | ", Reads())}");
            Wait(Time.FixedStep);
        }
    }

    /// <summary>Presses and releases in the middle of the object of that name or path, or with that text on it.</summary>
    public static void Click(string name)
    {
        var place = PlaceOf(name);
        if (!IsOnScreen(place)) throw new InvalidOperationException($"\"{name}\" is out of reach: it lies beside the screen, at {place}.");
        Click(place);
    }

    /// <summary>Clicks again and again until it is gone, as whoever wants to go on does.</summary>
    public static void ClickAway(string name)
    {
        while (Sees(name))
        {
            Click(name);
            Wait(1);
        }
    }

    public static void Click(Vector2 screen)
    {
        Drag(screen, screen, 0.05f);
    }

    /// <summary>Presses at one place, moves on and releases at the other.</summary>
    public static void Drag(Vector2 from, Vector2 to, float seconds)
    {
        Post(InputKind.PointerMove, from);
        Post(InputKind.PointerDown, from);
        Wait(Time.FixedStep);
        for (var gone = 0f; gone < seconds; gone += Time.FixedStep)
        {
            Post(InputKind.PointerMove, Vector2.Lerp(from, to, Math.Min(1, (gone + Time.FixedStep) / seconds)));
            Wait(Time.FixedStep);
        }
        Post(InputKind.PointerUp, to);
        Wait(Time.FixedStep);
    }

    public static void Type(string text)
    {
        Input.Post(new InputEvent(InputKind.Text, Text: text));
        Wait(Time.FixedStep);
    }

    /// <summary>Whether an object of that name or path is there, active and shown by a camera.</summary>
    public static bool Sees(string name) => Find(name) is not null;

    /// <summary>Whether it can be pressed: it isn't still on its way into the picture.</summary>
    public static bool Reaches(string name) => Sees(name) && IsOnScreen(PlaceOf(name));

    static bool IsOnScreen(Vector2 place) => place.X >= 0 && place.Y >= 0 && place.X <= Screen.Width && place.Y <= Screen.Height;

    /// <summary>Whether a camera shows the object.</summary>
    public static bool Shows(SceneObject thing) => CameraOn(thing) is not null;

    /// <summary>What a press there would meet in the interface.</summary>
    public static SceneObject? Under(Vector2 screen)
    {
        var hits = new List<Ui.Hit>();
        Ui.EventSystem.RaycastAll(screen, hits);
        return hits.Count > 0 ? hits[0].Object : null;
    }

    static SceneObject? Find(string name) => Scenes.FindObject(name, suits: static thing => CameraOn(thing) is not null);

    /// <summary>The texts on the screen, from back to front.</summary>
    public static List<string> Reads() => [.. TextsInView().Select(static text => text.Words)];

    static IEnumerable<(string Words, SceneObject Object)> TextsInView() =>
        from text in Scenes.FindAll<Ui.Text>()
        where text.IsRunning && CameraOn(text.Object) is not null && Ui.CanvasGroup.AlphaAt(text.Transform) > 0
        select (text.IsLiteral ? text.Content : Texts.Of(text.Content), text.Object);

    /// <summary>Where the middle of the object, or of the text, is on the screen, seen by the foremost camera that shows it.</summary>
    public static Vector2 PlaceOf(string name)
    {
        return PlaceOf(Find(name) ?? TextsInView().LastOrDefault(text => text.Words == name).Object ?? throw new InvalidOperationException($"There is no \"{name}\" to be seen."));
    }

    /// <inheritdoc cref="PlaceOf(string)"/>
    public static Vector2 PlaceOf(SceneObject seen)
    {
        var camera = CameraOn(seen)!;
        var middle = seen.Transform is RectTransform rect ? rect.ToWorld(new Vector3(rect.Middle, 0)) : seen.Transform.Position;
        var screen = camera.WorldToScreen(middle);
        return new Vector2(screen.X, screen.Y);
    }

    /// <summary>An interface element is seen where its canvas is.</summary>
    static Camera? CameraOn(SceneObject thing)
    {
        var layer = (thing.GetAbove<Ui.Canvas>()?.Object ?? thing).Layer;
        return Camera.All.FindLast(camera => camera.Target is null && (camera.Mask & 1 << layer) != 0);
    }

    static void Post(InputKind kind, Vector2 position) => Input.Post(new InputEvent(kind, position));
}
