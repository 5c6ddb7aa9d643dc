using System.Numerics;

// How the camera comes close to something that is shown to the player, and steps back when they have seen it.
public sealed partial class NewWorldCameraController
{
    const float ComingTime = 1.3f;   // seconds
    const float Rests = 2.5f;        // seconds after the player has aimed at something, or could
    const float Closest = 0.8f;      // of the way down to the lowest point
    const float Speed = 4;
    const float Signs = 0.14f, Aside = 0.06f;   // parts of the screen where something could be covered or overlooked

    Vector3 shown, next;   // what the camera looks at, and what it is on the way to
    float stays, come;     // seconds; from 0 to 1
    float low, nextLow;   // how high it stands there
    double restsUntil, goesOnUntil;
    float? turnedBefore;   // how the player had turned it before somebody was taken for a picture
    (Vector3 Place, Quaternion Turn)? unframed;   // where it stood before a picture
    bool isLate;   // it has let the character go on alone, and isn't with them yet

    /// <summary>It is close to something that is shown, or on its way there or back.</summary>
    public bool IsNear => stays > 0 || come > 0;

    /// <summary>The same below, where wide windows have less height for as much.</summary>
    float Buttons => WorldCamera.Aspect > 1 ? 0.28f : 0.21f;

    float Nearness => come * come * (3 - 2 * come);

    /// <summary>Comes close for so many seconds, but only as long as all of a box stays in sight. Whoever moves the camera ends that.</summary>
    /// <param name="closest">How far it may come of the way down to the lowest point at which players can leave it.</param>
    /// <returns>False where the box is too large for that.</returns>
    public bool Show(in Bounds all, float seconds, float closest = Closest)
    {
        var box = all;
        TurnUntilSeen(all, delta => ViewOf(box, Aside, Signs, Buttons, row.horizontal_degree + delta) is var (height, middle) ? middle + PoseAt(height, row.horizontal_degree + delta) - look_at_transform!.Position : default);
        var (height, middle) = NearViewOf(all, closest);
        if (height >= OwnHeight)
        {
            StepBack();
            return false;
        }
        (next, nextLow, stays) = (middle, height, seconds);
        if (come == 0) (shown, low) = (next, nextLow);
        return true;
    }

    /// <summary>Whoever stands at the edge of a garden has its middle behind them, not beside, until nobody is given: then it turns back to where the player had it.</summary>
    public void TurnBehind(Vector3? somebody)
    {
        const float far = 6;   // units before the middle; from nearer it turns less, for gardens are made to be seen from one side
        cur_horizontal_angle_delta = turnedBefore ?? cur_horizontal_angle_delta;
        turnedBefore = somebody is null ? null : cur_horizontal_angle_delta;
        if (somebody is not { } place || !CheckTaskCompleteRoa()) return;
        var (side, front) = MathF.SinCos(float.DegreesToRadians(row.horizontal_degree));
        var (before, beside) = (place.X * front + place.Z * side, place.Z * front - place.X * side);
        cur_horizontal_angle_delta = Limit(float.RadiansToDegrees(MathF.Atan2(beside, MathF.Max(before, far))));
    }

    /// <summary>For one picture it stands where a photographer would: hardly above somebody's head, with the garden behind them. Without anybody, or where something hides them, it is back where it was.</summary>
    public void Frame(Vector3? somebody)
    {
        const float tall = 2, above = 1.9f;         // units: of a person, and of the eye over the picture's middle
        const float wide = 0.45f, narrow = 0.28f, middle = 0.36f;   // parts of the picture's height: how much a person takes, and what lies between the ground and the middle
        if (unframed is { } own) (Transform.Position, Transform.Rotation, unframed) = (own.Place, own.Turn, null);
        if (somebody is not { } place) return;
        var high = tall / (WorldCamera.Aspect < 1 ? narrow : wide);
        var aim = place + Vector3.UnitY * high * middle;
        var eye = aim + Vector3.UnitY * above - Unit(Transform.Forward with { Y = 0 }) * (high / 2 / MathF.Tan(float.DegreesToRadians(WorldCamera.UprightAngle / 2)));
        if (CameraOcclusionDetection.IsHidden(Bounds.Around(place + Vector3.UnitY * (tall / 2), new Vector3(tall / 2, tall, tall / 2)), eye)) return;
        unframed = (Transform.Position, Transform.Rotation);
        (Transform.Position, Transform.Forward) = (eye, aim - eye);
    }

    /// <summary>From where it looks at a box when it shows it.</summary>
    public Vector3 EyeFor(in Bounds all)
    {
        var (height, middle) = NearViewOf(all, Closest);
        return middle + PoseAt(height, Angle) - look_at_transform!.Position;
    }

    /// <summary>How high it stands to show a box, and the point at which it looks.</summary>
    (float Height, Vector3 Middle) NearViewOf(in Bounds all, float closest)
    {
        var (height, middle) = ViewOf(all, Aside, Signs, Buttons, Angle);
        return (MathF.Min(MathF.Max(height, float.Lerp(defaultCameraHeight, row.min_height, closest)), OwnHeight), middle);
    }

    public void StepBack() => stays = 0;

    /// <summary>Neither comes nearer nor follows anybody for a moment: the player is about to touch something.</summary>
    public void KeepStill()
    {
        if (Time.Now >= goesOnUntil) (restsUntil, isLate) = (Time.Now + Rests, true);
    }

    /// <summary>For so many seconds it waits for nothing: the player has asked for what it shows.</summary>
    public void GoOn(float seconds) => (restsUntil, goesOnUntil) = (0, Time.Now + seconds);

    void GoNear()
    {
        if (stays <= 0 && come == 0 || Time.Now < restsUntil) return;
        stays -= Time.Delta;
        if (come == 0 && stays <= 0) return;
        come = Math.Clamp(come + (stays > 0 ? Time.Delta : -Time.Delta) / ComingTime, 0, 1);
        var left = MathF.Exp(-Speed * Time.Delta);
        (shown, low) = (Vector3.Lerp(next, shown, left), float.Lerp(nextLow, low, left));
    }
}
