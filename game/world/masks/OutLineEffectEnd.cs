using Engine.Drawing;
using Engine.Motion;

/// <summary>Shows things in another material while their object comes up, then brings a light back.</summary>
public sealed class OutLineEffectEnd : Component
{
    const float SecondsOfLight = 0.2f;

    readonly List<Material> normal = [];
    float lightInstance;

    [Authored] public Material? outline;
    [Authored] public Light? d_light;
    [Authored] public List<MeshRenderer> rds = [];

    protected override void OnCreate()
    {
        normal.AddRange(rds.Select(static shown => shown.Material));
        lightInstance = d_light?.Brightness ?? 0;
    }

    /// <summary>The object begins to come up.</summary>
    public void HandleOutlineBegain()
    {
        if (outline is null) return;
        foreach (var shown in rds) shown.Material = outline;
    }

    public void HandleOutlineEnd()
    {
        for (var at = 0; at < rds.Count; at++) rds[at].Material = normal[at];
        if (!d_light.Alive()) return;
        var light = d_light!;
        light.Object.ActiveSelf = true;
        Tween.Value(light.Brightness, lightInstance, SecondsOfLight, now => light.Brightness = now);
    }
}
