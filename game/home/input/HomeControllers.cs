using System.Numerics;
using Engine.Physics;

/// <summary>What fingers do in the home.</summary>
abstract class HomeBaseController(NewWorldCameraController camera)
{
    protected NewWorldCameraController Camera => camera;

    protected static HomeScene? Home => HomeScene.Instance;

    public virtual void AddRecognizer()
    {
        var (pan, tap, pinch) = (new PanRecognizer(), new TapRecognizer(), new PinchRecognizer());
        pinch.Recognized += () => camera.Approach(pinch.Spread);
        pan.Recognized += () => OnPan(pan);
        pan.Completed += OnPanCompleted;
        tap.Recognized += () => OnTap(tap.Position);
        Gestures.Add(pan);
        Gestures.Add(tap);
        Gestures.Add(pinch);
    }

    public virtual void Update() { }

    /// <summary>A finger pulls something out of the bag.</summary>
    public virtual void Pull(int finger, Task<bool> unpacking) { }

    protected virtual void OnPan(PanRecognizer pan)
    {
        if (camera.Get<HomeView>()?.Drag(pan) is not true) camera.Drag(pan);
    }

    protected virtual void OnPanCompleted() { }

    protected abstract void OnTap(Vector2 at);

    /// <summary>The piece that is seen under a finger, also through the air around another, or else the nearest one whose room it touches.</summary>
    protected static FurnitureInfo? FurnitureAt(Vector2 at)
    {
        const float reach = 100;
        if (Engine.Drawing.Camera.Main?.Ray(at) is not { } ray) return null;
        var touched = new List<RayHit>();
        Rays.CastAll(ray, touched, 1 << LayerUtil.Furniture, reach);
        var (found, nearest) = (default(FurnitureInfo), float.MaxValue);
        foreach (var hit in touched)
            if (PieceOf(hit) is { } piece && piece.Obj.Get<Furniture>() is { } shown && shown.IsSeenAlong(ray, out var distance) && distance < nearest) (found, nearest) = (piece, distance);
        return found ?? (touched is [var first, ..] ? PieceOf(first) : null);
    }

    static FurnitureInfo? PieceOf(RayHit hit) => Home?.GetFurnitureInfo(hit.Collider.Transform.Parent?.Object);

    /// <summary>The player's character walks to where the finger has touched the floor.</summary>
    protected static void Walk(Vector2 at)
    {
        if (Engine.Drawing.Camera.Main?.Ray(at) is not { } ray || PrefabPhysics.Raycast(ray) is not { } hit) return;
        var place = ray.At(hit.distance) with { Y = 0 };   // also below the doorway, which is upright
        hit.collider.Object.GetBelow<IFloor>()?.OnClick(place);
    }
}

/// <summary>The player walks, looks around and touches things.</summary>
sealed class HomeNormalController(NewWorldCameraController camera) : HomeBaseController(camera)
{
    public override void AddRecognizer()
    {
        base.AddRecognizer();
        Gestures.Add(Camera.AnyTouch());
    }

    protected override void OnTap(Vector2 at)
    {
        if (Engine.Drawing.Camera.Main is { } eye && HomeService.Instance.AnswerTap(eye.Ray(at))) return;
        if (FurnitureAt(at) is { } piece && piece.Obj.Get<Furniture>() is { Answers: true }) HomeService.Instance.Touch(piece);
        else Walk(at);   // also onto a carpet
    }
}

/// <summary>The player moves furniture: a tap selects a piece, and a finger that comes down on it drags it.</summary>
sealed class AssemblingController(NewWorldCameraController camera) : HomeBaseController(camera)
{
    const float Near = 0.05f;   // a finger, as a part of the screen's height

    bool startMove, touchStart;   // this pan drags the piece; it is known what this pan does
    Vector2 finger;   // that drags the piece,
    Vector3 grip;     // and the floor below it when the piece was last moved: the camera may move, too
    BagPull? pull;

    /// <summary>The piece follows a cell at a time, also when the finger rests ahead of it.</summary>
    public override void Update()
    {
        if (pull?.Follow() is false) pull = null;
        Camera.Get<HomeView>()?.IsStill = pull is { IsSeen: false };   // where the piece lands is nowhere that the player looks
        if (startMove) Carry();
    }

    public override void Pull(int finger, Task<bool> unpacking) => pull = new BagPull(finger, unpacking);

    protected override void OnPan(PanRecognizer pan)
    {
        if (!Camera.CanOperation) return;
        if (!touchStart) Begin(pan);
        finger = pan.Position;
        if (startMove) Carry();
        else base.OnPan(pan);
    }

    void Begin(PanRecognizer pan)
    {
        touchStart = true;
        startMove = Home?.currentSelected is { } selected && (FurnitureAt(pan.Start) == selected || IsNear(selected, pan.Start));
        Home?.StartMove();
        grip = OnFloor(pan.Start);
    }

    /// <summary>The piece stays under the finger.</summary>
    void Carry()
    {
        var floor = OnFloor(finger);
        Home?.Move(floor - grip);
        grip = floor;
    }

    /// <summary>A vase is smaller than the finger that takes it.</summary>
    static bool IsNear(FurnitureInfo piece, Vector2 at) =>
        Engine.Drawing.Camera.Main is { } eye && piece.Obj.Get<Furniture>() is { } shown
        && Vector2.Distance(eye.WorldToScreen(shown.Look.Position).AsVector2(), at) < Near * Engine.Drawing.Screen.Height;

    protected override void OnPanCompleted()
    {
        if (startMove) Home?.EndMove();
        startMove = touchStart = false;
    }

    Vector3 OnFloor(Vector2 at) => Camera.ScreenPointToPlanePoint(new Vector3(at, 0));

    protected override void OnTap(Vector2 at)
    {
        if (PanelService.Instance is { Ui_Click_Count: > 0 } || Home is not { } home) return;
        var tapped = FurnitureAt(at);
        if (home.currentSelected is { } held && held != tapped && tapped?.Is(kFurnitureTypeFlag.Flooring) is true) tapped = null;   // it counts as floor for who puts something down
        if (tapped is null && home.currentSelected is null) Walk(at);
        _ = home.SetSelected(tapped);
    }
}
