using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using Lua;
using static WindowParts;

/// <summary>Pictures of the game, and what is laid over them before they are shared.</summary>
public static partial class CaptureCameraExport
{
    const string Tag = "[CaptureCameraExport]";

    /// <summary>Shows on a raw image what cameras see now. The answer is "OnCaptureCameraFinished" or "OnCaptureCameraFailed", with the tag.</summary>
    /// <param name="cameraNameTable">The names of the cameras' objects; the first ones count.</param>
    /// <param name="rectWindowId">The element that marks the part of the screen; 0 for all of it.</param>
    public static void Capture(string captureTag, uint resultWindowId, List<string> cameraNameTable, int count, uint rectWindowId)
    {
        if (On<RawImage>(resultWindowId) is not { } image) VXDebug.LogError(Tag + " RawImage is null");
        else if (count == 0) VXDebug.LogError(Tag + " camera count is 0");
        else CaptureCameraService.Instance.Capture(captureTag, image, [.. cameraNameTable.Take(count)], On<RectTransform>(rectWindowId));
    }

    public static bool RotateTextureClockwiseBy90Degree(uint windowId)
    {
        const string name = Tag + "[RotateTextureClockwiseBy90Degree] ";
        if (On<RawImage>(windowId) is not { } image) return Fail(name + "RawImage is null");
        if (image.Texture is not { } texture) return Fail(name + "texture is null");
        Photo.Replace(image, texture.Read().Turned());
        return true;
    }

    /// <summary>Lays pictures over one of the player's own. Places count in pixels from the lower left to the lower left.</summary>
    /// <param name="mergeConfig">resultWindowId, shareImage; overlayImages with overlayImagePositions; overlayWindowIds with overlayWindowPositions.</param>
    public static bool MergeTextures(LuaTable? mergeConfig)
    {
        const string name = Tag + "[MergeTextures] ";
        if (mergeConfig is null) return Fail(name + "mergeConfig == null");
        if (mergeConfig.Get<uint>("resultWindowId") is not (not 0 and var result)) return Fail(name + "resultWindowId == 0");
        if (On<RawImage>(result) is not { } image) return Fail(name + "resultRawImage is null");
        if (mergeConfig.Get<string>("shareImage") is not { Length: > 0 } path) return Fail(name + "shareImage is null or empty");
        if (Load(path) is not { } picture) return Fail(name + "load share image texture failed");
        MergeImages(picture, mergeConfig.Get<List<string>>("overlayImages"), mergeConfig.Get<List<Vector2>>("overlayImagePositions"));
        MergeWindows(picture, mergeConfig.Get<List<uint>>("overlayWindowIds"), mergeConfig.Get<List<Vector2>>("overlayWindowPositions"));
        Photo.Replace(image, picture);
        return true;
    }

    /// <summary>Puts what a raw image shows into the player's own folder for pictures.</summary>
    public static bool Save(uint windowId)
    {
        if (On<RawImage>(windowId)?.Texture is not { } texture) return Fail(Tag + "[Save] texture is null");
        try
        {
            texture.Read().Save(Path.Combine(Folders.Pictures, $"Tansy/{DateTime.Now:yyyy-MM-dd HH.mm.ss}.png"));
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return Fail($"{Tag}[Save] {failure.Message}");
        }
    }

    static void MergeImages(Pixels picture, List<string>? images, List<Vector2>? places)
    {
        const string name = Tag + "[MergeOverlayImages] ";
        for (var i = 0; i < images?.Count && places is not null; i++)
        {
            if (Load(images[i]) is not { } overlay) Fail(name + "load overlay texture failed " + images[i]);
            else if (i >= places.Count) Fail(name + "get position failed " + images[i]);
            else Merge(picture, overlay, places[i]);
        }
    }

    /// <summary>The windows give their pictures away.</summary>
    static void MergeWindows(Pixels picture, List<uint>? windows, List<Vector2>? places)
    {
        const string name = Tag + "[MergeOverlayWindows] ";
        for (var i = 0; i < windows?.Count && places is not null; i++)
        {
            if (windows[i] == 0) Fail(name + "overlay window not exist");
            else if (On<RawImage>(windows[i]) is not { } image) Fail(name + "overlayRawImage is null");
            else if (image.Texture is not { } texture) Fail(name + "overlayTexture is null");
            else
            {
                if (i < places.Count) Merge(picture, texture.Read(), places[i]);
                else Fail(name + "get position failed " + windows[i]);
                Photo.Release(image);
            }
        }
    }

    static void Merge(Pixels picture, Pixels overlay, Vector2 at)
    {
        var (x, y) = ((int)at.X, picture.Height - (int)at.Y - overlay.Height);
        if (x >= 0 && y >= 0 && at.Y >= 0 && x + overlay.Width <= picture.Width) picture.Put(overlay, x, y);
        else Fail(Tag + "[MergeTexture] overlay not full inside target");
    }

    static Pixels? Load(string path)
    {
        if (DataFolder.Read(path) is { } file) return Pixels.Decode(file);
        Fail(Tag + "[LoadTextureFromData] path not exist " + path);
        return null;
    }

    static bool Fail(string reason)
    {
        VXDebug.LogError(reason);
        return false;
    }
}
