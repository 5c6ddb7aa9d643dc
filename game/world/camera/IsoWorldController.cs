using System.Numerics;
using Engine.Drawing;

/// <summary>A camera without perspective over a garden: it slides over the ground and shows more or less of it.</summary>
/// <remarks>The garden's box stands across to the world, by an eighth of a turn: so does the view of such a garden.</remarks>
public sealed class IsoWorldController : Component
{
    const float Eighth = 45, Still = 0.01f;

    enum ZoomType { None, Bounce, ToDefault }

    /// <summary>Half the height of what is seen, in units of the world.</summary>
    [Authored] public float cameraMinSize = 4;
    [Authored] public float cameraMaxSize = 12;
    [Authored] public float defaultCameraSize = 8;

    /// <summary>How far from the limits <see cref="ZoomBounceBack"/> leads, and how fast.</summary>
    [Authored] public float cameraZoomBounceDelta = 2;
    [Authored] public float cameraZoomBounceSpeed = 2;
    [Authored] public float cameraZoomBounceDeceleration = 2;

    /// <summary>In seconds.</summary>
    [Authored] public float cameraZoomToDefaultTime = 0.5f;

    [Authored] public float cameraZoomFactor = 5;
    [Authored] public float cameraMoveFactor = 0.5f;
    [Authored] public float cameraMoveDeceleration = 100;

    (Vector3 Center, Vector3 Size)? worldBounds;
    Vector3 cameraMoveDirection;
    float cameraMoveSpeed, cameraDesiredSize, cameraZoomSpeed;
    ZoomType zoomType;
    bool hasFoundCharacter;

    public Camera WorldCamera { get; private set; } = null!;

    float Size => WorldCamera.HalfHeight;

    protected override void OnCreate()
    {
        WorldCamera = Get<Camera>()!;
        worldBounds = GardenService.Instance.GetBoundary(nameof(IsoWorldController));
        CameraManager.GetIntance()?.AddCamera(WorldCamera);
    }

    protected override void OnStart() => SetCameraSize(defaultCameraSize);

    protected override void OnDestroy() => CameraManager.GetIntance()?.RemoveCamera(WorldCamera);

    protected override void OnLateUpdate()
    {
        if (!hasFoundCharacter && WorldSurroundings.Current.MainCharacter is { } character)
        {
            hasFoundCharacter = true;
            MoveToImmediately(character.Position);
        }
        MoveOn();
        ZoomOn();
    }

    void MoveOn()
    {
        if (cameraMoveSpeed < Still) return;
        cameraMoveSpeed = MathF.Max(cameraMoveSpeed - cameraMoveDeceleration * Time.Delta, 0);
        MoveByImmediately(cameraMoveDirection * cameraMoveSpeed * Time.Delta);
    }

    void ZoomOn()
    {
        if (zoomType == ZoomType.None) return;
        if (cameraZoomSpeed < Still)
        {
            zoomType = ZoomType.None;
            return;
        }
        if (zoomType == ZoomType.Bounce) cameraZoomSpeed = MathF.Max(cameraZoomSpeed - cameraZoomBounceDeceleration * Time.Delta, 0);
        var (left, step) = (cameraDesiredSize - Size, cameraZoomSpeed * Time.Delta);
        if (MathF.Abs(left) <= step) cameraZoomSpeed = 0;
        SetCameraSize(MathF.Abs(left) <= step ? cameraDesiredSize : Size + MathF.CopySign(step, left));
        MoveByImmediately(default);   // the more is seen, the sooner the box ends
    }

    /// <summary>Moves on by itself, ever slower. What is seen from afar moves faster.</summary>
    public void MoveByForce(Vector3 direction, float speed)
    {
        cameraMoveSpeed = Size * speed * cameraMoveFactor;
        cameraMoveDirection = direction.Length() > 1e-5f ? Vector3.Normalize(direction) : default;
    }

    public void StopMoving() => cameraMoveSpeed = 0;

    public void MoveByImmediately(Vector3 delta) => MoveToImmediately(Transform.Position + delta);

    /// <summary>Brings the ground behind the point into the middle of the view, as far as the garden's box allows.</summary>
    public void MoveToImmediately(Vector3 p)
    {
        var way = Transform.Forward;
        if (MathF.Abs(way.Y) > 1e-5f) p -= way * (p.Y / way.Y);
        if (GetCameraBoundaries() is var (center, size)) p = Within(p, center, size / 2);
        Transform.Position = p - way * Vector3.Dot(p - Transform.Position, way);
    }

    static Vector3 Within(Vector3 point, Vector3 center, Vector3 reach)
    {
        var away = MathUtil.RotateAroundPivot(point, center, new(0, Eighth, 0)) - center;
        (away.X, away.Z) = (Math.Clamp(away.X, -reach.X, reach.X), Math.Clamp(away.Z, -reach.Z, reach.Z));
        return MathUtil.RotateAroundPivot(center + away, center, new(0, -Eighth, 0));
    }

    /// <summary>Where the middle of the view may be: the more is seen, the less of the garden's box. None when the garden has no box.</summary>
    public (Vector3 Center, Vector3 Size)? GetCameraBoundaries() => worldBounds is not var (center, size) ? null
        : (center, new(MathF.Max(size.X - 2 * Size * WorldCamera.Aspect, 0), size.Y, MathF.Max(size.Z - 4 * Size, 0)));

    /// <summary>Shows less as two fingers spread, and more as they close, with the ground behind <paramref name="p"/> in the middle.</summary>
    public void Zoom(float deltaScale, Vector3 p)
    {
        SetCameraSize(Size - cameraZoomFactor * deltaScale);
        MoveToImmediately(p);
    }

    public void SetCameraSize(float size) => CameraUtil.SetOrthographicSize(WorldCamera, Math.Clamp(size, cameraMinSize, cameraMaxSize));

    public void ZoomToDefault()
    {
        var way = MathF.Abs(Size - defaultCameraSize);
        if (way >= Still) ZoomTo(defaultCameraSize, ZoomType.ToDefault, way / cameraZoomToDefaultTime);
    }

    /// <summary>Leads away from the limits again.</summary>
    public void ZoomBounceBack()
    {
        var (least, most) = (cameraMinSize + cameraZoomBounceDelta, cameraMaxSize - cameraZoomBounceDelta);
        if (Size < least) ZoomTo(least, ZoomType.Bounce, cameraZoomBounceSpeed);
        else if (Size > most) ZoomTo(most, ZoomType.Bounce, cameraZoomBounceSpeed);
    }

    void ZoomTo(float size, ZoomType type, float speed)
    {
        if (zoomType == ZoomType.None) (cameraDesiredSize, zoomType, cameraZoomSpeed) = (size, type, speed);
    }

    /// <summary>The point of the ground, at the height 0, below a point of the screen.</summary>
    public Vector3 ScreenPointToPlanePoint(Vector3 screenPoint) => WorldCamera.OnPlane(screenPoint, Vector3.Zero, Vector3.UnitY);
}
