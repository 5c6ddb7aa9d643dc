using Pb;
using Protocol;

// How a crammed room is put in order while the player is out.
public sealed partial class HomeScene
{
    const int Overfull = 4, Settled = 6;   // parts of the floor: with more than the first taken a room is crammed, with the second it looks furnished, and still airy
    const int Many = 19, Some = 14;   // the same in pieces, however small they are

    bool isArranging;

    /// <summary>A room in which too much stands is arranged anew, before the player sees it: the newest and the finest pieces find the best places, all others wait in the bag. What the player has put somewhere by hand stays there.</summary>
    /// <returns>How many pieces have gone into the bag.</returns>
    public async Task<int> Arrange()
    {
        await BringDown();
        var loose = Movable.Select(static one => one.Piece).Where(static piece => !HomeService.Record.IsByHand(piece.itemIndex)).ToList();
        if (IsLocked || !IsTaken(Overfull) && furnitureInfos.Values.Count(IsOnFloor) <= Many || loose.Count <= Newest) return 0;
        var staying = Latest.Concat(loose.Where(IsNeeded)).Intersect(loose).Concat(loose.OrderByDescending(static piece => RowOf(piece.itemId)!.popularity)).Distinct().Except(Doubles).ToList();
        foreach (var piece in loose) furnitureInfos.Remove(piece.itemIndex);
        MarkGridData();
        var (free, places) = (gridData.Length / Settled - gridData.AsSpan().Count(1), Some - furnitureInfos.Values.Count(IsOnFloor));
        var chosen = staying.Where((piece, turn) => (free -= piece.Size.X * piece.Size.Y) >= 0 && turn < places || turn < Newest).OrderByDescending(static piece => piece.Size.X * piece.Size.Y).ToList();
        isArranging = true;
        var moved = chosen.Where(Settle).ToList();
        moved.AddRange([.. staying.Except(moved).Where(piece => IsNeeded(piece) && Settle(piece))]);   // of two beds none was needed before
        isArranging = false;
        var leaving = loose.Except(moved).ToList();
        return await Tell(moved, leaving) ? leaving.Count : 0;
    }

    /// <summary>What merging has made too broad for the table on which it stands comes down to the floor, if there is a good place.</summary>
    Task BringDown()
    {
        var moved = new List<FurnitureInfo>();
        if (IsLocked) return Task.CompletedTask;
        foreach (var piece in furnitureInfos.Values.Where(piece => piece.IsCarried && piece != currentSelected && RowOf(piece.itemId) is { } row && IsBroad(row) && !HomeService.Record.IsByHand(piece.itemIndex)).ToList())
        {
            var table = (piece.ParentId, piece.ParentIndex);
            furnitureInfos.Remove(piece.itemIndex);
            piece.ParentId = piece.ParentIndex = FurnitureInfo.None;
            if (Settle(piece)) moved.Add(piece);
            else (furnitureInfos[piece.itemIndex], piece.ParentId, piece.ParentIndex, piece.Obj.ActiveSelf) = (piece, table.ParentId, table.ParentIndex, true);
        }
        return moved.Count > 0 ? Tell(moved, []) : Task.CompletedTask;
    }

    static bool IsOnFloor(FurnitureInfo piece) => !piece.IsCarried && !piece.Is(kFurnitureTypeFlag.Carpet);

    /// <summary>Puts a piece where it looks best, if there is such a place.</summary>
    bool Settle(FurnitureInfo piece)
    {
        piece.Obj.ActiveSelf = false;   // it hides nothing meanwhile
        if (!TryPlaceFurniture(piece.itemId, out var place, out var degree, isTidy: true)) return false;
        (piece.Obj.ActiveSelf, piece.TopLeft, piece.Degree) = (true, place, degree);
        furnitureInfos[piece.itemIndex] = piece;
        Stand(piece);
        MarkGridData();
        return true;
    }

    /// <summary>What the server refuses is shown as the server has it.</summary>
    async Task<bool> Tell(List<FurnitureInfo> moved, List<FurnitureInfo> leaving)
    {
        var service = HomeService.Instance;
        var isDone = (leaving.Count == 0 || await service.Ask<GameTakeBuildingToBagRsp>(MSGID.CsGameTakeBuildingToBagReq, new GameTakeBuildingToBagReq { Indexs = { leaving.Select(static piece => piece.itemIndex) } }) is not null)
            && await service.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { moved.Select(Describe<PutBuildingUpInfo>) } }) is not null;
        if (!isDone)
        {
            foreach (var piece in leaving) piece.Obj.OrNone()?.DestroyNow();
            await service.GetHomeInfo();
            await InitScene(service.homeInfo);
            return false;
        }
        foreach (var kind in leaving.GroupBy(static piece => piece.itemId))
        {
            var stood = kind.Count() + furnitureInfos.Values.Count(piece => piece.itemId == kind.Key);
            foreach (var piece in kind)
            {
                Bag.RemoveFurnitureInUse(piece.itemId);
                HomeService.Record.PutAway(piece.itemId, stood);
                Forget(piece);
            }
        }
        return true;
    }
}
