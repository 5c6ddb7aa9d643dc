using Engine;
using Engine.Content;
using Engine.Drawing;

namespace ContentBuild;

/// <summary>A file of the content folder, as the build reads it.</summary>
/// <param name="root">The content folder.</param>
/// <param name="relative">The file seen from there, with its ending: "lua/Booter.lua".</param>
public sealed class Source(string root, string relative) : ContentFile(System.IO.Path.ChangeExtension(relative, null))
{
    readonly List<Reference> references = [];

    public string Relative { get; } = relative;
    public override string Location { get; } = System.IO.Path.GetFullPath(relative, root);

    /// <summary>The text, with the colours of the palette filled in.</summary>
    protected override TextReader Open() => new StringReader(Palette.Resolve(Plain, this, root));

    /// <summary>The same, with the colours of one look where it leaves the look open: "var(--*-face)".</summary>
    public string TextIn(string look) => Palette.Resolve(Plain.Replace("var(--*-", $"var(--{look}-"), this, root);

    string Plain => File.ReadAllText(Location);

    /// <summary>What the file refers to, noted while it was read.</summary>
    public IReadOnlyList<Reference> References => references;

    /// <summary>Gives the templates of this build, where a step knows them.</summary>
    public Func<string, SceneObject?>? Templates { get; set; }

    /// <summary>Gives the shapes of this build, for steps that look at them.</summary>
    public Func<string, Mesh?>? Meshes { get; set; }

    /// <summary>Another file of the content folder.</summary>
    public Source Beside(string other) => new(root, other);

    /// <summary>All XML files in a folder of the content.</summary>
    public IReadOnlyList<Source> In(string folder)
    {
        var place = System.IO.Path.Combine(root, folder);
        if (!Directory.Exists(place)) return [];
        return [.. Directory.EnumerateFiles(place, "*.xml", SearchOption.AllDirectories).Select(file => Beside(System.IO.Path.GetRelativePath(root, file).Replace('\\', '/')))];
    }

    public override object? Refer(Type type, string address, int line)
    {
        references.Add(new Reference(AssetKind.For(type).Name, address, Location, line));
        return type == typeof(SceneObject) ? Templates?.Invoke(address) : type == typeof(Mesh) ? Meshes?.Invoke(address) : null;
    }

    /// <summary>Notes a reference of a table.</summary>
    public void Refer(Type type, string path, int line, bool nameSuffices) => references.Add(new Reference(AssetKind.For(type).Name, path, Location, line, nameSuffices));
}

/// <summary>One asset's mention of another, checked when all are known.</summary>
/// <param name="NameSuffices">Where nothing lies at the address, its last part counts.</param>
public sealed record Reference(string Kind, string Address, string File, int Line, bool NameSuffices = false);
