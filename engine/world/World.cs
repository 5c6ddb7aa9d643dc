namespace Engine;

/// <summary>One running world: its scenes, clocks and everything that waits for a frame. Tests start a fresh one each.</summary>
/// <remarks>
/// A frame runs in this order: interface events and tasks that waited for the frame, fixed steps, updates, routines, animation,
/// late updates, interface layout, drawing, end-of-frame routines, deferred destruction.
/// </remarks>
public sealed class World
{
    internal readonly List<Living> Doomed = [];
    internal readonly StepPlan Steps = new();
    internal readonly Routines Routines = new();
    internal readonly Clock Clock = new();
    internal readonly SceneList Scenes = new();
    internal readonly FrameTasks Tasks = new();
    readonly List<Action>[] extras = [[], [], [], [], []];

    public static World Current { get; private set; } = new();

    /// <summary>A fresh world has replaced the old one: whoever keeps static state drops it here.</summary>
    public static event Action? Renewed;

    /// <summary>Ends this world and starts an empty one.</summary>
    public static World Renew()
    {
        Current.End();
        Current = new World();
        SynchronizationContext.SetSynchronizationContext(Current.Tasks);
        Renewed?.Invoke();
        App.IsBeginningAnew = false;
        return Current;
    }

    /// <summary>Adds a step of an engine part or of the host to every frame, such as animation or drawing.</summary>
    public void Each(FrameMoment moment, Action step) => extras[(int)moment].Add(step);

    /// <summary>Runs one frame that lasted this many real seconds.</summary>
    public void Step(float realSeconds)
    {
        Clock.Advance(realSeconds);
        Input.Advance();
        Run(FrameMoment.Input);
        Tasks.Run();
        Steps.Start();
        while (Clock.TakeFixedStep()) Steps.FixedStep();
        Steps.Update();
        Routines.Run(atFrameEnd: false);
        Steps.Animate();
        Run(FrameMoment.Animation);
        Steps.LateUpdate();
        Run(FrameMoment.Layout);
        Run(FrameMoment.Drawing);
        Routines.Run(atFrameEnd: true);
        DestroyDoomed();
        Run(FrameMoment.End);
    }

    void Run(FrameMoment moment)
    {
        var steps = extras[(int)moment];
        for (var i = 0; i < steps.Count; i++)   // a step may add others
        {
            try
            {
                steps[i]();
            }
            catch (Exception failure)
            {
                Log.Exception(failure);
            }
        }
    }

    void DestroyDoomed()
    {
        for (var i = 0; i < Doomed.Count; i++)
        {
            if (Doomed[i] is SceneObject sceneObject) sceneObject.DestroyNow();
            else if (Doomed[i] is Component component) component.DestroyNow();
        }
        Doomed.Clear();
    }

    /// <summary>Tells every object that the program ends, then destroys all of them.</summary>
    void End()
    {
        foreach (var root in Scenes.AllRoots()) Lifecycle.Quit(root.Object);
        foreach (var root in Scenes.AllRoots()) root.Object.DestroyNow();
        Tasks.Clear();
    }
}

public enum FrameMoment { Input, Animation, Layout, Drawing, End }
