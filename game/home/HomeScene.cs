using System.Numerics;
using tbl;

/// <summary>The furniture of the home on the screen: what stands on which cells of its floor, and which piece the player moves.</summary>
/// <remarks>
/// A cell is half a unit wide; the middle of the floor is the object's own place. A piece that stands on another one is a child of it,
/// so that it travels along. Whatever changes the home asks the server first: what it refuses goes back.
/// </remarks>
public sealed partial class HomeScene : Component
{
    /// <summary>How wide a cell is.</summary>
    public const float girdsize = 0.5f;

    readonly OrderedDictionary<int, FurnitureInfo> furnitureInfos = [];
    readonly Dictionary<SceneObject, FurnitureInfo> gameObjectToInfo = [];
    readonly List<(Footprint Place, kFurnitureTypeFlag Layer)> promised = [];   // to pieces that the server has been asked for
    int[] gridData = [];

    /// <summary>The floor in cells: x, y, width and depth.</summary>
    [Authored(Required = true)] public Vector4 BorderRect { get; set; }

    /// <summary>Shows where the selected piece would stand.</summary>
    [Authored] public PlaceMarks? Marks { get; set; }

    public static HomeScene? Instance => Sole<HomeScene>.Instance;

    Footprint Floor => new(0, 0, (int)BorderRect.Z, (int)BorderRect.W);

    /// <summary>By the number that the server has given each.</summary>
    public IReadOnlyDictionary<int, FurnitureInfo> GetFurnitureInfos() => furnitureInfos;

    public FurnitureInfo? GetFurnitureInfo(SceneObject? obj) => obj is null ? null : gameObjectToInfo.GetValueOrDefault(obj);

    public SceneObject? GetFurnitureWithIndex(int index) => furnitureInfos.GetValueOrDefault(index)?.Obj;

    protected override void OnCreate()
    {
        VXDebug.Log("HomeScene Awake");
        (Object.Name, Sole<HomeScene>.Instance) = ("FurnituresGroup", this);
        MarkGridData();
    }

    public static void DestoryInstance()
    {
        Instance?.Object.DestroyNow();
        Sole<HomeScene>.Instance = null;
    }

    public (int X, int Y) GetGridPos(Vector3 worldPos)
    {
        var local = (worldPos - Transform.Position) / girdsize;
        return ((int)MathF.Floor(local.X + BorderRect.Z / 2 - BorderRect.X), (int)MathF.Floor(local.Z + BorderRect.W / 2 - BorderRect.Y));
    }

    /// <summary>The middle of these cells, seen from the floor's middle.</summary>
    public Vector3 GetLocalPos(Footprint place, float height = 0) =>
        new((place.X + (place.Width - BorderRect.Z) / 2f) * girdsize, height, (place.Y + (place.Depth - BorderRect.W) / 2f) * girdsize);

    public Vector3 GetWorldPos(Footprint place, float height = 0) => GetLocalPos(place, height) + Transform.Position;

    /// <summary>The first cell of something that stands there: what lies on the border of two belongs to the second.</summary>
    (int X, int Y) TopLeftAt(Vector3 worldPos, (int X, int Y) size, int degree)
    {
        const float rounding = 0.01f;
        var covers = Footprint.Of(default, size, degree);
        return GetGridPos(worldPos - new Vector3(covers.Width, 0, covers.Depth) * (girdsize / 2) + new Vector3(rounding));
    }

    /// <summary>Two numbers as in "2*3".</summary>
    public static (int X, int Y) ParseSize(string text)
    {
        if (text.Split('*') is [var width, var depth] && int.TryParse(width, out var x) && int.TryParse(depth, out var y)) return (x, y);
        VXDebug.LogError($"\"{text}\" is no size of furniture.");
        return default;
    }

    /// <summary>Notes which cells are taken: by furniture on the floor or by carpets, and by what is about to come.</summary>
    void MarkGridData(kFurnitureTypeFlag layer = default)
    {
        if (gridData.Length == 0) gridData = new int[Floor.Width * Floor.Depth];
        Array.Clear(gridData);
        foreach (var piece in furnitureInfos.Values)
            if (!piece.IsCarried && piece.Layer == layer) Mark(piece.Footprint);
        foreach (var other in promised)
            if (other.Layer == layer) Mark(other.Place);
    }

    void Mark(Footprint place)
    {
        for (var y = Math.Max(place.Y, 0); y < Math.Min(place.Y + place.Depth, Floor.Depth); y++)
            for (var x = Math.Max(place.X, 0); x < Math.Min(place.X + place.Width, Floor.Width); x++) gridData[x + y * Floor.Width] = 1;
    }

    public bool IsOutofBorder(Footprint place) => !Floor.Contains(place) || place.Overlaps(Garden);

    /// <summary>Whether it is all floor that nothing stands on.</summary>
    public bool CanPlaceFurniture(Footprint place)
    {
        if (IsOutofBorder(place)) return false;
        for (var y = place.Y; y < place.Y + place.Depth; y++)
            if (gridData.AsSpan(place.X + y * Floor.Width, place.Width).Contains(1)) return false;
        return true;
    }

    /// <summary>Whether the player's character stands there.</summary>
    bool IsHaveNPc(Footprint place) =>
        AgentService.Instance.MainAgent is { } walker && GetGridPos(walker.GetWorldPosition()) is var (x, y) && place.Contains(new(x, y, 1, 1));

    /// <summary>The furniture that an item is; -1 for an unknown item.</summary>
    public static int FurnitureOf(int itemId) => ItemBaseUtility.Instance.Get(itemId)?.item_extents is [var furniture, ..] ? furniture : FurnitureInfo.None;

    static FreeBuildFurniture? RowOf(int itemId)
    {
        var id = FurnitureOf(itemId);
        if (id == FurnitureInfo.None) VXDebug.LogError("Can not find item id " + itemId);
        else if (FreeBuildFurnitureUtility.Instance.Get(id) is { } row) return row;
        else VXDebug.LogError("Can not find furnitrue id " + id);
        return null;
    }
}
