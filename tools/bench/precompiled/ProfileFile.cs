/*
 * Turns a list of methods into a small assembly whose IL is a list to be read, not a computation.
 * Write runs it all on one instance: a method is defined for each group, then one that lists the
 * groups, and Save puts the rest around them. The Name overloads turn methods, types and
 * assemblies into metadata handles, and Say spells types inside signatures; the two call each
 * other for nested types. All of them add to one metadata builder and one stream of bodies, so an
 * instance serves for a single file.
 */
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Bench;

/// <summary>Writes a profile as the compiler takes it: an assembly that names methods and never runs.</summary>
/// <remarks>Its method "AssemblyDictionary" names groups by the assemblies that they speak of; each group names its methods, and how much they are used.</remarks>
sealed class ProfileFile
{
    readonly MetadataBuilder metadata = new();
    readonly MethodBodyStreamEncoder bodies = new(new BlobBuilder());
    readonly Dictionary<string, AssemblyReferenceHandle> assemblies = [];
    /// <summary>
    /// Adding a reference makes a new row even for a type named before, so the handles are kept
    /// here and in the dictionary above.
    /// </summary>
    readonly Dictionary<Type, EntityHandle> types = [];

    public static void Write(IEnumerable<NamedMethod> methods, string file)
    {
        var made = new ProfileFile();
        // ToList makes the groups now and once, so their handles exist when the dictionary's body
        // asks for them.
        var groups = methods.GroupBy(static method => method.Assemblies).Select(group => (group.Key, Method: made.AddGroup(group))).ToList();
        made.Define("AssemblyDictionary", code =>
        {
            foreach (var (key, method) in groups)
            {
                code.LoadString(made.metadata.GetOrAddUserString(key));
                code.OpCode(ILOpCode.Ldtoken);
                code.Token(method);
                code.OpCode(ILOpCode.Pop);
            }
        });
        made.Save(file);
    }

    /// <summary>
    /// An entry is the method's token, a label and its weight, closed by a Pop. NamedMethod carries
    /// no counts, so all weigh 1.
    /// </summary>
    MethodDefinitionHandle AddGroup(IEnumerable<NamedMethod> methods) => Define("Group", code =>
    {
        foreach (var method in methods)
        {
            code.OpCode(ILOpCode.Ldtoken);
            code.Token(Name(method));
            code.LoadString(metadata.GetOrAddUserString("ExclusiveWeight"));
            code.LoadConstantI4(1);
            code.OpCode(ILOpCode.Pop);
        }
    });

    /// <summary>
    /// The body is finished in a buffer of its own before it joins the shared stream. Rows are
    /// numbered in the order of calls: after two groups, the dictionary is method 3.
    /// </summary>
    MethodDefinitionHandle Define(string name, Action<InstructionEncoder> write)
    {
        var code = new InstructionEncoder(new BlobBuilder());
        write(code);
        code.OpCode(ILOpCode.Ret);
        var signature = new BlobBuilder();
        new BlobEncoder(signature).MethodSignature().Parameters(0, static result => result.Void(), static _ => { });
        return metadata.AddMethodDefinition(
            MethodAttributes.Public | MethodAttributes.Static, MethodImplAttributes.IL,
            metadata.GetOrAddString(name), metadata.GetOrAddBlob(signature), bodies.AddMethodBody(code), default);
    }

    /// <summary>
    /// The signature comes from the open definition, since a reference must match that and not the
    /// chosen types: List&lt;int&gt;.Add is named on List&lt;int&gt;, but takes "type parameter 0".
    /// For Select&lt;int, string&gt;, a specification with the two types of Own is wrapped around
    /// the plain reference.
    /// </summary>
    EntityHandle Name(NamedMethod method)
    {
        var (written, signature) = (method.Written, new BlobBuilder());
        var takes = written.GetParameters();
        var types = written.IsGenericMethod ? written.GetGenericArguments().Length : 0;
        new BlobEncoder(signature).MethodSignature(default, types, !written.IsStatic).Parameters(takes.Length, out var result, out var parameters);
        // A constructor is no MethodInfo, so it too returns void here.
        if (written is not MethodInfo { ReturnParameter: var back } || back.ParameterType == typeof(void)) result.Void();
        else
        {
            // Modifiers stand before the type in the blob, so they have to be written first.
            Modify(result.CustomModifiers(), back);
            Say(result.Type(back.ParameterType.IsByRef), back.ParameterType);
        }
        foreach (var taken in takes)
        {
            var parameter = parameters.AddParameter();
            Modify(parameter.CustomModifiers(), taken);
            Say(parameter.Type(taken.ParameterType.IsByRef), taken.ParameterType);
        }
        var plain = metadata.AddMemberReference(Name(method.Owner), metadata.GetOrAddString(written.Name), metadata.GetOrAddBlob(signature));
        if (types == 0) return plain;
        var own = new BlobBuilder();
        var arguments = new BlobEncoder(own).MethodSpecificationSignature(types);
        foreach (var type in method.Own) Say(arguments.AddArgument(), type);
        return metadata.AddMethodSpecification(plain, metadata.GetOrAddBlob(own));
    }

    /// <summary>
    /// Required modifiers, such as the InAttribute on a "ref readonly" result, are part of a
    /// signature, and without them the reference would match no method.
    /// </summary>
    void Modify(CustomModifiersEncoder modifiers, ParameterInfo parameter)
    {
        foreach (var type in parameter.GetRequiredCustomModifiers()) modifiers.AddModifier(Name(type), isOptional: false);
    }

    EntityHandle Name(Type type)
    {
        if (types.TryGetValue(type, out var known)) return known;
        // Constructed generics, arrays and pointers need a signature of their own. Say asks back
        // for the generic definition, which isn't constructed, so the recursion ends.
        if (type.IsConstructedGenericType || type.HasElementType)
        {
            var blob = new BlobBuilder();
            Say(new BlobEncoder(blob).TypeSpecificationSignature(), type);
            return types[type] = metadata.AddTypeSpecification(metadata.GetOrAddBlob(blob));
        }
        // A nested type hangs on its outer type and has no namespace itself: Dictionary's
        // Enumerator is scoped by Dictionary`2. System.__Canon, which the runtime's shared generic
        // code uses for reference types, goes under an assembly name of its own.
        EntityHandle scope = type.DeclaringType is { } outer ? Name(outer) : Name(type.FullName == "System.__Canon" ? "System.Private.Canon" : type.Assembly.GetName().Name!);
        return types[type] = metadata.AddTypeReference(scope, type.IsNested ? default : metadata.GetOrAddString(type.Namespace ?? ""), metadata.GetOrAddString(type.Name));
    }

    AssemblyReferenceHandle Name(string assembly)
    {
        if (assemblies.TryGetValue(assembly, out var known)) return known;
        return assemblies[assembly] = metadata.AddAssemblyReference(metadata.GetOrAddString(assembly), new Version(0, 0, 0, 0), default, default, default, default);
    }

    /// <summary>
    /// Expects that the caller has already written whether the type is by reference.
    /// </summary>
    void Say(SignatureTypeEncoder to, Type type)
    {
        if (type.IsByRef) type = type.GetElementType()!;   // said before
        // The order counts: IsArray is also true for plain vectors, IsPointer for void*, and
        // IsPrimitive for nint and nuint, so the narrower case comes first. The remaining
        // primitives are found by name, as int by "Int32".
        if (type.IsGenericTypeParameter) to.GenericTypeParameter(type.GenericParameterPosition);
        else if (type.IsGenericMethodParameter) to.GenericMethodTypeParameter(type.GenericParameterPosition);
        else if (type.IsSZArray) Say(to.SZArray(), type.GetElementType()!);
        else if (type.IsArray) to.Array(element => Say(element, type.GetElementType()!), shape => shape.Shape(type.GetArrayRank(), [], [.. new int[type.GetArrayRank()]]));
        else if (type == typeof(void*)) to.VoidPointer();
        else if (type.IsPointer) Say(to.Pointer(), type.GetElementType()!);
        else if (type.IsGenericType)
        {
            var arguments = to.GenericInstantiation(Name(type.GetGenericTypeDefinition()), type.GetGenericArguments().Length, type.IsValueType);
            foreach (var argument in type.GetGenericArguments()) Say(arguments.AddArgument(), argument);
        }
        else if (type == typeof(nint)) to.IntPtr();
        else if (type == typeof(nuint)) to.UIntPtr();
        else if (type == typeof(object)) to.Object();
        else if (type.IsPrimitive || type == typeof(string)) to.PrimitiveType(Enum.Parse<PrimitiveTypeCode>(type.Name));
        else to.Type(Name(type), type.IsValueType);
    }

    void Save(string file)
    {
        metadata.AddModule(0, metadata.GetOrAddString("Profile"), metadata.GetOrAddGuid(Guid.Empty), default, default);
        metadata.AddAssembly(metadata.GetOrAddString(Path.GetFileNameWithoutExtension(file)), new Version(0, 0, 0, 0), default, default, default, default);
        // The lists of fields and methods begin at row 1, which gives <Module> all the methods
        // defined before.
        metadata.AddTypeDefinition(default, default, metadata.GetOrAddString("<Module>"), default, MetadataTokens.FieldDefinitionHandle(1), MetadataTokens.MethodDefinitionHandle(1));
        var whole = new BlobBuilder();
        // Copies what the builders hold by now, so the groups and the dictionary must be complete.
        // It goes to memory first; if it throws, an existing file is still untouched.
        new ManagedPEBuilder(PEHeaderBuilder.CreateLibraryHeader(), new MetadataRootBuilder(metadata), bodies.Builder).Serialize(whole);
        using var stream = File.Create(file);
        whole.WriteContentTo(stream);
    }
}
