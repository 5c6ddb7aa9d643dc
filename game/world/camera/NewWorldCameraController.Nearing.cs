using System.Numerics;

// How the camera comes close to something that is shown to the player, and steps back when they have seen it.
public sealed partial class NewWorldCameraController
{
    const float ComingTime = 1.3f;   // seconds
    const float Lingers = 6;         // seconds, in which the player at home may tap the next thing beside the last one
    const float Rests = 2.5f;        // seconds after the player has aimed at something, or could
    public const float Closest = 0.8f;     // of the way down to the lowest point
    const float Signs = 0.14f, Aside = 0.06f;   // parts of the screen where something could be covered or overlooked

    const float Beside = 0.6f, Behind = 1.2f;   // units that are seen of the home, too;
    const float InWide = 1.5f;   // times the shape of a wide window: there is room for more on both sides

    Vector3 shown, next;   // what the camera looks at, and what it is on the way to
    float stays, come;     // seconds; from 0 to 1
    float low, nextLow;   // how high it stands there
    double restsUntil, goesOnUntil;
    double returnsAt;   // when the whole home comes back into the picture
    bool isKept;   // the player has asked for what is shown
    float? turnedBefore;   // how the player had turned it before somebody was taken for a picture
    (Vector3 Place, Quaternion Turn)? unframed;   // where it stood before a picture
    bool isLate;   // it has let the character go on alone, and isn't with them yet

    /// <summary>It is close to something that is shown, or on its way there or back.</summary>
    public bool IsNear => stays > 0 || come > 0;

    /// <summary>The same below, where wide windows have less height for as much.</summary>
    float Buttons => WorldCamera.Aspect > 1 && !IsHome ? 0.28f : 0.21f;

    float Nearness => come * come * (3 - 2 * come);

    /// <summary>Homes are seen whole at first, and best from there: what is shown in them is seen from that side and that height on, wherever the player has moved the camera meanwhile.</summary>
    bool IsHome => Whole != default;

    /// <summary>How far the player has turned the camera. That is undone while it is near to something at home.</summary>
    float Turned(bool isNear) => IsHome ? cur_horizontal_angle_delta - MathF.IEEERemainder(cur_horizontal_angle_delta, 360) * (isNear ? 1 : Nearness) : cur_horizontal_angle_delta;

    /// <summary>Comes close for so many seconds, but only as long as all of a box stays in sight, or where the player lives at least its middle. Whoever moves the camera ends that.</summary>
    /// <param name="closest">How far it may come of the way down to the lowest point at which players can leave it.</param>
    /// <returns>False where the box is too large for that, or while the player looks at all that they have arranged.</returns>
    public bool Show(in Bounds all, float seconds, float closest = Closest)
    {
        if (isAdmired) return false;
        var box = all;
        TurnUntilSeen(all, delta => ViewOf(box, Aside, Signs, Buttons, row.horizontal_degree + delta) is var (height, middle) ? middle + PoseAt(height, row.horizontal_degree + delta) - look_at_transform!.Position : default);
        var (height, middle) = NearViewOf(all, closest);
        if (!(height < Start || isFamiliar))
        {
            StepBack();
            return false;
        }
        (next, nextLow, stays, isKept) = (middle, height, seconds, false);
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
        return middle + PoseAt(height, NearAngle) - look_at_transform!.Position;
    }

    /// <summary>How high it stands to show a box, and the point at which it looks.</summary>
    (float Height, Vector3 Middle) NearViewOf(in Bounds all, float closest)
    {
        var (height, middle) = ViewOf(Surrounded(all), Aside, Signs, Buttons, NearAngle);
        return (MathF.Min(MathF.Max(height, float.Lerp(defaultCameraHeight, row.min_height, closest)), Start), middle);
    }

    float NearAngle => row.horizontal_degree + Turned(isNear: true);

    /// <summary>How high it stands before it comes near.</summary>
    float Start => IsHome ? defaultCameraHeight : OwnHeight;

    /// <summary>At home the player wants to see where it stands, and rather the rooms around it than the lawn.</summary>
    Bounds Surrounded(in Bounds all)
    {
        if (!isFamiliar || Whole == default) return all;
        var (first, last) = Parts;
        var beside = Beside * MathF.Max(1, InWide * WorldCamera.Aspect);
        var width = all.Size.X + 2 * beside;
        var left = Math.Clamp(all.Min.X - beside, first.Min.X, MathF.Max(last.Max.X - width, first.Min.X));
        return all.Join(new Bounds(all.Min with { X = left }, all.Max with { X = MathF.Min(left + width, last.Max.X), Z = MathF.Min(all.Max.Z + Behind, last.Max.Z) }));
    }

    /// <summary>The player has asked for what it shows: where they live it stays there while they try one thing after the other.</summary>
    public void Keep() => isKept = stays > 0;

    /// <summary>Where the player lives it is from now on where it is near to something.</summary>
    void Stay()
    {
        (leftAt, returnsAt) = (Time.Now, double.MaxValue);
        if (!IsHome || !isFamiliar || isArranged || come == 0) return;
        (focus, cur_vertical_move_delta, cur_horizontal_angle_delta) = (look_at_transform!.Position with { Y = focus.Y }, Height - defaultCameraHeight, Turned(isNear: false));
        (come, stays, isLeft) = (0, 0, true);
    }

    public void StepBack() => (stays, isReturning, isKept) = (0, false, false);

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
        if (stays <= 0 && come == 1 && isKept)
        {
            Stay();
            returnsAt = Time.Now + Lingers;
        }
        if (come == 0 && stays <= 0) return;
        come = Math.Clamp(come + (stays > 0 ? Time.Delta : -Time.Delta) / ComingTime, 0, 1);
        var left = MathF.Exp(-Speed * Time.Delta);
        (shown, low) = (Vector3.Lerp(next, shown, left), float.Lerp(nextLow, low, left));
    }
}
