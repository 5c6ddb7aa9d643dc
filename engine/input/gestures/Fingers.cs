using System.Numerics;

namespace Engine;

/// <summary>A finger on the world, from where and when it came down.</summary>
sealed class Finger(int pointer, Vector2 start, double since)
{
    public int Pointer { get; } = pointer;
    public Vector2 Start { get; } = start;
    public Vector2 Position { get; private set; } = start;

    /// <summary>The farthest that it has been from where it came down, in centimetres.</summary>
    public float Strayed { get; private set; }

    /// <summary>How long it has been down, in seconds.</summary>
    public float Held { get; private set; }

    public bool Touches => Pointer != Input.RightButton;

    public void Follow(Vector2 to, double moment)
    {
        (Position, Held) = (to, (float)(moment - since));
        Strayed = MathF.Max(Strayed, Fingers.Centimetres(Vector2.Distance(Start, to)));
    }
}

/// <summary>The fingers on the world, followed once a frame through all that has happened since the last one.</summary>
sealed class Fingers
{
    int frame = -1;

    public Fingers()
    {
        World.Current.Each(FrameMoment.Input, static () => _ = Current);
        (Pan, Pinch) = (new PanRecognizer(), new PinchRecognizer());
    }

    public static Fingers Current
    {
        get
        {
            var fingers = PerWorld<Fingers>.Current;
            if (fingers.frame != Time.Frame) fingers.Follow();
            return fingers;
        }
    }

    public PanRecognizer Pan { get; }
    public PinchRecognizer Pinch { get; }
    public List<Recognizer> Recognizers { get; } = [];
    public bool IncludesUi { get; set; }

    public List<Finger> Down { get; } = [];

    /// <summary>Those that have left in this frame.</summary>
    public List<Finger> Lifted { get; } = [];

    /// <summary>How far the wheel was turned in this frame.</summary>
    public float Wheel { get; private set; }

    public static float Centimetres(float pixels) => pixels / Drawing.Screen.Dpi * 2.54f;

    void Follow()
    {
        frame = Time.Frame;
        Wheel = 0;
        Lifted.Clear();
        foreach (ref readonly var happened in Input.Events) Take(happened);
        foreach (var finger in Down) finger.Follow(Input.TouchPosition(finger.Pointer), Time.RealNow);

        Pan.Follow(this);
        Pinch.Follow(this);
        for (var i = 0; i < Recognizers.Count; i++) Recognizers[i].Follow(this);   // what one tells may end them all
    }

    void Take(in InputEvent happened)
    {
        if (happened.Kind == InputKind.PointerUp && Find(happened.Pointer) is { } lifted)
        {
            lifted.Follow(happened.Position, happened.Moment);
            Down.Remove(lifted);
            Lifted.Add(lifted);
        }
        if (happened.IsOnUi && !IncludesUi) return;
        if (happened.Kind == InputKind.PointerDown && Find(happened.Pointer) is null) Down.Add(new Finger(happened.Pointer, happened.Position, happened.Moment));
        if (happened.Kind == InputKind.Wheel) Wheel += happened.Wheel;
    }

    Finger? Find(int pointer)
    {
        foreach (var finger in Down)
            if (finger.Pointer == pointer) return finger;
        return null;
    }
}
