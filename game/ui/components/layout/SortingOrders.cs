using Engine.Drawing;
using Engine.Ui;

/// <summary>Brings all that its object shows, effects and figures too, just before the canvas around it.</summary>
public sealed class UIRenderDepth : Component
{
    const int AboveCanvas = 2;

    protected override void OnStart()
    {
        var canvas = Object.GetAbove<Canvas>();
        while (canvas is { OverridesSorting: false, Outer: { } outer }) canvas = outer;
        if (canvas is null) return;
        foreach (var renderer in Object.GetAllBelow<Renderer>(inactiveToo: true))
            if (renderer is not Canvas) renderer.SortingOrder = canvas.SortingOrder + AboveCanvas;
    }
}

/// <summary>Gives the canvas on its object a sorting order of its own.</summary>
public sealed class UIOrderController : Component
{
    [Authored] public int SortingOrder;

    protected override void OnStart()
    {
        if (Get<Canvas>() is { } canva) (canva.OverridesSorting, canva.SortingOrder) = (true, SortingOrder);
    }
}

/// <summary>The same for an order that clips change.</summary>
public sealed class UIOrderControlAnimatable : Component
{
    float lastSortingOrder = -1;

    [Authored] public float SortingOrder { get; set; }

    protected override void OnLateUpdate()
    {
        if (Get<Canvas>() is not { } canvas || SortingOrder == lastSortingOrder && canvas.OverridesSorting) return;
        (canvas.OverridesSorting, canvas.SortingOrder) = (true, (int)SortingOrder);
        lastSortingOrder = SortingOrder;
    }
}
