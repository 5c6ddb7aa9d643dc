using Engine.Drawing;

/// <summary>Fetches one picture for all who wait for it.</summary>
sealed class UrlTextureLoader(string url)
{
    Action<UrlTextureData>? waiting;

    public string Url => url;

    /// <summary>It isn't under way: it has not begun, or found no picture.</summary>
    public bool Failed { get; private set; } = true;

    public void AddCallback(Action<UrlTextureData> callback) => waiting += callback;

    public void RemoveCallback(Action<UrlTextureData> callback) => waiting -= callback;

    public void Tell(UrlTextureData picture) => waiting.Tell(null, picture);

    /// <summary>The picture from the web, else the copy of it on disk, else none.</summary>
    public async Task<UrlTextureData?> Load()
    {
        Failed = false;
        var answer = await Http.Get(url);
        var file = answer.IsOk && answer.ContentType.StartsWith("image/", StringComparison.Ordinal) ? answer.Bytes : null;
        var picture = await Decode(file);
        if (picture is null) Complain(answer);
        if (picture is null && (file = UrlTextureCacheService.Instance.Read(url)) is not null) picture = await Decode(file);
        Failed = picture is null;
        return picture is null ? null : new UrlTextureData(url, picture.ToTexture(url), file!);
    }

    void Complain(HttpResult answer)
    {
        if (!App.IsDevelopment) return;
        var reason = answer.Error != "" ? answer.Error : $"status {answer.Status}, {answer.Bytes.Length} bytes of type \"{answer.ContentType}\"";
        VXDebug.LogError($"[UrlTextureLoader] LoadAsync: url = {url}, www.error = {reason}");
    }

    /// <summary>Large pictures take longer than a frame.</summary>
    static Task<Pixels?> Decode(byte[]? file) => Task.Run(() => file is null ? null : Pixels.Decode(file));
}
