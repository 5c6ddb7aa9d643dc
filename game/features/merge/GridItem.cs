using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using Pb;
using QmCore.Data;
using tbl;

/// <summary>A cell of the merge board: holds a copy of a piece of furniture, or nothing, and lets it be dragged.</summary>
public sealed class GridItem : Component, IPointerEnter, IPointerExit, IPointerDown, IBeginDrag, IDrag, IEndDrag
{
    const float Swollen = 1.3f, Swelling = 0.2f;
    const float Spreading = 0.0004f;   // seconds that joy takes for a unit of the interface

    /// <summary>Shines while something is dragged that can be merged with what lies here, or the bench shows what would come of it.</summary>
    [Authored(Required = true)] public SceneObject? select;

    /// <summary>Shines while nothing is dragged and what lies here can be merged.</summary>
    [Authored(Required = true)] public SceneObject? pair;

    [Authored, RowOf(typeof(CommonEffectConfig))] public int mergeEffectId = 10108;

    public GridDragItem? item { get; private set; }

    /// <summary>The furniture; 0 is an empty cell.</summary>
    public int ItemId { get; private set; }

    /// <summary>This copy stands in the home.</summary>
    public bool IsUse { get; private set; }

    /// <summary>What lies here is on its way or being merged, and can't be touched.</summary>
    public bool IsBusy { get; set; }

    public GameCombine Content => new() { ItemId = ItemId, IsUsed = IsUse };

    /// <summary>The player should look here.</summary>
    public bool IsCalled => select!.ActiveSelf || pair!.ActiveSelf;

    static MergeItemService Service => MergeItemService.Instance;

    protected override void OnCreate() => select!.ActiveSelf = pair!.ActiveSelf = false;

    public void Init(int id, bool isUse)
    {
        (ItemId, IsUse) = (id, isUse);
        ReInit();
    }

    public void ReInit()
    {
        if (!item.Alive()) item = GridDragItem.Make(Transform);
        item?.Init(ItemId, IsUse);
    }

    /// <summary>Two copies become this one: what lies here, and one that comes from somewhere else.</summary>
    public void Become(GameCombine produce, Vector3 from)
    {
        var part = ItemId;
        Init(produce.ItemId, produce.IsUsed);
        if (Service.IsSeen) item?.HideItem();
        Service.Unite(part, Transform.Position, from, ItemId, () =>
        {
            if (ItemId != produce.ItemId) return;   // it has become something else by now
            ReInit();
            item?.Pop();
            Object.GetOrAdd<UIEffectController>().PlayEffect(mergeEffectId);
            foreach (var other in Service.Board!.grids)
                if (other != this && !other.IsBusy && other.item is { Object.ActiveSelf: true } neighbour) neighbour.Cheer(Transform.ToLocal(other.Transform.Position).Length() * Spreading);
            Service.MarkPairs();
        });
    }

    public bool Matches(GridItem other) => other != this && ItemId != 0 && ItemId == other.ItemId && !IsBusy;

    public void OnPointerEnter(PointerEvent pointer)
    {
        Service.lastGridItem = this;
        if (Service.curGridItem is { } dragged && Matches(dragged)) Swell(Swollen);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        if (Service.lastGridItem == this) Service.lastGridItem = null;
        if (Service.curGridItem is { } dragged && Matches(dragged)) Swell(1);
    }

    void Swell(float to)
    {
        if (item.Alive()) Tween.Scale(item.Transform, to, Swelling);
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (IsBusy) Service.Hurry();
        if (item is not { Object.ActiveSelf: true } || IsBusy) return;
        Tell();
        if (!Service.IsSought) Service.Beckon();   // else whoever tries one after the other would wait for help in vain
    }

    /// <summary>Scripts show what the player looks at now, and what comes of it.</summary>
    public void Tell() => LuaService.Instance.FireEvent("OnFurnitureTouched", ItemId);

    public void OnBeginDrag(PointerEvent pointer) => Service.BeginDrag(this);
    public void OnDrag(PointerEvent pointer) => Service.UpdateSelectItem(pointer.Delta);
    public void OnEndDrag(PointerEvent pointer) => Service.EndDrag(this);
}
