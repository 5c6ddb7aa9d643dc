/*
 * Sums up the player's score over blocks of a hundred levels and counts failures in a row.
 * AddLevelTagScoreInfo does the counting on the single LevelTagScoreInfo in the port; Take
 * replaces that object with the server's numbers, and Upload sends the same four back.
 */
using Pb;
using Protocol;

namespace VX.Game;

/// <summary>How well the player does, a hundred levels at a time.</summary>
public sealed class LevelTagScoreInfo
{
    /// <summary>
    /// Of these, last_score_tag isn't computed here but only taken from the server and returned to
    /// it.
    /// </summary>
    public int cur_score, last_score, failed_times, last_score_tag;
}

public sealed class LevelTagScorePort
{
    const int LastLevel = 500, Block = 100;

    public LevelTagScoreInfo tagscore = new();

    public LevelTagScoreInfo GetLevelTagScoreInfo() => tagscore;

    /// <param name="id">The number of the level on the road.</param>
    public void AddLevelTagScoreInfo(int id, bool is_complete, int score)
    {
        // Levels outside 1 to 500 change nothing, not even the failures.
        if (id is < 1 or > LastLevel) return;
        tagscore.cur_score += score;
        tagscore.failed_times = is_complete ? 0 : tagscore.failed_times + 1;
        // Only a win closes a block. With 80 so far, winning level 200 for 5 makes last_score 85
        // and cur_score 0; losing it for 5 leaves cur_score at 85 and the block open.
        if (is_complete && id % Block == 0) (tagscore.last_score, tagscore.cur_score) = (tagscore.cur_score, 0);
    }
}

public sealed class LevelTagScoreData
{
    public LevelTagScorePort tagScorePort = new();
}

public sealed class LevelTagScoreClientData(kDataLogicTag tag) : PulledRecord<LevelTagScoreData, GameGetLevelScoreDataRsp>(
    tag, MSGID.CsGameGetLevelScoreDataReq, new GameGetLevelScoreDataReq(), "[LevelTagScoreService][OnRspAllLevelTagScores]")
{
    /// <summary>
    /// The object is replaced whole, so one obtained earlier from GetLevelTagScoreInfo no longer
    /// follows the record.
    /// </summary>
    protected override void Take(GameGetLevelScoreDataRsp reply, LevelTagScoreData old) => Data.tagScorePort.tagscore = new()
    {
        failed_times = reply.CurrentStageFailNum,
        cur_score = reply.CurrentScore,
        last_score = reply.LastScore,
        last_score_tag = reply.LastRating,
    };

    public override void Upload(GamePlayerUploadReq player) => player.Skill = new()
    {
        CurrentStageFailNum = Data.tagScorePort.tagscore.failed_times,
        CurrentScore = Data.tagScorePort.tagscore.cur_score,
        LastScore = Data.tagScorePort.tagscore.last_score,
        LastRating = Data.tagScorePort.tagscore.last_score_tag,
    };
}
