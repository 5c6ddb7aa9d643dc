namespace QmCore.Data;

/// <summary>The column holds the path of an asset of this type. The content build refuses paths that lead nowhere.</summary>
/// <param name="type">A picture is a Sprite, a model or any other object a SceneObject, a scene a SceneFile.</param>
/// <param name="byPath">The game looks for the whole path only; else the last part, the name, will do where nothing lies at the path.</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AssetAttribute(Type type, bool byPath = false) : Attribute
{
    public Type Type => type;
    public bool ByPath => byPath;

    /// <summary>What the game puts before the column's text.</summary>
    public string Before { get; init; } = "";
}
