using System.Xml.Linq;

namespace Engine.Content;

/// <summary>A kind of asset: which sources it is made of, what it becomes, and how it is read.</summary>
public sealed class AssetKind
{
    /// <summary>All kinds. Where an untyped question has several answers, the first kind counts.</summary>
    static readonly List<AssetKind> All =
    [
        //             name       sources             reader
        OfMarkup("template", Markup.Template),
        OfMarkup("scene",    static (file, root) => new SceneFile(file, root)),
        Of<DataFile>("data",     "",                 Data),
        Of<DataFile>("script",   "lua/**.lua",       Data),
        Of<DataFile>("shader",   "shaders/**.glsl",  Data),
        Of<DataFile>("texts",    "texts/**.txt",     Data),
    ];

    public static IReadOnlyList<AssetKind> Known => All;

    public required string Name { get; init; }
    public required Type Type { get; init; }

    /// <summary>The files that are assets of this kind as they stand; empty where a step of the content build makes them.</summary>
    public required string Sources { get; init; }

    /// <summary>Reads the file, on any thread.</summary>
    public required Func<ContentFile, object> Read { get; init; }

    /// <summary>Makes the asset of what was read, on the main thread, when all that it refers to is loaded.</summary>
    public Func<ContentFile, object, object>? Build { get; init; }

    /// <summary>For kinds that only the game knows; it adds them before it loads anything.</summary>
    public static void Add(AssetKind kind) => All.Add(kind);

    internal int Order => All.IndexOf(this);

    public static AssetKind Named(string name) =>
        All.Find(kind => kind.Name == name) ?? throw new ArgumentException($"There is no kind of asset \"{name}\".");

    public static AssetKind For(Type type) =>
        All.Find(kind => type.IsAssignableFrom(kind.Type)) ?? throw new ArgumentException($"No kind of asset gives a {type.Name}.");

    public static AssetKind Of<T>(string name, string sources, Func<ContentFile, T> read) where T : class =>
        new() { Name = name, Type = typeof(T), Sources = sources, Read = read };

    static AssetKind OfMarkup<T>(string name, Func<ContentFile, XElement, T> build) where T : class =>
        new() { Name = name, Type = typeof(T), Sources = "", Read = static file => file.Xml, Build = (file, root) => build(file, (XElement)root) };

    static DataFile Data(ContentFile file) => new(file.Name, file.Bytes);
}
