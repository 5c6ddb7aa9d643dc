/*
 * Write makes a list in three sections: components that markup names, those that only code makes,
 * and the rest. It takes the element names from the markup, matches them to the known component
 * types, and searches the C# files under CodeFolders for the types left over. Code is searched as
 * plain text, so a new way to put a component on an object is not seen until Making knows it.
 */
using System.Buffers;
using System.Text;
using System.Text.RegularExpressions;
using Engine.Content;

namespace ContentBuild;

/// <summary>Lists all component classes with the files that use them. The game reads the first section, to find those that content names.</summary>
static partial class ComponentList
{
    static readonly string[] CodeFolders = ["engine", "game"];

    public static void Run(Job job) => job.WriteFile(ComponentTypes.IndexFile, Encoding.UTF8.GetBytes(Write(job.Sources)));

    static string Write(IReadOnlyList<Source> markup)
    {
        var list = new StringBuilder();
        var uses = markup.AsParallel().AsOrdered()
            .SelectMany(static source => Element().Matches(File.ReadAllText(source.Location)).Select(static element => element.Value).Distinct().Select(name => (Name: name, File: source.Relative)))
            .ToLookup(static use => use.Name, static use => use.File);
        var all = ComponentTypes.All.ToLookup(static type => type.Name);
        // The part after the last dot finds the types, and a dotted name must also equal the full
        // name: A.Door looks up Door and keeps only A.Door. Elements that fit no type, or several,
        // are left out of this section.
        var named = uses.Select(use => (Name: use.Key, Types: all[use.Key[(use.Key.LastIndexOf('.') + 1)..]].Where(type => !use.Key.Contains('.') || type.FullName == use.Key).ToList()))
            .Where(static use => use.Types.Count == 1).OrderBy(static use => use.Name, StringComparer.Ordinal).ToDictionary(static use => use.Name, static use => use.Types[0]);
        foreach (var (name, type) in named) list.Append($"{name}\t{type.AssemblyQualifiedName}\t{Usage.Of(uses[name])}\n");

        var others = ComponentTypes.All.Except(named.Values).OrderBy(static type => type.Name, StringComparer.Ordinal).ToList();
        // The first source only serves to find the root folder. There must be one, which holds for
        // jobs from the builder, as a group is never empty.
        var files = CodeFiles(markup[0]).AsParallel().AsOrdered().Select(static file => (file.Name, Text: File.ReadAllText(file.Location))).ToList();
        var code = UsesInCode(files, others.Select(static type => type.Name).ToHashSet());
        // The direct base of a named type counts as made, since an object with the derived
        // component also answers to the base.
        var made = files.SelectMany(static file => Making().Matches(file.Text).Select(static making => making.Value)).Concat(named.Values.Select(static type => type.BaseType!.Name)).ToHashSet();
        list.Append("\nMade by code alone:\n");
        foreach (var type in others.Where(type => made.Contains(type.Name) && code.Contains(type.Name))) Append(type);
        list.Append("\nOn no object, with the code that would look for it:\n");
        // The exact opposite of the filter above, so each remaining type stands in one of the two
        // sections. A type that no code mentions gets an empty list of files.
        foreach (var type in others.Where(type => !made.Contains(type.Name) || !code.Contains(type.Name))) Append(type);
        return list.ToString();

        void Append(Type type) => list.Append($"{type.Name}\t{type}\t{Usage.Of(code[type.Name])}\n");
    }

    static IEnumerable<(string Name, string Location)> CodeFiles(Source content)
    {
        var root = content.Beside("..").Location;
        return CodeFolders.Select(folder => Path.Combine(root, folder)).Where(Directory.Exists)   // none beside the content of tests
            .SelectMany(static folder => Directory.EnumerateFiles(folder, "*.cs", SearchOption.AllDirectories)).Order(StringComparer.Ordinal)
            .Select(file => (Path.GetRelativePath(root, file).Replace('\\', '/'), file));
    }

    /// <summary>The files that mention a class. The one that defines it counts if it also makes some.</summary>
    static ILookup<string, string> UsesInCode(List<(string Name, string Text)> files, HashSet<string> names)
    {
        var wanted = SearchValues.Create([.. names], StringComparison.Ordinal);
        return files.AsParallel().AsOrdered()
            .SelectMany(file => Mentioned(file.Text, wanted, names).Select(name => (Name: name, File: file.Name)))
            .ToLookup(static use => use.Name, static use => use.File);
    }

    static HashSet<string> Mentioned(string text, SearchValues<string> wanted, HashSet<string> names)
    {
        var found = new HashSet<string>();
        for (var at = 0; text.AsSpan(at).IndexOfAny(wanted) is >= 0 and var next;)
        {
            var start = at + next;
            // Takes the whole word from the hit on: in a search for Door, DoorFrame is read in
            // full and is not among the names, while BigDoor fails on the letter before it. This
            // also moves past the word, so that the loop advances.
            for (at = start; at < text.Length && IsLetter(text[at]);) at++;
            if ((start == 0 || !IsLetter(text[start - 1])) && !IsComment(text, start) && names.Contains(text[start..at])) found.Add(text[start..at]);
        }
        // The text searched for is also the end of a GetOrAdd call, so either call keeps the file
        // that defines the class; Singleton and typeof don't.
        found.RemoveWhere(name => Regex.IsMatch(text, $@"\bclass {name}\b") && !text.Contains($"Add<{name}>"));
        return found;
    }

    static bool IsLetter(char sign) => char.IsAsciiLetterOrDigit(sign) || sign == '_';

    /// <summary>
    /// Looks only at how the line begins, indented or not.
    /// </summary>
    static bool IsComment(string text, int at) => text.AsSpan(0, at) is var before && before[(before.LastIndexOf('\n') + 1)..].TrimStart().StartsWith("//");

    /// <summary>
    /// The capital must directly follow the opening bracket, so closing tags and lower-case
    /// elements are passed over.
    /// </summary>
    [GeneratedRegex(@"(?<=<)[A-Z][\w.]*")] private static partial Regex Element();

    /// <summary>A class that is put on an object, or that comes by itself as the only one of its kind.</summary>
    [GeneratedRegex(@"(?<=\b(?:(?:Add|GetOrAdd|Singleton)<|typeof\()(?:\w+\.)*)\w+(?=[>)])")] private static partial Regex Making();
}
