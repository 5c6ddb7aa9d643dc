using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>The cameras that many parts of the game ask for, and what they do with them.</summary>
public static class CameraUtil
{
    static readonly GameEventDefine.OnOnCamearOrthgraphicSizeChangeEventArgs argsCameraOrthgraphicSize = new();

    public static Camera? uiCamera => Known.Ui = Known.Ui.OrNone() ?? Camera.All.Find(static camera => camera.Object.Name == "UICamera");

    /// <summary>The camera below the main one that draws effects.</summary>
    public static Camera? effectCamera => Known.Effect = Known.Effect.OrNone() ?? Camera.Main?.Transform.Find("EffectCamera")?.Get<Camera>();

    static Cameras Known => PerWorld<Cameras>.Current;

    /// <summary>Shows more or less of the world, and tells everyone.</summary>
    public static void SetOrthographicSize(Camera camera, float size)
    {
        camera.HalfHeight = size;
        (argsCameraOrthgraphicSize.camera, argsCameraOrthgraphicSize.size) = (camera, size);
        GameEventManager.Instance.RaiseEvent(GameEventDefine.OnCamearOrthgraphicSizeChange, argsCameraOrthgraphicSize);
    }

    /// <summary>The point of the interface before which the player sees a point of the world; null without both cameras.</summary>
    public static Vector3? ToInterface(Vector3 world) =>
        Camera.Main is { } eye && uiCamera is { } flat ? flat.ViewToWorld(eye.WorldToView(world)) with { Z = 0 } : null;

    /// <summary>Where a plane lies below a point of the screen, also behind the camera. Along the plane it is the screen's own point.</summary>
    public static Vector3 OnPlane(this Camera camera, Vector3 screenPoint, Vector3 origin, Vector3 normal)
    {
        var ray = camera.Ray(new Vector2(screenPoint.X, screenPoint.Y));
        var against = Vector3.Dot(ray.Direction, normal);
        return MathF.Abs(against) < 1e-6f ? camera.ScreenToWorld(screenPoint) : ray.At(Vector3.Dot(origin - ray.From, normal) / against);
    }

    /// <param name="pos">A point of the screen, in pixels.</param>
    public static bool IsOverUI(Vector3 pos)
    {
        var hits = Known.Hits;
        hits.Clear();
        EventSystem.RaycastAll(new Vector2(pos.X, pos.Y), hits);
        return hits.Count > 0;
    }

    /// <summary>Turns a perspective camera to the point; in place of an orthographic one the main camera moves onto it.</summary>
    public static void LookAtTarget(Camera camera, Vector3 position)
    {
        if (!camera.Orthographic) camera.Transform.Forward = position - camera.Transform.Position;
        else if (Camera.Main is { } main) main.Transform.Position = position;
    }

    sealed class Cameras
    {
        public Camera? Ui, Effect;
        public readonly List<Hit> Hits = [];
    }
}
