namespace Engine;

/// <summary>A finger touches the same place once or several times, and leaves at once.</summary>
public sealed class TapRecognizer : Recognizer
{
    const float Pause = 0.4f;   // seconds, at most, between two touches that belong together

    int count;
    double last;

    public int Taps { get; init; } = 1;

    /// <summary>In seconds.</summary>
    public float LongestTime { get; init; } = 0.5f;
    public float MostMovement { get; init; } = 1;

    internal override void Follow(Fingers fingers)
    {
        if (fingers.Lifted.Count == 0) return;
        var finger = fingers.Lifted[0];
        var isTap = fingers.Down.Count == 0 && fingers.Lifted.Count == 1 && finger.Touches && finger.Held <= LongestTime && finger.Strayed <= MostMovement;
        count = !isTap ? 0 : Time.RealNow - last <= Pause + finger.Held ? count + 1 : 1;
        last = Time.RealNow;
        if (count < Taps) return;
        (count, Position) = (0, finger.Position);
        Recognize();
    }
}

/// <summary>Fingers stay down in one place (a long press).</summary>
public sealed class PressRecognizer : Recognizer
{
    bool isOver, isPressed;   // over: nothing more comes of these fingers

    /// <summary>Seconds until it counts.</summary>
    public float Duration { get; init; } = 0.5f;
    public float MostMovement { get; init; } = 1;

    internal override void Follow(Fingers fingers)
    {
        if (fingers.Down is not [var finger, ..])
        {
            if (isPressed) Complete();
            isOver = isPressed = false;
            return;
        }
        if (isOver || isPressed) return;
        foreach (var down in fingers.Down) isOver |= down.Strayed > MostMovement || !down.Touches;
        if (isOver || finger.Held < Duration) return;
        (isPressed, Position) = (true, finger.Position);
        Recognize();
    }
}

/// <summary>A first finger comes down on the world; it is completed when the last one has left.</summary>
public sealed class TouchRecognizer : Recognizer
{
    bool isTouched;

    internal override void Follow(Fingers fingers)
    {
        var isDown = fingers.Down.Count > 0;
        if ((isDown || fingers.Lifted.Count > 0) && !isTouched)
        {
            Position = isDown ? fingers.Down[0].Position : fingers.Lifted[0].Position;
            isTouched = true;
            Recognize();
        }
        if (isDown || !isTouched) return;
        isTouched = false;
        Complete();
    }
}
