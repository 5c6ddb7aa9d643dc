using Pb;
using Protocol;

namespace VX.Game.LoginReward;

/// <summary>The gifts for signing in, by day: those taken, those that wait, and when the next one comes.</summary>
public sealed class LoginRewardInfo
{
    public List<int> signedDay = [], waitedDay = [];
    public int timeOff;
    public List<int> untoldDay = [];   // taken, but perhaps the server doesn't know it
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
        if (days.signedDay.Contains(day) || !days.waitedDay.Remove(day)) return false;
        days.signedDay.Add(day);
        days.untoldDay.Add(day);
        Save();
        return true;
    }

    /// <summary>The server knows that the day's gift was taken.</summary>
    public void Confirm(int day)
    {
        if (Data.loginRewardInfo.untoldDay.Remove(day)) Save();
    }

    protected override void Take(GameGetSignDataRsp reply, LoginRewardData old)
    {
        Data.loginRewardInfo = new() { signedDay = [.. reply.SignedDay], waitedDay = [.. reply.WaitedDay], timeOff = reply.TimeOff };
        foreach (var day in old.loginRewardInfo.untoldDay)
            if (Sign(day)) NetworkTalker.Instance.SendReq((int)MSGID.CsGameDoSignReq, new GameDoSignReq { SignDay = day });   // or it could be taken twice
        VXDebug.Log("OnRspLoginData success");
        if (reply.WaitedDay.Contains(2) && reply.SignedDay.Contains(1)) ReportExport.ReportAFGoogle("day_2_retention");
    }

    public override void Upload(GamePlayerUploadReq player)
    {
        if (Data.loginRewardInfo is { timeOff: > 0 } days) player.SignIn = new() { SignedDay = { days.signedDay }, WaitedDay = { days.waitedDay }, TimeOff = days.timeOff };
    }
}
