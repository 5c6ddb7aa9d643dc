/// <summary>What the computer remembers of the last login, whoever played. Others read the file too, so the order of the members stays.</summary>
public sealed class OfflineLoginData
{
    public NetworkPlatform platform;
    public string url = "";
    public string openid = "";
    public string userPlatformName = "";
    public short countLoginFail;
    public long endtimeLoginFrequencyLimit;   // ticks, UTC; 0 = the player may try
    public string userPlatformIcon = "";
    public string uid = "";
    public uint serverTimestampLastSync;
    public uint localTimestampLastSync;
    public uint localTimestampLastActive;
    public bool firstLogin = true;
    public bool payTokenExpire;
    public string userGameName = "";
    public string accountId = "0";
    public bool isiOSAudit;
    public int maxLevelIndex;
}
