using Pb;
using Protocol;
using tbl;
using static PlayerDataOpType;

/// <summary>How the hearts stand.</summary>
/// <param name="SecondsToNext">0 when none grows.</param>
/// <param name="EndlessSeconds">How long levels take none.</param>
public readonly record struct Hearts(int Count, int Most, int SecondsToNext, bool AreEndless, float EndlessSeconds);

/// <summary>The hearts that levels take. They grow back one by one while there are fewer than the most.</summary>
/// <remarks>No clock runs: whoever shows them asks <see cref="UpdateHeart"/> about once a second, which adds what has grown.</remarks>
public sealed class PlayerHeartService : Singleton<PlayerHeartService>
{
    PlayerHeartLogicData record = null!;
    int changedIn;   // the frame of a change that scripts have not heard of; 0 when there is none

    public int HeartRecoverDurationInSecondsPerUnit { get; private set; } = 360;
    public int HeartMaxCount { get; private set; } = 99;
    public int HeartConsumePerMatch { get; private set; } = 1;

    /// <summary>The hearts as the collecting event shows them while it gives its reward.</summary>
    public LastHeartData LastHeartData { get; } = new();

    public int Heart => record.Data.heart;

    static uint Now => TimeService.Instance.GetCurrentTimestamp();

    protected override void OnInit() => record = DataSyncController.Instance.GetLogicData<PlayerHeartLogicData>();

    public void Initialize()
    {
        HeartRecoverDurationInSecondsPerUnit = Math.Max(ReadIntConfigFromConstTable("heart_recover_duration", HeartRecoverDurationInSecondsPerUnit), 1);
        HeartMaxCount = ReadIntConfigFromConstTable("heart_max_count", HeartMaxCount);
        HeartConsumePerMatch = ReadIntConfigFromConstTable("heart_consume_per_match", HeartConsumePerMatch);
    }

    static int ReadIntConfigFromConstTable(string configKey, int defaultValue)
    {
        var row = ConstTableUtility.Instance.Get(configKey);
        if (int.TryParse(row?.val, out var value)) return value;
        VXDebug.LogError($"[PlayerHeartService] ReadConfigFromConstTable, {(row is null ? $"key ({configKey}) not found!" : $"the value for key ({configKey}) not integer!")}");
        return defaultValue;
    }

    /// <summary>Takes over what the server has told at the logon.</summary>
    /// <param name="TimeSec">Since when the next heart grows.</param>
    public void InitHeartData(int value, uint TimeSec)
    {
        (record.Data.heart, record.Data.startRecoverTimestamp) = (value, value < HeartMaxCount ? TimeSec : 0);
        record.Save();
    }

    /// <summary>The one way to another number of hearts.</summary>
    /// <param name="next_recorve">Since when the next one grows, if none does yet; 0 = from now on.</param>
    public void SetHeart(int value, uint next_recorve = 0)
    {
        var (hearts, count) = (record.Data, Math.Clamp(value, 0, HeartMaxCount));
        if (count == hearts.heart) return;
        hearts.heart = count;
        if (count == HeartMaxCount) hearts.startRecoverTimestamp = 0;
        else if (hearts.startRecoverTimestamp == 0)
        {
            hearts.startRecoverTimestamp = next_recorve == 0 ? Now : next_recorve;
            NetworkTalker.Instance.SendOffline((int)MSGID.CsGameStartRecoverReq, new GameStartRecoverReq { TimeSec = (int)hearts.startRecoverTimestamp });
        }
        record.Save();
        changedIn = Time.Frame;
    }

    public void AddHeart(int value)
    {
        if (value < 0) VXDebug.LogError("[PlayerHeartService] AddHeart value < 0, use UseHeart instead");
        else SetHeart(Heart + value);
    }

    /// <summary>Takes hearts, unless they are endless for now or the level on the board is a hidden one.</summary>
    public void UseHeart(int value)
    {
        if (value < 0) VXDebug.LogError("[PlayerHeartService] UseHeart value < 0, use AddHeart instead");
        else if (!PlayerController.Instance.HasInfinityHeartBuff() && !IsLevelHidden) SetHeart(Heart - value);
    }

    static bool IsLevelHidden => VXMapController.Instance.OrNone()?.Map.MapInfo is { LevelModel: 3 };

    /// <summary>Buys all that are missing. Whoever offers it knows the price and that the player can pay it.</summary>
    /// <param name="type">1 = for coins, and nothing else is for sale.</param>
    public void RequestFillUpHeart(int type, int count)
    {
        if (type != 1 || Heart >= HeartMaxCount) return;
        PlayerController.Instance.AddMoney(-count, FullFill);
        SetHeart(HeartMaxCount);
    }

    /// <summary>Adds the hearts that have grown.</summary>
    /// <returns>Seconds to the next one; 0 when none grows.</returns>
    public int RecoverHeart()
    {
        if (Heart >= HeartMaxCount || DataSyncController.Instance is not { LoadedAll: true, IsOutdated: false }) return 0;
        var (since, now, period) = (record.Data.startRecoverTimestamp, Now, HeartRecoverDurationInSecondsPerUnit);
        if (now <= since)
        {
            if (since - now > period) InitHeartData(Heart, now);   // a clock ran far ahead then: nobody waits years for a heart
            return period;
        }
        var passed = now - since;
        var grown = (int)Math.Min(passed / period, HeartMaxCount - Heart);
        if (grown > 0)
        {
            record.Data.startRecoverTimestamp = 0;
            SetHeart(Heart + grown, since + (uint)(period * grown));
            NetworkTalker.Instance.SendOffline((int)MSGID.CsGameFinishRecoverReq, new GameFinishRecoverReq { Cnt = grown });
        }
        return Heart < HeartMaxCount ? period * (grown + 1) - (int)passed : 0;
    }

    public Hearts UpdateHeart()
    {
        var next = RecoverHeart();
        var endless = PlayerController.Instance.GetBuffByType(BuffCDItem.EndlessHearts);
        return new(Heart, HeartMaxCount, next, endless is not null, PlayerDataHelper.GetBuffLastedTime(endless));
    }

    /// <summary>All changes of a frame are told at once, in the next one.</summary>
    protected override void OnUpdate()
    {
        if (changedIn == 0 || changedIn == Time.Frame) return;
        changedIn = 0;
        LuaService.Instance.FireEvent(LuaEventDefine.GAME_PLAYER_HEART_CHANGED, Heart, HeartMaxCount);
    }

    /// <summary>For developers.</summary>
    public void GM_Add_Heart(int value)
    {
        if (value != 0 && PlayerDataService.RequestGm(3, value > 0 ? 1 : 2, Math.Abs(value))) SetHeart(Heart + value);
    }

    /// <inheritdoc cref="GM_Add_Heart"/>
    public void GmInfinityHeart(bool isInfinity)
    {
        const int seconds = 1800, id = 500001;
        var player = PlayerController.Instance;
        var buff = player.GetBuffByType(BuffCDItem.EndlessHearts);
        if (isInfinity == buff is not null || !(isInfinity ? PlayerDataService.RequestGm(8) : PlayerDataService.RequestGm(9, HeartMaxCount))) return;
        SetHeart(HeartMaxCount);
        if (buff is not null) player.PlayerDataService.RemoveBuff(buff);
        else player.PlayerDataService.AddBuff(new BuffCDItem { buffType = BuffCDItem.EndlessHearts, buffID = id, buffStartTime = Now, buffEndTime = Now + seconds });
    }
}
