using Engine.Drawing;
using Engine.Ui;

/// <summary>Keeps all that its object shows, effects and figures too, just before the canvas around it.</summary>
public sealed class UIRenderDepth : Component
{
    const int AboveCanvas = 2;

    Canvas? canvas;
    int? follows;

    protected override void OnStart() => canvas = Object.GetAbove<Canvas>()?.Drawer;

    protected override void OnLateUpdate()
    {
        if (!canvas.Alive() || follows == canvas.SortingOrder) return;
        follows = canvas.SortingOrder;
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

/// <summary>Gives everything below its object the same place in the drawing order, each time the object appears.</summary>
public sealed class RenderOrderController : Component
{
    [Authored] public int Order;

    List<Renderer> renders = [];

    protected override void OnCreate() => renders = Object.GetAllBelow<Renderer>(inactiveToo: true);

    protected override void OnEnable()
    {
        foreach (var render in renders) render.OrNone()?.SortingOrder = Order;
    }
}

/// <summary>Lets the canvas of its object draw by a sorting order of its own.</summary>
public sealed class SortingOrderController : Component
{
    protected override void OnCreate()
    {
        Get<Canvas>()?.OverridesSorting = true;
        Destroy();
    }
}

/// <summary>Gives everything that is seen of an effect one place in the drawing order.</summary>
public sealed class FxSortingOrder : Component
{
    [Authored] public int _sortingOrder;

    protected override void OnCreate()
    {
        foreach (var renderer in Object.GetAllBelow<Renderer>()) renderer.SortingOrder = _sortingOrder;
    }
}
