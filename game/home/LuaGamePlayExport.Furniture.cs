using Lua;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

// What scripts ask about furniture.
public static partial class LuaGamePlayExport
{
    /// <summary>Whether the item is something for the player's home.</summary>
    public static bool IsFurniture(int itemId) => ItemBaseUtility.Instance.Get(itemId)?.item_type == (int)ItemTableHelper.ItemType.FreeBuildFurniture;

    /// <summary>The player has the furniture, or something finer that was made of it.</summary>
    public static bool HasHadFurniture(int itemId)
    {
        for (var piece = IsFurniture(itemId) ? itemId : 0; piece != 0; piece = PlayerController.Instance.GetFreeBuildFurnitureByItemId(piece)?.nextLevelId ?? 0)
            if (PlayerController.Instance.BagData.GetItemCountWithId(piece) > 0) return true;
        return false;
    }

    /// <summary>Two of it become a finer piece.</summary>
    public static bool CanMerge(int itemId) => IsFurniture(itemId) && PlayerController.Instance.GetFreeBuildFurnitureByItemId(itemId) is { nextLevelId: not 0 };

    /// <summary>The item that has come to the player's home last; 0 for none.</summary>
    public static int GetNewestFurniture() => Shown().LastOrDefault();

    /// <summary>The item in the player's home for which so many fans have come: the latest that brings so many, else the latest of all, as for several at once; 0 for none.</summary>
    public static int GetFurnitureFor(int fans)
    {
        var all = Shown();
        var piece = all.LastOrDefault(item => PlayerController.Instance.GetFreeBuildFurnitureByItemId(item)?.popularity == fans);
        return piece > 0 ? piece : all.LastOrDefault();
    }

    /// <summary>How many fans come when the furniture first stands in the home.</summary>
    public static int CountFansOf(int itemId) => PlayerController.Instance.GetFreeBuildFurnitureByItemId(itemId)?.popularity ?? 0;

    static IReadOnlyList<int> Shown()
    {
        HomeService.Instance.KeepLayout();   // a piece may have come a moment ago
        return HomeService.Record.Shown;
    }

    /// <summary>How many of a furniture item don't stand in the home.</summary>
    public static int CountInBag(int itemId) => PlayerController.Instance.GetHomeFurniture().Find(thing => thing.id == itemId) is { } thing ? thing.count - thing.inUse : 0;

    /// <inheritdoc cref="HomeScene.FurnitureOf"/>
    public static int GetFurnitureId(int itemId) => HomeScene.FurnitureOf(itemId);

    /// <summary>Sets "items" to a list of the furniture that doesn't stand in the home: first what somebody outside has asked for, then what is new, the finest first, then the same kinds side by side, and last spare copies: id, count, name, des, icon, nextLevelId, rarity, popularity, friends (more fans, who come because somebody has asked for it), isNew, bringsFans and kind. What the player has in hand meanwhile comes back to its place there.</summary>
    public static void GetHomeFurniture(LuaTable lt)
    {
        var (waiting, record) = (new LuaTable(), HomeService.Record);
        foreach (var thing in PlayerController.Instance.GetHomeFurniture().OrderBy(PlaceInBag))
        {
            if (thing.count <= thing.inUse || ItemBaseUtility.Instance.Get(thing.id) is not { } item) continue;
            var furniture = PlayerController.Instance.GetFreeBuildFurnitureByItemId(thing.id);
            var entry = new LuaTable();
            (entry["id"], entry["count"], entry["name"], entry["des"], entry["icon"]) = (thing.id, thing.count - thing.inUse, item.name, item.item_des, item.icon);
            (entry["nextLevelId"], entry["rarity"], entry["popularity"], entry["isNew"]) = (furniture.nextLevelId, furniture.rarity, furniture.popularity, record.IsUnseen(thing.id) && !record.WasInHand(thing.id) && IsOnTop(thing));
            entry["kind"] = HomeScene.KindOf(furniture);
            entry["friends"] = HomeFan.IsWished(thing.id) ? HomeFan.Friends : 0;
            entry["bringsFans"] = record.BringsFans(thing.id, thing.inUse);
            waiting[waiting.ArrayLength + 1] = entry;
        }
        lt["items"] = waiting;
    }

    /// <summary>The least comes first. Spare copies bring no fans.</summary>
    static (bool IsUnasked, int Age, int Kind, int Fans, int Arrival) PlaceInBag(BagStaticsSaveData.Item thing)
    {
        var (record, furniture) = (HomeService.Record, PlayerController.Instance.GetFreeBuildFurnitureByItemId(thing.id));
        var isSpare = !record.WasInHand(thing.id) && !record.BringsFans(thing.id, thing.inUse);
        var age = IsOnTop(thing) ? record.IsUnseen(thing.id) ? 0 : 1 : isSpare ? 3 : 2;
        return (!HomeFan.IsWished(thing.id), age, age > 1 ? HomeScene.KindOf(furniture) : 0, -furniture.popularity, -record.Arrival(thing.id));
    }

    /// <summary>It is new, or was until the player took it out a moment ago. Another copy of what stands in the home, or has stood there, is no news.</summary>
    static bool IsOnTop(BagStaticsSaveData.Item thing)
    {
        var (record, known) = (HomeService.Record, HomeService.Record.WasInHand(thing.id) ? 1 : 0);
        return record.IsOnTop(thing.id) && thing.inUse <= known && record.BringsFans(thing.id, known);
    }
}
