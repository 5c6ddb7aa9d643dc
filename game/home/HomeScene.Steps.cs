using VX.Core.QmCore.Data.TableHelper;

// Steps on which small things line up, as for a photo.
public sealed partial class HomeScene
{
    const float Photo = 4;   // seconds for which the camera is close to those who have lined up

    /// <summary>Steps that wait in the bag while a room has a crowd of small things for them; 0 for none. What the player has put away stays there.</summary>
    int WantedSteps => Crowd is null ? 0 : Bag.GetItemsByType((int)ItemTableHelper.ItemType.FreeBuildFurniture)
        .Find(static item => item.count > item.inUse && RowOf(item.id) is { } row && Is(row, kFurnitureTypeFlag.Steps) && HomeService.Record.BringsFans(item.id, standing: 0))?.id ?? 0;

    /// <summary>The room in which most small things stand on the floor, if they are several and no steps there have room for one.</summary>
    Footprint? Crowd
    {
        get
        {
            const int several = 5;
            return Movable.Select(static one => one.Piece).Where(RisesByItself)
                .GroupBy(piece => AreaOf(piece.Footprint)).Where(group => group.Count() >= several && !group.Any(piece => FindSteps(piece.itemId, out _, group.Key) is not null))
                .OrderByDescending(static group => group.Count()).Select(static group => (Footprint?)group.Key).FirstOrDefault();
        }
    }

    /// <summary>Plain small things have steps brought for them. Fine ones only join them there, and what the player's own hand has placed stays.</summary>
    static bool RisesByItself(FurnitureInfo piece) => piece.Is(kFurnitureTypeFlag.Stackable) && !HomeService.Record.IsArranged(piece.itemIndex) && RowOf(piece.itemId) is { IsFine: false };

    /// <summary>The player has put up steps, and wants small things to gather there from all rooms, as for a photo.</summary>
    public async Task CallTogether()
    {
        if (IsTidying || IsLocked) return;
        IsTidying = true;
        ForgetTidying();
        var (steps, view) = (furnitureInfos.Values.LastOrDefault(static piece => piece.Is(kFurnitureTypeFlag.Steps)), HomeInputManager.Instance?.worldController);
        if (steps is not null) view?.Hold(steps.Obj.Transform.Position, isBroad: false);   // the player sees all of them come
        await LineUp(isAsked: true);
        EndTidying();
        if (!this.Alive() || IsLocked || !CanRefill) return;
        if (steps is not null && steps.Obj.Alive() && BoxOf(steps) is { } group) view?.Show(group, Photo);
        LuaService.Instance.FireEvent("PiecesLineUp");
    }

    /// <summary>Puts up the steps that are wanted, where they are.</summary>
    async Task BringSteps()
    {
        const float patience = 5;   // seconds
        if (WantedSteps is not (not 0 and var item) || Crowd is not { } room) return;
        var isFree = TryPlaceFurniture(item, out var pos, out var degree, within: room);
        var leaving = isFree ? [] : FindAround(item, out pos, out degree, room);
        if (leaving is null || !await Replace(leaving, item, pos, degree)) return;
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
    /// <param name="isAsked">The player wants all of them there; else they stay in their rooms, and tables will do, too.</param>
    async Task LineUp(bool isAsked)
    {
        const float next = 0.16f;   // seconds from one to the next, so that the player sees them go
        foreach (var piece in Movable.Where(static one => one.Piece.Is(kFurnitureTypeFlag.Stackable)).OrderByDescending(static one => one.Row.popularity).Select(static one => one.Piece).ToList())
        {
            if (!this.Alive() || IsLocked) return;
            if (piece == currentSelected || !piece.Obj.Alive() || HomeService.Record.IsArranged(piece.itemIndex)) continue;
            if ((isAsked ? FindSteps(piece.itemId, out var pos) : FindCarrier(piece.itemId, out pos, AreaOf(piece.Footprint), piece)) is not { } carrier) continue;
            var before = piece.Copy();
            if (!await Shift(piece, pos, 0, carrier)) continue;
            Note(before);
            for (var waited = 0f; waited < next; waited += Time.Delta) await Frames.Next;
        }
    }

    /// <summary>So much floor, with nothing before or behind it, is rare: else steps stand on free floor where they hide least. Nothing makes way for them but small things, which go up.</summary>
    /// <param name="within">Only there; none for anywhere.</param>
    List<FurnitureInfo>? FindAround(int itemId, out (int X, int Y) pos, out int degree, Footprint? within = null)
    {
        const int few = 9;   // pieces that may go up: so many have room
        const float each = 10, hiding = 300, most = 0.45f;   // as bad as so much harm; the second for what is hidden, of which there may be no more than the last
        (pos, degree) = ((0, 0), 0);
        if (RowOf(itemId) is not { } row || !Is(row, kFurnitureTypeFlag.Steps)) return null;
        var (size, tall, doorway, stages, standing) = (ParseSize(row.furnitureSize), HeightOf(row), Aisle, Stages(), Standing());
        var (harm, rising) = (Harm(row, tall), Movable.Where(one => one.Piece != currentSelected && one.Piece.Is(kFurnitureTypeFlag.Stackable) && !HomeService.Record.IsArranged(one.Piece.itemIndex) && !IsBroad(one.Row)).Select(static one => one.Piece).ToHashSet());
        var (found, least) = (default(List<FurnitureInfo>), float.MaxValue);
        for (var y = 0; y < Floor.Depth; y++)
            for (var x = 0; x < Floor.Width; x++)
            {
                var place = Footprint.Of((x, y), size, degree);
                if (IsOutofBorder(place) || within?.Contains(place) is false || place.Overlaps(doorway) || !IsInOneRoom(place) || IsHaveNPc(place) || IsSpokenFor(place) || stages.Exists(place.Overlaps)) continue;
                var (shape, stage) = (ShapeAt(place, tall), StageOf(place));
                var there = standing.FindAll(piece => piece.Footprint.Overlaps(place) || piece.Footprint.Overlaps(stage));
                if (!there.TrueForAll(rising.Contains) || !HasRoom(place, row, there)) continue;
                there.AddRange(rising.Where(piece => !there.Contains(piece) && HiddenBy(piece) > most));
                if (there.Count > few) continue;
                var hidden = standing.Max(piece => there.Contains(piece) ? 0 : HiddenBy(piece));
                float HiddenBy(FurnitureInfo piece) => BoxOf(piece) is { } box ? MathF.Max(HiddenPart(box, shape), HiddenPart(shape, box)) : 0;
                if (hidden > most || each * there.Count + hiding * hidden + harm(place) is var cost && cost >= least) continue;
                (found, least, pos) = (there, cost, (x, y));
            }
        return found;
    }

    /// <summary>Steps that have room for a small thing, and where: what is low stands in front, as for a photo, and what would hide others only in the last row.</summary>
    /// <param name="within">Only steps there; none for all.</param>
    /// <param name="most">So many things on them are enough.</param>
    FurnitureInfo? FindSteps(int itemId, out (int X, int Y) pos, Footprint? within = null, int most = int.MaxValue)
    {
        const float low = 1;   // units
        const int row = 100;   // as bad as so many cells away from the middle
        pos = default;
        if (RowOf(itemId) is not { } thing || !Is(thing, kFurnitureTypeFlag.Stackable)) return null;
        var (size, found, least, above) = (ParseSize(thing.furnitureSize), default(FurnitureInfo), float.MaxValue, HeightOf(thing) - low);
        foreach (var piece in furnitureInfos.Values)
        {
            if (piece == currentSelected || !piece.Is(kFurnitureTypeFlag.Steps) || within?.Contains(piece.Footprint) is false) continue;
            var (all, carried, top) = (piece.Footprint, CarriedBy(piece), BoardsOf(piece).Max(static board => board.LocalPosition.Y));
            if (carried.Count >= most) continue;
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
