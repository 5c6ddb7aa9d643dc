using Engine.Ui;
using static WindowParts;

// Photographs in scenes of the story.
public static partial class ChooseOneExport
{
    /// <inheritdoc cref="PhotoShoot.Pose"/>
    public static void LuaChooseTakePhoto(int index) => PhotoShoot.Current.Pose(index);

    public static void LuaTakePhotoSystemTakePhoto() => PhotoShoot.Current.Take();

    /// <summary>Shows the last photograph on an element.</summary>
    public static void LuaShowPhoto(uint windowId) => On<RawImage>(windowId)?.Texture = PhotoShoot.Current.Picture;

    /// <summary>The scene goes on.</summary>
    public static void LuaTakePhotoSystemExit()
    {
        PhotoShoot.Current.End();
        GameCinematicExport.ResumeMain();
    }
}
