using tbl;
using VX.Game;

/// <summary>The things that are hidden in the gardens: who finds one plays a level of its own.</summary>
/// <remarks>The records tell how far the player is with each. What follows in this run of the game stands here.</remarks>
public sealed class EasterEggs
{
    /// <summary>How far the player is with one that is done.</summary>
    public const int Found = 2;

    readonly HashSet<int> shown = [];

    public static EasterEggs Current => PerWorld<EasterEggs>.Current;

    /// <summary>The one whose level is played; 0 for none.</summary>
    public int currentEasterId { get; set; }

    /// <summary>The player could have seen it in the garden.</summary>
    public void Show(int egg) => shown.Add(egg);

    public bool WasShown(int egg) => shown.Contains(egg);

    public static int StateOf(int egg) => DataSyncController.Instance.GetLogicData<EasterEggsClientData>().Data.InsideEasterEggsPort.GetEasterEggsInfo(egg).type;

    public static IEnumerable<TableEasterEggs> Of(int garden) => TableEasterEggsUtility.Instance.Data.Values.Where(row => row.garden_id == garden.ToString());

    /// <summary>The player has the gift for all that is hidden in the garden.</summary>
    public static bool IsRewarded(int garden) =>
        DataSyncController.Instance.GetLogicData<GardenEggsRewardClientData>().Data.gardenEggsRewardPort.GetGardenEggsRewardInfo(garden).type == 1;
}
