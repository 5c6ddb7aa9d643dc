using tbl;

// How a full room gets its free floor back.
public sealed partial class HomeScene
{
    const int Finest = 6;   // pieces that stay unless they are doubles
    const int Full = 6, Roomy = 7;   // parts of the floor: with more than the first taken, the player may want to make room, until no more than the second is; fine pieces go only until the first
    const float Better = 3;   // so much less must speak against those

    readonly HashSet<int> unpacked = [];   // items that the player has put up since they came home, and wants to see
    readonly List<FurnitureInfo> cleared = [];   // the last time, for who misses it
    readonly List<(int Index, (int X, int Y) TopLeft, int Degree)> moved = [];   // the same: where it stood
    int brought;   // the same: what it was for, or the steps that came for the small things, by their number; 0 for none
    string tidied = "";   // how the home was then
    int unplaced;   // an item for which the player has found no place, though something can make way for it; 0 for none

    /// <summary>So much stands in the room that new things look for a place, or one has found none, or steps wait for the small ones.</summary>
    public bool CanMakeRoom => !IsTidying && !CanRefill && (Wanted != 0 || IsTaken(Full) || WantedSteps != 0);

    /// <summary>Tidying would put something away, or up.</summary>
    public bool CanSpare => Wanted != 0 || WantedSteps != 0 || Leaving is not null;

    /// <summary>Whoever goes elsewhere waits until it is over.</summary>
    public bool IsTidying { get; private set; }

    /// <summary>What goes next: first all doubles, then the plainest of what is neither new nor among the finest, rather those that stand in a crowd, until there is room. Fine pieces go only where the room is crammed.</summary>
    FurnitureInfo? Leaving => Doubles.FirstOrDefault()
        ?? (IsTaken(Roomy) ? Older.Where(static piece => !RowOf(piece.itemId)!.IsFine).MinBy(Worth) : null)
        ?? (IsTaken(Full) ? Older.MinBy(Worth) : null);

    IEnumerable<FurnitureInfo> Older => Movable.OrderByDescending(static one => one.Row.popularity).Skip(Finest).Select(static one => one.Piece).Except(Latest).Where(piece => !IsNeeded(piece) && !IsDear(piece));

    /// <summary>Of each kind that is new in the room, the last piece. What somebody has wished for is among them.</summary>
    IEnumerable<FurnitureInfo> Latest => furnitureInfos.Values.Where(piece => unpacked.Contains(piece.itemId)).OrderByDescending(static piece => piece.itemIndex).DistinctBy(static piece => piece.itemId);

    float Worth(FurnitureInfo piece)
    {
        const float alone = 160;   // so much harm halves what it is worth
        return RowOf(piece.itemId)!.popularity / (alone + MathF.Max(0, Against(piece)));
    }

    /// <summary>The room has no other bed, or no other seat or table.</summary>
    bool IsNeeded(FurnitureInfo piece)
    {
        var use = piece.Obj.Get<Furniture>()?.Use;
        return use is Bed or Seat && !Others().Any(other => other.Obj.Get<Furniture>()?.Use == use)
            || HasTop(piece) && !Others().Any(HasTop);

        static bool HasTop(FurnitureInfo piece) => piece.Is(kFurnitureTypeFlag.StackBase) && !piece.Is(kFurnitureTypeFlag.Steps);
        IEnumerable<FurnitureInfo> Others() => furnitureInfos.Values.Where(other => other != piece);
    }

    IEnumerable<(FurnitureInfo Piece, FreeBuildFurniture Row)> Movable => furnitureInfos.Values
        .Where(piece => !piece.IsCarried && !piece.Is(kFurnitureTypeFlag.Carpet) && CarriedBy(piece).Count == 0)
        .Select(static piece => (Piece: piece, Row: RowOf(piece.itemId)!)).Where(static one => one.Row is not null);

    /// <summary>What stands there more often than a room needs it: one of a large kind is enough, the finest, and two of each small thing. Of fine pieces only spare copies are doubles.</summary>
    IEnumerable<FurnitureInfo> Doubles => Movable
        .GroupBy(static one => IsLarge(one.Piece) ? FinestOf(one.Row) : one.Row.id)
        .SelectMany(alike => alike.OrderByDescending(static one => one.Row.popularity).ThenByDescending(static one => one.Piece.itemIndex).Skip(IsLarge(alike.First().Piece) ? 1 : 2))
        .Where(one => !one.Row.IsFine || furnitureInfos.Values.Count(other => other.itemId == one.Piece.itemId) > 1)
        .Select(static one => one.Piece).Except(Latest).Where(piece => !IsDear(piece));

    /// <summary>The player's own hand has given it its place, or they have put it up, moved or touched it of late, and the room has no other one.</summary>
    bool IsDear(FurnitureInfo piece) => HomeService.Record.IsArranged(piece.itemIndex) || HomeService.Record.IsDear(piece.itemId) && furnitureInfos.Values.Count(other => other.itemId == piece.itemId) == 1;

    /// <summary>Beds have their place at a wall, and make way for nothing.</summary>
    static bool IsBed(FurnitureInfo piece) => piece.Obj.Get<Furniture>()?.Use == Bed;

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

    /// <summary>Something comes to stand where others do, or would hide them. Those move to a good place, rather in the same room; what finds none goes into the bag, and the player hears of it.</summary>
    async Task<bool> Replace(List<FurnitureInfo> leaving, int itemId, (int X, int Y) pos, int degree)
    {
        Footprint[] taken = [Footprint.Of(pos, ParseSize(RowOf(itemId)!.furnitureSize), degree), .. leaving.Select(static piece => piece.Footprint)];
        promised.AddRange(taken);   // until all is over: the piece in hand may hang above them, and is put down meanwhile
        var hasCome = await PutFurniture(itemId, pos, degree);
        var packed = new List<FurnitureInfo>();
        foreach (var piece in hasCome ? leaving : [])
        {
            if (!this.Alive() || IsLocked) break;
            if (!await MoveAway(piece) && await RemoveFurniture(piece.itemIndex)) packed.Add(piece);
        }
        foreach (var cells in taken) promised.Remove(cells);
        if (this.Alive()) MarkGridData();
        if (IsTidying) cleared.AddRange(packed);
        if (packed.Count > 0) LuaService.Instance.FireEvent("PiecesMadeWay", string.Join(' ', packed.Select(static piece => piece.itemId)));
        return hasCome;
    }

    async Task<bool> MoveAway(FurnitureInfo piece)
    {
        var before = (piece.itemIndex, piece.TopLeft, piece.Degree);
        if (!TryPlaceWithout(piece, piece.itemId, out var pos, out var degree, within: RoomOf(piece.Footprint)) && !TryPlaceWithout(piece, piece.itemId, out pos, out degree)
            || !await Shift(piece, pos, degree)) return false;
        if (IsTidying) moved.Add(before);
        return true;
    }

    /// <summary>Moves what is in the way of what has found no place, or takes it into the bag, and puts that up. Else it takes what the room can spare, one after the other, and what stands in a crowd finds air.</summary>
    public async Task MakeRoom()
    {
        if (!CanMakeRoom) return;
        IsTidying = true;
        await SetSelected(null);   // only what has been put down is known as dear to the player
        if (Wanted is var item and not 0)
        {
            ForgetTidying();
            var before = furnitureInfos.Keys.ToHashSet();
            unplaced = 0;
            if (await (Place(item, isPulled: false) ?? MakeWayFor(item)))   // the player may have made room by hand
            {
                Welcome(item);
                brought = furnitureInfos.Values.FirstOrDefault(piece => piece.itemId == item && !before.Contains(piece.itemIndex))?.itemIndex ?? 0;
            }
            tidied = Layout.ToString();
            EndTidying();
            return;
        }
        await Tidy(makesRoom: true);
        if (this.Alive() && !IsLocked) LuaService.Instance.FireEvent("RoomMade", cleared.Count, moved.Count);
    }

    /// <summary>Small things line up on steps. To make room, others go on tables, what can be spared goes, and the rest finds air. All of it can be undone.</summary>
    async Task Tidy(bool makesRoom)
    {
        ForgetTidying();
        await BringSteps();
        await LineUp(alsoOnTables: makesRoom);
        if (makesRoom)
        {
            while (Leaving is { } piece && await RemoveFurniture(piece.itemIndex)) cleared.Add(piece);   // asked anew each time: the player may put things away meanwhile
            await Rearrange();
            if (brought == 0)   // they may have room by now
            {
                await BringSteps();
                await LineUp(alsoOnTables: false);
            }
        }
        tidied = Layout.ToString();
        EndTidying();
    }

    void ForgetTidying()
    {
        cleared.Clear();
        moved.Clear();
        brought = 0;
    }

    /// <summary>What speaks against the place of a piece.</summary>
    float Against(FurnitureInfo piece) => Harm(RowOf(piece.itemId)!, TallnessOf(piece), piece)(piece.Footprint);

    /// <summary>What stands worst goes first: others may be better off then. What is dear to the player stays, and nothing goes where they don't see it.</summary>
    async Task Rearrange()
    {
        var (tried, isSplit) = (Movable.Select(static one => one.Piece).Where(IsDear).Select(static piece => piece.itemIndex).ToHashSet(), HomeInputManager.Instance?.worldController.IsSplit is true);
        for (; this.Alive() && !IsLocked; await Frames.Next)   // each search takes a part of a frame
        {
            if (Movable.Select(static one => one.Piece).Where(piece => piece != currentSelected && !tried.Contains(piece.itemIndex)).MaxBy(Against) is not { } worst) return;
            tried.Add(worst.itemIndex);
            var before = (worst.itemIndex, worst.TopLeft, worst.Degree);
            if (TryPlaceWithout(worst, worst.itemId, out var pos, out var degree, MathF.Min(Crammed, Against(worst) - Better), isSplit ? RoomAt(worst.TopLeft.X) : null) && await Shift(worst, pos, degree)) moved.Add(before);
        }
    }

    /// <summary>Moves a piece that carries nothing, without the player's hand.</summary>
    /// <param name="carrier">What it stands on then; none for the floor.</param>
    async Task<bool> Shift(FurnitureInfo piece, (int X, int Y) pos, int degree, FurnitureInfo? carrier = null)
    {
        var before = (piece.TopLeft, piece.Degree);
        (piece.TopLeft, piece.Degree, stackFather) = (pos, degree, carrier);
        piece.Obj.Get<Furniture>()?.Lift();
        var isDone = await TellPlace(piece);
        if (!isDone) (piece.TopLeft, piece.Degree, piece.ParentId, piece.ParentIndex) = (before.TopLeft, before.Degree, FurnitureInfo.None, FurnitureInfo.None);
        if (!piece.Obj.Alive()) return false;
        Stand(piece);
        MarkGridData();
        return isDone;
    }

    /// <summary>Room has been made, and nothing else has changed since.</summary>
    public bool CanRefill => !IsTidying && Wanted == 0 && cleared.Count + moved.Count > 0 && Layout.ToString() == tidied;

    /// <summary>What has made room comes back to where it stood.</summary>
    public async Task Refill()
    {
        if (!CanRefill) return;
        IsTidying = true;
        await StepAside([.. cleared.Select(static piece => piece.Footprint), .. from one in moved where furnitureInfos.ContainsKey(one.Index) select Footprint.Of(one.TopLeft, furnitureInfos[one.Index].Size, one.Degree)]);
        foreach (var (index, pos, degree) in Enumerable.Reverse(moved))
            if (furnitureInfos.GetValueOrDefault(index) is { } piece && (piece.TopLeft, piece.Degree) != (pos, degree)) await Shift(piece, pos, degree);
        if (brought != 0) await RemoveFurniture(brought);
        foreach (var piece in Enumerable.Reverse(cleared))
            if (Bag.GetNotUseItemCountByItemID(piece.itemId) > 0 && Fits(piece, out _) && !await PutFurniture(piece.itemId, piece.TopLeft, piece.Degree)) break;   // something may have come there while room was made
        wishes++;   // none of it stays in hand
        ForgetTidying();
        EndTidying();
    }

    /// <summary>The player's character leaves floor that is needed, and has arrived elsewhere.</summary>
    async Task StepAside(List<Footprint> places)
    {
        const float patience = 6;   // seconds
        var body = (2, 2);
        for (var waited = 0f; waited < patience && this.Alive() && AgentService.Instance.MainAgent is { } walker; waited += Time.Delta)
        {
            if (walker.navMeshAgent is not { HasPath: true })
            {
                if (!places.Exists(IsHaveNPc) || !TryPlace(GetGridPos(walker.GetWorldPosition()), body, [place => !places.Exists(place.Overlaps)], out var pos, out _)) return;
                walker.MoveInClickFloor(GetWorldPos(Footprint.Of(pos, body, 0)), "Walk");
            }
            await Frames.Next;
        }
    }

    void EndTidying()
    {
        IsTidying = false;
        if (this.Alive()) StepIntoSight();   // not before: what comes back needs its places
        LuaService.Instance.FireEvent("OnNotifyRefreshBagItems");
    }
}
