using Engine.Content;
using Engine.Motion;
using tbl;

// How furniture comes to the board.
public sealed partial class MergeItemService
{
    const float Apart = 0.025f;   // seconds between two flights
    const float Resting = 2.6f, Looking = 6;   // seconds until a pair stirs, and while the player looks at what they have touched

    readonly HashSet<int> known = [];   // furniture that the player has had, finer pieces only
    Tween beckoning, refilling;
    int beckoned;

    static QmPlayerOnLineBagDataService Bag => PlayerController.Instance.PlayerDataService.OnlineBag;

    bool IsBusy => Board!.grids.Exists(static cell => cell.IsBusy);

    /// <summary>Lays out every copy that can be merged, those of which there are fewest first, until the board is full. Nothing happens while something is on its way.</summary>
    public void InitAllGridData(bool showEffect)
    {
        if (IsBusy) return;
        wayBack.Kill(complete: true);
        known.UnionWith(FreeBuildFurnitureUtility.Instance.Data.Values.Select(static row => row.nextLevelId).Where(LuaGamePlayExport.HasHadFurniture));
        Lay([.. Copies.Take(Board!.grids.Count)], showEffect);
    }

    static IEnumerable<(int Id, bool IsUse)> Copies => Bag.GetCanMergeItems().SelectMany(static item => Enumerable.Range(0, item.count).Select(copy => (item.id, copy < item.inUse)));

    /// <summary>As soon as nothing is merged, more comes out of the box by itself. What lies on the board stays there.</summary>
    void Refill()
    {
        refilling.Kill();
        refilling = Tween.Sequence().Wait(Union.Length).Of(Board!).WhenDone(() =>
        {
            if (IsBusy || curGridItem is not null) Refill();
            else Lay([.. Copies], showEffect: true);
        });
    }

    void Lay(List<(int Id, bool IsUse)> copies, bool showEffect)
    {
        var free = Board!.grids.FindAll(cell => !copies.Remove((cell.ItemId, cell.IsUse))).ToArray();   // what lies there already stays where the player knows it
        Random.Shared.Shuffle(free);
        var flights = 0;
        foreach (var (place, cell) in free.Index())
        {
            var (id, isUse) = copies.ElementAtOrDefault(place);
            cell.Init(id, isUse);
            if (showEffect && id != 0) ShowBornGridEffect(cell, flights++ * Apart);
        }
        MarkPairs();
        Rest(Resting);
    }

    /// <summary>Pairs shine, and those that stand in the home only when there is no other; or, while the player has a piece in hand, what suits it. All else steps back then.</summary>
    public void MarkPairs()
    {
        var cells = Board!.grids;
        var isAnyFree = cells.Exists(one => !one.IsUse && cells.Exists(other => !other.IsUse && other.Matches(one)));
        foreach (var cell in cells)
        {
            cell.select!.ActiveSelf = curGridItem is not null && cell.Matches(curGridItem);
            cell.pair!.ActiveSelf = curGridItem is null && !(isAnyFree && cell.IsUse) && cells.Exists(other => !(isAnyFree && other.IsUse) && other.Matches(cell));
        }
        foreach (var cell in cells) cell.item?.Fade((isAnyFree || curGridItem is not null) && !cell.IsCalled);
    }

    /// <summary>From time to time the two of a pair lean towards each other, and scripts show what they would become, as long as the player looks on and does nothing.</summary>
    public void Rest(float seconds = Looking)
    {
        beckoning.Kill();
        beckoning = Tween.Sequence().Wait(seconds).Of(Board!).WhenDone(() =>
        {
            if (!IsSeen) return;
            if (!IsBusy && curGridItem is null && NextPair() is [var one, var twin])
            {
                one.item?.Lean(twin.Transform.Position);
                twin.item?.Lean(one.Transform.Position);
                if (!twin.IsUse) one.Tell();
            }
            Rest(Resting);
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

    /// <summary>How many copies found no place on the board.</summary>
    public static int BagRemainingCount(List<GridItem> grids) => Math.Max(Bag.GetCanMergeItems().Sum(static item => item.count) - grids.Count, 0);

    void ShowBornGridEffect(GridItem cell, float delay)
    {
        if (Assets.Load<SceneObject>(Board!.BornGridEffect) is not { } template)
        {
            VXDebug.LogError("Load BornGridEffect Failed");
            return;
        }
        cell.IsBusy = true;
        cell.item?.HideItem();
        var flight = template.Copy(Board.AllGridRoot!.Transform);
        flight.Transform.Position = Board.BornEffectBegin!.Transform.Position;
        Tween.Move(flight.Transform, cell.Transform.Position, Board.BornEffectTime).After(delay).With(Ease.InOutQuad).WhenDone(() =>
        {
            flight.DestroyNow();
            cell.IsBusy = false;
            cell.ReInit();
            cell.item?.Pop();
            MarkPairs();
        });
    }
}
