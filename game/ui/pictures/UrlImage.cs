using Engine.Ui;

/// <summary>Shows a picture from the web on the raw image of its object.</summary>
public sealed class UrlImage : Component
{
    string url = "";
    UrlTextureData? textureData;
    bool loading;

    /// <summary>Lets go of the picture while the object is hidden, and loads it again afterwards.</summary>
    [Authored] public bool disposeOnDisable;

    /// <summary>The picture is there.</summary>
    public event Action? OnLoaded;

    /// <summary>Loads the picture anew, also when the address is set that it has.</summary>
    public bool Dirty { get; set; }

    public string Url { get => url; set => SetUrl(value); }

    /// <summary>Lets go of the picture now.</summary>
    public void Dispose()
    {
        textureData?.Release();
        textureData = null;
    }

    public void SetUrl(string newUrl)
    {
        if (string.IsNullOrEmpty(newUrl)) return;
        if (newUrl == url && !Dirty && !loading && textureData is not null)
        {
            OnLoaded.Tell(this);
            return;
        }
        Cancel();
        (url, Dirty, loading) = (newUrl, false, true);
        UrlTextureService.Instance.LoadUrlTexture(url, OnTexture);
    }

    protected override void OnCreate()
    {
        if (Get<RawImage>() is null) Complain();
    }

    protected override void OnEnable()
    {
        if (!disposeOnDisable || url == "") return;
        Dirty = true;
        SetUrl(url);
    }

    protected override void OnDisable()
    {
        if (disposeOnDisable) LetGo();
    }

    protected override void OnDestroy() => LetGo();

    void LetGo()
    {
        Cancel();
        Dispose();
    }

    void Cancel()
    {
        if (loading && UrlTextureService.IsCreated) UrlTextureService.Instance.CancelLoadUrlTexture(url, OnTexture);
        loading = false;
    }

    void OnTexture(UrlTextureData picture)
    {
        if (picture.Url != url) return;
        picture.Retain();
        if (Get<RawImage>() is { } image) image.Texture = picture.Texture;
        else Complain();
        Dispose();
        (textureData, loading) = (picture, false);
        OnLoaded.Tell(this);
    }

    void Complain() => VXDebug.LogError("UrlImage组件缺少RawImage组件 " + Object.Name);
}
