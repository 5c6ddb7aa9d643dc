using Engine.Drawing;

/// <summary>Loads the player's own pictures, each of them once for all who show it.</summary>
public sealed class LocalTextureService : Singleton<LocalTextureService>
{
    readonly Dictionary<string, LocalTextureData> cacheMap = [];

    /// <summary>The picture of a file below the folder for persistent data; none when it can't be read.</summary>
    public LocalTextureData? LoadLocalTexture(string path)
    {
        CheckCaches();
        if (string.IsNullOrEmpty(path)) return null;
        if (cacheMap.TryGetValue(path, out var known)) return known;
        return LoadLocalTextureSync(path) is { } texture ? cacheMap[path] = new LocalTextureData(texture) : null;
    }

    /// <summary>The same as a texture of the caller's own.</summary>
    public Texture? LoadLocalTextureSync(string path)
    {
        if (string.IsNullOrEmpty(path)) VXDebug.LogError("[LocalTextureSyncLoader] null or empty path");
        return DataFolder.Read(path) is { } file ? Pixels.Decode(file)?.ToTexture(path) : null;
    }

    public void CheckCaches() => CountedTexture.CheckCaches(cacheMap);
}

public sealed class LocalTextureData(Texture texture) : CountedTexture(texture);
