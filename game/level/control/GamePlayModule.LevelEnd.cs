/*
 * Turns the result of a level into a request for the server and a report for the statistics, and
 * updates the player's record on the way. CommonGameController calls ReqOfflinePlayerLevel after
 * it has booked a win. Normal levels also pass through Judge, which rates the player and writes
 * into both objects, with AddSteps adding the course of the moves. Both are sent last, so whatever
 * belongs in them must be filled in before.
 */
using System.Globalization;
using coremsg;
using Pb;
using Protocol;
using QmCore.Data;
using QmNativeCore;
using VX.Game.RepeatWinReward;

// What server and statistics learn of a level of the road when it has ended.
public sealed partial class GamePlayModule
{
    const int Normal = 1, FirstRated = 101, Block = 100, LastJudged = 500;

    static PlayerController Player => PlayerController.Instance;
    static LevelTagScoreService Skill => LevelTagScoreService.Instance;

    /// <summary>Tells how a level went. What the player has won is booked before.</summary>
    /// <param name="IsStartOfflineSend">The first move was made: nothing is held against who leaves before.</param>
    public void ReqOfflinePlayerLevel(ResultData result, string battleID, bool IsStartOfflineSend)
    {
        // The map may have no row. Its kind and stars then count as 0, and the level is not
        // judged.
        var (level, isWon, map) = (GameStaticManager.Instance.LastGameStatics, result.result, MapTableUtility.Instance.Get(result.map_id));
        var request = new GameLevelEndReq
        {
            Result = isWon ? 0 : 1, LevelId = result.map_id, BattleId = battleID, LevelTyp = map?.LevelModel ?? 0,
            RewardUsd = result.coin, RewardStar = map is { LevelModel: Normal } ? map.Star : 0,
        };
        // Targets are made distinct by ID because ToDictionary throws on a repeated key; the first
        // one is kept. The value is the difference: TargetCount 20 and Count 15 give "5".
        var report = new Dictionary<string, object>
        {
            ["level_id"] = Text(request.LevelId),
            ["level_index"] = Text(GameHelper.GetMapIndexByID(request.LevelId)),
            ["result"] = Text(request.Result),
            ["battle_id"] = battleID,
            ["buy_step_time"] = Text(level.BuyStepTimes - 1),
            ["remain_step"] = Text(level.LeftStep),
            ["game_targets"] = level.GameTargets.DistinctBy(static target => target.ID).ToDictionary(static target => Text(target.ID), static target => Text(target.TargetCount - target.Count)),
        };
        Player.LevelDifficulty = default;
        if (isWon) Player.RequestCompleteLevelGuide();
        Player.LevelFailedTimes = isWon ? 0 : Player.LevelFailedTimes + 1;
        if (request.LevelTyp == Normal)
        {
            DataSyncController.Instance.GetLogicData<RepeatWinRewardClientData>().NoteLevel(isPlayed: false);
            // Fills both request and report, so it has to run before the two are sent below.
            Judge(request, report, IsStartOfflineSend);
        }
        ReportExport.Report("Level_End", report);
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameLevelEndReq, request);
    }

    /// <summary>Normal levels change how well the player seems to play, and with that how hard the next ones are.</summary>
    static void Judge(GameLevelEndReq request, Dictionary<string, object> report, bool hasMoved)
    {
        // The request holds 0 for a win, so the outcome is read back from there.
        var (isWon, number) = (request.Result == 0, GameHelper.GetMapNumber(request.LevelId));
        // Looked up by MapInitLevelConst, not by the level in the request. CommonGameController
        // sets the two alike when it books a level that was cut short.
        var setbacks = GameLevelExport.Setbacks(Player.MapInitLevelConst);
        report["level_Dynamic_Diff_Infos"] = new Dictionary<string, string>
        {
            ["Level_Gold_Except"] = Text(setbacks.Gold * 10),
            ["Level_Fail_Except"] = Text(setbacks.Failures * 10),
            ["Level_Offine_Except"] = Text(setbacks.TimeAway * 10),
            ["Level_Sum_Except"] = Text(QmRequest.Difficulty(setbacks)),
        };

        var details = new Dictionary<string, object>();
        if (isWon)
        {
            // The 1 is appended as text, not added: 3 defeats give "31".
            details["Level_All_Times"] = $"{Skill.GetCurrentFaileTimes()}1";   // the defeats, then the win
            (request.Score, request.Rating) = Skill.AddLevelTagScoreWin(request.LevelId, Player.WinRemainSteps);
            // Only full blocks up to LastJudged get this entry: 300 adds "level_all_score_300",
            // while 350 and 600 add nothing.
            if (number % Block == 0 && number <= LastJudged) details["level_all_score_" + number] = Skill.GetPlayerLastScore();
            if (number >= FirstRated) details["cur_level_tag_Win"] = Player.CurPlayerTag;
            details["level_win_remain_steps"] = Player.WinRemainSteps;
        }
        else if (hasMoved) request.Score = Skill.AddLevelTagScoreFailed(request.LevelId, GameLevelExport.GetLevelTargetProgress());
        // After a defeat without a move neither branch has set the score, so its initial value is
        // reported.
        details["level_cur_hide_score"] = request.Score;

        // A defeat with moves left counts as given up. Its report has neither the bomb number nor
        // the steps; a win has both, the bomb number only from FirstRated on.
        var hasGivenUp = !isWon && Player.RemainSteps > 0;
        if (number >= FirstRated) details["level_cur_tag_All"] = Player.CurPlayerTag;
        if (number >= FirstRated && !hasGivenUp) details["level_bomb_number"] = Player.CurLevelBomb;
        if (!hasGivenUp) AddSteps(details);
        report["level_All_Infos"] = details;

        // The cost is booked first and then read back by level, so the request carries what the
        // service holds after this booking.
        Skill.AddLevelGoldCost(request.LevelId, Player.CurrentGoldCost);
        request.GoldCost = Skill.GetLevelGoldCost(request.LevelId);
    }

    /// <summary>How the level stood after each move.</summary>
    static void AddSteps(Dictionary<string, object> details)
    {
        // This list and the next have one entry for each recorded step, in the same order, so
        // equal places belong to the same move.
        details["level_target_progress"] = Player.LevelSteps.Select(static step => Text(step.Progress)).ToList();
        details["level_danger"] = Player.LevelSteps.Select(static step => Text(step.Danger)).ToList();
        details["level_danger_common_steps"] = Player.GetLevelDangerSection(1);
        details["level_danger_danger_steps"] = Player.GetLevelDangerSection(2);
        details["level_danger_agonal_steps"] = Player.GetLevelDangerSection(3);
    }

    /// <summary>
    /// The invariant culture keeps the texts alike on each device: 0.5 becomes "0.500", with a
    /// point also where the local custom is a comma.
    /// </summary>
    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
    static string Text(float number) => number.ToString("F3", CultureInfo.InvariantCulture);
}
