namespace QmCore.Data;

/// <summary>The column holds the path of an asset of this type, whose last part is its name. The content build refuses paths that lead nowhere.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AssetAttribute(Type type) : Attribute
{
    public Type Type => type;
}
