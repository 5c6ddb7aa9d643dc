/*
 * Drives the home through random player actions and checks afterwards that everything still
 * agrees. Act rolls a number from 0 to 19, and an arm whose guard finds nothing passes the roll on
 * to the arms below: with nothing waiting in the bag a 2 takes a piece back instead, and without
 * furniture either it ends as "rest". FindFault is static and uses nothing from Act. It returns at
 * the first mismatch, checking the scene's pieces and cells before it asks the server.
 */
using System.Numerics;
using Pb;
using Protocol;
using static kFurnitureTypeFlag;

/// <summary>Furnishes the home at random, and looks whether the floor, the scene, the bag and the server agree. Trials and tests use it.</summary>
public sealed class HomePlayer(int seed)
{
    /// <summary>
    /// The same seed repeats the rolls, but what they lead to also depends on the furniture and the
    /// bag at that moment.
    /// </summary>
    readonly Random random = new(seed);

    /// <summary>
    /// Needs a loaded home: without an instance its users fail on null.
    /// </summary>
    static HomeScene Home => HomeScene.Instance!;
    static HomeService Service => HomeService.Instance;

    /// <summary>Does something, and tells what.</summary>
    public async Task<string> Act() => random.Next(20) switch
    {
        < 4 when Waiting() is { } item => $"put {item}: {Home.TryPlaceFurniture(item, out var place, out var degree) && await HomeScene.PutFurniture(item, place, degree)}",
        < 6 when Any() is { } piece => $"take {piece.itemIndex} back: {await Home.RemoveFurniture(piece.itemIndex)}",
        < 9 when Any(Stackable) is { } small && Any(StackBase) is { } large => await MoveOnto(small, large),
        9 when Any() is { } piece => await Merge(piece.itemId),
        10 => $"visit: {await Service.FreeEnterHome()}, return: {await Return()}",
        _ when Any() is { } piece => await Move(piece, random.Next(-12, 13), random.Next(-12, 13)),
        _ => "rest",
    };

    /// <summary>
    /// The default kind lets every piece through; null when none fits, which makes the guards in
    /// Act fail.
    /// </summary>
    FurnitureInfo? Any(kFurnitureTypeFlag kind = default)
    {
        var known = Home.GetFurnitureInfos().Values.Where(piece => kind == default || piece.Is(kind)).ToList();
        return known.Count == 0 ? null : known[random.Next(known.Count)];
    }

    int? Waiting()
    {
        var items = PlayerController.Instance.GetHomeFurniture().FindAll(static item => item.count > item.inUse);
        return items.Count == 0 ? null : items[random.Next(items.Count)].id;
    }

    /// <summary>
    /// Aims the small piece's corner 0 to 3 cells past the large one's on each axis: from X 5 to a
    /// large piece at 9, a roll of 2 gives 9 - 5 + 2 = 6, so it heads for 11.
    /// </summary>
    Task<string> MoveOnto(FurnitureInfo small, FurnitureInfo large) =>
        Move(small, large.TopLeft.X - small.TopLeft.X + random.Next(4), large.TopLeft.Y - small.TopLeft.Y + random.Next(4));

    async Task<string> Move(FurnitureInfo piece, int x, int y)
    {
        const float cell = HomeScene.girdsize, enough = 0.02f;
        await Home.SetSelected(piece);
        Home.StartMove();
        // The extra 0.02 points the same way as the move, and is zero on an axis that doesn't
        // move.
        Home.Move(new Vector3(x * cell + MathF.Sign(x) * enough, 0, y * cell + MathF.Sign(y) * enough));
        // One more call without an offset for each cell of the longer way: -5, 3 makes five.
        for (var i = 0; i < Math.Max(Math.Abs(x), Math.Abs(y)); i++) Home.Move(default);
        var turns = random.Next(3);
        for (var i = 0; i < turns; i++) Home.RotateFurniture();
        var what = $"move {piece.itemIndex} by {x}, {y} and turn it {turns} times: ";
        // Seven times in eight the move is confirmed; otherwise it is cancelled, so that putting
        // back is tried, too.
        if (random.Next(8) != 0) return what + await Home.ConfirmChanges();
        Home.CancelChanges();
        return what + "put back";
    }

    async Task<string> Merge(int item)
    {
        // Each call rolls IsUsed anew, so the two copies may differ in it.
        GameCombine Copy() => new() { ItemId = item, IsUsed = random.Next(2) == 0 };
        var merged = random.Next(4) == 0 ? await Service.Merge() : await Service.Merge(Copy(), Copy());
        return $"merge {item}: {merged.Count}";
    }

    static async Task<bool> Return()
    {
        await Service.BackHome();
        return !Service.isOtherHome;
    }

    /// <summary>What doesn't agree; empty when all does.</summary>
    public static async Task<string> FindFault()
    {
        var pieces = Home.GetFurnitureInfos().Values.ToList();
        var taken = new HashSet<(int, int)>();
        foreach (var piece in pieces)
        {
            var father = Home.GetFurnitureWithIndex(piece.ParentIndex);
            if (piece.Obj.Transform.Parent != (father?.Transform ?? Home.Transform)) return $"{piece.itemIndex} hangs on {piece.Obj.Transform.Parent?.Object.Name}";
            // Height is left out: only X and Z count.
            var place = Home.GetWorldPos(piece.Footprint) - piece.Obj.Transform.Position;
            if (new Vector2(place.X, place.Z).Length() > 0.01f) return $"{piece.itemIndex} is seen {place} away from its cells";
            // These may share cells with other pieces, so they are left out of the taken cells,
            // but only after their parent and position have been checked.
            if (piece.IsCarried || piece.Is(Carpet)) continue;
            // Counts the cells row by row: with a width of 3, cell 4 is X + 1, Y + 1.
            for (var cell = 0; cell < piece.Footprint.Width * piece.Footprint.Depth; cell++)
                if (!taken.Add((piece.Footprint.X + cell % piece.Footprint.Width, piece.Footprint.Y + cell / piece.Footprint.Width))) return $"{piece.itemIndex} stands in another piece";
        }
        // A cell must be placeable exactly when it is neither taken nor out of the border, so
        // equal answers here mean a fault.
        for (var y = 0; y < Home.BorderRect.W; y++)
            for (var x = 0; x < Home.BorderRect.Z; x++)
                if (new Footprint(x, y, 1, 1) is var cell && Home.CanPlaceFurniture(cell) == (taken.Contains((x, y)) || Home.IsOutofBorder(cell))) return $"the cell {x}, {y} is not marked as it is";

        await HearAll();
        var shown = Home.Layout.Builds;   // with what is on its way
        // Sorted as text, so that the order of the pieces doesn't matter.
        var seen = shown.Select(static piece => piece.ToString()).Order().ToList();
        if (!await Service.GetHomeInfo()) return "the server doesn't answer";
        var kept = Service.homeInfo.Builds.Select(static piece => piece.ToString()).Order().ToList();
        if (!seen.SequenceEqual(kept)) return $"seen {string.Join(" ", seen.Except(kept))}, but kept {string.Join(" ", kept.Except(seen))}";

        await HearAll();   // one present for fame may bring the next
        var owned = PlayerController.Instance.GetHomeFurniture().ToDictionary(static item => item.id, static item => (item.count, item.inUse));
        var bag = await NetworkTalker.Instance.SendRpc((int)MSGID.CsGameGetBagItemInfoReq, new GameGetBagItemInfoReq { Type = 7 }, (int)MSGID.ScGameGetBagItemInfoRsp);
        // An item unknown here counts as (0, 0). If the server says 3 with 2 in use, the bag must
        // say the same and the layout must show two.
        foreach (var item in ((GameGetBagItemInfoRsp)bag.MsgData!).Items)
            if (owned.GetValueOrDefault(item.Itemid) != (item.Itemnum, item.Inuse) || shown.Count(piece => piece.Itemid == item.Itemid) != item.Inuse)
                return $"of {item.Itemid} the bag has {owned.GetValueOrDefault(item.Itemid)}, the server {(item.Itemnum, item.Inuse)}";
        return "";
    }

    /// <summary>Presents for the home's fame may be on their way: they come before the answer to this, and the server hears that they have come.</summary>
    static async Task HearAll()
    {
        // Only the arrival of the answer matters, not its result; the wait after it has no time
        // limit.
        await Service.GetHomeInfo();
        while (DataSyncController.Instance.AnyValidationData()) await Task.Delay(1);
    }
}
