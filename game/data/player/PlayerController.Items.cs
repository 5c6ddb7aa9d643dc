using Lua;
using NetProto;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data.TableHelper;
using static GameEventDefine;

// What the player has been given.
public partial class PlayerController
{
    [RowOf(typeof(ItemBase))] const int SpotRemoveItem = 100, CrossRemoveItem = 101, ExchangeItem = 102;

    /// <summary>Whether it is an item for use within levels.</summary>
    public static bool IsInsideItem(int id) => id is >= SpotRemoveItem and <= ExchangeItem;

    public virtual QmPlayerBagDataService BagData => PlayerDataService.Bag;

    /// <summary>Gives the player items or, with a number below 0, takes them: the one way for all that is won, bought and found.</summary>
    /// <returns>What was given; null when nothing was.</returns>
    public virtual ClientItemsData? AddItemWithResult(int ID, int Count, PlayerDataOpType Op)
    {
        var given = PlayerDataHelper.AddItemWithResult(ID, Count, Op);
        if (IsInsideItem(ID)) GameEventManager.Instance.RaiseEvent(GAME_ITEM_NUM_CHANGED_EVENT, new ItemNumChangeArg
        {
            Count = GetItemCountByUUID(ID),
            type = (int)ItemType.SpotRemove + ID - SpotRemoveItem,
            change_type = 2,   // not by a miss on the board
        });
        return given;
    }

    /// <summary>Gives the player everything in a group.</summary>
    public void AddRewardGroup(TableRewardGroup group, PlayerDataOpType Op)
    {
        foreach (var (item, count) in group.ItemIds.Zip(group.ItemCounts)) AddItemWithResult(item, int.Parse(count), Op);
    }

    public virtual ClientItemsData? AddMainLevelBuff(List<int> IDs) => PlayerDataHelper.AddMainLevelBuff(IDs);

    /// <summary>How many of an item the player has, balances included.</summary>
    public virtual int GetItemCountByUUID(long uuid) => uuid switch
    {
        ItemTableHelper.MoneyItemID => Money,
        ItemTableHelper.StarItemID => Star,
        ItemTableHelper.HeartItemID => PlayerHeartService.Instance.Heart,
        _ => BagData.GetItemByUUID(uuid)?.count ?? 0,
    };

    public virtual int SpotRemove => GetItemCountByUUID(SpotRemoveItem);
    public virtual void AddSpotRemove(int Count, PlayerDataOpType Op) => AddItemWithResult(SpotRemoveItem, Count, Op);
    public virtual int CrossRemove => GetItemCountByUUID(CrossRemoveItem);
    public virtual void AddCrossRemove(int Count, PlayerDataOpType Op) => AddItemWithResult(CrossRemoveItem, Count, Op);
    public virtual int Exchange => GetItemCountByUUID(ExchangeItem);
    public virtual void AddExchange(int Count, PlayerDataOpType Op) => AddItemWithResult(ExchangeItem, Count, Op);

    /// <summary>For developers: that many stars.</summary>
    public virtual void GMAddStar(int number)
    {
        if (PlayerDataService.RequestGm(2, 1, number)) AddStar(number, PlayerDataOpType.GM);
    }

    /// <summary>For developers: that many of each booster and item.</summary>
    public virtual void GMAddOutsideItem(int number)
    {
        if (number < 1) number = 5;
        if (!PlayerDataService.RequestGm(5, Avion + number, Bomb + number, Rainbow + number)) return;
        AddAvion(number, PlayerDataOpType.UseItem);
        AddBomb(number, PlayerDataOpType.UseItem);
        AddRainbow(number, PlayerDataOpType.UseItem);
        for (var item = SpotRemoveItem; item <= ExchangeItem; item++) AddItemWithResult(item, number, PlayerDataOpType.UseItem);
    }

    public virtual int ParseGetBagItems(LuaTable newTable) => BagData.ConvertGetBagItems(newTable);
    public virtual List<BagStaticsSaveData.Item> GetBagForType(int type) => BagData.GetItemsByType(type);

    public virtual List<BagStaticsSaveData.Item> GetHomeFurniture() =>
        PlayerDataService.OnlineBag.GetItemsByType((int)ItemTableHelper.ItemType.FreeBuildFurniture);

    /// <summary>The furniture that an item is; an empty row for anything else.</summary>
    public virtual FreeBuildFurniture GetFreeBuildFurnitureByItemId(int itemID)
    {
        var isFurniture = ItemBaseUtility.Instance.Get(itemID) is { item_type: (int)ItemTableHelper.ItemType.FreeBuildFurniture, item_extents: [_, ..] };
        if (isFurniture && FreeBuildFurnitureUtility.Instance.Get(ItemBaseUtility.Instance.Get(itemID)!.item_extents[0]) is { } furniture) return furniture;
        VXDebug.LogError($"GetFreeBuildFurnitureByItemId {(isFurniture ? "FreeBuildFurnitureUtility" : "itemConfig")} error:{itemID}");
        return new();
    }

    /// <summary>Whether the item is something for a character to wear.</summary>
    public virtual bool IsIn_NPCSkin_ItemTypeRange(int itemId) => itemId is >= 700000 and <= 799999;

    public virtual List<BuffCDItem> GetBuffList() => PlayerDataService.GetBuffList();
    public virtual bool HasBuff(int BuffId) => GetBuffById(BuffId) is not null;
    public virtual bool HasInfinityHeartBuff() => GetBuffByType(BuffCDItem.EndlessHearts) is not null;
    public virtual BuffCDItem? GetBuffById(int BuffId) => PlayerDataService.GetBuffById(BuffId);
    public virtual BuffCDItem? GetBuffByType(int BuffType) => PlayerDataService.GetBuffByType(BuffType);

    /// <summary>The types that act in the level that is played.</summary>
    public virtual List<int> GetCurrentAllBuffTypes() =>
        [.. from buff in GetBuffList() where PlayerDataHelper.IsBuffFor(buff, StartGameLevel) select buff.buffType];
}
