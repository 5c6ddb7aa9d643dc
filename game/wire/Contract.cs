using System.Collections.Concurrent;
using MatchCore;

namespace Wire;

/// <summary>All tagged members of one type, ready to be read and written.</summary>
sealed class Contract(Type type)
{
    static readonly ConcurrentDictionary<Type, Contract> Known = new();   // the core's events are decoded on its own thread

    Field?[]? fields;   // found when first needed: most tables are empty

    public Func<object> Create { get; set; } = () => Activator.CreateInstance(type)!;

    /// <summary>Takes a message back that nobody needs any more. Without it such a message is left alone.</summary>
    public Action<object>? TakeBack { get; set; }

    public static Contract Of(Type type) => Known.GetOrAdd(type, static type => new(type));

    public Field?[] Fields => fields ??= Field.AllOf(type);

    public void Read(object message, ReadOnlySpan<byte> bytes)
    {
        if (bytes.IsEmpty) return;
        var byNumber = Fields;
        var keeper = message as Extensible;
        var from = new WireReader(bytes);
        while (from.Next(out var number))
        {
            if (number < byNumber.Length && byNumber[number] is { } field)
            {
                field.Read(message, ref from);
                keeper?.HasRead(number);
                continue;
            }
            var unknown = from.Skip();
            keeper?.GetExtensionObject(true)!.Fields(unknown);
        }
    }

    public void Write(object message, WireWriter to)
    {
        foreach (var field in Fields) field?.Write(message, to);
        if (message is Extensible keeper && keeper.GetExtensionObject(false) is { } unknown) to.Fields(unknown.Bytes);
    }

    public void Clear(object message)
    {
        foreach (var field in Fields) field?.Clear(message);
        (message as Extensible)?.Forget();
    }

    public void Retire(object message)
    {
        if (TakeBack is not { } takeBack) return;
        if (message is Extensible { OnlyRead: > 0 and var number } envelope)   // the core's has a hundred members: looking at all takes 2 µs
        {
            Fields[number]!.Clear(message);
            envelope.Forget();
        }
        else Clear(message);
        takeBack(message);   // last, since another thread may take it at once
    }
}
