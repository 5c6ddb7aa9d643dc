using System.Collections.Concurrent;

namespace Wire;

/// <summary>All tagged members of one type, ready to be read and written.</summary>
sealed class Contract(Type type)
{
    static readonly ConcurrentDictionary<Type, Contract> Known = new();   // the core's events are decoded on its own thread

    Field?[]? fields;   // found when first needed: most tables are empty

    public Func<object> Create { get; set; } = () => Activator.CreateInstance(type)!;

    public static Contract Of(Type type) => Known.GetOrAdd(type, static type => new(type));

    public Field?[] Fields => fields ??= Field.AllOf(type);

    public void Read(object message, ReadOnlySpan<byte> bytes)
    {
        if (bytes.IsEmpty) return;
        var byNumber = Fields;
        var from = new WireReader(bytes);
        while (!from.AtEnd)
        {
            var start = from.Position;
            var (number, width) = from.Key();
            if (number < byNumber.Length && byNumber[number] is { } field)
            {
                field.Read(message, ref from, width);
                continue;
            }
            from.Skip(number, width);
            if (message is Extensible keeper) keeper.GetExtensionObject(true)!.Raw(from.Since(start));
        }
    }

    public void Write(object message, WireWriter to)
    {
        foreach (var field in Fields) field?.Write(message, to);
        if (message is Extensible keeper && keeper.GetExtensionObject(false) is { } unknown) to.Raw(unknown.Written);
    }
}
