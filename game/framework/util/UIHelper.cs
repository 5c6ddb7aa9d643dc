/*
 * Subscribes and unsubscribes callbacks on interface controls, one add and remove pair for each
 * kind of control. Each call first passes its control through Known, which logs an error for one
 * that isn't alive. The null-conditional assignment then skips the subscription if nothing came
 * back, so callers get no result or exception to tell them. No state is kept here.
 */
using System.Numerics;
using Engine.Ui;

/// <summary>Adds listeners to controls and takes them away. A control that isn't there is reported, not failed on.</summary>
public static class UIHelper
{
    public static void ButtonClickAddListener(Button? control, Action listener) => Known(control, "Button")?.Clicked += listener;
    /// <summary>
    /// Delegates match by method and target, so pass what was added: a lambda written anew removes
    /// nothing, silently.
    /// </summary>
    public static void ButtonClickRemoveListener(Button? control, Action listener) => Known(control, "Button")?.Clicked -= listener;

    public static void InputFieldEndEditAddListener(InputField? control, Action<string> listener) => Known(control, "InputField")?.Ended += listener;
    public static void InputFieldEndEditRemoveListener(InputField? control, Action<string> listener) => Known(control, "InputField")?.Ended -= listener;

    public static void ScrollbarValueChangeAddListener(ScrollBar? control, Action<float> listener) => Known(control, "Scrollbar")?.Changed += listener;
    public static void ScrollbarValueChangeRemoveListener(ScrollBar? control, Action<float> listener) => Known(control, "Scrollbar")?.Changed -= listener;

    public static void ScrollRectValueChangeAddListener(ScrollView? control, Action<Vector2> listener) => Known(control, "ScrollRect")?.Scrolled += listener;
    /// <summary>
    /// The log says "ScrollRect" although the type is ScrollView.
    /// </summary>
    public static void ScrollRectValueChangeRemoveListener(ScrollView? control, Action<Vector2> listener) => Known(control, "ScrollRect")?.Scrolled -= listener;

    public static void SliderValueChangeAddListener(Slider? control, Action<float> listener) => Known(control, "Slider")?.Changed += listener;
    public static void SliderValueChangeRemoveListener(Slider? control, Action<float> listener) => Known(control, "Slider")?.Changed -= listener;

    public static void ToggleValueChangeAddListener(Toggle? control, Action<bool> listener) => Known(control, "Toggle")?.Changed += listener;
    public static void ToggleValueChangeRemoveListener(Toggle? control, Action<bool> listener) => Known(control, "Toggle")?.Changed -= listener;

    static T? Known<T>(T? control, string kind) where T : Component
    {
        if (!control.Alive()) VXDebug.LogError(kind + " is null");
        // Callers rely on null here to skip both += and -=.
        return control.OrNone();
    }
}
