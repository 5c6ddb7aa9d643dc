/*
 * Forwards value changes of input controls to the scripts. On creation the base class looks for
 * the control on the same object and hands it to Listen, which subscribes; later changes go out
 * through SendPanelMessage with the new value. Where the control is missing, an error is logged
 * and nothing is subscribed.
 */
using Engine.Ui;

namespace Vxf.UI;

public sealed class ScrollbarChangeDispatcher() : ControlDispatcher<ScrollBar>("No Scollbar found!!!")
{
    protected override void Listen(ScrollBar bar) => bar.Changed += value => SendPanelMessage("OnScrollbarValueChanged", value);
}

public sealed class DropdownChangeDispatcher() : ControlDispatcher<DropDown>("No Dropdown found!!!")
{
    protected override void Listen(DropDown dropDown) => dropDown.Changed += option => SendPanelMessage("OnDropdownValueChanged", option);
}

public sealed class SliderChangeDispatcher() : ControlDispatcher<Slider>("No Slider found!!!")
{
    protected override void Listen(Slider slider) => slider.Changed += value => SendPanelMessage("OnSliderValueChanged", value);
}

public sealed class ToggleChangeDispatcher() : ControlDispatcher<Toggle>("No Toggle found!!!")
{
    protected override void Listen(Toggle toggle) => toggle.Changed += isOn => SendPanelMessage("OnToggleValueChanged", isOn);
}

public sealed class InputFieldChangedDispatcher() : ControlDispatcher<InputField>("No InputField Component is found!!!")
{
    /// <summary>
    /// The message must stay equal to the key under which EventDispatcherService lists this type.
    /// </summary>
    protected override void Listen(InputField field) => field.Changed += text => SendPanelMessage("OnValueChanged", text);
}
