namespace Engine;

/// <summary>Where the program keeps its files.</summary>
/// <remarks>The environment variable TANSY_DATA moves all that the program writes to another folder.</remarks>
public static class Folders
{
    static string? persistent;

    /// <summary>Files that last from run to run; the folder exists.</summary>
    public static string Persistent
    {
        get => persistent ??= Directory.CreateDirectory(Default).FullName;
        set => persistent = Directory.CreateDirectory(value).FullName;
    }

    /// <summary>Files that came with the program; only to be read.</summary>
    public static string Streaming { get; set; } = Path.Combine(AppContext.BaseDirectory, "streaming");

    static string Default => Environment.GetEnvironmentVariable("TANSY_DATA") is { Length: > 0 } chosen
        ? chosen
        : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Tansy");
}
