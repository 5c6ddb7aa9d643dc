// What makes way for something else, and comes back when that goes.
public sealed partial class HomeScene
{
    readonly List<Displaced> displaced = [];

    /// <summary>What has made way. It stands elsewhere since, or waits in the bag.</summary>
    /// <param name="For">The number of what has come; 0 when room was made for whatever comes.</param>
    /// <param name="Before">The piece as it stood.</param>
    /// <param name="Since">As it stands now, unless the player has moved it; none in the bag.</param>
    /// <param name="IsTidied">It belongs to what one tap undoes.</param>
    readonly record struct Displaced(int For, FurnitureInfo Before, FurnitureInfo? Since, bool IsTidied);

    /// <summary>Something comes to stand where others do, or would hide them.</summary>
    async Task<bool> Replace(List<FurnitureInfo> leaving, int itemId, (int X, int Y) pos, int degree)
    {
        Footprint[] taken = [Footprint.Of(pos, ParseSize(RowOf(itemId)!.furnitureSize), degree), .. leaving.Select(static piece => piece.Footprint)];
        promised.AddRange(taken);   // until all is over: the piece in hand may hang above them, and is put down meanwhile
        var hasCome = await PutFurniture(itemId, pos, degree);
        if (hasCome && furnitureInfos.Values.LastOrDefault(piece => piece.itemId == itemId && piece.TopLeft == pos) is { } newcomer) await MakeWay(leaving, newcomer);
        foreach (var cells in taken) promised.Remove(cells);
        if (this.Alive()) MarkGridData();
        return hasCome;
    }

    /// <summary>Whether all that makes way for an item has another good place in its room, or at least one where it is seen, if it is smaller than that.</summary>
    bool FindPlacesElsewhere(List<FurnitureInfo> leaving, int itemId, (int X, int Y) pos, int degree)
    {
        var (before, newcomer) = (promised.Count, Footprint.Of(pos, ParseSize(RowOf(itemId)!.furnitureSize), degree));
        promised.AddRange([newcomer, .. leaving.Select(static piece => piece.Footprint)]);
        var canAllGo = leaving.TrueForAll(piece =>
        {
            if (!TryPlaceAnew(piece, out var place, out var turn, piece.Size.X * piece.Size.Y < newcomer.Width * newcomer.Depth ? null : Crammed)) return false;
            promised.Add(Footprint.Of(place, piece.Size, turn));   // nobody else finds it free
            return true;
        });
        promised.RemoveRange(before, promised.Count - before);
        MarkGridData();
        return canAllGo;
    }

    /// <summary>Others leave the place of a newcomer, but not their room. What finds no other place there goes into the bag, and the player hears of it.</summary>
    async Task MakeWay(List<FurnitureInfo> leaving, FurnitureInfo newcomer)
    {
        var packed = new List<int>();
        foreach (var piece in leaving)
        {
            if (!this.Alive() || IsLocked || !piece.Obj.Alive()) break;
            var before = piece.Copy();
            if (!await MoveAway(piece, newcomer))
            {
                if (!await Pack(piece.itemIndex)) continue;
                packed.Add(piece.itemId);
            }
            Note(before, newcomer.itemIndex);
        }
        if (packed.Count > 0) LuaService.Instance.FireEvent("PiecesMadeWay", string.Join(' ', packed));
    }

    /// <summary>Small things go up the steps that want their place, all others to the nearest one in the same room where they are seen.</summary>
    async Task<bool> MoveAway(FurnitureInfo piece, FurnitureInfo newcomer)
    {
        var (steps, degree) = (FindSteps(piece.itemId, out var pos, newcomer.Footprint), 0);
        return (steps is not null || TryPlaceAnew(piece, out pos, out degree, most: null)) && await Shift(piece, pos, degree, steps);
    }

    /// <summary>What is small beside a piece, and carries nothing, makes way where the player's hand puts that down.</summary>
    bool StepsAside(FurnitureInfo other, FurnitureInfo newcomer)
    {
        const int small = 4, part = 4;   // cells, as a chair has, and of the newcomer's floor
        var (its, floor) = (other.Size.X * other.Size.Y, newcomer.Size.X * newcomer.Size.Y);
        return !other.Is(kFurnitureTypeFlag.Carpet) && (other.Is(kFurnitureTypeFlag.Stackable) || its < floor && its <= Math.Max(small, floor / part)) && CarriedBy(other).Count == 0;
    }

    /// <summary>Notes where a piece stood that has gone elsewhere by itself.</summary>
    void Note(FurnitureInfo before, int newcomer = 0)
    {
        if (IsTidying && displaced.FindIndex(one => one.IsTidied && one.Before.itemIndex == before.itemIndex) is >= 0 and var earlier)
        {
            (before, newcomer) = (displaced[earlier].Before, newcomer == 0 ? displaced[earlier].For : newcomer);   // it has moved twice
            displaced.RemoveAt(earlier);
        }
        displaced.Add(new(newcomer, before, furnitureInfos.GetValueOrDefault(before.itemIndex)?.Copy(), IsTidying));
    }

    /// <summary>What the player hasn't moved since it made way, nor put up elsewhere.</summary>
    List<Displaced> WhereTheyWent(Predicate<Displaced> suits)
    {
        var found = displaced.FindAll(one => suits(one) && (one.Since is not { } since
            || furnitureInfos.GetValueOrDefault(since.itemIndex) is { } now && now.ParentIndex == since.ParentIndex && (now.IsCarried || now.Footprint == since.Footprint)));
        return [.. found.Where(static one => one.Since is not null),
            .. found.Where(static one => one.Since is null).GroupBy(static one => one.Before.itemId).SelectMany(static alike => alike.Take(Bag.GetNotUseItemCountByItemID(alike.Key)))];
    }

    /// <summary>Those of them that can come back: their place is free as soon as all of them have left where they are.</summary>
    /// <param name="leaving">The number of something that goes then; 0 for nothing.</param>
    List<Displaced> Returning(List<Displaced> found, int leaving = 0)
    {
        for (List<Displaced> stuck; (stuck = found.FindAll(one => furnitureInfos.Values.Any(other => Bars(other, one)))).Count > 0;) found.RemoveAll(stuck.Contains);
        return found;

        bool Bars(FurnitureInfo other, Displaced one)
        {
            if (other.itemIndex == leaving || other.IsCarried || !other.IsAsHighAs(one.Before) || found.Exists(gone => gone.Since?.itemIndex == other.itemIndex)) return false;
            return other.Footprint.Overlaps(one.Before.Footprint)
                || one.For == other.itemIndex && !other.Is(kFurnitureTypeFlag.Carpet) && BoxOf(other) is { } box && HiddenPart(ShapeAt(one.Before.Footprint, HeightOf(RowOf(one.Before.itemId)!)), box) > Corner;
        }
    }

    /// <summary>What has made way stands again where it stood.</summary>
    async Task ComeBack(List<Displaced> returning)
    {
        if (returning.Count == 0) return;
        displaced.RemoveAll(returning.Contains);
        var places = returning.Where(static one => !one.Before.Is(kFurnitureTypeFlag.Carpet)).Select(static one => one.Before.Footprint).ToList();
        promised.AddRange(places);   // until all stand there: the player may go on meanwhile
        await StepAside(places);
        if (this.Alive() && !IsLocked) await Shift([.. returning.Where(one => one.Since is { } since && furnitureInfos.ContainsKey(since.itemIndex)).Select(one => (furnitureInfos[one.Since!.itemIndex], one.Before.TopLeft, one.Before.Degree))]);
        foreach (var (_, before, since, _) in returning)
            if (since is null && this.Alive() && !IsLocked) await PutFurniture(before.itemId, before.TopLeft, before.Degree, isWish: false);
        foreach (var place in places) promised.Remove(place);
        if (this.Alive()) MarkGridData();
    }

    /// <summary>The player's character leaves floor that is needed, and doesn't stop there.</summary>
    async Task StepAside(List<Footprint> places)
    {
        const float patience = 6;   // seconds
        var body = (2, 2);
        for (var waited = 0f; waited < patience && this.Alive() && AgentService.Instance.MainAgent is { } walker; waited += Time.Delta)
        {
            var (x, y) = GetGridPos(walker.navMeshAgent is { HasPath: true } way ? way.Destination : walker.GetWorldPosition());
            if (places.Exists(place => place.Contains(new(x, y, 1, 1))))
            {
                if (!TryPlace((x, y), body, [place => !places.Exists(place.Overlaps)], out var pos, out _)) return;
                walker.MoveInClickFloor(GetWorldPos(Footprint.Of(pos, body, 0)), "Walk");
            }
            else if (!places.Exists(IsHaveNPc)) return;
            await Frames.Next;
        }
    }
}
