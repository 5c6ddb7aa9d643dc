using System.Numerics;

// How high the camera is, and where above the garden.
public sealed partial class WorldCameraController
{
    const float GiveBelow = 1, GiveAbove = 5, PullToGive = 30, SidePullToGive = 10;

    [Authored] public float defaultCameraHeight = 10;
    [Authored] public float cameraMaxHeight = 25;
    [Authored] public float cameraMinHeight = 5;

    [Authored] public float cameraZoomFactor = 0.5f;
    [Authored] public float cameraMaxZoomSpeed = 30;
    [Authored] public float cameraZoomDeceleration = 100;

    /// <summary>How far it gives way at the sides of the garden, in units of the world.</summary>
    [Authored] public float cameraMoveOutRange = 2;

    float cameraZoomSpeed, cameraZoomDirection, zoomTotalDelta;
    Vector3 moveTotalDelta;

    public void Zoom(float deltaScale) => ZoomDelta(cameraZoomFactor * deltaScale);

    /// <summary>Rises on by itself, ever slower, and comes back from beyond its limits.</summary>
    public void ZoomByForce(float force) => (cameraZoomDirection, cameraZoomSpeed) = (force > 0 ? 1 : -1, MathF.Min(MathF.Abs(force), cameraMaxZoomSpeed));

    void UpdateCameraZoom()
    {
        if (cameraZoomSpeed <= 0) return;
        cameraZoomSpeed -= cameraZoomDeceleration * Time.Delta;
        if (cameraZoomSpeed > 0) ZoomDelta(Time.Delta * cameraZoomSpeed * cameraZoomDirection);
        else ZoomBack();
    }

    /// <summary>Rises by this much. Beyond the limits it gives way, ever less.</summary>
    public void ZoomDelta(float delta)
    {
        var height = Transform.Position.Y + delta;
        var within = Math.Clamp(height, cameraMinHeight, cameraMaxHeight);
        zoomTotalDelta = height == within ? 0 : zoomTotalDelta + delta;
        ZoomImmediately(within + (height < within ? -GiveBelow : height > within ? GiveAbove : 0) * Give(zoomTotalDelta, PullToGive), limited: false);
    }

    static float Give(float total, float reach) => MathF.Abs(MathF.Sin(Math.Clamp(total / reach, -1, 1) * MathF.PI / 2));

    /// <summary>Comes back within the limits.</summary>
    public void ZoomBack()
    {
        zoomTotalDelta = 0;
        ZoomImmediately(Transform.Position.Y, limited: true);
    }

    public void ZoomToDefault() => ZoomImmediately(defaultCameraHeight, limited: true);

    /// <summary>Goes on or back along its view until it is so high.</summary>
    public void ZoomImmediately(float height, bool limited)
    {
        if (limited) height = Math.Clamp(height, cameraMinHeight, cameraMaxHeight);
        var way = Transform.Forward;
        if (MathF.Abs(way.Y) > FLOAT_DELTA) Transform.Position += way * ((height - Transform.Position.Y) / way.Y);
    }

    /// <summary>Goes there at its present height.</summary>
    /// <param name="boardCheck">It stays above the garden.</param>
    public void MoveToImmediately(Vector3 position, bool boardCheck)
    {
        var (least, most) = boardCheck ? Board : (position, position);
        Transform.Position = Vector3.Clamp(position, least, most) with { Y = Transform.Position.Y };
    }

    /// <summary>Moves by this much. Beyond the sides of the garden it gives way, ever less.</summary>
    public void MoveByDelta(Vector3 delta)
    {
        var ((least, most), to) = (Board, Transform.Position);
        to.X = MoveDeltaAxis(to.X, delta.X, least.X, most.X, ref moveTotalDelta.X);
        to.Z = MoveDeltaAxis(to.Z, delta.Z, least.Z, most.Z, ref moveTotalDelta.Z);
        Transform.Position = to;
    }

    float MoveDeltaAxis(float at, float delta, float least, float most, ref float total)
    {
        var (to, within) = (at + delta, Math.Clamp(at + delta, least, most));
        total = to == within ? 0 : total + delta;
        return within + MathF.Sign(to - within) * cameraMoveOutRange * Give(total, SidePullToGive);
    }

    /// <summary>Comes back above the garden.</summary>
    public void MoveBack()
    {
        moveTotalDelta = default;
        MoveToImmediately(Transform.Position, boardCheck: true);
    }

    /// <summary>Where the camera may be. The lower it is, the less it sees, and the farther it may go.</summary>
    (Vector3 Least, Vector3 Most) Board
    {
        get
        {
            if (worldBounds is not var (center, size)) return (new(float.MinValue), new(float.MaxValue));
            var reach = size / 2 * MathF.Max(2 - Transform.Position.Y / cameraMaxHeight, 1);
            return (center - reach, center + reach);
        }
    }
}
