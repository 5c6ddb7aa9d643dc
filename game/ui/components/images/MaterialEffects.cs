using Engine.Drawing;
using Engine.Ui;

/// <summary>Gives the graphic on its object another look while it is enabled.</summary>
public abstract class MaterialEffect : Component
{
    Material? oldMaterial;

    protected abstract Material Look { get; }

    protected override void OnEnable()
    {
        if (Get<Graphic>() is { } graphic) (oldMaterial, graphic.Material) = (graphic.Material, Look);
    }

    protected override void OnDisable() => Get<Graphic>()?.Material = oldMaterial;
}

/// <summary>Shows only the shape of a graphic, in one colour.</summary>
public sealed class UISingleColorEffect : MaterialEffect
{
    [Authored] public Color color = Color.White;

    protected override Material Look
    {
        get
        {
            var look = new Material("UI/UISingleColorEffect");
            look.Set("_Color", color);
            return look;
        }
    }
}

/// <summary>Lets a light run over a graphic again and again: something waits there.</summary>
public sealed class UIGlint : MaterialEffect
{
    static readonly Material Glinting = new("UI/Glint") { Name = "Glint" };

    protected override Material Look => Glinting;
}
