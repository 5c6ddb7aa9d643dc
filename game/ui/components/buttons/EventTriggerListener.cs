using Engine.Ui;

/// <summary>Passes what pointers do to its object on to one callback for each kind of event.</summary>
public sealed class EventTriggerListener : Component, IPointerClick, IPointerDown, IPointerUp, IPointerEnter, IPointerExit, ISelect
{
    public delegate void VoidDelegate(SceneObject go);

    public VoidDelegate? onClick, onDown, onEnter, onExit, onUp, onSelect, onUpdateSelect;

    /// <summary>The object's listener, made when it has none.</summary>
    public static EventTriggerListener Get(SceneObject gameObject) => gameObject.GetOrAdd<EventTriggerListener>();

    public void OnPointerClick(PointerEvent pointer) => onClick?.Invoke(Object);
    public void OnPointerDown(PointerEvent pointer) => onDown?.Invoke(Object);
    public void OnPointerUp(PointerEvent pointer) => onUp?.Invoke(Object);
    public void OnPointerEnter(PointerEvent pointer) => onEnter?.Invoke(Object);
    public void OnPointerExit(PointerEvent pointer) => onExit?.Invoke(Object);
    public void OnSelect() => onSelect?.Invoke(Object);

    protected override void OnUpdate()
    {
        if (onUpdateSelect is not null && EventSystem.Selected == Object) onUpdateSelect(Object);
    }
}
