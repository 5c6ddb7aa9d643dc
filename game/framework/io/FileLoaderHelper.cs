using System.Collections;

/// <summary>Reads files that came with the program.</summary>
public static class FileLoaderHelper
{
    /// <summary>The content, or nothing when there is no such file.</summary>
    public static byte[] LoadFromStreamAssets(string path)
    {
        try
        {
            return File.ReadAllBytes(Path.Combine(Folders.Streaming, path));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)   // a folder counts as no file
        {
            return [];
        }
    }

    /// <summary>Reads it without holding up a frame; a failure is logged and gives none.</summary>
    public static IEnumerator LoadFromStreamAssetsAsyc(string path, Action<byte[]?> callback)
    {
        var read = Task.Run(() => File.ReadAllBytes(Path.Combine(Folders.Streaming, path)));
        yield return Wait.Until(() => read.IsCompleted);
        if (read.IsFaulted) VXDebug.LogError(read.Exception!.InnerException!.Message);
        callback(read.IsCompletedSuccessfully ? read.Result : null);
    }
}
