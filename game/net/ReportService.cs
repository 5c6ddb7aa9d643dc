/// <summary>Tells the makers what happens in the game. Nobody waits for an answer, and what doesn't arrive is lost.</summary>
public static class ReportService
{
    static ReportService() => World.Renewed += static () => Publisher = null;

    /// <summary>Counts events by their name. Set by the login, for players who came through a publisher.</summary>
    public static Action<string>? Publisher { get; set; }

    /// <summary>The player as far as known, else the computer.</summary>
    static string Sender => Connection.PlayerId == 0 ? Device.PublicId : Connection.PlayerId.ToString();

    public static void Report(string key, string value) => Send("uploadData", key, value);

    public static void ReportErrInfo(string key, string value) => Send("uploadErrInfo", key, value);

    static void Send(string what, string key, string value) => Http.Get(
        $"{NetConfig.Instance.ReportUrl}/{what}?uuid={Sender}&key={Uri.EscapeDataString(key)}&value={Uri.EscapeDataString(value)}");
}
