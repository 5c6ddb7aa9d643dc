/*
 * Hands the gestures that the base class recognizes to the camera controller on the same object,
 * which does the moving. It also keeps one local position and rotation of the camera and glides
 * back to them on request, so recording has to come before reverting.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Motion;

/// <summary>Fingers on a garden whose camera circles around the main character.</summary>
public sealed class WorldInputManager : WorldGestures
{
    Vector3 _startPosition;
    Quaternion _startRotation;

    public static WorldInputManager? Instance => Sole<WorldInputManager>.Instance;

    public NewWorldCameraController worldController { get; private set; } = null!;

    public NewWorldCameraController GetWorldCamera() => worldController;

    /// <summary>
    /// Must run before OnEnable, where the base class calls AnyTouch and so needs worldController.
    /// </summary>
    protected override void OnCreate()
    {
        worldController = Get<NewWorldCameraController>()!;
        Sole<WorldInputManager>.Instance = this;
    }

    protected override void OnPanRecognized(PanRecognizer pan) => worldController.Drag(pan);

    protected override void OnPinchRecognized(PinchRecognizer pinch) => worldController.Approach(pinch.Spread);

    protected override void OnSwipeRecognized(FlickRecognizer flick)
    {
        // A flick is dropped while CanOperation is off, for instance while the map takes the
        // fingers; drags and pinches are passed on without this check.
        if (worldController.CanOperation && Camera.Main is { } camera) worldController.MoveByForce(worldController.SeenFromCamera(WayOf(flick, camera)), flick.Speed);
    }

    protected override TouchRecognizer AnyTouch() => worldController.AnyTouch();

    protected override Vector3 GroundAt(Vector2 screen) => worldController.ScreenPointToPlanePoint(new Vector3(screen, 0));

    /// <summary>Remembers where the camera is, for <see cref="RevertWorldCameraPosition"/>.</summary>
    public void RecordWorldCameraPosition() => (_startPosition, _startRotation) = (Transform.LocalPosition, Transform.LocalRotation);

    public void RevertWorldCameraPosition()
    {
        // A stored position within 0.00001 of the local origin counts as nothing recorded, and the
        // camera stays.
        if (_startPosition.LengthSquared() < 1e-10f) return;
        Tween.LocalMove(Transform, _startPosition, GetCameraTweenTime());
        Tween.Turn(Transform, Turns.ToEuler(_startRotation), GetCameraTweenTime());
    }

    /// <summary>
    /// A missing or unreadable setting gives 0 seconds.
    /// </summary>
    public static float GetCameraTweenTime() => float.TryParse(tbl.ConstTableUtility.Instance.Get("camera_tween_time")?.val, out var seconds) ? seconds : 0;
}
