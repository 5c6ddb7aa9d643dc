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

    protected virtual void OnPan(PanRecognizer pan) => camera.Drag(pan);

    protected virtual void OnPanCompleted() { }

    protected abstract void OnTap(Vector2 at);

    /// <summary>The piece that is seen under a finger, or else the nearest one around it; a carpet as large as a floor only where nothing else is.</summary>
    protected static FurnitureInfo? FurnitureAt(Vector2 at)
    {
        const float reach = 100;
        if (Engine.Drawing.Camera.Main?.Ray(at) is not { } ray) return null;
        var touched = new List<RayHit>();
        Rays.CastAll(ray, touched, 1 << LayerUtil.Furniture, reach);
        var (found, nearest) = (default(FurnitureInfo), float.MaxValue);
        foreach (var hit in touched)
            if (PieceOf(hit) is { } piece && !piece.Is(kFurnitureTypeFlag.Flooring) && piece.Obj.Get<Furniture>() is { } shown && shown.IsSeenAlong(ray, out var distance) && distance < nearest) (found, nearest) = (piece, distance);
        return found ?? (touched is [var first, ..] ? PieceOf(first) : null);
    }

    static FurnitureInfo? PieceOf(RayHit hit) => Home?.GetFurnitureInfo(hit.Collider.Transform.Parent?.Object);

    /// <summary>The player's character walks to where the finger has touched the floor.</summary>
    protected static void Walk(Vector2 at)
    {
        if (Engine.Drawing.Camera.Main?.Ray(at) is { } ray && PrefabPhysics.Raycast(ray) is { } hit) hit.collider.Object.GetBelow<IFloor>()?.OnClick(ray.At(hit.distance) with { Y = 0 });   // also below the doorway, which is upright
    }
}

/// <summary>The player walks, looks around and taps things.</summary>
sealed class HomeNormalController(NewWorldCameraController camera) : HomeBaseController(camera)
{
    public override void AddRecognizer()
    {
        base.AddRecognizer();
        Gestures.Add(Camera.AnyTouch());
    }

    protected override void OnTap(Vector2 at)
    {
        Camera.EndAdmiring();
        var starred = HomeService.Instance.StarredAt(at);
        if (starred is null && Engine.Drawing.Camera.Main is { } eye && HomeService.Instance.AnswerTap(eye.Ray(at))) return;
        if ((starred ?? FurnitureAt(at)) is { } piece && piece.Obj.Get<Furniture>() is { Answers: true }) HomeService.Instance.OnTapped(piece);
        else if (HomeService.Instance.IsWayMeant(at)) Walk(at);   // also onto a carpet
    }
}

/// <summary>The player moves furniture: a tap selects a piece, and a finger that comes down on it drags it.</summary>
sealed class AssemblingController(NewWorldCameraController camera) : HomeBaseController(camera)
{
    const float Near = 0.05f;   // a finger, as a part of the screen's height
    const float Patience = 3;
    const string Tapped = "Home_Tapped";   // a note: the player has found out how one takes a piece in hand

    bool startMove, touchStart;   // this pan drags the piece; it is known what this pan does
    float waited;   // seconds with nothing in hand
    bool knowsHow = PlayerNotesExport.Get(Tapped, "") != "";
    bool hasTold;   // what to do before one drags a piece
    bool isMisled;   // this pan was meant for a piece, and moves the camera
    Vector3? kept;   // where the piece in hand was when the camera was told of it
    Vector2 finger;  // that drags the piece,
    Vector3 grip;    // and the floor below it when the piece was last moved: the camera may move, too
    BagPull? pull;
    FurnitureInfo? pulled;   // it is on its way to the floor, or back into the bag
    FurnitureInfo? chosen;   // by a tap, so the player sees it: the camera keeps still, and they can drag it to any room

    /// <summary>The piece follows a cell at a time, also when the finger rests ahead of it. Once it is let go, the camera sees to it that it stays in sight.</summary>
    public override void Update()
    {
        if (pull?.Follow() is false) (pull, pulled) = (null, Home?.currentSelected);
        if (pull is not null) return;
        if (pulled != Home?.currentSelected) pulled = null;
        if (startMove) Carry();
        else if (Home?.currentSelected is { Obj.Transform.Position: var place } piece && piece != pulled && (piece != chosen || piece.Is(kFurnitureTypeFlag.Flooring)) && place != kept) Camera.Hold((kept = place).Value, piece.Is(kFurnitureTypeFlag.Flooring));
        if (Home?.currentSelected is null) Rest();
        else waited = 0;
    }

    /// <summary>With nothing in hand: what is taken next may be where the last one was, and the camera somewhere else by then. It stays near to what was put down for a moment.</summary>
    void Rest()
    {
        const float looks = 1.4f;   // seconds, in which something else may come out of the bag
        kept = null;
        waited = Home is { IsTidying: true } ? 0 : waited + Time.Delta;   // what comes then is shown
        if (waited > looks && Camera.InHand is not null) Camera.ReturnToOverview();
        if (waited > Patience && Home?.LastInHand is null) TellHow();
    }

    /// <summary>The player chooses among all rooms.</summary>
    public override void Pull(int finger, Task<bool> unpacking)
    {
        Camera.ReturnToOverview();
        pull = new BagPull(finger, unpacking);
    }

    protected override void OnPan(PanRecognizer pan)
    {
        if (!Camera.CanOperation) return;
        if (!touchStart) Begin(pan);
        finger = pan.Position;
        if (startMove) Carry();
        else Camera.Drag(pan);
    }

    /// <summary>The piece stays under the finger.</summary>
    void Carry()
    {
        var floor = OnFloor(finger);
        Home?.Move(floor - grip);
        grip = floor;
        if (Home?.currentSelected is { } piece) Camera.Carry(piece.Obj.Transform.Position);
    }

    void Begin(PanRecognizer pan)
    {
        touchStart = true;
        var touched = FurnitureAt(pan.Start);
        startMove = Home?.currentSelected is { } selected && (touched == selected || IsNear(selected, pan.Start));
        Home?.StartMove();
        if (!startMove && touched?.Is(kFurnitureTypeFlag.Flooring) is false) Remind(touched);
        grip = OnFloor(pan.Start);
    }

    /// <summary>A piece that the player drags without having tapped it stays where it is, but has felt the finger. The view comes back afterwards.</summary>
    void Remind(FurnitureInfo piece)
    {
        isMisled = true;
        piece.Obj.Get<Furniture>()?.Stir();
        TellHow();
    }

    void TellHow()
    {
        if (hasTold || knowsHow) return;
        hasTold = true;
        LuaService.Instance.FireEvent("TapIsMissing");
    }

    /// <summary>A vase is smaller than the finger that takes it.</summary>
    static bool IsNear(FurnitureInfo piece, Vector2 at) =>
        Engine.Drawing.Camera.Main is { } eye && piece.Obj.Get<Furniture>() is { } shown
        && Vector2.Distance(eye.WorldToScreen(shown.Look.Position).AsVector2(), at) < Near * Engine.Drawing.Screen.Height;

    protected override void OnPanCompleted()
    {
        if (startMove) Home?.EndMove();
        if (startMove) (kept, pulled, chosen) = (null, null, null);   // the camera comes near again, also if the piece is back where it was
        if (isMisled) Camera.ReturnToOverview();
        startMove = touchStart = isMisled = false;
    }

    Vector3 OnFloor(Vector2 at) => Camera.ScreenPointToPlanePoint(new Vector3(at, 0));

    protected override void OnTap(Vector2 at)
    {
        if (PanelService.Instance is { Ui_Click_Count: > 0 } || Home is not { } home) return;
        var tapped = FurnitureAt(at);
        if (home.currentSelected is { } held && held != tapped && tapped?.Is(kFurnitureTypeFlag.Flooring) is true) tapped = null;   // it counts as floor for who puts something down
        if (tapped is null && home.currentSelected is null) Walk(at);
        if (tapped is not null && !knowsHow) PlayerNotesExport.Set(Tapped, (knowsHow = true).ToString());
        _ = home.SetSelected(chosen = tapped);
    }
}
