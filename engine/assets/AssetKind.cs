using System.Xml.Linq;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using Engine.Sound;

namespace Engine.Content;

/// <summary>A kind of asset: which sources it is made of, what it becomes, and how it is read.</summary>
public sealed class AssetKind
{
    /// <summary>All kinds. Where an untyped question has several answers, the first kind counts.</summary>
    static readonly List<AssetKind> All =
    [
        //             name        sources             reader
        Of<SceneObject>("template", "",                static file => Markup.Study(file.Xml), static (file, root) => Markup.Template(file, (XElement)root)),
        Of<SceneFile>( "scene",    "",                 static file => Markup.Study(file.Xml), static (file, root) => new SceneFile(file, (XElement)root)),
        OfXml(         "clip",     "clips/**.xml",     static (file, root) => Clip.Read(root, file.Refer<Sprite>), isPlain: true),
        OfXml(         "animator", "animators/**.xml", static (file, root) => AnimatorData.Read(root, file.Refer<Clip>)),
        OfXml(         "skeleton", "skeletons/**.xml", static (file, root) => SkeletonReader.Read(root, file.Refer<Sprite>)),
        Of<Texture>(   "texture",  "",                 PictureFiles.Texture, outline: PictureFiles.Outline),
        Of<Sprite>(    "sprite",   "",                 static file => file.Details, PictureFiles.Sprite),
        Of<Film>(      "film",     "",                 PictureFiles.Film),
        OfXml(         "material", "materials/**.xml", MaterialFile.Read),
        Of<Mesh>(      "mesh",     "",                 MeshFile.Read),
        Of<NavMap>(    "ground",   "",                 NavMap.Read),
        Of<AudioClip>( "sound",    "",                 static file => SoundFile.Read(file.Name, () => File.OpenRead(file.Location))),
        OfXml(         "bank",     "sounds/banks/**.xml", SoundBank.Read),
        Of<Texts>(     "texts",    "texts/**.txt",     Texts.Read),
        Of<DataFile>(  "data",     "",                 DataFile.Read),
        Of<DataFile>(  "script",   "lua/**.lua",       DataFile.Read),
        Of<DataFile>(  "settings", "settings/**.*",    DataFile.Read),
        Of<DataFile>(  "shader",   "shaders/**.glsl",  DataFile.Read),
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

    /// <summary>Makes an asset that is there at once, while its file is still being read. None where that isn't possible.</summary>
    public Func<ContentFile, Task<object>, object?>? Outline { get; init; }

    /// <summary>Whether one that refers to nothing can be made on any thread.</summary>
    public bool IsPlain { get; init; }

    /// <summary>For kinds that only the game knows; it adds them before it loads anything.</summary>
    public static void Add(AssetKind kind) => All.Add(kind);

    internal int Order => All.IndexOf(this);

    public static AssetKind Named(string name) =>
        All.Find(kind => kind.Name == name) ?? throw new ArgumentException($"There is no kind of asset \"{name}\".");

    public static AssetKind For(Type type) =>
        All.Find(kind => type.IsAssignableFrom(kind.Type)) ?? throw new ArgumentException($"No kind of asset gives a {type.Name}.");

    /// <summary>A kind that is read on any thread and, where it refers to others, built on the main thread.</summary>
    public static AssetKind Of<T>(
        string name, string sources, Func<ContentFile, object> read, Func<ContentFile, object, object>? build = null,
        bool isPlain = false, Func<ContentFile, Task<object>, object?>? outline = null) =>
        new() { Name = name, Type = typeof(T), Sources = sources, Read = read, Build = build, IsPlain = isPlain, Outline = outline };

    /// <summary>A kind made of an XML file that may refer to other assets.</summary>
    public static AssetKind OfXml<T>(string name, string sources, Func<ContentFile, XElement, T> build, bool isPlain = false) where T : class =>
        Of<T>(name, sources, static file => file.Xml, (file, root) => build(file, (XElement)root), isPlain);
}
