using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Lets asynchronous methods wait for frames: <c>await Frames.Next</c>.</summary>
public static class Frames
{
    /// <summary>Goes on in the next frame, before its updates.</summary>
    public static NextFrame Next => default;

    /// <summary>What a frame can take on beside its own work.</summary>
    static readonly TimeSpan SpareTime = TimeSpan.FromMilliseconds(4);

    /// <summary>Whether this frame can do more of what may as well wait for the next one.</summary>
    public static bool HaveTime => Content.Assets.Steady || World.Current.Clock.Spent < SpareTime;

    public readonly struct NextFrame : INotifyCompletion
    {
        public NextFrame GetAwaiter() => this;
        public bool IsCompleted => false;
        public void GetResult() { }
        public void OnCompleted(Action continuation) => World.Current.Tasks.Add(continuation);
    }
}

/// <summary>Brings everything that asynchronous code has left to do back to the main thread, once a frame.</summary>
sealed class FrameTasks : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> waiting = new();

    public void Add(Action continuation) => waiting.Enqueue((static action => ((Action)action!)(), continuation));

    public override void Post(SendOrPostCallback call, object? state) => waiting.Enqueue((call, state));

    public override void Send(SendOrPostCallback call, object? state) => call(state);

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Runs what waits now; what that leaves behind waits for the next frame.</summary>
    public void Run()
    {
        SetSynchronizationContext(this);
        for (var left = waiting.Count; left > 0 && waiting.TryDequeue(out var task); left--)
        {
            try
            {
                task.Call(task.State);
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }
        }
    }

    public void Clear() => waiting.Clear();
}
