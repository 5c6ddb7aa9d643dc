namespace QmCore.Data;

/// <summary>The column holds the address of an asset of this type. The content build refuses addresses that lead nowhere.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class AssetAttribute(Type type) : Attribute
{
    public Type Type => type;
}
