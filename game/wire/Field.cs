/*
 * Moves the tagged members of a message between the object and its wire bytes. Field.AllOf goes
 * through a type's properties by reflection, builds a One or a Many for each tagged one and puts
 * it at the index of its number, where Contract looks it up. Bind turns the accessors into typed
 * delegates and picks a Form, so that Read, Write and Clear work without reflection and leave the
 * bytes of a value to that Form.
 */
using System.Reflection;
using MatchCore;

namespace Wire;

/// <summary>One tagged member of a message.</summary>
abstract class Field
{
    protected int Number { get; private set; }

    public abstract void Read(object message, ref WireReader from);
    public abstract void Write(object message, WireWriter to);
    public abstract void Clear(object message);
    protected abstract void Bind(PropertyInfo property, TagAttribute tag, object fresh);

    /// <summary>The members of a message type, each at the place of its number.</summary>
    public static Field?[] AllOf(Type type)
    {
        // A number without a member stays null, so callers must test for it. The array grows on
        // demand: number 12 makes it 20 long.
        var fields = new Field?[8];
        var fresh = Activator.CreateInstance(type)!;
        foreach (var property in type.GetProperties())
        {
            if (property.GetCustomAttribute<TagAttribute>(inherit: false) is not { } tag) continue;
            if (tag.Number >= fields.Length) Array.Resize(ref fields, tag.Number + 8);
            if (fields[tag.Number] is not null) throw new InvalidOperationException($"{type} has two members with the number {tag.Number}.");
            fields[tag.Number] = For(property, tag, fresh);
        }
        return fields;
    }

    static Field For(PropertyInfo property, TagAttribute tag, object fresh)
    {
        var value = property.PropertyType;
        var kind = typeof(One<,>);
        // A generic property type is taken for a List, and its argument becomes the type of the
        // values. An enumeration in a list keeps its own type.
        if (value.IsGenericType) (kind, value) = (typeof(Many<,>), value.GetGenericArguments()[0]);
        else if (value.IsEnum) value = typeof(int);   // an enumeration's accessors also bind to its number, which spares a type for each

        var field = (Field)Activator.CreateInstance(kind.MakeGenericType(fresh.GetType(), value))!;
        field.Number = tag.Number;
        field.Bind(property, tag, fresh);
        return field;
    }

    protected InvalidDataException Unfit(object message, Width width) =>
        new($"Field {Number} of {message.GetType().Name} cannot be read from {width}.");
}

/// <summary>A member with one value.</summary>
sealed class One<TMessage, T> : Field where TMessage : class
{
    /// <summary>
    /// A message is read into the object that the member already holds, so a field that comes twice
    /// is merged; numbers and strings are replaced.
    /// </summary>
    static readonly bool Merges = !typeof(T).IsValueType && typeof(T) != typeof(string);

    Func<TMessage, T?> get = null!;
    Action<TMessage, T> set = null!;
    Form<T> form = null!;
    T? initial;
    bool always;

    public Func<TMessage, T?> Get => get;

    protected override void Bind(PropertyInfo property, TagAttribute tag, object fresh)
    {
        get = property.GetMethod!.CreateDelegate<Func<TMessage, T?>>();
        set = property.SetMethod!.CreateDelegate<Action<TMessage, T>>();
        form = Forms.Of<T>(tag.ZigZag);
        always = tag.Always;
        initial = get((TMessage)fresh);
    }

    public override void Read(object message, ref WireReader from)
    {
        if (from.Width != form.Width) throw Unfit(message, from.Width);
        var to = (TMessage)message;
        set(to, form.Read(ref from, Merges ? get(to) : default));
    }

    public override void Write(object message, WireWriter to)
    {
        var value = get((TMessage)message);
        // Null is left out even when always is set. A member that starts as 5 is left out at 5 but
        // written at 0, since the reader would otherwise keep 5.
        if (value is null || !always && EqualityComparer<T>.Default.Equals(value, initial)) return;
        form.Write(to, Number, value);
    }

    public override void Clear(object message)
    {
        var to = (TMessage)message;
        // A plain value returns to its initial one. A message is retired and its reference
        // dropped, because a pool may hand it out again.
        if (form.Retire is not { } retire) set(to, initial!);
        else if (get(to) is { } part)
        {
            retire(part);
            set(to, default!);
        }
    }
}

/// <summary>A member that is a list: written value by value, read also when all values stand in one block.</summary>
sealed class Many<TMessage, T> : Field where TMessage : class
{
    Func<TMessage, List<T>> get = null!;
    Form<T> form = null!;

    protected override void Bind(PropertyInfo property, TagAttribute tag, object fresh)
    {
        get = property.GetMethod!.CreateDelegate<Func<TMessage, List<T>>>();
        form = Forms.Of<T>(tag.ZigZag);
    }

    public override void Read(object message, ref WireReader from)
    {
        var list = get((TMessage)message);
        // Strings and messages have Block as their own width and end here, one for each field.
        // Numbers may also come packed: a block with the bytes 1, 2, 3 adds three varints.
        if (from.Width == form.Width) list.Add(form.Read(ref from, default));
        else if (from.Width != Width.Block) throw Unfit(message, from.Width);
        else for (var packed = from.Packed(form.Width); !packed.AtEnd;) list.Add(form.Read(ref packed, default));
    }

    public override void Write(object message, WireWriter to)
    {
        foreach (var value in get((TMessage)message)) form.Write(to, Number, value);
    }

    public override void Clear(object message)
    {
        var list = get((TMessage)message);
        if (form.Retire is { } retire) foreach (var part in list) retire(part);
        list.Clear();
    }
}
