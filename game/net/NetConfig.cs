using System.Net;
using Core;

/// <summary>Where the servers are: an internal and an external pair of addresses, of which the player has chosen one.</summary>
/// <remarks>The settings of the build hold until the login has read the list of servers.</remarks>
public sealed class NetConfig
{
    const string Choice = "Net_Record";
    const int Intra = 1, Outside = 2;

    public static NetConfig Instance => PerWorld<NetConfig>.Current;

    public string ReportUrl_Intra { get; set; } = GameConfig.Setting(nameof(ReportUrl_Intra));
    public string ReportUrl_Outside { get; set; } = GameConfig.Setting(nameof(ReportUrl_Outside));

    /// <summary>An IP address and a port, joined by a colon.</summary>
    public string WorldUrl_Intra { get; set; } = GameConfig.Setting(nameof(WorldUrl_Intra));
    public string WorldUrl_Outside { get; set; } = GameConfig.Setting(nameof(WorldUrl_Outside));

    public string ReportUrl => IsIntra ? ReportUrl_Intra : ReportUrl_Outside;
    public string WorldUrl => IsIntra ? WorldUrl_Intra : WorldUrl_Outside;

    /// <summary>The chosen server runs on this computer, so it is there without any network.</summary>
    public bool IsServerHere => IPEndPoint.TryParse(WorldUrl, out var server) && IPAddress.IsLoopback(server.Address);

    static bool IsIntra => Preferences.GetInt(Choice) == Intra;

    public static int GetNetRecord()
    {
        var record = Preferences.GetInt(Choice);
        VXDebug.Log($"NetConfig GetNetRecord:{record}(值0:没有记录，1:内网，2:外网)");
        return record;
    }

    /// <param name="value">1 for the internal servers, 2 for the external ones; anything else changes nothing.</param>
    public static void SetNetRecord(int value)
    {
        if (value is Intra or Outside) Preferences.SetInt(Choice, value);
    }
}
