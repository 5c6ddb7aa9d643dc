using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;

namespace Engine.Content;

/// <summary>The content folder that people edit. A program that runs where it was built looks into it before it reads any content, so that a saved file needs no build of the program.</summary>
public static class ContentSources
{
    /// <summary>What a build writes beside the content: on its first line the <see cref="Mark"/> of the sources.</summary>
    public const string StateFile = "state.txt";

    static readonly Lazy<bool> UpToDate = new(BringUpToDate);

    /// <summary>All files, each with what tells that it has changed.</summary>
    public static List<(string Path, string Stamp)> List(string folder) =>
        [.. new DirectoryInfo(folder).EnumerateFiles("*", SearchOption.AllDirectories)
            .Select(file => (Path: Path.GetRelativePath(folder, file.FullName).Replace('\\', '/'), Stamp: $"{file.Length} {file.LastWriteTimeUtc.Ticks}"))
            .OrderBy(static file => file.Path, StringComparer.Ordinal)];

    /// <summary>Tells one state of all files from another.</summary>
    public static string Mark(IEnumerable<(string Path, string Stamp)> files) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(string.Concat(files))));

    /// <summary>Whether this program runs where it was built. One that was published is for others.</summary>
    internal static bool AreKnown => Option("ContentSources") is not null;

    /// <summary>The content that was built for this program, with all that was saved since; null where nothing was built.</summary>
    internal static string? Built => UpToDate.Value && Option("Content") is { } built && File.Exists(Path.Combine(built, Manifest.FileName)) ? built : null;

    static string? Option(string name) => AppContext.GetData("Tansy." + name) as string;

    static bool BringUpToDate()
    {
        if ((Option("Content"), Option("ContentSources"), Option("ContentBuild")) is not ({ } built, { } sources, { } build) || !Directory.Exists(sources) || !File.Exists(build)) return true;
        if (File.Exists(Path.Combine(built, Manifest.FileName)) && MarkOf(Path.Combine(built, StateFile)) == Mark(List(sources))) return true;
        using var process = Process.Start(new ProcessStartInfo("dotnet", [build, sources, built]))!;   // it writes what it finds beside what the program says
        process.WaitForExit();
        return process.ExitCode == 0 ? true : throw new CannotRunException("The content has the mistakes above. Mend them and start again.");
    }

    static string? MarkOf(string state)
    {
        try
        {
            using var reader = new StreamReader(state);
            return reader.ReadLine();
        }
        catch (IOException)
        {
            return null;   // a build is writing it
        }
    }
}
