/*
 * Reads the order of folders from a table in ARCHITECTURE.md, compiles the game's sources in
 * memory and lists the uses of names that a later folder declares. Compile gives the trees paths
 * relative to Root, FolderOf reads the folder from such a path, and Calls compares the folder
 * where a name is used with the one that declares it.
 */
using System.Runtime.CompilerServices;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Xunit;

namespace Tests.Game;

/// <summary>The folders of the game stand in an order, told by ARCHITECTURE.md. None calls one that stands after it.</summary>
public class LayerTests
{
    /// <summary>
    /// The first step up drops the file name, the other two leave tests/game.
    /// </summary>
    static readonly string Root = Path.GetFullPath(Path.Combine(Here(), "../../.."));

    static readonly string[] Usings =
    [
        "System", "System.Collections.Generic", "System.IO", "System.Linq", "System.Net.Http", "System.Threading", "System.Threading.Tasks", "Engine", "Vxf",
    ];

    [Fact]
    public void No_folder_of_the_game_calls_one_that_stands_after_it()
    {
        // Skips the heading and the rule below it, then takes what stands between the first
        // backticks of each row, without its slash.
        var order = File.ReadLines(Path.Combine(Root, "ARCHITECTURE.md"))
            .SkipWhile(static line => !line.StartsWith("| Folder of `game/`")).Skip(2).TakeWhile(static line => line.StartsWith('|'))
            .Select(static line => line.Split('`')[1].TrimEnd('/')).ToList();
        var code = Compile();
        // Folder 2 calling folder 4 is a mistake, 4 calling 2 is not. A caller missing from the
        // table is one too. Sorting keeps the message steady, as the trees are read in parallel.
        var mistakes = code.SyntaxTrees.AsParallel().SelectMany(tree => Calls(code, tree))
            .Where(call => order.IndexOf(call.From) < order.IndexOf(call.To) || !order.Contains(call.From))
            .Select(static call => $"{call.Place}: {call.From} calls {call.Name} of {call.To}").Distinct().Order().ToList();
        Assert.True(mistakes.Count == 0, string.Join(Environment.NewLine, mistakes));
    }

    static CSharpCompilation Compile()
    {
        var options = new CSharpParseOptions(LanguageVersion.Preview);
        var trees = Directory.GetFiles(Path.Combine(Root, "game"), "*.cs", SearchOption.AllDirectories).AsParallel()
            .Select(file => CSharpSyntaxTree.ParseText(File.ReadAllText(file), options, Path.GetRelativePath(Root, file)))
            .Append(CSharpSyntaxTree.ParseText(string.Concat(Usings.Select(static name => $"global using {name};")), options));
        // Game.dll is left out, or the game's types would come both from it and from the sources.
        var libraries = ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(static file => Path.GetFileName(file) != "Game.dll").Select(static file => MetadataReference.CreateFromFile(file));
        return CSharpCompilation.Create("game", trees, libraries, new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, allowUnsafe: true));
    }

    static IEnumerable<(string From, string To, string Place, string Name)> Calls(CSharpCompilation code, SyntaxTree tree)
    {
        if (FolderOf(tree) is not { } from) yield break;
        var model = code.GetSemanticModel(tree);
        // Library symbols have no declaring syntax and so fall out here. OriginalDefinition leads
        // from a constructed generic to its declaration.
        foreach (var name in tree.GetRoot().DescendantNodes().OfType<SimpleNameSyntax>())
            if (model.GetSymbolInfo(name).Symbol is { } symbol and not (INamespaceSymbol or ILocalSymbol or IParameterSymbol)
                && symbol.OriginalDefinition.DeclaringSyntaxReferences.Select(static declared => FolderOf(declared.SyntaxTree)).Distinct().ToList() is [{ } to] && to != from)   // a class that lies in several has members that tell
                yield return (from, to, $"{tree.FilePath}:{name.GetLocation().GetLineSpan().StartLinePosition.Line + 1}", symbol.Name);
    }

    static string Here([CallerFilePath] string file = "") => file;

    /// <summary>
    /// "game/ui/X.cs" gives "ui"; a file directly in game, or the tree of usings, which has no
    /// path, gives null.
    /// </summary>
    static string? FolderOf(SyntaxTree tree) => tree.FilePath.Replace('\\', '/').Split('/') is ["game", var folder, _, ..] ? folder : null;
}
