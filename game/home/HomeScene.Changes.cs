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

    async Task<bool> Confirm(FurnitureInfo piece)
    {
        ReportExport.Report("FreeBuildChange", "");
        var isAccepted = (isMoving || isRotating) && !IsLocked && Fits(piece, out stackFather) && await TellPlace(piece);
        if (currentSelected != piece) return isAccepted;   // another home is shown by now
        if (!isAccepted && (isMoving || isRotating)) Sound("Error");
        if (!isAccepted && isNew && isMoving && await Pack(piece.itemIndex)) return false;   // where it had landed the player has never put it
        if (!isAccepted) Restore();
        EndEdit();
        if (piece.Is(kFurnitureTypeFlag.Carpet)) DressWalls();   // it may lie in another room now
        return isAccepted;
    }

    async Task<bool> TellPlace(FurnitureInfo piece)
    {
        (piece.ParentId, piece.ParentIndex) = stackFather is { } father ? (father.itemId, father.itemIndex) : (FurnitureInfo.None, FurnitureInfo.None);
        var carried = CarriedBy(piece);
        var before = carried.ConvertAll(static son => (son.TopLeft, son.Degree));
        foreach (var son in carried) FindCells(son);
        Stand(piece);
        piece.Obj.Get<Furniture>()?.Land();
        Marks?.Hide();

        var request = new GamePutBuildingToRoomReq { Datas = { carried.Prepend(piece).Select(Describe<PutBuildingUpInfo>) } };
        var isDone = await HomeService.Instance.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, request) is not null;
        if (!piece.Obj.Alive()) return isDone;
        for (var i = 0; i < carried.Count; i++)
        {
            if (isDone) Stand(carried[i]);
            else (carried[i].TopLeft, carried[i].Degree) = before[i];
        }
        return isDone;
    }

    /// <summary>A piece has travelled with the one below it.</summary>
    void FindCells(FurnitureInfo son)
    {
        son.Degree = (int)MathF.Round(son.Obj.Transform.Euler.Y / 90) & 3;
        son.TopLeft = TopLeftAt(son.Obj.Transform.Position, son.Size, son.Degree);
    }

    static T Describe<T>(FurnitureInfo piece) where T : IPlacedFurniture, new() => new()
    {
        Index = piece.itemIndex, Itemid = piece.itemId, Rotation = piece.Degree, CoordinateX = piece.TopLeft.X, CoordinateY = piece.TopLeft.Y,
        ParentIndex = piece.ParentIndex, ParentId = piece.ParentId,
    };

    /// <summary>Places something from the bag: it flies in from the player's character, into the player's hand. What was there is put down.</summary>
    /// <param name="isPulled">It is in the player's hand at once.</param>
    public async Task<bool> PlaceFurniture(int itemId, (int X, int Y) pos, int degree, bool isPulled = false)
    {
        if (IsLocked || RowOf(itemId) is not { } row) return false;
        var wish = ++wishes;
        _ = SetSelected(null);
        var place = (Footprint.Of(pos, ParseSize(row.furnitureSize), degree), FurnitureInfo.LayerOf((kFurnitureTypeFlag)row.furnitureType));
        promised.Add(place);
        MarkGridData();
        var wanted = new PutBuildingUpInfo
        {
            Itemid = itemId, Index = FurnitureInfo.None, Rotation = degree, CoordinateX = pos.X, CoordinateY = pos.Y,
            ParentId = FurnitureInfo.None, ParentIndex = FurnitureInfo.None,
        };
        var answer = await HomeService.Instance.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { wanted } });
        if (this.Alive() && !IsLocked && answer is not null) await AddFurniture(answer.Datas, wish, isPulled);
        promised.Remove(place);
        if (this.Alive()) MarkGridData();
        return answer is not null;
    }

    /// <summary>The same in the home on the screen; the bag counts it.</summary>
    public static async Task<bool> PutFurniture(int itemId, (int X, int Y) pos, int degree, bool isPulled = false)
    {
        if (Instance is not { } home || !await home.PlaceFurniture(itemId, pos, degree, isPulled)) return false;
        Bag.PutFurnitureInUse(itemId);
        return true;
    }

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
        LuaService.Instance.FireEvent("OnNotifyRefreshBagItems");
        if (furnitureInfos.GetValueOrDefault(itemIndex) != piece) return true;   // another home is shown by now

        PlaySparkles(piece.Obj.Transform.Position);
        Sound("Furniture_Pack");
        CancelIf(piece);
        foreach (var son in CarriedBy(piece))
        {
            CancelIf(son);
            son.ParentId = son.ParentIndex = FurnitureInfo.None;
            Stand(son);
        }
        Forget(piece);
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
        if (piece.Is(kFurnitureTypeFlag.Carpet)) DressWalls();
    }
}
