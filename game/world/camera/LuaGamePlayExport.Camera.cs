// The garden's camera for scripts. Without a garden nothing happens.
public static partial class LuaGamePlayExport
{
    static NewWorldCameraController? WorldView => WorldInputManager.Instance?.worldController;

    /// <summary>A scene of the story takes the camera; it glides back with <see cref="ResetCameraInGarden"/>.</summary>
    public static void DisableCameraInGarden()
    {
        WorldView?.IsIncinematic = true;
        WorldView?.IsNeedCinematicReset = true;
    }

    /// <summary>The camera follows the main character again.</summary>
    public static void ResetCameraInGarden()
    {
        WorldView?.IsIncinematic = false;
        WorldView?.EasterNeedFollow = false;
        WorldView?.ForceCinematicEndResetCamera();
    }

    /// <summary>The camera glides back to where the last scene of the story has found it, while it follows nobody.</summary>
    public static void RevertWorldCameraPosition() => WorldInputManager.Instance?.RevertWorldCameraPosition();

    /// <summary>The player can move the camera again.</summary>
    public static void EnableCameraOperation() => WorldView?.Operate(true);

    /// <summary>The camera only follows.</summary>
    public static void DisableCameraOperation() => WorldView?.Operate(false);
}
