using System.Numerics;

// How the camera comes close to something that is shown to the player, and steps back when they have seen it.
public sealed partial class NewWorldCameraController
{
    const float ComingTime = 1.3f;   // seconds
    const float Rests = 2.5f;        // seconds after the player has aimed at something, or could
    const float Closest = 0.8f;      // of the way from the player's own height down to the lowest
    const float Signs = 0.14f, Buttons = 0.21f, Aside = 0.06f;   // parts of the screen where something could be covered or overlooked

    const float Beside = 2.5f, Behind = 11;   // units that are seen of the home, too

    Vector3 shown, next;   // what the camera looks at, and what it is on the way to
    float stays, come;     // seconds; from 0 to 1
    float closeness, nextCloseness;   // how much of the way down it goes
    double restsUntil;
    bool isLate;   // it has let the character go on alone, and isn't with them yet

    /// <summary>It is close to something that is shown, or on its way there or back.</summary>
    public bool IsNear => stays > 0 || come > 0;

    float Nearness => come * come * (3 - 2 * come);

    /// <summary>Comes close for so many seconds, but only as long as all of a box stays in sight. Whoever moves the camera ends that.</summary>
    /// <returns>False where the box is too large for that.</returns>
    public bool Show(in Bounds all, float seconds)
    {
        var (height, middle) = ViewOf(Surrounded(all), Aside, Signs, Buttons);
        var nearest = Math.Clamp((OwnHeight - height) / (OwnHeight - row.min_height), 0, Closest);
        if (!(nearest > 0))
        {
            StepBack();
            return false;
        }
        if (come == 0) (shown, closeness) = (middle, nearest);
        (next, nextCloseness, stays) = (middle, nearest, seconds);
        return true;
    }

    /// <summary>At home the player wants to see where it stands, and rather the rooms around it than the lawn.</summary>
    Bounds Surrounded(in Bounds all)
    {
        if (!isFamiliar || Whole == default) return all;
        var (first, last) = Parts;
        var (left, right) = (all.Min with { X = all.Min.X - Beside }, all.Max + new Vector3(Beside, 0, Behind));
        return all.Join(new Bounds(Vector3.Clamp(left, first.Min, last.Max), Vector3.Clamp(right, first.Min, last.Max)));
    }

    public void StepBack() => (stays, isReturning) = (0, false);

    /// <summary>Neither comes nearer nor follows anybody for a moment: the player is about to touch something.</summary>
    public void KeepStill() => (restsUntil, isLate) = (Time.Now + Rests, true);

    void GoNear()
    {
        if (stays <= 0 && come == 0 || Time.Now < restsUntil) return;
        stays -= Time.Delta;
        come = Math.Clamp(come + (stays > 0 ? Time.Delta : -Time.Delta) / ComingTime, 0, 1);
        var left = MathF.Exp(-Speed * Time.Delta);
        (shown, closeness) = (Vector3.Lerp(next, shown, left), float.Lerp(nextCloseness, closeness, left));
    }
}
