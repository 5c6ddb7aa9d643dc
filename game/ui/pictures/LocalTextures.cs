using Engine.Drawing;
using Engine.Ui;

/// <summary>Shows one of the player's own pictures on the raw image of its object.</summary>
public sealed class LocalTexture : Component
{
    string path = "";
    LocalTextureData? localTextureData;

    /// <summary>A file that can't be read leaves the picture as it is.</summary>
    public void SetLocalTexture(string path)
    {
        if (path == this.path || LocalTextureService.Instance.LoadLocalTexture(path) is not { Texture: not null } picture) return;
        picture.Retain();
        Dispose();
        (this.path, localTextureData) = (path, picture);
        if (Get<RawImage>() is { } image) image.Texture = picture.Texture;
        else VXDebug.LogError("LocalTexture组件缺少RawImage组件 " + Object.Name);
    }

    /// <summary>Lets go of the picture.</summary>
    public void Dispose()
    {
        localTextureData?.Release();
        (localTextureData, path) = (null, "");
    }

    protected override void OnDestroy() => Dispose();
}

/// <summary>Shows a picture while its object is seen, and needs no memory for it otherwise.</summary>
public sealed class DynamicTexture : Component
{
    LocalTexture localTexture = null!;
    bool resetPathOnDisable;

    /// <summary>Seen from the folder for persistent data.</summary>
    [Authored] public string path = "";

    /// <summary>Shows another picture until the object is hidden.</summary>
    public void SetPath(string path)
    {
        if (string.IsNullOrEmpty(path)) return;
        (this.path, resetPathOnDisable) = (path, true);
        if (IsRunning) localTexture.SetLocalTexture(path);
    }

    protected override void OnCreate() => (localTexture, resetPathOnDisable) = (Object.GetOrAdd<LocalTexture>(), path == "");

    protected override void OnEnable() => localTexture.SetLocalTexture(path);

    protected override void OnDisable()
    {
        localTexture.Dispose();
        if (resetPathOnDisable) path = "";
    }
}

/// <summary>Shows a picture from the web, "url:https://...", or one of the player's own, "dynamic:photos/rose.png".</summary>
public sealed class MixedTexture : Component
{
    const string UrlPrefix = "url:", DynamicPrefix = "dynamic:";

    // Both lie on children.
    [Authored(Required = true)] public UrlImage? textureURL;
    [Authored(Required = true)] public DynamicTexture? textureDynamic;

    public void SetPath(string path)
    {
        var isUrl = path.StartsWith(UrlPrefix, StringComparison.Ordinal);
        var isOwn = path.StartsWith(DynamicPrefix, StringComparison.Ordinal);
        Show(isUrl, isOwn);
        if (isUrl) textureURL!.Url = path[UrlPrefix.Length..];
        else if (isOwn) textureDynamic!.SetPath(path[DynamicPrefix.Length..]);
        else VXDebug.LogError($"[MixedTexture]{Object.Name} not supported {path}");
    }

    protected override void OnCreate() => Show(false, false);

    void Show(bool url, bool own) => (textureURL!.Object.ActiveSelf, textureDynamic!.Object.ActiveSelf) = (url, own);
}

/// <summary>Shows JPEG pictures of the folder "localimage", one at a time.</summary>
public sealed class LocalJpgLoader : Component
{
    const string s_LocalFilePath = "localimage/";

    Texture? texture;
    int request;

    /// <summary>The name of the first picture.</summary>
    [Authored] public string m_InitJpg = "";

    /// <summary>Reads the picture while the game goes on; until the first is there, nothing shows.</summary>
    public async Task LoadJpg(string name)
    {
        var (mine, image) = (++request, Get<RawImage>());
        if (image is { Texture: null }) image.Enabled = false;
        var picture = await Task.Run(() => Read(name));
        if (mine == request && this.Alive()) Show(name, picture);
    }

    public void LoadJpgSync(string name)
    {
        Clear();
        Show(name, Read(name));
    }

    /// <summary>Stops what is being read.</summary>
    public void Clear() => request++;

    protected override void OnCreate()
    {
        if (m_InitJpg != "") LoadJpgSync(m_InitJpg);
    }

    protected override void OnDisable() => Clear();

    protected override void OnDestroy() => texture?.Destroy();

    static Pixels? Read(string name) => DataFolder.Read($"{s_LocalFilePath}{name}.jpg") is { } file ? Pixels.Decode(file) : null;

    void Show(string name, Pixels? picture)
    {
        if (Get<RawImage>() is { } image) image.Enabled = true;
        if (picture is null)
        {
            VXDebug.LogError($"加载路径[{s_LocalFilePath}{name}.jpg]出错");
            return;
        }
        texture?.Destroy();
        texture = picture.ToTexture(name);
        Get<RawImage>()?.Texture = texture;
    }
}
