using System.Numerics;

// How fingers on the world reach its camera, in gardens and at home.
public sealed partial class NewWorldCameraController
{
    Vector3 glance;   // from what the camera would look at

    /// <summary>Turns and raises the camera, so that the world follows the finger.</summary>
    public void Drag(PanRecognizer pan)
    {
        if (!CanOperation) return;
        near.StepBack();
        var move = SeenFromCamera(ScreenPointToPlanePoint(new Vector3(pan.Position, 0), default) - ScreenPointToPlanePoint(new Vector3(pan.Position - pan.Movement, 0), default));
        HorizontalRoa(move);
        VerticalMove(move);
        Glance(move);
    }

    /// <summary>In gardens the player also draws near what buttons hide below, and not only whoever the camera follows. When that one walks on, the camera comes back.</summary>
    void Glance(Vector3 move)
    {
        if (Overview is not null || !is_init_success) return;
        var farthest = MathF.Max(6, glance.Length());   // units; something that was shown may be further away
        var ahead = Unit(Transform.Forward with { Y = 0 });
        glance -= ahead * (move.Y / MathF.Sin(float.DegreesToRadians(Track)));
        glance *= MathF.Min(farthest / MathF.Max(glance.Length(), FLOAT_DELTA), 1);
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
