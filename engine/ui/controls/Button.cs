using System.Numerics;

namespace Engine.Ui;

/// <summary>Does something when it is clicked.</summary>
public sealed class Button : Selectable, IPointerClick
{
    public event Action? Clicked;

    /// <summary>A swipe across it is no click.</summary>
    [Authored] public bool OnlyTaps { get; set; }

    public void OnPointerClick(PointerEvent pointer)
    {
        if (!OnlyTaps || Vector2.Distance(pointer.Position, pointer.PressPosition) < EventSystem.DragThreshold) Click();
    }

    /// <summary>Acts as if it were clicked; nothing happens while the button is off.</summary>
    public void Click()
    {
        if (IsInteractable) Clicked.Tell(this);
    }
}
