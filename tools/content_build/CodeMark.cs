using System.Reflection;
using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;
using System.Runtime.CompilerServices;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Engine;
using Engine.Content;
using Wire;

namespace ContentBuild;

/// <summary>Tells one version of a method from another, with all that it may call, wherever that stands. Comments don't matter, nor does any other code.</summary>
/// <remarks>
/// What a type overrides counts as called as soon as the type is mentioned, and so does what markup and tables set by name. Types that are
/// only found by their names stay unseen: a step that looks for some says so in <see cref="Step.Code"/> or <see cref="Step.Authors"/>.
/// </remarks>
public sealed partial class CodeMark
{
    const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;
    const byte TwoBytes = 0xFE;
    const int CorHeaderSize = 72;

    /// <summary>Here the search ends, for they lead everywhere: shapes, pictures and sounds only ask for their names.</summary>
    static readonly Type[] Beyond = [typeof(AssetKind), typeof(SceneObject), typeof(Component), typeof(Step)];

    static readonly Dictionary<int, OpCode> Codes = typeof(OpCodes).GetFields().Select(static field => (OpCode)field.GetValue(null)!).ToDictionary(static code => (int)(ushort)code.Value);

    readonly HashSet<Assembly> assemblies;
    readonly HashSet<MemberInfo> reached = [];
    readonly Queue<MethodBase> open = new();
    bool follows = true;
    readonly SortedSet<string> lines = new(StringComparer.Ordinal);

    CodeMark(params IEnumerable<Assembly> own) => assemblies = [.. own, typeof(CodeMark).Assembly, Step.Engine, Step.Core, Step.Game];

    public static string Of(Delegate start)
    {
        var mark = new CodeMark(start.Method.Module.Assembly);
        mark.Reach(start);
        while (mark.open.TryDequeue(out var method)) mark.Read(method);
        return mark.ToString();
    }

    /// <summary>The same for all that content sets by name: which components and rows there are, what they can take, and what they do with it.</summary>
    public static string OfAuthored(params IEnumerable<Assembly> code)
    {
        var mark = new CodeMark(code) { follows = false };
        foreach (var type in code.SelectMany(static part => part.GetTypes()))
        {
            var members = type.GetMembers(Own).Where(IsAuthored).ToList();
            if (members.Count == 0 && !type.IsSubclassOf(typeof(Component))) continue;
            mark.lines.Add($"{type} {type.BaseType} {string.Concat(members.Select(static member => $"{member} {Attributes(member)}"))}");
            foreach (var value in members.Select(ValueOf))
                if (value.IsEnum) mark.Reach(value);
                else if (value.GetMethod("Parse", [typeof(string)]) is { } reader) mark.Reach(reader);
            if (type.GetConstructor(Own & ~BindingFlags.Static, []) is { } maker) mark.Read(maker);
            foreach (var accessor in members.OfType<PropertyInfo>().SelectMany(static property => property.GetAccessors(nonPublic: true)))
                if (!accessor.IsDefined(typeof(CompilerGeneratedAttribute))) mark.Read(accessor);
        }
        mark.lines.UnionWith(Step.Engine.GetManifestResourceNames());   // shaders
        mark.Reach(typeof(LayerUtil));

        mark.follows = true;   // from what reads values; what members do with them leads everywhere
        while (mark.open.TryDequeue(out var method)) mark.Read(method);
        return mark.ToString();
    }

    /// <summary>What content writes for a member, once or as a list.</summary>
    static Type ValueOf(MemberInfo member)
    {
        var type = (member as PropertyInfo)?.PropertyType ?? ((FieldInfo)member).FieldType;
        return type.IsArray ? type.GetElementType()! : type.IsConstructedGenericType ? type.GenericTypeArguments[0] : type;
    }

    /// <summary>The same for a whole assembly, given as its file.</summary>
    public static string Of(byte[] assembly)
    {
        using var file = new PEReader(new MemoryStream(assembly));
        var (metadata, reader) = (file.PEHeaders.MetadataStartOffset, file.GetMetadataReader());
        assembly.AsSpan(metadata + reader.GetHeapMetadataOffset(HeapIndex.Guid), reader.GetHeapSize(HeapIndex.Guid)).Clear();   // its own number, another one after every comment
        var methods = file.PEHeaders.CorHeaderStartOffset + CorHeaderSize;   // they lie before the metadata
        return Convert.ToHexString(SHA256.HashData(assembly.AsSpan(methods..(metadata + file.PEHeaders.MetadataSize))));
    }

    public override string ToString()
    {
        var text = string.Join('\n', lines.Select(static line => FolderMark().Replace(line, "")).Order(StringComparer.Ordinal));
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
    }

    /// <summary>In the names of types that only one file sees: it stands for where that file lies.</summary>
    [GeneratedRegex("(?<=>)F[0-9A-F]{64}(?=__)")] private static partial Regex FolderMark();

    /// <summary>With what it was given to call.</summary>
    void Reach(Delegate called)
    {
        Reach(called.Method);
        if (called.Target is not { } holder) return;
        foreach (var other in holder.GetType().GetFields(Own & ~BindingFlags.Static).Select(field => field.GetValue(holder)).OfType<Delegate>()) Reach(other);
    }

    void Reach(MethodBase method)
    {
        if (method.DeclaringType is { } type && !Reach(type)) return;
        if (method.IsGenericMethod)
            foreach (var argument in method.GetGenericArguments()) Reach(argument);
        var written = method.Module.ResolveMethod(method.MetadataToken)!;   // once for all types that a generic one is used with
        if (reached.Add(written)) open.Enqueue(written);
    }

    /// <returns>Whether its methods are to be read.</returns>
    bool Reach(Type type)
    {
        if (type.HasElementType) return Reach(type.GetElementType()!);
        if (type.IsGenericParameter || Array.Exists(Beyond, type.IsAssignableTo)) return false;
        if (type.IsConstructedGenericType)
        {
            foreach (var argument in type.GetGenericArguments()) Reach(argument);
            type = type.GetGenericTypeDefinition();
        }
        var isRead = assemblies.Contains(type.Assembly);
        if (!reached.Add(type)) return isRead;
        if (isRead) ReadMembers(type);
        else lines.Add($"{type.Assembly} {type.Module.ModuleVersionId}");
        return isRead;
    }

    void ReadMembers(Type type)
    {
        if (type.BaseType is { } above) Reach(above);
        foreach (var field in type.GetFields(Own))
        {
            lines.Add($"{type} {field} {Attributes(field)} {(field.IsLiteral ? field.GetRawConstantValue() : "")}");
            if (field.FieldType.IsEnum || IsAuthored(field)) Reach(field.FieldType);
        }
        foreach (var property in type.GetProperties(Own))
        {
            lines.Add($"{type} {property} {Attributes(property)}");
            if (!property.PropertyType.IsEnum && !IsAuthored(property)) continue;
            Reach(property.PropertyType);
            foreach (var accessor in property.GetAccessors(nonPublic: true)) Reach(accessor);
        }
        foreach (var maker in type.GetConstructors(Own).Where(static maker => maker.GetParameters().Length == 0)) Reach(maker);
        foreach (var method in type.GetMethods(Own).Where(static method => method.IsVirtual)) Reach(method);
    }

    static string Attributes(MemberInfo member) => string.Concat(member.CustomAttributes);

    static bool IsAuthored(MemberInfo member) => member.IsDefined(typeof(AuthoredAttribute)) || member.IsDefined(typeof(TagAttribute));

    void Read(MethodBase method)
    {
        var text = new StringBuilder($"{method.DeclaringType} {method} ");
        if (method.GetMethodBody() is { } body)
        {
            text.AppendJoin(' ', body.LocalVariables).AppendJoin(' ', body.ExceptionHandlingClauses);
            ReadInstructions(method, body.GetILAsByteArray()!, text);
        }
        lines.Add(text.ToString());
    }

    /// <summary>Instructions name members by numbers that change with every other member, so their names are taken down instead.</summary>
    void ReadInstructions(MethodBase method, byte[] bytes, StringBuilder text)
    {
        var (ofType, ofMethod) = (method.DeclaringType?.GetGenericArguments(), method.IsGenericMethod ? method.GetGenericArguments() : null);
        for (var at = 0; at < bytes.Length;)
        {
            int value = bytes[at++];
            if (value == TwoBytes) value = value << 8 | bytes[at++];
            text.Append(' ').Append(value).Append(' ');
            var kind = Codes[value].OperandType;
            var size = kind switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + 4 * BitConverter.ToInt32(bytes, at),
                _ => 4,
            };
            switch (kind)
            {
                case OperandType.InlineString:
                    text.Append(method.Module.ResolveString(BitConverter.ToInt32(bytes, at)));
                    break;
                case OperandType.InlineMethod or OperandType.InlineField or OperandType.InlineType or OperandType.InlineTok:
                    var member = method.Module.ResolveMember(BitConverter.ToInt32(bytes, at), ofType, ofMethod)!;
                    text.Append(member.DeclaringType).Append(' ').Append(member);
                    if (!follows) break;
                    if (member is MethodBase called) Reach(called);
                    else Reach(member as Type ?? member.DeclaringType!);
                    break;
                case OperandType.InlineSig: break;   // only function pointers have one
                default:
                    text.Append(Convert.ToHexString(bytes, at, size));
                    break;
            }
            at += size;
        }
    }
}
