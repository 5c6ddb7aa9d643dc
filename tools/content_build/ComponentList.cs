using System.Collections.Concurrent;
using System.Text;
using System.Text.RegularExpressions;
using Engine.Content;

namespace ContentBuild;

/// <summary>Lists all component classes with the files that use them. The game reads the first section, to find those that content names.</summary>
static partial class ComponentList
{
    static readonly string[] CodeFolders = ["engine", "game"];

    public static string Write(IReadOnlyList<Source> markup)
    {
        var list = new StringBuilder();
        var uses = markup.SelectMany(static source => Element().Matches(source.Text).Select(static element => element.Value).Distinct().Select(name => (Name: name, source.Relative)))
            .ToLookup(static use => use.Name, static use => use.Relative);
        var named = ComponentTypes.Named;
        foreach (var (name, type) in named) list.Append($"{name}\t{type.AssemblyQualifiedName}\t{Usage.Of(uses[name])}\n");

        var others = ComponentTypes.All.Except(named.Values).OrderBy(static type => type.Name, StringComparer.Ordinal).ToList();
        var code = UsesInCode(markup[0], others.Select(static type => type.Name).ToHashSet());
        list.Append("\nMade by code alone:\n");
        foreach (var type in others.Where(type => code.Contains(type.Name))) list.Append($"{type.Name}\t{type}\t{Usage.Of(code[type.Name])}\n");
        list.Append("\nUsed by nobody:\n");
        foreach (var type in others.Where(type => !code.Contains(type.Name))) list.Append($"{type.Name}\t{type}\n");
        return list.ToString();
    }

    /// <summary>The files that mention a class. The one that defines it counts if it also makes some.</summary>
    static ILookup<string, string> UsesInCode(Source content, HashSet<string> names)
    {
        var found = new ConcurrentBag<(string Name, string File)>();
        var files = CodeFolders.Select(folder => content.Beside("../" + folder).Location).Where(Directory.Exists)   // none beside the content of tests
            .SelectMany(static folder => Directory.EnumerateFiles(folder, "*.cs", SearchOption.AllDirectories));
        Parallel.ForEach(files, file =>
        {
            var text = File.ReadAllText(file);
            foreach (var name in Word().Matches(text).Select(static word => word.Value).Distinct().Where(names.Contains))
                if (!Regex.IsMatch(text, $@"\bclass {name}\b") || text.Contains($"Add<{name}>")) found.Add((name, Path.GetRelativePath(content.Beside("..").Location, file).Replace('\\', '/')));
        });
        return found.OrderBy(static use => use.File, StringComparer.Ordinal).ToLookup(static use => use.Name, static use => use.File);
    }

    [GeneratedRegex(@"(?<=<)[A-Z][\w.]*")] private static partial Regex Element();

    /// <summary>Or a whole line of comment, whose words don't count.</summary>
    [GeneratedRegex(@"^\s*//.*|\b[A-Z]\w+", RegexOptions.Multiline)] private static partial Regex Word();
}
