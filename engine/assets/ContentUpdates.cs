using System.Security.Cryptography;
using System.Text;

namespace Engine.Content;

/// <summary>Content that came after the program: a folder of its own, which takes the place of the program's with the next start.</summary>
public static class ContentUpdates
{
    /// <summary>All downloaded content lies below it, and the file that says which folder counts.</summary>
    public static string Root => Path.Combine(Folders.Persistent, "content");

    static string Choice => Path.Combine(Root, "chosen.txt");

    /// <summary>From the next start on the folder counts, until the program comes with other content.</summary>
    public static void Choose(string folder) => SafeFile.Write(Choice, Encoding.UTF8.GetBytes($"{Path.GetFileName(folder)}\n{Mark(Assets.OwnFolder)}"));

    /// <summary>The folder that counts; null for the program's own.</summary>
    internal static string? Find(string own)
    {
        try
        {
            if (!File.Exists(Choice) || File.ReadAllText(Choice).Split('\n') is not [var name, var mark] || mark != Mark(own)) return null;
            var folder = Path.Combine(Root, Path.GetFileName(name));
            return File.Exists(Path.Combine(folder, Manifest.FileName)) ? folder : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Downloaded content can't be used: {failure.Message}");
            return null;
        }
    }

    /// <summary>Tells the content of one program from that of another.</summary>
    static string Mark(string folder) => Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(Path.Combine(folder, Manifest.FileName))));
}
