using Lua;
using Pb;
using Protocol;
using tbl;

// What the player owns, what it looks like, and what can be bought while a level is played.
public static partial class LuaGamePlayExport
{
    const string ICON_PATH = "Texture/Item/";

    /// <summary>The player's PlayerName, UUID, Diamond, Money, FansCount, Ticket, Star, LevelID, Avion, Bomb and Rainbow.</summary>
    public static void GetPlayerData(LuaTable? Table)
    {
        if (Table is not null) Player.ConvertPlayerData(Table);
    }

    /// <inheritdoc cref="PlayerController.GMAddStar"/>
    public static void GMAddStar(int number) => Player.GMAddStar(number);

    /// <summary>The item's Name and Des, its description. False for an unknown one.</summary>
    public static bool GetQmItemInfo(int id, LuaTable newTable)
    {
        if (ItemBaseUtility.Instance.Get(id) is not { } item) return false;
        (newTable["Name"], newTable["Des"]) = (item.name, item.item_des);
        return true;
    }

    /// <summary>The item's picture; empty for an unknown one.</summary>
    public static string GetItemIcon(int ItemID) => ItemBaseUtility.Instance.Get(ItemID) is { } item ? ICON_PATH + item.icon : "";

    /// <summary>What the item does, in a few words.</summary>
    public static string GetItemShortDes(int ItemID) => ItemBaseUtility.Instance.Get(ItemID)?.short_des ?? "";

    /// <summary>Buys items for use within the level, and lets the player go on. Whoever offers them has looked whether he can pay.</summary>
    /// <param name="goodsid">The offer, as "OnEnterBuyInsideItem" names it.</param>
    /// <returns>Whether there is such an offer.</returns>
    public static bool BuyInsideItemStep(int goodsid)
    {
        if (TableCommodityUtility.Instance.Get(goodsid) is not { } goods) return false;
        foreach (var (item, price) in goods.item_id_list.Zip(goods.commodity_cost_list)) Player.AddItemWithResult(item, -price, PlayerDataOpType.BuyItem);
        LuaRewardExport.ReceiveReward(goods.reward_id);
        EnablePlayInput(true);
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameBuyInsidePropReq, new GameBuyInsidePropReq { PropID = goodsid, Num = 1 });
        ReportExport.ReportAFGoogle("buy_Booster");
        return true;
    }
}
