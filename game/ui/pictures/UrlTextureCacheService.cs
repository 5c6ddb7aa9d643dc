using System.Security.Cryptography;
using System.Text;
using Engine.Drawing;

/// <summary>Keeps copies of pictures from the web on this computer, for when the web can't be reached.</summary>
public sealed class UrlTextureCacheService : Singleton<UrlTextureCacheService>
{
    const string extension = ".tex";

    readonly HashSet<string> diskCacheMap = [];

    static string diskCacheRootPath => Folders.Persistent + "/textures";

    /// <summary>Looks up which copies there are.</summary>
    public void Init()
    {
        try
        {
            Directory.CreateDirectory(diskCacheRootPath);
            foreach (var file in Directory.EnumerateFiles(diskCacheRootPath, "*" + extension)) diskCacheMap.Add(Path.GetFileNameWithoutExtension(file));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            VXDebug.LogWarning("Pictures from the web can't be kept: " + failure.Message);
        }
    }

    public bool IsDiskCached(string url) => !string.IsNullOrEmpty(url) && diskCacheMap.Contains(NameOf(url));

    /// <summary>Keeps a copy, as soon as the picture is there.</summary>
    public void SaveDiskCache(string url) => UrlTextureService.Instance.LoadUrlTexture(url, Save);

    /// <summary>The copy; none when there is none or it can't be read.</summary>
    public Texture? GetCachedTexture(string url) => Read(url) is { } file ? Pixels.Decode(file)?.ToTexture(url) : null;

    internal byte[]? Read(string url) => IsDiskCached(url) ? DataFolder.Read(PathOf(url)) : null;

    /// <summary>Nobody waits for it, and a copy that can't be written is none.</summary>
    async void Save(UrlTextureData picture)
    {
        var path = PathOf(picture.Url);
        var isSaved = await Task.Run(() =>
        {
            try
            {
                if (Pixels.Decode(picture.File) is not { } pixels) return false;
                SafeFile.Write(path, pixels.ToPng());
                return true;
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
            {
                return false;
            }
        });
        if (isSaved) diskCacheMap.Add(NameOf(picture.Url));
    }

    static string PathOf(string url) => $"{diskCacheRootPath}/{NameOf(url)}{extension}";

    static string NameOf(string url) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(url)));
}
