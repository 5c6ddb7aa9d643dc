using System.Numerics;

// Whom the camera looks at, and from where.
public sealed partial class NewWorldCameraController
{
    const float FLOAT_DELTA = 1e-6f;
    const float ReturnSpeed = 4;
    const float SlowestWalk = 0.5f;
    const float LeftAfterFrame = 3 / 6.8f;   // a critically damped spring that starts anew in each frame

    Vector3 focus;   // the point near whoever it follows
    Vector3 followedBefore;

    /// <summary>Where the player left the place is kept for each row, not for each garden.</summary>
    string FocusKey => is_in_home ? "Home_look_at_transform_" : $"Garden{row.id}_look_at_transform_";

    Vector3? SavedFocus => Preferences.Has(FocusKey + "x")
        ? new Vector3(Preferences.GetFloat(FocusKey + "x"), Preferences.GetFloat(FocusKey + "y"), Preferences.GetFloat(FocusKey + "z"))
        : null;

    void SaveFocus()
    {
        if (!look_at_transform.Alive()) return;
        Preferences.SetFloat("Garden_Vertical_move_delta", cur_vertical_move_delta);
        Preferences.SetFloat("Garden_Hertical_Angle_delta", cur_horizontal_angle_delta);
        Preferences.SetFloat(FocusKey + "x", focus.X);
        Preferences.SetFloat(FocusKey + "y", focus.Y);
        Preferences.SetFloat(FocusKey + "z", focus.Z);
        look_at_transform.Object.DestroyNow();
    }

    /// <summary>Looks the followed character up anew; the point that the camera looks at stays.</summary>
    public void ForceResetlookattransform()
    {
        actual_look_at_transform = null;
        FindFollowed();
    }

    /// <summary>The same, and the point comes along.</summary>
    public void ReSetCameraTarget()
    {
        ForceResetlookattransform();
        UpdateActualLookPos();
        camera_target_pos = GetCameraPos();
    }

    /// <summary>The point nearest to a place that it may look at.</summary>
    Vector3 OnMap(Vector3 place) => new(Math.Clamp(place.X, -row.map_rect[2], row.map_rect[3]), look_height, Math.Clamp(place.Z, -row.map_rect[1], row.map_rect[0]));

    void FindFollowed()
    {
        if (actual_look_at_transform.Alive()) return;
        actual_look_at_transform = WorldSurroundings.Current.FindCharacter(row.look_name);
    }

    void Follow()
    {
        MoveOn();
        near.MoveOn();
        FindFollowed();
        UpdateActualLookPos();
        UpdateCameraPos();
        Face();
    }

    /// <summary>The point begins where the player left it. It stays while the character walks close to it, and leaves the map only a little, where the player drags the view.</summary>
    void UpdateActualLookPos()
    {
        if (look_at_transform is null || !actual_look_at_transform.Alive()) return;
        var (followed, map) = (Overview?.Detail ?? actual_look_at_transform.Position, row.map_rect);
        if (!is_init_success) focus = SavedFocus ?? OnMap(followed);
        else
        {
            var zoom = MathF.Min(Height / row.default_height, 1);   // what is little from afar leads out of a closer picture
            if (Vector3.Distance(followed, followedBefore) > SlowestWalk * Time.Delta && Operation_exit && !IsNear) glance *= MathF.Exp(-ReturnSpeed * Time.Delta);
            followedBefore = followed;
            focus.X = Drag(focus.X, followed.X, row.look_rect[0] * zoom, -map[2], map[3]);
            focus.Z = Drag(focus.Z, followed.Z, row.look_rect[1] * zoom, -map[1], map[0]);
        }
        look_at_transform.Position = near.MiddleFrom(Seen);
    }

    static float Drag(float at, float followed, float slack, float least, float most) =>
        MathF.Abs(followed - at) <= slack ? at : followed > at ? MathF.Min(followed - slack, most) : MathF.Max(followed + slack, least);

    Vector3 GetCameraPos() => look_at_transform is not null && actual_look_at_transform.Alive() ? PoseAt(Height, Angle) : Vector3.Zero;

    Vector3 PoseAt(float height, float angle)
    {
        var (turn, track) = (angle * MathF.PI / 180, Track);
        var radius = MathF.Abs((track == 90 ? 0 : height / MathF.Tan(track * MathF.PI / 180)) + row.vertical_start_raidus);
        return look_at_transform!.Position + new Vector3(MathF.Cos(turn) * radius, height, MathF.Sin(turn) * radius);
    }

    void UpdateCameraPos()
    {
        if (!actual_look_at_transform.Alive()) return;
        var wanted = GetCameraPos();
        Transform.Position = is_init_success ? Vector3.Lerp(wanted, Transform.Position, MathF.Pow(LeftAfterFrame, Time.Delta / Time.FixedStep)) : wanted;
        is_init_success = true;
    }

    void Face()
    {
        var back = Transform.Position - look_at_transform!.Position;
        Transform.Forward = -back;
        if (actual_look_at_transform.Alive()) DefualCenterNormal = Unit(back);
    }

    static Vector3 Unit(Vector3 way) => way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;

    /// <summary>Looks towards what is of interest in a garden, until whoever it follows walks on or a finger moves it. A glide under way leads there.</summary>
    public void LookTowards(Vector3 place)
    {
        const float mostAside = 0.7f;
        if (Overview is not null || row.map_rect is not { Count: >= 4 }) return;
        var (ahead, _, side, _) = SightFrom(Angle);
        glance = OnMap(place) with { Y = focus.Y } - focus;   // no farther than whoever it follows stays in the picture
        glance *= MathF.Min(mostAside * side * Height / -ahead.Y / MathF.Max(glance.Length(), FLOAT_DELTA), 1);
        if (glided < 0) return;
        UpdateActualLookPos();
        Aim();
    }

    /// <summary>It is close to something that is shown, or on its way there or back.</summary>
    public bool IsNear => near.IsOn;

    /// <summary>Comes close for so many seconds, but only as long as all of a box stays in sight. Whoever moves the camera ends that.</summary>
    /// <returns>False where the box is too large for that.</returns>
    public bool Show(in Bounds all, float seconds)
    {
        const float signs = 0.14f, aside = 0.06f;   // parts of the picture above and at its sides where something could be covered or overlooked
        const float closest = 0.8f;   // of the way down to the lowest point at which players can leave it
        var (box, below) = (all, MathF.Max(ButtonPlaces.Below, aside));
        TurnUntilSeen(all, delta =>
        {
            var angle = row.horizontal_degree + delta;
            var (height, middle) = ViewOf(box, aside, signs, below, angle);
            return middle + PoseAt(height, angle) - look_at_transform!.Position;
        });
        var (height, middle) = ViewOf(all, aside, signs, below, Angle);
        height = MathF.Max(height, float.Lerp(defaultCameraHeight, row.min_height, closest));
        if (height < OwnHeight) near.Begin(middle, height, seconds);
        else near.StepBack();
        return height < OwnHeight;
    }
}
