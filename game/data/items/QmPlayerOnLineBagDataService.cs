using Pb;
using Protocol;
using tbl;
using VX.Core.QmCore.Data.TableHelper;
using Item = BagStaticsSaveData.Item;

/// <summary>The player's furniture and clothes, as the server has told them last. This computer does not keep them.</summary>
public sealed class QmPlayerOnLineBagDataService
{
    /// <summary>The clothes are there: the home or the garden, as the number says, may open its mirror.</summary>
    public const string ClothesArrived = "OnOpenFreeMakeup";

    const int Furniture = (int)ItemTableHelper.ItemType.FreeBuildFurniture, Clothing = (int)ItemTableHelper.ItemType.Clothing;

    readonly OrderedDictionary<int, Item> items = [];
    (int Type, ReqHomeOther OtherType) request;
    bool isAsking;
    bool isTooLow;   // the last answer came from a server that hadn't heard of everything

    /// <summary>What the player wants to see their furniture or clothes for.</summary>
    public enum ReqHomeOther { None, Merge, HomeMakeup, GardenMakeup }

    public QmPlayerOnLineBagDataService()
    {
        NetworkTalker.Instance.ListenEvent<GameGetBagItemInfoRsp>((int)MSGID.ScGameGetBagItemInfoRsp, OnGetItemListRsp, kErrorCodeRoute.Route);
        new EventListener().ListenEvent(ValidationPush.SYNCEVENT_ValidationEvent, _ =>
        {
            if (isTooLow && KnowsAll && !isAsking) Request(0, ReqHomeOther.None);
        });
    }

    /// <summary>Asks for the things and, when they have come, opens what they are wanted for.</summary>
    /// <param name="type">An <see cref="ItemTableHelper.ItemType"/>, or 0 for everything.</param>
    public async void Request(int type, ReqHomeOther otherType)
    {
        try
        {
            if (type != 0) await Ask(type, otherType);
            else
            {
                (request, isAsking) = ((type, otherType), true);
                NetworkTalker.Instance.SendReq((int)MSGID.CsGameGetBagItemInfoReq, new GameGetBagItemInfoReq());   // no player waits for that
            }
        }
        catch (TimeoutException lost)
        {
            VXDebug.LogError(lost.Message);
        }
    }

    /// <summary>Asks for the things of one type, and brings the answer as <see cref="NetworkTalker.SendRpc"/> does.</summary>
    public Task<ReturnMsg> Ask(int type, ReqHomeOther otherType = ReqHomeOther.None)
    {
        (request, isAsking) = ((type, otherType), true);
        return NetworkTalker.Instance.SendRpc((int)MSGID.CsGameGetBagItemInfoReq, new GameGetBagItemInfoReq { Type = type }, (int)MSGID.ScGameGetBagItemInfoRsp);
    }

    void OnGetItemListRsp(GameGetBagItemInfoRsp data, int result)
    {
        (isAsking, isTooLow) = (false, !KnowsAll);
        if (result != 0)
        {
            VXDebug.LogError("[PlayerDataNetService][GameGetBagItemInfoRsp]server error: " + result);
            NetworkTalker.Instance.Alert(result);
            return;
        }
        foreach (var known in items.Values.Where(known => request.Type == 0 || known.type == request.Type).ToList()) items.Remove(known.id);
        foreach (var item in data.Items) UpdateItem(item);
        if (KnowsAll && request.Type is 0 or Furniture) DropMerged();
        switch (request)
        {
            case (0, _): LuaService.Instance.FireEvent("OnNotifyRefreshBagItems"); break;
            case (Furniture, ReqHomeOther.None): LuaService.Instance.FireEvent("OnOpenHomeFurnitureBagSystem"); break;
            case (Furniture, ReqHomeOther.Merge): LuaService.Instance.FireEvent("OnOpenMergeSystem"); break;
            case (Clothing, ReqHomeOther.HomeMakeup or ReqHomeOther.GardenMakeup):
                GameEventManager.Instance.RaiseEvent(ClothesArrived, new GameEventDefine.IntArg { value = (int)request.OtherType });
                break;
        }
    }

    /// <summary>The server tells of one kind.</summary>
    public Item UpdateItem(ItemInfo netItem)
    {
        if (GetItemByID(netItem.Itemid) is not { } item) items[netItem.Itemid] = item = new Item { id = netItem.Itemid };
        (item.count, item.uuid, item.type, item.inUse) = (netItem.Itemnum, netItem.Guuid, netItem.Itemtype, netItem.Inuse);
        if (netItem.Itemtype == Furniture && KnowsAll) Keep(netItem.Itemid, netItem.Itemnum);
        return item;
    }

    /// <summary>The server has just given the player some of these. They are in the player's own bag now, too.</summary>
    /// <returns>False for anything but furniture and clothes: the player has got nothing yet.</returns>
    public bool Receive(int id, int count)
    {
        if (ItemBaseUtility.Instance.Get(id) is not { item_type: Furniture or Clothing } row) return false;
        if (GetItemByID(id) is not { } item) items[id] = item = new Item { id = id, uuid = id, type = row.item_type };
        item.count += count;
        PlayerController.Instance.BagData.AddItem(id, count);
        LuaService.Instance.FireEvent("OnNotifyRefreshBagItems");
        return true;
    }

    /// <summary>The server has heard of all that the player was given. Before that its numbers are too low.</summary>
    static bool KnowsAll => !DataSyncController.Instance.AnyValidationData();

    /// <summary>The player's own bag counts furniture, too, so that a server that has lost it can be told.</summary>
    static void Keep(int id, int count)
    {
        var bag = PlayerController.Instance.BagData;
        if (count - bag.GetItemCountWithId(id) is not 0 and var change) bag.AddItem(id, change);
    }

    void DropMerged()
    {
        foreach (var item in PlayerController.Instance.BagData.GetItemsByType(Furniture))
            if (GetItemByID(item.id) is null) Keep(item.id, 0);
    }

    public Item? GetItemByID(int id) => items.GetValueOrDefault(id);

    public int GetNotUseItemCountByItemID(int id) => GetItemByID(id) is { } item ? Math.Max(item.count - item.inUse, 0) : 0;

    /// <param name="type">An <see cref="ItemTableHelper.ItemType"/>.</param>
    public List<Item> GetItemsByType(int type) => [.. items.Values.Where(item => ItemBaseUtility.Instance.Get(item.id)?.item_type == type)];

    /// <summary>Furniture of which two become something better; those the player has fewest of first, and of these what stands in the home last.</summary>
    public List<Item> GetCanMergeItems() =>
    [
        .. from item in GetItemsByType(Furniture)
           from furniture in ItemBaseUtility.Instance.Get(item.id)!.item_extents
           where FreeBuildFurnitureUtility.Instance.Get(furniture) is { nextLevelId: not 0 }
           orderby item.count, item.inUse
           select item,
    ];

    public void PutFurnitureInUse(int itemId)
    {
        if (GetItemByID(itemId) is not { } item) return;
        item.inUse++;
        LuaService.Instance.FireEvent("OnNotifyRefreshBagItems");
    }

    public void RemoveFurnitureInUse(int itemId)
    {
        if (GetItemByID(itemId) is { } item) item.inUse--;
    }
}
