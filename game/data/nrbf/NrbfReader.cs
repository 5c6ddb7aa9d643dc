using System.Formats.Nrbf;
using System.Runtime.Serialization;

namespace Nrbf;

/// <summary>Makes objects of what <see cref="NrbfWriter"/> has written. The reader's caller says which classes there are, never the file.</summary>
public sealed class NrbfReader
{
    /// <summary>How many objects and array places may still come: a small file must not fill the memory.</summary>
    long left;

    /// <exception cref="Exception">The content is damaged or holds something else.</exception>
    public static T Read<T>(byte[] content) where T : class
    {
        var root = NrbfDecoder.DecodeClassRecord(new MemoryStream(content));
        return (T)new NrbfReader { left = content.Length }.ReadObject(root, typeof(T));
    }

    object ReadObject(ClassRecord record, Type type)
    {
        Count(1);
        var form = NrbfClass.Of(type);
        if (record.TypeName.FullName != form.Name) throw new SerializationException($"There is a {record.TypeName.FullName} in place of a {form.Name}.");
        return form.Make(Array.ConvertAll(form.Members, member => record.HasMember(member.Name) ? ReadValue(record.GetRawValue(member.Name), member.Type) : null));
    }

    object? ReadValue(object? value, Type type) => value switch
    {
        null => null,
        ClassRecord record => ReadObject(record, type),
        ArrayRecord array => ReadArray(array, type.GetElementType() ?? throw new SerializationException($"There is an array in place of a {type}.")),
        _ when value.GetType() == type => value,
        _ => throw new SerializationException($"There is a {value.GetType()} in place of a {type}."),
    };

    Array ReadArray(ArrayRecord record, Type type)
    {
        Count(record.Lengths[0]);
        if (record is not SZArrayRecord<SerializationRecord> objects) return record.GetArray(type.MakeArrayType(), allowNulls: false);
        var array = Array.CreateInstance(type, objects.Length);
        var records = objects.GetArray(allowNulls: false);
        for (var i = 0; i < records.Length; i++) array.SetValue(ReadValue(records[i], type), i);
        return array;
    }

    void Count(long more)
    {
        left -= more;
        if (left < 0) throw new SerializationException("It claims to hold more than its length allows.");
    }
}
