using System.Numerics;
using Engine.Ui;

namespace Vxf.UI;

/// <summary>Lets the scroll view on the same object rest only where a page fills it. Each child of its content is a page.</summary>
public sealed class ScrollSnap : Component, IBeginDrag
{
    ScrollView? view;
    int page, draggedFrom;

    /// <summary>Another page is nearest now, counted from 0.</summary>
    public event Action<int>? PageChanged;

    public int PageCount => view?.Content.OrNone()?.ChildCount ?? 0;

    /// <summary>Which page shows, with the part of the way to the next behind the point.</summary>
    public float Position => PageCount < 2 ? 0 : (Axis == 0 ? view!.PositionOn(0) : 1 - view!.PositionOn(1)) * (PageCount - 1);

    int Axis => view!.Horizontal ? 0 : 1;

    public void SetPage(int to)
    {
        if (PageCount > 0) view!.GlideTo(Place(Math.Clamp(to, 0, PageCount - 1)));
    }

    public void OnBeginDrag(PointerEvent pointer) => draggedFrom = page;

    protected override void OnCreate()
    {
        view = Get<ScrollView>();
        view?.Snap = Rest;
    }

    protected override void OnUpdate()
    {
        var now = (int)MathF.Round(Math.Clamp(Position, 0, Math.Max(PageCount - 1, 0)));
        if (now == page) return;
        page = now;
        PageChanged.Tell(this, page);
    }

    /// <summary>However hard it is thrown, it turns one page at a time.</summary>
    Vector2 Rest(Vector2 thrown)
    {
        var pages = (view!.Content!.AnchoredPosition[Axis] - thrown[Axis]) / PageLength;
        return Place(Math.Clamp((int)MathF.Round(Position + pages), Math.Max(draggedFrom - 1, 0), Math.Min(draggedFrom + 1, Math.Max(PageCount - 1, 0))));
    }

    /// <summary>Along the anchored position, which falls to the right and rises downwards.</summary>
    float PageLength => Axis == 0 ? view!.View.Width : -view!.View.Height;

    /// <summary>Where the content stands while it shows the page.</summary>
    Vector2 Place(int to)
    {
        var at = view!.Content!.AnchoredPosition;
        at[Axis] -= (to - Position) * PageLength;
        return at;
    }
}
