using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using VX.Game;

/// <summary>Judges how well the player plays, by hidden scores for the first 500 levels, and keeps what levels have cost.</summary>
/// <remarks>
/// The scores of a hundred levels add up. With the last of them the sum makes the player weak, normal or strong, and the row of
/// the table "TableGamertagScore" for those hundred levels says where the borders are.
/// </remarks>
public sealed class LevelTagScoreService : TSingleton<LevelTagScoreService>
{
    const int Weak = 1, Usual = 2, Strong = 3;
    const int Block = 100, LastLevel = 500;

    readonly LevelTagScoreClientData scores = DataSyncController.Instance.GetLogicData<LevelTagScoreClientData>();
    readonly LevelGoldCostClientData costs = DataSyncController.Instance.GetLogicData<LevelGoldCostClientData>();

    LevelTagScoreInfo Score => scores.Data.tagScorePort.GetLevelTagScoreInfo();
    static QmConfigGameConstConfig Config => QmConfig.Instance.GameConstConfig;
    static int CurrentNumber => GameHelper.GetMapNumber(PlayerController.Instance.CurrentLevel);

    public int GetPlayerCurScore() => Score.cur_score;
    public int GetPlayerLastScore() => Score.last_score;

    /// <summary>Defeats since the last win.</summary>
    public int GetCurrentFaileTimes() => Score.failed_times;

    /// <summary>The player has lost so often that the level begins to help.</summary>
    public bool LevelFaileTimes() => Score.failed_times >= GameLevelExport.GetCurrentLevelDiff() switch
    {
        0 => Config.EasyLevelLosing,
        1 => Config.HardLevelLosing,
        _ => Config.SupperHardLevelLosing,
    };

    /// <summary>A level is won.</summary>
    /// <returns>Its score, and after each hundredth level the new judgement, else 0.</returns>
    public (int Score, int Rating) AddLevelTagScoreWin(int levelId, int left_steps)
    {
        if (Find(levelId) is not var (number, row, level)) return default;
        var score = level.WinScore + Math.Min(level.MostLeftSteps, left_steps) * level.LeftStepScore;
        Add(number, isWon: true, score);
        if (number % Block != 0) return (score, 0);

        var (tag, now) = (Score.last_score_tag, Judge(row));
        if (number == Block) tag = now;
        else if (now == Strong && tag < Strong) tag++;   // later judgements move it by one
        else if (now == Weak && tag > Weak) tag--;
        Score.last_score_tag = tag;
        return (score, tag);
    }

    /// <summary>A level is lost after at least one move.</summary>
    /// <param name="progress">Per cent of the targets that were done.</param>
    /// <returns>Its score, not above 0.</returns>
    public int AddLevelTagScoreFailed(int levelId, int progress)
    {
        if (Find(levelId) is not var (number, _, level)) return 0;
        progress = Math.Min(Math.Max(progress, level.LeastProgress), 100);
        var score = Score.failed_times < level.MostFailures ? -(level.FailScore + (100 - progress) * level.MissingScore) : 0;
        Add(number, isWon: false, score);
        return score;
    }

    void Add(int number, bool isWon, int score)
    {
        scores.Data.tagScorePort.AddLevelTagScoreInfo(number, isWon, score);
        scores.Save();
    }

    /// <summary>Only the first 500 normal levels are judged.</summary>
    static (int Number, TableGamertagScore Row, Grade Level)? Find(int levelId)
    {
        if (MapTableUtility.Instance.Get(levelId) is not { LevelModel: 1 } map || GameHelper.GetMapNumber(levelId) is not (>= 1 and <= LastLevel and var number)) return null;
        return RowFor(number) is { } row ? (number, row, new Grade(row, map.Diff)) : null;
    }

    /// <summary>The row for the hundred levels to which the number belongs; the last one goes on for ever.</summary>
    static TableGamertagScore? RowFor(int number)
    {
        var id = Math.Clamp((number + Block - 1) / Block * Block, Block, LastLevel);
        if (TableGamertagScoreUtility.Instance.Get(id) is { } row) return row;
        VXDebug.LogError("[LevelTagScoreService]玩家标签分值计算没有对应id :" + id);
        return null;
    }

    int Judge(TableGamertagScore row) => Score.last_score < row.tag_common ? Weak : Score.last_score < row.tag_supper ? Usual : Strong;

    /// <summary>The judgement with which levels begin. A row of defeats lowers it for as long as it lasts.</summary>
    public int GetPlayerLastTag()
    {
        var (number, tag) = (CurrentNumber, Score.last_score_tag);
        if (number <= Block) return Usual;
        if (tag < Usual || RowFor(number - Block) is not { } row) return tag;
        return Score.failed_times >= new Grade(row, GameLevelExport.GetCurrentLevelDiff()).FailuresToFall ? tag - 1 : tag;
    }

    public string GetPlayerTagString()
    {
        if (MapTableUtility.Instance.Get(PlayerController.Instance.CurrentLevel) is not { LevelModel: 1 }) return "";
        return CurrentNumber <= Block ? "定位赛" : Score.last_score_tag switch { Strong => "高手", Usual => "普通", _ => "新手" };
    }

    /// <summary>Coins that a level has cost the player, over all tries.</summary>
    public int GetLevelGoldCost(int level_id) => costs.Data.GetLevelGoldCost(level_id).gold_cost;

    public void AddLevelGoldCost(int level_id, int cost)
    {
        costs.Data.AddLevelGoldCostClientData(level_id, cost);
        costs.Save();
    }

    /// <summary>The level in which a row of defeats began to make levels easier, and how long it was.</summary>
    public void SetStartFailLevel(int name, int fail_times)
    {
        costs.Data.SetStartFailLevel(name, fail_times);
        costs.Save();
    }

    public int GetStartFailLevel() => costs.Data.GetStartFailLevel();
    public int GetLevelFailTimes() => costs.Data.GetLevelFailTimes();

    /// <summary>The level in which the player came back after a long time, in seconds.</summary>
    public void SetStartOfflineLevelName(int name, uint time)
    {
        costs.Data.SetStartOfflineLevelName(name, time);
        costs.Save();
    }

    public int GetStartOfflineLevelName() => costs.Data.GetStartOfflineLevel();
    public uint GetLastOfflineTime() => costs.Data.last_offline_time;

    /// <summary>What a row says about levels of one difficulty.</summary>
    readonly struct Grade(TableGamertagScore row, int difficulty)
    {
        public int WinScore => Of(row.win_score1, row.win_score2, row.win_score3);
        public int LeftStepScore => Of(row.win_left_step1, row.win_left_step2, row.win_left_step3);
        public int MostLeftSteps => Of(row.win_max_left_step1, row.win_max_left_step2, row.win_max_left_step3);
        public int FailScore => Of(row.failed_score1, row.failed_score2, row.failed_score3);
        public int MissingScore => Of(row.failed_left_progress1, row.failed_left_progress2, row.failed_left_progress3);
        public int LeastProgress => Of(row.failed_min_progress1, row.failed_min_progress2, row.failed_min_progress3);
        public int MostFailures => Of(row.failed_max_times1, row.failed_max_times2, row.failed_max_times3);
        public int FailuresToFall => Of(row.tag_max_failed_times1, row.tag_max_failed_times2, row.tag_max_failed_times3);

        int Of(int easy, int hard, int veryHard) => difficulty switch { 1 => hard, 2 => veryHard, _ => easy };
    }
}
