using Lua;
using Pb;
using Protocol;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

// What the player owns, what it looks like, and what can be bought while a level is played.
public static partial class LuaGamePlayExport
{
    const string ICON_PATH = "Texture/Item/";

    /// <summary>Before an item's number: the picture of its name, where it is used in a level.</summary>
    public const string TITLEDESC_PATH = "Texture/Level/ItemTitle/title";

    /// <summary>The player's PlayerName, UUID, Diamond, Money, FansCount, Ticket, Star, LevelID, Avion, Bomb and Rainbow.</summary>
    public static void GetPlayerData(LuaTable? Table)
    {
        if (Table is not null) Player.ConvertPlayerData(Table);
    }

    /// <summary>The item's Name, Des, its description, and Type, the kind of item. False for an unknown one.</summary>
    public static bool GetQmItemInfo(int id, LuaTable newTable)
    {
        if (ItemBaseUtility.Instance.Get(id) is not { } item) return false;
        (newTable["Name"], newTable["Des"], newTable["Type"]) = (item.name, item.item_des, item.item_type);
        return true;
    }

    /// <summary>How long the item helps, in seconds; 0 for one that doesn't run out.</summary>
    public static int GetBuffSeconds(int id) => QmPlayerBagDataService.LastsADay(id) ? QmPlayerBagDataService.Day
        : ItemBaseUtility.Instance.Get(id) is { item_type: (int)ItemTableHelper.ItemType.Buff, item_extents: [var buff, ..] }
            ? BuffListTableUtility.Instance.Get(buff)?.time ?? 0
            : 0;

    /// <inheritdoc cref="PlayerController.IsFreeToday"/>
    public static bool IsFreeToday(int booster) => Player.IsFreeToday(booster);

    /// <summary>The item's picture; empty for an unknown one.</summary>
    public static string GetItemIcon(int ItemID) => ItemBaseUtility.Instance.Get(ItemID) is { } item ? ICON_PATH + item.icon : "";

    /// <summary>The same as the player gets it: clothes are seen on who the player is.</summary>
    public static string GetItemPicture(int item)
    {
        var (main, picture) = (MakeUpService.GetMainNPCId(), GetItemIcon(item));
        var role = MakeUpService.GetCharacterId(main);
        return role == main || ItemBaseUtility.Instance.Get(item) is not { item_type: (int)ItemTableHelper.ItemType.Clothing } ? picture : $"{picture}_{role}";
    }

    /// <inheritdoc cref="GetItemIcon"/>
    public static string GetBuffIconByTypeID(int TypeID) => GetItemIcon(TypeID);

    /// <summary>The picture of something that is sold alone; empty for an unknown one.</summary>
    public static string GetShopItemIcon(int ShopItemID) => ShopBaseUtility.Instance.Get(ShopItemID) is { } sold ? ICON_PATH + sold.icon : "";

    /// <summary>What the item does, in a few words.</summary>
    public static string GetItemShortDes(int ItemID) => ItemBaseUtility.Instance.Get(ItemID)?.short_des ?? "";

    /// <summary>Buys items for use within the level, and lets the player go on.</summary>
    /// <param name="goodsid">The offer, as "OnEnterBuyInsideItem" names it.</param>
    /// <returns>False for an unknown offer, and when the player can't pay.</returns>
    public static bool BuyInsideItemStep(int goodsid)
    {
        if (TableCommodityUtility.Instance.Get(goodsid) is not { } goods) return false;
        var prices = goods.item_id_list.Zip(goods.commodity_cost_list);
        if (prices.Any(static price => Player.GetItemCountByUUID(price.First) < price.Second)) return false;
        foreach (var (item, price) in prices) Player.AddItemWithResult(item, -price, PlayerDataOpType.BuyItem);
        LuaRewardExport.ReceiveReward(goods.reward_id);
        EnablePlayInput(true);
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameBuyInsidePropReq, new GameBuyInsidePropReq { PropID = goodsid, Num = 1 });
        ReportExport.ReportAFGoogle("buy_Booster");
        return true;
    }
}
