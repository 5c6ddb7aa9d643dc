using System.Text.Json;
using System.Text.Json.Serialization;
using Lua;

/// <summary>The one way to report what happens: a name and a value, which is a text or an object written as JSON.</summary>
/// <remarks>Whether it is an error makes no difference; scripts say it all the same.</remarks>
public static class ReportExport
{
    public static void Report(string key, string? value, bool isError = false) => ReportService.Report(key, value ?? "");

    public static void Report(string key, Dictionary<string, string>? values, bool isError = false) => Report(key, values is null ? null : ObjectText(values));

    /// <param name="values">Of the kinds that <see cref="ReportFormat"/> names.</param>
    public static void Report(string key, Dictionary<string, object> values, bool isError = false) => Report(key, JsonSerializer.Serialize(values, ReportFormat.Default.DictionaryStringObject));

    public static void Report(string key, LuaTable values, bool isError = false) => Report(key, ObjectText(values
        .Where(static pair => pair.Key.Type == LuaValueType.String)
        .Select(static pair => KeyValuePair.Create(pair.Key.ToString(), pair.Value.ToString()))));

    /// <summary>Counts an event where the player's publisher does.</summary>
    public static void ReportAFGoogle(string event_name)
    {
        if (ReportService.Publisher is not { } publisher) return;
        VXDebug.Log("GoogleAndAF Report event_name:" + event_name);
        publisher(event_name);
    }

    public static void ReportDeviceInformation() => ReportService.ReportErrInfo("DeviceInformation", ObjectText(new Dictionary<string, string>
    {
        ["deviceModel"] = Device.Model,
        ["deviceName"] = Device.Name,
        ["deviceType"] = "Desktop",
        ["deviceUniqueIdentifier"] = Device.PublicId,
        ["copyTextureSupport"] = "None",
        ["graphicsDeviceID"] = "0",
        ["graphicsDeviceName"] = Device.GraphicsName,
        ["graphicsMemorySize"] = Device.GraphicsMemory.ToString(),
        ["systemMemorySize"] = Device.Memory.ToString(),
        ["operatingSystem"] = Device.System,
    }));

    static string ObjectText(IEnumerable<KeyValuePair<string, string>> values) =>
        "{" + string.Join(", ", values.Select(static pair => $"{Quoted(pair.Key)}:{Quoted(pair.Value)}")) + "}";

    static string Quoted(string text) => '"' + string.Concat(text.Select(Escaped)) + '"';

    static string Escaped(char letter) => letter is '"' or '\\' ? "\\" + letter : letter < ' ' ? $"\\u{(int)letter:x4}" : letter.ToString();
}

/// <summary>How reports are written, worked out when the program is built: to find it out with the first one would hold up a frame.</summary>
[JsonSerializable(typeof(Dictionary<string, object>)), JsonSerializable(typeof(Dictionary<string, string>)), JsonSerializable(typeof(List<string>))]
[JsonSerializable(typeof(int)), JsonSerializable(typeof(long)), JsonSerializable(typeof(float)), JsonSerializable(typeof(bool)), JsonSerializable(typeof(string))]
sealed partial class ReportFormat : JsonSerializerContext;

public static partial class LuaGamePlayExport
{
    /// <summary>Reports that something has happened, of which there is no more to say.</summary>
    public static void ReportValue(string key) => ReportExport.Report(key, new Dictionary<string, string>());
}
