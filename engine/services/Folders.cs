namespace Engine;

/// <summary>Where the program keeps its files.</summary>
/// <remarks>The environment variable TANSY_DATA moves all that the program writes to another folder.</remarks>
public static class Folders
{
    static string? persistent;

    /// <summary>Files that last from run to run. One that can't be made is no reason not to play: whoever saves there finds out.</summary>
    public static string Persistent
    {
        get => persistent ??= Make(Default);
        set => persistent = Make(value);
    }

    /// <summary>Where players look for their pictures. With a folder of data of its own the game leaves theirs alone.</summary>
    public static string Pictures =>
        Persistent == Path.GetFullPath(Usual) && Environment.GetFolderPath(Environment.SpecialFolder.MyPictures, Environment.SpecialFolderOption.DoNotVerify) is { Length: > 0 } own
            ? own
            : Path.Combine(Persistent, "Pictures");

    /// <summary>What came with the program; only to be read. An app of macOS keeps it apart from what runs.</summary>
    public static string Program { get; } = AppContext.BaseDirectory.EndsWith(".app/Contents/MacOS/")
        ? Path.GetFullPath("../Resources/", AppContext.BaseDirectory)
        : AppContext.BaseDirectory;

    /// <summary>Files that came with the program and are read as they stand.</summary>
    public static string Streaming { get; set; } = Path.Combine(Program, "streaming");

    static string Default => Environment.GetEnvironmentVariable("TANSY_DATA") is { Length: > 0 } chosen
        ? chosen
        : Usual;

    static string Usual => Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Tansy");

    static string Make(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The folder {folder} can't be made: {failure.Message}");
        }
        return Path.GetFullPath(folder);
    }
}
