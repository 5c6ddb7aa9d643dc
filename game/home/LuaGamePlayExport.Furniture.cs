using Lua;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

// What scripts ask about furniture.
public static partial class LuaGamePlayExport
{
    /// <summary>Whether the item is something for the player's home.</summary>
    public static bool IsFurniture(int itemId) => ItemBaseUtility.Instance.Get(itemId)?.item_type == (int)ItemTableHelper.ItemType.FreeBuildFurniture;

    /// <inheritdoc cref="HomeScene.FurnitureOf"/>
    public static int GetFurnitureId(int itemId) => HomeScene.FurnitureOf(itemId);

    /// <summary>Sets "items" to a list of the furniture that doesn't stand in the home, the latest first: id, count, name, des, icon, nextLevelId, rarity, popularity, and isNew as long as the player hasn't seen it there.</summary>
    public static void GetHomeFurniture(LuaTable lt)
    {
        var (waiting, record) = (new LuaTable(), HomeService.Record);
        foreach (var thing in PlayerController.Instance.GetHomeFurniture().OrderByDescending(thing => (record.IsNew(thing.id), record.Arrival(thing.id))))
        {
            if (thing.count <= thing.inUse || ItemBaseUtility.Instance.Get(thing.id) is not { } item) continue;
            var furniture = PlayerController.Instance.GetFreeBuildFurnitureByItemId(thing.id);
            var entry = new LuaTable();
            (entry["id"], entry["count"], entry["name"], entry["des"], entry["icon"]) = (thing.id, thing.count - thing.inUse, item.name, item.item_des, item.icon);
            (entry["nextLevelId"], entry["rarity"], entry["popularity"], entry["isNew"]) = (furniture.nextLevelId, furniture.rarity, furniture.popularity, record.IsNew(thing.id));
            waiting[waiting.ArrayLength + 1] = entry;
        }
        lt["items"] = waiting;
    }
}
