using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>Says which parts of the window are behind the buttons of its panel: the world shows nothing there that the player wants to see.</summary>
/// <remarks>While the panel is hidden it goes on saying where they were. They are back soon, and nobody shall stand there then.</remarks>
public sealed class ButtonPlaces : Component
{
    const float Renewal = 0.5f;   // seconds; buttons come and go, and glide to their places

    readonly List<Button> buttons = [];
    readonly List<(Vector2 Low, Vector2 High)> places = [];   // in parts of the window, from its lower left corner
    Vector2 window;
    double renews;
    float beside, below;

    static ButtonPlaces? Current => Sole<ButtonPlaces>.Instance;

    /// <summary>How much of the window they take at its sides, whichever is more, and at its lower edge; in parts of it.</summary>
    public static float Beside => Current?.beside ?? 0;
    public static float Below => Current?.below ?? 0;

    /// <summary>Whether one of them covers any of a part of the window.</summary>
    public static bool Cover(Vector2 low, Vector2 high)
    {
        if (Current is not { } here) return false;
        foreach (var place in here.places)
            if (low.X < place.High.X && high.X > place.Low.X && low.Y < place.High.Y && high.Y > place.Low.Y) return true;
        return false;
    }

    protected override void OnLateUpdate()
    {
        if (Get<Panel>() is { } panel && !panel.GetVisible() || Time.Now < renews && window == Screen.Size) return;
        Sole<ButtonPlaces>.Instance = this;
        (renews, window, beside, below) = (Time.Now + Renewal, Screen.Size, 0, 0);
        buttons.Clear();
        places.Clear();
        Object.GetAllBelow(buttons);
        foreach (var button in buttons) Add(button.Object.Rect);
    }

    /// <summary>It belongs to the edge of the window that has to give least for it.</summary>
    void Add(RectTransform button)
    {
        if (button.Object.GetAbove<Canvas>()?.Camera is not { } eye) return;
        var (low, high) = UITips.OnScreen(button, Vector2.Zero, eye);
        var place = (Low: low.AsVector2() / window, High: high.AsVector2() / window);
        places.Add(place);
        var (aside, under, over) = (MathF.Min(place.High.X, 1 - place.Low.X), place.High.Y, 1 - place.Low.Y);
        if (aside < MathF.Min(under, over)) beside = MathF.Max(beside, aside);
        else if (under < over) below = MathF.Max(below, under);
    }
}
