using Engine.Ui;

namespace Vxf.UI;

/// <summary>Sends the clicks of a button, with their sound. Clicks that follow too soon are dropped.</summary>
public sealed class ButtonClickDispatcher() : ControlDispatcher<Button>("No Button Component is found!!! @ ")
{
    const float DoubleTap = 0.5f;

    double lastClick = double.NegativeInfinity, coolUntil;

    [Authored] public int clickAudio = 20004;

    /// <summary>Drops all clicks for some seconds of game time, or until the button is hidden.</summary>
    public void CoolDown(float duration) => coolUntil = Time.Now + duration;

    protected override void Listen(Button button) => button.Clicked += OnClick;

    protected override void OnDisable() => coolUntil = 0;

    void OnClick()
    {
        if (Time.RealNow - lastClick < DoubleTap) return;
        lastClick = Time.RealNow;
        if (Time.Now < coolUntil) return;
        AudioManager.Instance.PlayAudio(clickAudio);
        ClickGuard.Raise();
        SendPanelMessage("OnClick");
    }
}

/// <summary>Sends any click on the element, with its place in the element's own coordinates.</summary>
public sealed class PointerClickDispatcher : EventDispatcher, IPointerClick
{
    const float DoubleClick = 0.5f;

    double lastClickTime = double.NegativeInfinity;

    public void OnPointerClick(PointerEvent pointer)
    {
        var isDouble = pointer.ClickTime - lastClickTime < DoubleClick;
        lastClickTime = isDouble ? double.NegativeInfinity : pointer.ClickTime;
        ClickGuard.Raise();
        SendPanelMessage("OnPointerClick", isDouble, pointer.In(Object.Rect));
    }
}

/// <summary>Tells once, after each time it is enabled, that a finger or button is down anywhere on the screen.</summary>
public sealed class PointerDownDispatcher : EventDispatcher
{
    bool triggered;
    int enabledIn;   // the frame, whose own press is what has enabled it

    protected override void OnEnable() => (triggered, enabledIn) = (false, Time.Frame);

    protected override void OnUpdate()
    {
        if (triggered || (Input.TouchCount == 0 && !IsTapped)) return;
        triggered = true;
        SendPanelMessage("OnPointerDown");
    }

    /// <summary>Where frames are slow, a whole tap lies in one of them, and nothing is down any more.</summary>
    bool IsTapped => Input.PointerPressed && Time.Frame != enabledIn;
}

/// <summary>Keeps a click on the interface from acting on the world behind it.</summary>
static class ClickGuard
{
    /// <summary>Before the scripts are told: they may fail, and the world must not be clicked then either.</summary>
    public static void Raise()
    {
        if (PanelService.Instance is { } panels) panels.Ui_Click_Count = 0.1f;
    }
}
