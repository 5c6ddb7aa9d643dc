using Lua;
using Pb;
using Protocol;
using tbl;
using VX.Core.QmCore.Data.TableHelper;
using Item = BagStaticsSaveData.Item;

/// <summary>The player's bag: one entry an item, whose number it bears as well. An entry stays when none is left.</summary>
public sealed class QmPlayerBagDataService
{
    /// <summary>How long a booster of <see cref="TimeItemMapBase"/> lasts, in seconds.</summary>
    public const int Day = 24 * 60 * 60;

    readonly PlayerDataService player;

    public QmPlayerBagDataService(PlayerDataService player)
    {
        this.player = player;
        ServerItems = new(MSGID.CsGameGetOffLineBagReq, new GameGetOffLineBagReq(), OnOffLineBagAllRsp, "[PlayerDataNetService][OnOffLineBagAllRsp]", tellsPlayer: true);
    }

    /// <summary>What the server knows of the bag, which takes the place of what is here. Only what runs for a day stays.</summary>
    public LoginPull<GameGetOffLineBagRsp> ServerItems { get; }

    List<Item>? Items => player.Data?.Bag.items;

    /// <summary>The item stands for a lasting one, and ends after a day.</summary>
    public static bool LastsADay(int ID)
    {
        foreach (var row in TimeItemMapBaseUtility.Instance.Data.Values)
            if (row.map_ids.Contains(ID)) return true;
        return false;
    }

    void OnOffLineBagAllRsp(GameGetOffLineBagRsp data)
    {
        var there = data.Data.GroupBy(static item => item.ItemId).ToDictionary(static same => same.Key, static same => same.Last().ItemNum);
        foreach (var id in there.Keys.Union((Items ?? []).Select(static item => item.id)).ToList())
        {
            var count = there.GetValueOrDefault(id);
            if (ItemTableHelper.HasBalance(id) || count > 0 && LastsADay(id)) continue;   // the server doesn't know that a day has ended
            PlayerController.Instance.AddItemWithResult(id, count - GetItemCountWithId(id), PlayerDataOpType.Login);
        }
    }

    public Item? GetItemByUUID(long uuid)
    {
        if (Items is not { } items) return null;
        foreach (var item in items)
            if (item.uuid == uuid) return item;
        return null;
    }

    /// <summary>Adds or, with a number below 0, takes. Whoever takes looks first whether there are enough.</summary>
    /// <returns>False when there is no such item, or nobody to have it.</returns>
    public bool AddItem(int ID, int Count)
    {
        if (Items is not { } items || ItemBaseUtility.Instance.Get(ID) is null) return false;
        var item = GetItemByUUID(ID);
        if (item is null) items.Add(item = new Item { id = ID, uuid = ID });
        item.count += Count;
        if (Count > 0 && LastsADay(ID))
        {
            var now = TimeService.Instance.GetCurrentTimestamp();
            (item.StartTime, item.EndTime) = (now, Math.Max(item.EndTime, now) + (uint)(Day * Count));
        }
        player.Save();
        GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_NOTIFY_BAGITEM_COUNT_CHANGED,
            new GameEventDefine.BagItemChangedArg { ID = item.id, Count = item.count, UUID = item.uuid });
        LuaService.Instance.FireEvent(LuaEventDefine.PLAYER_BAG_ITEM_COUNT_CHANGED, item.uuid, item.id, item.count);
        return true;
    }

    /// <param name="type">An <see cref="ItemTableHelper.ItemType"/>.</param>
    public List<Item> GetItemsByType(int type) => [.. (Items ?? []).Where(item => ItemBaseUtility.Instance.Get(item.id)?.item_type == type)];

    public int GetItemCountWithId(int ID) => Math.Max(GetItemByUUID(ID)?.count ?? 0, 0);

    /// <summary>How many the player can put on or use from the bag now.</summary>
    public int GetBagItemCountWithId(int ID) =>
        PlayerController.Instance.IsIn_NPCSkin_ItemTypeRange(ID) || HasValidBagItemWithId(ID) ? GetItemCountWithId(ID) : 0;

    /// <summary>Whether the player has one that can be used from the bag and still lasts.</summary>
    public bool HasValidBagItemWithId(int ID) =>
        GetItemByUUID(ID) is { count: > 0 } item && item.EndTime > TimeService.Instance.GetCurrentTimestamp()
        && ItemBaseUtility.Instance.Get(ID) is { can_see_in_bag: true, item_canuseinbag: true };

    /// <summary>Drops what has ended.</summary>
    public void Update()
    {
        if (Items is not { } items) return;
        var (before, now) = (items.Count, TimeService.Instance.GetCurrentTimestamp());
        for (var i = before - 1; i >= 0; i--)
            if (items[i] is { LockCountDown: false } item && (item.StartTime, item.EndTime) != (0, 0) && item.EndTime <= now) items.RemoveAt(i);
        if (items.Count == before) return;
        player.Save();
        LuaService.Instance.FireEvent(LuaEventDefine.PLAYER_BAG_UPDATE, true);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_NOTIFY_BAG_CHANGED);
    }

    /// <summary>Lists for scripts what the bag shows: tickets first, which are no entry of it.</summary>
    /// <returns>1, or 0 when nobody is logged on.</returns>
    public int ConvertGetBagItems(LuaTable newTable)
    {
        if (Items is not { } items) return 0;
        const int ticket = ItemTableHelper.TicketItemID;
        if (PlayerController.Instance.Ticket is >= 1 and var tickets)
            newTable.Set(1, Describe(new Item { id = ticket, uuid = ticket, count = (int)tickets }, canUse: true));
        foreach (var item in items)
            if (ItemBaseUtility.Instance.Get(item.id) is { can_see_in_bag: true } row) newTable.Set(newTable.ArrayLength + 1, Describe(item, row.item_canuseinbag));
        return 1;
    }

    /// <summary>An entry for scripts.</summary>
    public static LuaTable Describe(Item item, bool canUse)
    {
        var table = new LuaTable();
        table.Set("ID", item.id);
        table.Set("UUID", item.uuid);
        table.Set("Count", item.count);
        table.Set("Des", ItemBaseUtility.Instance.Get(item.id)?.item_des);
        table.Set("CanUse", canUse);
        table.Set("Lock", false);   // no item of this game is ever locked
        table.Set("EndTime", item.EndTime);
        table.Set("LeftTime", item.EndTime == 0 ? 0 : item.EndTime - TimeService.Instance.GetCurrentTimestamp());
        return table;
    }
}
