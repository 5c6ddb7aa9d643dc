/// <summary>Tells scripts of drags on the world, and lets the turning run out after them.</summary>
public sealed class TouchRotateInertiaController : Component
{
    const float Still = 0.1f;

    float inertia;

    [Authored] public float rotateSpeed = 100;

    /// <summary>In how many ticks of 1/60 s the turning loses most of its speed.</summary>
    [Authored] public float attenuation = 10;
    [Authored] public string rotateEventName = "onRotate";

    /// <summary>Drags on the interface count too.</summary>
    [Authored] public bool disResponseUI;

    protected override void OnEnable() => Gestures.IncludesUi |= disResponseUI;

    protected override void OnDisable()
    {
        inertia = 0;
        if (disResponseUI) Gestures.IncludesUi = false;
    }

    protected override void OnUpdate()
    {
        inertia += Gestures.Pan.X;
        if (inertia == 0) return;
        inertia = MathF.Abs(inertia) < Still ? 0 : inertia * MathF.Pow(1 - 1 / attenuation, Time.Delta / Time.FixedStep);
        LuaService.Instance.FireEvent(rotateEventName, -1, inertia * Time.Delta * rotateSpeed);
    }
}

/// <summary>Tells scripts how much two fingers spread, or the wheel turns.</summary>
public sealed class PinchRecongnizerController : Component
{
    [Authored] public float scaleValue = 1;
    [Authored] public string pinchEventName = "defulaPinchEvent";

    protected override void OnUpdate()
    {
        if (Gestures.Pinch is not 0 and var spread) LuaService.Instance.FireEvent(pinchEventName, scaleValue * spread);
    }
}
