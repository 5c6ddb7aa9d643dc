using Engine.Content;
using Engine.Motion;

// How furniture comes to the board.
public sealed partial class MergeItemService
{
    const float Apart = 0.025f;   // seconds between two flights

    static QmPlayerOnLineBagDataService Bag => PlayerController.Instance.PlayerDataService.OnlineBag;

    bool IsBusy => Board!.grids.Exists(static cell => cell.IsBusy);

    /// <summary>Lays out every copy that can be merged, those of which there are fewest first, until the board is full. Nothing happens while something is on its way.</summary>
    public void InitAllGridData(bool showEffect)
    {
        if (IsBusy) return;
        wayBack.Kill(complete: true);
        var copies = new List<(int Id, bool IsUse)>();
        foreach (var item in Bag.GetCanMergeItems())
            for (var copy = 0; copy < item.count && copies.Count < Board!.grids.Count; copy++) copies.Add((item.id, copy < item.inUse));

        var free = Board!.grids.FindAll(cell => !copies.Remove((cell.ItemId, cell.IsUse))).ToArray();   // what lies there already stays where the player knows it
        Random.Shared.Shuffle(free);
        var flights = 0;
        foreach (var (place, cell) in free.Index())
        {
            var (id, isUse) = copies.ElementAtOrDefault(place);
            cell.Init(id, isUse);
            if (showEffect && id != 0) ShowBornGridEffect(cell, flights++ * Apart);
        }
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
        });
    }
}
