/*
 * Gives each test a temporary folder with the sources in "content" and the result in "built". A
 * test calls Write for its files, then Build, and then loads through Assets or reads Mistakes. The
 * folder lives as long as the test, so repeated builds see the earlier output.
 */
using ContentBuild;
using Engine.Content;

namespace Tests.Engine.Content;

/// <summary>A test with a content folder of its own, which it fills, builds and loads from.</summary>
public abstract class ContentTest : WorldTest
{
    readonly string root = Directory.CreateTempSubdirectory("content").FullName;

    protected string Sources => Path.Combine(root, "content");
    protected string Output => Path.Combine(root, "built");

    protected ContentTest()
    {
        Directory.CreateDirectory(Sources);
        Assets.Steady = true;
    }

    protected void Write(string path, string text)
    {
        var file = Path.Combine(Sources, path);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }

    protected Builder Build(IReadOnlyList<Step>? steps = null)
    {
        var builder = new Builder(Sources, Output, steps ?? Steps.All);
        // After a failed build nothing new is opened, so callers look at the returned builder
        // first.
        if (builder.Run()) Assets.Open(Output);
        return builder;
    }

    /// <summary>The mistakes as "file(line): what to do".</summary>
    protected string Mistakes(Builder builder) =>
        string.Join('\n', builder.Mistakes.Select(mistake => $"{Path.GetRelativePath(Sources, mistake.File).Replace('\\', '/')}({mistake.Line}): {mistake.Message}"));

    public override void Dispose()
    {
        // The world's clean-up comes first, while the folder is still there.
        base.Dispose();
        Directory.Delete(root, recursive: true);
    }
}
