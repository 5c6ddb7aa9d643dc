using System.Numerics;

// How the camera comes close to something that is shown to the player, and steps back when they have seen it.
public sealed partial class NewWorldCameraController
{
    const float ComingTime = 1.3f;   // seconds
    const float Closest = 0.8f;      // of the way from the player's own height down to the lowest

    Vector3 shown, next;   // what the camera looks at, and what it is on the way to
    float stays, come;     // seconds; from 0 to 1

    float Nearness => come * come * (3 - 2 * come);

    /// <summary>Comes close to a place for so many seconds. Whoever moves the camera ends that.</summary>
    public void Show(Vector3 place, float seconds)
    {
        if (come == 0) shown = place;
        (next, stays) = (place, seconds);
    }

    public void StepBack() => stays = 0;

    void GoNear()
    {
        if (stays <= 0 && come == 0) return;
        stays -= Time.Delta;
        come = Math.Clamp(come + (stays > 0 ? Time.Delta : -Time.Delta) / ComingTime, 0, 1);
        shown = Vector3.Lerp(next, shown, MathF.Exp(-Speed * Time.Delta));
    }
}
