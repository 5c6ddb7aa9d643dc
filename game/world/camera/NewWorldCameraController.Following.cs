using System.Numerics;

// Whom the camera looks at, and from where.
public sealed partial class NewWorldCameraController
{
    const float FLOAT_DELTA = 1e-6f;
    const float Walks = 0.5f;   // units a second, at least
    const float Rest = 3 / 6.8f;   // what is left of the way after a frame: a critically damped spring that starts anew in each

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

    /// <summary>Is at once where whoever it follows is in the middle of the picture, as far as the map reaches, wherever the player has left it.</summary>
    public void StandBeforeFollowed()
    {
        FindFollowed();
        if (IsIncinematic || look_at_transform is null || !actual_look_at_transform.Alive()) return;
        if (!is_init_success) UpdateActualLookPos();
        (is_init_success, glance, focus) = (true, default, OnMap(actual_look_at_transform.Position));
        UpdateActualLookPos();
        Transform.Position = GetCameraPos();
        Face();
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
        GoNear();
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
            var before = focus;
            if (Vector3.Distance(followed, followedBefore) > Walks * Time.Delta && Operation_exit && !IsNear) glance *= MathF.Exp(-Speed * Time.Delta);
            followedBefore = followed;
            ComeAlong(focus with { X = Drag(focus.X, followed.X, row.look_rect[0] * zoom, -map[2], map[3]), Z = Drag(focus.Z, followed.Z, row.look_rect[1] * zoom, -map[1], map[0]) });
            if (IsNear && glance != default && focus != before)   // whoever makes room for what is shown doesn't take the camera along
            {
                var known = glance.Length();
                glance -= focus - before;
                KeepFollowedInSight(known);
            }
        }
        look_at_transform.Position = Vector3.Lerp(Seen, shown with { Y = focus.Y }, Nearness);
    }

    /// <summary>Whoever it has let go on alone is caught up with softly.</summary>
    void ComeAlong(Vector3 wanted)
    {
        const float close = 0.05f;   // units
        if (isLate && Time.Now < restsUntil) return;
        focus = isLate ? Vector3.Lerp(wanted, focus, MathF.Exp(-Speed * Time.Delta)) : wanted;
        isLate = isLate && Vector3.Distance(focus, wanted) > close;
    }

    /// <summary>Whether the camera can follow somebody there, so that they aren't seen at the edge of the picture or not at all.</summary>
    public bool Reaches(Vector3 place)
    {
        const float beside = 2.5f;   // units
        var map = row.map_rect;
        return is_in_home || map.Count < 4 || (place.X > -map[2] - beside && place.X < map[3] + beside);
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
        Transform.Position = is_init_success ? Vector3.Lerp(wanted, Transform.Position, MathF.Pow(Rest, Time.Delta / Time.FixedStep)) : wanted;
        is_init_success = true;
    }

    void Face()
    {
        var back = Transform.Position - look_at_transform!.Position;
        Transform.Forward = -back;
        if (actual_look_at_transform.Alive()) DefualCenterNormal = Unit(back);
    }

    static Vector3 Unit(Vector3 way) => way.Length() > 1e-5f ? Vector3.Normalize(way) : Vector3.Zero;

    /// <summary>In gardens it stays with what the player has been shown, until the one whom it follows walks on or a finger moves it.</summary>
    public void StayWith(Vector3 shown)
    {
        if (Overview is not null || row.map_rect is not { Count: >= 4 }) return;
        glance = OnMap(shown) with { Y = focus.Y } - focus;
    }

    /// <summary>The same with a place that is of interest to the player, as far as whoever it follows stays in the picture. A glide under way leads there.</summary>
    public void LookTowards(Vector3 place)
    {
        StayWith(place);
        KeepFollowedInSight();
        if (glided < 0) return;
        UpdateActualLookPos();
        Aim();
    }

    /// <param name="known">It may be so far from what the camera looks at, at least.</param>
    void KeepFollowedInSight(float known = 0)
    {
        const float part = 0.7f;   // of the way from the middle of the picture to its side
        var (ahead, _, side, _) = SightFrom(Angle);
        glance *= MathF.Min(MathF.Max(part * side * Height / -ahead.Y, known) / MathF.Max(glance.Length(), FLOAT_DELTA), 1);
    }
}
