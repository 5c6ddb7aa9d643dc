using System.Numerics;

// What fingers do with the camera.
public sealed partial class NewWorldCameraController
{
    bool mayTurn;   // the task that allows it is done
    Vector3 cameraMoveDirection;
    float cameraMoveSpeed;

    /// <summary>Whether the camera may turn by now. Once allowed it stays so until another row counts.</summary>
    public bool CheckTaskCompleteRoa() => mayTurn |= WorldSurroundings.Current.IsTaskComplete(row.task_id);

    /// <summary>Turns the camera by a movement of a finger, in units of the world.</summary>
    public void HorizontalRoa(Vector3 move)
    {
        if (!is_init_success || !CheckTaskCompleteRoa()) return;
        var step = Step(move.X, row.horizontal_roa_speed, row.horizontal_roa_max_speed);
        if (step != 0) cur_horizontal_angle_delta = Limit(cur_horizontal_angle_delta + step);
    }

    /// <summary>How far the camera may turn; all around where the row names no limits.</summary>
    float Limit(float delta)
    {
        var (min, max) = (row.horizontal_min_degree, row.horizontal_max_degree);
        var isFree = MathF.Abs(max) <= FLOAT_DELTA && MathF.Abs(max - min) <= FLOAT_DELTA;
        return isFree ? delta : MathF.Min(MathF.Max(delta, -min), max);
    }

    /// <summary>Raises or lowers the camera; it goes down when the finger goes up.</summary>
    public void VerticalMove(Vector3 move)
    {
        if (!is_init_success) return;
        var step = -Step(move.Y, row.vertical_move_speed, row.vertical_move_max_speed);
        if (step != 0) GoTo(OwnHeight + step);
    }

    /// <summary>Comes nearer as two fingers spread, or the wheel turns, and goes back as they close.</summary>
    public void Approach(float spread)
    {
        if (!CanOperation || !is_init_success) return;
        near.StepBack();
        GoTo(OwnHeight * MathF.Exp(-spread));
    }

    void GoTo(float height) => cur_vertical_move_delta = MathF.Min(MathF.Max(height, row.min_height), row.max_height) - defaultCameraHeight;

    float Step(float move, float speed, float most)
    {
        var step = Math.Clamp(move * CanvasInfo.Scale * speed, -most, most);
        return MathF.Abs(step) < min_opperation_move_limit ? 0 : step;
    }

    /// <summary>Gives the camera momentum, as a flick does.</summary>
    public void MoveByForce(Vector3 moveDirection, float moveSpeed)
    {
        if (CanOperation && is_init_success) (cameraMoveDirection, cameraMoveSpeed) = (Unit(moveDirection), MathF.Min(moveSpeed, row.slide_horizontal_max_dis));
    }

    public void StopMoving() => cameraMoveSpeed = 0;

    void MoveOn()
    {
        if (cameraMoveSpeed < 0.01f) return;
        cameraMoveSpeed = MathF.Max(cameraMoveSpeed - row.horizontal_roa_speed_minus * Time.Delta, 0);
        var move = cameraMoveSpeed * Time.Delta * cameraMoveDirection;
        HorizontalRoa(move);
        VerticalMove(move);
        Glance(move);
    }

    /// <summary>The home begins with its first view, whatever the player chose last time.</summary>
    public void ResetHomeCamera()
    {
        (cur_vertical_move_delta, cur_horizontal_angle_delta) = (0, 0);
        Preferences.SetFloat("Garden_Vertical_move_delta", 0);
        Preferences.SetFloat("Garden_Hertical_Angle_delta", 0);
    }

    /// <summary>Brings the angle that the player has added back by one turn.</summary>
    public void Normal_Horizontal_Angle() =>
        cur_horizontal_angle_delta += cur_horizontal_angle_delta < 0 ? 360 : cur_horizontal_angle_delta > 360 ? -360 : 0;

    /// <summary>The point of the ground, at the height 0, below a point of the screen.</summary>
    public Vector3 ScreenPointToPlanePoint(Vector3 screenPoint) => WorldCamera.OnPlane(screenPoint, Vector3.Zero, Vector3.UnitY);

    /// <summary>The same on the plane that drags move on.</summary>
    public Vector3 ScreenPointToPlanePoint(Vector3 screenPoint, Vector3 dir) =>
        is_init_success ? WorldCamera.OnPlane(screenPoint, look_at_transform!.Position, DefualCenterNormal) : Vector3.Zero;

    public Vector3 HousePointToPlanePoint(Vector3 screenPoint) => WorldCamera.OnPlane(screenPoint, cameraRoaCenter, DefualCenterNormal);

    /// <summary>Where a scene of the story wants the camera, as a row of the table has it.</summary>
    public static void GetCameraTargetAttribute(int TargetID, ref Vector3 pos, ref Vector3 roa)
    {
        if (tbl.TableGardenCameraConfigUtility.Instance.Get(TargetID) is not { } target)
        {
            VXDebug.LogError("GardenCameraConfig id 不存在：" + TargetID);
            return;
        }
        (pos, roa) = (MathUtil.Vector(target.camera_pos), MathUtil.Vector(target.camera_roa));
    }
}
