using System.Numerics;

namespace Engine;

/// <summary>What fingers on the world do together in this frame. A mouse drags too, and its wheel spreads.</summary>
/// <remarks>Fingers that came down on the interface don't count. Whoever wants to know asks in every frame.</remarks>
public static class Gestures
{
    /// <summary>How far a single finger has dragged, in pixels; it has to go half a centimetre first.</summary>
    public static Vector2 Pan => Fingers.Current.Pan;

    /// <summary>How much two fingers have spread, as a part of their first distance; less than 0 when they close.</summary>
    public static float Pinch => Fingers.Current.Pinch;

    /// <summary>Fingers on the interface count too.</summary>
    public static bool IncludesUi { get => PerWorld<Fingers>.Current.IncludesUi; set => PerWorld<Fingers>.Current.IncludesUi = value; }
}

sealed class Fingers
{
    const float PanStart = 0.5f / 2.54f;   // inches
    const float WheelStep = 0.1f;

    readonly List<int> down = [];
    Vector2 start, last;
    float firstDistance, distance;
    int frame;
    bool isPanning;

    public bool IncludesUi;
    public Vector2 Pan { get; private set; }
    public float Pinch { get; private set; }

    public static Fingers Current
    {
        get
        {
            var fingers = PerWorld<Fingers>.Current;
            if (fingers.frame != Time.Frame) fingers.Follow();
            return fingers;
        }
    }

    void Follow()
    {
        (frame, Pan, Pinch) = (Time.Frame, default, 0);
        var count = down.Count;
        foreach (ref readonly var happened in Input.Events)
        {
            if (happened.Kind == InputKind.PointerUp) down.Remove(happened.Pointer);
            if (happened.IsOnUi && !IncludesUi) continue;
            if (happened.Kind == InputKind.PointerDown) down.Add(happened.Pointer);
            if (happened.Kind == InputKind.Wheel) Pinch += happened.Wheel * WheelStep;
        }
        if (down.Count != count) Begin();
        if (down.Count == 1) Drag(Input.TouchPosition(down[0]));
        if (down.Count == 2) Spread(Apart);
    }

    float Apart => Vector2.Distance(Input.TouchPosition(down[0]), Input.TouchPosition(down[1]));

    void Begin()
    {
        isPanning = false;
        if (down.Count == 1) start = last = Input.TouchPosition(down[0]);
        if (down.Count == 2) firstDistance = distance = MathF.Max(Apart, 1);
    }

    void Drag(Vector2 to)
    {
        isPanning |= Vector2.Distance(start, to) >= PanStart * Drawing.Screen.Dpi;
        if (isPanning) Pan = to - last;
        last = to;
    }

    void Spread(float to)
    {
        Pinch += (to - distance) / firstDistance;
        distance = to;
    }
}
