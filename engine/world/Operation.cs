using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Work that takes a while: yield it in a routine, await it in a task, or ask it how far it is.</summary>
public class Operation<T> : Wait
{
    readonly TaskCompletionSource<T> end = new();

    /// <summary>From 0 to 1.</summary>
    public virtual float Progress => IsDone ? 1 : 0;

    public bool IsDone => end.Task.IsCompleted;

    /// <summary>What came of it; the type's empty value while it is under way.</summary>
    public T? Result => IsDone ? end.Task.Result : default;

    public TaskAwaiter<T> GetAwaiter() => end.Task.GetAwaiter();

    internal override bool IsOver => IsDone;

    protected void Finish(T result) => end.SetResult(result);
}
