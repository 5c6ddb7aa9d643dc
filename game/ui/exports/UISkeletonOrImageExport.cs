using Engine.Ui;
using static WindowParts;

/// <summary>Windows that show either a jointed figure or a picture.</summary>
public static partial class UISkeletonOrImageExport
{
    /// <inheritdoc cref="UISkeletonOrImage.SetSkeletonData(string, string, bool)"/>
    public static bool SetSkeletonData(uint windowId, string name, string animation, bool loop) => On<UISkeletonOrImage>(windowId)?.SetSkeletonData(name, animation, loop) ?? false;

    public static void SetImage(uint windowId, string name) => On<UISkeletonOrImage>(windowId)?.SetRawImage(name);

    /// <summary>Hides the picture.</summary>
    public static void ReleaseImage(uint windowId)
    {
        if (On<UISkeletonOrImage>(windowId)?.Get<RawImage>() is { } image) (image.Enabled, image.Texture) = (false, null);
    }

    public static void Release(uint windowId) => On<UISkeletonOrImage>(windowId)?.Release();
}
