using QmCore.Data;
using tbl;

/// <summary>Somebody lives in this garden, at the place of this object: from the beginning, or since a task has brought them.</summary>
public sealed class GardenResident : Component
{
    [Authored(Required = true), RowOf(typeof(TableTaskPrefab))] public int Character { get; set; }

    /// <summary>With these it answers a tap, also while it is busy. 0 for what all say.</summary>
    [Authored, RowOf(typeof(AIGroup))] public int Answers { get; set; }
    [Authored, RowOf(typeof(AIUnit))] public int Busy { get; set; }

    /// <summary>The home of a character in this garden; null for who has none.</summary>
    public static GardenResident? Of(int character) =>
        Scenes.FindObject("Homes")?.GetAllBelow<GardenResident>().FirstOrDefault(resident => resident.Character == character);

    protected override void OnStart()
    {
        if (!WorldSurroundings.Current.ComesWithTask(Character)) _ = Arrive();
    }

    public async Task Arrive()
    {
        if (TableTaskPrefabUtility.Instance.Get(Character) is not { } row)
        {
            VXDebug.LogError($"{Object.Name} is nobody: there is no row {Character} in {nameof(TableTaskPrefab)}.");
            return;
        }
        var person = await NPCHolders.Instance.Load(row);
        if (person is null || !this.Alive()) return;
        (person.Transform.Position, person.Transform.Rotation) = (Transform.Position, Transform.Rotation);
        var claim = NPCHolders.Instance.OnNPCLoadedGarden(person, row, "", Transform.Position);
        (claim.answers, claim.busy) = (Answers, Busy);
        claim.GiveWords(person);
    }
}
