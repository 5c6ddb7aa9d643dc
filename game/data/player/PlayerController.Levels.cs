using Core;
using coremsg;
using NetProto;
using QmCore.Data;
using QmNativeCore;
using static GameEventDefine;
using Value = PlayerDataService.DataType;

// How far the player is.
public partial class PlayerController
{
    const int AllPassed = -1, GoldLevel = 2;

    /// <summary>How well developers say that the player plays, whatever the results are.</summary>
    public enum PlayerGmTag { None, Sprog, Common, Supper }

    static bool IsMainMode => LevelSurroundings.Current.LevelType == QmEnumLevelType.LevelType_Main;

    /// <summary>The level that comes next on the road; -1 when all are passed.</summary>
    public virtual int CurrentLevel
    {
        get => Get(Value.CurrentLevelID) switch { 0 => GameHelper.GetStartLevelID(), AllPassed => LevelSinceAdded, var level => level };
        set
        {
            var map = MapTableUtility.Instance.Get(value);
            if (map is null && value != AllPassed) VXDebug.LogError("没有对应的地图id：" + value);
            if (value != AllPassed && map is not { LevelModel: <= GoldLevel }) return;   // hidden levels lie beside the road
            if (value == AllPassed) LastPassLevel = GameHelper.GetIDByIndex(GameHelper.GetLastLevelIndex());
            Set(Value.CurrentLevelID, value);
            StartGameLevel = CurrentLevel;
            (LevelRetryTimes, LevelFailedTimes) = (0, 0);
        }
    }

    /// <summary>The level after the last one that was passed, if the game has got more since; else -1.</summary>
    int LevelSinceAdded => GameHelper.GetNextLevelID(LastPassLevel) is var next && next != LastPassLevel ? next : AllPassed;

    public virtual void GMSetLevelID(int id)
    {
        if (GameConfig.Instance.IsDevelopment) CurrentLevel = id;
    }

    /// <summary>The level that is played now or next: the current one, one that was passed over, or a hidden one.</summary>
    public virtual int StartGameLevel
    {
        get => field == 0 ? field = CurrentLevel : field;
        set;
    }

    /// <param name="mode">Taken for the callers' convenience.</param>
    public virtual int GetLevelID(int mode) => StartGameLevel;

    public virtual int LastPassLevel { get => Get(Value.LastPassLevel); set => Set(Value.LastPassLevel, value); }

    /// <summary>How often the current level was lost or left; it makes levels easier.</summary>
    public virtual int LevelRetryTimes { get => Get(Value.RetryTimes); set => Set(Value.RetryTimes, value); }

    public virtual int LevelFailedTimes { get => Get(Value.FailedTimes); set => Set(Value.FailedTimes, value); }

    /// <summary>How often the level was lost that comes next on the road; -1 when nobody is logged on.</summary>
    public virtual int LastLevelFailedTimes
    {
        get => PlayerDataService.Data?.skipLevelData.lastLevelFailedTimes ?? -1;
        set
        {
            PlayerDataService.GetSkipLevelData().lastLevelFailedTimes = value;
            PlayerDataService.Save();
        }
    }

    /// <summary>The one level in which more moves are free; 0 = all.</summary>
    public virtual int FreeStepsLevel => Get(Value.FreeStepsLevel);

    /// <summary>How likely the next level begins with a bomb, as a gift.</summary>
    public virtual int NextNormalLevelRewardBombProbability
    {
        get => Get(Value.NextNormalLevelRewardBombProbability);
        set => Set(Value.NextNormalLevelRewardBombProbability, value);
    }

    public virtual LevelDifficulty LevelDifficulty { get; set; }
    public virtual PlayerGmTag PlayerGmSetTag { get; set; }

    /// <summary>Whether levels follow how well the player plays.</summary>
    public virtual bool OpenPlayerTag { get; set; } = true;

    public virtual bool OpenLevelSettleDrop { get; set; }

    /// <summary>The tag with which the level that is played was started.</summary>
    public virtual int CurPlayerTag { get; set; }

    /// <summary>Seconds that the player was away.</summary>
    public virtual uint OfflineDuration { get; set; }

    public virtual int RemainSteps { get; set; }
    public virtual int WinRemainSteps { get => Get(Value.MovesLeft); set => Set(Value.MovesLeft, value); }

    /// <summary>The number of the level's attempt, by which the server knows it.</summary>
    public virtual string BattleId
    {
        get => PlayerDataService.Data?.battleId ?? "";
        set => PlayerDataService.Data?.battleId = value;
    }

    /// <summary>The level whose first move was made and whose end is still to be booked; 0 when there is none. Whatever ends the program then, the next start books it.</summary>
    public virtual int BegunLevel { get => Get(Value.BegunLevel); set => Set(Value.BegunLevel, value); }

    /// <summary>How many hearts that level has taken.</summary>
    public virtual int BegunHearts { get => Get(Value.BegunHearts); set => Set(Value.BegunHearts, value); }

    /// <summary>How many levels the player had won in a row before it, if it can end the row.</summary>
    public virtual int BegunWins { get => Get(Value.BegunWins); set => Set(Value.BegunWins, value); }

    public virtual void OnStepChanged(GameEventArgs? args)
    {
        if (args is StepChangedArg steps) RemainSteps = steps.Step;
    }

    public virtual void OnNotifyGameResult(GameEventArgs? args)
    {
        if (args is not GameResultArg { result: var isWon }) return;
        if (!isWon)
        {
            if (IsMainMode) CountFailure();
            return;
        }
        CelebratedCoins = NativeCoreImport.Context.GetResultData()?.coin ?? 0;
        (WinRemainSteps, CelebratedLevel) = (RemainSteps, IsMainMode ? StartGameLevel : 0);
    }

    /// <summary>The level that is won while its celebration goes on; 0 when none is. Whatever ends the program then, the win counts.</summary>
    public virtual int CelebratedLevel { get => Get(Value.CelebratedLevel); set => Set(Value.CelebratedLevel, value); }

    /// <summary>What that level pays. The core knows it before the first coin flies.</summary>
    public virtual int CelebratedCoins { get => Get(Value.CelebratedCoins); set => Set(Value.CelebratedCoins, value); }

    /// <summary>The player leaves the level or starts it again.</summary>
    public virtual void OnNotifyQuit(GameEventArgs? args)
    {
        if (!IsMainMode) return;
        LevelRetryTimes++;
        CountFailure();
    }

    void CountFailure()
    {
        if (CurrentLevel == StartGameLevel) LastLevelFailedTimes++;
    }

    public virtual void OnEventProto(Context context, CoreMsg msg)
    {
        if (msg.body?.evt_init is not null) CurLevelHasSendRepeatWin = false;
        if (msg.body?.evt_result is { is_success: false } && IsMainMode) LevelRetryTimes++;
    }

    public virtual void OnGameModeChange(GameEventArgs? args) => LevelFailedTimes = 0;
}
