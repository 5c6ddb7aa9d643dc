using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>Takes a picture of what chosen cameras see, for the player to share. Scripts hear how it went.</summary>
public sealed class CaptureCameraService : Singleton<CaptureCameraService>
{
    const int MAX_WIDTH = 1080, MAX_HEIGHT = 1920;

    string captureTag = "";

    /// <param name="tag">Goes back to the scripts with the outcome.</param>
    /// <param name="cameraNames">The objects of the cameras, in the order in which they draw.</param>
    /// <param name="part">The element that marks what of the screen is wanted; all of it without one.</param>
    public void Capture(string tag, RawImage? rawImage, List<string> cameraNames, RectTransform? part)
    {
        if (string.IsNullOrEmpty(tag))
        {
            VXDebug.LogError("[CaptureCameraService] tag is null or empty");
            return;
        }
        if (captureTag != "")
        {
            Fail(captureTag, "service_is_busy");
            return;
        }
        captureTag = tag;
        try
        {
            var cameras = cameraNames.Select(static name => Camera.All.Find(camera => camera.Object.Name == name)).OfType<Camera>().ToList();
            if (rawImage is null) Fail(tag, "null_rawimage");
            else if (cameras.Count == 0) Fail(tag, "empty_cameras");
            else
            {
                Photo.Show(rawImage, Take(cameras, part));
                LuaService.Instance.FireEvent("OnCaptureCameraFinished", tag);
            }
        }
        finally
        {
            captureTag = "";
        }
    }

    static void Fail(string tag, string reason) => LuaService.Instance.FireEvent("OnCaptureCameraFailed", tag, reason);

    static Pixels Take(List<Camera> cameras, RectTransform? part)
    {
        var scale = MathF.Min(1, MathF.Min((float)MAX_WIDTH / Screen.Width, (float)MAX_HEIGHT / Screen.Height));
        var target = new RenderTexture((int)(scale * Screen.Width), (int)(scale * Screen.Height), "Capture");
        foreach (var camera in cameras)
        {
            var before = camera.Target;
            camera.Target = target;
            camera.Render();
            camera.Target = before;
        }
        var picture = target.Read();
        target.Destroy();
        return part is null || PanelService.GetUICamera() is not { } eye ? picture : Cut(picture, part, eye, scale);
    }

    /// <summary>What the element covers, less a pixel at each edge, as far as it is on the screen.</summary>
    static Pixels Cut(Pixels picture, RectTransform part, Camera eye, float scale)
    {
        var low = OnScreen(part.Min) * scale + Vector2.One;
        var size = (OnScreen(part.Max) - OnScreen(part.Min)) * scale - new Vector2(2);
        var (left, bottom) = (Math.Clamp((int)low.X, 0, picture.Width - 1), Math.Clamp((int)low.Y, 0, picture.Height - 1));
        var width = Math.Clamp((int)(MathF.Min(low.X, 0) + size.X), 1, picture.Width - left);
        var height = Math.Clamp((int)(MathF.Min(low.Y, 0) + size.Y), 1, picture.Height - bottom);
        return picture.Cut(left, picture.Height - bottom - height, width, height);

        Vector2 OnScreen(Vector2 corner)
        {
            var seen = eye.WorldToScreen(part.ToWorld(new Vector3(corner, 0)));
            return new Vector2(seen.X, seen.Y);
        }
    }
}
