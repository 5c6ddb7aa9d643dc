namespace Engine.Ui;

/// <summary>A graphic with what stands above it and matters for drawing and hitting.</summary>
readonly record struct CanvasItem(Graphic Graphic, Canvas Canvas, CanvasGroup? Group);

/// <summary>What each canvas shows, in order. It is worked out anew after something has come, gone or moved in the tree.</summary>
sealed class CanvasPlan
{
    readonly List<Canvas> canvases = [];
    bool settled;

    public CanvasPlan()
    {
        World.Current.Each(FrameMoment.Input, PerWorld<Pointers>.Current.Run);
        World.Current.Each(FrameMoment.Layout, Prepare);
    }

    public static CanvasPlan Current => PerWorld<CanvasPlan>.Current;

    public void Add(Canvas canvas)
    {
        canvases.Add(canvas);
        Unsettle();
    }

    public void Remove(Canvas canvas)
    {
        canvases.Remove(canvas);
        Unsettle();
    }

    public void Unsettle() => settled = false;

    public void Settle()
    {
        if (settled) return;
        settled = true;
        foreach (var canvas in canvases)
        {
            canvas.Items.Clear();
            canvas.Outer = canvas.Transform.Parent?.Object.GetAbove<Canvas>();
        }
        foreach (var canvas in canvases)
            if (canvas.Outer is null) Visit(canvas.Transform, canvas, canvas, null);
    }

    /// <summary>Notes what is on the object and below it, parents before children.</summary>
    static void Visit(Transform at, Canvas canvas, Canvas drawer, CanvasGroup? group)
    {
        foreach (var component in at.Object.Components)
        {
            if (!component.IsRunning) continue;
            if (component is CanvasGroup own) (own.Outer, group) = (group, own);
            else if (component is Canvas inner)
            {
                (canvas, drawer) = (inner, inner.DrawsItself ? inner : drawer);
                inner.TakesHits = inner.Get<GraphicRaycaster>() is { } caster ? caster.IsRunning : inner.Outer is { TakesHits: true };
            }
        }
        foreach (var component in at.Object.Components)
        {
            if (component is not Graphic { IsRunning: true } graphic) continue;
            graphic.Canvas = canvas;
            drawer.Items.Add(new CanvasItem(graphic, canvas, group));
        }
        foreach (var child in at.Children)
            if (child.Object.ActiveSelf) Visit(child, canvas, drawer, group);
    }

    void Prepare()
    {
        Settle();
        foreach (var canvas in canvases) canvas.Fit();
        LayoutWatch.Current.Run();
    }
}
