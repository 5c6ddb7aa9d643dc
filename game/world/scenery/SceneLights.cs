using System.Numerics;
using Engine.Drawing;

/// <summary>Makes its light the sun of the scene, for good.</summary>
public sealed class NPCMainLight : Component
{
    protected override void OnStart() => Light.Sun = Get<Light>();
}

/// <summary>Tells shaders of a second light, which makes things gleam but doesn't shine on them.</summary>
public sealed class ObjectAddSpecularLightData : Component
{
    Light? light;

    protected override void OnStart()
    {
        light = Get<Light>();
        light?.Enabled = false;
    }

    protected override void OnUpdate()
    {
        Material.Common.Set("_AddSpecularLightDirectionWS", new Vector4(-Transform.Forward, 0));
        Material.Common.Set("_AddSpecularLightColor", light?.Color ?? Color.Black);
        Material.Common.Set("_AddSpecularLightIntensity", light?.Brightness ?? 0);
    }
}
