using System.Security.Cryptography;
using System.Text;

namespace Engine.Content;

/// <summary>Content that came after the program: a folder of its own, which takes the place of the program's with the next start.</summary>
/// <remarks>With each start it is on trial until the player is in the game. What of it fails before that lets the program's own content come back.</remarks>
public static class ContentUpdates
{
    const string Dropped = "dropped";

    static readonly Lock blaming = new();
    static string? unnoted;   // the folder that was dropped in this run, where that can't be written down

    /// <summary>All downloaded content lies below it, and the file that says which folder counts.</summary>
    public static string Root => Path.Combine(Folders.Persistent, "content");

    /// <summary>Downloaded content counts, and nobody has played with it since the start.</summary>
    public static bool AreOnTrial { get; private set; }

    static string Choice => Path.Combine(Root, "chosen.txt");

    /// <summary>From the next start on the folder counts, until the program comes with other content.</summary>
    public static void Choose(string folder) => Note(folder);

    /// <summary>Whether the folder has counted, and failed.</summary>
    public static bool WasDropped(string folder) => folder == unnoted || Read(Assets.OwnFolder) is (var name, true) && name == Path.GetFileName(folder);

    /// <summary>The player is in the game. What fails from now on must not throw them out of it.</summary>
    public static void Trust() => AreOnTrial = false;

    /// <summary>Something in the content can't be used. If that was downloaded and is on trial, it is dropped, and the world begins anew with the program's own.</summary>
    /// <returns>False if nothing comes of it, and the caller has to go on.</returns>
    public static bool Blame(string fault)
    {
        lock (blaming)   // tables are read on several threads
        {
            if (!AreOnTrial || App.IsQuitting) return App.IsBeginningAnew;   // who closes the window meanwhile breaks off a lot
            Drop(Assets.Folder, fault);
            App.BeginAnew();
            return true;
        }
    }

    /// <summary>The folder that counts; null for the program's own.</summary>
    internal static string? Find(string own)
    {
        AreOnTrial = false;
        if (Read(own) is not ({ Length: > 0 } name, false)) return null;
        var folder = Path.Combine(Root, name);
        AreOnTrial = folder != unnoted && File.Exists(Path.Combine(folder, Manifest.FileName));
        return AreOnTrial ? folder : null;
    }

    /// <summary>The folder counts no more, unless a newer one has been chosen already.</summary>
    internal static void Drop(string folder, string fault)
    {
        Log.Warning($"The downloaded content in {folder} can't be used, and the program's own takes its place: {fault}");
        AreOnTrial = false;
        try
        {
            if (Read(Assets.OwnFolder).Name == Path.GetFileName(folder)) Note(folder, "\n" + Dropped);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            unnoted = folder;
            Log.Warning($"The next start will try it again: {failure.Message}");
        }
    }

    static void Note(string folder, string ending = "") => SafeFile.Write(Choice, Encoding.UTF8.GetBytes($"{Path.GetFileName(folder)}\n{Mark(Assets.OwnFolder)}{ending}"));

    /// <summary>What was chosen for the program as it is now; an empty name for nothing.</summary>
    static (string Name, bool IsDropped) Read(string own)
    {
        try
        {
            return File.Exists(Choice) && File.ReadAllText(Choice).Split('\n') is [var name, var mark, .. var rest] && mark == Mark(own) ? (Path.GetFileName(name), rest is [Dropped]) : ("", false);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Downloaded content can't be used: {failure.Message}");
            return ("", false);
        }
    }

    /// <summary>Tells the content of one program from that of another.</summary>
    static string Mark(string folder) => Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(Path.Combine(folder, Manifest.FileName))));
}
