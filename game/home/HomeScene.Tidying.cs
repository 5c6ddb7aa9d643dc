using Pb;
using Protocol;
using tbl;

// How a full room gets its free floor back.
public sealed partial class HomeScene
{
    const int Jewels = 6;   // pieces that stay unless they are doubles
    const int Full = 6, Roomy = 7;   // parts of the floor: with more than the first taken, the player may want to make room, until no more than the second is; fine pieces go only until the first
    const int AtOnce = 1;   // piece that goes with one tap, besides doubles: the player sees which, and may want no more
    const int Tries = 4;   // treasures, until one finds a place

    readonly Dictionary<int, FurnitureInfo> former = [];   // how items stood that have gone, for who takes one of them back
    readonly HashSet<int> unpacked = [];   // items that the player has put up since they came home, and wants to see
    int brought;   // what room was made for the last time, or the steps that came for the small things, by their number; 0 for none, or once the player has moved it
    string tidied = "";   // how the home was then
    int unplaced;   // an item for which the player has found no place, though something can make way for it; 0 for none

    /// <summary>So much stands in the room that new things look for a place, or it would look better in rows, or one thing has found no place, or steps wait for the small ones or stand in the way.</summary>
    public bool CanMakeRoom => !IsTidying && (Wanted != 0 || CanArrange && !IsTidy || (IsTaken(Full) || WantedSteps != 0) && (!IsTidy || (Double ?? Spare) is not null));

    /// <summary>Nothing has changed since then.</summary>
    bool IsTidy => Layout.ToString() == tidied;

    /// <summary>Tidying would put something away, or up.</summary>
    public bool CanSpare => Wanted != 0 || WantedSteps != 0 || (Double ?? Spare) is not null;

    /// <summary>Whoever goes elsewhere waits until it is over.</summary>
    public bool IsTidying { get; private set; }

    /// <summary>What goes first.</summary>
    FurnitureInfo? Double => Doubles.FirstOrDefault();

    /// <summary>What goes next: the plainest of what is neither new nor among the finest, rather those that stand in a crowd, until there is room. Fine pieces go only where the room is crammed.</summary>
    FurnitureInfo? Spare => (IsTaken(Roomy) ? Older.Where(static piece => !RowOf(piece.itemId)!.IsFine).MinBy(Worth) : null)
        ?? (IsTaken(Full) ? Older.MinBy(Worth) : null);

    IEnumerable<FurnitureInfo> Older => Movable.OrderByDescending(static one => one.Row.popularity).Skip(Jewels).Select(static one => one.Piece).Except(Latest).Where(piece => !IsNeeded(piece) && !IsDear(piece));

    /// <summary>Of each kind that is new in the room, the last piece. What somebody has wished for is among them.</summary>
    IEnumerable<FurnitureInfo> Latest => furnitureInfos.Values.Where(piece => unpacked.Contains(piece.itemId)).OrderByDescending(static piece => piece.itemIndex).DistinctBy(static piece => piece.itemId);

    float Worth(FurnitureInfo piece)
    {
        const float alone = 160;   // so much harm halves what it is worth
        return RowOf(piece.itemId)!.popularity / (alone + MathF.Max(0, Against(piece)));
    }

    /// <summary>The last of what every home needs, such as its bed, a table or the stove.</summary>
    bool IsNeeded(FurnitureInfo piece) => RowOf(piece.itemId) is { } row && IsHousehold(row)
        && !furnitureInfos.Values.Any(other => other != piece && RowOf(other.itemId) is { } alike && FinestOf(alike) == FinestOf(row));

    IEnumerable<(FurnitureInfo Piece, FreeBuildFurniture Row)> Movable => furnitureInfos.Values
        .Where(piece => !piece.IsCarried && !piece.Is(kFurnitureTypeFlag.Carpet) && CarriedBy(piece).Count == 0)
        .Select(static piece => (Piece: piece, Row: RowOf(piece.itemId)!)).Where(static one => one.Row is not null);

    /// <summary>What stands there more often than a room needs it: one of each large thing is enough, and two of each small one.</summary>
    IEnumerable<FurnitureInfo> Doubles => Movable
        .GroupBy(static one => one.Row.id, static one => one.Piece)
        .SelectMany(static alike => alike.OrderByDescending(static piece => piece.itemIndex).Skip(IsLarge(alike.First()) ? 1 : 2))
        .Except(Latest).Where(piece => !IsDear(piece));

    /// <summary>The player's own hand has given it its place, or they have put it up, moved or touched it of late, and the room has no other one.</summary>
    bool IsDear(FurnitureInfo piece) => HomeService.Record.IsArranged(piece.itemIndex) || HomeService.Record.IsDear(piece.itemId) && furnitureInfos.Values.Count(other => other.itemId == piece.itemId) == 1;

    /// <summary>Beds have their place at a wall, and make way for nothing.</summary>
    static bool IsBed(FurnitureInfo piece) => RowOf(piece.itemId) is { } row && IsBed(row);

    /// <summary>Nobody needs two beds.</summary>
    static bool IsLarge(FurnitureInfo piece) => piece.Size.X * piece.Size.Y >= 6;

    /// <summary>What merging leads to in the end.</summary>
    static int FinestOf(FreeBuildFurniture row)
    {
        while (FreeBuildFurnitureUtility.Instance.Get(row.nextLevelId) is { } finer) row = finer;
        return row.id;
    }

    /// <summary>What has found no place, as long as it is in the bag; 0 for nothing.</summary>
    int Wanted => unplaced != 0 && Bag.GetNotUseItemCountByItemID(unplaced) > 0 ? unplaced : 0;

    async Task<bool> MakeWayFor(int item) => FindInTheWay(item, isWish: true, out var pos, out var degree) is { } there && await Replace(there, item, pos, degree);

    /// <summary>Moves what is in the way of what has found no place, or takes it into the bag, and puts that up. Else it takes all doubles, or the piece that the room can spare best, and arranges the others. What the player's own hand has placed stays where it is, but for steps in the way.</summary>
    public async Task MakeRoom()
    {
        if (!CanMakeRoom) return;
        IsTidying = true;
        await SetSelected(null);   // only what has been put down is known as dear to the player
        if (Wanted is var item and not 0)
        {
            ForgetTidying();
            unplaced = 0;
            await Fetch(item);
            tidied = Layout.ToString();
            EndTidying();
            return;
        }
        await Tidy();
        var packed = displaced.Where(static one => one is { IsTidied: true, Since: null }).Select(static one => one.Before.itemId);
        if (this.Alive() && !IsLocked) LuaService.Instance.FireEvent("RoomMade", string.Join(' ', packed), displaced.Count(static one => one is { IsTidied: true, Since: not null }), furnitureInfos.GetValueOrDefault(brought) is { } newcomer && !newcomer.Is(kFurnitureTypeFlag.Steps) ? newcomer.itemId : 0);
    }

    /// <summary>Something comes out of the bag, and one tap undoes that.</summary>
    async Task Fetch(int item)
    {
        var before = furnitureInfos.Keys.ToHashSet();
        if (!await (Place(item, isPulled: false) ?? MakeWayFor(item))) return;   // the player may have made room by hand
        Welcome(item);
        brought = furnitureInfos.Values.FirstOrDefault(piece => piece.itemId == item && !before.Contains(piece.itemIndex))?.itemIndex ?? 0;
    }

    /// <summary>What waits in the bag and whose like the home has never seen, first what brings most fans; nothing where that is little.</summary>
    public List<int> Treasures
    {
        get
        {
            const int many = 6;
            var waiting = PlayerController.Instance.GetHomeFurniture().FindAll(thing => thing.count > thing.inUse && HomeService.Record.BringsFans(thing.id, thing.inUse) && !IsFlooring(thing.id) && !HasLike(thing.id));
            return waiting.Count < many ? [] : [.. waiting.Select(static thing => thing.id).OrderByDescending(static item => LuaGamePlayExport.CountFansOf(item) + (HomeFan.IsWished(item) ? HomeFan.Friends : 0))];
        }
    }

    /// <summary>Small things line up on steps, or go on tables, what can be spared goes, and all else finds its place in a row. Then there is room for one of the finest of many things that wait. All of it can be undone.</summary>
    async Task Tidy()
    {
        if (!IsTidy || brought != 0) ForgetTidying();   // else one tap undoes all that follow each other: it knows of one newcomer
        await BringSteps();
        await LineUp(isAsked: false);
        for (var spared = 0; (Double ?? (spared++ < AtOnce ? Spare : null)) is { } piece;)   // asked anew each time: the player may put things away meanwhile
        {
            var before = piece.Copy();
            if (!await RemoveFurniture(piece.itemIndex)) break;
            Note(before);
            former[piece.itemId] = before;
        }
        if (brought == 0)   // they may have room by now
        {
            await BringSteps();
            await LineUp(isAsked: false);
        }
        await Arrange();
        foreach (var item in Treasures.Take(Tries))
            if (brought == 0 && this.Alive()) await Fetch(item);
        tidied = Layout.ToString();
        EndTidying();
    }

    void ForgetTidying()
    {
        displaced.RemoveAll(static one => one.For == 0);
        for (var i = 0; i < displaced.Count; i++) displaced[i] = displaced[i] with { IsTidied = false };
        brought = 0;
    }

    /// <summary>What speaks against the place of a piece.</summary>
    float Against(FurnitureInfo piece) => Harm(RowOf(piece.itemId)!, TallnessOf(piece), piece)(piece.Footprint);

    /// <summary>Moves a piece without the player's hand.</summary>
    /// <param name="carrier">What it stands on then; none for the floor.</param>
    Task<bool> Shift(FurnitureInfo piece, (int X, int Y) pos, int degree, FurnitureInfo? carrier = null) => Shift([(piece, pos, degree)], carrier);

    /// <summary>The same for several, one soon after the other. The server takes all of it or nothing: whoever leaves meanwhile finds none in another.</summary>
    async Task<bool> Shift(List<(FurnitureInfo Piece, (int X, int Y) Pos, int Degree)> moves, FurnitureInfo? carrier = null)
    {
        const float next = 0.05f;   // seconds
        if (moves.Count == 0) return false;
        var moved = moves.SelectMany(one => CarriedBy(one.Piece).Prepend(one.Piece)).ToList();
        var before = moved.ConvertAll(static piece => piece.Copy());
        foreach (var (piece, pos, degree) in moves)
        {
            var thing = piece.Obj.Transform;
            var seen = (thing.Position, thing.Rotation);
            (piece.TopLeft, piece.Degree, piece.ParentId, piece.ParentIndex) = (pos, degree, carrier?.itemId ?? FurnitureInfo.None, carrier?.itemIndex ?? FurnitureInfo.None);
            if (carrier is not null) piece.TopLeft = PlaceOn(carrier, piece.Footprint).TopLeft;
            (thing.Position, thing.Rotation) = (SpotOn(carrier, piece.Footprint), Turned(degree));
            foreach (var son in CarriedBy(piece)) FindCells(son, piece);
            (thing.Position, thing.Rotation) = seen;
        }
        var isDone = await HomeService.Instance.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { moved.Select(Describe<PutBuildingUpInfo>) } }) is not null;
        if (!isDone) foreach (var (piece, old) in moved.Zip(before)) (piece.TopLeft, piece.Degree, piece.ParentId, piece.ParentIndex) = (old.TopLeft, old.Degree, old.ParentId, old.ParentIndex);
        foreach (var (piece, _, _) in isDone ? moves : [])
        {
            if (!piece.Obj.Alive()) continue;   // another home is shown by now
            piece.Obj.Get<Furniture>()?.Lift();
            Stand(piece);
            piece.Obj.Get<Furniture>()?.Land();
            foreach (var son in CarriedBy(piece)) Stand(son);
            for (var waited = 0f; waited < next && this.Alive(); waited += Time.Delta) await Frames.Next;
        }
        if (!this.Alive()) return isDone;
        MarkGridData();
        if (moves.Exists(static one => one.Piece.Is(kFurnitureTypeFlag.Carpet))) DressWalls(isSoft: true);
        return isDone;
    }

    /// <summary>Something of what has made room can come back.</summary>
    public bool CanRefill => !IsTidying && Returning(WhereTheyWent(static one => one.IsTidied), brought).Count > 0;

    /// <summary>What has made room comes back to where it stood.</summary>
    public async Task Refill()
    {
        if (!CanRefill) return;
        IsTidying = true;
        await SetSelected(null);
        var away = WhereTheyWent(static one => one.IsTidied);
        if (brought != 0) await RemoveFurniture(brought);
        await ComeBack(Returning(away));
        ForgetTidying();
        EndTidying();
    }

    void EndTidying()
    {
        IsTidying = false;
        if (this.Alive()) StepIntoSight();   // not before: what comes back needs its places
        LuaService.Instance.FireEvent("OnNotifyRefreshBagItems");
    }
}
