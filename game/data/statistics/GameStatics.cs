using System.Runtime.InteropServices;
using coremsg;
using QmCore.Data;
using QmNativeCore;
using tbl;
using static GameEventDefine;

public enum BattleResult { Invalid, failed, win }

/// <summary>One target of a level.</summary>
public sealed class ItemCollectInfo : IBattleTarget
{
    public required int ID { get; init; }
    public required int TargetCount { get; set; }
    public int Count { get; set; }

    int IBattleTarget.collectID => ID;
    int IBattleTarget.count => Count;
    int IBattleTarget.maxCount => TargetCount;
}

/// <summary>What happens in the running level, as the core tells it. The numbers stay until the next level begins.</summary>
public sealed class GameStatics
{
    static readonly HashSet<int> SpecialItems = [2001, 2002, 2003, 2004, 2005, 2007];

    /// <summary>How often a kind of piece broke, each way of breaking happened, a tool was used and a kind of object came onto the board.</summary>
    public readonly Dictionary<int, int> crashItemlist = [], crashTypeList = [], UseGameItem = [], CreateItemList = [];

    int maxStep;
    bool gamestart;

    public GameStatics() => Init([]);

    public int MapID { get; private set; }

    /// <summary>The number of this attempt; empty before the level begins.</summary>
    public string GameInstanceID { get; private set; } = "";

    /// <summary>A level that runs counts as lost until it is won.</summary>
    public BattleResult Result { get; set; }

    public int UseStep { get; private set; }
    public int CostStep { get; private set; }
    public int LeftStep { get; private set; }

    /// <summary>The number of the next purchase of more moves, from 1.</summary>
    public int BuyStepTimes { get; set; }

    public int CoinGet { get; private set; }
    public int AutoReloadCount { get; private set; }
    public int CrashItemCount { get; private set; }
    public int CrashSpecialItemCount { get; private set; }
    public List<ItemCollectInfo> GameTargets { get; } = [];

    /// <summary>Where in the bag the items lay with which the level began.</summary>
    public IReadOnlyList<long> ItemUsed { get; private set; } = [];

    /// <summary>The offer of more moves that comes next; the last one stays.</summary>
    public InGameItemBase? GetRetryInfo() => InGameItemBaseUtility.Instance.Get(Math.Min(BuyStepTimes, InGameItemBaseUtility.Instance.Data.Count));

    /// <summary>A level is about to begin.</summary>
    public void Init(IReadOnlyList<long> startItems)
    {
        (BuyStepTimes, GameInstanceID, ItemUsed, gamestart) = (1, "", startItems, false);
        (UseStep, CostStep, LeftStep, CoinGet) = (0, 0, 0, 0);
        (AutoReloadCount, CrashItemCount, CrashSpecialItemCount) = (0, 0, 0);
        foreach (var counts in (ReadOnlySpan<Dictionary<int, int>>)[crashItemlist, crashTypeList, UseGameItem, CreateItemList]) counts.Clear();
        GameTargets.Clear();
        Unsubscribe();
        GameEventManager.Instance.RegisterEvent(GAME_COLLECT_CHANGED_EVENT, OnNotifyCollect);
        NativeCoreImport.Context.OnEventProtocol += OnMessage;
        NativeCoreImport.Context.OnStateChanged += OnGameStateChanged;
    }

    /// <summary>The level has ended.</summary>
    public void OnClearGame()
    {
        Unsubscribe();
        Result = BattleResult.Invalid;
    }

    void Unsubscribe()
    {
        GameEventManager.Instance.UnregisterEvent(GAME_COLLECT_CHANGED_EVENT, OnNotifyCollect);
        NativeCoreImport.Context.OnEventProtocol -= OnMessage;
        NativeCoreImport.Context.OnStateChanged -= OnGameStateChanged;
    }

    void OnGameStateChanged(Context context, uint state)
    {
        if (state == (uint)QmEnumLevelStateType.EN_ELST_RELOAD) AutoReloadCount++;
    }

    void OnMessage(Context context, CoreMsg msg)
    {
        switch (msg.body)
        {
            case { evt_init: { } init }: Begin(init); break;
            case { evt_result: { } result }: Result = result.is_success ? BattleResult.win : BattleResult.failed; break;
            case { evt_left_operates: { } steps } when gamestart && Result != BattleResult.win: CountStep(steps); break;
            case { evt_init_coin: { } coins }: CoinGet = (int)coins.coin; break;
            case { evt_coin: { } coins }: CoinGet = (int)coins.total_coin; break;
            case { evt_crash: { } crash } when Result != BattleResult.win: CountCrash(crash); break;
            case { evt_use_tool: { success: true } tool }: Count(UseGameItem, tool.real_id); break;
            case { evt_create.obj: { } made }: Count(CreateItemList, (int)made.type_id); break;
            case { evt_force_sync_statics: { } target } when TargetOf(target.target_id) is { } known:
                (known.TargetCount, known.Count) = (target.total_count, target.current_count);
                break;
        }
    }

    void Begin(MsgInit init)
    {
        crashItemlist.Clear();
        crashTypeList.Clear();
        (GameInstanceID, MapID, Result, gamestart) = (init.battle_id, init.id, BattleResult.failed, true);
        if (MapTableUtility.Instance.Get(init.id) is not { } map) return;
        LeftStep = maxStep = map.MaxStep;
        foreach (var target in map.Target) GameTargets.Add(new() { ID = target.Id, TargetCount = target.Count });
    }

    void CountStep(MsgLeftOperates steps)
    {
        UseStep++;
        maxStep += steps.max_step_add;
        (LeftStep, CostStep) = (steps.step, maxStep - steps.step);
        GameEventManager.Instance.RaiseEvent("OnSyncStep");
    }

    void CountCrash(MsgCrash crash)
    {
        CrashItemCount += crash.ids.Count;
        CountCrashes(crash.ids, crash.crash_type);
        CountCrashes(crash.neighbour_ids, QmEnumCrashType.EN_CT_NEIGHBOUR);
        CountCrashes(crash.relate_ids, QmEnumCrashType.EN_CT_RELATE);
    }

    void CountCrashes(List<uint> ids, QmEnumCrashType type)
    {
        foreach (var id in ids)
        {
            if (VXMapController.Instance?.GetEntity((int)id) is not { EntityID: var piece }) continue;
            if (SpecialItems.Contains(piece)) CrashSpecialItemCount++;
            Count(crashTypeList, (int)type);
            Count(crashItemlist, piece);
        }
    }

    static void Count(Dictionary<int, int> counts, int key) => CollectionsMarshal.GetValueRefOrAddDefault(counts, key, out _)++;

    void OnNotifyCollect(GameEventArgs? args)
    {
        if (args is not CollectChangedArg collected || TargetOf(collected.CollectID) is not { } target) return;
        target.Count = Math.Max(target.Count, collected.Current);   // the nearest piece is told first, not the first that was counted
    }

    ItemCollectInfo? TargetOf(int id)
    {
        foreach (var target in GameTargets)
            if (target.ID == id) return target;
        return null;
    }
}

/// <summary>Holds the statistics of the level that is played, or was last.</summary>
public sealed class GameStaticManager : TSingleton<GameStaticManager>
{
    public GameStatics LastGameStatics { get; } = new();
}
