/*
 * Sorts running components into one list for each kind of step, by the hooks they have. Join puts
 * a component that still has to start into a queue, which Start works off before scheduling it;
 * others are scheduled at once. Leave takes it out of the step lists again.
 */
namespace Engine;

/// <summary>The running components by the steps they take.</summary>
sealed class StepPlan
{
    readonly List<Component> starting = [];
    /// <summary>
    /// The reader and the writer of a list must name the same slot, and no two lists may share one.
    /// </summary>
    readonly StepList fixedSteps = new(static c => c.CallFixedStep(), static c => c.Slots.Fixed, static (c, slot) => c.Slots.Fixed = slot);
    readonly StepList updates = new(static c => c.CallUpdate(), static c => c.Slots.Update, static (c, slot) => c.Slots.Update = slot);
    readonly StepList animations = new(static c => c.CallAnimate(), static c => c.Slots.Animate, static (c, slot) => c.Slots.Animate = slot);
    readonly StepList lateUpdates = new(static c => c.CallLateUpdate(), static c => c.Slots.Late, static (c, slot) => c.Slots.Late = slot);

    /// <summary>A component is enabled: it starts before its first step.</summary>
    public void Join(Component component)
    {
        if (component.Stage.Has(Stage.Started) || !component.Hooks.Has(Hooks.Start)) Schedule(component);
        else starting.Add(component);
    }

    public void Leave(Component component)
    {
        // The queue in starting is left alone: Start passes over what no longer runs.
        fixedSteps.Remove(component);
        updates.Remove(component);
        animations.Remove(component);
        lateUpdates.Remove(component);
    }

    /// <summary>Starts what was enabled since the last frame, and what that enables in turn.</summary>
    public void Start()
    {
        // Count is read anew each round, so components that join during CallStart still start in
        // this pass.
        for (var i = 0; i < starting.Count; i++)
        {
            var component = starting[i];
            if (!component.IsRunning || component.Stage.Has(Stage.Started)) continue;
            // Marked and scheduled before CallStart: if that call makes the component leave, the
            // removal comes last and holds, and joining again doesn't start it twice. One whose
            // start throws stays scheduled.
            component.Stage |= Stage.Started;
            Schedule(component);
            try
            {
                component.CallStart();
            }
            catch (Exception failure)
            {
                Log.Exception(failure, component);
            }
        }
        starting.Clear();
    }

    public void FixedStep() => fixedSteps.Run();

    public void Update() => updates.Run();

    public void Animate() => animations.Run();

    public void LateUpdate() => lateUpdates.Run();

    void Schedule(Component component)
    {
        if (component.Hooks.Has(Hooks.FixedStep)) fixedSteps.Add(component);
        if (component.Hooks.Has(Hooks.Update)) updates.Add(component);
        if (component.Hooks.Has(Hooks.Animate)) animations.Add(component);
        if (component.Hooks.Has(Hooks.LateUpdate)) lateUpdates.Add(component);
    }
}
