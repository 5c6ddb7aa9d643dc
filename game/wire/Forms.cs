using System.Runtime.CompilerServices;
using System.Text;

namespace Wire;

delegate T Reading<T>(ref WireReader from, T? old);

/// <summary>How one kind of value looks on the wire.</summary>
/// <param name="retire">Gives a message back to where it came from; other values have none.</param>
sealed class Form<T>(Width width, Reading<T> read, Action<WireWriter, T> write, Action<T>? retire = null)
{
    public readonly Width Width = width;
    public readonly Reading<T> Read = read;
    public readonly Action<WireWriter, T> Write = write;
    public readonly Action<T>? Retire = retire;
}

static class Forms
{
    static readonly Form<int> Int = new(Width.Varint, (ref from, _) => (int)from.Varint(), (to, value) => to.Varint((ulong)value));
    static readonly Form<uint> UInt = new(Width.Varint, (ref from, _) => (uint)from.Varint(), (to, value) => to.Varint(value));
    static readonly Form<long> Long = new(Width.Varint, (ref from, _) => (long)from.Varint(), (to, value) => to.Varint((ulong)value));
    static readonly Form<int> FoldedInt = new(Width.Varint, (ref from, _) => (int)Unfold(from.Varint()), (to, value) => to.Varint((uint)(value << 1 ^ value >> 31)));
    static readonly Form<long> FoldedLong = new(Width.Varint, (ref from, _) => Unfold(from.Varint()), (to, value) => to.Varint((ulong)(value << 1 ^ value >> 63)));
    static readonly Form<bool> Bool = new(Width.Varint, (ref from, _) => from.Varint() != 0, (to, value) => to.Varint(value ? 1u : 0));
    static readonly Form<float> Float = new(Width.Four, (ref from, _) => BitConverter.UInt32BitsToSingle(from.Four()), (to, value) => to.Four(BitConverter.SingleToUInt32Bits(value)));
    static readonly Form<string> Text = new(Width.Block, (ref from, _) => Encoding.UTF8.GetString(from.Block()), (to, value) => to.Text(value));

    public static Form<T> Of<T>(bool zigZag)
    {
        var type = typeof(T);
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
        return new(Width.Varint, Read, (to, value) => to.Varint((ulong)Unsafe.As<T, int>(ref value)));

        static T Read(ref WireReader from, T? _)
        {
            var number = (int)from.Varint();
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
            contract.Read(message, from.Block());
            return (T)message;
        }

        void Write(WireWriter to, T value)
        {
            contract ??= Contract.Of(typeof(T));
            var start = to.Written.Length;
            contract.Write(value!, to);
            to.CloseBlock(start);
        }
    }

    static long Unfold(ulong folded) => (long)(folded >> 1) ^ -(long)(folded & 1);
}
