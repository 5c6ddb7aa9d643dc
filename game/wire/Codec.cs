using MatchCore;

namespace Wire;

/// <summary>
/// Turns objects whose members carry a <see cref="TagAttribute"/> into protocol-buffers bytes and back. It is our own
/// because tables are read while the player waits: the usual library needs 170 ms before its first message.
/// </summary>
public static class Codec
{
    public static byte[] Encode(object message)
    {
        var to = new WireWriter();
        Encode(message, to);
        return to.Bytes.ToArray();
    }

    public static void Encode(object message, WireWriter to) => Contract.Of(message.GetType()).Write(message, to);

    /// <summary>A message made of these bytes. Bytes that make no sense raise an <see cref="InvalidDataException"/>.</summary>
    public static T Decode<T>(ReadOnlySpan<byte> bytes) where T : class => (T)Decode(typeof(T), bytes);

    /// <inheritdoc cref="Decode{T}"/>
    public static object Decode(Type type, ReadOnlySpan<byte> bytes)
    {
        var contract = Contract.Of(type);
        var message = contract.Create();
        contract.Read(message, bytes);
        return message;
    }

    /// <summary>What stands in the bytes replaces the message's single members and is added to its lists; the rest stays.</summary>
    public static void DecodeInto(object message, ReadOnlySpan<byte> bytes) => Contract.Of(message.GetType()).Read(message, bytes);

    /// <summary>Reads the single member with this number.</summary>
    public static Func<TMessage, T?> Getter<TMessage, T>(int number) where TMessage : class =>
        ((One<TMessage, T>)Contract.Of(typeof(TMessage)).Fields[number]!).Get;

    /// <summary>Finds out how a type is written, on any thread; else the first message of it has to wait for that.</summary>
    public static void Prepare(Type type) => _ = Contract.Of(type).Fields;

    /// <summary>From now on messages of this type come from a pool, and go back to it with <see cref="Retire"/>.</summary>
    public static void Pool(Type type, Func<object> take, Action<object> takeBack) =>
        (Contract.Of(type).Create, Contract.Of(type).TakeBack) = (take, takeBack);

    /// <summary>
    /// Clears a message as it was decoded and gives it and all messages within it back to their pools. Those without a pool stay
    /// as they are.
    /// </summary>
    public static void Retire(object message) => Contract.Of(message.GetType()).Retire(message);
}
