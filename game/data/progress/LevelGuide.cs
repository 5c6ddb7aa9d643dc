/*
 * Remembers which tutorials the player has completed, in one port for those within levels and
 * another for those outside. Lookups and changes first check the type with IsKind, then let Find
 * check the id against that type's table and choose the port. AddLevelGuide reports, stores, saves
 * and tells the server, in that order. Take and Upload exchange only completed guides and don't
 * consult the tables.
 */
using Pb;
using Protocol;
using tbl;

namespace VX.Game.LevelGuide;

/// <summary>A tutorial and whether the player has been through it; type 1 is within levels, 2 outside.</summary>
public sealed class LevelGuideInfo : IInfo
{
    public int id;
    public bool is_complete;
    public int type;
    int IInfo.Key { get => id; set => id = value; }
}

public sealed class LevelGuidePort : Port<LevelGuideInfo>
{
    public List<LevelGuideInfo> carList = [];
    protected override List<LevelGuideInfo> Infos => carList;

    public LevelGuideInfo GetLevelGuideInfo(int id) => KnownOrNew(id);

    public void SetLevelGuideInfo(int id, int type, bool is_complete) => Set(KnownOrNew(id), type, is_complete);

    /// <summary>
    /// Nothing is taken out of the list: a known entry gets type 0 and counts as not completed,
    /// which keeps it out of Upload. An unknown id creates no entry.
    /// </summary>
    public void RemoveLevelGuideInfo(int id)
    {
        if (Known(id) is { } info) Set(info, 0, false);
    }

    static void Set(LevelGuideInfo info, int type, bool isComplete) => (info.type, info.is_complete) = (type, isComplete);
}

public sealed class LevelGuideData
{
    public LevelGuidePort InsideLevelGuidePort = new(), OutsideLevelGuidePort = new();
}

public sealed class LevelGuideClientData(kDataLogicTag tag) : PulledRecord<LevelGuideData, GameGetNewGuideDataRsp>(
    tag, MSGID.ScGameGetNewGuideDataReq, new GameGetNewGuideDataReq { Uid = 1 }, "[LevelGuideService][OnRspAllLevelGuides]")
{
    public const int Inside = 1, Outside = 2;

    /// <summary>What is known of a guide; null when there is no such guide.</summary>
    public LevelGuideInfo? GetLevelGuideInfo(int id, int type) => IsKind(type) ? Find(id, type)?.GetLevelGuideInfo(id) : null;

    // Logs an error for any other type, so callers need only stop.
    static bool IsKind(int type)
    {
        if (type is Inside or Outside) return true;
        VXDebug.LogError("新手引导储存填入的类型不对！！！" + type);
        return false;
    }

    /// <summary>The player has been through a guide.</summary>
    public void AddLevelGuide(int id, int type, bool complete)
    {
        if (!IsKind(type)) return;
        // Reported before the id is looked up, so a guide missing from the table still shows up in
        // the reports.
        ReportExport.Report("Level_Guide_Info", new Dictionary<string, object> { ["Level_Guide_Id"] = id, ["Level_Guide_Type"] = type });
        if (Find(id, type) is not { } port) return;
        port.SetLevelGuideInfo(id, type, complete);
        // Saved before the request goes out, so the record doesn't depend on the server being
        // reached.
        Save();
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameNewGuideFinReq, new GameNewGuideFinReq { Info = new() { GuideId = id, State = 1, Type = type } });
    }

    // Treats every type but Inside as outside, which is why callers go through IsKind first. Gives
    // null, after logging, when the type's table has no row for the id; the same id may exist in
    // one table and not in the other.
    LevelGuidePort? Find(int id, int type)
    {
        var (port, isKnown, place) = type == Inside
            ? (Data.InsideLevelGuidePort, TableLevelGuideUtility.Instance.Get(id) is not null, "局内")
            : (Data.OutsideLevelGuidePort, TableOutsideLevelGuideUtility.Instance.Get(id) is not null, "局外");
        if (isKnown) return port;
        VXDebug.LogError($"[LevelGuideService]{place}新手引导找不到对应得id :{id}   type:{type}");
        return null;
    }

    // Both ports go into one list, and the type sent with each guide is what lets Take sort them
    // again.
    public override void Upload(GamePlayerUploadReq player) => player.Guides = new()
    {
        Data =
        {
            from guide in Data.InsideLevelGuidePort.carList.Concat(Data.OutsideLevelGuidePort.carList)
            where guide.is_complete
            select new NewGuideInfo { GuideId = guide.id, State = 1, Type = guide.type },
        },
    };

    /// <summary>The server lists only those that are complete.</summary>
    protected override void Take(GameGetNewGuideDataRsp reply, LevelGuideData old)
    {
        // A guide of any type but Inside lands in the outside port and is stored as Outside,
        // whatever number the server sent.
        foreach (var guide in reply.Data)
        {
            if (guide.Type == Inside) Data.InsideLevelGuidePort.SetLevelGuideInfo(guide.GuideId, Inside, true);
            else Data.OutsideLevelGuidePort.SetLevelGuideInfo(guide.GuideId, Outside, true);
        }
    }
}
