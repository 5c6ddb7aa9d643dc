using Engine.Drawing;

/// <summary>Lets an object of the garden shine as long as the player chooses what happens with it.</summary>
public sealed class Highlight : Component
{
    const string _CloseEffectColor = "_CloseEffectColor";   // 0 shines, 1 is as usual

    readonly List<(MeshRenderer Part, Material Usual)> parts = [];

    public static void Toggle(SceneObject thing, bool isOn)
    {
        if (isOn && thing.Get<Highlight>() is null) thing.Add<Highlight>();
        else if (!isOn) thing.Get<Highlight>()?.DestroyNow();
    }

    /// <summary>Others are made of the same materials, so the object gets its own.</summary>
    protected override void OnCreate()
    {
        foreach (var part in Object.GetAllBelow<MeshRenderer>(inactiveToo: true))
        {
            parts.Add((part, part.Material));
            part.Material = part.Material.Copy();
            part.Material.Set(_CloseEffectColor, 0f);
        }
    }

    protected override void OnDestroy()
    {
        foreach (var (part, usual) in parts) part.OrNone()?.Material = usual;
    }
}
