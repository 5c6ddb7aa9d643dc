using Engine.Drawing;

/// <summary>Would put pictures among the player's photographs. Computers have no one place for them, so it keeps nothing.</summary>
public sealed class PictureSaveService : Singleton<PictureSaveService>
{
    /// <returns>False: nothing was saved.</returns>
    public bool SaveImageToGallery(Texture image, string album, string filenameFormatted) => false;

    public void ProcessError(string error) => VXDebug.LogError("Save Photo Error:" + error);
}
