/*
 * Lets callers that know a window only by its number read and set the controls on it. Each call
 * looks its component up afresh through On and keeps no state here, so a setter without its
 * component does nothing and a getter answers a fixed fallback. The exports that derive from
 * ControlExport<T> inherit its two static methods, bound to their own kind of control.
 * UISelectableExport works on any Selectable instead, recolours the parts as well and logs an
 * error when it finds none.
 */
using Engine.Ui;
using Vxf.UI;
using static WindowParts;

/// <summary>Switches a kind of control on and off.</summary>
public abstract class ControlExport<T> where T : Selectable
{
    public static void SetInteractable(uint windowId, bool isInteractable) => On<T>(windowId)?.Interactable = isInteractable;
    public static bool GetInteractable(uint windowId) => On<T>(windowId)?.Interactable ?? false;
}

/// <summary>
/// Sealed rather than static, since a static class can't derive from ControlExport&lt;T&gt; and
/// would lose SetInteractable and GetInteractable.
/// </summary>
public sealed class UIButtonExport : ControlExport<Button>
{
    /// <summary>Lets clicks go unheard for some seconds.</summary>
    public static void CoolDown(uint windowId, float duration) => On<ButtonClickDispatcher>(windowId)?.CoolDown(duration);
}

/// <summary>Switches any control on and off, with the colours of its parts.</summary>
public static class UISelectableExport
{
    public static void SetInteractable(uint windowId, bool isInteractable)
    {
        // Without a control the colours stay as they are too, so they can't show a state that no
        // control has.
        if (Find(windowId) is not { } control) return;
        control.Interactable = isInteractable;
        foreach (var colors in PanelService.GetWindowComponents<DisabledColors>(windowId)!) colors.SetInteractable(isInteractable);
    }

    public static bool GetInteractable(uint windowId) => Find(windowId)?.Interactable ?? false;

    /// <summary>
    /// Reads come through here as well as writes, so even asking about a window without a control
    /// logs an error, where ControlExport&lt;T&gt; stays silent.
    /// </summary>
    static Selectable? Find(uint windowId)
    {
        var found = On<Selectable>(windowId);
        if (found is null) VXDebug.LogError("SetInteractable: No Selectable Component is found!!!");
        return found;
    }
}

public sealed class UIDropdownExport : ControlExport<DropDown>
{
    public static void SetValue(uint windowId, int value) => On<DropDown>(windowId)?.Value = value;
    /// <summary>
    /// -1 tells a missing drop-down from one whose first option, 0, is chosen.
    /// </summary>
    public static int GetValue(uint windowId) => On<DropDown>(windowId)?.Value ?? -1;

    /// <summary>The chosen option.</summary>
    public static string GetText(uint windowId) => On<DropDown>(windowId) is { } dropDown ? Chosen(dropDown) ?? "" : "";

    /// <summary>Writes the chosen option into the caption again, whatever the value.</summary>
    public static void SetText(uint windowId, int value)
    {
        if (On<DropDown>(windowId) is { } dropDown && Chosen(dropDown) is { } text) dropDown.Caption.OrNone()?.Content = text;
    }

    /// <summary>
    /// Null when Value points outside the options: with three of them, 3 or -1 finds nothing.
    /// GetText then answers an empty string, and SetText leaves the caption as it was.
    /// </summary>
    static string? Chosen(DropDown dropDown) => dropDown.Options.ElementAtOrDefault(dropDown.Value);

    public static void ClearOptions(uint windowId) => On<DropDown>(windowId)?.Clear();

    /// <summary>The first option is chosen at once.</summary>
    public static void AddOption(uint windowId, string option)
    {
        if (On<DropDown>(windowId) is not { } dropDown) return;
        dropDown.Add(option);
        // Counted after the add, so 1 means the list was empty before. A second option makes it 2
        // and leaves the choice alone.
        if (dropDown.Options.Count == 1) dropDown.Value = 0;
    }
}

public sealed class UIInputFieldExport : ControlExport<InputField>
{
    public static string GetText(uint windowId) => On<InputField>(windowId)?.Content ?? "";
    public static void SetText(uint windowId, string str) => On<InputField>(windowId)?.Content = str;
    public static void SetCharacterLimit(uint windowId, int num) => On<InputField>(windowId)?.CharacterLimit = num;
    public static void ActiveInputField(uint windowId) => On<InputField>(windowId)?.Activate();
    public static void DeactiveInputField(uint windowId) => On<InputField>(windowId)?.Deactivate();
}

public sealed class UIToggleExport : ControlExport<Toggle>
{
    public static void SetValue(uint windowId, bool value) => On<Toggle>(windowId)?.IsOn = value;
    public static bool GetValue(uint windowId) => On<Toggle>(windowId)?.IsOn ?? false;
    /// <summary>
    /// The label is looked for from the window's object downwards, inactive ones included, so a
    /// hidden label has its new text when it appears.
    /// </summary>
    public static void SetLabelText(uint windowId, string value) => PanelService.GetWindowObject(windowId)?.GetBelow<Text>(inactiveToo: true)?.Content = value;
}

public static class UISwitchExport
{
    public static void SetOn(uint windowId, bool isOn) => On<Switch>(windowId)?.IsOn = isOn;
    public static bool GetOn(uint windowId) => On<Switch>(windowId)?.IsOn ?? false;
}

public sealed class UISliderExport : ControlExport<Slider>
{
    public static void SetValue(uint windowId, float value) => On<Slider>(windowId)?.Value = value;
    /// <summary>
    /// 0 also stands for a missing slider, so the answer alone doesn't show that there is one.
    /// </summary>
    public static float GetValue(uint windowId) => On<Slider>(windowId)?.Value ?? 0;
    public static void SetMinValue(uint windowId, float minValue) => On<Slider>(windowId)?.MinValue = minValue;
    public static void SetMaxValue(uint windowId, float maxValue) => On<Slider>(windowId)?.MaxValue = maxValue;
}

public sealed class UIScrollBarExport : ControlExport<ScrollBar>
{
    public static float GetValue(uint windowId) => On<ScrollBar>(windowId)?.Value ?? 0;
    public static void SetValue(uint windowId, float value) => On<ScrollBar>(windowId)?.Value = value;
}

public static class UILongPressTriggerExport
{
    /// <param name="value">Seconds that a press must last.</param>
    public static void SetThreshold(uint windowId, float value) => On<LongPressTrigger>(windowId)?.Threshold = value;
}
