/*
 * Flattens the objects under the canvases into lists of drawing steps, so that a frame draws
 * without walking the tree. Canvases add and remove themselves, and they and the canvas groups
 * call Unsettle when something changes; the next Settle builds the lists anew. Visit passes what
 * it has met on the way down to the children by value, so siblings don't see one another's groups
 * or masks.
 */
using Engine.Drawing;

namespace Engine.Ui;

/// <summary>A step of drawing a canvas: a graphic, or the beginning or end of a mask; with what stands above it and matters.</summary>
readonly record struct CanvasItem(Component Part, bool Closes, Canvas Canvas, CanvasGroup? Group, Masking? Masking)
{
    public void Draw(DrawList list)
    {
        // Multiplied up through the groups at each drawing, so a fade needs no new plan. Both
        // steps of a mask carry the same group, so an alpha of 0 leaves out the pair.
        var alpha = Group?.Total ?? 1;
        if (alpha <= 0) return;
        if (Part is Graphic graphic)
        {
            if (!graphic.OnlyMasks) graphic.Draw(list, alpha);
        }
        else if (Closes) ((Masking)Part).Close(list);
        else ((Masking)Part).Open(list);
    }
}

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
        // Set before the walk, so that an Unsettle during it still leads to another one.
        settled = true;
        // Outer decides which canvases start a walk and whose list takes the graphics, so it is
        // found for all of them first.
        foreach (var canvas in canvases)
        {
            canvas.FindOuter();
            canvas.Items.Clear();
        }
        foreach (var canvas in canvases)
            if (canvas.Outer is null) Visit(canvas.Transform, new Surroundings(canvas, canvas, null, null));
    }

    /// <summary>Notes what is on the object and below it, parents before children.</summary>
    static void Visit(Transform at, Surroundings around)
    {
        Masking? opened = null;
        Graphic? graphic = null;
        // Graphic and mask are only remembered here and noted after the loop, so that a group or
        // canvas on the same object counts for them in whatever order the components stand.
        foreach (var component in at.Object.Components)
        {
            if (!component.IsRunning) continue;
            switch (component)
            {
                case Graphic seen when at is RectTransform: graphic = seen; break;
                case Graphic: Log.Error($"{component} is not drawn: its object has no rectangle."); break;
                case Masking masking: opened = masking; break;
                case CanvasGroup group:
                    group.Outer = around.Group;
                    around = around with { Group = group };
                    break;
                case Canvas canvas:
                    // A raycaster on the canvas decides by whether it runs; without one the answer
                    // of the canvas around it holds, and an outermost canvas takes hits.
                    canvas.TakesHits = canvas.Get<GraphicRaycaster>() is { } caster ? caster.IsRunning : canvas.Outer is not { TakesHits: false };
                    around = canvas.DrawsItself ? around with { Canvas = canvas, Drawer = canvas, Masking = null } : around with { Canvas = canvas };
                    break;
            }
        }
        if (graphic is not null)
        {
            graphic.Canvas = around.Canvas;
            graphic.OnlyMasks = opened is Mask { ShowsGraphic: false };
            around.Add(graphic);
        }
        if (opened is not null)
        {
            opened.Outer = around.Masking;
            around = around with { Masking = opened };
            around.Add(opened);
        }
        foreach (var child in at.Children)
            if (child.Object.ActiveSelf) Visit(child, around);
        if (opened is not null) around.Add(opened, closes: true);
    }

    void Prepare()
    {
        // Fit relies on Outer and sets the size of camera canvases, so it comes between settling
        // and layout.
        Settle();
        foreach (var canvas in canvases) canvas.Fit();
        LayoutWatch.Current.Run();
    }

    /// <summary>What the objects above say about those below.</summary>
    readonly record struct Surroundings(Canvas Canvas, Canvas Drawer, CanvasGroup? Group, Masking? Masking)
    {
        public void Add(Component part, bool closes = false) => Drawer.Items.Add(new CanvasItem(part, closes, Canvas, Group, Masking));
    }
}
