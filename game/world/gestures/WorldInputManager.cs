using System.Numerics;
using Engine.Motion;
using Engine.Drawing;

/// <summary>Turns fingers on a garden into what they mean there: drags and flicks move the camera beside it, taps and presses reach what stands in the world.</summary>
public sealed partial class WorldInputManager : Component
{
    public const float LONG_PRESS_DURATION = 0.5f, MID_LONG_PRESS_DURATION = 0.2f;   // seconds

    /// <summary>The longest flick in seconds, and the shortest in centimetres.</summary>
    [Authored] public float swipeMaxTime = 0.25f;
    [Authored] public float swipeMinDistanceInCm = 0.25f;

    FlickRecognizer? swipeRecognizer;
    Vector3 _startPosition;
    Quaternion _startRotation;

    public static WorldInputManager? Instance => Sole<WorldInputManager>.Instance;

    public NewWorldCameraController worldController { get; private set; } = null!;

    /// <summary>A tap has met nothing that answers; told with the point of the ground.</summary>
    public event Action<Vector3>? onTapEmptyEvent;

    public NewWorldCameraController GetWorldCamera() => worldController;

    protected override void OnCreate()
    {
        worldController = Get<NewWorldCameraController>()!;
        Sole<WorldInputManager>.Instance = this;
    }

    protected override void OnEnable()
    {
        AddAllGestureRecognizers();
        IdlenessMonitor.Instance.Begin(IdlenessMonitor.kBreakIdle.None);
    }

    protected override void OnDisable() => RemoveAllGestureRecognizers();

    public void SetGestureRecognizersForGame()
    {
        RemoveAllGestureRecognizers();
        AddAllGestureRecognizers();
    }

    /// <summary>The camera moves, and nothing is touched.</summary>
    public void SetGestureRecognizersForSnapshot()
    {
        RemoveAllGestureRecognizers();
        AddGestureRecognizersForSnapshot();
    }

    /// <summary>Things are touched, and the camera stays.</summary>
    public void SetGestureRecognizersForTutorial()
    {
        RemoveAllGestureRecognizers();
        AddGestureRecognizersForTutorial();
    }

    public void AddAllGestureRecognizers()
    {
        AddMoves();
        AddTouches();
        AddAnyTouch();
    }

    public void AddGestureRecognizersForSnapshot()
    {
        AddMoves();
        AddAnyTouch();
    }

    public void AddGestureRecognizersForTutorial()
    {
        AddTouches();
        AddAnyTouch();
    }

    /// <summary>Also those that others have added.</summary>
    public static void RemoveAllGestureRecognizers() => Gestures.Clear();

    public void SetSwipeParams(float swipeMaxTime, float swipeMinDistanceInCm)
    {
        (this.swipeMaxTime, this.swipeMinDistanceInCm) = (swipeMaxTime, swipeMinDistanceInCm);
        swipeRecognizer?.LongestTime = swipeMaxTime;
        swipeRecognizer?.LeastDistance = swipeMinDistanceInCm;
    }

    void AddMoves()
    {
        var pan = new PanRecognizer();
        pan.Recognized += () => worldController.Drag(pan);
        swipeRecognizer = new FlickRecognizer { LongestTime = swipeMaxTime, LeastDistance = swipeMinDistanceInCm };
        swipeRecognizer.Recognized += () => OnSwipeRecognized(swipeRecognizer);
        var pinch = new PinchRecognizer();
        pinch.Recognized += () => worldController.Approach(pinch.Spread);
        Gestures.Add(pan);
        Gestures.Add(pinch);
        Gestures.Add(swipeRecognizer);
    }

    void AddTouches()
    {
        var tap = new TapRecognizer();
        tap.Recognized += () => OnTapRecognized(tap);
        var press = new PressRecognizer { Duration = LONG_PRESS_DURATION };
        press.Recognized += () => OnLongPressRecognized(press);
        press.Completed += () => OnLongPressCompleted(press);
        var held = new PressRecognizer { Duration = MID_LONG_PRESS_DURATION };
        held.Recognized += () => OnMidLongPressRecognized(held);
        held.Completed += static () => WorldSurroundings.Current.OnPreSelectEnd();
        Gestures.Add(tap);
        Gestures.Add(press);
        Gestures.Add(held);
    }

    void AddAnyTouch() => Gestures.Add(worldController.AnyTouch());

    void OnSwipeRecognized(FlickRecognizer flick)
    {
        if (!worldController.CanOperation || Camera.Main is not { } camera) return;
        var moved = camera.ScreenToWorld(new Vector3(flick.Direction, camera.Near)) - camera.ScreenToWorld(new Vector3(0, 0, camera.Near));
        worldController.MoveByForce(worldController.SeenFromCamera(moved), flick.Speed);
    }

    /// <summary>Remembers where the camera is, for <see cref="RevertWorldCameraPosition"/>.</summary>
    public void RecordWorldCameraPosition() => (_startPosition, _startRotation) = (Transform.LocalPosition, Transform.LocalRotation);

    public void RevertWorldCameraPosition()
    {
        if (_startPosition.LengthSquared() < 1e-10f) return;
        Tween.LocalMove(Transform, _startPosition, GetCameraTweenTime());
        Tween.Turn(Transform, Turns.ToEuler(_startRotation), GetCameraTweenTime());
    }

    public static float GetCameraTweenTime() => float.TryParse(tbl.ConstTableUtility.Instance.Get("camera_tween_time")?.val, out var seconds) ? seconds : 0;
}
