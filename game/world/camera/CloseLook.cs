using System.Numerics;

/// <summary>How a camera comes close to something that the player shall see, stays for a while and steps back.</summary>
sealed class CloseLook
{
    const float ComingSeconds = 1.3f;

    Vector3 middle;
    float height;   // of the camera, there
    float stays;    // seconds
    float come;     // from 0 to 1

    /// <summary>It is close to something, or on its way there or back.</summary>
    public bool IsOn => stays > 0 || come > 0;

    float Nearness => come * come * (3 - 2 * come);

    public void Begin(Vector3 middle, float height, float seconds) => (this.middle, this.height, stays) = (middle, height, seconds);

    public void StepBack() => stays = 0;

    /// <summary>Is back at once.</summary>
    public void End() => (stays, come) = (0, 0);

    public void MoveOn()
    {
        if (!IsOn) return;
        stays = MathF.Max(stays - Time.Delta, 0);
        come = Math.Clamp(come + (stays > 0 ? Time.Delta : -Time.Delta) / ComingSeconds, 0, 1);
    }

    /// <summary>How high the camera stands that else would stand so high.</summary>
    public float HeightFrom(float usual) => float.Lerp(usual, height, Nearness);

    /// <summary>At what it looks in place of a point.</summary>
    public Vector3 MiddleFrom(Vector3 usual) => Vector3.Lerp(usual, middle with { Y = usual.Y }, Nearness);
}
