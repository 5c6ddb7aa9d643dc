using Lua;
using tbl;
using VX.Core.QmCore.Data.TableHelper;
using Item = BagStaticsSaveData.Item;

// The bag, and what helps the player for a while.
public static partial class LuaGamePlayExport
{
    static QmPlayerBagDataService Bag => Player.BagData;

    /// <summary>Lists what the bag shows, each with ID, UUID, Count, Des, CanUse, Lock, EndTime and LeftTime.</summary>
    public static bool GetBagItems(LuaTable newTable) => Player.ParseGetBagItems(newTable) != 0;

    /// <summary>The same for one item. Nothing when the player has never had it, or the bag doesn't show it.</summary>
    public static void GetBagItemsWithID(int ID, LuaTable? Table)
    {
        if (Table is not null && Bag.GetItemByUUID(ID) is { } item && Shown(item) is { } entry) Table[1] = entry;
    }

    /// <inheritdoc cref="GetBagItemsWithID"/>
    public static void GetBagItemByID(int ID, LuaTable newTable) => GetBagItemsWithID(ID, newTable);

    static LuaTable? Shown(Item item) =>
        ItemBaseUtility.Instance.Get(item.id) is { can_see_in_bag: true } row ? QmPlayerBagDataService.Describe(item, row.item_canuseinbag) : null;

    public static int GetItemsCountWithID(int ID) => ItemBaseUtility.Instance.Get(ID) is null ? 0 : Bag.GetItemCountWithId(ID);

    public static int GetBagItemCount(long UUID) => Player.GetItemCountByUUID(UUID);

    /// <summary>The player has one that can be used from the bag and still lasts.</summary>
    public static bool LuaHasValidBagItemWithId(int itemId) => Bag.HasValidBagItemWithId(itemId);

    /// <summary>Whether it is something for a character to wear.</summary>
    public static bool IsIn_NPCSkin_ItemTypeRange(int itemId) => Player.IsIn_NPCSkin_ItemTypeRange(itemId);

    public static bool HasBuffType(int buffId) => Player.HasBuff(buffId);

    /// <summary>A kind of buff: its ID and Type. False for an unknown one.</summary>
    public static bool GetBuffInfoByID(int BuffID, LuaTable lt)
    {
        if (BuffListTableUtility.Instance.Get(BuffID) is not { } row) return false;
        (lt["ID"], lt["Type"]) = (row.id, row.type);
        return true;
    }

    /// <summary>A buff that the player has: ID, its type; BuffLeftTime in seconds and BuffEndTime. False when he hasn't.</summary>
    public static bool GetBuffById(int BuffType, LuaTable lt)
    {
        if (Player.GetBuffById(BuffType) is not { } buff) return false;
        (lt["ID"], lt["BuffLeftTime"], lt["BuffEndTime"]) = (buff.buffType, (int)PlayerDataHelper.GetBuffLastedTime(buff), buff.buffEndTime);
        return true;
    }

    /// <param name="buffID">The item that gives it.</param>
    public static void AddMainLevelBuff(int buffID) => Player.AddMainLevelBuff([buffID]);

    /// <summary>Lists the boosters that can be chosen before a level, each with ID, Count and Lock.</summary>
    public static void GetGameItemInfo(LuaTable newTable)
    {
        foreach (var (i, item) in ItemTableHelper.ConsumeList.Index()) newTable[i + 1] = new LuaTable { ["ID"] = item, ["Count"] = 0, ["Lock"] = false };
    }

    /// <summary>One of them by its place, from 1; -1 where there is none.</summary>
    public static int GetStartItemIDByIndex(int index) => ItemTableHelper.ConsumeList is var all && index >= 1 && index <= all.Count ? all[index - 1] : -1;

    /// <summary>The next offer of more moves: BuyTime, Cost, CostNoDiscount, currencyType and ItemData, a list of the items that come with it by their ID.</summary>
    public static bool GetBuyStepInfos(LuaTable newTable)
    {
        if (GameStaticManager.Instance.LastGameStatics.GetRetryInfo() is not { } offer) return false;
        var items = new LuaTable();
        foreach (var (i, item) in offer.items.Index())
            if (ItemBaseUtility.Instance.Get(item) is not null) items[i + 1] = new LuaTable { ["ID"] = item };
        (newTable["BuyTime"], newTable["Cost"], newTable["CostNoDiscount"]) = (0, offer.discountCost is [>= 1 and var price, ..] ? price : offer.cost, offer.cost);
        (newTable["currencyType"], newTable["ItemData"]) = (offer.currencyType, items);
        return true;
    }

    /// <inheritdoc cref="PlayerController.CheckCanBuyStep"/>
    public static bool CheckCanBuyStep() => Player.CheckCanBuyStep();

    /// <summary>More moves cost nothing in this level.</summary>
    public static bool CheckCanFreeBuy() => Player.CheckCanFreeBuy();

    /// <inheritdoc cref="PlayerController.CheckAndAddCurClientEnergy"/>
    public static int CheckAndAddCurClientEnergy() => Player.CheckAndAddCurClientEnergy();
}
