using Engine.Drawing;
using Engine.Ui;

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
