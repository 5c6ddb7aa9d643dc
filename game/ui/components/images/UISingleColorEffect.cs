using Engine.Drawing;
using Engine.Ui;

/// <summary>Shows only the shape of the graphic on its object, in one colour, while it is enabled.</summary>
public sealed class UISingleColorEffect : Component
{
    Material? oldMaterial;

    [Authored] public Color color = Color.White;

    protected override void OnEnable()
    {
        if (Get<Graphic>() is not { } graphic) return;
        oldMaterial = graphic.Material;
        graphic.Material = new Material("UI/UISingleColorEffect");
        graphic.Material.Set("_Color", color);
    }

    protected override void OnDisable() => Get<Graphic>()?.Material = oldMaterial;
}
