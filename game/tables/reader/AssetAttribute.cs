namespace QmCore.Data;

/// <summary>The column holds the path of an asset of this type. The content build refuses paths that lead nowhere.</summary>
/// <param name="type">A picture is a Sprite, a model or any other object a SceneObject, a scene a SceneFile.</param>
/// <param name="byPath">The game looks for the whole path; else only its last part counts, the name.</param>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AssetAttribute(Type type, bool byPath = false) : Attribute
{
    public Type Type => type;

    /// <summary>The part of a path that the game looks for.</summary>
    public string AddressIn(string path) => byPath ? path : path[(path.LastIndexOf('/') + 1)..];
}
