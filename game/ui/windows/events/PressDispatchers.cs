/*
 * Turns holding an element down into messages for the scripts. A HoldTrigger does the timing:
 * pointer down starts a press, OnUpdate calls OnHeld once the threshold is passed, and pointer up
 * or exit ends it. The dispatchers get or add their trigger on the same object and forward its
 * events.
 */
using Engine.Ui;

namespace Vxf.UI
{
    public sealed class PressDispatcher : EventDispatcher
    {
        protected override void OnInit()
        {
            var trigger = Object.GetOrAdd<PressTrigger>();
            // True is sent when the hold passes the threshold, not at the touch itself, so a short
            // tap sends neither true nor false.
            trigger.onStartPress += () => SendPanelMessage("OnPress", true);
            trigger.onEndPress += () => SendPanelMessage("OnPress", false);
        }
    }

    public sealed class LongPressDispatcher : EventDispatcher
    {
        protected override void OnInit() => Object.GetOrAdd<LongPressTrigger>().onLongPress += () => SendPanelMessage("OnLongPress");
    }
}

/// <summary>Watches whether the element is held down for longer than a threshold, in seconds of game time.</summary>
public abstract class HoldTrigger(float threshold) : Component, IPointerDown, IPointerUp, IPointerExit
{
    double timePressStarted;
    bool isPointerDown, triggered;

    [Authored] public float Threshold = threshold;

    public void OnPointerDown(PointerEvent pointer) => (isPointerDown, triggered, timePressStarted) = (true, false, Time.Now);

    public void OnPointerUp(PointerEvent pointer) => End();

    public void OnPointerExit(PointerEvent pointer) => End();

    protected override void OnDisable() => isPointerDown = false;

    protected override void OnUpdate()
    {
        // The threshold itself is not enough: with 1 and a press at 10.0, a frame at 11.0 still
        // waits and one at 11.02 fires.
        if (!isPointerDown || triggered || Time.Now - timePressStarted <= Threshold) return;
        triggered = true;
        OnHeld();
    }

    protected abstract void OnHeld();

    /// <summary>A press that was long enough is over.</summary>
    protected virtual void OnReleased() { }

    void End()
    {
        // Sliding off and then lifting the pointer comes here twice; the second call stops, so
        // OnReleased runs at most once per press.
        if (!isPointerDown) return;
        isPointerDown = false;
        if (triggered) OnReleased();
    }
}

public sealed class LongPressTrigger() : HoldTrigger(1)
{
    public event Action? onLongPress;

    protected override void OnHeld() => onLongPress?.Invoke();
}

public sealed class PressTrigger() : HoldTrigger(0.25f)
{
    public event Action? onStartPress, onEndPress;

    protected override void OnHeld() => onStartPress?.Invoke();

    protected override void OnReleased() => onEndPress?.Invoke();
}
