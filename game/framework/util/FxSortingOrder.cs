using Engine.Drawing;

namespace Vxf.Fx;

/// <summary>Gives everything that is seen of an effect one place in the drawing order.</summary>
public sealed class FxSortingOrder : Component
{
    [Authored] public int _sortingOrder;

    protected override void OnCreate()
    {
        foreach (var renderer in Object.GetAllBelow<Renderer>()) renderer.SortingOrder = _sortingOrder;
    }
}
