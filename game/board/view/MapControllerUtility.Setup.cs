using coremsg;
using Engine.Ui;
using QmCore.Data;
using VX.Core.QmCore;
using VX.Core.QmCore.Common;
using static AttachType;
using static QmCore.Data.QmPieceInfo;

// How a level comes onto the board.
public sealed partial class MapControllerUtility
{
    const int PortalOrder = 90;

    /// <summary>Where pieces come out of a portal and where they go in, by the cell's drop direction.</summary>
    static readonly (AttachType Exit, AttachType Enter)[] PortalSides =
    [
        (AttachTypeTop, AttachTypeBottom), (AttachTypeBottom, AttachTypeTop), (AttachTypeLeft, AttachTypeRight), (AttachTypeRight, AttachTypeLeft),
        (AttachTypeBottom, AttachTypeRight), (AttachTypeRight, AttachTypeBottom), (AttachTypeBottom, AttachTypeLeft), (AttachTypeLeft, AttachTypeBottom),
        (AttachTypeTop, AttachTypeRight), (AttachTypeRight, AttachTypeTop), (AttachTypeTop, AttachTypeLeft), (AttachTypeLeft, AttachTypeTop),
    ];

    /// <summary>Both ends of a portal glow in the same one.</summary>
    static readonly Color[] PortalColours = [new(1, 0.9f, 0.1f), new(0.1f, 0.68f, 1), new(1, 0.3f, 0.62f), new(0.2f, 0.85f, 0.2f), new(0.7f, 0.4f, 1), new(1, 0.35f, 0.1f)];

    /// <summary>What was placed before the cells had their places.</summary>
    readonly List<DelayGOContext> _delayGOPositionList = [];
    bool _delayFlag = true;

    /// <summary>Makes the cells and the views of all that lies on them: floors first, then what stands on them.</summary>
    public void InitMapGrids(MsgInit initData)
    {
        (curInstId, _clientInstId, _curAudioID) = (FirstOwnId, INVALID_INSTANCEID, _minAudioID);
        _delayGOPositionList.Clear();
        _delayFlag = true;
        Grid.Init(QmVector2.Convert(initData.map_size!), BlockPrefab, Pools);
        Grid.Map = MapInfo = MapTableUtility.Instance.Get(initData.id);
        QmInputManager.Instance?.InitDropHint();

        if (MapInfo is not null) ReadBelts(MapInfo);
        foreach (var block in initData.data_block)
        {
            AddObjects(block, onlyFloors: true, initData);
            CreatePortal(block);
        }
        foreach (var block in initData.data_block) AddObjects(block, onlyFloors: false, initData);
    }

    /// <summary>What belongs together finds each other: vines their pots, curtains their cells, belts their shapes.</summary>
    public void JoinItems()
    {
        if (MapInfo is null) return;
        foreach (var view in Entities) view.Looks?.Join(MapInfo);
    }

    void AddObjects(MsgDataBlock block, bool onlyFloors, MsgInit level)
    {
        var pos = QmVector2.Convert(block.position!);
        foreach (var data in block.data_objects)
        {
            if (GetPieceInfo(data.type_id) is not { } info || info.Layer <= QmEnumLayer.LayerFloor != onlyFloors) continue;
            var view = AddItem((int)data.object_id, info, pos, onlyFloors ? DrawGroupType.Base : info.DrawGroup);
            if (view is not null) SetUp(view, info, level);
        }
    }

    void SetUp(QMEntityController view, QmPieceInfo info, MsgInit level)
    {
        if (info.PropHp.IntValue > 0 && info.SkinPrePath != "") view.SetSkin(info.SkinPrePath + info.PropHp.IntValue);
        view.OrderAtStart();
        if (MapInfo is not null) view.Looks?.Place(MapInfo, level);
    }

    void CreatePortal(MsgDataBlock block)
    {
        var pos = QmVector2.Convert(block.position!);
        if (!block.portal_in && !block.portal_out || MapInfo is null) return;
        var index = QmMap.GetIndex(pos.X, pos.Y, MapInfo.Column);
        if (index >= MapInfo.DropDirectionS.Count) return;
        var (exit, enter) = PortalSides.ElementAtOrDefault((int)MapInfo.DropDirectionS[index]) is { Exit: not AttachTypeNormal } known ? known : PortalSides[0];
        var colour = PortalColours[Math.Max(MapInfo.Portal[index].Id - 1, 0) % PortalColours.Length];
        if (block.portal_in)
        {
            AddCommonDelayObject(Glowing(CreateEntity("prefabs/level/blocks/portal_exit_" + NameOf(exit))), pos, exit);
            AddCommonDelayObject(CreateEntity("prefabs/level/blocks/portal_exit_mask"), pos, AttachTypeMask, exit - AttachTypeTop);
        }
        if (block.portal_out) AddCommonDelayObject(Glowing(CreateEntity("prefabs/level/blocks/portal_enter_" + NameOf(enter))), pos, enter);

        SceneObject? Glowing(SceneObject? mouth)
        {
            mouth?.Transform.Find("Glow")?.Object.Get<Image>()?.Color = colour;
            return mouth;
        }

        static string NameOf(AttachType side) => side switch { AttachTypeTop => "up", AttachTypeBottom => "down", AttachTypeLeft => "left", _ => "right" };
    }

    /// <summary>Puts an object that is no piece on a cell.</summary>
    public void AddCommonDelayObject(SceneObject? obj, QmVector2 gridPos, AttachType attachType, int mask_dir = 0)
    {
        if (obj is null) return;
        obj.ActiveSelf = true;
        Grid.AddObject(obj.Transform, gridPos, DrawGroupType.Base, attachType, mask_dir);
        _objects.Add(obj);
        GameHelper.SetSortingOrder(obj.Transform, BaseOrder + PortalOrder);
        if (_delayFlag) _delayGOPositionList.Add(new DelayGOContext(obj, gridPos, attachType, mask_dir));
    }

    /// <summary>Fits everything to its cell once more, now that the layout has placed the cells.</summary>
    public void MoveMapItems()
    {
        Grid.ClearMasks();
        foreach (var (obj, pos, attachType, mask_dir) in _delayGOPositionList)
            if (obj.Alive()) Grid.ResetObjectTransform(obj.Transform, pos, attachType, mask_dir);
        _delayGOPositionList.Clear();
        _delayFlag = false;
        Grid.BaseRootTrans?.Object.ActiveSelf = true;
    }

    /// <summary>Lets special objects show what is special about them.</summary>
    /// <param name="state">0 when the board appears, 1 when what had to be photographed is free.</param>
    public void OnBigObstacleInit(int state)
    {
        foreach (var view in _entities) view.Present(state);
    }

    readonly record struct DelayGOContext(SceneObject Object, QmVector2 gridPos, AttachType attachType, int mask_dir);
}
