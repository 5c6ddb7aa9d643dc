using Lua;
using Pb;
using Protocol;
using VX.Core.QmCore.Data.TableHelper;
using VX.Game.LoginReward;

// The gifts of five days, one more each day that the player comes.
public static partial class LuaRewardExport
{
    const int Days = 5;

    static LoginRewardClientData SignIn => DataSyncController.Instance.GetLogicData<LoginRewardClientData>();
    static LoginRewardInfo rewardData => SignIn.Data.loginRewardInfo;

    /// <summary>Asks the server which days are due. "OnSignInDays" follows when the record knows.</summary>
    public static void ReqLoginData() => SignIn.Request();

    /// <summary>Lists the days whose gifts were taken.</summary>
    public static void GetSignedDayReward(LuaTable newTable) => List(rewardData.signedDay, newTable);

    /// <summary>Lists the days whose gifts wait.</summary>
    public static void GetWaitedDayReward(LuaTable newTable) => List(rewardData.waitedDay, newTable);

    static void List(List<int> days, LuaTable table)
    {
        for (var i = 0; i < days.Count; i++) table[i + 1] = days[i];
    }

    public static bool CanReceiveLoginReward() => rewardData.waitedDay.Count > 0;

    /// <summary>All five have been taken.</summary>
    public static bool GetLoginRewardFinish() => rewardData.signedDay.Count == Days;

    /// <summary>The day whose gift is to be shown: the one that waits, or the next.</summary>
    public static int GetLoginRewardIconId() => rewardData switch
    {
        { waitedDay: [var first, ..] } => first,
        { signedDay: [.., var last] } taken when taken.signedDay.Count < Days => last + 1,
        _ => 1,
    };

    /// <summary>Seconds until the next one comes.</summary>
    public static int GetNextRewardTime()
    {
        var now = TimeService.Instance.GetCurrentTimestamp();
        return rewardData.timeOff - (long)now is >= 1 and var left ? (int)left : (int)(TimeService.Instance.GetToday24TimeStamp() - now);
    }

    /// <summary>Takes the gift of a day that waits, with or without a connection. "ReceiveLoginReward" follows if the server hears of it at once.</summary>
    /// <param name="groupId">What the day gives.</param>
    public static async void ReceiveLoginAward(int groupId, int day)
    {
        if (GroupOf(groupId) is not { } group || !SignIn.Sign(day)) return;
        PlayerController.Instance.AddRewardGroup(group, PlayerDataOpType.Login);
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = groupId, SignDay = day });
        if (!Connection.WhetherPlayerConnected) return;   // nothing is lost, so there is nothing to complain of
        try
        {
            var answer = await NetworkTalker.Instance.SendRpc((int)MSGID.CsGameDoSignReq, new GameDoSignReq { SignDay = day }, (int)MSGID.ScGameDoSignRsp);
            if (answer.ErrorCode != 0) return;
        }
        catch (TimeoutException lost)
        {
            VXDebug.LogError(lost.Message);
            return;
        }
        ReportExport.ReportAFGoogle("reward");
        LuaService.Instance.FireEvent("ReceiveLoginReward", groupId);
    }

    /// <summary>People have noticed the player.</summary>
    public static void EnterHallAddFansCount(int count) => PlayerController.Instance.AddItemWithResult(ItemTableHelper.FansCountItemID, count, PlayerDataOpType.Battle);
}
