using System.Collections;

namespace Engine;

/// <summary>What a routine can wait for with <c>yield return</c>; null waits for the next frame.</summary>
public abstract class Wait
{
    /// <summary>The routine goes on after this frame is drawn.</summary>
    public static readonly Wait FrameEnd = new ForFrameEnd();

    public static Wait Seconds(float seconds) => new ForTime(seconds, real: false);

    public static Wait RealSeconds(float seconds) => new ForTime(seconds, real: true);

    public static Wait Until(Func<bool> condition) => new ForCondition(condition);

    internal abstract bool IsOver { get; }

    sealed class ForFrameEnd : Wait
    {
        internal override bool IsOver => true;
    }

    sealed class ForTime(float seconds, bool real) : Wait
    {
        readonly double end = (real ? Time.RealNow : Time.Now) + seconds;
        internal override bool IsOver => (real ? Time.RealNow : Time.Now) >= end - 1e-6;
    }

    sealed class ForCondition(Func<bool> condition) : Wait
    {
        internal override bool IsOver => condition();
    }
}

/// <summary>Steps of work spread over frames, run by a component. Routines and operations can be waited for too.</summary>
public sealed class Routine : Wait
{
    readonly Stack<IEnumerator> steps = new();
    Wait? waiting;
    int frame;   // of the last step

    internal Routine(Component owner, IEnumerator first)
    {
        Owner = owner;
        steps.Push(first);
    }

    internal Component Owner { get; }
    internal bool WaitsForFrameEnd => waiting == FrameEnd;

    public bool IsDone { get; private set; }

    internal override bool IsOver => IsDone;

    /// <summary>Ends the routine; a step that is running finishes.</summary>
    public void Stop() => IsDone = true;

    internal bool IsReady => waiting?.IsOver ?? Time.Frame > frame;

    /// <summary>Runs to the next wait. A routine inside the routine runs as if its steps stood there.</summary>
    internal void Step()
    {
        frame = Time.Frame;
        try
        {
            while (!IsDone)
            {
                if (!steps.Peek().MoveNext())
                {
                    steps.Pop();
                    if (steps.Count == 0) IsDone = true;
                    continue;
                }
                if (IsDone) return;
                switch (steps.Peek().Current)
                {
                    case null: waiting = null; return;
                    case IEnumerator inner: steps.Push(inner); continue;
                    case Wait wait: waiting = wait; return;
                    case var other: throw new InvalidOperationException($"A routine can't wait for a {other.GetType().Name}. Yield null, a Wait, a Routine or other steps.");
                }
            }
        }
        catch (Exception failure)
        {
            IsDone = true;
            Log.Exception(failure, Owner);
            Leave();
        }
    }

    /// <summary>After a failed step: the routines around it still run their finally blocks.</summary>
    void Leave()
    {
        while (steps.TryPop(out var around))
        {
            try
            {
                (around as IDisposable)?.Dispose();
            }
            catch (Exception failure)
            {
                Log.Exception(failure, Owner);
            }
        }
    }
}

/// <summary>The routines under way.</summary>
sealed class Routines
{
    readonly List<Routine> running = [];

    public static Routine Start(Component owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        if (!owner.Object.ActiveInHierarchy)
        {
            Log.Warning($"\"{owner.Object.Name}\" is not active and can't run the routine {steps.GetType().Name}.");
            routine.Stop();
            return routine;
        }
        routine.Step();
        if (!routine.IsDone) World.Current.Routines.running.Add(routine);
        return routine;
    }

    public static void StopAll(Component owner)
    {
        foreach (var routine in World.Current.Routines.running)
            if (routine.Owner == owner) routine.Stop();
    }

    public static void StopUnder(SceneObject root)
    {
        foreach (var routine in World.Current.Routines.running)
            if (routine.Owner.Transform.IsUnder(root.Transform)) routine.Stop();
    }

    /// <summary>Steps every routine whose wait is over; one started meanwhile has already run to its first wait.</summary>
    public void Run(bool atFrameEnd)
    {
        var count = running.Count;
        for (var i = 0; i < count; i++)
        {
            var routine = running[i];
            if (!routine.IsDone && routine.WaitsForFrameEnd == atFrameEnd && routine.IsReady) routine.Step();
        }
        running.RemoveAll(static routine => routine.IsDone);
    }
}
