/// <summary>Loads pictures from the web, each of them once for all who show it.</summary>
public sealed class UrlTextureService : Singleton<UrlTextureService>
{
    readonly Dictionary<string, UrlTextureData> cacheMap = [];
    readonly Dictionary<string, UrlTextureLoader> loaderMap = [];

    /// <summary>Calls back with the picture, at once when it is there. One that can't be had is tried again with the next request for it.</summary>
    public void LoadUrlTexture(string url, Action<UrlTextureData> callback)
    {
        CheckCaches();
        if (string.IsNullOrEmpty(url)) return;
        if (cacheMap.TryGetValue(url, out var known))
        {
            callback(known);
            return;
        }
        if (!loaderMap.TryGetValue(url, out var loader)) loaderMap[url] = loader = new UrlTextureLoader(url);
        loader.AddCallback(callback);
        if (loader.Failed) _ = Load(loader);
    }

    /// <summary>Takes a request back while the picture is on its way.</summary>
    public void CancelLoadUrlTexture(string url, Action<UrlTextureData> callback) => loaderMap.GetValueOrDefault(url)?.RemoveCallback(callback);

    public void CheckCaches() => CountedTexture.CheckCaches(cacheMap);

    async Task Load(UrlTextureLoader loader)
    {
        if (await loader.Load() is not { } picture || !this.Alive()) return;
        loaderMap.Remove(loader.Url);
        cacheMap[loader.Url] = picture;
        picture.Retain();   // the first who gets it may let go of it before the others have it
        loader.Tell(picture);
        picture.Release();
        CheckCaches();
    }
}

/// <param name="file">The picture as it came, for the copy on disk.</param>
public sealed class UrlTextureData(string url, Engine.Drawing.Texture texture, byte[] file) : CountedTexture(texture)
{
    public string Url { get; } = url;
    internal byte[] File { get; } = file;
}
