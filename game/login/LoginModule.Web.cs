using System.Text;
using System.Text.Json;
using Core;
using Lua;

// What the login asks web pages for.
public partial class LoginModule
{
    const float SecondsToList = 5;

    string randomNumberUrl = "", _downLoadAddress = "";

    /// <summary>Tells the list's host, with its port, once the game's own server runs; empty when it does not. Not asked while a setting names another server.</summary>
    public static Task<string> OwnServer { get => PerWorld<Own>.Current.Server; set => PerWorld<Own>.Current.Server = value; }

    sealed class Own
    {
        public Task<string> Server = Task.FromResult("");
    }

    const string InternalHost = "ServerList_Intra";

    /// <summary>The name of the internal server that the player has chosen.</summary>
    public static string PrivateServerName
    {
        get => Preferences.GetString("private_server_name");
        set => Preferences.SetString("private_server_name", value);
    }

    /// <summary>Asks for the servers and chooses one. The scripts hear "GetServerListResult", without a list if there is none to be had.</summary>
    public async void ConnectToInitServer()
    {
        var host = KnownServers.Address is { Length: > 0 } given ? given : await OwnServer;
        var list = await FetchList(host, "GetServerList", "服务器列表信息：");
        if (list is not null) _downLoadAddress = list.StorePage;
        TellServers("GetServerListResult", list?.Choose(GetVersion()));
        if (list is not null) VXDebug.Log($"LoginModule ReportUrl_Outside:{NetConfig.Instance.ReportUrl_Outside} WorldUrl_Outside：{NetConfig.Instance.WorldUrl_Outside}");
    }

    /// <summary>The same for servers that only developers reach; the scripts choose.</summary>
    public async void ConnectToInitPrivateServer()
    {
        var list = await FetchList(GameConfig.Setting(InternalHost), "GetInsideServerList", "内网私服信息：");
        if (list is not null) _downLoadAddress = list.StorePage;
        TellServers("PullPrivateServerListResult", list?.ToTable());
    }

    static void TellServers(string name, LuaTable? servers)
    {
        if (servers is null) LuaService.Instance.FireEvent(name);
        else LuaService.Instance.FireEvent(name, servers);
    }

    static async Task<ServerList?> FetchList(string host, string page, string caption)
    {
        if (host == "") return null;
        var answer = await Http.Get($"http://{ServerList.WithPort(host)}/{page}", SecondsToList);
        if (!answer.IsOk)
        {
            VXDebug.LogError(answer.Error == "" ? $"{page}: {answer.Status}" : answer.Error);
            return null;
        }
        VXDebug.Log(caption + answer.Text);
        return ServerList.Read(answer.Text);
    }

    /// <summary>The server's random numbers, by which rewards are drawn.</summary>
    async void GetRandomNum()
    {
        var answer = await Http.Get($"http://{randomNumberUrl}/GetRandomData/{UUID}");
        if (!answer.IsOk)
        {
            VXDebug.LogError($"GetRandomData: {answer.Status} {answer.Error}");
            return;
        }
        try
        {
            using var numbers = JsonDocument.Parse(answer.Text.Replace("\\", ""));
            PlayerController.Instance.PlayerDataService.SetRandomNum(
                numbers.RootElement.GetProperty("List").EnumerateArray().Select(static number => number.GetInt64()), numbers.RootElement.GetProperty("Index").GetInt32());
        }
        catch (Exception failure) when (failure is JsonException or InvalidOperationException or KeyNotFoundException or FormatException)
        {
            VXDebug.LogError("解析json错误：" + answer.Text);
        }
    }

    /// <summary>What time it is for a public web page, as its answer's head says; empty if it doesn't, null without an answer.</summary>
    public static async Task<string?> HttpsGetNetPost()
    {
        const int milliseconds = 3600;
        using var client = new HttpClient(new SocketsHttpHandler { RequestHeaderEncodingSelector = static (_, _) => Encoding.UTF8 }) { Timeout = TimeSpan.FromMilliseconds(milliseconds) };
        client.DefaultRequestHeaders.TryAddWithoutValidation("User-Agent", "受打击啊大大卷");
        try
        {
            using var answer = await client.GetAsync(GameConfig.Setting("TimePage"));
            return answer.Headers.TryGetValues("Date", out var dates) ? dates.First() : "";
        }
        catch (Exception failure)
        {
            VXDebug.LogError(failure.Message);
            return null;
        }
    }

    /// <summary>Looks for newer content, if the build has a service for it. The scripts hear "StartCheckUpdate", "StartUpdate" with the percentage, and "EndCheckUpdate".</summary>
    public static void StartCheckUpdate()
    {
        LuaService.Instance.FireEvent("StartCheckUpdate");
        CheckUpdateAndDownload.instance.StartUpdate(
            static progress => LuaService.Instance.FireEvent("StartUpdate", (progress * 100).ToString("0.00")),
            static isCurrent => LuaService.Instance.FireEvent("EndCheckUpdate", isCurrent));
    }

    /// <summary>Where a file of the content can be fetched: players get what is released, developers the latest.</summary>
    public static string InternalIdTransformFunc(string path) => (LoginModuleExport.IsOutSideNetwork() ? CCD.formalPath : CCD.LoadPath) + path;

    void PullDownLoadAddress(GameEventArgs? args)
    {
        if (_downLoadAddress == "") VXDebug.LogError("Error_DownLoadAddress_Null");
        else Links.Open(_downLoadAddress);
    }
}
