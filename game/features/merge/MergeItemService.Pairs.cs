using Engine.Motion;

// How the player sees what can be merged.
public sealed partial class MergeItemService
{
    const float Resting = 2.6f, Looking = 6;   // seconds until a pair leans, and while the player looks at what they have touched

    Tween beckoning;
    int beckoned;   // pairs so far

    /// <summary>Pairs shine, and those that stand in the home only when there is no other; or, while the player has a piece in hand, what suits it. What can't be merged then steps back.</summary>
    public void MarkPairs()
    {
        var cells = Board!.grids;
        var isAnyFree = cells.Exists(one => !one.IsUse && cells.Exists(other => !other.IsUse && other.Matches(one)));
        foreach (var cell in cells)
        {
            cell.select!.ActiveSelf = curGridItem is not null && cell.Matches(curGridItem);
            cell.pair!.ActiveSelf = curGridItem is null && !(isAnyFree && cell.IsUse) && cells.Exists(other => !(isAnyFree && other.IsUse) && other.Matches(cell));
            cell.item?.Fade(!cell.IsCalled && (curGridItem is not null || isAnyFree && !cells.Exists(other => other.Matches(cell))));
        }
    }

    /// <summary>From time to time the two of a pair lean towards each other, and scripts show what they would become, as long as the player looks on and does nothing.</summary>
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
                if (!twin.IsUse) one.Tell();
            }
            Beckon(Resting);
        });
    }

    /// <summary>Each time another one. What stands in the home is taken last.</summary>
    GridItem[] NextPair()
    {
        var pairs = Board!.grids.Where(static cell => cell.item is { Object.ActiveSelf: true }).OrderBy(static cell => cell.IsUse)
            .GroupBy(static cell => cell.ItemId, static (_, cells) => cells.Take(2).ToArray()).Where(static cells => cells.Length == 2).ToList();
        if (pairs.Exists(static pair => !pair[1].IsUse)) pairs.RemoveAll(static pair => pair[1].IsUse);
        return pairs.Count == 0 ? [] : pairs[beckoned++ % pairs.Count];
    }
}
