using Pb;
using Protocol;
using VX.Game.RepeatWinReward;

/// <summary>Counts the levels that the player wins in a row: each brings more boosters into the next one.</summary>
public sealed class RewardService : TSingleton<RewardService>
{
    const int Unknown = -1;

    static RepeatWinRewardClientData Record => DataSyncController.Instance.GetLogicData<RepeatWinRewardClientData>();
    static RepeatWinRewardInfo Streak => Record.Data.repeatWinRewardInfo;

    public RewardService()
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnAllClientDataLoaded, OnLoaded);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.GAME_MAP_INIT, _ => NoteOpen());   // before the level gives what the row is worth
        GameEventManager.Instance.RegisterEvent(GameEventDefine.GAME_RESULT, OnGameResult);
        NetworkTalker.Instance.ListenEvent<GamePullWinNumRsp>((int)MSGID.ScGamePullWinNumRsp, (reply, result) => LastWinNum = result == 0 ? reply.Num : LastWinNum, kErrorCodeRoute.Route);
    }

    /// <summary>The number before it last changed, for whoever shows the change.</summary>
    public int LastWinNum { get; set; } = Unknown;

    public int RepeatWinNum
    {
        get => Streak.RepeatWinNum;
        set
        {
            LastWinNum = LastWinNum == Unknown ? value : Streak.RepeatWinNum;
            Streak.RepeatWinNum = value;
            Record.Save();
        }
    }

    /// <summary>Winning in a row counts in the next level, or the one that is played.</summary>
    public bool RepeatWinOpen => SystemUnlocks.IsOpen(SystemUnlocks.WinStreak);

    /// <summary>The record knows it while a level is played. Otherwise it may have it from an old level, or from the server, which can't know.</summary>
    void NoteOpen()
    {
        if (Streak.RepeatWinOpen == RepeatWinOpen) return;
        Streak.RepeatWinOpen = RepeatWinOpen;
        Record.Save();
    }

    /// <summary>A level that was begun and never ended breaks the row, unless the program ended while its win was celebrated: that counts already.</summary>
    void OnLoaded(GameEventArgs? args)
    {
        LastWinNum = Streak.RepeatWinNum;
        if (!Streak.GameLevelStart) return;
        Record.NoteLevel(isPlayed: false);
        if (PlayerController.Instance.CelebratedLevel == 0) (RepeatWinNum, LastWinNum) = (0, 0);
    }

    void OnGameResult(GameEventArgs? args)
    {
        if (args is not GameEventDefine.GameResultArg { result: true } || !LuaGamePlayExport.IsCurLevelRepeatWin()) return;
        if (RepeatWinOpen) RepeatWinNum++;
    }
}
