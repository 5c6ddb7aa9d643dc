using System.Net;
using System.Text;
using System.Text.Json;
using Lua;

/// <summary>The servers that players can choose from, as the list's host tells them.</summary>
public sealed class ServerList
{
    const int Port = 9900;
    const string Live = "1", Review = "2";

    readonly List<Entry> entries = [];

    /// <param name="Addr">The world server and the report service, each as IP address and port.</param>
    sealed record Entry(string Name, string Version, string Addr, string Type, string GooglePlayUrl, string Time, string State)
    {
        public string World => Addr.Split('|')[0];
        public string Report => "http://" + Addr.Split('|')[1];
    }

    /// <summary>The page where the game can be had.</summary>
    public string StorePage => entries.LastOrDefault()?.GooglePlayUrl ?? "";

    /// <summary>Where a list is, for somebody's name or address of its host. Long addresses have colons of their own, and brackets before the port.</summary>
    public static string WithPort(string host)
    {
        if (IPEndPoint.TryParse(host, out var address)) return new IPEndPoint(address.Address, address.Port > 0 ? address.Port : Port).ToString();
        return host.Contains(':') ? host : $"{host}:{Port}";
    }

    /// <summary>Null for a text that is no list of servers.</summary>
    /// <param name="body">The list as JSON, which was made a JSON text once more.</param>
    public static ServerList? Read(string body)
    {
        var json = body.Replace("\\", "");
        json = json.Length > 1 ? json[1..] : "";
        try
        {
            var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes(json));
            using var document = JsonDocument.ParseValue(ref reader);   // leaves out the quotation mark at the end
            if (document.RootElement.ValueKind != JsonValueKind.Array) throw new JsonException();
            var list = new ServerList();
            foreach (var server in document.RootElement.EnumerateArray())
            {
                string Text(string key) => server.TryGetProperty(key, out var value) ? value.ToString() : "";
                var entry = new Entry(Text("Name"), Text("Version"), Text("Addr"), Text("Type"), Text("GooglePlayUrl"), Text("Time"), Text("State"));
                if (!entry.Addr.Contains('|'))
                {
                    VXDebug.LogError("服务器列表分割不对!!!!!!!!" + entry.Addr);
                    return null;
                }
                list.entries.Add(entry);
            }
            return list;
        }
        catch (Exception failure) when (failure is JsonException or InvalidOperationException)
        {
            VXDebug.LogError("解析json错误：" + json);
            return null;
        }
    }

    /// <summary>Where the player goes: to a server that tries out this version of the game if there is one, else to the last live one.</summary>
    /// <returns>The table for the scripts.</returns>
    public LuaTable Choose(string version)
    {
        var (review, live) = (entries.FindLast(server => server.Type == Review && server.Version == version), entries.FindLast(static server => server.Type == Live));
        var chosen = review ?? live;
        (NetConfig.Instance.WorldUrl_Outside, NetConfig.Instance.ReportUrl_Outside) = (chosen?.World ?? "", chosen?.Report ?? "");
        var table = ToTable();
        table.Set("server_time", live?.Time ?? "");
        table.Set("server_state", live?.State ?? "");
        table.Set("server_arraigned", review is not null);
        return table;
    }

    public LuaTable ToTable()
    {
        var table = new LuaTable();
        for (var i = 0; i < entries.Count; i++)
        {
            var server = new LuaTable();
            server.Set("server_name", entries[i].Name);
            server.Set("server_version", entries[i].Version);
            server.Set("ReportUrl_Intra", entries[i].Report);
            server.Set("WorldUrl_Intra", entries[i].World);
            table.Set(i + 1, server);
        }
        return table;
    }
}
