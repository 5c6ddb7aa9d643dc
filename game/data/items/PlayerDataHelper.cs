using coremsg;
using NetProto;
using Pb;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

/// <summary>Brings what the player is given to where it belongs: balances, hearts, buffs or the bag.</summary>
public static class PlayerDataHelper
{
    static uint Now => TimeService.Instance.GetCurrentTimestamp();

    /// <summary>Gives the player items or, with a number below 0, takes them.</summary>
    /// <returns>What was given; null when nothing was.</returns>
    public static ClientItemsData? AddItemWithResult(int ID, int Count, PlayerDataOpType Op)
    {
        var player = PlayerController.Instance;
        switch (ID)
        {
            case ItemTableHelper.MoneyItemID: player.AddMoney(Count, Op); break;
            case ItemTableHelper.StarItemID: player.AddStar(Count, Op); break;
            case ItemTableHelper.HeartItemID when Count < 0: PlayerHeartService.Instance.UseHeart(-Count); break;
            case ItemTableHelper.HeartItemID: PlayerHeartService.Instance.AddHeart(Count); break;
            case ItemTableHelper.AvionItemID: player.AddAvion(Count, Op); goto default;
            case ItemTableHelper.BombItemID: player.AddBomb(Count, Op); goto default;
            case ItemTableHelper.RainbowItemID: player.AddRainbow(Count, Op); goto default;
            case ItemTableHelper.FansCountItemID: player.AddFansCount(Count, Op); goto default;
            default:
                if (ItemTableHelper.IsBuffID(ID)) return Count < 1 ? null : AddMainLevelBuff([ID]);
                if (!player.BagData.AddItem(ID, Count)) return null;
                break;
        }
        return Count < 1 ? null : new() { items = { new() { id = ID, uid = ID, cnt = Count } } };
    }

    /// <summary>Gives the player the buffs among these items.</summary>
    /// <inheritdoc cref="AddItemWithResult"/>
    public static ClientItemsData? AddMainLevelBuff(List<int> IDs)
    {
        var given = new ClientItemsData();
        foreach (var id in IDs)
            if (ItemTableHelper.IsBuffID(id) && AddBuffByID(id) is { } buff) given.items.Add(new() { id = id, uid = id, buff_items = { buff } });
        return given.items.Count > 0 ? given : null;
    }

    static ClientBuffItem? AddBuffByID(int ID)
    {
        if (ItemBaseUtility.Instance.Get(ID)?.item_extents is not [var id, ..] || BuffListTableUtility.Instance.Get(id) is not { } row)
        {
            VXDebug.LogError($"[PlayerDataHelper][AddBuffByID]item {ID} names no buff");
            return null;
        }
        if (row.type == BuffCDItem.EndlessHearts) PlayerHeartService.Instance.SetHeart(PlayerHeartService.Instance.HeartMaxCount);
        var data = PlayerController.Instance.PlayerDataService;
        if (!data.UpdateBuff(row)) data.AddBuff(Create(row, Now, Now + (uint)row.time));
        return new() { buff_id = ID, buff_type = row.type, buff_param_s = row.parameter };
    }

    static BuffCDItem Create(BuffListTable row, uint start, uint end) => new()
    {
        buffType = row.type, buffID = row.id, buffStartTime = start, buffEndTime = end,
        timeType = row.timeType, addType = row.addType, itemId = row.itemId, param = row.parameter,
    };

    /// <summary>None for a buff that this version of the game does not know.</summary>
    public static BuffCDItem? CreateBuffItemByNetMessage(UserBuffInfo info) =>
        BuffListTableUtility.Instance.Get(info.BuffId) is { } row ? Create(row, (uint)info.StartTime, (uint)info.EndTime) : null;

    public static BuffItem CreateProtoBuffItem(BuffCDItem buff)
    {
        var item = new BuffItem { buff_type = buff.buffType, start_time = buff.buffStartTime, end_time = buff.buffEndTime };
        item.additional.AddRange(buff.additional.Select(static pair => new BIAP { type = pair.Key, value = pair.Value }));
        return item;
    }

    /// <summary>Whether the buff acts in a level: some are bound to certain levels of the road.</summary>
    public static bool IsBuffFor(BuffCDItem buff, int mapId) => buff.buffType is not (>= 9003 and <= 9006)
        || (LevelSurroundings.Current.LevelType == QmEnumLevelType.LevelType_Main && buff.additional.ContainsValue(GameHelper.GetMapIndexByID(mapId)));

    /// <summary>Seconds for which it still acts.</summary>
    public static float GetBuffLastedTime(BuffCDItem? buff) => buff is null ? 0 : Math.Max((int)(buff.buffEndTime - Now), 0);
}
