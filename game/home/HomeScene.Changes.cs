using Pb;
using Protocol;

// What changes the home for good. The server has the last word: what it refuses, or doesn't answer, goes back.
public sealed partial class HomeScene
{
    Task<bool>? confirming;

    static QmPlayerOnLineBagDataService Bag => PlayerController.Instance.PlayerDataService.OnlineBag;

    bool isConfirming => confirming is { IsCompleted: false };

    /// <summary>Ends the move of the selected piece: it is put down where it is, or goes back where it can't stand.</summary>
    /// <returns>Whether it stands in a new place, or nothing was selected.</returns>
    public Task<bool> ConfirmChanges()
    {
        if (currentSelected is not { } piece) return Task.FromResult(true);
        return isConfirming ? confirming! : confirming = Confirm(piece);
    }

    /// <summary>The player puts the selected piece down and likes it where it stands: nothing but their own hand moves it from there, unless it is steps in the way. Where a new one has come by itself, tidying may find it a better place.</summary>
    public Task<bool> Approve()
    {
        if (!isNew && currentSelected is { } piece) HomeService.Record.Arrange(piece.itemIndex, furnitureInfos.Keys);
        return ConfirmChanges();
    }

    async Task<bool> Confirm(FurnitureInfo piece)
    {
        ReportExport.Report("FreeBuildChange", "");
        if (isMoving && piece.Is(kFurnitureTypeFlag.Flooring)) KeepToRoom(piece);
        var isAccepted = (isMoving || isRotating) && !IsLocked && Fits(piece, out var father, makesWay: true) && await TellPlace(piece, father);
        if (currentSelected != piece) return isAccepted;   // another home is shown by now
        if (!isAccepted && (isMoving || isRotating)) Sound("Error");
        if (!isAccepted) Restore();
        var (hasCome, isByHand, isElsewhere) = (isNew, !isLed, isNew || ghost is { } before && before.Footprint != piece.Footprint);   // a large carpet slides back to the middle of its room
        EndEdit();
        if (isAccepted)
        {
            if (isByHand) HomeService.Record.Arrange(piece.itemIndex, furnitureInfos.Keys);
            HomeService.Record.Cherish(piece.itemId);
        }
        if (isAccepted && piece.Is(kFurnitureTypeFlag.Flooring)) Stand(piece);
        if (isAccepted && isElsewhere) await ChangePlaces(piece);
        if (isAccepted && piece.Is(kFurnitureTypeFlag.Carpet)) DressWalls(isSoft: true);   // it may lie in another room now
        if (isAccepted || hasCome) StepIntoSight(piece);
        if (piece.Obj.Alive()) RollUpBelow(piece);
        if (isElsewhere && piece.Obj.Alive() && piece.Is(kFurnitureTypeFlag.Flooring)) await GatherOn(piece);
        if (isAccepted || hasCome) _ = Settle(piece, hasCome, isAccepted);
        if (hasCome && piece.Obj.Alive() && piece.Is(kFurnitureTypeFlag.Steps) && Movable.Any(one => CanLineUp(one.Piece))) LuaService.Instance.FireEvent("StepsPutUp");
        return isAccepted;
    }

    /// <summary>What has made way for a piece comes back when the player has moved that, and where it stands now small things step aside.</summary>
    async Task ChangePlaces(FurnitureInfo piece)
    {
        if (piece.itemIndex == brought) brought = 0;
        await ComeBack(Returning(WhereTheyWent(one => one.For == piece.itemIndex && one.Since?.ParentIndex != piece.itemIndex)));   // what stands on it has come along
        await MakeWay([.. furnitureInfos.Values.Where(other => other != piece && !piece.IsCarried && !other.IsCarried && other.IsAsHighAs(piece) && other.Footprint.Overlaps(piece.Footprint) && StepsAside(other, piece))], piece);
    }

    /// <summary>Once a piece stands, something fine that is new in the home shows what it can do, and the player learns what they don't see any more.</summary>
    async Task Settle(FurnitureInfo piece, bool isNew, bool isPlaced)
    {
        const float settles = 0.8f;   // seconds
        for (var waited = 0f; waited < settles; waited += Time.Delta) await Frames.Next;
        if (!piece.Obj.Alive() || currentSelected == piece) return;
        if (isPlaced) ShowHidden(piece);
        if (isNew && RowOf(piece.itemId) is { IsFine: true } && piece.Obj.Get<Furniture>() is { Answers: true } shown) shown.ShowOff();
    }

    /// <param name="carrier">What it stands on; none for the floor.</param>
    async Task<bool> TellPlace(FurnitureInfo piece, FurnitureInfo? carrier)
    {
        (piece.ParentId, piece.ParentIndex) = carrier is null ? (FurnitureInfo.None, FurnitureInfo.None) : (carrier.itemId, carrier.itemIndex);
        if (carrier is not null) piece.TopLeft = PlaceOn(carrier, piece.Footprint).TopLeft;
        var carried = CarriedBy(piece);
        var before = carried.ConvertAll(static son => (son.TopLeft, son.Degree));
        foreach (var son in carried) FindCells(son, piece);
        Stand(piece);
        piece.Obj.Get<Furniture>()?.Land();
        Marks?.Hide();

        var isDone = await HomeService.Instance.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { carried.Prepend(piece).Select(Describe<PutBuildingUpInfo>) } }) is not null;
        if (!piece.Obj.Alive()) return isDone;
        for (var i = 0; i < carried.Count; i++)
        {
            if (isDone) Stand(carried[i]);
            else (carried[i].TopLeft, carried[i].Degree) = before[i];
        }
        return isDone;
    }

    /// <summary>A piece has travelled with the one below it.</summary>
    void FindCells(FurnitureInfo son, FurnitureInfo father)
    {
        son.Degree = (int)MathF.Round(son.Obj.Transform.Euler.Y / 90) & 3;
        son.TopLeft = TopLeftAt(son.Obj.Transform.Position, son.Size, son.Degree);
        son.TopLeft = PlaceOn(father, son.Footprint).TopLeft;
    }

    static T Describe<T>(FurnitureInfo piece) where T : IPlacedFurniture, new() => new()
    {
        Index = piece.itemIndex, Itemid = piece.itemId, Rotation = piece.Degree, CoordinateX = piece.TopLeft.X, CoordinateY = piece.TopLeft.Y,
        ParentIndex = piece.ParentIndex, ParentId = piece.ParentId,
    };

    /// <summary>Places something from the bag: it flies in from the player's character, into the player's hand. What was there is put down.</summary>
    /// <param name="isPulled">It comes into the player's hand at once.</param>
    /// <param name="carrier">What it will stand on; none for the floor.</param>
    /// <param name="isWish">Of the player; else it only comes back, and what is in their hand stays there.</param>
    public async Task<bool> PlaceFurniture(int itemId, (int X, int Y) pos, int degree, bool isPulled = false, FurnitureInfo? carrier = null, bool isWish = true)
    {
        if (IsLocked || RowOf(itemId) is not { } row) return false;
        var wish = isWish ? ++wishes : 0;
        if (isWish) _ = SetSelected(null);
        var place = IsFlooring(row) ? default : Footprint.Of(pos, ParseSize(row.furnitureSize), degree);   // what is asked for next may stand on it
        promised.Add(place);
        MarkGridData();
        var wanted = new PutBuildingUpInfo
        {
            Index = FurnitureInfo.None, Itemid = itemId, Rotation = degree, CoordinateX = pos.X, CoordinateY = pos.Y,
            ParentIndex = carrier?.itemIndex ?? FurnitureInfo.None, ParentId = carrier?.itemId ?? FurnitureInfo.None,
        };
        var answer = await HomeService.Instance.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { wanted } });
        if (this.Alive() && !IsLocked && answer is not null) await AddFurniture(answer.Datas, wish, isPulled);
        promised.Remove(place);
        if (this.Alive()) MarkGridData();
        return answer is not null;
    }

    /// <summary>The same in the home on the screen; the bag counts it.</summary>
    public static async Task<bool> PutFurniture(int itemId, (int X, int Y) pos, int degree, bool isPulled = false, FurnitureInfo? carrier = null, bool isWish = true)
    {
        if (Instance is not { } home || !await home.PlaceFurniture(itemId, pos, degree, isPulled, carrier, isWish)) return false;
        Bag.PutFurnitureInUse(itemId);
        return true;
    }

    /// <summary>Lets something out of the bag find its place by itself: on a table, or on free floor where it is seen and hides nothing, or else as little as possible. Only where there is none others make way for it: what has a good place elsewhere, plain doubles, and for steps small things that go up. All else stays until the player puts it away.</summary>
    /// <param name="asks">The player says for which room a carpet is that is as large as a floor.</param>
    /// <returns>Whether it stands there in the end; none when there is no place, and it waits in the bag.</returns>
    public Task<bool>? Unpack(int itemId, bool isPulled = false, bool asks = true)
    {
        if (asks && !isPulled && RowOf(itemId) is { } row && IsFlooring(row))
        {
            LuaService.Instance.FireEvent("FloorWanted", itemId);
            return Task.FromResult(false);
        }
        if (Place(itemId, isPulled) is not { } placing)
        {
            _ = SetSelected(null);
            unplaced = FindInTheWay(itemId, isWish: true, out _, out _) is null ? 0 : itemId;
            return null;
        }
        if (unplaced == itemId) unplaced = 0;
        HomeService.Record.Try(itemId);
        Welcome(itemId);
        return placing;
    }

    /// <summary>The player has put something up, or made it here.</summary>
    void Welcome(int itemId)
    {
        HomeService.Record.Cherish(itemId);
        unpacked.Add(itemId);
    }

    Task<bool>? Place(int itemId, bool isPulled)
    {
        const float composed = 0.2f;   // of the floor: so much more may be taken where the player puts up one thing after the other
        if (RowOf(itemId) is { } row && IsFlooring(row)) return Lay(itemId, RoomForFlooring, isPulled);
        if (!isPulled)
        {
            if (former.Remove(itemId, out var known) && CanPlaceFurniture(known.Footprint) && Overlap(RowOf(itemId)!)(known.Footprint).Hidden <= Corner && HasRoom(known.Footprint, RowOf(itemId)!)) return PutFurniture(itemId, known.TopLeft, known.Degree);
            if (FindCarrier(itemId, out var good) is { } carrier) return PutFurniture(itemId, good, 0, carrier: carrier);
            if (!Is(RowOf(itemId)!, kFurnitureTypeFlag.Carpet) && AreaInHand is { } latest && HasItsShare(latest, composed) && TryPlaceFurniture(itemId, out good, out var turn, InAisle, within: latest, isAiry: RowOf(itemId) is { IsFine: true })) return PutFurniture(itemId, good, turn);
            if (RowOf(itemId) is { } thing && (RoomInView ?? RoomFor(thing)) is { } best && (Is(thing, kFurnitureTypeFlag.Carpet) || HasItsShare(best)) && TryPlaceFurniture(itemId, out good, out turn, Roomful, within: best, isAiry: true)) return PutFurniture(itemId, good, turn);
            if (TryPlaceFurniture(itemId, out good, out turn, Crammed, isAiry: true)) return PutFurniture(itemId, good, turn);
            if (TryPlaceFurniture(itemId, out good, out turn, Crammed)) return PutFurniture(itemId, good, turn);
            if (FindSteps(itemId, out good) is { } steps) return PutFurniture(itemId, good, 0, carrier: steps);
            if (TryPlaceFurniture(itemId, out good, out turn)) return PutFurniture(itemId, good, turn);
            if (!Is(RowOf(itemId)!, kFurnitureTypeFlag.Steps) && FindInTheWay(itemId, isWish: true, out good, out turn) is { } lesser && FindPlacesElsewhere(lesser, itemId, good, turn)) return Replace(lesser, itemId, good, turn);
            if (FindAround(itemId, out good, out turn) is { } around) return Replace(around, itemId, good, turn);
            if (FindInTheWay(itemId, isWish: false, out good, out turn) is { } doubles) return Replace(doubles, itemId, good, turn);
        }
        return isPulled && TryPlaceFurniture(itemId, out var place, out var degree, isPulled: true) ? PutFurniture(itemId, place, degree, isPulled: true) : null;
    }

    /// <summary>The room isn't so full, compared to others, that what is new goes there rather.</summary>
    /// <param name="more">So much more of its floor may be taken.</param>
    bool HasItsShare(Footprint room, float more = 0.08f) => Fullness(room) <= Rooms.Min(Fullness) + more;

    /// <summary>Puts the selected piece back to where it comes from: its former place, or the bag.</summary>
    public void PutBack()
    {
        if (isNew) _ = RemoveFurniture();
        else CancelChanges();
    }

    /// <summary>Takes the selected piece back into the bag.</summary>
    public Task<bool> RemoveFurniture() => currentSelected is { } piece ? RemoveFurniture(piece.itemIndex) : Task.FromResult(false);

    /// <summary>Takes a piece back into the bag. What stood on it stands on the floor then.</summary>
    public async Task<bool> RemoveFurniture(int itemIndex)
    {
        if (isConfirming) await confirming!;
        return await Pack(itemIndex);
    }

    async Task<bool> Pack(int itemIndex)
    {
        if (IsLocked || !furnitureInfos.TryGetValue(itemIndex, out var piece)) return false;
        if (await HomeService.Instance.Ask<GameTakeBuildingToBagRsp>(MSGID.CsGameTakeBuildingToBagReq, new GameTakeBuildingToBagReq { Indexs = { itemIndex } }) is null) return false;
        Bag.RemoveFurnitureInUse(piece.itemId);
        HomeService.Record.PutAway(piece.itemId, furnitureInfos.Values.Count(other => other.itemId == piece.itemId));
        LuaService.Instance.FireEvent("OnNotifyRefreshBagItems");
        if (furnitureInfos.GetValueOrDefault(itemIndex) != piece) return true;   // another home is shown by now

        LuaService.Instance.FireEvent("PiecePacked", piece.Obj);
        PlayEffect(Sparkles, piece.Obj.Transform.Position);
        Sound("Furniture_Pack");
        CancelIf(piece);
        var displacedByIt = IsTidying ? [] : WhereTheyWent(one => one.For == itemIndex);
        foreach (var son in CarriedBy(piece))
        {
            CancelIf(son);
            son.ParentId = son.ParentIndex = FurnitureInfo.None;
            Stand(son);
        }
        Forget(piece);
        await ComeBack(Returning(displacedByIt));   // not before: what stood on it has taken floor
        return true;
    }

    /// <summary>Also while another piece is being put down: the player may have taken this one in hand since.</summary>
    void CancelIf(FurnitureInfo piece)
    {
        if (currentSelected != piece) return;
        Restore();
        EndEdit();
    }

    void Forget(FurnitureInfo piece)
    {
        furnitureInfos.Remove(piece.itemIndex);
        gameObjectToInfo.Remove(piece.Obj);
        piece.Obj.DestroyNow();
        MarkGridData();
        if (piece.Is(kFurnitureTypeFlag.Carpet)) DressWalls(isSoft: true);
    }
}
