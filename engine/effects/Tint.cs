using Engine.Drawing;

namespace Engine.Effects;

/// <summary>Colours all that is below its object, on top of the colour that each thing has.</summary>
public sealed class Tint : Component, IColored
{
    (IColored Shown, Color Own)[]? tinted;

    [Authored]
    public Color Color
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            tinted ??= [.. Object.GetAllBelow<IColored>(inactiveToo: true).Where(shown => shown != this).Select(static shown => (shown, shown.Color))];
            foreach (var (shown, own) in tinted) shown.Color = own * value;
        }
    } = Color.White;
}
