using Engine.Drawing;
using Engine.Ui;

/// <summary>Freezes what the world's night layer shows into a picture of the interface.</summary>
public sealed class CameraSnapshot : Component
{
    const string EventName = "NewRegionCameraSnapshot";

    RenderTexture? picture;

    [Authored] public RawImage? rawImage;

    /// <summary>The side of the picture in pixels.</summary>
    [Authored] public int width = 1024;

    protected override void OnCreate()
    {
        rawImage!.Enabled = false;
        GameEventManager.Instance.RegisterEvent(EventName, OnSnapshot);
    }

    protected override void OnDestroy()
    {
        GameEventManager.Instance.UnregisterEvent(EventName, OnSnapshot);
        picture?.Destroy();
    }

    void OnSnapshot(GameEventArgs? args) => Snapshot();

    public void Snapshot()
    {
        picture?.Destroy();
        picture = new RenderTexture(width, width, "CameraSnapshotTexture");
        var camera = FindRenderTextureCamera();
        camera.Target = picture;
        camera.Render();
        camera.Target = null;
        rawImage!.Texture = picture;
        rawImage.Enabled = true;
    }

    public void Deactive()
    {
        rawImage!.Enabled = false;
        rawImage.Texture = null;
    }

    /// <summary>A camera that sees what the main one sees, of the night layer alone. It only draws when it is asked to.</summary>
    public static Camera FindRenderTextureCamera()
    {
        const string name = "CameraSnapshot";
        var main = Camera.Main!;
        var camera = main.Transform.Find(name)?.Get<Camera>() ?? new SceneObject(name, main.Transform) { ActiveSelf = false }.Add<Camera>();
        camera.Transform.Position = main.Transform.Position;
        camera.Transform.Rotation = main.Transform.Rotation;
        (camera.Orthographic, camera.FieldOfView, camera.Near, camera.Far) = (main.Orthographic, main.UprightAngle, main.Near, main.Far);
        CameraUtil.SetOrthographicSize(camera, main.HalfHeight);
        (camera.IsOverlay, camera.Mask) = (true, 1 << LayerUtil.Night);
        return camera;
    }
}
