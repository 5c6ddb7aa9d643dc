namespace Core;

/// <summary>Where this kind of device keeps the game's data.</summary>
public sealed class Platform
{
    static readonly (Func<bool> Here, string Name, Func<string> DataRoot)[] Platforms =
    [
        (OperatingSystem.IsAndroid, "PlatformAndroid", static () => Folders.Streaming + "/assetbundles/"),
        (OperatingSystem.IsIOS, "PlatformiOS", static () => Folders.Persistent + "/data/"),
        (static () => true, "PlatformWin", static () => Path.Combine(AppContext.BaseDirectory, "data/")),   // every desktop
    ];

    readonly string name;

    Platform() => (_, name, DataRoot) = Array.Find(Platforms, static platform => platform.Here()) is var (here, own, root) ? (here, own, root()) : default;

    public static Platform Instance { get; } = new();

    public string DataRoot { get; set; }

    public void Init() => VXDebug.Log(name + ".Init...");

    /// <summary>On Android the data lies in one archive, and every path is its root.</summary>
    public string GetPath(string relativePath) => OperatingSystem.IsAndroid() ? DataRoot : DataRoot + PathUtil.NormalizePath(relativePath);

    public string GetDeviceGuid() => Device.UniqueId;

    public string StandardlizePath(string path) => PathUtil.NormalizePath(path);
}
