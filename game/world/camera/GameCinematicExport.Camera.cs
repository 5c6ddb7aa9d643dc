// Who shows something else in place of the world.
public static partial class GameCinematicExport
{
    /// <summary>Shows the world, and takes its gestures, or neither.</summary>
    public static void WorldCameraActive(bool isActive)
    {
        GardenService.Instance.CameraObject?.ActiveSelf = isActive;
        if (!isActive) VX.Game.MapHandle.Instance?.HasAddGestureRecognizer = false;   // the camera takes everybody's gestures along
    }

    /// <inheritdoc cref="PeopleInFocus.IsOnGarden"/>
    public static void FocusOnGarden(bool isOn) => GardenService.Instance.CameraObject?.Get<PeopleInFocus>()?.IsOnGarden = isOn;
}
