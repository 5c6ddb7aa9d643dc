using Engine.Ui;

/// <summary>Lets a control be heard when it is clicked.</summary>
public sealed class ClickSound : Component, IPointerClick
{
    [Authored] public int clickAudio = 20004;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (Get<Selectable>() is { IsInteractable: true }) AudioManager.Instance.PlayAudio(clickAudio);
    }
}
