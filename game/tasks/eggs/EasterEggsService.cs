using tbl;
using VX.Game;
using static GameEventDefine;

/// <summary>The things that are hidden in the gardens: who finds one plays a level of its own, sees how its story ends, and gets a gift.</summary>
/// <remarks>
/// How far the player is with each is kept in the records:
/// <code>
/// 0          nobody has found it; a tap begins its story, which leads to its level
/// Begun      a tap leads to the level
/// Won        the end of the story and the gift are still to come, also after a restart
/// Completed  it is gone from the garden, and the gift is the player's
/// </code>
/// </remarks>
public sealed class EasterEggsService : Singleton<EasterEggsService>
{
    public const int Begun = 1, Completed = 2, Won = 3;

    readonly HashSet<int> showEggsPrefab = [];
    int told;   // whose story plays

    public EasterEggsClientData EasterEggsClientData { get; private set; } = null!;
    public GardenEggsRewardClientData GardenEggsRewardInfo { get; private set; } = null!;

    protected override void OnInit()
    {
        EasterEggsClientData = DataSyncController.Instance.GetLogicData<EasterEggsClientData>();
        GardenEggsRewardInfo = DataSyncController.Instance.GetLogicData<GardenEggsRewardClientData>();
    }

    /// <summary>The one whose level is played; 0 for none.</summary>
    public int currentEasterId { get; set; }

    /// <summary>The player could have seen it in the garden since the game began.</summary>
    public void addShowEggsPrefab(int EasterEggsId)
    {
        if (showEggsPrefab.Add(EasterEggsId)) LuaService.Instance.FireEvent("EggsChanged");
    }

    public void removeShowEggsPrefab(int EasterEggsId) => showEggsPrefab.Remove(EasterEggsId);
    public bool hasShowEggsPrefab(int EasterEggsId) => showEggsPrefab.Contains(EasterEggsId);

    /// <summary>Keeps how far the player is with one, and tells the server.</summary>
    public void AddEasterEggs(int levelId, int type)
    {
        if (TableEasterEggsUtility.Instance.Get(levelId) is null)
        {
            VXDebug.LogError($"[EasterEggsService]彩蛋表里找不到对应的数据id :{levelId}   type:{type}");
            return;
        }
        EasterEggsClientData.Data.InsideEasterEggsPort.SetEasterEggsInfo(levelId, type);
        EasterEggsClientData.Save();
        NetworkTalker.Instance.SendOffline((int)Protocol.MSGID.CsGameEasterEggFinReq, new Pb.GameEasterEggFinReq { Info = new() { EasterId = levelId, State = type } });
    }

    /// <summary>How far the player is with one; null when there is no such thing.</summary>
    public EasterEggsInfo? GetLevelEasterEggs(int levelId)
    {
        if (TableEasterEggsUtility.Instance.Get(levelId) is not null) return EasterEggsClientData.Data.InsideEasterEggsPort.GetEasterEggsInfo(levelId);
        VXDebug.LogError("[EasterEggsService]彩蛋表找不到对应得id :" + levelId);
        return null;
    }

    public List<EasterEggsInfo> GetEasterEggsByGarden(int garde_id) => [.. RowsOf(garde_id).Select(row => GetLevelEasterEggs(row.id)!)];

    /// <summary>Rows without a level are only there for what older games tell the server.</summary>
    internal static IEnumerable<TableEasterEggs> RowsOf(int garden) => TableEasterEggsUtility.Instance.Data.Values.Where(row => row.garden_id == garden.ToString() && row.level > 0);

    /// <summary>1 when the player has the gift for all that is hidden in the garden.</summary>
    public int GetGardenEggsReward(int garde_id) => GardenEggsRewardInfo.Data.gardenEggsRewardPort.GetGardenEggsRewardInfo(garde_id).type;

    public void ReceiveGardenEggsReward(int garde_id)
    {
        GardenEggsRewardInfo.Data.gardenEggsRewardPort.SetGardenEggsRewardInfo(garde_id, 1);
        GardenEggsRewardInfo.Save();
        NetworkTalker.Instance.SendOffline((int)Protocol.MSGID.CsGameFetchGardenEggReq, new Pb.GameFetchGardenEggReq { GardenId = garde_id });
    }

    /// <summary>The player has tapped on one: its story begins, or goes on where it was left.</summary>
    public void GoOn(TableEasterEggs egg)
    {
        switch (GetLevelEasterEggs(egg.id)!.type)
        {
            case 0:
                Tell(egg.id, egg.pre_plot);
                break;
            case Won:
                currentEasterId = egg.id;
                CheckEggCinematic();
                break;
            case Begun:
                LuaService.Instance.FireEvent("EasterEggsEnterLevel", egg.id, egg.level);
                currentEasterId = egg.id;
                GameEventManager.Instance.RaiseEvent(EasterObjectUpdate, new EasterObjectUpdateArgs { egg_id = egg.id });
                break;
        }
    }

    /// <summary>A hidden level is won. That is kept at once: who closes the game now sees the end on the next arrival, wherever from, or after a tap.</summary>
    public void EggLevelFinish(int level)
    {
        if (TableEasterEggsUtility.Instance.Data.Values.FirstOrDefault(egg => egg.level == level) is not { } won) return;
        var state = GetLevelEasterEggs(won.id)!.type;
        if (state == Completed) return;
        if (state != Won) AddEasterEggs(won.id, Won);
        currentEasterId = won.id;
    }

    /// <summary>The player is back in the garden: who has won a level of something hidden here sees how it ends, whatever has happened since the win.</summary>
    public void CheckEggCinematic()
    {
        var won = RowsOf(GardenService.Instance.CurrentSelectedGardenId).Where(egg => GetLevelEasterEggs(egg.id) is { type: Won }).MaxBy(egg => egg.id == currentEasterId);
        GameEventManager.Instance.RaiseEvent(EasterLevelFail, new EasterLevelFailArgs { is_success = won is not null, egg_id = won?.id ?? currentEasterId });
        if (won is not null) Tell(won.id, won.last_plot);
    }

    /// <summary>While a story plays nobody walks away. However it ends, and even if it never begins, the garden is the player's again.</summary>
    void Tell(int egg, int scene)
    {
        LuaService.Instance.FireEvent("StartEnterEasterEggsCinematic", false);
        WorldInputManager.Instance?.worldController?.Operate(false);
        LuaService.Instance.FireEvent("EasterEggsPlayCinematic");
        PanelService.Instance?.CanClickFloor = false;
        told = egg;
        Listen(true);
        var sequence = TableCinematicInfoUtility.Instance.Get(scene)?.sequence_name ?? "";
        if (GameCinematicExport.PlayMainCinematic(scene, sequence, 0, false) == GameCinematicExport.INVALID_ID) Free(null);
    }

    void Free(GameEventArgs? args)
    {
        Listen(false);
        PanelService.Instance?.CanClickFloor = true;
        if (WorldInputManager.Instance?.worldController is { } view)
        {
            view.Operate(true);
            view.IsIncinematic = GameCinematicService.Instance.IsPlayingMainSequence();   // another scene may be the reason
            if (!view.IsIncinematic) view.ForceCinematicEndResetCamera();
        }
        GameEventManager.Instance.RaiseEvent(EasterObjectUpdate, new EasterObjectUpdateArgs { egg_id = told });
    }

    void Listen(bool isOn)
    {
        GameEventManager.Instance.Listen(isOn, OnMainCinematicFinish, Free);
        GameEventManager.Instance.Listen(isOn, OnMainCinematicStop, Free);
    }

    protected override void OnRelease() => Listen(false);
}
