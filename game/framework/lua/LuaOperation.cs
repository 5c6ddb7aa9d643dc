using System.Reflection;
using System.Reflection.Emit;
using Lua;

namespace Vxf;

/// <summary>A static method as scripts call it. It is compiled when it is first called, typed all through, so that calls allocate nothing.</summary>
sealed class LuaOperation
{
    readonly MethodInfo method;
    readonly LuaForm[] parameters;
    readonly object?[] defaults;
    readonly int required;
    Func<LuaFunctionExecutionContext, CancellationToken, ValueTask<int>>? run;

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
        return operations is [var only]
            ? new LuaFunction(name, only.Run)
            : new LuaFunction(name, (call, end) => Choose(name, operations, call).Run(call, end));
    }

    ValueTask<int> Run(LuaFunctionExecutionContext call, CancellationToken end) => (run ??= Compile())(call, end);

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
        if (call.ArgumentCount < required || call.ArgumentCount > parameters.Length) return false;
        for (var i = 0; i < call.ArgumentCount; i++)
            if (!parameters[i].Takes(call.GetArgument(i), exactly)) return false;
        return true;
    }

    /// <summary>Writes what one would write by hand: read each argument as its type, call the method, hand back the result.</summary>
    Func<LuaFunctionExecutionContext, CancellationToken, ValueTask<int>> Compile()
    {
        Type[] given = [typeof(LuaOperation), typeof(LuaFunctionExecutionContext), typeof(CancellationToken)];
        var body = new DynamicMethod(method.Name, typeof(ValueTask<int>), given, typeof(LuaOperation).Module, skipVisibility: true);
        var code = body.GetILGenerator();
        for (var i = 0; i < parameters.Length; i++)
        {
            code.Emit(OpCodes.Ldarg_0);
            code.Emit(OpCodes.Ldarga_S, 1);
            code.Emit(OpCodes.Ldc_I4, i);
            code.Emit(OpCodes.Call, Part(nameof(Argument), method.GetParameters()[i].ParameterType));
        }
        code.Emit(OpCodes.Call, method);
        if (method.ReturnType == typeof(void)) code.Emit(OpCodes.Ldnull);
        code.Emit(OpCodes.Ldarga_S, 1);
        code.Emit(OpCodes.Call, Part(nameof(Result), method.ReturnType == typeof(void) ? typeof(object) : method.ReturnType));
        code.Emit(OpCodes.Ret);
        return body.CreateDelegate<Func<LuaFunctionExecutionContext, CancellationToken, ValueTask<int>>>(this);
    }

    static MethodInfo Part(string name, Type type) =>
        typeof(LuaOperation).GetMethod(name, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(type);

    static T Argument<T>(LuaOperation operation, in LuaFunctionExecutionContext call, int index)
    {
        var value = index < call.ArgumentCount ? call.GetArgument(index) : LuaValue.Nil;
        if (value.Type == LuaValueType.Nil && operation.defaults[index] is not DBNull and var absent) return (T)absent!;
        var form = LuaForm<T>.Current;
        if (form.Takes(value)) return form.Take(value);
        throw new LuaRuntimeException(
            call.State, $"bad argument #{index + 1} to '{operation.method.Name}' ({form.Wanted} expected, got {value.TypeToString()})", level: 1);
    }

    static ValueTask<int> Result<T>(T value, in LuaFunctionExecutionContext call) => new(call.Return(LuaForm<T>.Current.Give(value)));
}
