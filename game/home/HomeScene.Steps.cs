using VX.Core.QmCore.Data.TableHelper;

// Steps on which small things line up, as for a photo.
public sealed partial class HomeScene
{
    /// <summary>Steps that wait in the bag while enough small things stand around for them, and others have no room left; 0 for none. What the player has put away stays there.</summary>
    int WantedSteps
    {
        get
        {
            const int several = 5;
            var small = Movable.Where(one => one.Piece.Is(kFurnitureTypeFlag.Stackable) && !HomeService.Record.IsArranged(one.Piece.itemIndex)).ToList();
            if (small.Count < several || small.Exists(one => FindSteps(one.Piece.itemId, out _) is not null)) return 0;
            return Bag.GetItemsByType((int)ItemTableHelper.ItemType.FreeBuildFurniture)
                .Find(static item => item.count > item.inUse && RowOf(item.id) is { } row && Is(row, kFurnitureTypeFlag.Steps) && HomeService.Record.BringsFans(item.id, standing: 0))?.id ?? 0;
        }
    }

    /// <summary>Steps are new in the home, or come now: small things gather there from all over the floor, as for a photo. For steps that the player puts up, they are asked first.</summary>
    /// <returns>Whether the steps stand there.</returns>
    public async Task<bool> CallTogether()
    {
        await Frames.Next;   // what the player takes next is in their hand by then
        if (IsTidying || !this.Alive() || IsLocked) return false;
        IsTidying = true;
        var wanted = WantedSteps;
        await Tidy(makesRoom: false);
        if (this.Alive() && !IsLocked && moved.Count > 0) LuaService.Instance.FireEvent("PiecesLineUp");
        var isDone = this.Alive() && (wanted == 0 || furnitureInfos.Values.Any(piece => piece.itemId == wanted));
        if (!isDone) LuaService.Instance.FireEvent("RoomIsShort");
        return isDone;
    }

    /// <summary>Puts up the steps that are wanted.</summary>
    async Task BringSteps()
    {
        const float patience = 5;   // seconds
        if (WantedSteps is not (not 0 and var item)) return;
        if (!await (Place(item, isPulled: false) ?? MakeWayFor(item))) return;
        wishes++;   // they don't stay in hand
        Welcome(item);
        FurnitureInfo? steps = null;
        for (var waited = 0f; waited < patience && this.Alive(); waited += Time.Delta)   // they are on their way
        {
            steps = furnitureInfos.Values.FirstOrDefault(piece => piece.itemId == item);
            if (steps is { Obj.ActiveSelf: true }) break;
            await Frames.Next;
        }
        if (steps is null || !steps.Obj.Alive()) return;
        brought = steps.itemIndex;
        HomeInputManager.Instance?.worldController.Hold(steps.Obj.Transform.Position, isBroad: false);   // which the camera turns to
    }

    /// <summary>Small things leave the floor for steps, as long as those have room.</summary>
    /// <param name="alsoOnTables">And then for tables that the player sees.</param>
    async Task LineUp(bool alsoOnTables)
    {
        const float next = 0.16f;   // seconds from one to the next, so that the player sees them go
        foreach (var piece in Movable.Where(static one => one.Piece.Is(kFurnitureTypeFlag.Stackable)).OrderByDescending(static one => one.Row.popularity).Select(static one => one.Piece).ToList())
        {
            if (!this.Alive() || IsLocked) return;
            if (piece == currentSelected || !piece.Obj.Alive() || HomeService.Record.IsArranged(piece.itemIndex)) continue;
            if ((alsoOnTables ? FindCarrier(piece.itemId, out var pos, RoomInView, piece) : FindSteps(piece.itemId, out pos)) is not { } carrier) continue;
            var before = (piece.itemIndex, piece.TopLeft, piece.Degree);
            if (!await Shift(piece, pos, 0, carrier)) continue;
            moved.Add(before);
            for (var waited = 0f; waited < next; waited += Time.Delta) await Frames.Next;
        }
    }

    /// <summary>Steps take any free floor where they hide nothing: so much would have to make way for them.</summary>
    bool TryPlaceSteps(int itemId, out (int X, int Y) pos, out int degree)
    {
        (pos, degree) = ((0, 0), 0);
        return RowOf(itemId) is { } row && Is(row, kFurnitureTypeFlag.Steps) && TryPlaceFurniture(itemId, out pos, out degree);
    }

    /// <summary>So much floor, with nothing before or behind it, is rare: what is in the way of steps moves. It is as little as possible, and nothing that the player's own hand has placed.</summary>
    List<FurnitureInfo>? FindAround(int itemId, out (int X, int Y) pos, out int degree)
    {
        const int few = 4, apart = 2;   // pieces that may move, and cells from one try to the next
        const float each = 30;   // as bad as so much harm
        (pos, degree) = ((0, 0), 0);
        if (RowOf(itemId) is not { } row || !Is(row, kFurnitureTypeFlag.Steps)) return null;
        var (size, tall, doorway, stages, standing) = (ParseSize(row.furnitureSize), HeightOf(row), Doorway, Stages(), Standing());
        var (harm, movable) = (Harm(row, tall), Movable.Select(static one => one.Piece).Where(piece => piece != currentSelected && !IsBed(piece) && !HomeService.Record.IsArranged(piece.itemIndex)).ToHashSet());
        var (found, least) = (default(List<FurnitureInfo>), float.MaxValue);
        for (var y = 0; y < Floor.Depth; y += apart)
            for (var x = 0; x < Floor.Width; x += apart)
            {
                var place = Footprint.Of((x, y), size, degree);
                if (IsOutofBorder(place) || place.Overlaps(doorway) || !IsInOneRoom(place) || IsHaveNPc(place) || IsSpokenFor(place) || stages.Exists(place.Overlaps)) continue;
                var (shape, stage) = (ShapeAt(place, tall), StageOf(place));
                var there = standing.FindAll(piece => piece.Footprint.Overlaps(place) || piece.Footprint.Overlaps(stage) || BoxOf(piece) is { } box && MathF.Max(HiddenPart(box, shape), HiddenPart(shape, box)) > Corner);
                if (there.Count > few || !there.TrueForAll(movable.Contains) || !HasRoom(place, row, there) || each * there.Count + harm(place) is var cost && cost >= least) continue;
                (found, least, pos) = (there, cost, (x, y));
            }
        return found;
    }

    /// <summary>Steps that have room for a small thing, and where: what is low stands in front, as for a photo, and what would hide others only in the last row.</summary>
    FurnitureInfo? FindSteps(int itemId, out (int X, int Y) pos)
    {
        const float low = 1;   // units
        const int row = 100;   // as bad as so many cells away from the middle
        pos = default;
        if (RowOf(itemId) is not { } thing || !Is(thing, kFurnitureTypeFlag.Stackable)) return null;
        var (size, found, least, above) = (ParseSize(thing.furnitureSize), default(FurnitureInfo), float.MaxValue, HeightOf(thing) - low);
        foreach (var piece in furnitureInfos.Values)
        {
            if (piece == currentSelected || !piece.Is(kFurnitureTypeFlag.Steps)) continue;
            var (all, carried, top) = (piece.Footprint, CarriedBy(piece), BoardsOf(piece).Max(static board => board.LocalPosition.Y));
            for (var i = 0; i < all.Width * all.Depth; i++)
            {
                var place = new Footprint(all.X + i % all.Width, all.Y + i / all.Width, size.X, size.Y);
                if (!all.Contains(place) || PlaceOn(piece, place) != place || carried.Exists(other => other.Footprint.Overlaps(place)) || IsSpokenFor(place)) continue;
                var height = SpotOn(piece, place).Y;
                if (IsBroad(thing) && height < top) continue;
                var harm = row * MathF.Abs(height - above) + Math.Abs(2 * (place.X - all.X) + place.Width - all.Width);
                if (harm < least) (found, least, pos) = (piece, harm, place.TopLeft);
            }
        }
        return found;
    }

    /// <summary>Steps have room for something that stands on the floor. What the player's own hand has put there stays.</summary>
    bool CanLineUp(FurnitureInfo piece) => !HomeService.Record.IsArranged(piece.itemIndex) && FindSteps(piece.itemId, out _) is not null;
}
