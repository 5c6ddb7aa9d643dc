using System.Numerics;
using coremsg;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore.Common;

/// <summary>What all boards have in common.</summary>
public abstract partial class BoardController : Component, IMapController
{
    /// <summary>Width and height of a cell in interface units.</summary>
    [Authored] public int CellSize { get; set; } = 116;

    /// <summary>Of several boards the one with the lowest rank is played on.</summary>
    internal abstract int Rank { get; }

    public abstract Context Context { get; }

    public MapControllerUtility Map { get; private set; } = null!;

    public MapControllerUtility GetMap() => Map;
    public int GetBaseOrder() => Map.BaseOrder;
    public void ResetAllHintState() => Map.ResetHint();

    public QMEntityController? GetEntity(int InstID) => Map.GetEntity(InstID);
    public List<QMEntityController> GetItemByPos(QmVector2 pos) => Map.GetItem(pos);
    public void RemoveEntity(QMEntityController? entity) => Map.RemoveEntity(entity);

    public QMEntityController? AddCollectItem(int id, QmVector2 pos) =>
        Map.AddClientItem(MapControllerUtility.GetPieceInfo(id), pos, QmPieceInfo.DrawGroupType.DynamicEntity);

    public Transform? GetLayoutBlock(QmVector2 pos) => Map.Grid.GetLayoutTrans(pos);
    public Vector3 GetLayoutPosition(QmVector2 pos) => GetLayoutBlock(pos)?.Position ?? default;

    public bool AddObject(Transform child, QmVector2 pos, QmPieceInfo.DrawGroupType gridsItemType, AttachType attachType) =>
        Map.Grid.AddObject(child, pos, gridsItemType, attachType);

    public bool ResetObjectTransform(Transform child, QmVector2 pos, AttachType attachType, int mask_dir) =>
        Map.Grid.ResetObjectTransform(child, pos, attachType, mask_dir);

    public bool ResetTransPosMap(SceneObject go, QmVector2 newPos, QmVector2 prevPos) => Map.Grid.ResetTransPosMap(go, newPos, prevPos);

    public Transform? GetStepCountDummy() => BattleUIController.Instance?.StepDummy;
    public Transform? GetRainbowDummy() => BattleUIController.Instance?.RainbowTrans;
    public SceneObject? GetReloadObject() => BattleUIController.Instance?.ReloadCenter?.Object;

    public virtual SceneObject? GetGridWapperFloor => null;
    public virtual List<SceneObject> GetGridCurtainList => [];

    public void InitMap(MsgInit? mapData, Action? callback) { }
    public void OnOperateMap(QmVector2[]? list, int itemId) { }
    public void ClearOperate() { }
    public void PlayShovel(QmVector2 pos, ShovelType type) { }
}
