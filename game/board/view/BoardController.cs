/*
 * Runs the scene side of one board. Enabling it enters it in the world's list of boards and
 * subscribes it to its simulation and to game-wide events; disabling it takes the level down and
 * ends those event subscriptions. Map, created once in OnCreate, keeps cells and entities, and
 * many public members merely pass a call on to it or to Boards.Screen, giving null where no screen
 * is set. At the level's end the pieces are sent to their target while a routine fades the rest;
 * another routine shows a tool over a cell until its animation ends.
 */
using System.Collections;
using System.Numerics;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using VX.Core.QmCore.Data.TableHelper;
using VX.Game.CoreMsgcalHandler;
using VX.Game.Effect;
using static GameEventDefine;

/// <summary>A board on the screen: it shows what its simulation does, and moves it on frame by frame.</summary>
public abstract partial class BoardController : Component, IMapController
{
    /// <summary>
    /// Added to the board's base order: with a base of 1000 the tool's renderers get 1102.
    /// </summary>
    const int ToolOrder = 102;

    readonly NativeCodeDispatcher protoDispatcher = new();
    /// <summary>
    /// The routine that will hide the tool on show, kept so that HideTools can stop it early.
    /// </summary>
    Routine? shovel;

    /// <summary>Width and height of a cell in interface units.</summary>
    [Authored] public int CellSize { get; set; } = 116;

    /// <summary>What lies around the cells and is hidden when the level's end is celebrated.</summary>
    [Authored] public Transform? AttachRoot { get; set; }

    /// <summary>Of several boards the one with the lowest rank is played on.</summary>
    internal abstract int Rank { get; }

    public abstract Context Context { get; }

    public uint LevelState { get; private set; }

    public MapControllerUtility Map { get; private set; } = null!;

    protected override void OnCreate()
    {
        QmAnimationStateTableHelper.Init();
        Map = new MapControllerUtility(this, Transform, CellSize);
    }

    protected override void OnEnable()
    {
        // From here on Boards.Current may pick this board; among equal ranks the one enabled first
        // wins, as only a lower rank replaces it.
        Boards.All.Add(this);
        VXEffectManager.Instance.Init();
        protoDispatcher.RegistHandlers(CoreMsgHandlers.For(this));
        // Each subscription here needs its counterpart in OnDisable, or a board enabled again
        // would handle every event twice.
        Context.OnEventProtocol += OnEventProto;
        Context.OnStateChanged += OnStateChanged;
        Context.OnStableChanged += OnStableChanged;
        var events = GameEventManager.Instance;
        events.RegisterEvent(UI_GAME_END_COLLECT, OnGameCollect);
        events.RegisterEvent(PAUSE_GAME, OnPauseGame);
        events.RegisterEvent(GAME_READY, OnGameStart);
        (_curTick, isPaused, _canPlayIdleRand) = (0, false, false);
    }

    protected override void OnDisable()
    {
        // Must come before the removal from Boards.All: DestroyLevel ends an item in use only
        // while Boards.Current is still this board.
        DestroyLevel();
        Show(BG0, "", logError: false);
        Boards.All.Remove(this);
        Context.OnEventProtocol -= OnEventProto;
        Context.OnStateChanged -= OnStateChanged;
        Context.OnStableChanged -= OnStableChanged;
        var events = GameEventManager.Instance;
        events.UnregisterEvent(UI_GAME_END_COLLECT, OnGameCollect);
        events.UnregisterEvent(PAUSE_GAME, OnPauseGame);
        events.UnregisterEvent(GAME_READY, OnGameStart);
    }

    /// <summary>Takes the level off the board. The next one is built by <see cref="InitMap"/>.</summary>
    public void DestroyLevel()
    {
        // Routines stop before the items go, so that a fade under way doesn't run on into a
        // cleared board.
        StopRoutines();
        if (Boards.Current == this) QmInputManager.Instance?.EndItem();
        VXEffectManager.Instance.Clear();
        HideTools();
        ClearItems();
    }

    void ClearItems()
    {
        EndHighlight();
        Map.ClearItems();
    }

    /// <summary>The board goes, and its pieces fly to where they are gathered.</summary>
    void OnGameCollect(GameEventArgs? argument)
    {
        if (argument is not UIGameEndColldecArg gathering) return;
        var shared = new ShuffleSharedParam
        {
            MaxDeltas = QmConfig.Instance.AnimationConfig.GameEndCollectDelta, TopLeft = gathering.TopLeft, BottomRight = gathering.BottomRight,
        };
        foreach (var view in Map.Entities.ToArray())   // what a piece was about to do may take it off the board
        {
            // The list is a copy, so it can still hold a view disposed of during an earlier turn.
            // Other layers are left to FadeGridBoard.
            if (view.IsDisposed() || view.EnumLayer != QmPieceInfo.QmEnumLayer.LayerPiece) continue;
            (view.CollectTarget, view.Gathering) = (gathering.Target, shared);
            // The target and the shared values are set before the change, so that the new state
            // finds them from its start.
            view.ChangeState(EEntityState.GameEndCollect);
        }
        Map.Grid.BaseRootTrans?.Object.ActiveSelf = false;
        AttachRoot?.Object.ActiveSelf = false;
        StartRoutine(FadeGridBoard());
    }

    /// <summary>What lies on the board or over its pieces doesn't fly, and goes with the board.</summary>
    IEnumerator FadeGridBoard()
    {
        if (GridBoard is null) yield break;
        while (GridBoard.Alpha > 0)
        {
            yield return null;
            // A full fade takes GameEndCollect seconds: at 0.5 with frames of 0.1, alpha drops by
            // 0.2 each frame and is gone after about five. The lower bound of 0 ends the loop.
            GridBoard.Alpha = Math.Max(GridBoard.Alpha - Time.Delta / QmConfig.Instance.AnimationConfig.GameEndCollect, 0);
            foreach (var view in Map.Entities)
                if (view.EnumLayer != QmPieceInfo.QmEnumLayer.LayerPiece && view.Graphic is { } graphic) view.SetColor(graphic.Color.WithAlpha(GridBoard.Alpha));
        }
        GridBoard.Object.ActiveSelf = false;
    }

    /// <summary>Shows the tool above the cell that it clears.</summary>
    public void PlayShovel(QmVector2 pos, ShovelType type)
    {
        var tool = type == ShovelType.Shovel ? Boards.Screen?.Shovel : Boards.Screen?.GoldTouch;
        if (tool is null) return;
        // Stops the routine of an earlier tool, which would otherwise hide this one when its own
        // time ran out.
        HideTools();
        // The tool is inactive at this point, so its renderers are found only with
        // includeDeactive.
        GameHelper.SetSortingOrder(tool.Transform, GetBaseOrder() + ToolOrder, includeDeactive: true);
        tool.Transform.Position = Map.Grid.GetBasePosition(pos);
        tool.Object.ActiveSelf = true;
        shovel = StartRoutine(Show());

        IEnumerator Show()
        {
            // Without a "Birth" animation there is nothing to wait for, and the tool is hidden at
            // once.
            if (tool.Play("Birth") is { } play) yield return Wait.Seconds(play.Animation.Length);
            tool.Object.ActiveSelf = false;
        }
    }

    /// <summary>One that still works leaves off.</summary>
    void HideTools()
    {
        // A stopped routine never reaches its own last line, so both tools are hidden by hand
        // below.
        shovel?.Stop();
        Boards.Screen?.Shovel.OrNone()?.Object.ActiveSelf = false;
        Boards.Screen?.GoldTouch.OrNone()?.Object.ActiveSelf = false;
    }

    public MapControllerUtility GetMap() => Map;
    public int GetBaseOrder() => Map.BaseOrder;
    public void ResetAllHintState() => Map.ResetHint();

    public QMEntityController? GetEntity(int InstID) => Map.GetEntity(InstID);
    public List<QMEntityController> GetItemByPos(QmVector2 pos) => Map.GetItem(pos);
    public void RemoveEntity(QMEntityController? entity) => Map.RemoveEntity(entity);

    public QMEntityController? AddCollectItem(int id, QmVector2 pos) =>
        Map.AddClientItem(MapControllerUtility.GetPieceInfo(id), pos, QmPieceInfo.DrawGroupType.DynamicEntity);

    /// <summary>
    /// Row -1, above the board, counts too: at width 9, cell (2, -1) is number 2 of the layout.
    /// Null beyond that.
    /// </summary>
    public Transform? GetLayoutBlock(QmVector2 pos) => Map.Grid.GetLayoutTrans(pos);
    /// <summary>
    /// Zero stands for a missing cell; use GetLayoutBlock where that must be told from a real
    /// place.
    /// </summary>
    public Vector3 GetLayoutPosition(QmVector2 pos) => GetLayoutBlock(pos)?.Position ?? default;

    /// <summary>
    /// True says only that the type has a root; on a missing cell the child stays where it was.
    /// </summary>
    public bool AddObject(Transform child, QmVector2 pos, QmPieceInfo.DrawGroupType gridsItemType, AttachType attachType) =>
        Map.Grid.AddObject(child, pos, gridsItemType, attachType);

    public bool ResetObjectTransform(Transform child, QmVector2 pos, AttachType attachType, int mask_dir) =>
        Map.Grid.ResetObjectTransform(child, pos, attachType, mask_dir);

    public Transform? GetStepCountDummy() => Boards.Screen?.StepDummy;
    public Transform? GetRainbowDummy() => Boards.Screen?.RainbowTrans;
    public SceneObject? GetReloadObject() => Boards.Screen?.ReloadCenter?.Object;

    public SceneObject? GetGridWapperFloor => GridWallpaper?.Object;
    public SceneObject? GetPuzzleRoot => PuzzleRoot?.Object;
    public List<SceneObject> GetGridCurtainList => GridCurtainList;
}
