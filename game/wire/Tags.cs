namespace Wire;

/// <summary>
/// A member of a message, with its number on the wire. Whole numbers are plain varints, and what equals the member's
/// value in a new object is left out.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public class TagAttribute(int number) : Attribute
{
    public int Number => number;

    /// <summary>Whole numbers in zigzag form, which keeps small negative ones short. Both sides must agree on it.</summary>
    public bool ZigZag { get; set; }

    /// <summary>Write the member also when it has its default.</summary>
    public bool Always { get; set; }
}

/// <summary>A column of a design table. Other than in core data its whole numbers are in zigzag form, and it is always written.</summary>
public sealed class ColumnAttribute : TagAttribute
{
    public ColumnAttribute(int number) : base(number) => ZigZag = Always = true;
}

/// <summary>A message that keeps the fields it does not know and writes them back.</summary>
public abstract class Extensible
{
    WireWriter? unknown;

    public WireWriter? GetExtensionObject(bool createIfMissing) => createIfMissing ? unknown ??= new() : unknown;
}
