using System.Numerics;

/// <summary>Turns fingers on a garden into what they mean there: taps and presses reach what stands in the world, drags and flicks move the camera beside it.</summary>
public abstract partial class WorldGestures : Component
{
    /// <summary>What fingers can do: everything, only move the camera, or only touch things.</summary>
    public enum RecognizerType { None, Snapshot, Tutorial, Game }

    public const float LONG_PRESS_DURATION = 0.5f, MID_LONG_PRESS_DURATION = 0.2f;   // seconds

    /// <summary>The longest flick in seconds, and the shortest in centimetres.</summary>
    [Authored] public float swipeMaxTime = 0.25f;
    [Authored] public float swipeMinDistanceInCm = 0.25f;

    FlickRecognizer? swipeRecognizer;

    /// <summary>A tap has met nothing that answers; told with the point of the ground.</summary>
    public event Action<Vector3>? onTapEmptyEvent;

    /// <summary>Those of the garden on the screen, whichever camera it has.</summary>
    public static WorldGestures? Current => WorldInputManager.Instance ?? (WorldGestures?)IsoWorldInputManager.Instance;

    /// <summary>What was chosen last.</summary>
    protected RecognizerType reType { get; private set; } = RecognizerType.Game;

    /// <summary>What counts when the camera comes back.</summary>
    protected virtual RecognizerType AtFirst => RecognizerType.Game;

    protected override void OnEnable()
    {
        Add(AtFirst);
        IdlenessMonitor.Instance.Begin(IdlenessMonitor.kBreakIdle.None);
    }

    protected override void OnDisable() => RemoveAllGestureRecognizers();

    public void SetGestureRecognizersForGame() => Choose(RecognizerType.Game);

    /// <summary>The camera moves, and nothing is touched.</summary>
    public void SetGestureRecognizersForSnapshot() => Choose(RecognizerType.Snapshot);

    /// <summary>Things are touched, and the camera stays.</summary>
    public void SetGestureRecognizersForTutorial() => Choose(RecognizerType.Tutorial);

    /// <summary>Also those that others have added.</summary>
    public static void RemoveAllGestureRecognizers() => Gestures.Clear();

    protected void Choose(RecognizerType type)
    {
        RemoveAllGestureRecognizers();
        reType = type;
        Add(type);
    }

    void Add(RecognizerType type)
    {
        if (type != RecognizerType.Tutorial) AddMoves();
        if (type != RecognizerType.Snapshot) AddTouches();
        if (type == RecognizerType.Game)
        {
            var twice = new TapRecognizer { Taps = 2 };
            twice.Recognized += OnDoubleTapRecognized;
            Gestures.Add(twice);
        }
        Gestures.Add(AnyTouch());
    }

    public void SetSwipeParams(float swipeMaxTime, float swipeMinDistanceInCm)
    {
        (this.swipeMaxTime, this.swipeMinDistanceInCm) = (swipeMaxTime, swipeMinDistanceInCm);
        swipeRecognizer?.LongestTime = swipeMaxTime;
        swipeRecognizer?.LeastDistance = swipeMinDistanceInCm;
    }

    void AddMoves()
    {
        var pan = new PanRecognizer();
        pan.Recognized += () => OnPanRecognized(pan);
        swipeRecognizer = new FlickRecognizer { LongestTime = swipeMaxTime, LeastDistance = swipeMinDistanceInCm };
        swipeRecognizer.Recognized += () => OnSwipeRecognized(swipeRecognizer);
        var pinch = new PinchRecognizer();
        pinch.Recognized += () => OnPinchRecognized(pinch);
        pinch.Completed += OnPinchCompleted;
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

    protected abstract void OnPanRecognized(PanRecognizer pan);
    protected abstract void OnSwipeRecognized(FlickRecognizer flick);
    protected abstract void OnPinchRecognized(PinchRecognizer pinch);
    protected virtual void OnPinchCompleted() { }
    protected virtual void OnDoubleTapRecognized() { }

    /// <summary>Stops the camera when a finger comes down, and tells that somebody is there.</summary>
    protected abstract TouchRecognizer AnyTouch();

    /// <summary>The point of the ground below a point of the screen.</summary>
    protected abstract Vector3 GroundAt(Vector2 screen);

    /// <summary>How far the world moves before the camera when the flick goes on by a pixel.</summary>
    protected static Vector3 WayOf(FlickRecognizer flick, Engine.Drawing.Camera camera) =>
        camera.ScreenToWorld(new Vector3(flick.Direction, camera.Near)) - camera.ScreenToWorld(new Vector3(0, 0, camera.Near));
}
