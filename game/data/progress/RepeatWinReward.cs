using Pb;
using Protocol;

namespace VX.Game.RepeatWinReward;

/// <summary>How many levels the player has won in a row, and whether that counts for anything now.</summary>
public sealed class RepeatWinRewardInfo
{
    public bool RepeatWinOpen;
    public int RepeatWinNum;
    public bool GameLevelStart;
}

public sealed class RepeatWinRewardData
{
    public RepeatWinRewardInfo repeatWinRewardInfo = new();
}

public sealed class RepeatWinRewardClientData(kDataLogicTag tag) : PulledRecord<RepeatWinRewardData, GamePullWinNumRsp>(
    tag, MSGID.CsGamePullWinNumReq, new GamePullWinNumReq { Uid = 1 }, "[RepeatWinRewardServerData][OnRspRepeatWinReward]", isAwaited: false)
{
    /// <summary>The next level begins with gifts.</summary>
    public bool HasReward => Data.repeatWinRewardInfo is { RepeatWinOpen: true, RepeatWinNum: > 0 };

    /// <summary>Notes that a level is played, or no longer. One that was never ended breaks the row.</summary>
    public void NoteLevel(bool isPlayed)
    {
        if (Data.repeatWinRewardInfo.GameLevelStart == isPlayed) return;
        Data.repeatWinRewardInfo.GameLevelStart = isPlayed;
        Save();
    }

    /// <summary>The gifts have been given.</summary>
    public void FetchRewardOffline() => NetworkTalker.Instance.SendOffline(
        (int)MSGID.CsGameFetchWinNumRewardReq, new GameFetchWinNumRewardReq { WinNum = Data.repeatWinRewardInfo.RepeatWinNum });

    protected override void Take(GamePullWinNumRsp reply, RepeatWinRewardData old)
    {
        Data.repeatWinRewardInfo = new() { RepeatWinOpen = reply.IsActivity, RepeatWinNum = reply.Num };
        VXDebug.Log("OnRspRepeatWinRewardData success");
    }

    public override void Upload(GamePlayerUploadReq player) =>
        player.Streak = new() { IsActivity = Data.repeatWinRewardInfo.RepeatWinOpen, Num = Data.repeatWinRewardInfo.RepeatWinNum };
}
