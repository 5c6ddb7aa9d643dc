using Engine.Drawing;
using Engine.Motion;

/// <summary>Shows parts of an object in another shader while it is built up, and lets a light come on at the end.</summary>
/// <remarks>Whoever moves the object raises the events, whose names end in the object's <see cref="SceneObject.Number"/>.</remarks>
public sealed class OutLineEffectEnd : Component
{
    const float LightSeconds = 0.2f;

    readonly Dictionary<MeshRenderer, Material> usual = [];
    float lightInstance;

    [Authored(Required = true)] public string outlineSD = "";
    [Authored] public List<MeshRenderer> rds = [];
    [Authored] public Light? d_light;

    protected override void OnCreate() => lightInstance = d_light?.Brightness ?? 0;

    protected override void OnEnable() => Listen(true);

    protected override void OnDisable() => Listen(false);

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, GameEventDefine.OutLineBegain + Object.Number, HandleOutlineBegain);
        GameEventManager.Instance.Listen(isOn, GameEventDefine.OutLineEnd + Object.Number, HandleOutlineEnd);
    }

    void HandleOutlineBegain(GameEventArgs? arg)
    {
        foreach (var shown in rds)
        {
            if (!shown.Alive() || !usual.TryAdd(shown, shown.Material)) continue;
            shown.Material = shown.Material.Copy(outlineSD);   // others may be made of the same
            shown.Material.Blend = Blend.Cover;
        }
    }

    void HandleOutlineEnd(GameEventArgs? arg)
    {
        foreach (var (shown, material) in usual) shown.OrNone()?.Material = material;
        usual.Clear();
        if (!d_light.Alive()) return;
        d_light.Object.ActiveSelf = true;
        Tween.Value(d_light.Brightness, lightInstance, LightSeconds, brightness => d_light.Brightness = brightness).Of(d_light);
    }
}
