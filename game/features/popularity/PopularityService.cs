using Engine.Ui;
using Pb;
using Protocol;
using tbl;

/// <summary>How well known the player is: the furniture in their home and their fans add up to levels.</summary>
public sealed class PopularityService : Singleton<PopularityService>
{
    static PopularityChapterItemClientData Record => (PopularityChapterItemClientData)DataSyncController.Instance.GetLogicData(kDataLogicTag.PopularityChapterItem)!;

    protected override void OnInit() =>
        NetworkTalker.Instance.ListenEvent<GameNotifyBuildingInfoChangeRsp>((int)MSGID.ScGameNotifyBuildingInfoChangeRsp, OnHomeChanged, kErrorCodeRoute.Route);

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

    /// <summary>How far the player has come from the present level to the next one, from 0 to 1.</summary>
    public float GetNextProgress()
    {
        var level = Record.Data.curLevel;
        if (PopularityLevelUtility.Instance.Get(level + 1) is null) return 1;
        var start = level > 1 ? End(level - 1) : int.TryParse(ConstTableUtility.Instance.Get("StarFans")?.val, out var fans) ? fans : 0;
        return (float)(GetCurPopularityNumber() - start) / (End(level) - start);
    }

    /// <summary>Furniture has come or gone, and with it popularity.</summary>
    void OnHomeChanged(GameNotifyBuildingInfoChangeRsp news, int result)
    {
        if (result != 0)
        {
            VXDebug.LogError("[PopularityService][OnHomeChanged]server error: " + result);
            return;
        }
        (Record.Data.AllPopularity, Record.Data.curLevel, Record.Data.NeedFetchIds) = (news.All, news.Level, [.. news.FetchId]);
        Record.Save();
    }

    // The portrait of who lives in the player's home.

    const string objPath = "Prefab/MakeUp/MakeUpObjectForPopularity";

    PopularityMakeupBase? popularityMakeupBase;

    /// <summary>Draws the character of the player's home, as it is dressed, into an image.</summary>
    public void InitMakeUpBase(RawImage image)
    {
        if (!popularityMakeupBase.Alive())
        {
            if (ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)?.Instantiate(objPath) is not { } made) return;
            made.Transform.SetParent(Transform);
            popularityMakeupBase = made.GetOrAdd<PopularityMakeupBase>();
        }
        if (TableHomeUtility.Instance.Get(HomeService.GetHomeId()) is { } home) _ = popularityMakeupBase.InitCharacterData(home.role_id, image);
        else VXDebug.LogError("HomeConfig is null id = " + HomeService.GetHomeId());
    }

    public void RelasePopularityMakeupBase()
    {
        popularityMakeupBase.OrNone()?.Object.DestroyNow();
        popularityMakeupBase = null;
    }
}
