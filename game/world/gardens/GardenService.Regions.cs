using System.Numerics;
using tbl;

// The parts of a garden. They open one after the other, and their numbers are garden × 100 + 1 and up.
public sealed partial class GardenService
{
    const int PerGarden = 100;

    /// <summary>The latest region that is open, counted within the garden. The tasks set it.</summary>
    public int currentRegion { get; set; } = 1;

    public int GetRegionIdFromShortRegionId(int shortId) => CurrentSelectedGardenId * PerGarden + shortId;

    public int GetShortRegionIdFromRegionId(int id) => Math.Max(id - CurrentSelectedGardenId * PerGarden, 0);

    public static TableRegion? GetRegionConfig(int id) => TableRegionUtility.Instance.Get(id);

    /// <summary>The height of the position doesn't count.</summary>
    public static bool IsRegionContainsPosition(TableRegion? regionConfig, Vector3 position)
    {
        if (regionConfig is null) return false;
        if (regionConfig.boundary is not [var center, var size, ..])
        {
            VXDebug.LogError("[IsoWorldController] region boundary config not valid");
            return false;
        }
        return Bounds.Around(Vector3FromBoundaryStruct(center), Vector3FromBoundaryStruct(size)).Contains(position with { Y = 0 });
    }

    /// <summary>The box that cameras keep to: centre and size. None, and a word in the log, when the garden has no valid one.</summary>
    /// <param name="asker">Whose log it is.</param>
    public (Vector3 Center, Vector3 Size)? GetBoundary(string asker)
    {
        if (GetCurrentGardenConfig() is not { } garden) VXDebug.LogError($"[{asker}] current garden config is null");
        else if (garden.boundary is [var center, var size, ..]) return (new(center.x, center.y, center.z), new(size.x, size.y, size.z));
        else VXDebug.LogError($"[{asker}] garden boundary config not valid");
        return null;
    }

    public static Vector3 Vector3FromBoundaryStruct(RegionBoundary boundary) => new(boundary.x, boundary.y, boundary.z);

    /// <summary>0 outside of all. Where two lie over each other, the first counts.</summary>
    public int GetRegionIdContainsPosition(Vector3 position)
    {
        for (var i = 1; i <= GetCurrentGardenConfig()?.regionCount; i++)
            if (GetRegionIdFromShortRegionId(i) is var id && IsRegionContainsPosition(GetRegionConfig(id), position)) return id;
        return 0;
    }

    public int GetCurrentUnlockedRegionId() => GetRegionIdFromShortRegionId(currentRegion);

    public bool IsRegionUnlocked(int id) => id <= GetCurrentUnlockedRegionId();

    public void GetUnlockedNeighbourRegions(int id, List<int> list)
    {
        list.Clear();
        foreach (var neighbour in GetRegionConfig(id)?.neigbhourRegions ?? [])
            if (IsRegionUnlocked(neighbour)) list.Add(neighbour);
    }
}
