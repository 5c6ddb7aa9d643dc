using System.Collections;
using Core;

// What others hear of a login.
public partial class LoginModule
{
    const float FirstReportDelay = 12;   // new players have other things to load first

    delegate void RoleReport(string serverId, string serverName, string level, string roleId, string roleName);

    static IEnumerator ReportLogin(bool isFirst)
    {
        ReportExport.Report("Start_Login", Preferences.GetString("playerName"));
        TellPublisher(VovedizadaSDK.Instance.EnterGame);
        var waits = isFirst && Connection.IsOnlineMode;
        if (waits) yield return Wait.Seconds(FirstReportDelay);
        ReportExport.ReportAFGoogle("login");
        VovedizadaSDK.Instance.OnLocal(ReportAs("Local"));
        VovedizadaSDK.Instance.OnTimeZone(ReportAs("TimeZone"));

        Action<string> ReportAs(string key) => answer =>
        {
            if (waits || answer != "") ReportExport.Report(key, answer);
        };
    }

    /// <summary>The player has come so far that the publisher counts him.</summary>
    /// <param name="task">With which task.</param>
    public static void ReportRole(int task) => TellPublisher(VovedizadaSDK.Instance.CreateRole, task);

    static void TellPublisher(RoleReport report, int? task = null) => report(
        GameConfig.Setting("PublisherGameId"), GameConfig.Setting("PublisherServerName"),
        (task ?? Math.Max(PlayerController.Instance.CurrentLevel, 0)).ToString(), GameClient.Instance.UserId, Preferences.GetString("playerName"));
}
