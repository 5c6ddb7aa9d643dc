/*
 * Turns pans, swipes, pinches and double taps into moves and zooms of the IsoWorldController,
 * which OnCreate fetches and the handlers then use unchecked. Pans and swipes push the view
 * against the finger's way, so that the ground seems to go along with it. A pinch remembers its
 * first ground point from event to event until it completes.
 */
using System.Numerics;
using Engine.Drawing;

/// <summary>Fingers on a garden that is seen from afar, without perspective: the ground follows them.</summary>
public sealed class IsoWorldInputManager : WorldGestures
{
    Vector3? initialPinchCenterInScene;   // stays below the fingers as long as they pinch

    public static IsoWorldInputManager? Instance => Sole<IsoWorldInputManager>.Instance;

    public IsoWorldController worldController { get; private set; } = null!;

    protected override RecognizerType AtFirst => reType;

    /// <summary>Nobody walks to where the player taps.</summary>
    protected override bool LeadsCharacter => false;

    protected override void OnCreate()
    {
        worldController = Get<IsoWorldController>()!;
        Sole<IsoWorldInputManager>.Instance = this;
    }

    /// <summary>After somebody else has had the fingers, they do what they did before.</summary>
    public void Reverse() => Choose(reType);

    protected override void OnPanRecognized(PanRecognizer pan)
    {
        if (Camera.Main is not { } camera) return;
        // Without perspective, the depth of the two points doesn't change the way between them, so
        // the near plane will do. A finger that goes from x 3 to x 5 in the world moves the view
        // by -2.
        var from = camera.ScreenToWorld(new Vector3(pan.Position - pan.Movement, camera.Near));
        var to = camera.ScreenToWorld(new Vector3(pan.Position, camera.Near));
        worldController.MoveByImmediately(from - to);
    }

    protected override void OnSwipeRecognized(FlickRecognizer flick)
    {
        if (Camera.Main is { } camera) worldController.MoveByForce(-WayOf(flick, camera), flick.Speed);
    }

    protected override void OnPinchRecognized(PinchRecognizer pinch)
    {
        var held = initialPinchCenterInScene ??= GroundAt(pinch.Position);
        worldController.Zoom(pinch.Spread, worldController.Transform.Position);
        // Measured again after the zoom, which shifts the ground under the fingers. If x 10 was
        // held and x 12 is there now, the view moves by -2 to bring 10 back.
        worldController.MoveByImmediately(held - GroundAt(pinch.Position));
    }

    /// <summary>
    /// Otherwise ??= would keep the old point, and the next pinch would pull the view back to it.
    /// </summary>
    protected override void OnPinchCompleted() => initialPinchCenterInScene = null;

    protected override void OnDoubleTapRecognized() => worldController.ZoomToDefault();

    protected override TouchRecognizer AnyTouch()
    {
        var touch = new TouchRecognizer();
        touch.Recognized += () =>
        {
            // A finger that is put down halts what a swipe has set going.
            worldController.StopMoving();
            IdlenessMonitor.Instance.OnAnyTouchEnter();
            LuaService.Instance.FireEvent("OnAnyTouchEnter");
        };
        touch.Completed += static () =>
        {
            IdlenessMonitor.Instance.OnAnyTouchExit();
            LuaService.Instance.FireEvent("OnAnyTouchExit");
        };
        return touch;
    }

    protected override Vector3 GroundAt(Vector2 screen) => worldController.ScreenPointToPlanePoint(new Vector3(screen, 0));
}
