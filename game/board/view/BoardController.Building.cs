using System.Collections;
using System.Numerics;
using coremsg;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using Engine.Ui;
using QmCore.Data;
using QmNativeCore;
using tbl;

// How a level comes onto the board and the board onto the screen.
public abstract partial class BoardController
{
    const float SlideDistance = 1392, BeforeSlide = 0.1f, SlideTime = 0.55f, PhotoTime = 2;
    const int Rim = 16;
    [RowOf(typeof(AudioEventBase))] const int SlideAudio = 40324, StartAudio = 10003;

    Routine? building;

    /// <summary>The picture behind the board, and layers before it that some levels have.</summary>
    [Authored] public RawImage? BG0 { get; set; }
    [Authored] public List<RawImage> BgLayers { get; set; } = [];

    [Authored] public GridBoardGraphic? GridBoard { get; set; }

    [Authored] public GridFloorWallpaperGraphic? GridWallpaper { get; set; }
    [Authored] public GridPuzzleRoleGraphic? PuzzleRoot { get; set; }

    /// <summary>What the curtains wait for, from the first on.</summary>
    [Authored] public List<SceneObject> GridCurtainList { get; set; } = [];

    /// <summary>Brings the board in with its clip "LevelRoot".</summary>
    [Authored] public ClipPlayer? LevelRootAnim { get; set; }

    /// <summary>Hides the board until the next level comes.</summary>
    public void DisableSelf() => (Get<CanvasGroup>() ?? Object.Add<CanvasGroup>()).Alpha = 0;

    public void InitMap(MsgInit? mapData, Action? callback)
    {
        if (mapData is null) return;
        Get<CanvasGroup>()?.Alpha = 1;
        building?.Stop();
        ClearItems();
        building = StartRoutine(Build(mapData, callback));
    }

    /// <summary>All views are there when it first waits: events of the same moment refer to them.</summary>
    IEnumerator Build(MsgInit mapData, Action? callback)
    {
        if (LevelRootAnim is not null) LevelRootAnim.Object.Rect.AnchoredPosition = new(SlideDistance, 0);
        Map.InitMapGrids(mapData);
        MakeRoom();
        yield return Wait.FrameEnd;

        Map.MoveMapItems();
        if (Map.MapInfo is { } map)
        {
            InitBgTexture(map);
            foreach (var curtain in GridCurtainList) curtain.Get<GridCurtainGraphic>()?.Init(this, map);
            Map.JoinItems();
        }
        GridWallpaper?.mapControllerUtility = PuzzleRoot?.mapControllerUtility = Map;
        GridWallpaper?.Refill();
        PuzzleRoot?.Refill();
        GridBoard?.SetMapControllerUtility(Map, CellSize);
        GridBoard?.Object.ActiveSelf = true;
        GridBoard?.Alpha = 1;
        AttachRoot?.Object.ActiveSelf = true;
        LuaService.Instance.FireEvent(LuaEventDefine.GAME_ON_BATTLE_BEGIN);
        callback?.Invoke();
        yield return Appear();
    }

    /// <summary>A smaller board leaves room around it, so that its pieces are hardly larger than those of others.</summary>
    protected virtual int LeastCells => 8;

    /// <summary>A board that is longer than most is drawn smaller: all of it shows.</summary>
    void MakeRoom()
    {
        if (Transform.Parent?.Get<BoxFitter>() is not { } place) return;
        var cells = Vector2.Max(new(LeastCells), new(Map.Grid.Size.X, Map.Grid.Size.Y));
        place.Object.Rect.Size = cells * CellSize + new Vector2(2 * Rim);
    }

    /// <summary>The board slides in, and then play begins.</summary>
    protected virtual IEnumerator Appear()
    {
        yield return Wait.Seconds(BeforeSlide);

        LevelRootAnim?.Play("LevelRoot");
        AudioManager.Instance.PlayAudio(SlideAudio);
        yield return Wait.Seconds(SlideTime);

        Map.OnBigObstacleInit(0);
        AudioManager.Instance.PlayAudio(StartAudio);
        LevelSurroundings.Current.OnBoardShown();
    }

    /// <summary>The last photo has been taken: cameras are free a little later.</summary>
    public void WaitClosePhoto()
    {
        StartRoutine(Close());

        IEnumerator Close()
        {
            yield return Wait.Seconds(PhotoTime);
            Map.OnBigObstacleInit(1);
        }
    }

    /// <summary>Play begins: the core may be told.</summary>
    void OnGameStart(GameEventArgs? argument)
    {
        QmRequest.LoadFinish(Context);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.START_GAME);
    }

    /// <summary>Brings what lies behind the board while something covers it, so that it is there from the first frame on.</summary>
    public Task BringScenery(QmMapInfo map)
    {
        InitBgTexture(map);
        return BG0 is Vista view ? view.Prepare() : Task.CompletedTask;
    }

    /// <summary>The name of the picture behind the board, or of the place that is to be seen there.</summary>
    public static string SceneryOf(QmMapInfo map) => GameHelper.GetMapSequence(map.Id)?.map_bg_name is { Length: > 0 } own ? own : map.LevelModel == 3 ? "Bigbg02" : "Bigbg01";

    protected virtual void InitBgTexture(QmMapInfo map)
    {
        var name = SceneryOf(map);
        Show(BG0, name, logError: true);
        for (var i = 0; i < BgLayers.Count; i++) Show(BgLayers[i], $"{name}_{i + 1}", logError: false);
    }

    /// <summary>Where the image can show a place, and there is one of that name, it does. An image without a picture is hidden.</summary>
    protected static void Show(RawImage? image, string name, bool logError)
    {
        if (image is null) return;
        var isPlace = image is Vista && Assets.Has<SceneObject>(name);
        (image as Vista)?.Place = isPlace ? name : "";
        if (!isPlace) image.Texture = name == "" ? null : ResourceService.Instance.GetResourceLoader(ResourceType.Texture)?.Load<Texture>(name, logError);
        image.Object.ActiveSelf = isPlace || image.Texture is not null;
    }
}
