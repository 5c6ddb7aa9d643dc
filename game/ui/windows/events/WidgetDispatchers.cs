/*
 * Forwards tab, switch, page and image loading events to the scripts, each subscribed once when
 * its dispatcher is created.
 */
namespace Vxf.UI;

public sealed class TabSelectDispatcher() : ControlDispatcher<Tabs>("No Tabs Component found!!!")
{
    protected override void Listen(Tabs tabs) => tabs.Selected += index => SendPanelMessage("OnTabSelect", index);
}

public sealed class SwitchChangedDispatcher() : ControlDispatcher<Switch>("No Switch Component found!!!")
{
    protected override void Listen(Switch control) => control.Changed += isOn => SendPanelMessage("OnSwitchChanged", isOn);
}

public sealed class ScrollSnapPageChangeDispatcher : EventDispatcher
{
    /// <summary>
    /// Unlike its neighbours, which log an error when their control is missing, this one adds a
    /// ScrollSnap to the object if there is none.
    /// </summary>
    protected override void OnInit() => Object.GetOrAdd<ScrollSnap>().PageChanged += page => SendPanelMessage("OnPageChange", page);
}

public sealed class UrlTextureLoadDispatcher() : ControlDispatcher<UrlImage>("No UrlImage Component is found!!! @ ")
{
    protected override void Listen(UrlImage image) => image.OnLoaded += () => SendPanelMessage("OnTextureLoaded");
}
