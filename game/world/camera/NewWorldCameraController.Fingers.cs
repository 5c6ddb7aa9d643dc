using System.Numerics;

// How fingers on the world reach its camera, in gardens and at home.
public sealed partial class NewWorldCameraController
{
    Vector3 glance;   // from what the camera would look at

    /// <summary>Turns and raises the camera, so that the world follows the finger. From nearby at home it slides from room to room instead. There, and while the player arranges a place, what the finger has taken hold of stays under it: so every corner can be drawn near, and what a window shows only one part of doesn't turn, but slides to the other.</summary>
    public void Drag(PanRecognizer pan)
    {
        if (!CanOperation) return;
        Stay();
        StepBack();
        var (isHeld, isClose, move) = (isArranged || isLeft, isLeft && !isArranged && Afar < 1, SeenFromCamera(ScreenPointToPlanePoint(new Vector3(pan.Position, 0), default) - ScreenPointToPlanePoint(new Vector3(pan.Position - pan.Movement, 0), default)));
        var held = isHeld ? GroundAt(pan.Position - pan.Movement) : default;
        if (!isClose && !(isHeld && IsSplit)) HorizontalRoa(move);
        if (!isClose) VerticalMove(move);
        Glance(move);
        if (isHeld) (focus, InHand) = (Seen + held - GroundAt(pan.Position), null);
    }

    /// <summary>In gardens the player also draws near what buttons hide below, and not only whoever the camera follows. When that one walks on, the camera comes back.</summary>
    void Glance(Vector3 move)
    {
        if (IsHome || isArranged || !is_init_success) return;
        var farthest = MathF.Max(6, glance.Length());   // units; something that was shown may be further away
        var ahead = Unit(Transform.Forward with { Y = 0 });
        glance -= ahead * (move.Y / MathF.Sin(float.DegreesToRadians(Track)));
        glance *= MathF.Min(farthest / MathF.Max(glance.Length(), FLOAT_DELTA), 1);
    }

    /// <summary>In gardens it stays with what the player has been shown, until the one whom it follows walks on or a finger moves it.</summary>
    public void StayWith(Vector3 shown)
    {
        if (IsHome || isArranged || row.map_rect is not { Count: >= 4 } map) return;
        glance = new Vector3(Math.Clamp(shown.X, -map[2], map[3]), focus.Y, Math.Clamp(shown.Z, -map[1], map[0])) - focus;
    }

    /// <summary>The same with a place that is of interest to the player, as far as whoever it follows stays in the picture. A glide under way leads there.</summary>
    public void LookTowards(Vector3 place)
    {
        StayWith(place);
        KeepFollowedInSight();
        if (glided < 0) return;
        UpdateActualLookPos();
        Aim();
    }

    /// <param name="known">It may be so far from what the camera looks at, at least.</param>
    void KeepFollowedInSight(float known = 0)
    {
        const float part = 0.7f;   // of the way from the middle of the picture to its side
        var (ahead, _, side, _) = SightFrom(Angle);
        glance *= MathF.Min(MathF.Max(part * side * Height / -ahead.Y, known) / MathF.Max(glance.Length(), FLOAT_DELTA), 1);
    }

    /// <summary>The world follows the finger, so the camera goes the other way.</summary>
    public Vector3 SeenFromCamera(Vector3 moved) => new(-Vector3.Dot(moved, Transform.Right), Vector3.Dot(moved, Transform.Up), 0);

    /// <summary>A finger on the world stops the camera, and tells that somebody is there.</summary>
    public TouchRecognizer AnyTouch()
    {
        var touch = new TouchRecognizer();
        touch.Recognized += OnAnyTouchEnter;
        touch.Completed += OnAnyTouchExit;
        return touch;
    }

    void OnAnyTouchEnter()
    {
        if (!CanOperation) return;
        StopMoving();
        Operation_exit = false;
        IdlenessMonitor.Instance.OnAnyTouchEnter();
        LuaService.Instance.FireEvent("OnAnyTouchEnter");
    }

    void OnAnyTouchExit()
    {
        if (!CanOperation) return;
        Operation_exit = true;
        IdlenessMonitor.Instance.OnAnyTouchExit();
        LuaService.Instance.FireEvent("OnAnyTouchExit");
    }
}
