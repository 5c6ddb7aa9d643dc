namespace QmCore.Data;

/// <summary>
/// The column names a row of another table by its key: as a number, a text or a list of either. 0 and below, and no text, name none.
/// The content build refuses names that lead nowhere.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class RowOfAttribute(Type row) : Attribute
{
    public Type Row => row;
}
