using Core;

/// <summary>Where downloaded content comes from; the service and its bucket are settings of the build.</summary>
public static class CCD
{
    public static string LoadPath => Path("latest");
    public static string formalPath => Path("formal");
    public static string BuildPath => $"CCDBuildData/{GameConfig.Setting("ContentBucket")}/latest";

    /// <summary>The path of the wanted file follows.</summary>
    static string Path(string badge) => $"{GameConfig.Setting("ContentService")}/client_api/v1/environments/production/buckets/{GameConfig.Setting("ContentBucket")}"
        + $"/release_by_badge/{badge}/entry_by_path/content/?path=";
}
