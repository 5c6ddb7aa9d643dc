using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using Lua;

namespace Vxf;

/// <summary>Lets scripts take over single operations of the class: every public virtual method, and properties as get_Name and set_Name.</summary>
/// <remarks>The class is a <see cref="TSingleton{T}"/>, or is made by <see cref="LuaReplaceable.New{T}"/>.</remarks>
[AttributeUsage(AttributeTargets.Class)]
public sealed class LuaReplaceableAttribute : Attribute;

/// <summary>Puts functions of scripts in the place of the game's own operations.</summary>
/// <remarks>Objects of such a class are made of a subclass written at run time, which asks for each call whether it is replaced.</remarks>
public static class LuaReplaceable
{
    static readonly Dictionary<Type, StandIn> Known = [];

    /// <summary>The way to make objects whose operations may be replaced; all other classes are made as they are.</summary>
    public static T New<T>() where T : class, new() =>
        typeof(T).IsDefined(typeof(LuaReplaceableAttribute)) ? (T)Activator.CreateInstance(For(typeof(T)).Type)! : new T();

    /// <summary>From now on the operation runs the function with the same arguments and returns its result; null gives the game's own back.</summary>
    public static void Replace(string className, string operation, LuaFunction? by)
    {
        var type = Known.Keys.FirstOrDefault(known => known.Name == className) ?? LuaExports.Find(className);
        if (type is null || !type.IsDefined(typeof(LuaReplaceableAttribute)))
            throw new ArgumentException($"Scripts can't replace operations of \"{className}\".");
        For(type).Replace(operation, by);
    }

    /// <summary>The scripts have ended: all operations are the game's own again.</summary>
    internal static void GiveBackAll()
    {
        foreach (var standIn in Known.Values) Array.Clear(standIn.Replacements);
    }

    /// <summary>Compiles the subclasses on another thread, or each operation would hold up the frame that first calls it.</summary>
    public static Task Prepare()
    {
        Type[] types = [.. Known.Values.Select(static standIn => standIn.Type)];
        return Task.Run(() =>
        {
            foreach (var operation in types.SelectMany(static type => type.GetMethods(BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Public)))
                RuntimeHelpers.PrepareMethod(operation.MethodHandle);
        });
    }

    static StandIn For(Type type) => Known.TryGetValue(type, out var known) ? known : Known[type] = new StandIn(type);

    /// <summary>The call of an operation's replacement, empty when it has none. For the subclasses written at run time.</summary>
    public static LuaCall Call(LuaFunction?[] replacements, int slot) => replacements[slot] is { } by ? LuaService.Instance.Call(by) : default;

    sealed class StandIn
    {
        static readonly ModuleBuilder Home =
            AssemblyBuilder.DefineDynamicAssembly(new AssemblyName("Replaceable"), AssemblyBuilderAccess.Run).DefineDynamicModule("Replaceable");

        readonly MethodInfo[] operations;

        public readonly Type Type;
        public readonly LuaFunction?[] Replacements;

        public StandIn(Type own)
        {
            operations = [.. own.GetMethods().Where(static method => method is { IsVirtual: true, IsFinal: false } && method.DeclaringType != typeof(object))];
            Replacements = new LuaFunction?[operations.Length];

            var type = Home.DefineType(own.FullName!, TypeAttributes.Public | TypeAttributes.Sealed, own);
            var replacements = type.DefineField(nameof(Replacements), typeof(LuaFunction[]), FieldAttributes.Public | FieldAttributes.Static);
            for (var i = 0; i < operations.Length; i++) Override(type, operations[i], replacements, i);
            Type = type.CreateType();
            Type.GetField(nameof(Replacements))!.SetValue(null, Replacements);
        }

        public void Replace(string operation, LuaFunction? by)
        {
            var found = false;
            for (var i = 0; i < operations.Length; i++)
            {
                if (operations[i].Name != operation) continue;
                Replacements[i] = by;
                found = true;
            }
            if (!found) throw new ArgumentException($"{Type.Name} has no operation \"{operation}\" that scripts can replace.");
        }

        /// <summary>Writes: if there is a replacement, call it with the arguments and return its result; else do as the class does.</summary>
        static void Override(TypeBuilder type, MethodInfo own, FieldInfo replacements, int slot)
        {
            Type[] parameters = [.. own.GetParameters().Select(static parameter => parameter.ParameterType)];
            var method = type.DefineMethod(own.Name, own.Attributes & ~(MethodAttributes.NewSlot | MethodAttributes.Abstract), own.ReturnType, parameters);
            var code = method.GetILGenerator();
            var call = code.DeclareLocal(typeof(LuaCall));
            var ownWay = code.DefineLabel();

            code.Emit(OpCodes.Ldsfld, replacements);
            code.Emit(OpCodes.Ldc_I4, slot);
            code.Emit(OpCodes.Call, typeof(LuaReplaceable).GetMethod(nameof(Call))!);
            code.Emit(OpCodes.Stloc, call);
            code.Emit(OpCodes.Ldloca, call);
            code.Emit(OpCodes.Call, typeof(LuaCall).GetProperty(nameof(LuaCall.IsEmpty))!.GetMethod!);
            code.Emit(OpCodes.Brtrue, ownWay);

            for (short i = 0; i < parameters.Length; i++)
            {
                code.Emit(OpCodes.Ldloca, call);
                code.Emit(OpCodes.Ldarg, (short)(i + 1));
                code.Emit(OpCodes.Call, typeof(LuaCall).GetMethod(nameof(LuaCall.With))!.MakeGenericMethod(parameters[i]));
                code.Emit(OpCodes.Pop);
            }
            code.Emit(OpCodes.Ldloca, call);
            code.Emit(OpCodes.Call, Runner(own.ReturnType));
            code.Emit(OpCodes.Ret);

            code.MarkLabel(ownWay);
            for (short i = 0; i <= parameters.Length; i++) code.Emit(OpCodes.Ldarg, i);
            code.Emit(OpCodes.Call, own);
            code.Emit(OpCodes.Ret);
        }

        static MethodInfo Runner(Type result) => typeof(LuaCall).GetMethods()
            .Single(method => method.Name == nameof(LuaCall.Run) && method.IsGenericMethod == (result != typeof(void))) is var run && run.IsGenericMethod
                ? run.MakeGenericMethod(result)
                : run;
    }
}

/// <summary>Lets scripts take over operations of the game's own classes.</summary>
public static class OperationExport
{
    /// <param name="by">Gets the operation's arguments and returns its result; nil gives the operation back.</param>
    public static void Replace(string className, string operation, LuaFunction? by) => LuaReplaceable.Replace(className, operation, by);
}
