using Engine.Motion;
using Engine.Ui;
using Pb;
using QmCore.Data;
using tbl;

/// <summary>A cell of the merge board: holds a copy of a piece of furniture, or nothing, and lets it be dragged.</summary>
public sealed class GridItem : Component, IPointerEnter, IPointerExit, IBeginDrag, IDrag, IEndDrag
{
    const float Swollen = 1.3f, Swelling = 0.2f;

    /// <summary>Shines when what lies here can be merged; while something is dragged, with that.</summary>
    [Authored(Required = true)] public SceneObject? select;

    [Authored, RowOf(typeof(CommonEffectConfig))] public int mergeEffectId = 10108;

    public GridDragItem? item { get; private set; }

    /// <summary>The furniture; 0 is an empty cell.</summary>
    public int ItemId { get; private set; }

    /// <summary>This copy stands in the home.</summary>
    public bool IsUse { get; private set; }

    /// <summary>What lies here is on its way or being merged, and can't be touched.</summary>
    public bool IsBusy { get; set; }

    public GameCombine Content => new() { ItemId = ItemId, IsUsed = IsUse };

    static MergeItemService Service => MergeItemService.Instance;

    protected override void OnCreate() => select!.ActiveSelf = false;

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

    /// <summary>Two copies have become this one.</summary>
    public void Become(GameCombine made)
    {
        Init(made.ItemId, made.IsUsed);
        item?.Pop();
        Object.GetOrAdd<UIEffectController>().PlayEffect(mergeEffectId);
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

    public void OnBeginDrag(PointerEvent pointer) => Service.BeginDrag(this);
    public void OnDrag(PointerEvent pointer) => Service.UpdateSelectItem(pointer.Delta);
    public void OnEndDrag(PointerEvent pointer) => Service.EndDrag(this);
}
