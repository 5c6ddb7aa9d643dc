using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using static WindowParts;

/// <summary>Pictures, their colours and their sizes. A name with a "[" in it is loaded while the game goes on.</summary>
public static partial class UIImageExport
{
    /// <param name="is_orginal">Gives the element the size of the picture.</param>
    public static void SetName(uint windowId, string name, bool is_orginal)
    {
        if (On<RawImage>(windowId) is not { } image) SetImageName(windowId, name, is_orginal);
        else if (Pictures.Find(name) is { } picture) image.Show(picture, is_orginal);
    }

    public static void SetImageName(uint windowId, string name, bool is_orginal)
    {
        if (On<Image>(windowId) is not { } image || string.IsNullOrEmpty(name)) return;
        if (name.Contains('[')) ShowSpriteAtlas(image, name, is_orginal);
        else if (Pictures.Find(name) is { } picture) image.Show(picture, is_orginal);
        else VXDebug.LogError("not found image :" + name);
    }

    public static void SetImageName2(Image image, string name, bool is_orinal)
    {
        if (string.IsNullOrEmpty(name)) return;
        if (Pictures.Find(name) is { } picture) image.Show(picture, is_orinal);
        else ShowSpriteAtlas(image, name, is_orinal);
    }

    /// <summary>Hides the image where there is no picture for it.</summary>
    public static void LoadImageByNameVisible(uint windowId, string name)
    {
        if (On<Image>(windowId) is { } image) LoadImageByNameVisible(image, name);
    }

    /// <inheritdoc cref="LoadImageByNameVisible(uint, string)"/>
    public static void LoadImageByNameVisible(Image image, string name)
    {
        var picture = Pictures.Find(name);
        image.Object.ActiveSelf = picture is not null;
        if (picture is not null) image.Show(picture, inItsSize: true);
    }

    public static void ShowSpriteAtlas(Image image, string name, bool is_orginal) => _ = image.ShowLater(name, is_orginal);

    /// <summary>Shows the object once the sprite is there, and hides it when there is none.</summary>
    public static void ShowSpriteAtlasWithNullSetActive(SceneObject thing, Image image, string name, bool is_orginal) =>
        _ = image.ShowLater(name, is_orginal, found => thing.OrNone()?.ActiveSelf = found);

    public static void SetNameWithPixelPerfect(uint windowId, string name)
    {
        if (On<RawImage>(windowId) is { } image && Pictures.Find(name) is { } picture) image.Show(picture, inItsSize: true);
    }

    /// <summary>Puts a picture on the raw image of a child, which hides when there is none.</summary>
    public static void SetLocalTexture(SceneObject thing, string child, string path, bool hide)
    {
        if (string.IsNullOrEmpty(path) || thing.Transform.Find(child)?.Get<RawImage>() is not { } image) return;
        var picture = hide ? null : Pictures.Find(path);
        image.Object.ActiveSelf = picture is not null;
        if (picture is not null) image.Show(picture, inItsSize: false);
    }

    /// <summary>Shows one of the player's own pictures on a <see cref="LocalTexture"/>.</summary>
    public static void SetLocalTexture(uint windowId, string path) => On<LocalTexture>(windowId)?.SetLocalTexture(path);

    /// <summary>Loads a picture from the web onto a <see cref="UrlImage"/>, which tells when it is there: "OnTextureLoaded".</summary>
    public static void SetUrlTexture(uint windowId, string url) => On<UrlImage>(windowId)?.Url = url;

    /// <summary>Has the picture loaded anew when its address is set next.</summary>
    public static void SetUrlTextureDirty(uint windowId) => On<UrlImage>(windowId)?.Dirty = true;

    /// <summary>Shows one of the player's own pictures on a <see cref="DynamicTexture"/>, which lets go of it while it is hidden.</summary>
    public static void SetDynamicTextureByPath(uint windowId, string path) => On<DynamicTexture>(windowId)?.SetPath(path);

    /// <inheritdoc cref="MixedTexture"/>
    public static void SetMixedTextureByPath(uint windowId, string path) => On<MixedTexture>(windowId)?.SetPath(path);

    /// <summary>Shows the same as another raw image.</summary>
    public static void SetTextureBySprite(uint windowId, uint sourceWindowId)
    {
        if (On<RawImage>(windowId) is { } image && On<RawImage>(sourceWindowId) is { } source) (image.Texture, image.UvRect) = (source.Texture, source.UvRect);
    }

    public static void ReleaseImage(uint windowId) => On<RawImage>(windowId)?.Texture = null;

    /// <summary>Also destroys a picture that was made while the game runs; others may show one that was loaded.</summary>
    public static void ReleaseAndDestroyImage(uint windowId)
    {
        if (On<RawImage>(windowId) is { } image) Photo.Release(image);
    }

    public static string GetName(uint windowId) => On<RawImage>(windowId)?.Object.Name ?? "";

    /// <summary>Shows, blurred, what is on the screen now behind the panel of the element. A backdrop also keeps the rest of the game from being drawn for nothing.</summary>
    /// <param name="iter">How often it is blurred, up to 10 times.</param>
    /// <param name="blura">How much each time, from 0 to 1.</param>
    public static void SetBlurMaskSprite(uint windowId, int iter, float blura)
    {
        if (On<RawImage>(windowId) is not { } image || PanelService.GetUICamera() is not { } eye) return;
        (iter, blura) = (Math.Clamp(iter, 0, 10), Math.Clamp(blura, 0, 1));
        (image.UvRect, image.Enabled) = (new(0, 0, 1, 1), true);
        if (image is Backdrop backdrop)
        {
            backdrop.Take(iter, blura);
            return;
        }
        image.Texture = new Blur().Take(eye, image.Object.GetAbove<Canvas>()?.Drawer.SortingOrder ?? int.MaxValue, iter, blura);
        image.Rect.Size = eye.PixelSize / image.Canvas?.PixelsPerUnit ?? image.Rect.Size;
    }

    /// <summary>Makes an image as large as a text with a margin, and puts the text beside its middle.</summary>
    public static void SetTextBgAda(uint imageId, uint textId, float Min_bg_x, float Min_bg_y, bool is_left)
    {
        if (On<Image>(imageId) is not { } image || On<Text>(textId) is not { } text) return;
        image.Rect.Size = text.Rect.Size + new Vector2(Min_bg_x, Min_bg_y);
        text.Rect.LocalPosition = image.Rect.LocalPosition with { X = image.Rect.LocalPosition.X + (is_left ? Min_bg_x : -Min_bg_x) / 2, Z = 0 };
    }

    public static void SetFillAmount(uint windowId, float fillAmount) => On<Image>(windowId)?.FillAmount = fillAmount;
    public static float GetFillAmount(uint windowId) => On<Image>(windowId)?.FillAmount ?? 1;

    /// <summary>Gives the image the size of its sprite.</summary>
    public static void Snap(uint windowId) => On<Image>(windowId)?.SetNativeSize();

    public static void SetSize(uint windowId, Vector2 size) => On<Image>(windowId)?.Rect.Size = size;
    public static void SetLocalPos(uint windowId, Vector2 pos) => On<Image>(windowId)?.Rect.LocalPosition = new Vector3(pos, 0);

    public static void SetImageGray(uint windowId) => SetGrey(Need<Image>(windowId, "[UIWindowExport][SetImageGray]can't find Image "), true);
    public static void SetRawImageGray(uint windowId) => SetGrey(Need<RawImage>(windowId, "[UIWindowExport][SetImageGray]can't find RawImage "), true);

    /// <summary>Takes the colours of any graphic, or gives them back.</summary>
    public static void SetGrayEffectEnable(uint windowId, bool enabled) =>
        SetGrey(Need<Graphic>(windowId, "[UIWindowExport][EnableOneSingleColor]can't find UISingleColorEffect "), enabled);

    static void SetGrey(Graphic? graphic, bool isGrey) => graphic?.Object.GetOrAdd<UIGrayEffect>().Enabled = isGrey;

    /// <summary>Shows only the shape of what has a <see cref="UISingleColorEffect"/>, in the colour of that.</summary>
    public static void EnableOneSingleColor(uint windowId) => Need<UISingleColorEffect>(windowId, "[UIWindowExport][EnableOneSingleColor]can't find UISingleColorEffect ")?.Enabled = true;

    public static void DisableOneSingleColor(uint windowId) => Need<UISingleColorEffect>(windowId, "[UIWindowExport][DisableOneSingleColor]can't find UISingleColorEffect ")?.Enabled = false;

    /// <summary>Lets a light run over any graphic, such as that of a button behind which something waits.</summary>
    public static void SetGlint(uint windowId, bool enabled)
    {
        if (On<Graphic>(windowId) is { } graphic && (enabled || graphic.Get<UIGlint>() is not null)) graphic.Object.GetOrAdd<UIGlint>().Enabled = enabled;
    }

    public static void SetMaskableGraphicEnable(uint windowId, bool enable) => On<Graphic>(windowId)?.Enabled = enable;

    public static void SetImageColor(uint windowId, float r, float g, float b, float a) =>
        Need<Image>(windowId, "[UIImageExport][SetImageColor]can't find Image ")?.Color = new Color(r, g, b, a);

    /// <summary>Shifts the part of the picture that shows up or down.</summary>
    public static void SetRawImageUVRectY(uint windowId, float y)
    {
        if (Shifted(windowId) is { } image) image.UvRect = image.UvRect with { Y = y };
    }

    public static float GetRawImageUVRectY(uint windowId) => Shifted(windowId)?.UvRect.Y ?? 0;

    static RawImage? Shifted(uint windowId) => Need<RawImage>(windowId, "[UIImageExport][SetImageColor]can't find rawImage ");

    static T? Need<T>(uint windowId, string complaint) where T : class
    {
        var found = On<T>(windowId);
        if (found is null) VXDebug.LogError(complaint + windowId);
        return found;
    }
}

/// <summary>Pictures from the web.</summary>
public static class UrlTextureExport
{
    /// <summary>Keeps a copy on this computer, for when the web can't be reached.</summary>
    public static void SaveDiskCache(string url) => UrlTextureCacheService.Instance.SaveDiskCache(url);
}
