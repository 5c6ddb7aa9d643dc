using Engine.Motion;

// How the player sees what can be merged.
public sealed partial class MergeItemService
{
    const float Resting = 2.6f, Looking = 6;   // seconds until a pair leans, and while the player looks at what they have touched

    Tween beckoning;
    int presented;   // the furniture on the bench

    /// <summary>The player looks for pairs: nothing points at them until they have hidden long enough, and one begins to lean.</summary>
    public bool IsSought { get; private set; }

    /// <summary>The player finds the pairs by themselves.</summary>
    public void Hide()
    {
        (presented, IsSought) = (0, true);
        MarkPairs();
        Beckon();
    }

    /// <summary>Whether the player sees two of it.</summary>
    public bool IsLaid(int itemId) => Board!.grids.Count(cell => cell.ItemId == itemId) > 1;

    /// <summary>The bench shows such a piece: its pair calls from the board, more than all others.</summary>
    public void Present(int itemId)
    {
        if (IsSought && itemId != 0) Beckon(0);   // found
        (presented, IsSought) = (itemId, false);
        MarkPairs();
    }

    /// <summary>Pairs shine, and those that stand in the home only when there is no other; or, while the player has a piece in hand, what suits it. What can't be merged then steps back.</summary>
    public void MarkPairs()
    {
        var cells = Board!.grids;
        var isAnyFree = cells.Exists(one => !one.IsUse && cells.Exists(other => !other.IsUse && other.Matches(one)));
        foreach (var cell in cells)
        {
            var isPair = !IsSought && curGridItem is null && !cell.IsBusy && !(isAnyFree && cell.IsUse) && cells.Exists(other => !(isAnyFree && other.IsUse) && other.Matches(cell));
            cell.select!.ActiveSelf = isPair ? cell.ItemId == presented : curGridItem is not null && cell.Matches(curGridItem);
            cell.pair!.ActiveSelf = isPair && cell.ItemId != presented;
        }
        var isAnyWanted = curGridItem is not null || !IsSought && (isAnyFree || cells.Exists(static cell => cell.select!.ActiveSelf));
        foreach (var cell in cells) cell.item?.StepBack(isAnyWanted && !cell.IsCalled && !(curGridItem is null && cells.Exists(cell.Matches)));   // a twin from the home is no worse than others
    }

    /// <summary>From time to time the two of the pair on the bench lean towards each other. If there is none, another pair does, as long as the player looks on, and scripts may show what comes of it.</summary>
    public void Beckon(float after = Looking)
    {
        beckoning.Kill();
        beckoning = Tween.Sequence().Wait(after).Of(Board!).WhenDone(() =>
        {
            if (!IsSeen) return;
            if (!IsBusy && curGridItem is null && NextPair() is [var one, var twin])
            {
                one.item?.Lean(twin.Transform.Position);
                twin.item?.Lean(one.Transform.Position);
                if (!twin.IsUse && one.ItemId != presented) LuaService.Instance.FireEvent("OnPairBeckons", one.ItemId);
            }
            Beckon(Resting);
        });
    }

    /// <summary>That on the bench, if it is one: the player may have come for it. Of others, what stands in the home is taken last.</summary>
    GridItem[] NextPair()
    {
        var pairs = Board!.grids.Where(static cell => cell.item is { Object.ActiveSelf: true }).OrderBy(static cell => cell.IsUse)
            .GroupBy(static cell => cell.ItemId, static (_, cells) => cells.Take(2).ToArray()).Where(static cells => cells.Length == 2).ToList();
        if (pairs.Exists(static pair => !pair[1].IsUse)) pairs.RemoveAll(pair => pair[1].IsUse && pair[0].ItemId != presented);
        return pairs.Find(pair => pair[0].ItemId == presented) ?? pairs.FirstOrDefault() ?? [];
    }
}
