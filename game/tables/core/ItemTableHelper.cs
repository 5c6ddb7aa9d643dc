using QmCore.Data;
using tbl;

namespace VX.Core.QmCore.Data.TableHelper;

/// <summary>The items that the code knows by their ids, and the kinds of items.</summary>
public static class ItemTableHelper
{
    [RowOf(typeof(ItemBase))]
    public const int
        MoneyItemID = 1, HeartItemID = 2, StarItemID = 3, DiamondItemID = 4, TicketItemID = 5,
        AvionItemID = 6,   // the paper plane
        BombItemID = 7, RainbowItemID = 8, FansCountItemID = 9;

    public enum ItemType { Buff = 1, InGame, Consume, StepItem, AddToBagItem, ChestItem, FreeBuildFurniture, Clothing }

    /// <summary>The boosters offered before a level, in the order of their places, which is that of the item table.</summary>
    public static List<int> ConsumeList => IdsOf(ItemType.Consume);

    /// <summary>The boosters used within a level, in the order of their buttons, which is that of the item table.</summary>
    public static List<int> InGameList => IdsOf(ItemType.InGame);

    public static int[] GetConsumeItems() => [.. ConsumeList];
    public static int[] GetInGameComsumeItems() => [.. InGameList];

    public static bool IsBuffID(int ID) => ItemBaseUtility.Instance.Get(ID)?.item_type == (int)ItemType.Buff;

    /// <summary>Whether the player's record counts it by itself. The bag may have an entry of it all the same.</summary>
    public static bool HasBalance(int ID) => ID is >= MoneyItemID and <= FansCountItemID;

    static List<int> IdsOf(ItemType type) =>
        [.. from item in ItemBaseUtility.Instance.Data.Values where item.item_type == (int)type select item.id];
}
