namespace Engine.Drawing;

/// <summary>Hides, for one frame, all that lies behind something that covers the whole window: the occlusion of menus.</summary>
sealed class Curtain
{
    Camera? before;
    int order;

    /// <summary>The frontmost of a frame counts.</summary>
    public void Close(Camera before, int order)
    {
        if (this.before is { } other && (other.Order, this.order).CompareTo((before.Order, order)) > 0) return;
        (this.before, this.order) = (before, order);
    }

    /// <summary>The camera and the sorting order from which on there is something to see; no camera while all is open.</summary>
    public (Camera? Before, int Order) Open()
    {
        var closed = (before, order);
        before = null;
        return closed;
    }
}
