using System.Numerics;
using coremsg;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore.Common;

/// <summary>A board as its pieces, presenters and effects see it.</summary>
public interface IMapController
{
    /// <summary>The simulation that the board shows.</summary>
    Context Context { get; }

    /// <summary>What the level was doing last. It stays when the simulation has ended, until the next one begins.</summary>
    uint LevelState { get; }

    MapControllerUtility GetMap();
    MapControllerUtility GetUtility() => GetMap();

    /// <summary>Builds the board; the message is given back to the pools when that is done.</summary>
    void InitMap(MsgInit? mapData, Action? callback = null);

    QMEntityController? GetEntity(int InstID);
    List<QMEntityController> GetItemByPos(QmVector2 pos);
    void RemoveEntity(QMEntityController? entity);

    /// <summary>Shows a piece that the core doesn't know, on its cell.</summary>
    QMEntityController? AddCollectItem(int id, QmVector2 pos);

    Transform? GetLayoutBlock(QmVector2 pos);

    /// <summary>The middle of a cell in the world; zero for what is no cell.</summary>
    Vector3 GetLayoutPosition(QmVector2 pos);

    bool AddObject(Transform child, QmVector2 pos, QmPieceInfo.DrawGroupType gridsItemType, AttachType attachType = AttachType.AttachTypeNormal);
    bool ResetObjectTransform(Transform child, QmVector2 pos, AttachType attachType, int mask_dir = 0);

    /// <summary>Ends all hints that show.</summary>
    void ResetAllHintState();

    /// <summary>Dims everything but the cells that an item can be used on.</summary>
    void OnOperateMap(QmVector2[]? list, int itemId);
    void ClearOperate();

    void PlayShovel(QmVector2 pos, ShovelType type);

    float GetScale() => 1;

    /// <summary>What is added to the sorting order of all that the board shows.</summary>
    int GetBaseOrder();

    /// <summary>The layer that effects are put on; empty leaves them on their own.</summary>
    string CameraLayer => "";

    // Places in the interface around the board that pieces fly to and from; null where it has none.
    Transform? GetStepCountDummy();
    Transform? GetRainbowDummy();
    SceneObject? GetReloadObject();

    SceneObject? GetGridWapperFloor { get; }
    SceneObject? GetPuzzleRoot { get; }
    List<SceneObject> GetGridCurtainList { get; }
}

/// <summary>The tools that remove one piece.</summary>
public enum ShovelType { Shovel, GoldTouch }
