namespace Vxf.UI;

/// <summary>Tells the scripts what happens to one element, by "OnPanelMessage".</summary>
/// <remarks>It goes by the ids that the element has when the dispatcher wakes.</remarks>
public abstract class EventDispatcher : Component
{
    uint panelId = Window.INVALID_ID, windowId = Window.INVALID_ID;

    protected sealed override void OnCreate()
    {
        if (Get<Window>() is { } window) (panelId, windowId) = (window.PanelId, window.Id);
        OnInit();
    }

    protected virtual void OnInit() { }

    public void SendPanelMessage(string message) => SendPanelMessage<object?, object?>(message, null, null);

    public void SendPanelMessage<T>(string message, T value) => SendPanelMessage<T, object?>(message, value, null);

    public void SendPanelMessage<T1, T2>(string message, T1 first, T2 second) =>
        LuaService.Instance?.FireEvent("OnPanelMessage", panelId, windowId, message, first, second);
}

/// <summary>Listens to the control on the same object.</summary>
/// <param name="complaint">What is logged where there is no such control; the element's path follows an "@".</param>
public abstract class ControlDispatcher<T>(string complaint) : EventDispatcher where T : class
{
    protected sealed override void OnInit()
    {
        if (Get<T>() is { } control) Listen(control);
        else VXDebug.LogError(complaint.EndsWith("@ ") ? complaint + TransformUtil.GetPathUpwards(Transform, null) : complaint);
    }

    protected abstract void Listen(T control);
}
