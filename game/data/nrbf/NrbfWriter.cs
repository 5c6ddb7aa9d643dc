/*
 * Turns an object into bytes in one pass. Write makes a writer for that one call; WriteAll puts
 * down the header, the library and the root, and WriteObject and WriteValue call each other to go
 * down through the members. An array met on the way leaves only a reference and waits in a queue,
 * which is emptied after the root and may grow meanwhile. Records share one run of ids, and a
 * class is described only with its first object, so the order of writing matters.
 */
using System.Text;

namespace Nrbf;

/// <summary>Writes one object with all that it holds as an MS-NRBF stream.</summary>
/// <remarks>Objects lie where they are referred to, except arrays, which the format wants after the object that names them.</remarks>
public sealed class NrbfWriter
{
    /// <summary>
    /// The numbers go into the stream as they stand, so a new name must not shift those after it:
    /// Class is 5, Text 6, Null 10, End 11.
    /// </summary>
    enum Record : byte { Header, ClassWithId, SystemClass = 4, Class, Text, Array, Reference = 9, Null, End, Library, PrimitiveArray = 15, TextArray = 17 }
    enum Kind : byte { Primitive, Text, Object, SystemClass, Class, TextArray = 6, PrimitiveArray }

    /// <summary>What the format calls a primitive: its number there, and how it is written.</summary>
    static readonly Dictionary<Type, (byte Number, Action<BinaryWriter, object> Write)> Primitives = new()
    {
        [typeof(bool)] = (1, static (to, value) => to.Write((bool)value)),
        [typeof(byte)] = (2, static (to, value) => to.Write((byte)value)),
        [typeof(double)] = (6, static (to, value) => to.Write((double)value)),
        [typeof(short)] = (7, static (to, value) => to.Write((short)value)),
        [typeof(int)] = (8, static (to, value) => to.Write((int)value)),
        [typeof(long)] = (9, static (to, value) => to.Write((long)value)),
        [typeof(float)] = (11, static (to, value) => to.Write((float)value)),
        [typeof(uint)] = (15, static (to, value) => to.Write((uint)value)),
        [typeof(ulong)] = (16, static (to, value) => to.Write((ulong)value)),
    };

    const int Root = 1, Library = 2;

    readonly MemoryStream stream = new();
    readonly BinaryWriter to;
    /// <summary>
    /// The id of the object with which a class was described. NrbfClass.Of gives the same instance
    /// for a type again, so it can serve as the key.
    /// </summary>
    readonly Dictionary<NrbfClass, int> told = [];
    readonly Queue<(int Id, Array Array)> arrays = [];
    /// <summary>
    /// Starts at the library's id, so that the first thing within the root gets 3.
    /// </summary>
    int lastId = Library;

    NrbfWriter() => to = new BinaryWriter(stream, Encoding.UTF8);

    public static byte[] Write(object root)
    {
        var writer = new NrbfWriter();
        writer.WriteAll(root);
        return writer.stream.ToArray();
    }

    void WriteAll(object root)
    {
        Begin(Record.Header, Root);
        to.Write(-1);
        to.Write(1);   // the format's version
        to.Write(0);
        Begin(Record.Library, Library);
        to.Write(NrbfClass.Library);
        WriteObject(root, root.GetType(), Root);
        while (arrays.TryDequeue(out var next)) WriteArray(next.Id, next.Array);
        to.Write((byte)Record.End);
    }

    void Begin(Record record, int id)
    {
        to.Write((byte)record);
        to.Write(id);
    }

    void WriteValue(object? value, Type type)
    {
        // The description of the class or array has told the type already, so a primitive has no
        // record byte: an int is just four bytes.
        if (Primitives.TryGetValue(type, out var primitive)) primitive.Write(to, value!);
        else if (value is null) to.Write((byte)Record.Null);
        else if (value is string text)
        {
            Begin(Record.Text, ++lastId);
            to.Write(text);
        }
        else if (value is Array array)
        {
            // The array's own record takes this same id when its turn in the queue comes.
            Begin(Record.Reference, ++lastId);
            arrays.Enqueue((lastId, array));
        }
        else WriteObject(value, type, ++lastId);
    }

    /// <summary>
    /// What is held in two places is written twice, under two ids, so an object must not lead back
    /// to itself.
    /// </summary>
    void WriteObject(object value, Type type, int id)
    {
        var form = NrbfClass.Of(type);
        if (told.TryGetValue(form, out var like))
        {
            Begin(Record.ClassWithId, id);
            to.Write(like);
        }
        else
        {
            // Noted before the members are written, so that an object of the same class within
            // this one finds it. If the first has id 3, a later one with id 7 becomes ClassWithId,
            // 7, 3 and its values.
            told[form] = id;
            Describe(form, id);
        }
        var values = form.Take(value);
        for (var i = 0; i < values.Length; i++) WriteValue(values[i], form.Members[i].Type);
    }

    void Describe(NrbfClass form, int id)
    {
        Begin(form.IsOwn ? Record.Class : Record.SystemClass, id);
        to.Write(form.Name);
        to.Write(form.Members.Length);
        foreach (var member in form.Members) to.Write(member.Name);
        foreach (var member in form.Members) to.Write((byte)KindOf(member.Type));
        // The format wants the kinds together before their details. For a list of int the kinds
        // are 7, 0, 0, and then 8, 8, 8 follow.
        foreach (var member in form.Members) DescribeMore(member.Type);
        if (form.IsOwn) to.Write(Library);
    }

    /// <summary>
    /// NrbfClass.Of comes last, since it would take a string or an int for a class. An array goes
    /// by its elements.
    /// </summary>
    static Kind KindOf(Type type) => Primitives.ContainsKey(type) ? Kind.Primitive
        : type == typeof(string) ? Kind.Text
        : type == typeof(object) ? Kind.Object
        : type == typeof(string[]) ? Kind.TextArray
        : type.IsArray && Primitives.ContainsKey(type.GetElementType()!) ? Kind.PrimitiveArray
        : NrbfClass.Of(type.GetElementType() ?? type).IsOwn ? Kind.Class : Kind.SystemClass;

    /// <summary>
    /// Writes nothing for Text, Object and TextArray, which need no details.
    /// </summary>
    void DescribeMore(Type type)
    {
        var kind = KindOf(type);
        var single = type.GetElementType() ?? type;
        if (kind is Kind.Primitive or Kind.PrimitiveArray) to.Write(Primitives[single].Number);
        if (kind is Kind.Class or Kind.SystemClass) to.Write(NrbfClass.Of(single).Name + (type.IsArray ? "[]" : ""));
        if (kind is Kind.Class) to.Write(Library);
    }

    void WriteArray(int id, Array array)
    {
        var type = array.GetType().GetElementType()!;
        var isPrimitive = Primitives.ContainsKey(type);
        Begin(isPrimitive ? Record.PrimitiveArray : type == typeof(string) ? Record.TextArray : Record.Array, id);
        if (!isPrimitive && type != typeof(string))
        {
            to.Write((byte)0);   // of one dimension,
            to.Write(1);         // which the format wants told again
        }
        to.Write(array.Length);
        if (isPrimitive) to.Write(Primitives[type].Number);
        else if (type != typeof(string))
        {
            to.Write((byte)KindOf(type));
            DescribeMore(type);
        }
        // Bytes go out in one piece, with no length of their own, just as the loop would give
        // them. In other arrays a null string or object takes a Null record, so the count still
        // matches the length.
        if (array is byte[] bytes) to.Write(bytes);
        else foreach (var value in array) WriteValue(value, type);
    }
}
