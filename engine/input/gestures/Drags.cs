using System.Numerics;

namespace Engine;

/// <summary>One finger drags. Told in each frame in which it moves.</summary>
public sealed class PanRecognizer : Recognizer
{
    Finger? finger;
    Vector2 last;
    bool isPanning;

    /// <summary>How far the finger goes before it counts.</summary>
    public float LeastDistance { get; init; } = 0.5f;

    /// <summary>How far the finger has moved in this frame, in pixels.</summary>
    public Vector2 Movement { get; private set; }

    /// <summary>Where the finger came down.</summary>
    public Vector2 Start { get; private set; }

    internal override void Follow(Fingers fingers)
    {
        Movement = default;
        var now = fingers.Down.Count == 1 ? fingers.Down[0] : null;
        if (now != finger)
        {
            if (isPanning) Complete();
            (finger, last, isPanning) = (now, now?.Position ?? default, false);
        }
        if (now is null) return;
        isPanning |= now.Strayed >= LeastDistance;
        if (isPanning) Movement = now.Position - last;
        (Start, Position, last) = (now.Start, now.Position, now.Position);
        if (Movement != default) Recognize();
    }
}

/// <summary>One finger passes quickly over the screen (a swipe).</summary>
public sealed class FlickRecognizer : Recognizer
{
    public float LeastDistance { get; set; } = 0.25f;

    /// <summary>In seconds.</summary>
    public float LongestTime { get; set; } = 0.25f;

    /// <summary>One of the eight ways: x and y are -1, 0 or 1.</summary>
    public Vector2 Direction { get; private set; }

    /// <summary>Centimetres a second.</summary>
    public float Speed { get; private set; }

    internal override void Follow(Fingers fingers)
    {
        if (fingers.Down.Count > 0 || fingers.Lifted is not [var finger] || finger.Held > LongestTime) return;
        var way = finger.Position - finger.Start;
        var distance = Fingers.Centimetres(way.Length());
        if (distance < LeastDistance) return;
        var eighth = MathF.Round(MathF.Atan2(way.Y, way.X) / (MathF.PI / 4)) * (MathF.PI / 4);
        Direction = new Vector2(MathF.Round(MathF.Cos(eighth)), MathF.Round(MathF.Sin(eighth)));
        (Speed, Position) = (distance / MathF.Max(finger.Held, Time.FixedStep), finger.Position);
        Recognize();
    }
}
