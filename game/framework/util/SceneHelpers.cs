using Engine.Drawing;
using Engine.Ui;

/// <summary>Lets a finger tremble more before it drags where the screen is fine.</summary>
public sealed class DragThreshold : Component
{
    const float UsualDpi = 160;

    protected override void OnStart() =>
        EventSystem.DragThreshold = Math.Max(EventSystem.DragThreshold, MathF.Truncate(Screen.Dpi * EventSystem.DragThreshold / UsualDpi));
}

/// <summary>Keeps its object when other scenes are loaded.</summary>
public sealed class MessengerHelper : Component
{
    protected override void OnCreate() => Object.Keep();
}
