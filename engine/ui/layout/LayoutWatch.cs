namespace Engine.Ui;

/// <summary>Looks before each drawing whether anything has changed that a layout depends on, and works out only that.</summary>
sealed class LayoutWatch
{
    const int MostRounds = 8;   // one layout can change the room of the next

    readonly List<LayoutController> members = [];

    public LayoutWatch() => _ = CanvasPlan.Current;   // which runs this one each frame

    public static LayoutWatch Current => PerWorld<LayoutWatch>.Current;

    public void Add(LayoutController controller)
    {
        controller.IsMarked = true;
        if (controller.Transform is RectTransform) members.Add(controller);
        else Log.Error($"{controller} has no effect: its object has no rectangle.");
    }

    public void Remove(LayoutController controller) => members.Remove(controller);

    public void Run()
    {
        for (var round = 0; round < MostRounds; round++)
        {
            var worked = false;
            for (var i = 0; i < members.Count; i++)
            {
                if (!members[i].NeedsWork) continue;
                worked = true;
                Layout.Rebuild(Outermost(members[i]));
            }
            if (!worked) return;
        }
    }

    /// <summary>The rectangle from which on groups lie directly in groups down to this one.</summary>
    static RectTransform Outermost(LayoutController controller)
    {
        var top = controller.Transform;
        while (top.Parent is { } parent && parent.Object.Get<LayoutGroup>() is { IsRunning: true }) top = parent;
        return (RectTransform)top;
    }
}
