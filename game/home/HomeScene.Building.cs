using System.Collections;
using System.Numerics;
using Engine.Content;
using Pb;
using Protocol;
using tbl;
using Vxf.UI;

// How furniture comes into the scene and leaves it: a whole home at once, a new piece, or what merging has changed.
public sealed partial class HomeScene
{
    const string Box = "Home/Home_box";
    const string Sparkles = "FX_Home_Decor";

    readonly List<IPlacedFurniture> expected = [];   // the server has placed them, and their models are on the way
    readonly HashSet<int> merged = [];   // the numbers of pieces that give their place to what they have become
    TableHomeOf? host;   // who is visited; none in the player's own home
    int build;   // counts the homes shown: whoever still builds an older one gives up

    static ResourceLoader Templates => ResourceService.Instance.GetResourceLoader(ResourceType.DynamicProps)!;

    /// <summary>The furniture as the server keeps it.</summary>
    public GameGetBuildingInfoRsp Layout => new()
    {
        Builds = { furnitureInfos.Values.OrderBy(static piece => piece.IsCarried).Select(Describe<BuildingInfo>), expected.Select(static piece => piece.As<BuildingInfo>()) },
    };

    /// <summary>Shows the player's own home.</summary>
    public Task InitScene(GameGetBuildingInfoRsp rsp) => Build(rsp.Builds, visited: null);

    /// <summary>Shows the home of somebody else.</summary>
    public Task InitFreeScene(GameJumpSceneRsp rsp) => Build(rsp.Builds, Hosts.Find(rsp.Name));

    async Task Build(IEnumerable<BuildingInfo> builds, TableHomeOf? visited)
    {
        RemoveAllFurniture();
        host = visited;
        Wing.OrNone()?.ActiveSelf = visited is null;
        Courtyard.OrNone()?.ActiveSelf = visited is not null;
        if (visited is not null) DressWalls(isSoft: false);
        await Bring(builds);
        if (!this.Alive()) return;
        DressWalls(isSoft: false);   // by now carpets tell
        if (visited is null) RollUpOlder();
    }

    /// <summary>Brings what the server has just placed. It flies in.</summary>
    /// <param name="wish">Of the player, who takes it in hand unless there has been another since.</param>
    /// <param name="isPulled">It is in the player's hand already.</param>
    async Task AddFurniture(IEnumerable<IPlacedFurniture> placed, int wish = 0, bool isPulled = false)
    {
        var brought = await Bring(placed);
        if (brought.Exists(static piece => piece.Is(kFurnitureTypeFlag.Carpet))) DressWalls(isSoft: true);
        if (!isPulled && brought.Exists(static piece => piece.Is(kFurnitureTypeFlag.Flooring))) RollUpOlder();
        var made = brought.FindAll(piece => merged.Remove(piece.itemIndex));
        foreach (var piece in made) Welcome(piece.itemId);
        Made = made.MaxBy(static piece => RowOf(piece.itemId)?.popularity) ?? Made;
        var moved = made.FindAll(FindsBetterPlace);
        foreach (var piece in brought)
        {
            if (isPulled) await Take(piece, wish);
            else StartRoutine(FlyIn(piece, wish));
        }
        if (!isPulled && brought.FindLast(static piece => piece.Is(kFurnitureTypeFlag.Flooring)) is { } rug) await GatherOn(rug);
        var service = HomeService.Instance;
        if (moved.Count == 0 || await service.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { moved.Select(Describe<PutBuildingUpInfo>) } }) is not null) return;
        await service.GetHomeInfo();
        if (this.Alive() && !IsLocked) await InitScene(service.homeInfo);   // what the server refuses is shown as the server has it
    }

    /// <summary>What merging has made here last, until the player has seen it in its place.</summary>
    public FurnitureInfo? Made { get; set; }

    /// <summary>What merging has made stands where one of the old pieces stood. Only if it is too broad for a table there or hidden behind others it goes where it is seen, if the same room has a good place.</summary>
    bool FindsBetterPlace(FurnitureInfo piece)
    {
        if (RowOf(piece.itemId) is not { } row || piece.Is(kFurnitureTypeFlag.Carpet) || CarriedBy(piece).Count > 0 || HomeService.Record.IsArranged(piece.itemIndex)) return false;
        if (piece.IsCarried ? !IsBroad(row) : !IsBehind(piece) && IsInSight(piece.Footprint, hidesNone: false, [piece], HeightOf(row))) return false;
        if (!TryPlaceAnew(piece, out var place, out var degree)) return false;
        (piece.TopLeft, piece.Degree, piece.ParentId, piece.ParentIndex) = (place, degree, FurnitureInfo.None, FurnitureInfo.None);
        Stand(piece);
        MarkGridData();
        return true;
    }

    /// <summary>What the player has wished for comes into their hand, unless they have wished for something else since.</summary>
    Task Take(FurnitureInfo piece, int wish)
    {
        if (HomeService.Instance.CurrentState != HomeService.HomeState.Assembling) return Task.CompletedTask;
        if (unpacked.Contains(piece.itemId)) Landed.Add(piece);   // not what only comes back
        return wish == wishes ? SetSelected(piece, true) : Task.CompletedTask;
    }

    /// <summary>Puts pieces into the scene as soon as all their models are there, unless another home is shown by then.</summary>
    async Task<List<FurnitureInfo>> Bring(IEnumerable<IPlacedFurniture> placed)
    {
        var number = build;
        var pieces = placed.OrderBy(static piece => piece.ParentIndex != FurnitureInfo.None).Select(static piece => (Piece: piece, Row: RowOf(piece.Itemid)!)).Where(static piece => piece.Row is not null).ToList();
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
        if (AgentService.Instance.MainAgent is { } walker) yield return Throw(walker.GetWorldPosition() with { Y = 0.85f }, place);
        if (!piece.Obj.Alive()) yield break;
        piece.Obj.ActiveSelf = true;
        piece.Obj.Get<PrefabAnimation>()?.Play(PrefabAnimationEngine.ComesUp);
        Sound("Furniture_Land");
        PlayEffect(Sparkles, place);
        StepIntoSight(piece);
        _ = Take(piece, wish);
    }

    static IEnumerator Throw(Vector3 start, Vector3 end)
    {
        if (Templates.Instantiate(Box) is { } box) yield return Fly(box, start, end);
    }

    /// <summary>Something that has a <see cref="TweenBezier"/> flies in a bow, and is gone.</summary>
    public static IEnumerator Fly(SceneObject thing, Vector3 start, Vector3 end)
    {
        const float high = 0.85f;   // above both
        var flight = thing.Get<TweenBezier>()!;
        (flight.curve.Start, flight.curve.End) = (start, end);
        flight.curve.P1 = flight.curve.P2 = Vector3.Lerp(start, end, 0.5f) with { Y = MathF.Max(start.Y, end.Y) + high };
        flight.Reset();
        flight.PlayForward();
        yield return Wait.Seconds(flight.duration);
        thing.OrNone()?.DestroyNow();
    }

    /// <summary>A box leaps out of a piece, to somebody who stands there.</summary>
    public IEnumerator Surprise(FurnitureInfo piece, Agent guest)
    {
        const float hands = 1;   // height
        if (!piece.Obj.Alive() || piece.Obj.Get<Furniture>() is not { } thing) yield break;
        Sound("Reward");
        yield return Throw(thing.Top, guest.GetWorldPosition() with { Y = hands });
        if (guest.Alive()) PlayEffect(Sparkles, guest.GetWorldPosition() with { Y = hands });
    }

    void PlayEffect(string address, Vector3 place) => StartRoutine(Effect(address, place));

    static IEnumerator Effect(string address, Vector3 place)
    {
        var load = Assets.LoadAsync<SceneObject>(address);
        yield return load;
        if (load.Result is { } effect) yield return Show(effect, place, 1);
    }

    /// <summary>Shows a copy of an effect for so many seconds.</summary>
    public static IEnumerator Show(SceneObject effect, Vector3 place, float seconds, Transform? parent = null)
    {
        var copy = effect.Copy(parent);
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
        {
            if (map.GetValueOrDefault(piece.itemIndex)?.Itemid == piece.itemId) continue;
            if (map.ContainsKey(piece.itemIndex)) merged.Add(piece.itemIndex);
            RemoveFurnitureWithIndex(piece.itemIndex);
        }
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
        merged.Clear();
        MarkGridData();
    }
}
