using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using Pb;
using tbl;

/// <summary>Merges furniture on a board: what is dragged onto its like becomes something finer, if the server agrees.</summary>
public sealed partial class MergeItemService : Singleton<MergeItemService>
{
    public const string EventExitOnBackButtonConfirm = "MergeItemServiceButtonConfirm", EventExitOnBackButtonCancel = "MergeItemServiceButtonCancel";

    const float Lifted = 1.18f, Lifting = 0.12f, WayBack = 0.16f;

    (GridItem Last, GridItem Drag)? asked;   // the pair that the player is asked about
    GridDragItem? _dragItem;
    Tween wayBack;

    /// <summary>The board that came last.</summary>
    public MergeItemUI? Board => Sole<MergeItemUI>.Instance;

    /// <summary>The cell under the pointer.</summary>
    public GridItem? lastGridItem { get; set; }

    /// <summary>The cell whose furniture is dragged.</summary>
    public GridItem? curGridItem { get; private set; }

    protected override void OnInit()
    {
        GameEventManager.Instance.RegisterEvent(EventExitOnBackButtonConfirm, OnConfirm);
        GameEventManager.Instance.RegisterEvent(EventExitOnBackButtonCancel, OnCancel);
    }

    protected override void OnRelease()
    {
        GameEventManager.Instance.UnregisterEvent(EventExitOnBackButtonConfirm, OnConfirm);
        GameEventManager.Instance.UnregisterEvent(EventExitOnBackButtonCancel, OnCancel);
    }

    /// <summary>Lifts what lies in the cell, and shows what it can be merged with.</summary>
    public void BeginDrag(GridItem cell)
    {
        wayBack.Kill(complete: true);
        if (cell.IsBusy || cell.item is not { Object.ActiveSelf: true } lying) return;
        curGridItem = cell;
        if (!_dragItem.Alive()) _dragItem = GridDragItem.Make(Board!.AllGridRoot!.Transform);
        if (_dragItem is { } ghost)
        {
            ghost.Init(cell.ItemId, cell.IsUse);
            ghost.Transform.Position = lying.Transform.Position;
            ghost.Transform.SiblingIndex = ghost.Transform.Parent!.ChildCount;   // before all that has flown in since
            Tween.Scale(ghost.Transform, Lifted, Lifting);
        }
        lying.HideItem();
        MarkPairs();
        SoundEngineAudioService.Instance.Play("Furniture_Lift");
    }

    /// <summary>What can be merged shines; while something is dragged, only what suits it.</summary>
    void MarkPairs()
    {
        var cells = Board!.grids;
        foreach (var cell in cells) cell.select!.ActiveSelf = curGridItem is null ? cells.Exists(cell.Matches) : cell.Matches(curGridItem);
    }

    /// <param name="pos">How far the finger has moved, in pixels.</param>
    public void UpdateSelectItem(Vector2 pos)
    {
        if (curGridItem is null || !_dragItem.Alive()) return;
        var canvas = Board!.Object.GetAbove<Canvas>()!;
        _dragItem.Transform.Position += Vector3.TransformNormal(new Vector3(pos / canvas.PixelsPerUnit, 0), canvas.Transform.WorldMatrix);   // the sheet is shown larger than its canvas says
    }

    /// <summary>Drops what was dragged: onto its like to merge them, onto anything else to change places.</summary>
    public void EndDrag(GridItem source)
    {
        if (curGridItem != source) return;
        curGridItem = null;
        if (lastGridItem is not { IsBusy: false } target || target == source) GoBack(source);
        else
        {
            _dragItem?.HideItem();
            if (target.Matches(source)) _ = MergeItem(target, source, isComfirm: false);
            else Swap(source, target);
        }
        MarkPairs();
    }

    static void Swap(GridItem source, GridItem target)
    {
        var (id, isUse) = (target.ItemId, target.IsUse);
        target.Init(source.ItemId, source.IsUse);
        source.Init(id, isUse);
        target.item?.Pop();
        source.item?.Pop();
        SoundEngineAudioService.Instance.Play("Furniture_Land");
    }

    void GoBack(GridItem source)
    {
        if (!_dragItem.Alive())
        {
            source.ReInit();
            return;
        }
        wayBack = Tween.Move(_dragItem.Transform, source.Transform.Position, WayBack).With(Ease.OutCubic).WhenDone(() =>
        {
            _dragItem.HideItem();
            source.ReInit();
        });
    }

    /// <summary>Merges two cells. What stands in the home is only taken after a question.</summary>
    public async Task MergeItem(GridItem lastGrid, GridItem dragGrid, bool isComfirm)
    {
        if (!isComfirm && (lastGrid.IsUse || dragGrid.IsUse))
        {
            ShowConfirm(lastGrid, dragGrid);
            return;
        }
        lastGrid.IsBusy = dragGrid.IsBusy = true;
        var merged = await HomeService.Instance.Merge(dragGrid.Content, lastGrid.Content);
        lastGrid.IsBusy = dragGrid.IsBusy = false;
        if (!lastGrid.Alive()) return;
        if (merged is [var result, ..])
        {
            dragGrid.Init(0, false);
            lastGrid.Become(result.Produce);
            TellMerged(merged);
            return;
        }
        lastGrid.ReInit();
        dragGrid.ReInit();
        MarkPairs();
    }

    /// <summary>Scripts hear what has been made, the finest first, and whether any of it can be placed.</summary>
    static void TellMerged(IReadOnlyList<GameCombineReturn> merged)
    {
        var made = merged.Select(static result => result.Produce.ItemId).Distinct().Where(static item => Bag.GetItemByID(item) is { count: > 0 })
            .OrderByDescending(static item => PlayerController.Instance.GetFreeBuildFurnitureByItemId(item).popularity);
        SoundEngineAudioService.Instance.Play("Furniture_Merge");
        LuaService.Instance.FireEvent("OnFurnitureMade", made.ToList(), merged.Any(static result => !result.Produce.IsUsed));
        LuaService.Instance.FireEvent("OnNotifyRefreshBagItems");
    }

    void ShowConfirm(GridItem lastGrid, GridItem dragGrid)
    {
        asked = (lastGrid, dragGrid);
        var finer = PlayerController.Instance.GetFreeBuildFurnitureByItemId(lastGrid.ItemId).nextLevelId;
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum(
            "MergeItemTipTitle", "MergeItemTip_Message", new ButtonInfo(EventExitOnBackButtonConfirm), new ButtonInfo(EventExitOnBackButtonCancel)) with
        {
            part = ItemBaseUtility.Instance.Get(lastGrid.ItemId)?.icon,
            picture = ItemBaseUtility.Instance.Get(finer)?.icon,
        });
    }

    void OnConfirm(GameEventArgs? args)
    {
        if (TakeAsked() is var (last, drag)) _ = MergeItem(last, drag, isComfirm: true);
    }

    void OnCancel(GameEventArgs? args)
    {
        if (TakeAsked() is not var (last, drag)) return;
        last.ReInit();
        drag.ReInit();
    }

    (GridItem Last, GridItem Drag)? TakeAsked()
    {
        var pair = asked;
        asked = null;
        return pair is { Last: var last } && last.Alive() ? pair : null;
    }

    /// <summary>Two equal pieces that can be merged wait in the bag.</summary>
    public static bool HasPairs => Bag.GetCanMergeItems().Exists(static item => Bag.GetNotUseItemCountByItemID(item.id) >= 2);

    /// <summary>Merges every pair that doesn't stand in the home. If there is none, it says so.</summary>
    public void MergeAll()
    {
        if (HasPairs) _ = OnceMereSend(Board!.grids);
        else LuaService.Instance.FireEvent("OnOpenUILabelTips", "OnceMergeTip_Message");
    }

    async Task OnceMereSend(List<GridItem> grids)
    {
        foreach (var cell in grids) cell.IsBusy = true;
        var merged = await HomeService.Instance.Merge();
        foreach (var cell in grids) cell.IsBusy = false;
        if (merged.Count == 0 || !Board.Alive()) return;
        foreach (var result in merged) Show(result, grids);
        TellMerged(merged);
    }

    /// <summary>The first of two cells takes what they have become. Copies that found no place on the board are merged all the same.</summary>
    static void Show(GameCombineReturn result, List<GridItem> grids)
    {
        if (result.Consume is not [var first, var second])
        {
            VXDebug.LogError("returnItem.Consume.Count != 2");
            return;
        }
        var taker = grids.Find(cell => cell.Content.Equals(first));
        grids.Find(cell => cell != taker && cell.Content.Equals(second))?.Init(0, false);
        taker?.Become(result.Produce);
    }
}
