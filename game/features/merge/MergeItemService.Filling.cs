using Engine.Content;
using Engine.Motion;
using Engine.Ui;
using tbl;

// How furniture comes to the board.
public sealed partial class MergeItemService
{
    const float Apart = 0.025f;   // seconds between two flights

    static QmPlayerOnLineBagDataService Bag => PlayerController.Instance.PlayerDataService.OnlineBag;

    /// <summary>Lays out what can be merged until the board is full: pairs first, or those in the box could never be dragged together. What lies there already stays where the player knows it.</summary>
    public void InitAllGridData(bool showEffect)
    {
        wayBack.Kill(complete: true);
        var cells = Board!.grids;
        var copies = Bag.GetCanMergeItems()
            .OrderBy(static item => item.count < 2).ThenBy(item => !cells.Exists(cell => cell.ItemId == item.id))
            .SelectMany(static item => Enumerable.Range(0, item.count).Select(copy => (item.id, copy < item.inUse)))
            .Take(cells.Count).ToList();

        var free = cells.FindAll(cell => !copies.Remove((cell.ItemId, cell.IsUse)) && !cell.IsBusy).ToArray();
        Random.Shared.Shuffle(free);
        var flights = 0;
        foreach (var (place, cell) in free.Index())
        {
            var (id, isUse) = copies.ElementAtOrDefault(place);
            cell.Init(id, isUse);
            if (showEffect && id != 0) ShowBornGridEffect(cell, flights++ * Apart);
        }
        MarkPairs();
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
        if (flight.Transform.Find("Thing")?.Object.Get<Image>() is { } picture && ItemBaseUtility.Instance.Get(cell.ItemId) is { } item) UIImageExport.SetImageName2(picture, item.icon, false);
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
