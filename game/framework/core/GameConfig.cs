using System.Xml.Linq;
using Engine.Content;

namespace Core;

/// <summary>Settings of the build by name. A file beside the program can change them on one machine.</summary>
public sealed class GameConfig
{
    const string BuiltIn = "LiveUpdate/gameconfig";
    const string Override = "config/__temp.xml";

    readonly Dictionary<string, string> xmlElements = [];

    public GameConfig()
    {
        try
        {
            Read(Assets.Load<DataFile>(BuiltIn)?.Text);
            var local = Platform.Instance.GetPath(Override);
            if (File.Exists(local)) Read(File.ReadAllText(local));
        }
        catch (Exception failure)
        {
            VXDebug.LogError(failure);
        }
    }

    public static GameConfig Instance => PerWorld<GameConfig>.Current;

    /// <summary>Whoever plays may change their progress as they like, and play as anyone.</summary>
    public bool IsDevelopment => GetConfigString("Development", out var value) && value == "true";

    /// <summary>Empty for one that isn't set.</summary>
    public static string Setting(string name) => Instance.GetConfigString(name, out var value) ? value! : "";

    public bool GetConfigString(string configName, out string? configValue) => xmlElements.TryGetValue(configName, out configValue);

    /// <summary>Each element below the root is a setting; one without a value leaves an earlier one as it is.</summary>
    void Read(string? xml)
    {
        if (string.IsNullOrEmpty(xml)) return;
        foreach (var setting in XDocument.Parse(xml).Root!.Elements())
            if (setting.Attribute("value")?.Value is { Length: > 0 } value) xmlElements[setting.Name.LocalName] = value;
    }
}
