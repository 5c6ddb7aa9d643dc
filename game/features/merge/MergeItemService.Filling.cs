using Engine.Content;
using Engine.Motion;
using Engine.Ui;
using tbl;

// How furniture comes to the board.
public sealed partial class MergeItemService
{
    const float Apart = 0.025f;   // seconds between two flights
    const string Left = "MergeBoard";   // the note of what lies in each cell

    readonly HashSet<int> known = [];   // furniture that the player has had, finer pieces only
    Tween refilling;

    static QmPlayerOnLineBagDataService Bag => PlayerController.Instance.PlayerDataService.OnlineBag;

    bool IsBusy => Board!.grids.Exists(static cell => cell.IsBusy);

    /// <summary>Lays out every copy that can be merged until the board is full: those of which there are fewest first, but what has no like last. Nothing happens while something is on its way.</summary>
    public void InitAllGridData(bool showEffect)
    {
        if (IsBusy) return;
        wayBack.Kill(complete: true);
        known.UnionWith(FreeBuildFurnitureUtility.Instance.Data.Values.Select(static row => row.nextLevelId).Where(LuaGamePlayExport.HasHadFurniture));
        Lay([.. Copies.Take(Board!.grids.Count)], showEffect);
    }

    static IEnumerable<(int Id, bool IsUse)> Copies => Bag.GetCanMergeItems().OrderBy(static item => item.count < 2).SelectMany(static item => Enumerable.Range(0, item.count).Select(copy => (item.id, copy < item.inUse)));

    /// <summary>Whatever the player left on the board lies where it was, also the next day, as long as pairs don't need the room.</summary>
    public static void LayAsLeft(List<GridItem> grids)
    {
        var copies = Copies.ToList();
        foreach (var (cell, id) in grids.Zip(PlayerNotesExport.Get(Left, "").Split(' ')))
        {
            _ = int.TryParse(id, out var item);
            cell.Init(item, false);
            if (!Stays(cell, copies)) cell.Init(0, false);
        }
    }

    void NoteWhereAllLies() => PlayerNotesExport.Set(Left, string.Join(' ', Board!.grids.Select(static cell => cell.ItemId)));

    /// <summary>What lies in a cell stays there as long as there is a copy for it, which may have come to stand in the home or gone from there.</summary>
    static bool Stays(GridItem cell, List<(int Id, bool IsUse)> copies)
    {
        if (copies.Remove((cell.ItemId, cell.IsUse))) return true;
        var other = copies.Find(copy => copy.Id == cell.ItemId);
        if (!copies.Remove(other)) return false;
        cell.Init(other.Id, other.IsUse);
        return true;
    }

    /// <summary>As soon as nothing is merged, more comes out of the box by itself. What lies on the board stays there.</summary>
    void Refill()
    {
        refilling.Kill();
        beckoning.Kill();   // the bench shows what has been made
        refilling = Tween.Sequence().Wait(Union.Length).Of(Board!).WhenDone(() =>
        {
            if (IsBusy || curGridItem is not null) Refill();
            else Lay([.. Copies], showEffect: true);
        });
    }

    void Lay(List<(int Id, bool IsUse)> copies, bool showEffect)
    {
        var free = Board!.grids.FindAll(cell => !Stays(cell, copies)).ToArray();
        Random.Shared.Shuffle(free);
        var flights = 0;
        foreach (var (place, cell) in free.Index())
        {
            var (id, isUse) = copies.ElementAtOrDefault(place);
            cell.Init(id, isUse);
            if (showEffect && id != 0) ShowBornGridEffect(cell, flights++ * Apart);
        }
        NoteWhereAllLies();
        MarkPairs();
        Beckon(IsSought ? Looking : Resting);
    }

    /// <summary>How many copies found no place on the board.</summary>
    public static int BagRemainingCount(List<GridItem> grids) => Math.Max(Bag.GetCanMergeItems().Sum(static item => item.count) - grids.Count, 0);

    /// <summary>The furniture of the first of them; 0 for none.</summary>
    public static int NextInBag(List<GridItem> grids)
    {
        var left = Copies.Select(static copy => copy.Id).ToList();
        foreach (var cell in grids) left.Remove(cell.ItemId);
        return left.FirstOrDefault();
    }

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
