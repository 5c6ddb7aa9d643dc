// Photographs in scenes of the story.
public static partial class ChooseOneExport
{
    /// <inheritdoc cref="PhotoShoot.Pose"/>
    public static void LuaChooseTakePhoto(int index) => PhotoShoot.Current.Pose(index);

    public static void LuaTakePhotoSystemTakePhoto() => PhotoShoot.Current.Take();

    /// <summary>The scene goes on.</summary>
    public static void LuaTakePhotoSystemExit()
    {
        GameCinematicExport.ResumeMain();
        PhotoShoot.Current.End();
    }
}
