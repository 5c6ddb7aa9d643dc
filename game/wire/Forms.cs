/*
 * Pairs each kind of value with its wire width and the functions that read, write and, for
 * messages, retire it. One and Many ask Forms.Of for a Form when they are bound and then call its
 * delegates for each value. Simple kinds share static Forms, while enumerations and messages get a
 * new one at each call. A message's Form leads back into Contract, which handles nested messages
 * that way.
 */
using System.Runtime.CompilerServices;
using MatchCore;

namespace Wire;

/// <summary>
/// The reader goes by reference, since it is a struct whose position must move for the caller. Only
/// messages use the old value, to merge into it.
/// </summary>
delegate T Reading<T>(ref WireReader from, T? old);

/// <summary>How one kind of value looks on the wire.</summary>
/// <param name="retire">Gives a message back to where it came from; other values have none.</param>
sealed class Form<T>(Width width, Reading<T> read, Action<WireWriter, int, T> write, Action<T>? retire = null)
{
    public readonly Width Width = width;
    public readonly Reading<T> Read = read;
    public readonly Action<WireWriter, int, T> Write = write;
    public readonly Action<T>? Retire = retire;
}

static class Forms
{
    static readonly Form<int> Int = new(Width.Varint, (ref from, _) => from.Int(), (to, tag, value) => to.Int(tag, value));
    static readonly Form<uint> UInt = new(Width.Varint, (ref from, _) => (uint)from.Long(), (to, tag, value) => to.Long(tag, value));
    static readonly Form<long> Long = new(Width.Varint, (ref from, _) => from.Long(), (to, tag, value) => to.Long(tag, value));
    /// <summary>
    /// The uint cast keeps the upper half of the long zero. Without it int.MinValue would fold to
    /// -1 as a long and be read back as 0.
    /// </summary>
    static readonly Form<int> FoldedInt = new(Width.Varint, (ref from, _) => (int)Unfold(from.Long()), (to, tag, value) => to.Long(tag, (uint)(value << 1 ^ value >> 31)));
    static readonly Form<long> FoldedLong = new(Width.Varint, (ref from, _) => Unfold(from.Long()), (to, tag, value) => to.Long(tag, value << 1 ^ value >> 63));
    static readonly Form<bool> Bool = new(Width.Varint, (ref from, _) => from.Bool(), (to, tag, value) => to.Bool(tag, value));
    static readonly Form<float> Float = new(Width.Four, (ref from, _) => from.Float(), (to, tag, value) => to.Float(tag, value));
    static readonly Form<string> Text = new(Width.Block, (ref from, _) => from.Text(), (to, tag, value) => to.Text(tag, value));

    public static Form<T> Of<T>(bool zigZag)
    {
        var type = typeof(T);
        // The zigZag flag matters for int and long alone. A type that is not named here is taken
        // for a message.
        return (Form<T>)(
            type == typeof(int) ? zigZag ? FoldedInt : Int :
            type == typeof(string) ? Text :
            type == typeof(float) ? Float :
            type == typeof(bool) ? Bool :
            type == typeof(uint) ? UInt :
            type == typeof(long) ? zigZag ? FoldedLong : Long :
            type.IsEnum ? Choice<T>() :
            (object)Message<T>());
    }

    static Form<T> Choice<T>()
    {
        // Reinterprets the bits without boxing, which requires an enumeration that is four bytes
        // wide.
        return new(Width.Varint, Read, (to, tag, value) => to.Int(tag, Unsafe.As<T, int>(ref value)));

        static T Read(ref WireReader from, T? _)
        {
            var number = from.Int();
            return Unsafe.As<int, T>(ref number);
        }
    }

    static Form<T> Message<T>()
    {
        Contract? contract = null;   // asked for only when such a message comes: a level has thirty kinds of parts and uses few
        return new(Width.Block, Read, Write, part => (contract ??= Contract.Of(typeof(T))).Retire(part!));

        T Read(ref WireReader from, T? old)
        {
            contract ??= Contract.Of(typeof(T));
            var message = old ?? contract.Create();
            contract.Read(message, from.Bytes());
            return (T)message;
        }

        void Write(WireWriter to, int tag, T value)
        {
            contract ??= Contract.Of(typeof(T));
            var open = to.Open(tag);
            contract.Write(value!, to);
            to.Close(open);
        }
    }

    /// <summary>
    /// Undoes the zigzag: 5 is odd, so its half, 2, is flipped by -1 to -3, while 4 gives 2. The
    /// shift is unsigned because a folded value may have its top bit set.
    /// </summary>
    static long Unfold(long folded) => folded >>> 1 ^ -(folded & 1);
}
