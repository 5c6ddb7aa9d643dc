using Lua;
using Pb;
using Protocol;
using tbl;

/// <summary>How well known the player is: the furniture in their home and their fans add up to levels, and these come with gifts.</summary>
public sealed partial class PopularityService : Singleton<PopularityService>
{
    const int GivesItems = 1;

    bool needOpenUI;

    static PopularityChapterItemClientData Record => DataSyncController.Instance.GetLogicData<PopularityChapterItemClientData>();

    protected override void OnInit()
    {
        NetworkTalker.Instance.ListenEvent<GamePullItemChapterPopularityRsp>((int)MSGID.ScGamePullItemChapterPopularityRsp, OnTold, kErrorCodeRoute.Route);
        NetworkTalker.Instance.ListenEvent<GameNotifyBuildingInfoChangeRsp>((int)MSGID.ScGameNotifyBuildingInfoChangeRsp, OnHomeChanged, kErrorCodeRoute.Route);
        NetworkTalker.Instance.ListenEvent<GameFetchPopularityRewardRsp>((int)MSGID.ScGameFetchPopularityRewardRsp, OnRspServGetReward, kErrorCodeRoute.Route);
        GameEventManager.Instance.RegisterEvent(LuaEventDefine.GAME_PLAYER_FANS_CHANGED, OnFansChanged);
        UI_LabelUI.PopularityArrived += ShowLevelTips;
    }

    protected override void OnRelease()
    {
        GameEventManager.Instance.UnregisterEvent(LuaEventDefine.GAME_PLAYER_FANS_CHANGED, OnFansChanged);
        UI_LabelUI.PopularityArrived -= ShowLevelTips;
    }

    static void OnFansChanged(GameEventArgs? args) => Record.Request();

    /// <summary>Asks the server, which hears first what the player has won meanwhile. The record follows, and then the panel opens if that is wanted.</summary>
    public void UpdatePopularityData(bool needOpenUI)
    {
        this.needOpenUI = needOpenUI;
        DataSyncController.Instance.PushValidationDatas();
        Record.Request();
    }

    /// <summary>The record has taken the answer over already.</summary>
    void OnTold(GamePullItemChapterPopularityRsp told, int result)
    {
        if (result != 0 || !needOpenUI) return;
        needOpenUI = false;
        LuaService.Instance.FireEvent("OnOpenPopularity");
    }

    /// <summary>The level that the server knows.</summary>
    public int GetCurLevel() => Record.Data.curLevel;

    public int GetCurPopularityNumber() => Record.Data.AllPopularity + PlayerController.Instance.FansCount;

    /// <summary>The level that the player's popularity is worth. The last one never ends.</summary>
    public int GetPopularityLevel()
    {
        var (level, number) = (1, GetCurPopularityNumber());
        while (IsLeft(level, number)) level++;
        return level;
    }

    static bool IsLeft(int level, int number) => PopularityLevelUtility.Instance.Get(level + 1) is not null && number >= End(level);

    static int End(int level) => PopularityLevelUtility.Instance.Get(level)!.needExp;

    /// <summary>How far the player has come from the present level to the next one, from 0 on. Levels that were reached when they took less are kept.</summary>
    public float GetNextProgress()
    {
        var level = GetCurLevel();
        if (PopularityLevelUtility.Instance.Get(level + 1) is null) return 1;
        var start = level > 1 ? End(level - 1) : int.TryParse(ConstTableUtility.Instance.Get("StarFans")?.val, out var fans) ? fans : 0;
        return Math.Max(0, (float)(GetCurPopularityNumber() - start) / (End(level) - start));
    }

    /// <summary>The player is worth the level, but has not got there yet.</summary>
    public bool CanTakeReward(int level) => !Record.IsTake(level) && PopularityLevelUtility.Instance.Get(level) is not null && GetPopularityLevel() >= level;

    /// <summary>Furniture has come or gone, and with it popularity. The player hears of it when nothing else is to be shown.</summary>
    void OnHomeChanged(GameNotifyBuildingInfoChangeRsp news, int result)
    {
        if (result != 0)
        {
            VXDebug.LogError("[PopularityService][OnHomeChanged]server error: " + result);
            return;
        }
        var isHigher = news.Level >= 1 && news.Level != GetCurLevel();
        Record.Note(news.All, news.Level, news.FetchId, GetCurLevel());
        Record.Save();
        if (news.Add < 1) return;
        var (item, count) = isHigher ? GiftOf(news.Level) : default;
        GameEventQueueManager.Instance.AddEventQueue(new GameEventQueueDataPopularity(news.Add, isHigher ? news.Level : 0, item, count));
    }

    /// <summary>The first thing of the group is what the player gets.</summary>
    static (int Item, int Count) GiftOf(int level) =>
        PopularityLevelUtility.Instance.Get(level) is { type: GivesItems } row && TableRewardGroupUtility.Instance.Get(row.itemid) is { ItemIds: [var item, ..], ItemCounts: [var text, ..] }
            ? (item, CountOf(text)) : default;

    static int CountOf(string? text) => int.TryParse(text, out var count) ? count : 0;

    /// <summary>Takes the oldest gift that waits, and lets scripts show it; or tells them that there is none.</summary>
    public void ShowLevelTips()
    {
        if (Record.Data.NeedFetchIds is not [var level, ..])
        {
            LuaService.Instance.FireEvent("OnShowPopuItemLevelTipsHide");
            return;
        }
        Record.Data.NeedFetchIds.RemoveAt(0);
        Record.Save();
        NetworkTalker.Instance.SendReq((int)MSGID.CsGameFetchPopularityRewardReq, new GameFetchPopularityRewardReq { GradeId = level });
        if (GiftOf(level) is not (var item and > 0, var count))
        {
            VXDebug.LogError("ShowLevelTips levelReward is null, level = " + level);
            return;
        }
        var gift = new LuaTable { ["numIcon"] = "Fans", ["icon"] = ItemBaseUtility.Instance.Get(item)?.icon ?? "", ["itemid"] = item, ["num"] = count };
        LuaService.Instance.FireEvent("OnShowPopuItemLevelTips", new LuaTable { ["level"] = level, ["items"] = new LuaTable { [1] = gift } });
    }

    static void OnRspServGetReward(GameFetchPopularityRewardRsp given, int result)
    {
        if (result != 0)
        {
            VXDebug.LogError("[PopularityService][OnRspServGetReward]server error: " + result);
            return;
        }
        Record.Data.NeedFetchIds.Remove(given.GradeId);   // an older answer may have brought it back
        if (GiftOf(given.GradeId) is not (var item and > 0, var count)) return;
        var player = PlayerController.Instance;
        if (!player.PlayerDataService.OnlineBag.Receive(item, count)) player.AddItemWithResult(item, count, PlayerDataOpType.PopuLevel);
        DeliveryService.Instance.Confirm([new() { ItemId = item, ItemNum = count }]);
    }
}
