using System.Numerics;
using Engine.Drawing;
using tbl;

/// <summary>A camera of gardens that slides within a window. At its left and right edges it turns about a point instead, ever more heavily, and springs back from beyond its limits.</summary>
/// <remarks>Nothing moves it by itself: whoever has the fingers calls it. A row of <see cref="TableGardenCameraConfig"/> says where it stands and how far it goes.</remarks>
public sealed partial class WorldCameraController : Component
{
    const float FLOAT_DELTA = 1e-7f;

    /// <summary>Where the object stands until a row counts, and how it is turned.</summary>
    [Authored] public Vector3 cameraWorldPos;
    [Authored] public Vector3 cameraWorldRoa;

    /// <summary>What the camera turns about.</summary>
    [Authored] public Vector3 cameraRoaCenter;

    (Vector3 Center, Vector3 Size)? worldBounds;

    public Camera WorldCamera { get; private set; } = null!;

    /// <summary>From the camera to what it turns about; fingers move on the plane across it.</summary>
    public Vector3 DefualCenterNormal { get; private set; }

    /// <summary>The player may move the camera.</summary>
    public bool CanOperation { get; set; }

    /// <summary>No finger is on the world.</summary>
    public bool Operation_exit { get; set; } = true;

    protected override void OnCreate()
    {
        WorldCamera = Get<Camera>()!;
        if (GardenService.Instance.GetBoundary(nameof(WorldCameraController)) is var (center, size))
            worldBounds = (center with { Y = (cameraMaxHeight + cameraMinHeight) / 2 }, size with { Y = cameraMaxHeight - cameraMinHeight + 2 });
        (L_R_Rot_ResumeTime, leftAngle, rightAngle) = (OrOne(L_R_Rot_ResumeTime), OrOne(leftAngle), OrOne(rightAngle));
    }

    static float OrOne(float value) => value > 0 ? value : 1;

    protected override void OnStart()
    {
        CameraManager.GetIntance()?.AddCamera(WorldCamera);
        Transform.Position = cameraWorldPos;
        Transform.LocalRotation = Turns.Euler(cameraWorldRoa);
        SetCurCameraData(WorldSurroundings.Current.View.Row);
    }

    protected override void OnDestroy() => CameraManager.GetIntance()?.RemoveCamera(WorldCamera);

    protected override void OnLateUpdate()
    {
        MoveOn();
        SpringBack();
        UpdateRotate();
        UpdateCameraZoom();
    }

    /// <summary>Takes over a row: where the camera stands, and how it answers to fingers.</summary>
    public void SetCurCameraData(int id)
    {
        if (TableGardenCameraConfigUtility.Instance.Get(id) is not { } row)
        {
            VXDebug.LogError("GardenCameraConfig id 不存在：" + id);
            return;
        }
        Transform.Position = MathUtil.Vector(row.camera_pos);
        Transform.LocalRotation = Turns.Euler(MathUtil.Vector(row.camera_roa));
        cameraRoaCenter = MathUtil.Vector(row.roa_center);
        TakeLimits(row);
        TakeSpeeds(row);
        cur_move_distance = default;
        cur_rot_Angle = 0;
        CanOperation = true;
        StopMoving();

        var way = cameraRoaCenter - Transform.Position;
        DefualCenterNormal = way.Length() < 1e-5f ? default : Vector3.Normalize(way);
    }

    void TakeLimits(TableGardenCameraConfig row)
    {
        leftDis = MathF.Max(row.left_dis, FLOAT_DELTA);
        rightDis = MathF.Max(row.right_dis, FLOAT_DELTA);
        upDis = MathF.Max(row.up_dis, FLOAT_DELTA);
        downDis = MathF.Max(row.down_dis, FLOAT_DELTA);
        leftAngle = MathF.Max(row.left_angle, 1);
        rightAngle = MathF.Max(row.right_angle, 1);
        out_LR_Roa_range = row.roa_out_lr_angle;
    }

    void TakeSpeeds(TableGardenCameraConfig row)
    {
        LR_Drag_Rate = row.roa_drag_rate;
        LR_Drag_Max = row.max_roa_drag_force;
        LR_Drag_N_Factor = row.roa_drag_factor;
        L_R_Rot_ResumeTime = OrOne(row.resilience_time);

        cameraRotDrag = row.roa_out_drag_factor;
        cameraRotateFactor = row.roa_factor;
        cameraMaxRotateSpeed = row.max_roa_speed;
        cameraRotateDeceleration = row.roa_minus;

        cameraMoveOperatorFactor = row.pan_move_factor;
        cameraMoveFactor = row.swipe_factor;
        cameraMaxMoveSpeed = row.max_move_speed;
        cameraMoveDeceleration = row.move_minus;
    }

    /// <summary>The point of the ground, at the height 0, below a point of the screen.</summary>
    public Vector3 ScreenPointToPlanePoint(Vector3 screenPoint) => WorldCamera.OnPlane(screenPoint, default, Vector3.UnitY);

    /// <summary>The same on the plane through what the camera turns about.</summary>
    public Vector3 HousePointToPlanePoint(Vector3 screenPoint) => WorldCamera.OnPlane(screenPoint, cameraRoaCenter, DefualCenterNormal);
}
