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

    /// <summary>Shines while something is dragged that can be merged with what lies here.</summary>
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

    GridDragItem? made;   // stands large over the cell until it settles there

    protected override void OnCreate() => select!.ActiveSelf = false;

    public void Init(int id, bool isUse)
    {
        if (made.Alive()) made.Object.DestroyNow();
        (ItemId, IsUse) = (id, isUse);
        ReInit();
    }

    public void ReInit()
    {
        if (!item.Alive()) item = GridDragItem.Make(Transform);
        item?.Init(ItemId, IsUse);
    }

    /// <summary>Two copies become this one: what lies here, and one that comes from somewhere else.</summary>
    /// <param name="wait">Seconds that the finest still stays on the board.</param>
    public void Become(GameCombine produce, Vector3 from, float wait = 0)
    {
        var part = Content;
        Init(produce.ItemId, produce.IsUsed);
        if (Service.IsSeen) made = Union.Show(this, part, from, wait);
        else if (MergeExport.GetFiner(ItemId) == 0) LuaService.Instance.FireEvent("OnFinestMerged", ItemId);
    }

    /// <summary>What has just been made lies in the cell: by itself, or as soon as the player wants to touch it.</summary>
    public void Settle()
    {
        if (!made.Alive()) return;
        made.Object.DestroyNow();
        ReInit();
    }

    /// <summary>Something finer appears here.</summary>
    public void Shine(int id)
    {
        Object.GetOrAdd<UIEffectController>().PlayEffect(mergeEffectId);
        Tell(id);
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
        if (item is { Object.ActiveSelf: true } && !IsBusy) Tell(ItemId);
    }

    /// <summary>Scripts show what the player looks at now, and what comes of it.</summary>
    static void Tell(int id) => LuaService.Instance.FireEvent("OnFurnitureTouched", id);

    public void OnBeginDrag(PointerEvent pointer) => Service.BeginDrag(this);
    public void OnDrag(PointerEvent pointer) => Service.UpdateSelectItem(pointer.Delta);
    public void OnEndDrag(PointerEvent pointer) => Service.EndDrag(this);
}
