using MatchCore;

namespace Wire;

/// <summary>
/// A member of a message, with its number on the wire. Whole numbers are plain varints, and what equals the member's
/// value in a new object is left out.
/// </summary>
/// <param name="zigZag">Whole numbers in zigzag form, which keeps small negative ones short. Both sides must agree on it.</param>
/// <param name="always">Write the member also when it has its default.</param>
[AttributeUsage(AttributeTargets.Property)]
public class TagAttribute(int number, bool zigZag = false, bool always = false) : Attribute
{
    public int Number => number;
    public bool ZigZag => zigZag;
    public bool Always => always;
}

/// <summary>A column of a design table. Other than in core data its whole numbers are in zigzag form, and it is always written.</summary>
public sealed class ColumnAttribute(int number) : TagAttribute(number, zigZag: true, always: true);

/// <summary>A message that keeps the fields it does not know and writes them back.</summary>
public abstract class Extensible
{
    WireWriter? unknown;

    public WireWriter? GetExtensionObject(bool createIfMissing) => createIfMissing ? unknown ??= new(64) : unknown;

    /// <summary>Makes every member as in a new message. Messages within it go back to where they came from.</summary>
    public void Clear() => Contract.Of(GetType()).Clear(this);

    /// <summary>The member that was read, if it was just one; 0 before, -1 for several.</summary>
    internal int OnlyRead { get; private set; }

    internal void HasRead(int number) => OnlyRead = OnlyRead == 0 || OnlyRead == number ? number : -1;

    internal void Forget()
    {
        OnlyRead = 0;
        unknown?.Clear();
    }
}
