using System.Numerics;

// How the camera comes back to the player after a scene of the story or another camera.
public sealed partial class NewWorldCameraController
{
    const float StoryDegreesAcross = 24;

    Vector3 camera_start_pos, camera_target_pos, camera_turns_around;
    Quaternion camera_start_roa, camera_target_roa;
    Vector3? camera_start_aim;
    float glided = -1;   // seconds; below 0 while it stands
    float ownAcross, camera_start_across;

    /// <summary>A scene of the story has the camera, or nobody does.</summary>
    public bool IsIncinematic
    {
        get;
        set
        {
            field = value;
            if (!value) return;
            (glided, glance) = (-1, default);
            near.End();   // what was shown before a scene is over with it
        }
    }

    /// <summary>A scene has moved the camera, and it must glide back.</summary>
    public bool IsNeedCinematicReset { get; set; }

    void EndGlide()
    {
        IsNeedCinematicReset = false;
        glided = -1;
        WorldCamera.LeastAcross = ownAcross;
    }

    /// <summary>A scene of the story begins: two people with hats have to fit into narrow windows, until the camera has glided back.</summary>
    public void WidenForStory() => WorldCamera.LeastAcross = MathF.Max(StoryDegreesAcross, ownAcross);

    /// <summary>What the camera sees from left to right when nobody widens it.</summary>
    float AngleAcross => 2 * float.RadiansToDegrees(MathF.Atan(MathF.Tan(float.DegreesToRadians(WorldCamera.FieldOfView / 2)) * WorldCamera.Aspect));

    public void ForceCinematicEndResetCamera() => CinematicEndResetCamera();

    /// <summary>Begins to glide to the angle and height that come closest to the view that the scene has left, as far as the player could have gone there.</summary>
    void CinematicEndResetCamera()
    {
        if (!IsNeedCinematicReset || look_at_transform is null) return;
        FindFollowed();
        if (!actual_look_at_transform.Alive())
        {
            EndGlide();
            return;
        }
        UpdateActualLookPos();
        var forward = Transform.Forward;
        var back = Unit(new Vector3(-forward.X, 0, -forward.Z));
        var angle = MathF.Acos(Math.Clamp(back.X, -1, 1)) * 180 / MathF.PI;
        if (back.Z < 0) angle = 360 - angle;

        var height = Cinematic_Reset_Hegiht_Min ? HeightOnSightLine(forward, angle) : HeightForSlope(forward, back);
        cur_vertical_move_delta = MathF.Max(MathF.Min(height, row.max_height), row.min_height) - defaultCameraHeight;
        cur_horizontal_angle_delta = Limit(MathF.IEEERemainder(angle - row.horizontal_degree, 360));   // else the next drag would leap there
        var followed = Bounds.Around(actual_look_at_transform.Position + Vector3.UnitY, new Vector3(1.2f, 2, 1.2f));
        TurnUntilSeen(followed, delta => PoseAt(Height, row.horizontal_degree + delta));
        BeginGlide(StoryDegreesAcross, around: Vector3.Zero);
    }

    /// <summary>Glides from where it has been put, such as to the view of another camera, to where the player had it.</summary>
    /// <param name="distance">How far away that is which is seen there: the view goes over from it to its own, and not across the lawn beside a home.</param>
    public void GlideBack(float distance)
    {
        if (look_at_transform is null) return;
        UpdateActualLookPos();
        IsNeedCinematicReset = true;
        BeginGlide(AngleAcross, look_at_transform.Position, Transform.Position + Transform.Forward * distance);   // who stands near the eye stays in view
    }

    void BeginGlide(float across, Vector3 around, Vector3? aim = null)
    {
        camera_turns_around = around;
        camera_start_aim = aim;
        camera_start_pos = Transform.Position;
        camera_start_roa = Transform.Rotation;
        camera_start_across = across;
        Aim();
        glided = 0;
    }

    void Aim()
    {
        camera_target_pos = PoseAt(Height, Angle);
        camera_target_roa = Turns.Look(look_at_transform!.Position - camera_target_pos, Vector3.UnitY);
    }

    /// <summary>In gardens trees stand at both sides: from behind them the camera turns towards the usual view until something is seen.</summary>
    /// <param name="eyeAt">Where it would stand, having been turned by so many degrees.</param>
    void TurnUntilSeen(in Bounds thing, Func<float, Vector3> eyeAt)
    {
        const float stepDegrees = 10;
        if (Overview is not null) return;
        var delta = cur_horizontal_angle_delta;
        while (delta != 0 && CameraOcclusionDetection.IsHidden(thing, eyeAt(delta))) delta -= Math.Clamp(delta, -stepDegrees, stepDegrees);
        if (delta == cur_horizontal_angle_delta) return;
        cur_horizontal_angle_delta = delta;
        if (glided >= 0) Aim();
    }

    /// <summary>The height from which the camera looks down as steeply as now.</summary>
    float HeightForSlope(Vector3 forward, Vector3 back)
    {
        if (row.vertical_start_raidus <= 0) return OwnHeight;   // the slope is the same at every height
        var track = Unit(back with { Y = MathF.Tan(Track * MathF.PI / 180) });
        var (level, now) = (new Vector2(track.X, track.Z).Length(), new Vector2(forward.X, forward.Z).Length());
        return row.vertical_start_raidus / MathF.Abs(level - now);
    }

    float HeightOnSightLine(Vector3 forward, float angle)
    {
        if (MathF.Abs(forward.Y) < FLOAT_DELTA) return Height;   // a level view never comes to the ground
        var track = Track * MathF.PI / 180;
        var above = Transform.Position.Y - look_at_transform!.Position.Y;
        var onLine = look_at_transform.Position - forward * (MathF.Abs(above) / MathF.Abs(forward.Y));
        return above - Vector3.Distance(onLine, PoseAt(above, angle)) * MathF.Sin(track) * MathF.Cos(track);
    }

    void Glide()
    {
        if (glided < 0) return;
        glided += Time.Delta;
        var part = row.reset_time > 0 ? MathF.Min(glided / row.reset_time, 1) : 1;
        Transform.Position = camera_turns_around + Slerp(camera_start_pos - camera_turns_around, camera_target_pos - camera_turns_around, part);
        Transform.Rotation = camera_start_aim is { } aim
            ? Turns.Look(Vector3.Lerp(aim, look_at_transform!.Position, part) - Transform.Position, Vector3.UnitY)
            : Quaternion.Slerp(camera_start_roa, camera_target_roa, part);
        WorldCamera.LeastAcross = MathF.Max(float.Lerp(camera_start_across, AngleAcross, part), ownAcross);
        if (part < 1) return;
        EndGlide();
        Face();
    }

    /// <summary>Turns from one direction to the other while the distance changes evenly.</summary>
    static Vector3 Slerp(Vector3 from, Vector3 to, float part)
    {
        var (start, end) = (from.Length(), to.Length());
        if (start < 1e-5f || end < 1e-5f) return Vector3.Lerp(from, to, part);
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(from, to) / (start * end), -1, 1));
        var sine = MathF.Sin(angle);
        if (sine < 1e-3f) return Vector3.Lerp(from, to, part);
        var way = from / start * MathF.Sin((1 - part) * angle) / sine + to / end * MathF.Sin(part * angle) / sine;
        return way * float.Lerp(start, end, part);
    }
}
