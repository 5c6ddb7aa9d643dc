/*
 * Makes Lua functions out of static methods. Bind wraps each overload in an operation, and Choose
 * picks one per call where there are several. Run starts with reflection and changes to compiled
 * code once a background task has delivered it. Both ways read arguments through Given and convert
 * with the same forms, so a script sees the same defaults, errors and results from either; a
 * change to one must be matched in the other.
 */
using System.Reflection;
using System.Reflection.Emit;
using System.Runtime.CompilerServices;
using Lua;

namespace Vxf;

/// <summary>A static method as scripts call it. When it is called often it is compiled, typed all through, so that calls allocate nothing. No frame waits for that.</summary>
sealed class LuaOperation
{
    const int Often = 4;   // most are called once or twice on the way to a place

    readonly MethodInfo method;
    readonly LuaForm[] parameters;
    /// <summary>
    /// DBNull marks a parameter without a default, because null can be a default itself.
    /// </summary>
    readonly object?[] defaults;
    readonly int required;
    /// <summary>
    /// Set by the background task and read by the calls, hence volatile. Null means that calls
    /// still go through Interpret.
    /// </summary>
    volatile Func<LuaFunctionExecutionContext, CancellationToken, ValueTask<int>>? run;
    int calls;

    LuaOperation(MethodInfo method)
    {
        this.method = method;
        var declared = method.GetParameters();
        parameters = [.. declared.Select(static parameter => LuaForm.Of(parameter.ParameterType))];
        defaults = [.. declared.Select(static parameter => parameter.HasDefaultValue ? parameter.DefaultValue : DBNull.Value)];
        required = declared.Count(static parameter => !parameter.HasDefaultValue);
    }

    /// <summary>One function for all methods of a name: the one called is chosen by the number and the types of what is given.</summary>
    public static LuaFunction Bind(string name, MethodInfo[] overloads)
    {
        var operations = overloads.Select(static method => new LuaOperation(method)).ToArray();
        // A lone method skips the choice: a wrong argument is then reported by its position, and
        // surplus arguments are ignored, where Choose would refuse the call.
        return operations is [var only]
            ? new LuaFunction(name, only.Run)
            : new LuaFunction(name, (call, end) => Choose(name, operations, call).Run(call, end));
    }

    ValueTask<int> Run(LuaFunctionExecutionContext call, CancellationToken end)
    {
        if (run is { } compiled) return compiled(call, end);
        // Equality, not "at least", keeps later calls from starting the compilation again while it
        // runs. The fourth call itself is still interpreted.
        if (++calls == Often) Task.Run(() => run = Compile());
        return Interpret(call);
    }

    ValueTask<int> Interpret(in LuaFunctionExecutionContext call)
    {
        var given = new object?[parameters.Length];
        for (var i = 0; i < given.Length; i++) given[i] = Given(call, i, out var value) ? parameters[i].ToObject(value) : defaults[i];
        // Without this flag an exception of the method would arrive wrapped in a
        // TargetInvocationException, unlike in the compiled form.
        var result = method.Invoke(null, BindingFlags.DoNotWrapExceptions, null, given, null);
        return new(call.Return(method.ReturnType == typeof(void) ? LuaValue.Nil : LuaForm.Of(method.ReturnType).ToLua(result)));
    }

    /// <summary>
    /// The exact round comes first because the loose one accepts too much: with forms for string
    /// and int, the number 5 would also pass as a string. Within a round the first match wins.
    /// </summary>
    static LuaOperation Choose(string name, LuaOperation[] operations, LuaFunctionExecutionContext call)
    {
        foreach (var operation in operations)
            if (operation.Takes(call, exactly: true)) return operation;
        foreach (var operation in operations)
            if (operation.Takes(call, exactly: false)) return operation;
        var given = string.Join(", ", call.Arguments.ToArray().Select(static argument => argument.TypeToString()));
        throw new ArgumentException($"No form of {name} takes ({given}).");
    }

    bool Takes(LuaFunctionExecutionContext call, bool exactly)
    {
        // Parameters with defaults stand last, so any count from required up to all of them can be
        // filled.
        if (call.ArgumentCount < required || call.ArgumentCount > parameters.Length) return false;
        for (var i = 0; i < call.ArgumentCount; i++)
            if (!parameters[i].Takes(call.GetArgument(i), exactly)) return false;
        return true;
    }

    /// <summary>Writes what one would write by hand: read each argument as its type, call the method, hand back the result.</summary>
    Func<LuaFunctionExecutionContext, CancellationToken, ValueTask<int>> Compile()
    {
        // The first parameter is the operation itself, bound when the delegate is created; the
        // script's call is therefore argument 1.
        Type[] given = [typeof(LuaOperation), typeof(LuaFunctionExecutionContext), typeof(CancellationToken)];
        var body = new DynamicMethod(method.Name, typeof(ValueTask<int>), given, typeof(LuaOperation).Module, skipVisibility: true);
        var code = body.GetILGenerator();
        for (var i = 0; i < parameters.Length; i++)
        {
            // Each round pushes the operation, the address of the call (Argument takes it by "in")
            // and the index. Argument replaces them with one typed value, so after the loop the
            // stack holds the method's parameters in order.
            code.Emit(OpCodes.Ldarg_0);
            code.Emit(OpCodes.Ldarga_S, 1);
            code.Emit(OpCodes.Ldc_I4, i);
            code.Emit(OpCodes.Call, Part(nameof(Argument), method.GetParameters()[i].ParameterType));
        }
        code.Emit(OpCodes.Call, method);
        // A void method leaves nothing on the stack, but Result needs a value; null as object
        // becomes nil, as in Interpret.
        if (method.ReturnType == typeof(void)) code.Emit(OpCodes.Ldnull);
        code.Emit(OpCodes.Ldarga_S, 1);
        code.Emit(OpCodes.Call, Part(nameof(Result), method.ReturnType == typeof(void) ? typeof(object) : method.ReturnType));
        code.Emit(OpCodes.Ret);
        var compiled = body.CreateDelegate<Func<LuaFunctionExecutionContext, CancellationToken, ValueTask<int>>>(this);
        RuntimeHelpers.PrepareDelegate(compiled);   // or the first call would compile it
        return compiled;
    }

    /// <summary>
    /// Finds the method by name alone, so Argument and Result must not get overloads.
    /// </summary>
    static MethodInfo Part(string name, Type type) =>
        typeof(LuaOperation).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(type);

    static T Argument<T>(LuaOperation operation, in LuaFunctionExecutionContext call, int index) =>
        operation.Given(call, index, out var value) ? LuaForm<T>.Current.Take(value) : (T)operation.defaults[index]!;

    /// <summary>What the script gives; false where it leaves that to the default.</summary>
    bool Given(in LuaFunctionExecutionContext call, int index, out LuaValue value)
    {
        value = index < call.ArgumentCount ? call.GetArgument(index) : LuaValue.Nil;
        // Nil counts as left out when there is a default. Without one it goes on to the type test,
        // where a string parameter accepts it as null and an int parameter raises the error.
        if (value.Type == LuaValueType.Nil && defaults[index] is not DBNull) return false;
        if (parameters[index].Takes(value)) return true;
        throw new LuaRuntimeException(
            call.State, $"bad argument #{index + 1} to '{method.Name}' ({parameters[index].Wanted} expected, got {value.TypeToString()})", level: 1);
    }

    static ValueTask<int> Result<T>(T value, in LuaFunctionExecutionContext call) => new(call.Return(LuaForm<T>.Current.Give(value)));
}
