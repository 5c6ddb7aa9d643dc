using Engine.Ui;

namespace Vxf.UI;

/// <summary>Tells when a scroll view was dragged to one of its ends.</summary>
public class ScrollRectDragTrigger() : ControlDispatcher<ScrollView>("No ScrollRect Component is found!!!"), IEndDrag
{
    /// <summary>How far from an end still counts as there, the whole way being 1.</summary>
    [Authored] public float threshold = 0.01f;

    protected ScrollView? scrollRect;

    protected override void Listen(ScrollView view) => scrollRect = view;

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (scrollRect is null) return;
        if (IsAt(0)) SendPanelMessage("OnDragToBottom");
        else if (IsAt(1)) SendPanelMessage("OnDragToTop");
    }

    bool IsAt(float end) => (!scrollRect!.Vertical || IsNear(1, end)) && (!scrollRect.Horizontal || IsNear(0, end));

    bool IsNear(int axis, float end) => MathF.Abs(Math.Clamp(scrollRect!.PositionOn(axis), 0, 1) - end) <= threshold;
}

/// <summary>Tells everything about the scrolling of a scroll view.</summary>
public sealed class ScrollRectDragDispatcher : ScrollRectDragTrigger, IBeginDrag, IDrag
{
    protected override void Listen(ScrollView view)
    {
        base.Listen(view);
        view.Scrolled += position => SendPanelMessage("OnScrolling", position.X, position.Y);
    }

    public void OnBeginDrag(PointerEvent pointer) => SendPanelMessage("OnDragBegin");

    public void OnDrag(PointerEvent pointer) => SendPanelMessage("OnDrag");

    public override void OnEndDrag(PointerEvent pointer)
    {
        base.OnEndDrag(pointer);
        if (scrollRect is not null) SendPanelMessage("OnDragEnd");
    }
}

public sealed class ScrollRectEndDragDispatcher : EventDispatcher, IEndDrag
{
    public void OnEndDrag(PointerEvent pointer) => SendPanelMessage("OnScrollRectEndDrag");
}
