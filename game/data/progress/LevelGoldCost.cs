/*
 * Records the coins spent on each level, along with a few marks about failures and absence.
 * LevelGoldCostPort finds a level's entry by its id and adds to it; LevelGoldCostClientData fills
 * the port from the server's reply and uploads it. Only the costs take part in that exchange, the
 * marks don't.
 */
using Pb;
using Protocol;

namespace VX.Game;

/// <summary>What a level has cost the player in coins.</summary>
public sealed class LevelGoldCost : IInfo
{
    public int level_id, gold_cost;
    int IInfo.Key { get => level_id; set => level_id = value; }
}

/// <summary>What the difficulty of levels follows: coins spent, where a row of failures began, and where the player was last away for long.</summary>
public sealed class LevelGoldCostPort : Port<LevelGoldCost>
{
    public List<LevelGoldCost> tagscore = [];
    public int start_fail_level_name, start_fail_fail_times, start_offline_level_name;
    public uint last_offline_time;
    protected override List<LevelGoldCost> Infos => tagscore;

    public LevelGoldCost GetLevelGoldCost(int level_id) => KnownOrNew(level_id);
    /// <summary>
    /// Adds up rather than replaces: costs of 30 and then 20 for one level leave 50.
    /// </summary>
    public void AddLevelGoldCostClientData(int id, int cost) => KnownOrNew(id).gold_cost += cost;

    public void SetStartFailLevel(int name, int fail_times) => (start_fail_level_name, start_fail_fail_times) = (name, fail_times);
    public int GetStartFailLevel() => start_fail_level_name;
    /// <summary>
    /// The count that was stored with the start of the row by SetStartFailLevel, not that of a
    /// level you choose.
    /// </summary>
    public int GetLevelFailTimes() => start_fail_fail_times;

    public void SetStartOfflineLevelName(int name, uint time) => (start_offline_level_name, last_offline_time) = (name, time);
    public int GetStartOfflineLevel() => start_offline_level_name;
}

public sealed class LevelGoldCostClientData(kDataLogicTag tag) : PulledRecord<LevelGoldCostPort, GameGetLevelGoldCostDataRsp>(
    tag, MSGID.CsGameGetLevelGoldCostDataReq, new GameGetLevelGoldCostDataReq(), "关卡金币消耗拉取失败！！！！！！！")
{
    protected override void Take(GameGetLevelGoldCostDataRsp reply, LevelGoldCostPort old)
    {
        // As costs are added, a level that the reply names twice gets the sum.
        foreach (var level in reply.Data) Data.AddLevelGoldCostClientData(level.LevelId, level.Cost);
    }

    /// <summary>
    /// Levels with a cost of 0 are left out, since their entries tell nothing.
    /// </summary>
    public override void Upload(GamePlayerUploadReq player) => player.GoldCosts = new()
    {
        Data = { from level in Data.tagscore where level.gold_cost != 0 select new GoldCost { LevelId = level.level_id, Cost = level.gold_cost } },
    };
}
