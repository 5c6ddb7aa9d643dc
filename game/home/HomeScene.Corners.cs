// What makes a room look lived in: places where things belong together.
public sealed partial class HomeScene
{
    /// <summary>By their models: beside each of the first comes one of each of the others.</summary>
    static readonly string[][][] Corners =
    [
        [["Table"], ["Chair", "Armchair"], ["Chair", "Armchair"]],
        [["Bed", "MoonBoat"], ["Lamp", "FernToadstool"]],
        [["Sofa", "Armchair", "Cushions", "Barrel"], ["Lamp", "FernToadstool"]],
        [["Stove"], ["Fridge"], ["Cook", "Helm", "CoralTeapot", "Chocolate"]],
        [["Piano"], ["Harp", "Gramophone", "Tuba", "Kettles"]],
        [["Shelf"], ["Armchair", "Cushions", "Deckchair"]],
    ];

    const int Far = 14;   // cells: what stands farther away has its own place

    /// <summary>What belongs to another piece nearby leaves its row for a free place beside that one, where it hides nothing.</summary>
    async Task MakeCorners(List<(FurnitureInfo Piece, Footprint Place)> layout, List<FurnitureInfo> fixtures)
    {
        var (planned, settled) = (layout.ToDictionary(static one => one.Piece, static one => one.Place), new HashSet<FurnitureInfo>());
        foreach (var corner in Corners)
            foreach (var leader in planned.Keys.Concat(fixtures).Where(piece => IsOneOf(piece, corner[0])).ToList())
                foreach (var names in corner.Skip(1))
                {
                    if (!Frames.HaveTime) await Frames.Next;
                    if (!this.Alive()) return;
                    var place = planned.GetValueOrDefault(leader, leader.Footprint);
                    foreach (var piece in planned.Keys.Where(piece => piece != leader && !settled.Contains(piece) && IsOneOf(piece, names) && IsOutside(planned[piece]) == IsOutside(place) && Gap(planned[piece], place) <= Far)
                        .OrderBy(piece => SetOf(RowOf(piece.itemId)!) != SetOf(RowOf(leader.itemId)!)).ThenBy(piece => Gap(planned[piece], place)).ToList())
                    {
                        if (FindBeside(piece, place, planned, fixtures) is not { } beside) continue;
                        planned[piece] = beside;
                        settled.Add(piece);
                        settled.Add(leader);
                        break;
                    }
                }
        for (var i = 0; i < layout.Count; i++) layout[i] = (layout[i].Piece, planned[layout[i].Piece]);
    }

    static bool IsOneOf(FurnitureInfo piece, string[] names) => RowOf(piece.itemId) is { } row && !Is(row, kFurnitureTypeFlag.Carpet) && names.Any(row.furnitureAddress.Contains);

    /// <summary>Where a piece stands right beside a place, rather on the side where it is: their backs or their middles are in line.</summary>
    Footprint? FindBeside(FurnitureInfo piece, Footprint place, Dictionary<FurnitureInfo, Footprint> planned, List<FurnitureInfo> fixtures)
    {
        var (size, start, overlap) = (SizeOf(piece), planned[piece], Overlap(RowOf(piece.itemId)!, self: piece, planned: planned));
        var others = planned.Where(one => one.Key != piece && !one.Key.Is(kFurnitureTypeFlag.Carpet)).Select(static one => (Piece: one.Key, Place: one.Value)).Concat(fixtures.Select(static other => (Piece: other, Place: other.Footprint))).ToList();
        List<Footprint> taken = [.. others.Select(static other => other.Place), .. others.Where(static other => other.Piece.Is(kFurnitureTypeFlag.Steps)).Select(static other => StageOf(other.Place)), DoorwayFor(TallnessOf(piece))];
        List<Bounds> bodies = [.. others.Select(other => BoxAt(other.Piece, other.Place)), .. Sills];
        return (from gap in new[] { 0, 1 }
                from x in new[] { place.X - size.Width - gap, place.X + place.Width + gap }
                from y in new[] { place.Y + place.Depth - size.Depth, place.Y + (place.Depth - size.Depth) / 2 }
                let beside = size with { X = x, Y = y }
                let box = BoxAt(piece, beside)
                let body = Bounds.Around(box.Center, box.Size with { X = box.Size.X + 2 * Bulge })   // so near, not even their outermost corners touch
                orderby gap, Math.Abs(x - start.X) + Math.Abs(y - start.Y)
                where AreaOf(beside) == AreaOf(place) && !IsOutofBorder(beside) && IsInOneRoom(beside) && !taken.Exists(beside.Overlaps) && !bodies.Exists(other => other.Overlaps(body)) && overlap(beside).Hidden <= Trace
                select (Footprint?)beside).FirstOrDefault();
    }
}
