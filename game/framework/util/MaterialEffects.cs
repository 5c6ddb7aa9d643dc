using System.Numerics;
using Engine.Drawing;

/// <summary>Hands a value that clips can move to the shader of a material.</summary>
public sealed class QmSetVector4Effect : Component
{
    [Authored] public Vector4 vectorValue { get; set; }

    /// <summary>What the shader calls it.</summary>
    [Authored] public string propertyName = "";
    [Authored] public Material? qm;

    protected override void OnLateUpdate()
    {
        if (propertyName != "") qm?.Set(propertyName, vectorValue);
    }
}

/// <summary>Lets a lamp shine in the shape of a star on shaders that know such light: 0 is round, 1 a star with deep notches.</summary>
public sealed class AddLightData : Component
{
    [Authored]
    public float starAttenuation
    {
        get;
        set
        {
            field = value;
            Shape();
        }
    }

    protected override void OnEnable() => Shape();

    void Shape() => Get<Light>()?.Extra = starAttenuation;
}

/// <summary>Lets materials cut off what stands beyond a plane, when the event says so.</summary>
public sealed class SwithPlaneClip : Component
{
    const string EventName = "SwithPlaneClipEffect";

    [Authored] public List<Material> mts = [];

    protected override void OnEnable() => GameEventManager.Instance.RegisterEvent(EventName, OnSwitch);

    protected override void OnDisable() => GameEventManager.Instance.UnregisterEvent(EventName, OnSwitch);

    void OnSwitch(GameEventArgs? args)
    {
        foreach (var material in mts) material.Set("ActiveClip", args is GameEventDefine.FloatArg { value: > 0 } ? 1 : 0);
    }
}
