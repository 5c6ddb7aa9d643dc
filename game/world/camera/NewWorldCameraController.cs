using System.Numerics;
using Engine.Drawing;
using tbl;

/// <summary>The camera of gardens and the home: it circles around a point near the main character and looks at it.</summary>
/// <remarks>
/// The player turns and raises it by dragging, as far as the row of its place allows. Scenes of the story freeze it; afterwards it
/// glides back. A new row freezes it as well, until somebody sets <see cref="IsIncinematic"/> to false.
/// </remarks>
public sealed partial class NewWorldCameraController : Component
{
    /// <summary>How high above the ground a point is looked at when the camera comes to a place for the first time.</summary>
    [Authored] public float look_height = 1.2f;

    /// <summary>Steps of a finger that turn or raise the camera by less are passed over.</summary>
    [Authored] public float min_opperation_move_limit = 0.1f;

    /// <summary>A fixed point for <see cref="HousePointToPlanePoint"/>.</summary>
    [Authored] public Vector3 cameraRoaCenter;

    /// <summary>Which rule gives the height after a scene of the story.</summary>
    [Authored] public bool Cinematic_Reset_Hegiht_Min;

    TableNewGardenCameraConfig row = new();
    Transform? look_at_transform, actual_look_at_transform;
    float cur_vertical_move_delta, cur_horizontal_angle_delta;   // what the player has added to height and angle
    bool is_in_home, is_init_success;
    readonly CloseLook near = new();

    public Camera WorldCamera { get; private set; } = null!;

    /// <summary>The angle in degrees at which the camera stands.</summary>
    public float camera_show_angle { get; private set; }

    /// <summary>The player may move the camera.</summary>
    public bool CanOperation { get; set; } = true;

    /// <summary>No finger is on the world.</summary>
    public bool Operation_exit { get; set; } = true;

    /// <summary>It follows although the player may not move it.</summary>
    public bool EasterNeedFollow { get; set; }
    public bool AINeedFollow { get; set; }

    /// <summary>Lets the player move the camera, or lets it only follow.</summary>
    public void Operate(bool isAllowed) => (CanOperation, EasterNeedFollow) = (isAllowed, !isAllowed);

    /// <summary>From the point that it looks at to the camera; drags move on the plane across it.</summary>
    public Vector3 DefualCenterNormal { get; private set; }

    float Angle => row.horizontal_degree + cur_horizontal_angle_delta;
    float OwnHeight => MathF.Min(MathF.Max(defaultCameraHeight + cur_vertical_move_delta, row.min_height), row.max_height);   // another shape of the window changes the first
    float Height => near.HeightFrom(OwnHeight);

    /// <summary>How large people are seen at a place, compared to where the camera looks.</summary>
    public float NearnessOf(Vector3 place)
    {
        if (look_at_transform is null) return 1;
        var (eye, forward) = (Transform.Position, Transform.Forward);
        return Vector3.Dot(look_at_transform.Position - eye, forward) / MathF.Max(Vector3.Dot(place - eye, forward), 0.01f);
    }

    protected override void OnCreate()
    {
        WorldCamera = Get<Camera>()!;
        ownAcross = WorldCamera.LeastAcross;
    }

    protected override void OnStart()
    {
        CameraManager.GetIntance()?.AddCamera(WorldCamera);
        var (view, isHome) = WorldSurroundings.Current.View;
        SetCurCameraData(view, isHome);
    }

    protected override void OnEnable() => EndGlide();

    protected override void OnDestroy()
    {
        SaveFocus();
        CameraManager.GetIntance()?.RemoveCamera(WorldCamera);
    }

    /// <summary>Takes over the settings of a place. The camera is put there at once.</summary>
    public void SetCurCameraData(int id, bool is_home)
    {
        if (TableNewGardenCameraConfigUtility.Instance.Get(id) is not { } settings)
        {
            VXDebug.LogError("NewGardenCameraConfig id 不存在：" + id);
            return;
        }
        Forget();
        (row, is_in_home, mayTurn) = (settings, is_home, settings.task_id < 1);
        if (row.default_height < row.min_height) VXDebug.LogError("默认高度不能低于最小高度");
        if (row.default_height > row.max_height) VXDebug.LogError("默认高度不能大于最高高度");
        (cur_vertical_move_delta, cur_horizontal_angle_delta, cameraMoveSpeed) = (0, 0, 0);
        if (row.map_rect.Count < 4) VXDebug.LogError("地图区域配错");
        else if (row.look_rect.Count < 2) VXDebug.LogError("look区域配错");
        else Place();
    }

    /// <summary>Without a place the camera stays where it is, and fingers don't move it.</summary>
    void Forget()
    {
        look_at_transform.OrNone()?.Object.DestroyNow();
        (look_at_transform, actual_look_at_transform, is_init_success) = (null, null, false);
    }

    void Place()
    {
        look_at_transform = new SceneObject("look_at_transform").Transform;
        look_height = row.look_height;
        (CanOperation, Operation_exit, EasterNeedFollow) = (true, true, false);
        EndGlide();
        IsIncinematic = true;

        FindFollowed();
        if (!actual_look_at_transform.Alive()) VXDebug.LogError("找不到 Gameobject : " + row.look_name);
        UpdateActualLookPos();
        UpdateCameraPos();
        Face();
        WorldSurroundings.Current.Face(-Transform.Forward);
    }

    protected override void OnLateUpdate()
    {
        if (look_at_transform is null) return;
        if (!CanOperation)
        {
            if (!EasterNeedFollow && !AINeedFollow) return;
            IsNeedCinematicReset = false;
            Follow();
        }
        else if (IsIncinematic) return;
        else if (IsNeedCinematicReset) Glide();
        else
        {
            Follow();
            camera_show_angle = Angle;
        }
    }
}
