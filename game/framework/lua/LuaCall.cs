using Lua;

namespace Vxf;

/// <summary>A call of a script's function: give it its values in order, then run it. A call of no function does nothing.</summary>
/// <remarks>An error in the script leaves the call as an exception, with the script's own lines in it.</remarks>
public readonly struct LuaCall
{
    readonly LuaState? state;
    readonly int start;

    public LuaCall(LuaState? state, LuaFunction? function)
    {
        if (state is null || function is null) return;
        this.state = state;
        start = state.Stack.Count;
        state.Push(function);
    }

    public bool IsEmpty => state is null;

    public LuaCall With<T>(T value)
    {
        state?.Push(LuaForm<T>.Current.Give(value));
        return this;
    }

    public void Run() => Run(static _ => 0);

    /// <summary>Runs it and takes its first result, or the type's empty value.</summary>
    public T? Run<T>() => Run(static results => results.Length > 0 ? LuaForm<T>.Current.Take(results[0]) : default);

    T? Run<T>(Func<ReadOnlySpan<LuaValue>, T?> read)
    {
        if (state is null) return default;
        try
        {
            var run = state.CallAsync(start, start);
            if (!run.IsCompleted) throw new InvalidOperationException("A script can't wait inside a call from the game.");
            var count = run.Result;
            return read(state.Stack.AsSpan().Slice(start, count));
        }
        finally
        {
            state.Stack.PopUntil(start);
        }
    }
}
