// What fingers do while the player takes a picture of the garden.
public static partial class CaptureCameraExport
{
    /// <inheritdoc cref="WorldGestures.SetGestureRecognizersForSnapshot"/>
    public static void SetGestureRecognizersForSnapshot() => WorldGestures.Current?.SetGestureRecognizersForSnapshot();

    public static void SetGestureRecognizersForGame() => WorldGestures.Current?.SetGestureRecognizersForGame();
}
