/*
 * Creates, registers and removes the views of a board and takes their scene objects from pools.
 * CreateItem is the common way in: it picks a template, gets a copy, sets up a view and enters it
 * in _entities and _entityDic, after which AddItem puts it on the grid. RemoveEntity undoes this
 * for one view and ClearItems for the whole level. InitMapGrids has to run before a level's views
 * are made, since it resets the numbering and the grid, and MoveMapItems later ends the phase in
 * which placements are noted for a second fitting.
 */
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Core.QmNativeImport.ProtoPool;
using static AttachType;
using static QmCore.Data.QmPieceInfo;

/// <summary>Everything that is on a board: the views of its objects by number, cell and layer.</summary>
public sealed partial class MapControllerUtility
{
    public const int INVALID_INSTANCEID = -1;
    public const string BlockPrefab = "prefabs/level/blocks/Block";
    const int FirstOwnId = 100000;

    readonly IMapController _controller;
    /// <summary>
    /// _tmpEntities is a scratch copy for Update and ClearItems, which walk it because views may
    /// leave _entities meanwhile. Each empties it again when done.
    /// </summary>
    readonly List<QMEntityController> _entities = [], _tmpEntities = [];
    readonly Dictionary<int, QMEntityController> _entityDic = [];
    /// <summary>
    /// Scene objects without a view, such as portal parts. They are kept here so that ClearItems
    /// can return them.
    /// </summary>
    readonly List<SceneObject> _objects = [];
    /// <summary>
    /// Both counters move before use: AddItemById gives out 100001, 100002 and so on, AddClientItem
    /// -2, -3 and so on. The two ranges thus stay apart, and AddClientItem never gives out
    /// INVALID_INSTANCEID.
    /// </summary>
    int curInstId = FirstOwnId, _clientInstId = INVALID_INSTANCEID;

    /// <param name="parent">The board's root in the scene.</param>
    public MapControllerUtility(IMapController controller, Transform parent, float cellSize)
    {
        _controller = controller;
        Pools = VX.Game.ResourceManager.Instance.Pools;
        Grid = new Grids(parent, cellSize);
        Flights = new VX.Game.Effect.QuestionBoxService(controller);
    }

    public DropInitializer DropInitializer { get; } = new();

    /// <summary>The level; null between two of them.</summary>
    public QmMapInfo? MapInfo { get; private set; }

    public Grids Grid { get; }

    /// <summary>What boxes have thrown out.</summary>
    public VX.Game.Effect.QuestionBoxService Flights { get; }
    public ObjectsPool Pools { get; }
    public int BaseOrder { get; set; }

    public static QmPieceInfo? GetPieceInfo(int id)
    {
        var info = PieceTableUtility.Instance.Get(id);
        if (info is null) VXDebug.LogError("查找 " + id + " 数据失败!");
        return info;
    }

    /// <summary>The template for the machine's quality level.</summary>
    public static string GetResource(QmPieceInfo info) => GetResource(info.LowResource, info.MiddleResource, info.HighResource);
    public static string GetResource(QmEffectInfo info) => GetResource(info.LowResource, info.MiddleResource, info.HighResource);

    /// <summary>A kind with one template for all has it as the lowest.</summary>
    static string GetResource(string low, string middle, string high)
    {
        // Until the quality service exists, the level counts as High. A level without a template
        // of its own falls back to the lowest: level 1 with no middle template takes low.
        var level = GameQualityLevel.IsCreated ? GameQualityLevel.Instance.GetQualityLevel() : (int)GameQualityLevel.QMQualityLevel.High;
        var wanted = level switch { 2 => high, 1 => middle, _ => low };
        return wanted == "" ? low : wanted;
    }

    /// <summary>
    /// Null has two causes: an empty path, which is passed over silently, and a template that can't
    /// be loaded, which is logged.
    /// </summary>
    public SceneObject? CreateEntity(string resourcepath)
    {
        if (resourcepath == "") return null;
        if (Pools.Init(resourcepath) is { } pool)
        {
            VX.Game.ResourceManager.Instance.TryAddConstMapResource(resourcepath);
            return pool.Get();
        }
        VXDebug.LogError("创建 " + resourcepath + " 元素失败!");
        return null;
    }

    /// <summary>A view that is on no cell yet.</summary>
    public QMEntityController? CreateItem(int instId, QmPieceInfo? info, QmVector2 pos, AttachType attachType = AttachTypeNormal)
    {
        // Leaves before anything is registered, so a failed creation needs no cleaning up.
        if (info is null || CreateEntity(GetResource(info)) is not { } obj) return null;
        // Until MoveMapItems has run, the cells don't have their final places, so the object is
        // noted to be fitted again. This is the one use of attachType here.
        if (_delayFlag) _delayGOPositionList.Add(new DelayGOContext(obj, pos, attachType, 0));
        var view = QmProtoPoolService.Instance.Create<QMEntityController>(QmEnumProto.EntityController);
        (view.Controller, view.Pos) = (_controller, pos);
        view.Init(instId, info, obj, BaseOrder);
        _entities.Add(view);
        // With a duplicate number the dictionary keeps the earlier view. The new one is still in
        // _entities, so it is updated and found by cell, but GetEntity returns the other.
        if (!_entityDic.TryAdd(instId, view)) VXDebug.LogErrorFormat("MapControllerUtility AddItem[{0}] Duplicated", instId);
        return view;
    }

    public QMEntityController? AddItem(int instId, QmPieceInfo? info, QmVector2 pos, DrawGroupType type)
    {
        var view = CreateItem(instId, info, pos);
        // The view is already registered at this point; the grid only places its transform.
        if (view?.Transform is { } transform) Grid.AddObject(transform, pos, type);
        return view;
    }

    /// <summary>The view of an object of the core.</summary>
    public QMEntityController? AddItem(coremsg.MsgDataObject data, QmVector2 pos) =>
        GetPieceInfo(data.type_id) is { } info ? AddItem((int)data.object_id, info, pos, info.DrawGroup) : null;

    /// <summary>A view for an object that the core will know by its piece id.</summary>
    public QMEntityController? AddItemById(QmVector2 pos, int piece_id) =>
        GetPieceInfo(piece_id) is { } info ? AddItem(++curInstId, info, pos, info.DrawGroup) : null;

    /// <summary>A view that the core knows nothing of.</summary>
    public QMEntityController? AddClientItem(QmPieceInfo? info, QmVector2 pos, DrawGroupType type) => AddItem(--_clientInstId, info, pos, type);

    public void RemoveEntity(QMEntityController? entity)
    {
        // Removing a view a second time does nothing.
        if (entity is null || entity.IsDisposed()) return;
        _entities.Remove(entity);
        // The number may belong to another view: if two were made as 7, removing the later one
        // must leave the entry of the first.
        if (GetEntity(entity.InstanceID) == entity) _entityDic.Remove(entity.InstanceID);
        // Comes last, when the number has been read and neither collection holds the view any
        // more.
        ObjectsPool.Recycle(entity.Recycle());
    }

    /// <summary>Gives everything back and forgets the level.</summary>
    public void ClearItems()
    {
        DisposeAll(_rainbowLines);
        DisposeAll(_dropHints);
        Flights.Battle_end();
        // Walks a copy, because a change to _entities during the loop would make the enumeration
        // throw.
        _tmpEntities.AddRange(_entities);
        foreach (var entity in _tmpEntities) ObjectsPool.Recycle(entity.Recycle());
        _tmpEntities.Clear();
        _entities.Clear();
        _entityDic.Clear();
        foreach (var obj in _objects) ObjectsPool.Recycle(obj);
        _objects.Clear();
        DropInitializer.Release();
        Grid.Release();
        // From here on the lookups that read MapInfo give their defaults, until InitMapGrids sets
        // the next level.
        MapInfo = null;
    }

    /// <summary>
    /// Ends the grid alone; views, effects and loose objects go back through ClearItems.
    /// </summary>
    public void Dispose() => Grid.Dispose();
}
