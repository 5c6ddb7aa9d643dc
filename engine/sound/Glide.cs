/*
 * Moves a value in a straight line towards a target, as Advance is called with the time that has
 * passed.
 */
namespace Engine.Sound;

/// <summary>A number on its way to another.</summary>
struct Glide(float value)
{
    float target = value, speed;

    public float Value { get; private set; } = value;

    /// <summary>Seconds until it is there.</summary>
    public readonly float Left => speed > 0 ? Math.Abs(target - Value) / speed : 0;

    public void To(float wanted, float seconds)
    {
        // From 1 to 0 in 0.5 seconds gives speed 2, so Advance(0.1f) leads to 0.8.
        target = wanted;
        speed = seconds > 0 ? Math.Abs(wanted - Value) / seconds : 0;
        if (seconds <= 0) Value = wanted;
    }

    public void Advance(float seconds)
    {
        var left = target - Value;
        Value = Math.Abs(left) <= speed * seconds ? target : Value + Math.Sign(left) * speed * seconds;
    }
}
