using System.Collections;
using System.Numerics;
using Engine.Content;
using Pb;
using tbl;
using Vxf.UI;

// How furniture comes into the scene and leaves it: a whole home at once, a new piece, or what merging has changed.
public sealed partial class HomeScene
{
    const string Box = "Home/Home_box";

    readonly List<IPlacedFurniture> expected = [];   // the server has placed them, and their models are on the way
    int build;   // counts the homes shown: whoever still builds an older one gives up

    /// <summary>The row of a built-in home that is visited; none for those of players.</summary>
    public TableHomeOf? Host { get; private set; }

    static ResourceLoader Templates => ResourceService.Instance.GetResourceLoader(ResourceType.DynamicProps)!;

    /// <summary>The furniture as the server keeps it.</summary>
    public GameGetBuildingInfoRsp Layout => new()
    {
        Builds = { furnitureInfos.Values.OrderBy(static piece => piece.IsCarried).Select(Describe<BuildingInfo>), expected.Select(static piece => piece.As<BuildingInfo>()) },
    };

    /// <summary>Shows the player's own home.</summary>
    public Task InitScene(GameGetBuildingInfoRsp rsp) => Build(rsp.Builds, hasWing: true, host: null);

    /// <summary>Shows the home of somebody else. What their game has told isn't to be trusted: only so much of it counts, and only what stands on the floor.</summary>
    public Task InitFreeScene(GameJumpSceneRsp rsp)
    {
        const int most = 500;   // pieces: three rooms hold no more
        var builds = rsp.Builds.Take(most).Where(IsOnFloor).ToList();
        return Build(builds, hasWing: builds.Exists(piece => piece.CoordinateX < WingWidth), FindHost(rsp));

        bool IsOnFloor(BuildingInfo piece) =>
            RowOf(piece.Itemid) is { } row
            && Floor.Contains(Footprint.Of((piece.CoordinateX, piece.CoordinateY), ParseSize(row.furnitureSize), piece.Rotation));
    }

    async Task Build(IEnumerable<BuildingInfo> builds, bool hasWing, TableHomeOf? host)
    {
        RemoveAllFurniture();
        ShowRooms(hasWing);
        Host = host;
        DressWalls();
        await Bring(builds);
    }

    /// <summary>Players may have the name of somebody whose home is built in, but not all of their furniture.</summary>
    static TableHomeOf? FindHost(GameJumpSceneRsp home) =>
        TableHomeOfUtility.Instance.Data.Values.FirstOrDefault(row =>
            row.owner == home.Name
            && row.pieces.Select(static piece => piece.item).SequenceEqual(home.Builds.Select(static piece => piece.Itemid)));

    /// <summary>Brings what the server has just placed. It flies in.</summary>
    /// <param name="wish">Of the player, who takes it in hand unless there has been another since.</param>
    /// <param name="isPulled">A finger has it already.</param>
    async Task AddFurniture(IEnumerable<IPlacedFurniture> placed, int wish = 0, bool isPulled = false)
    {
        foreach (var piece in await Bring(placed))
        {
            if (isPulled) await Take(piece, wish);
            else StartRoutine(FlyIn(piece, wish));
        }
    }

    Task Take(FurnitureInfo piece, int wish) =>
        HomeService.Instance.CurrentState == HomeService.HomeState.Assembling && wish == wishes ? SetSelected(piece, true) : Task.CompletedTask;

    /// <summary>Puts pieces into the scene as soon as all their models are there, unless another home is shown by then.</summary>
    async Task<List<FurnitureInfo>> Bring(IEnumerable<IPlacedFurniture> placed)
    {
        var number = build;
        var pieces = placed
            .OrderBy(static piece => piece.ParentIndex != FurnitureInfo.None)
            .Select(static piece => (Piece: piece, Row: RowOf(piece.Itemid)!))
            .Where(static piece => piece.Row is not null)
            .ToList();
        expected.AddRange(pieces.Select(static piece => piece.Piece));
        await Task.WhenAll(pieces.Select(static piece => piece.Row.furnitureAddress).Distinct().Select(static address => Templates.LoadAsyncAddressable<SceneObject>(address)));
        if (number != build || !this.Alive()) return [];
        var brought = new List<FurnitureInfo>();
        foreach (var (piece, row) in pieces)
        {
            expected.Remove(piece);
            if (Add(piece, row) is { } made) brought.Add(made);
        }
        MarkGridData();
        if (brought.Exists(static piece => piece.Is(kFurnitureTypeFlag.Carpet))) DressWalls();
        return brought;
    }

    FurnitureInfo? Add(IPlacedFurniture placed, FreeBuildFurniture row)
    {
        if (furnitureInfos.ContainsKey(placed.Index))
        {
            VXDebug.LogError("家具索引号重复， 请服务器核查！ index:    " + placed.Index);
            return null;
        }
        if (Templates.Load<SceneObject>(row.furnitureAddress) is not { } template) return null;   // all others still come
        var piece = new FurnitureInfo
        {
            Size = ParseSize(row.furnitureSize), Kind = (kFurnitureTypeFlag)row.furnitureType, itemId = placed.Itemid, itemIndex = placed.Index, Obj = template.Copy(Transform),
            TopLeft = (placed.CoordinateX, placed.CoordinateY), Degree = placed.Rotation, ParentId = placed.ParentId, ParentIndex = placed.ParentIndex,
        };
        (furnitureInfos[piece.itemIndex], gameObjectToInfo[piece.Obj]) = (piece, piece);
        piece.Obj.Get<Furniture>()?.Fit(piece);
        Stand(piece);
        return piece;
    }

    /// <summary>A box flies from the player's character to where the piece stands, and there it unfolds.</summary>
    IEnumerator FlyIn(FurnitureInfo piece, int wish)
    {
        var place = piece.Obj.Transform.Position;
        piece.Obj.ActiveSelf = false;
        if (AgentService.Instance.MainAgent is { } walker && Templates.Instantiate(Box) is { } box)
        {
            var (start, flight) = (walker.GetWorldPosition(), box.Get<TweenBezier>()!);
            (flight.curve.Start, flight.curve.End) = (start with { Y = 0.85f }, place);
            flight.curve.P1 = flight.curve.P2 = Vector3.Lerp(start, place, 0.5f) with { Y = 1.7f };
            flight.Reset();
            flight.PlayForward();
            yield return Wait.Seconds(flight.duration);
            box.DestroyNow();
        }
        if (!piece.Obj.Alive()) yield break;
        piece.Obj.ActiveSelf = true;
        piece.Obj.Get<PrefabAnimation>()?.Play(PrefabAnimationEngine.ComesUp);
        Sound("Furniture_Land");
        PlaySparkles(place);
        _ = Take(piece, wish);
    }

    void PlaySparkles(Vector3 place) => StartRoutine(Sparkle(place));

    static IEnumerator Sparkle(Vector3 place)
    {
        var load = Assets.LoadAsync<SceneObject>("FX_Home_Decor");
        yield return load;
        if (load.Result is { } effect) yield return Show(effect, place, 1);
    }

    /// <summary>Shows a copy of an effect for so many seconds.</summary>
    public static IEnumerator Show(SceneObject effect, Vector3 place, float seconds)
    {
        var copy = effect.Copy();
        (copy.Transform.Position, copy.ActiveSelf) = (place, true);
        yield return Wait.Seconds(seconds);
        copy.OrNone()?.DestroyNow();
    }

    /// <summary>Removes what merging has used up.</summary>
    /// <param name="map">The whole home by the numbers of its pieces.</param>
    public void CheckNotUseFurniture(IReadOnlyDictionary<int, PutBuildingUpInfo> map)
    {
        CancelChanges();
        foreach (var piece in furnitureInfos.Values.ToList())
            if (map.GetValueOrDefault(piece.itemIndex)?.Itemid != piece.itemId) RemoveFurnitureWithIndex(piece.itemIndex);
    }

    /// <summary>Brings what merging has made.</summary>
    public void CheckAddNewFurniture(IReadOnlyDictionary<int, PutBuildingUpInfo> map) => _ = AddFurniture(map.Values.Where(piece => !furnitureInfos.ContainsKey(piece.Index)));

    /// <summary>Removes a piece, with all that stands on it, without a word to the server.</summary>
    public void RemoveFurnitureWithIndex(int index)
    {
        if (!furnitureInfos.TryGetValue(index, out var piece)) return;
        foreach (var son in CarriedBy(piece)) RemoveFurnitureWithIndex(son.itemIndex);
        Forget(piece);
    }

    public void RemoveAllFurniture()
    {
        build++;
        if (currentSelected is not null) EndEdit();
        foreach (var piece in furnitureInfos.Values) piece.Obj.OrNone()?.DestroyNow();
        furnitureInfos.Clear();
        gameObjectToInfo.Clear();
        promised.Clear();
        expected.Clear();
        MarkGridData();
    }
}
