using System.Numerics;
using Engine.Drawing;

// Sliding within the window, and turning at its edges. Angles and distances count to the left.
public sealed partial class WorldCameraController
{
    /// <summary>How far the camera may slide from where its row has put it, in units of the world.</summary>
    [Authored] public float leftDis;
    [Authored] public float rightDis;
    [Authored] public float upDis;
    [Authored] public float downDis;

    /// <summary>How far it may turn at the edges, in degrees, and how far beyond that it gives way.</summary>
    [Authored] public float leftAngle;
    [Authored] public float rightAngle;
    [Authored] public float out_LR_Roa_range = 2;

    /// <summary>Up to this part of the angle turning is heavy: the farther from there, the heavier, up to a most.</summary>
    [Authored] public float LR_Drag_Rate = 0.5f;
    [Authored] public float LR_Drag_N_Factor = 2;
    [Authored] public float LR_Drag_Max = 10;

    /// <summary>How heavy it is beyond the angle, and how many seconds it takes to spring back from there.</summary>
    [Authored] public float cameraRotDrag = 30;
    [Authored] public float L_R_Rot_ResumeTime = 1;

    [Authored] public float cameraMoveOperatorFactor = 0.1f;
    [Authored] public float cameraRotateFactor = 0.5f;
    [Authored] public float cameraMaxRotateSpeed = 30;
    [Authored] public float cameraRotateDeceleration = 100;
    [Authored] public float cameraMoveFactor = 0.5f;
    [Authored] public float cameraMaxMoveSpeed = 30;
    [Authored] public float cameraMoveDeceleration = 100;

    Vector2 cur_move_distance;   // how far it has slid to the left and up
    float cur_rot_Angle, cameraRotateResumeSpeed;
    Vector3 cameraMoveDirection;
    float cameraMoveSpeed, cameraRotateSpeed, cameraRotateDirection;

    /// <summary>Moves on by itself, ever slower.</summary>
    public void MoveByForce(Vector3 direction, float speed)
    {
        if (!CanOperation) return;
        cameraMoveSpeed = MathF.Min(cameraMoveFactor * speed, cameraMaxMoveSpeed);
        cameraMoveDirection = direction.Length() > 1e-5f ? Vector3.Normalize(direction) : default;
    }

    public void StopMoving() => (cameraMoveSpeed, cameraRotateSpeed, cameraMoveDirection) = (0, 0, default);

    void MoveOn()
    {
        if (cameraMoveSpeed < 0.01f) return;
        cameraMoveSpeed = MathF.Max(cameraMoveSpeed - cameraMoveDeceleration * Time.Delta, 0);
        var move = cameraMoveSpeed * Time.Delta * cameraMoveDirection;
        LiftOrRightMove(move);
        UpOrDownMove(move);
    }

    /// <summary>Slides up or down by the movement of a finger, as far as the window goes.</summary>
    public void UpOrDownMove(Vector3 move)
    {
        var step = Math.Clamp(-move.Y, -cameraMaxMoveSpeed, cameraMaxMoveSpeed) * cameraMoveOperatorFactor;
        var to = Math.Clamp(cur_move_distance.Y + step, -downDis, upDis);
        Transform.Position += Transform.Up * (to - cur_move_distance.Y);
        cur_move_distance.Y = to;
    }

    /// <summary>Slides to a side by the movement of a finger, and turns at the edge of the window. On the way back it unwinds first.</summary>
    public void LiftOrRightMove(Vector3 move)
    {
        var way = Math.Clamp(-move.X, -cameraMaxMoveSpeed, cameraMaxMoveSpeed);
        if (way == 0) return;
        var side = MathF.Sign(way);   // seen from there everything is the same
        var (slid, turned) = (cur_move_distance.X * side, cur_rot_Angle * side);
        var step = MathF.Min(DisGetAngle(way), cameraMaxRotateSpeed);
        if (turned < -FLOAT_DELTA) Unwind(side, step, turned);
        else if (slid < Window(side)) MoveByDeltaLR(way);
        else if (turned < LR_Drag_Rate * Edge(side)) Turn(side * MathF.Min(Heavy(step, turned - LR_Drag_Rate * Edge(side)), Edge(side) - turned));
        else TurnOut(side, step);
    }

    float Window(int side) => side > 0 ? leftDis : rightDis;
    float Edge(int side) => side > 0 ? leftAngle : rightAngle;

    void Unwind(int side, float step, float turned)
    {
        var light = -LR_Drag_Rate * Edge(-side);   // from here on it is heavy
        if (turned < light)
        {
            var free = MathF.Min(step, light - turned);
            Turn(side * MathF.Min(free + Resisted(step - free, LR_Drag_N_Factor * AngleGetDis(step - free)), -turned));
            return;
        }
        step = Heavy(step, turned - light);
        Turn(side * MathF.Min(step, -turned));
        if (step <= -turned) return;
        cur_rot_Angle = 0;
        MoveByDeltaLR(side * AngleGetDis(step + turned));
    }

    /// <summary>Slides, and turns by what is left at the edge of the window.</summary>
    void MoveByDeltaLR(float delta)
    {
        var (wanted, side) = (cur_move_distance.X + delta * cameraMoveOperatorFactor, MathF.Sign(delta));
        var to = Math.Clamp(wanted, -rightDis, leftDis);
        Transform.Position -= Transform.Right * (to - cur_move_distance.X);
        cur_move_distance.X = to;
        if (wanted != to) TurnOut(side, MathF.Min(DisGetAngle(wanted - to), cameraMaxRotateSpeed) / (1 + LR_Drag_Max * LR_Drag_Max));
    }

    /// <summary>Turns freely up to the edge's angle, and hardly beyond it.</summary>
    void TurnOut(int side, float step)
    {
        var left = Edge(side) - cur_rot_Angle * side;
        var free = Math.Clamp(left, 0, step);
        var beyond = Resisted(step - free, cameraRotDrag * AngleGetDis(left <= 0 ? left : step - free));
        Turn(side * MathF.Min(free + beyond, left + out_LR_Roa_range));
    }

    void Turn(float degrees)
    {
        cur_rot_Angle += degrees;
        RotatePosAngle(degrees);
    }

    float Heavy(float step, float away) => Resisted(step, MathF.Min(LR_Drag_Max, LR_Drag_N_Factor * AngleGetDis(away)));

    static float Resisted(float step, float force) => step / (1 + force * force);

    /// <summary>A finger comes down: what has been turned too far is back at once.</summary>
    public void StopRoatation()
    {
        cameraRotateResumeSpeed = 0;
        Turn(Math.Clamp(cur_rot_Angle, -rightAngle, leftAngle) - cur_rot_Angle);
    }

    /// <summary>The fingers have left: what has been turned too far springs back.</summary>
    public void SetResumeSpeed()
    {
        cameraRotateResumeSpeed = (Math.Clamp(cur_rot_Angle, -rightAngle, leftAngle) - cur_rot_Angle) / L_R_Rot_ResumeTime;
        if (cameraRotateResumeSpeed != 0) StopMoving();
    }

    void SpringBack()
    {
        var left = Math.Clamp(cur_rot_Angle, -rightAngle, leftAngle) - cur_rot_Angle;
        if (!Operation_exit || left * cameraRotateResumeSpeed <= 0) return;
        StopMoving();
        var step = cameraRotateResumeSpeed * Time.Delta / L_R_Rot_ResumeTime;
        Turn(MathF.Abs(step) < MathF.Abs(left) ? step : left);
    }

    /// <summary>Turns about the point of the ground in the middle of the screen.</summary>
    public void Rotate(float angle) => TurnAbout(ScreenPointToPlanePoint(Middle), Vector3.UnitY, angle * cameraRotateFactor);

    /// <summary>Turns by a way along the circle about what the camera turns about, and tells the angle of that way.</summary>
    public float RotatePosDis(float dis)
    {
        var angle = dis * 180 / (Radius * MathF.PI);
        TurnAbout(Pivot, Transform.Up, angle * cameraRotateFactor);
        return angle;
    }

    /// <summary>Turns on by itself, ever slower.</summary>
    public void RotateByForce(float speed) => (cameraRotateDirection, cameraRotateSpeed) = (speed < 0 ? -1 : 1, MathF.Min(MathF.Abs(speed), cameraMaxRotateSpeed));

    void UpdateRotate()
    {
        if (cameraRotateSpeed <= 0) return;
        cameraRotateSpeed = MathF.Max(cameraRotateSpeed - cameraRotateDeceleration * Time.Delta, 0);
        Rotate(-cameraRotateDirection * cameraRotateSpeed * Time.Delta);
    }

    void RotatePosAngle(float degrees) => TurnAbout(Pivot, Vector3.UnitY, degrees);

    void TurnAbout(Vector3 point, Vector3 axis, float degrees)
    {
        var turn = Quaternion.CreateFromAxisAngle(axis, degrees * MathF.PI / 180);
        Transform.Position = point + Vector3.Transform(Transform.Position - point, turn);
        Transform.Rotation = turn * Transform.Rotation;
    }

    static Vector3 Middle => new(Screen.Width / 2, Screen.Height / 2, 0);

    Vector3 Pivot => HousePointToPlanePoint(Middle);
    float Radius => MathF.Max(Vector3.Distance(Transform.Position, Pivot), FLOAT_DELTA);

    /// <summary>What a way along the circle is in degrees, and the other way round.</summary>
    float DisGetAngle(float dis) => MathF.Abs(dis) * 180 / (Radius * MathF.PI) * cameraRotateFactor;
    float AngleGetDis(float angle) => MathF.Abs(angle) * Radius * MathF.PI / 180;
}
