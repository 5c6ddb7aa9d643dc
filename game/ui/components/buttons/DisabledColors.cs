using Engine.Ui;

/// <summary>Colours a part of a button while the button is off.</summary>
public abstract class DisabledColors : Component
{
    bool interactable = true, started;

    /// <summary>What the part looks like while the button is off.</summary>
    [Authored] public Color color = Color.Black;

    public void SetInteractable(bool value)
    {
        interactable = value;
        if (started) Paint(interactable);
    }

    protected override void OnStart()
    {
        started = true;
        RememberNormal();
        Paint(interactable);
    }

    protected abstract void RememberNormal();
    protected abstract void Paint(bool normal);
}

public sealed class ButtonDisableImageColor : DisabledColors
{
    Color normalImageColor;

    [Authored] public Image? ColorImage;

    protected override void RememberNormal() => normalImageColor = ColorImage?.Color ?? default;

    protected override void Paint(bool normal)
    {
        if (ColorImage.Alive()) ColorImage.Color = normal ? normalImageColor : color;
    }
}

/// <summary>Colours a label and its shadow.</summary>
public sealed class ButtonDisableTextColor : DisabledColors
{
    Color normalTextColor, normalShadowColor;

    [Authored] public Text? ColorText;
    [Authored] public Color ShadowColor = Color.Black;

    protected override void RememberNormal() =>
        (normalTextColor, normalShadowColor) = (ColorText?.Color ?? default, ColorText?.ShadowColor ?? default);

    protected override void Paint(bool normal)
    {
        if (ColorText.Alive()) (ColorText.Color, ColorText.ShadowColor) = normal ? (normalTextColor, normalShadowColor) : (color, ShadowColor);
    }
}

/// <summary>Takes the colours of a button with all that is on it.</summary>
public sealed class ButtonDisableGrey : DisabledColors
{
    protected override void RememberNormal() { }

    protected override void Paint(bool normal)
    {
        foreach (var part in Object.GetAllBelow<Graphic>(inactiveToo: true)) part.Grey = normal ? 0 : 1;
    }
}
