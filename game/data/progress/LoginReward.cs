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
    protected override void Take(GameGetSignDataRsp reply, LoginRewardData old)
    {
        Data.loginRewardInfo = new() { signedDay = [.. reply.SignedDay], waitedDay = [.. reply.WaitedDay], timeOff = reply.TimeOff };
        VXDebug.Log("OnRspLoginData success");
        if (reply.WaitedDay.Contains(2) && reply.SignedDay.Contains(1)) ReportExport.ReportAFGoogle("day_2_retention");
    }

    public override void Upload(GamePlayerUploadReq player)
    {
        if (Data.loginRewardInfo is { timeOff: > 0 } days) player.SignIn = new() { SignedDay = { days.signedDay }, WaitedDay = { days.waitedDay }, TimeOff = days.timeOff };
    }
}
