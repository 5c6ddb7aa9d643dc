/*
 * Lets a component add and remove listeners on buttons, input fields, scroll bars, scroll views,
 * sliders and toggles. Each operation comes in two forms. The one with a path looks for the
 * control below this object through the inherited FindComponent, then calls the one with the
 * control, which passes everything on to UIHelper. Nothing is remembered here between the calls,
 * neither controls nor listeners, so a removal has to name the control and the listener again.
 */
using System.Numerics;
using Engine.Ui;

/// <summary>A component of the interface that listens to controls, given by themselves or by their path below it.</summary>
public abstract class BehaviourUI : BehaviourEx
{
    public void ButtonClickAddListener(Button? control, Action listener) => UIHelper.ButtonClickAddListener(control, listener);
    /// <summary>
    /// A path that leads to no such control logs an error in FindComponent, and null goes on to the
    /// other overload, whose parameter allows it.
    /// </summary>
    public void ButtonClickAddListener(string name, Action listener) => ButtonClickAddListener(FindComponent<Button>(name, true), listener);
    public void ButtonClickRemoveListener(Button? control, Action listener) => UIHelper.ButtonClickRemoveListener(control, listener);
    /// <summary>
    /// Looks the path up anew, so it reaches the control that got the listener only while the same
    /// path still leads there. After a rename or a move, use the overload that takes the control.
    /// </summary>
    public void ButtonClickRemoveListener(string name, Action listener) => ButtonClickRemoveListener(FindComponent<Button>(name, true), listener);

    public void InputFieldEndEditAddListener(InputField? control, Action<string> listener) => UIHelper.InputFieldEndEditAddListener(control, listener);
    public void InputFieldEndEditAddListener(string name, Action<string> listener) => InputFieldEndEditAddListener(FindComponent<InputField>(name, true), listener);
    public void InputFieldEndEditRemoveListener(InputField? control, Action<string> listener) => UIHelper.InputFieldEndEditRemoveListener(control, listener);
    /// <summary>
    /// A failed lookup is logged on removal too, so a control that is already gone from the path
    /// shows up as an error.
    /// </summary>
    public void InputFieldEndEditRemoveListener(string name, Action<string> listener) => InputFieldEndEditRemoveListener(FindComponent<InputField>(name, true), listener);

    public void ScrollbarValueChangeAddListener(ScrollBar? control, Action<float> listener) => UIHelper.ScrollbarValueChangeAddListener(control, listener);
    /// <summary>
    /// The component must sit on the object at the path itself: a ScrollBar on a child of that
    /// object is not found.
    /// </summary>
    public void ScrollbarValueChangeAddListener(string name, Action<float> listener) => ScrollbarValueChangeAddListener(FindComponent<ScrollBar>(name, true), listener);
    public void ScrollbarValueChangeRemoveListener(ScrollBar? control, Action<float> listener) => UIHelper.ScrollbarValueChangeRemoveListener(control, listener);
    public void ScrollbarValueChangeRemoveListener(string name, Action<float> listener) => ScrollbarValueChangeRemoveListener(FindComponent<ScrollBar>(name, true), listener);

    public void ScrollRectValueChangeAddListener(ScrollView? control, Action<Vector2> listener) => UIHelper.ScrollRectValueChangeAddListener(control, listener);
    public void ScrollRectValueChangeAddListener(string name, Action<Vector2> listener) => ScrollRectValueChangeAddListener(FindComponent<ScrollView>(name, true), listener);
    public void ScrollRectValueChangeRemoveListener(ScrollView? control, Action<Vector2> listener) => UIHelper.ScrollRectValueChangeRemoveListener(control, listener);
    public void ScrollRectValueChangeRemoveListener(string name, Action<Vector2> listener) => ScrollRectValueChangeRemoveListener(FindComponent<ScrollView>(name, true), listener);

    public void SliderValueChangeAddListener(Slider? control, Action<float> listener) => UIHelper.SliderValueChangeAddListener(control, listener);
    /// <summary>
    /// Scroll bars and sliders both take an Action&lt;float&gt;, so the compiler can't tell a
    /// mix-up by the listener; with a path, only the method's name decides which type is looked
    /// for.
    /// </summary>
    public void SliderValueChangeAddListener(string name, Action<float> listener) => SliderValueChangeAddListener(FindComponent<Slider>(name, true), listener);
    public void SliderValueChangeRemoveListener(Slider? control, Action<float> listener) => UIHelper.SliderValueChangeRemoveListener(control, listener);
    public void SliderValueChangeRemoveListener(string name, Action<float> listener) => SliderValueChangeRemoveListener(FindComponent<Slider>(name, true), listener);

    public void ToggleValueChangeAddListener(Toggle? control, Action<bool> listener) => UIHelper.ToggleValueChangeAddListener(control, listener);
    public void ToggleValueChangeAddListener(string name, Action<bool> listener) => ToggleValueChangeAddListener(FindComponent<Toggle>(name, true), listener);
    public void ToggleValueChangeRemoveListener(Toggle? control, Action<bool> listener) => UIHelper.ToggleValueChangeRemoveListener(control, listener);
    public void ToggleValueChangeRemoveListener(string name, Action<bool> listener) => ToggleValueChangeRemoveListener(FindComponent<Toggle>(name, true), listener);
}
