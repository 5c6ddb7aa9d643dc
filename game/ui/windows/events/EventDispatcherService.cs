/*
 * Maps event names to dispatcher components and puts the matching one on an element when asked.
 * The component then subscribes itself and sends its own messages through EventDispatcher, so this
 * class keeps no record of what was bound.
 */
namespace Vxf.UI;

/// <summary>Lets scripts hear of an element's input by the name of an event.</summary>
public sealed class EventDispatcherService : Singleton<EventDispatcherService>
{
    /// <summary>
    /// Several names can share a type. The five scroll names lead to ScrollRectDragDispatcher,
    /// which sends them all, so binding "OnDrag" also brings "OnScrolling" and "OnDragEnd".
    /// </summary>
    readonly Dictionary<string, Type> eventDispatcherDict = new()
    {
        ["OnClick"] = typeof(ButtonClickDispatcher),
        ["OnPointerClick"] = typeof(PointerClickDispatcher),
        ["OnPointerDown"] = typeof(PointerDownDispatcher),
        ["OnScrollbarValueChanged"] = typeof(ScrollbarChangeDispatcher),
        ["OnDropdownValueChanged"] = typeof(DropdownChangeDispatcher),
        ["OnSliderValueChanged"] = typeof(SliderChangeDispatcher),
        ["OnToggleValueChanged"] = typeof(ToggleChangeDispatcher),
        ["OnPress"] = typeof(PressDispatcher),
        ["OnLongPress"] = typeof(LongPressDispatcher),
        ["OnDragToBottom"] = typeof(ScrollRectDragDispatcher),
        ["OnDragToTop"] = typeof(ScrollRectDragDispatcher),
        ["OnDrag"] = typeof(ScrollRectDragDispatcher),
        ["OnDragEnd"] = typeof(ScrollRectDragDispatcher),
        ["OnScrolling"] = typeof(ScrollRectDragDispatcher),
        ["OnPlayTweenFinish"] = typeof(PlayTweenDispatcher),
        ["OnTweenerFinish"] = typeof(TweenerDispatcher),
        ["OnValueChanged"] = typeof(InputFieldChangedDispatcher),
        ["OnTabSelect"] = typeof(TabSelectDispatcher),
        ["OnSwitchChanged"] = typeof(SwitchChangedDispatcher),
        ["OnListViewStartScrolling"] = typeof(ListViewStartScrollingDispatcher),
        ["OnListViewEndScrolling"] = typeof(ListViewEndScrollingDispatcher),
        ["OnListItemPulled"] = typeof(ListItemPullDispatcher),
        ["OnScrollRectEndDrag"] = typeof(ScrollRectEndDragDispatcher),
        ["OnTextureLoaded"] = typeof(UrlTextureLoadDispatcher),
        ["OnPageChange"] = typeof(ScrollSnapPageChangeDispatcher),
    };

    /// <summary>Has the element's input of that kind sent to the scripts for as long as the element lives. Unknown names do nothing.</summary>
    public void BindEvent(SceneObject obj, string name)
    {
        if (!eventDispatcherDict.TryGetValue(name, out var type)) return;
        // A second dispatcher of the same type would subscribe again and send each message twice.
        // After "OnDrag", a call with "OnDragEnd" therefore ends here.
        foreach (var component in obj.Components)
            if (type.IsInstanceOfType(component)) return;
        // The dispatcher copies its ids in OnCreate, so the element's Window needs its PanelId
        // before this; a later change is not picked up.
        obj.Add(type);
    }

    public List<string> GetPredefinedEvents() => [.. eventDispatcherDict.Keys];
}
