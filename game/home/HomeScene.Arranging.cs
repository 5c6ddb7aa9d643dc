using System.Numerics;

// How somebody with an eye for it furnishes a home: along the walls and edges, in rows with even gaps, and in the middle of each room a table on the carpet, or free floor. What one uses together stands side by side.
public sealed partial class HomeScene
{
    const int Edge = 2;   // cells between a row and the beam or edge beside it
    const int Front = Terrace + 1;   // where the row at the front of a room begins
    const int Middle = Terrace + 9;   // where the middle of what stands in the middle is: behind it is the way to the door

    const float Sight = 2.2f, LeastSight = 1.2f;   // cells behind a piece, for each unit that it is high, in which it hides others; and where there isn't so much floor

    enum Side { Wall, Flank, Front, Terrace, Inside }

    /// <summary>A part of a row that is free, from one cell to the next that isn't.</summary>
    /// <param name="At">The row's first or last cell on the other axis, whichever its things have in common.</param>
    sealed record Line(Side Side, Footprint Room, int From, int To, int At = 0, bool IsRight = false)
    {
        public List<FurnitureInfo> Pieces { get; } = [];
        public float Taken { get; set; }
    }

    /// <summary>The place belongs to a row in which the home is furnished.</summary>
    bool IsInLine(Footprint place)
    {
        if (IsOutside(place)) return 2 * place.Y + place.Depth is Terrace or Terrace - 1;
        var room = RoomAt(place.X);
        return IsAtWall(place) || place.Y == Front || place.X == room.X + Edge || place.X + place.Width == room.X + room.Width - Edge;
    }

    /// <summary>At the back wall, or right before a window's sill.</summary>
    bool IsAtWall(Footprint place) => place.Y + place.Depth >= Floor.Depth - 1;

    /// <summary>What tidying may move: not what the player's own hand has placed, and not steps.</summary>
    List<FurnitureInfo> Loose => [.. furnitureInfos.Values.Where(piece => piece != currentSelected && !piece.IsCarried && !piece.Is(kFurnitureTypeFlag.Steps) && !piece.Is(kFurnitureTypeFlag.Flooring) && !HomeService.Record.IsArranged(piece.itemIndex) && RowOf(piece.itemId) is not null)];

    /// <summary>There is something to put in rows, or steps stand in the way.</summary>
    bool CanArrange => HasRows || furnitureInfos.Values.Any(IsBeforeDoor);

    /// <summary>So much stands there that rows look better than chance.</summary>
    bool HasRows
    {
        get
        {
            const int several = 12;
            return Loose.Count(static piece => !piece.Is(kFurnitureTypeFlag.Carpet)) >= several;
        }
    }

    /// <summary>All of it goes to its place in a row, one piece soon after the other. Where not everything would find one, all stays as it is, but for steps in the way.</summary>
    async Task Arrange()
    {
        if (!CanArrange) return;
        var seen = Layout.ToString();
        var layout = await FindLayout(Sight) ?? await FindLayout(LeastSight) ?? MoveSteps();
        if (!this.Alive() || currentSelected is not null || Layout.ToString() != seen) return;   // the player has left, or arranges it meanwhile
        var moves = layout.FindAll(static one => one.Piece.Footprint != one.Place);
        var before = moves.ConvertAll(static one => one.Piece.Copy());
        if (await Shift(moves.ConvertAll(static one => (one.Piece, one.Place.TopLeft, one.Place.Width == one.Piece.Size.X ? 0 : 1)))) before.ForEach(piece => Note(piece));
    }

    /// <summary>Where everything loose would stand; null where there isn't so much air.</summary>
    /// <param name="sight">Cells that are free behind a piece, for each unit that it is high. With the least, what has no row may stand anywhere.</param>
    async Task<List<(FurnitureInfo Piece, Footprint Place)>?> FindLayout(float sight)
    {
        var (loose, layout, rest) = (HasRows ? Loose : [], new List<(FurnitureInfo, Footprint)>(), new List<FurnitureInfo>());
        var fixtures = Standing().Where(piece => !loose.Contains(piece) && !IsBeforeDoor(piece)).ToList();
        var taken = TakenBy(fixtures);
        SetSteps(layout, taken);
        LayCarpets(loose, layout);
        loose.RemoveAll(static piece => piece.Is(kFurnitureTypeFlag.Carpet));
        SetTables(loose, layout, taken);
        var lines = FindLines([.. taken, .. fixtures.Select(piece => piece.Footprint with { Depth = piece.Footprint.Depth + (int)(LeastSight * TallnessOf(piece)) })]);
        foreach (var piece in loose.OrderByDescending(static piece => IsBed(RowOf(piece.itemId)!)).ThenByDescending(TallnessOf).ThenBy(static piece => piece.itemIndex))
        {
            if (lines.Where(line => line.Taken + Length(line, piece, sight) <= line.To - line.From + 1).MinBy(line => Against(line, piece)) is not { } best)
            {
                rest.Add(piece);
                continue;
            }
            best.Pieces.Add(piece);
            best.Taken += Length(best, piece, sight);
        }
        foreach (var (piece, place) in lines.SelectMany(Distribute))
            if (IsOutofBorder(place) || taken.Exists(place.Overlaps)) rest.Add(piece);
            else Put(piece, place);
        foreach (var piece in rest)
            if (sight == LeastSight && FindAnywhere(SizeOf(piece), taken) is { } place) Put(piece, place);
            else return null;
        await Untangle(layout, fixtures, taken);
        await MakeCorners(layout, fixtures);
        return layout;

        void Put(FurnitureInfo piece, Footprint place)
        {
            taken.Add(place);
            layout.Add((piece, place));
        }
    }

    /// <summary>Large things first, each goes to where all of it is seen, with air around it, and hides nothing: rather along its row than out of it, and never into the middle of a room. High things go from before the windows and the door, too.</summary>
    async Task Untangle(List<(FurnitureInfo Piece, Footprint Place)> layout, List<FurnitureInfo> fixtures, List<Footprint> taken)
    {
        const int rounds = 2, tries = 240;   // the second for each piece: in a full home nobody shall wait for more
        const float outOfRow = 60, elsewhere = 40, aside = 1.5f, beforeView = 20, hidden = 500, near = 12;   // what speaks against a place, in cells of the way there; the last ones for as much as a whole piece, and for each square unit of the picture around it that is around another one, too
        List<Bounds> bodies = [.. fixtures.Select(piece => BoxAt(piece, piece.Footprint)), .. Sills];
        var windows = Scenes.FindAll<HomeWall>().Where(static wall => wall.IsCloth).SelectMany(static wall => ViewPoints, static (wall, part) => wall.PointAt(part)).ToList();
        var (eye, centres) = (Transform.Position + Wide, Rooms.Select(static room => new Footprint(room.X + room.Width / 2 - 4, Middle + 3, 8, room.Depth - Middle - 9)).ToList());
        var planned = layout.ToDictionary(static one => one.Piece, static one => one.Place);
        List<FurnitureInfo> pieces = [.. planned.Keys.Where(static piece => !piece.Is(kFurnitureTypeFlag.Carpet)).OrderByDescending(static piece => piece.Size.X * piece.Size.Y * TallnessOf(piece))];
        for (var i = 0; i < rounds * pieces.Count; i++)
        {
            if (!Frames.HaveTime) await Frames.Next;
            if (!this.Alive()) return;
            var piece = pieces[i % pieces.Count];
            if (piece.Is(kFurnitureTypeFlag.Steps)) continue;
            var (first, row) = (planned[piece], RowOf(piece.itemId)!);
            var (isForWall, doorway, overlap) = (IsBed(row) || WallThings.Any(row.furnitureAddress.Contains), DoorwayFor(TallnessOf(piece)), Overlap(row, self: piece, planned: planned));
            var others = bodies.Concat(pieces.Where(other => other != piece).Select(other => BoxAt(other, planned[other]))).ToList();
            taken.Remove(first);
            var (best, least) = (first, Unsightly(first) + (others.Exists(other => other.Overlaps(BoxAt(piece, first))) ? hidden : 0));
            foreach (var (place, way) in FreePlaces(first, taken, centres).Where(place => !isForWall || IsAtWall(place)).Select(place => (Place: place, Way: Way(place))).OrderBy(static one => one.Way).Take(tries))
            {
                if (way >= least) break;
                if (way + Unsightly(place) is var harm && harm < least && !others.Exists(other => other.Overlaps(BoxAt(piece, place)))) (best, least) = (place, harm);
            }
            taken.Add(planned[piece] = best);

            float Way(Footprint to) => (IsInLine(to) ? 0 : outOfRow) + (AreaOf(to) == AreaOf(first) ? 0 : elsewhere) + Math.Abs(to.X - first.X) + aside * Math.Abs(to.Y - first.Y);

            float Unsightly(Footprint at)
            {
                var (seen, box) = (overlap(at), BoxAt(piece, at));
                var isBeforeView = at.Overlaps(doorway) || box.Size.Y > High && windows.Exists(window => box.Meets(new Ray(eye, window - eye), out var distance) && distance < 1);
                return hidden * (seen.Hidden + seen.Covered) + near * seen.Near + (isBeforeView ? beforeView : 0);
            }
        }
        for (var i = 0; i < layout.Count; i++) layout[i] = (layout[i].Piece, planned[layout[i].Piece]);
    }

    /// <summary>What a piece would fill if it stood there and showed its front, but for its outermost corners.</summary>
    Bounds BoxAt(FurnitureInfo piece, Footprint place)
    {
        var (shape, tall) = (ShapeOf(RowOf(piece.itemId)!), TallnessOf(piece));
        var isTurned = place.Width != piece.Size.X;
        return Bounds.Around(GetWorldPos(place, tall / 2), new Vector3((isTurned ? shape.Z : shape.X) - Bulge, tall, (isTurned ? shape.X : shape.Z) - Bulge));
    }

    IEnumerable<Footprint> FreePlaces(Footprint size, List<Footprint> taken, List<Footprint> not)
    {
        for (var y = 1; y <= Floor.Depth - size.Depth; y++)
            for (var x = 1; x < Floor.Width - size.Width; x++)
                if (size with { X = x, Y = y } is var place && IsInOneRoom(place) && !(y < Terrace && y + size.Depth > Terrace) && !IsOutofBorder(place) && !taken.Exists(place.Overlaps) && !not.Exists(place.Overlaps)) yield return place;
    }

    /// <summary>Free floor in one room, from the wall on, with air around it if there is.</summary>
    Footprint? FindAnywhere(Footprint size, List<Footprint> taken)
    {
        for (var air = 1; air >= 0; air--)
            for (var y = Floor.Depth - size.Depth; y >= 0; y--)
                for (var x = 0; x <= Floor.Width - size.Width; x++)
                    if (size with { X = x, Y = y } is var place && RoomAt(x) == RoomAt(x + size.Width - 1) && !IsOutofBorder(place)
                        && !taken.Exists(new Footprint(x - air, y - air, size.Width + 2 * air, size.Depth + 2 * air).Overlaps)) return place;
        return null;
    }

    List<Footprint> TakenBy(List<FurnitureInfo> fixtures) => [.. fixtures.Select(static piece => piece.Footprint), .. fixtures.Where(static piece => piece.Is(kFurnitureTypeFlag.Steps)).Select(static steps => StageOf(steps.Footprint)), Doorway];

    /// <summary>Where steps in the way would stand while all else stays.</summary>
    List<(FurnitureInfo Piece, Footprint Place)> MoveSteps()
    {
        var layout = new List<(FurnitureInfo, Footprint)>();
        SetSteps(layout, TakenBy(Standing().Where(piece => !IsBeforeDoor(piece)).ToList()));
        return layout;
    }

    /// <summary>Steps stand in the way from the door. No matter whose hand has put them there: they are as broad as a wall.</summary>
    bool IsBeforeDoor(FurnitureInfo piece) => piece.Is(kFurnitureTypeFlag.Steps) && piece != currentSelected && piece.Footprint.Overlaps(Aisle);

    /// <summary>Steps from before the door go to the nearest wall that has room for them, with all who stand there, and the floor before them stays free.</summary>
    void SetSteps(List<(FurnitureInfo, Footprint)> layout, List<Footprint> taken)
    {
        const int fromWall = 3;   // as far as so many cells aside seems one from the wall
        foreach (var steps in furnitureInfos.Values.Where(IsBeforeDoor))
        {
            var place = FreePlaces(SizeOf(steps), taken, [Aisle]).Where(place => !taken.Exists(StageOf(place).Overlaps) && !IsAtSill(BoxAt(steps, place)))
                .Select(static place => (Footprint?)place).MinBy(place => fromWall * (Floor.Depth - place!.Value.Y - place.Value.Depth) + Math.Abs(place.Value.X - steps.TopLeft.X)) ?? steps.Footprint;
            taken.AddRange([place, StageOf(place)]);
            layout.Add((steps, place));
        }
    }

    /// <summary>Small carpets lie side by side in the room that has their colours, unless the player has laid one there.</summary>
    void LayCarpets(List<FurnitureInfo> loose, List<(FurnitureInfo, Footprint)> layout)
    {
        foreach (var group in loose.Where(static piece => piece.Is(kFurnitureTypeFlag.Carpet)).GroupBy(piece => RoomFor(RowOf(piece.itemId)!) ?? RoomOf(piece.Footprint)))
        {
            var (room, width) = (group.Key, group.Sum(static carpet => carpet.Size.X + 1) - 1);
            if (width > room.Width || furnitureInfos.Values.Any(other => other.Is(kFurnitureTypeFlag.Carpet) && !other.Is(kFurnitureTypeFlag.Flooring) && !loose.Contains(other) && RoomOf(other.Footprint) == room)) continue;
            var (x, y) = ForSmall(room, (width, group.Max(static carpet => carpet.Size.Y))).TopLeft;
            foreach (var carpet in group)
            {
                layout.Add((carpet, new(x, y, carpet.Size.X, carpet.Size.Y)));
                x += carpet.Size.X + 1;
            }
        }
    }

    static Footprint MiddleOf(Footprint room, (int X, int Y) size) => new(room.X + (room.Width - size.X) / 2, Middle - size.Y / 2, size.X, size.Y);

    /// <summary>Each room has one table in its middle, or beside that, first those with the colours of one: there are its chairs.</summary>
    void SetTables(List<FurnitureInfo> loose, List<(FurnitureInfo, Footprint)> layout, List<Footprint> taken)
    {
        const int seat = 4;   // cells that stay free on either side
        foreach (var room in Rooms.OrderBy(room => !loose.Exists(piece => IsTable(RowOf(piece.itemId)!) && SetOf(RowOf(piece.itemId)!) == SetIn(room))))
        {
            var set = SetIn(room);
            var table = loose.Where(static piece => IsTable(RowOf(piece.itemId)!)).MinBy(piece => (SetOf(RowOf(piece.itemId)!) != set, RoomOf(piece.Footprint) != room));
            if (table is null) return;
            var middle = MiddleOf(room, table.Size);
            foreach (var aside in (int[])[0, -seat, seat])
            {
                var place = middle with { X = middle.X + aside };
                var withSeats = place with { X = place.X - seat, Width = place.Width + 2 * seat };
                if (taken.Exists(withSeats.Overlaps)) continue;
                loose.Remove(table);
                taken.AddRange([place, withSeats]);
                layout.Add((table, place));
                break;
            }
        }
    }

    /// <summary>All rows, without what is taken. In the middle of each front one comes in from the terrace.</summary>
    List<Line> FindLines(List<Footprint> taken)
    {
        const int deep = 6, high = 34, entrance = 4;   // cells; the second is where the row at the wall begins to be hidden
        var lines = new List<Line>();
        Cut(new(Side.Terrace, Floor with { Depth = Terrace }, Edge, Floor.Width - Edge), new(0, 0, Floor.Width, Terrace));
        foreach (var room in Rooms)
        {
            var (left, right, middle) = (room.X + Edge, room.X + room.Width - Edge, room.X + room.Width / 2);
            Cut(new(Side.Wall, room, room.X + 1, room.X + room.Width - 1), new(room.X, room.Depth - deep, room.Width, deep));
            Cut(new(Side.Flank, room, Front + 4, high, left), new(left, Front, 3, high - Front));
            Cut(new(Side.Flank, room, Front + 4, high, right, IsRight: true), new(right - 3, Front, 3, high - Front));
            Cut(new(Side.Front, room, left, middle - entrance / 2, Front), new(left, Front, room.Width, 3));
            Cut(new(Side.Front, room, middle + entrance / 2, right, Front), new(left, Front, room.Width, 3));
            if (room != MainRoom) Cut(new(Side.Inside, room, left + 4, right - 4, Middle + 7), new(left + 4, Middle + 7, room.Width - 12, 3));
        }
        return lines;

        void Cut(Line line, Footprint band)
        {
            const int least = 3;
            var from = line.From;
            var isFlank = line.Side == Side.Flank;
            foreach (var (start, end) in taken.Where(band.Overlaps).Select(place => isFlank ? (place.Y, place.Y + place.Depth) : (place.X, place.X + place.Width)).Append((line.To, line.To)).Order())
            {
                if (Math.Min(start, line.To) - from >= least) lines.Add(new(line.Side, line.Room, from, Math.Min(start, line.To), line.At, line.IsRight));   // a copy would share its pieces
                from = Math.Max(from, end);
            }
        }
    }

    /// <summary>How many cells of a row a piece needs, with air: who stands before another one would hide it.</summary>
    static float Length(Line line, FurnitureInfo piece, float sight) => line.Side == Side.Flank ? piece.Size.Y + sight * TallnessOf(piece) : SizeOf(piece).Width + 1;

    /// <summary>As it shows its front.</summary>
    static Footprint SizeOf(FurnitureInfo piece) => Footprint.Of(default, piece.Size, FrontOf(RowOf(piece.itemId)!));

    /// <summary>What speaks against a row for a piece: high things stand at the wall, and low ones before them.</summary>
    float Against(Line line, FurnitureInfo piece)
    {
        const float never = 100, full = 7, elsewhere = 1, motley = 8, kin = 1.5f;
        var (row, tall) = (RowOf(piece.itemId)!, TallnessOf(piece));
        var (isWallThing, isBed, family) = (WallThings.Any(row.furnitureAddress.Contains), IsBed(row), FamilyOf(row));
        var harm = line.Side switch
        {
            Side.Wall => isBed || isWallThing ? -9 : tall > High ? 0 : 3,
            Side.Flank => SizeOf(piece) is { Width: > 3 } or { Depth: > 3 } ? never : tall > High ? 3 : 1,
            Side.Terrace => isBed ? never : isWallThing ? 12 : SetOf(row) == "Fern" ? 2 : UseOf(row) == Seat || IsHousehold(row) ? 10 : 5,
            Side.Front => isBed || tall > High ? never : 2 + 3 * tall,
            _ => isBed ? never : 10,
        };
        if (line.Side == Side.Terrace ? !IsOutside(piece.Footprint) : RoomOf(piece.Footprint) != line.Room) harm += elsewhere;
        if (line.Side != Side.Terrace && SetOf(row) != SetIn(line.Room)) harm += motley;
        if (family is not null && line.Pieces.Exists(other => FamilyOf(RowOf(other.itemId)!) == family)) harm -= kin;
        return harm + full * line.Taken / (line.To - line.From);
    }

    /// <summary>Gives all that stands in a row its place. What is of one kind stands together, with the same gap between any two groups: the highest in the middle, or where the row leads to the wall, at its end. On the terrace, which is seen first and before all else, everything stands alone.</summary>
    IEnumerable<(FurnitureInfo Piece, Footprint Place)> Distribute(Line line)
    {
        const int within = 1;   // cells between two of one kind; where one stands before another, they need more
        var (ordered, isFlank) = (new List<List<FurnitureInfo>>(), line.Side == Side.Flank);
        var groups = isFlank || line.Side == Side.Terrace ? line.Pieces.GroupBy(static piece => (object)piece) : line.Pieces.GroupBy(static piece => (object?)FamilyOf(RowOf(piece.itemId)!) ?? piece);
        foreach (var (i, group) in groups.OrderByDescending(static group => group.Max(TallnessOf)).Index()) ordered.Insert(isFlank || i % 2 == 0 ? 0 : ordered.Count, [.. group.OrderByDescending(TallnessOf)]);
        var gap = (line.To - line.From - ordered.Sum(group => within * (group.Count - 1) + group.Sum(piece => isFlank ? SizeOf(piece).Depth : SizeOf(piece).Width))) / (ordered.Count + 1f);
        var at = line.From + gap;
        foreach (var group in ordered)
        {
            foreach (var piece in group)
            {
                var (size, along) = (SizeOf(piece), (int)MathF.Round(at));
                var (shape, atWall) = (ShapeOf(RowOf(piece.itemId)!), size with { X = along, Y = Floor.Depth - size.Depth });
                yield return (piece, line.Side switch
                {
                    Side.Wall => shape.Z > size.Depth * girdsize + Bulge || IsAtSill(BoxAt(piece, atWall)) ? atWall with { Y = atWall.Y - 1 } : atWall,
                    Side.Flank => size with { X = line.IsRight ? line.At - size.Width : line.At, Y = along },
                    Side.Terrace => size with { X = along, Y = (Terrace - size.Depth) / 2 },
                    _ => size with { X = along, Y = line.At },
                });
                at += within + (isFlank ? size.Depth : size.Width);
            }
            at += gap - within;
        }
    }
}
