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
    const float Admired = 0.7f, Hasty = 0.1f;   // seconds until the next of many pairs is merged
    const float Quicker = 0.75f, Brisk = 0.3f;   // times as long as before, and seconds at the least

    (GridItem Last, GridItem Drag)? asked;   // the pair that the player is asked about
    GridDragItem? _dragItem;
    GridItem? lifted;   // whose furniture that shows
    Tween wayBack, waiting;
    bool isHurried;
    int shown;   // of many pairs

    /// <summary>The board that came last.</summary>
    public MergeItemUI? Board => Sole<MergeItemUI>.Instance;

    /// <summary>The cell under the pointer.</summary>
    public GridItem? lastGridItem { get; set; }

    /// <summary>The cell whose furniture is dragged.</summary>
    public GridItem? curGridItem { get; private set; }

    /// <summary>Whether the player looks at the board: merges that have begun end without it, too.</summary>
    public bool IsSeen => Board!.Object.GetAbove<Panel>() is { } panel && panel.GetVisible();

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
        curGridItem = lifted = cell;
        if (!_dragItem.Alive()) _dragItem = GridDragItem.Make(Board!.AllGridRoot!.Transform);
        if (_dragItem is { } ghost)
        {
            ghost.Init(cell.ItemId, cell.IsUse);
            ghost.Transform.Position = lying.Transform.Position;
            ghost.Transform.SiblingIndex = ghost.Transform.Parent!.ChildCount;
            Tween.Scale(ghost.Transform, Lifted, Lifting);
        }
        lying.HideItem();
        MarkPairs();
        SoundEngineAudioService.Instance.Play("Furniture_Lift");
    }

    /// <param name="pos">How far the finger has moved, in pixels.</param>
    public void UpdateSelectItem(Vector2 pos)
    {
        if (curGridItem is null || !_dragItem.Alive()) return;
        var canvas = Board!.Object.GetAbove<Canvas>()!;
        _dragItem.Transform.Position += Vector3.TransformNormal(new Vector3(pos / canvas.PixelsPerUnit, 0), canvas.Transform.WorldMatrix);   // the board may be larger than its canvas says
    }

    /// <summary>Drops what was dragged: onto its like to merge them, onto anything else to change places.</summary>
    public void EndDrag(GridItem source)
    {
        if (curGridItem != source) return;
        curGridItem = null;
        MarkPairs();

        if (lastGridItem is not { IsBusy: false } target || target == source)
        {
            GoBack(source);
            return;
        }
        if (target.Matches(source))
        {
            _ = MergeItem(target, source, isComfirm: false);
            return;
        }
        _dragItem?.HideItem();
        var (id, isUse) = (target.ItemId, target.IsUse);
        target.Init(source.ItemId, source.IsUse);
        source.Init(id, isUse);
        NoteWhereAllLies();
        target.item?.Pop();
        source.item?.Pop();
        MarkPairs();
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
            _dragItem?.HideItem();
            return;
        }
        lastGrid.IsBusy = dragGrid.IsBusy = true;
        var from = _dragItem is { Object.ActiveSelf: true } && lifted == dragGrid ? _dragItem.Transform.Position : dragGrid.Transform.Position;
        var merged = await HomeService.Instance.Merge(dragGrid.Content, lastGrid.Content);
        lastGrid.IsBusy = dragGrid.IsBusy = false;
        if (!lastGrid.Alive()) return;
        if (lifted == dragGrid) _dragItem?.HideItem();   // else the player drags something else by now
        if (merged is [var result, ..])
        {
            dragGrid.Init(0, false);
            lastGrid.Become(result.Produce, from);
            TellMerged();
            MarkPairs();
            Refill();
            return;
        }
        Return(lastGrid, dragGrid);
    }

    /// <summary>Nothing comes of it, and the player can try again.</summary>
    static void Return(GridItem target, GridItem source)
    {
        target.ReInit();
        source.ReInit();
        source.Tell();
    }

    /// <summary>Something finer has been made. Scripts celebrate it, all the more when the player has never had it.</summary>
    void TellMade(int id) => LuaService.Instance.FireEvent("OnFurnitureMade", id, known.Add(id));

    /// <summary>Two copies become something finer at the bench, if the player looks.</summary>
    /// <param name="appear">Called when it stands there.</param>
    public void Unite(int part, Vector3 one, Vector3 other, int id, Action? appear = null)
    {
        if (!IsSeen)
        {
            TellMade(id);
            return;
        }
        LuaService.Instance.FireEvent("OnFurnitureMeets", !known.Contains(id));
        Union.Show(part, one, other);
        Tween.Sequence().Wait(Union.Length).Of(Board!).WhenDone(() =>
        {
            TellMade(id);
            appear?.Invoke();
        });
    }

    static void TellMerged() => LuaService.Instance.FireEvent("OnNotifyRefreshBagItems");

    void ShowConfirm(GridItem lastGrid, GridItem dragGrid)
    {
        asked = (lastGrid, dragGrid);
        var finer = ItemBaseUtility.Instance.Get(MergeExport.GetFiner(lastGrid.ItemId));
        var isSecret = finer is not null && !LuaGamePlayExport.HasHadFurniture(finer.id);   // it comes wrapped
        var message = (isSecret ? "MergeItemTip_Secret" : "MergeItemTip_Message") + (lastGrid.IsUse && dragGrid.IsUse ? "_Both" : "");   // then there is one less at home
        CommonPopupText.Confirm(ConfirmSystemInfo.CreateEnum(
            "MergeItemTipTitle", message, new ButtonInfo(EventExitOnBackButtonConfirm), new ButtonInfo(EventExitOnBackButtonCancel)) with
        {
            replacementMap = new() { ["name"] = finer?.name ?? "" }, picture = isSecret ? "chest_present_royal" : finer?.icon, part = ItemBaseUtility.Instance.Get(lastGrid.ItemId)?.icon,
        });
    }

    void OnConfirm(GameEventArgs? args)
    {
        if (TakeAsked() is var (last, drag)) _ = MergeItem(last, drag, isComfirm: true);
    }

    void OnCancel(GameEventArgs? args)
    {
        if (TakeAsked() is var (last, drag)) Return(last, drag);
    }

    (GridItem Last, GridItem Drag)? TakeAsked()
    {
        var pair = asked;
        asked = null;
        return pair is { Last: var last } && last.Alive() ? pair : null;
    }

    /// <summary>What the player has twice and can merge: first what waits in the bag, and of that what becomes something new; last what stands in the home twice.</summary>
    public static IEnumerable<BagStaticsSaveData.Item> Pairs => Bag.GetCanMergeItems()
        .Select(static item => (Item: item, IsNew: !LuaGamePlayExport.HasHadFurniture(MergeExport.GetFiner(item.id))))
        .Where(static pair => pair.Item.count > 1)
        .OrderBy(static pair => Math.Max(0, 2 - (pair.Item.count - pair.Item.inUse))).ThenByDescending(static pair => pair.IsNew)
        .Select(static pair => pair.Item);

    /// <inheritdoc cref="MergeExport.GetHope"/>
    public static int Hope => Bag.GetCanMergeItems().Where(static item => item.count == 1)
        .OrderBy(static item => LuaGamePlayExport.HasHadFurniture(MergeExport.GetFiner(item.id))).ThenBy(static item => PlayerController.Instance.GetFreeBuildFurnitureByItemId(item.id).popularity)
        .FirstOrDefault()?.id ?? 0;

    /// <summary>Two equal pieces that can be merged wait in the bag.</summary>
    public static bool HasPairs => Bag.GetCanMergeItems().Exists(static item => Bag.GetNotUseItemCountByItemID(item.id) >= 2);

    /// <summary>How many such pairs become something that the player has had before: these are merged with all others. What is new is left to their own hand.</summary>
    public static int CountKnownPairs() => Bag.GetCanMergeItems().Where(static item => LuaGamePlayExport.HasHadFurniture(MergeExport.GetFiner(item.id))).Sum(static item => Bag.GetNotUseItemCountByItemID(item.id) / 2);

    /// <summary>How many pieces of furniture wait in the bag that have their like, there or in the home.</summary>
    public static int CountTwins() => Bag.GetCanMergeItems().Where(static item => item.count > 1).Sum(static item => Bag.GetNotUseItemCountByItemID(item.id));

    /// <summary>Whether the player can merge two copies of which one stands in the home, or both.</summary>
    public static bool IsTwin(int itemId) => Bag.GetCanMergeItems().Exists(item => item.id == itemId && item.count > 1) && Bag.GetNotUseItemCountByItemID(itemId) < 2;

    /// <summary>Merges two copies, as if the player had dragged one onto the other. What stands in the home is taken last.</summary>
    /// <param name="isAgreed">They have read what becomes of it there, and aren't asked again.</param>
    public void MergePair(int itemId, bool isAgreed) => OnceAtRest(() =>
    {
        var free = Bag.GetNotUseItemCountByItemID(itemId);
        if (Bring(itemId, isUse: free < 2) is { } target && Bring(itemId, isUse: free == 0, target) is { } other) _ = MergeItem(target, other, isComfirm: isAgreed);
    });

    /// <summary>The cell with such a copy, another one than the one given. If it is still in the box, it takes the place of something that has no like on the board.</summary>
    GridItem? Bring(int itemId, bool isUse, GridItem? besides = null)
    {
        var cells = Board!.grids;
        if (cells.Find(cell => cell != besides && cell.ItemId == itemId && cell.IsUse == isUse) is { } found) return found;
        var free = cells.Find(static cell => cell.ItemId == 0) ?? cells.Find(cell => cell.ItemId != itemId && !cells.Exists(cell.Matches)) ?? cells.Find(cell => cell.ItemId != itemId);
        free?.Init(itemId, isUse);
        return free;
    }

    /// <summary>Merges every pair that doesn't stand in the home and makes nothing new, once everything lies on the board. If there is no pair, it says so.</summary>
    public void MergeAll()
    {
        if (HasPairs) OnceAtRest(() => _ = OnceMereSend(Board!.grids));
        else LuaService.Instance.FireEvent("OnOpenUILabelTips", "OnceMergeTip_Message");
    }

    void OnceAtRest(Action merge)
    {
        waiting.Kill();
        if (IsBusy) waiting = Tween.Sequence().Wait(Hasty).Of(Board!).WhenDone(() => OnceAtRest(merge));
        else merge();
    }

    async Task OnceMereSend(List<GridItem> grids)
    {
        foreach (var cell in grids) cell.IsBusy = true;
        var merged = await HomeService.Instance.Merge();
        if (merged.Count == 0 && CountKnownPairs() > 0) merged = await HomeService.Instance.Merge();   // an answer before may have been lost: by now the home is as the server has it
        if (!Board.Alive()) return;
        if (merged.Count > 0) TellMerged();

        (isHurried, shown) = (false, 0);
        ShowNext(new(merged), grids);
    }

    /// <summary>The player has seen enough of many pairs that are merged.</summary>
    public void Hurry() => isHurried = true;

    /// <summary>One pair after the other becomes something finer, each for itself on the bench.</summary>
    void ShowNext(Queue<GameCombineReturn> merged, List<GridItem> grids)
    {
        while (merged.TryDequeue(out var result))
        {
            if (!Show(result, grids) || !IsSeen) continue;
            MarkPairs();
            var pause = MathF.Max((Union.Length + Admired) * MathF.Pow(Quicker, shown++), Brisk);
            Tween.Sequence().Wait(isHurried ? Hasty : pause).Of(Board!).WhenDone(() => ShowNext(merged, grids));
            return;
        }
        foreach (var cell in grids) cell.IsBusy = false;
        Refill();
    }

    /// <summary>The first of two cells takes what they have become. Copies that found no place on the board are merged all the same, and come out of the box.</summary>
    bool Show(GameCombineReturn result, List<GridItem> grids)
    {
        if (result.Consume is not [var first, var second])
        {
            VXDebug.LogError("returnItem.Consume.Count != 2");
            return false;
        }
        var taker = grids.Find(cell => cell.Content.Equals(first));
        var other = grids.Find(cell => cell != taker && cell.Content.Equals(second));
        other?.Init(0, false);
        var box = Board!.BornEffectBegin!.Transform.Position;
        if (taker is not null) taker.Become(result.Produce, other?.Transform.Position ?? box);
        else Unite(first.ItemId, box, box, result.Produce.ItemId);
        return true;
    }
}
