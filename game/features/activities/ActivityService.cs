using Lua;
using tbl;

/// <summary>What goes on in the game, as buttons at both sides of the garden, and what opens each.</summary>
public sealed class ActivityService : TSingleton<ActivityService>
{
    const int Left = 1, Right = 2;

    /// <summary>What is offered to a player who has lost a level for the first time: the pack, and where it is offered.</summary>
    public string failGiftProductId { get; private set; } = "";

    /// <inheritdoc cref="failGiftProductId"/>
    public int failActivityId { get; private set; }

    /// <summary>Lists what is open now, each with the columns of its row.</summary>
    public void ActivityInfo(LuaTable leftTable, LuaTable rightTable)
    {
        foreach (var row in TableActivityUtility.Instance.Data.Values)
        {
            if (row.ActivityPosition is not (Left or Right) || !GetActivityIsUnlock(row.OpenMode, row.OpenParameter, row.ActivityParameter, row.id)) continue;
            var side = row.ActivityPosition == Left ? leftTable : rightTable;
            side[side.ArrayLength + 1] = Describe(row);
        }
    }

    static LuaTable Describe(TableActivity row) => new()
    {
        ["id"] = row.id, ["ActivityName"] = row.ActivityName, ["ActivityType"] = row.ActivityType, ["ActivityPosition"] = row.ActivityPosition, ["Sort"] = row.Sort,
        ["OpenMode"] = row.OpenMode, ["OpenParameter"] = row.OpenParameter, ["TagType"] = row.TagType, ["TagContent"] = row.TagContent,
        ["ActivityParameter"] = row.ActivityParameter, ["Imgae"] = row.Imgae, ["ActivityContent"] = row.ActivityContent,
        ["TimeLimitType"] = row.TimeLimitType, ["TimeLimitParameter"] = row.TimeLimitParameter, ["ActivityIcon"] = row.ActivityIcon,
    };

    public bool GetActivityIsUnlock(int OpenModeType, string OpenParameter, string ActivityParameter, int ActivityId) => OpenModeType switch
    {
        1 or 2 => true,
        3 or 4 => GameLevelExport.MapIscomplete(int.Parse(OpenParameter), is_level_id: false),
        5 => OfferAfterDefeat(ActivityParameter, ActivityId),
        6 => GardenSurroundings.Current.IsTaskComplete(int.Parse(OpenParameter)),
        _ => false,
    };

    bool OfferAfterDefeat(string product, int activity)
    {
        (failGiftProductId, failActivityId, GameClient.Instance.IsOpenFirstFailGift) = (product, activity, true);
        return !GameClient.Instance.IsFirstFail;
    }
}

/// <summary>The same for scripts.</summary>
public static class ActivityExport
{
    /// <inheritdoc cref="ActivityService.ActivityInfo"/>
    public static void GetActivityData(LuaTable leftData, LuaTable rightData) => ActivityService.Instance.ActivityInfo(leftData, rightData);
}

/// <summary>Packs of the shop that an activity offers, for scripts.</summary>
public static class ActivityGiftExport
{
    /// <summary>Describes a pack at 1, as StoreExport.GetStoreData does. Nothing for an unknown one.</summary>
    public static void ActivityGiftData(string productId, LuaTable data)
    {
        if (TableStoreUtility.Instance.Data.Values.FirstOrDefault(pack => pack.productId == productId) is { } pack) data[1] = StoreService.Instance.Describe(pack);
    }
}

public static partial class LuaGamePlayExport
{
    /// <summary>The player has lost a level for the first time.</summary>
    public static void FirstLevelFail() => PlayerNotesExport.Set("FirstFail", "1");

    /// <summary>The player has not lost yet, and there is something to offer for when that happens.</summary>
    public static bool IsFirstLevelFail() => GameClient.Instance is { IsFirstFail: true, IsOpenFirstFailGift: true };

    /// <inheritdoc cref="ActivityService.failGiftProductId"/>
    public static string FailGiftProductId() => ActivityService.Instance.failGiftProductId;

    /// <summary>The event that offers it.</summary>
    public static int FailActivityId() => ActivityService.Instance.failActivityId;
}
