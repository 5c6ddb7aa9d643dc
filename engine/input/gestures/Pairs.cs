using System.Numerics;

namespace Engine;

/// <summary>What two fingers do together.</summary>
public abstract class PairRecognizer : Recognizer
{
    Finger? one, other;

    internal sealed override void Follow(Fingers fingers)
    {
        var (first, second) = fingers.Down.Count == 2 ? (fingers.Down[0], fingers.Down[1]) : (null, null);
        var apart = first is null ? default : second!.Position - first.Position;
        if (first != one || second != other)
        {
            if (one is not null) Complete();
            (one, other) = (first, second);
            if (first is not null) Begin(apart);
        }
        if (first is not null) Position = (first.Position + second!.Position) / 2;
        if (!Changes(first is null ? null : apart, fingers.Wheel)) return;
        Recognize();
        if (first is null) Complete();   // a step of the wheel is all there is to it
    }

    private protected abstract void Begin(Vector2 apart);

    private protected abstract bool Changes(Vector2? apart, float wheel);
}

/// <summary>Two fingers spread or close; a wheel does the same.</summary>
public sealed class PinchRecognizer : PairRecognizer
{
    const float WheelStep = 0.1f;

    float first, last;

    /// <summary>As a part of the first distance; less than 0 when they close.</summary>
    public float Spread { get; private set; }

    private protected override void Begin(Vector2 apart) => first = last = MathF.Max(apart.Length(), 1);

    private protected override bool Changes(Vector2? apart, float wheel)
    {
        Spread = wheel * WheelStep;
        if (wheel != 0) Position = Input.PointerPosition;
        if (apart is not { } now) return Spread != 0;
        Spread += (now.Length() - last) / first;
        last = now.Length();
        return Spread != 0;
    }
}

/// <summary>Two fingers turn about each other.</summary>
public sealed class RotationRecognizer : PairRecognizer
{
    float last;

    /// <summary>Degrees in this frame, against the clock.</summary>
    public float Turned { get; private set; }

    private protected override void Begin(Vector2 apart) => last = Angle(apart);

    private protected override bool Changes(Vector2? apart, float wheel)
    {
        Turned = apart is { } now ? MathF.IEEERemainder(Angle(now) - last, 360) : 0;
        last += Turned;
        return Turned != 0;
    }

    static float Angle(Vector2 way) => MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
}
