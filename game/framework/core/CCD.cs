using Core;

/// <summary>Where downloaded content comes from; the service and its bucket are settings of the build.</summary>
public static class CCD
{
    public static string LoadPath => Path("latest");
    public static string formalPath => Path("formal");
    public static string BuildPath => $"CCDBuildData/{Setting("ContentBucket")}/latest";

    /// <summary>The path of the wanted file follows.</summary>
    static string Path(string badge) => $"{Setting("ContentService")}/client_api/v1/environments/production/buckets/{Setting("ContentBucket")}"
        + $"/release_by_badge/{badge}/entry_by_path/content/?path=";

    static string Setting(string name) => GameConfig.Instance.GetConfigString(name, out var value) ? value! : "";
}
