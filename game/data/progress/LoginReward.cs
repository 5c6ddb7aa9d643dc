/*
 * Keeps the sign-in gifts as two lists of days, and Sign moves a day from waiting to taken. A
 * login's answer goes through Take into fresh data, which the base class then saves. Upload sends
 * the same lists back for a server that has lost them.
 */
using Pb;
using Protocol;

namespace VX.Game.LoginReward;

/// <summary>The gifts for signing in, by day: those taken, those that wait, and when the next one comes.</summary>
public sealed class LoginRewardInfo
{
    public List<int> signedDay = [], waitedDay = [];
    public int timeOff;
}

public sealed class LoginRewardData
{
    public LoginRewardInfo loginRewardInfo = new();
}

public sealed class LoginRewardClientData(kDataLogicTag tag) : PulledRecord<LoginRewardData, GameGetSignDataRsp>(
    tag, MSGID.ScGameGetSignDataReq, new GameGetSignDataReq { Uid = 1 }, "[LoginRewardServerData][OnRspLoginData]")
{
    /// <summary>Takes a day's gift.</summary>
    /// <returns>False when it doesn't wait for the player.</returns>
    public bool Sign(int day)
    {
        var days = Data.loginRewardInfo;
        // Remove both tests and takes out the day, so a day that isn't waiting changes nothing and
        // isn't saved.
        if (days.signedDay.Contains(day) || !days.waitedDay.Remove(day)) return false;
        days.signedDay.Add(day);
        Save();
        return true;
    }

    protected override void Take(GameGetSignDataRsp reply, LoginRewardData old)
    {
        // Claims still in the queue may be missing from the reply, and without them a taken gift
        // would wait again. With day 2 queued, signed [1] and waiting [2, 3] become [1, 2] and
        // [3].
        var untold = DataSyncController.Instance.ValidationQueue.Waiting
            .Select(static request => request.data)
            .OfType<GameFetchRewardReq>()
            .Select(static taken => taken.SignDay)
            .Where(static day => day != 0)
            .ToList();
        Data.loginRewardInfo = new() { signedDay = [.. reply.SignedDay.Union(untold)], waitedDay = [.. reply.WaitedDay.Except(untold)], timeOff = reply.TimeOff };
        VXDebug.Log("OnRspLoginData success");
        LuaService.Instance.FireEvent("OnSignInDays");
        if (reply.WaitedDay.Contains(2) && reply.SignedDay.Contains(1)) ReportExport.ReportAFGoogle("day_2_retention");
    }

    public override void Upload(GamePlayerUploadReq player)
    {
        // A record whose timeOff is still 0, such as a fresh one, adds nothing to the upload.
        if (Data.loginRewardInfo is { timeOff: > 0 } days) player.SignIn = new() { SignedDay = { days.signedDay }, WaitedDay = { days.waitedDay }, TimeOff = days.timeOff };
    }
}
