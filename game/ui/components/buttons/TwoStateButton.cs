using Engine.Ui;

/// <summary>A button with one picture for on and one for off.</summary>
public sealed class TwoStateButton : Component
{
    [Authored(Required = true)] public Image? Enable;
    [Authored(Required = true)] public Image? Disable;
    [Authored(Required = true)] public Button? CurrButton;

    public void SetEnable() => Show(Enable!, Disable!);

    public void SetDisable() => Show(Disable!, Enable!);

    void Show(Image shown, Image hidden)
    {
        CurrButton!.Face = shown;
        (shown.Object.ActiveSelf, hidden.Object.ActiveSelf) = (true, false);
    }
}
