using Engine.Drawing;

/// <summary>Opens the camera on its object as wide as another one.</summary>
public sealed class CameraSync : Component
{
    [Authored] public Camera? cam;

    protected override void OnLateUpdate()
    {
        if (cam.Alive()) Get<Camera>()?.FieldOfView = cam.UprightAngle;
    }
}
