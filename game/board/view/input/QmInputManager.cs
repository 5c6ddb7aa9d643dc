using System.Numerics;
using coremsg;
using Engine.Drawing;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using static GameEventDefine;

/// <summary>Turns what the player does with the pointer into commands for the core, and asks for hints when nothing is done.</summary>
/// <remarks>It decides no move: it only tells which cell was pressed and where the pointer went. It stands before the board in the scene, so that a press takes effect in the same frame.</remarks>
public sealed partial class QmInputManager : Component
{
    const float MOUSEDOWN_LIMIT = 1;   // seconds after which a still press is given up

    Vector3 startMousePos;
    QmVector2 startPos;
    double pressedAt;
    bool isOpen;   // a press has gone to the core and still has to become a swipe or a tap
    bool ignoresPress;
    readonly WaitingMove[] waiting = [new(), new(), new(), new()];
    int newest;   // of them

    public enum InputMode { None, Idle, LevelGuide, InsideItem, LevelGuideInsideItem, SetOpen }

    /// <summary>The one of this world, or null.</summary>
    public static QmInputManager? Instance => Sole<QmInputManager>.Instance;

    /// <summary>Whether the player may play; it can be said before there is a board.</summary>
    public static bool CachedEnableInput
    {
        get => Shared.EnableInput;
        set
        {
            Shared.EnableInput = value;
            Instance?.EnableInput = value;
        }
    }

    /// <summary>A long press waits for as long as this is set.</summary>
    public bool DisableNewbie { get; set; }

    public InputMode Mode { get; private set; }

    /// <summary>Gifts for winning in a row still land. Input is off meanwhile, but for moves: the core makes them when all have landed.</summary>
    public bool AwaitsGifts { get; set; }

    public bool EnableInput
    {
        get;
        set
        {
            Shared.EnableInput = value;
            if (field == value) return;
            field = value;
            if (AwaitsGifts) return;
            ignoresPress = true;   // it was meant for what lay over the board
            Abandon();
        }
    }

    public bool TakesMoves => EnableInput || AwaitsGifts;

    static QmConfigLogicConfig Config => QmConfig.Instance.LogicConfig;
    static Place Shared => PerWorld<Place>.Current;

    public IMapController? GetMapController() => Boards.Current;

    protected override void OnCreate()
    {
        Sole<QmInputManager>.Instance = this;
        EnableInput = CachedEnableInput;
        var events = GameEventManager.Instance;
        events.RegisterEvent(PAUSE_GAME, OnPause);
        events.RegisterEvent(START_GAME, OnStartGame);
        events.RegisterEvent(GAME_RESULT, OnResult);
        events.RegisterEvent(GAME_STEP_CHANGED_EVENT, OnStep);
    }

    protected override void OnStart() => ChangeImputMode(InputMode.Idle);

    protected override void OnDestroy()
    {
        var events = GameEventManager.Instance;
        events.UnregisterEvent(PAUSE_GAME, OnPause);
        events.UnregisterEvent(START_GAME, OnStartGame);
        events.UnregisterEvent(GAME_RESULT, OnResult);
        events.UnregisterEvent(GAME_STEP_CHANGED_EVENT, OnStep);
    }

    void OnPause(GameEventArgs? argument)
    {
        if (argument is EnableArg pause) EnableInput = !pause.Enable;
    }

    void OnStartGame(GameEventArgs? argument)
    {
        Abandon();
        (DisableNewbie, EnableInput) = (false, true);
        InitDropHint();
        LuaService.Instance.FireEvent(LuaEventDefine.GAME_START_EVENT);
    }

    void OnResult(GameEventArgs? argument)
    {
        if (argument is GameResultArg { result: true }) EnableInput = false;
    }

    public void ChangeImputMode(InputMode mode)
    {
        Mode = mode;
        inside_last_pos = QmVector2.Invalid;
        HideTargets();
        if (mode == InputMode.Idle)
        {
            ResumeHint();
            ResumeDropHint();
            return;
        }
        PauseHint();
        PauseDropHint();
    }

    protected override void OnFixedStep()
    {
        CountDownToHints();
        ShowTargets();
        if (GetMapController() is not { } board) return;
        foreach (var move in waiting) move.Step(board);
    }

    protected override void OnUpdate()
    {
        if (!TakesMoves) return;
        foreach (ref readonly var happened in Input.Events)
            if (happened.Pointer == 0) Take(happened);
        ignoresPress = false;
        if (!Input.PointerHeld) Abandon();
        if (isOpen && !DisableNewbie && Time.RealNow - pressedAt >= MOUSEDOWN_LIMIT) isOpen = false;
    }

    /// <summary>Each event counts where and when it happened: where frames are slow, a whole swipe lies in one of them.</summary>
    void Take(in InputEvent happened)
    {
        if (!TakesMoves || GetMapController() is not { } board || Camera.Main is not { } camera) return;
        var point = camera.ScreenToWorld(new Vector3(happened.Position, 0));
        if (happened.Kind == InputKind.PointerDown)
        {
            Abandon();
            if (!ignoresPress && !happened.IsOnUi) Press(board, point, happened.Moment);
        }
        else if (isOpen && happened.Kind is InputKind.PointerMove or InputKind.PointerUp) Follow(board, point, happened);
    }

    void Press(IMapController board, Vector3 point, double moment)
    {
        var isCell = board.GetMap().Grid.TryFind(point, out var cell);
        if (ISLevelGuide && !IsWanted(board, cell, isCell)) return;
        if (Mode is InputMode.InsideItem or InputMode.LevelGuideInsideItem) UseItem(board, cell, isCell);
        if (Mode is not (InputMode.Idle or InputMode.LevelGuide) || !isCell) return;
        (isOpen, startMousePos, startPos, pressedAt) = (true, point, cell, moment);
        ResetHint();
        QmRequest.ButtonDown(board.Context, cell.X, cell.Y);
        ShowTouch(board);
        TapAtOnce(board);
    }

    /// <summary>Far enough is a swipe, let go before is a tap, and held still for long is nothing.</summary>
    void Follow(IMapController board, Vector3 point, in InputEvent happened)
    {
        var way = new Vector2(point.X - startMousePos.X, point.Y - startMousePos.Y);
        var isHeldLong = !DisableNewbie && happened.Moment - pressedAt >= MOUSEDOWN_LIMIT;
        var isFar = way.Length() >= Config.param_drag_delta;
        var isSwipe = !isHeldLong && isFar && IsWantedWay(board, DirectionOf(way));
        if (isSwipe) Swipe(board, DirectionOf(way));
        else if (!isHeldLong && happened.Kind == InputKind.PointerUp) LetGo(board);
        isOpen = !isHeldLong && !isSwipe && happened.Kind != InputKind.PointerUp;
    }

    void Swipe(IMapController board, QMEnumDirection way)
    {
        QmRequest.ButtonMove(board.Context, way);
        if (itemTargets.Count == 0) AwaitsItem = false;
        var end = startPos + way switch
        {
            QMEnumDirection.EN_DIRECTION_UP => QmVector2.Up,
            QMEnumDirection.EN_DIRECTION_DOWN => QmVector2.Down,
            QMEnumDirection.EN_DIRECTION_LEFT => QmVector2.Left,
            _ => QmVector2.Right,
        };
        Remember(board, end);
    }

    /// <param name="end">Where the swipe has led to; for a tap the cell itself.</param>
    void Remember(IMapController board, QmVector2 end)
    {
        foreach (var older in waiting) older.GiveWay(board, startPos, end);
        newest = (newest + 1) % waiting.Length;
        waiting[newest].Begin(board, startPos, end);
    }

    /// <summary>Where a tutorial asks for a swipe, a tap is none.</summary>
    void LetGo(IMapController board)
    {
        if (AwaitsItem && board.GetMap().GetPiece(startPos) is { } piece) itemTargets.Add((piece.InstanceID, startPos - piece.Pos));
        if (ISLevelGuide || AwaitsItem) QmRequest.ButtonClear(board.Context);
        else
        {
            QmRequest.ButtonUp(board.Context);
            if (board.GetMap().GetPiece(startPos)?.GetPieceInfo() is { PieceType: QmPieceInfo.QmPieceType.TypeBoom }) Remember(board, startPos);   // a tap on anything else does nothing
        }
    }

    /// <summary>A diagonal counts as level, whatever rounding makes of it.</summary>
    static QMEnumDirection DirectionOf(Vector2 way) =>
        MathF.Abs(way.X) >= MathF.Abs(way.Y) * 0.999f ? way.X > 0 ? QMEnumDirection.EN_DIRECTION_RIGHT : QMEnumDirection.EN_DIRECTION_LEFT
        : way.Y > 0 ? QMEnumDirection.EN_DIRECTION_UP : QMEnumDirection.EN_DIRECTION_DOWN;

    /// <summary>Ends a gesture whose end nobody will see; else the next movement of the pointer would swap pieces.</summary>
    void Abandon()
    {
        if (!isOpen) return;
        isOpen = false;
        if (GetMapController() is { } board) QmRequest.ButtonClear(board.Context);
    }

    /// <summary>The core answers a frame later; the piece under the finger gives way at once.</summary>
    void ShowTouch(IMapController board)
    {
        var model = board.GetMap();
        if (model.MapInfo is not { } map || !GridBoardGraphic.ISHavePiece(map, startPos)) return;
        if (!model.ItemTapPos(startPos, out var piece)) return;
        if (board.Context.IsStable) ResumeHint();
        else if (piece!.CurrentState != EEntityState.Idle) return;   // others may still fall
        GameHelper.EntityPlayAnimation(piece!, piece!.GetTapAni());
    }

    sealed class Place
    {
        public bool EnableInput = true;
    }
}
