namespace Engine.Ui;

/// <summary>Does something when it is clicked.</summary>
public sealed class Button : Selectable, IPointerClick
{
    public event Action? Clicked;

    public void OnPointerClick(PointerEvent pointer) => Click();

    /// <summary>Acts as if it were clicked; nothing happens while the button is off.</summary>
    public void Click()
    {
        if (IsInteractable) Clicked.Tell(this);
    }
}
