using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>The light beside it is the sun of its scene.</summary>
public sealed class NPCMainLight : Component
{
    protected override void OnStart() => Light.Sun = Get<Light>() ?? Light.Sun;
}

/// <summary>Tells all shaders of another light that makes things shine. The light beside it only carries the values.</summary>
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

/// <summary>Its object counts as a character with all that is below it.</summary>
public sealed class RunLayerForNPC : Component
{
    protected override void OnStart() => TransformUtil.SetLayerRecursively(Transform, LayerUtil.NPC);
}

/// <summary>A drawn thing that notes in the log who has touched it.</summary>
public sealed class Skeleton2DPropController : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer) => VXDebug.Log("2020-10-28 点击了：：" + Object.Name);
}
