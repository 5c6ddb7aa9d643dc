using System.Numerics;
using Engine.Drawing;
using tbl;

// Where a new piece finds its place by itself.
public sealed partial class HomeScene
{
    const int Beside = 3, Before = 8, Behind = 7;   // cells around the player's character: before her a piece would hide her, behind her it would be hidden
    const int DoorSide = 2, BeforeDoor = 5;   // cells through which people come in
    const int SeenPoints = 12;   // of a piece: how many of them are hidden tells how much of it is
    const float EachCell = 4;   // what speaks against moving a piece, for each cell that it takes
    const float Person = 2.4f;   // units: how tall people are
    const float SmallThing = 1;   // units: as high as most of what will stand on steps
    const float Slope = 1.5f;   // how much farther than it is high a thing still touches what is behind it in the picture
    const float Sliver = 0.03f, Trace = 0.1f, Corner = 0.2f;   // parts of a piece that may be hidden: what nobody sees, as good as nothing, and what one still puts up with
    const float Unseen = 12, InFront = 4;   // units that somebody rather goes farther than stand behind another piece, or before it
    const float Parted = 4;   // the same for who would have something else between them and the piece
    const float Ends = 6;     // the same for who would hide an end of the piece, which may be the best of it
    const float Overlapping = 10000;   // what speaks against a place where as much as a whole piece is hidden: a hundredth for a tenth of it, as little of that is seen
    const float Crowded = 30;   // in a furnished home, and for each square unit of the picture around a piece that is around another one, too; twice as much for a precious one

    static readonly Vector3 Wide = new(-5.4f, 34, -48), Narrow = new(-4.2f, 34, -38);   // from where the player sees the whole home in wide windows, from its middle; and a room in upright ones, from the middle of that

    static Furniture? LookOf(FreeBuildFurniture row) => Templates.Load<SceneObject>(row.furnitureAddress)?.Get<Furniture>();

    static Vector3 ShapeOf(FreeBuildFurniture row) => LookOf(row)?.Shape ?? default;

    /// <summary>Steps are as high as who will stand on them: whatever is behind that would be hidden later, but not behind their thin arch.</summary>
    static float HeightOf(FreeBuildFurniture row) =>
        Is(row, kFurnitureTypeFlag.Steps) && LookOf(row) is { } steps ? BoardsOf(steps.Transform).Max(static board => board.LocalPosition.Y) * Furniture.Larger + SmallThing : ShapeOf(row).Y;

    /// <summary>How a piece is turned to show its front.</summary>
    static int FrontOf(FreeBuildFurniture row) => LookOf(row)?.IsSideways is true ? 1 : 0;

    /// <summary>Whether more than a third, a quarter and so on of the floor is taken. Steps don't count: what they carry would take more.</summary>
    bool IsTaken(int part) => gridData.AsSpan().Count(1) - furnitureInfos.Values.Where(static piece => piece.Is(kFurnitureTypeFlag.Steps)).Sum(static steps => steps.Size.X * steps.Size.Y) > Cells / part;

    /// <summary>Looks for the free cells where it looks best. For carpets they are in the middle of the room that has their colours, if the player sees that; else, and for what the player takes elsewhere, the nearest to the player's character.</summary>
    /// <param name="most">Only where it hides nothing, and less than this speaks against it; else wherever it is seen, and all others still are.</param>
    /// <param name="isPulled">The player takes it elsewhere at once. What counts is that it faces the viewer.</param>
    /// <param name="within">Only there; none for anywhere.</param>
    /// <param name="near">Rather near to that than where it looks best.</param>
    /// <param name="isAiry">Only where there is air around it, rather in line with others, rather more than less, and nothing right before or behind it but what it belongs to.</param>
    public bool TryPlaceFurniture(int itemId, out (int X, int Y) pos, out int degree, float? most = null, bool isPulled = false, Footprint? within = null, (int X, int Y)? near = null, bool isAiry = false)
    {
        (pos, degree) = ((1, 1), 0);
        if (RowOf(itemId) is not { } row) return false;
        if (AgentService.Instance.MainAgent is not { } walker)
        {
            VXDebug.LogError("Cant find agent pos");
            return false;
        }
        MarkGridData();
        var (size, isCarpet) = (ParseSize(row.furnitureSize), Is(row, kFurnitureTypeFlag.Carpet));
        if (isCarpet && !isPulled) near ??= MiddleFor(row);
        foreach (var piece in furnitureInfos.Values)
            if (isCarpet && piece.Is(kFurnitureTypeFlag.Carpet) && !piece.Is(kFurnitureTypeFlag.Flooring)) Mark(piece.Footprint);   // small carpets don't lie on each other
        if (ghost is not null) Mark(ghost.Footprint);   // the piece in hand may go back there
        if (currentSelected is { IsCarried: true } held) Mark(held.Footprint);   // or stay here, though it still belongs to a table
        var (x, y) = GetGridPos(walker.GetWorldPosition());
        Mark(new(x, y, 1, 1));
        var (start, body) = (Ahead(walker, x, y), new Footprint(x - Beside, y - Before, 2 * Beside + 1, Before + Behind + 1));
        var (doorway, tall, width, isFurnished) = (Is(row, kFurnitureTypeFlag.Steps) ? Aisle : DoorwayFor(isCarpet ? 0 : HeightOf(row)), HeightOf(row), Footprint.Of(default, size, FrontOf(row)).Width, IsFurnished);
        var overlap = isCarpet ? static _ => default : Overlap(row);
        static float Unsightliness((float Hidden, float Near, float Covered) seen) => Overlapping * MathF.Pow(seen.Hidden + seen.Covered, 2);
        var weigh = isPulled || isCarpet ? null : Harm(row, tall);
        Func<Footprint, float>? harm = weigh is null ? null : place => weigh(place) + Unsightliness(overlap(place)) + (isFurnished || row.IsFine ? (1 + row.popularity / Precious) * Crowded * overlap(place).Near : 0);
        var (isSteps, isWide) = (Is(row, kFurnitureTypeFlag.Steps), IsWide(row));
        var (stages, standing) = (Stages(), isSteps ? Standing() : []);
        bool HidesNoSteps(Footprint place) => isCarpet || !stages.Exists(place.Overlaps) && !standing.Exists(piece => piece.Footprint.Overlaps(StageOf(place)));
        var strangers = isAiry && !isCarpet ? Standing().FindAll(piece => (isFurnished || !IsAlike(piece, row)) && !(RowOf(piece.itemId) is { } other && AreSet(row, other))) : [];
        bool HasAir(Footprint place, int air) => !strangers.Exists(other => Gap(place, other.Footprint) < air || HiddenBehind(place, Slope * tall, other.Footprint) + HiddenBehind(other.Footprint, Slope * TallnessOf(other), place) > 0);
        bool IsFree(Footprint place) => !place.Overlaps(body) && !place.Overlaps(doorway) && within?.Contains(place) is not false;
        bool IsSeen(Footprint place, float covering) => place.Width == width && within?.Contains(place) is not false && !place.Overlaps(doorway) && (isCarpet || IsInOneRoom(place)) && HidesNoSteps(place) && IsInSight(place, hidesNone: covering <= Trace, tall: tall) && (isCarpet || overlap(place).Hidden <= covering && (!isSteps || Covering(place, tall) <= MathF.Max(covering, Trace)) && HasRoom(place, row));   // turned, it would be seen from its narrow side, and what will stand on steps is higher than they are
        bool IsWhole(Footprint place) => !isCarpet || OntoRug(place) == place;
        bool IsGood(Footprint place) => IsFree(place) && IsWhole(place) && (weigh is null || weigh(place) < (most ?? InAisle) && (!isAiry || AtEdge(place, isWide) < OnSill)) && IsSeen(place, Sliver) && overlap(place).Covered <= Trace;
        List<Func<Footprint, bool>> wishes = isPulled ? [] : isAiry ? [place => IsInLine(place) && HasAir(place, Air - 1) && IsGood(place), place => HasAir(place, Air - 1) && IsGood(place), place => HasAir(place, Company) && IsGood(place)] : [IsGood];
        if (!isPulled && most is null) wishes.AddRange(place => IsFree(place) && IsWhole(place) && IsSeen(place, Corner), place => IsSeen(place, Corner));
        if (isPulled || isCarpet) wishes.AddRange(place => place.Width == width && IsFree(place), IsFree, place => place.Width == width && !place.Overlaps(doorway), place => !place.Overlaps(doorway), static _ => true);
        var found = TryPlace(start, size, wishes, out pos, out degree, near is var (left, front) ? place => (place.X - left) * (place.X - left) + (place.Y - front) * (place.Y - front) : harm);
        MarkGridData();
        return found;
    }

    /// <summary>Where the player has put up the latest piece from the bag, or what they see by now where that isn't all rooms: who takes several out furnishes one room after the other.</summary>
    Footprint? AreaInHand => Landed.FindLast(piece => furnitureInfos.GetValueOrDefault(piece.itemIndex) == piece && !piece.Is(kFurnitureTypeFlag.Carpet)) is { } latest ? RoomInView ?? AreaOf(latest.Footprint) : null;

    /// <summary>Where a carpet goes by its colours; none where the player doesn't see that.</summary>
    (int X, int Y)? MiddleFor(FreeBuildFurniture carpet) =>
        RoomFor(carpet) is { } room && (RoomInView ?? room) == room ? ForSmall(room, ParseSize(carpet.furnitureSize)).TopLeft : null;

    Footprint Doorway
    {
        get
        {
            var (x, y) = GetGridPos(HomeService.Door);
            return new(x - DoorSide, y - BeforeDoor, 2 * DoorSide + 1, BeforeDoor + 1);
        }
    }

    /// <summary>What is high would also hide the door from farther before it, and beside that.</summary>
    Footprint DoorwayFor(float tall)
    {
        var (door, before) = (Doorway, (int)(tall / girdsize));
        return tall > High ? new(door.X - DoorSide, door.Y - before, door.Width + 2 * DoorSide, door.Depth + before) : door;
    }

    /// <summary>The way from the door to the middle of the room: with free floor there, also a full home looks tidy. Steps, which are as broad as a wall with all who stand on them, leave it free.</summary>
    Footprint Aisle
    {
        get
        {
            var door = Doorway;
            return new(door.X, Floor.Depth / 2, door.Width, door.Y + door.Depth - Floor.Depth / 2);
        }
    }

    /// <summary>Something is on its way there, or the piece in hand may be put down there, or go back.</summary>
    bool IsSpokenFor(Footprint place) =>
        promised.Exists(place.Overlaps) || currentSelected is { } held && !held.Is(kFurnitureTypeFlag.Carpet) && (CanPlace && held.Footprint.Overlaps(place) || ghost?.Footprint.Overlaps(place) is true);

    /// <summary>What makes way for an item: as little as possible. By itself that are plain things, of which the room keeps their like or something finer, which may be the item. What the player has put up or touched of late is none of them, unless the item is its finer one, and what their own hand has placed never is.</summary>
    /// <param name="isWish">The player wants it there, and others have another place or may go into the bag: then fine things make way, too, but rather small ones, and no bed.</param>
    List<FurnitureInfo>? FindInTheWay(int itemId, bool isWish, out (int X, int Y) pos, out int degree)
    {
        (pos, degree) = ((0, 0), 0);
        if (RowOf(itemId) is not { } row || Is(row, kFurnitureTypeFlag.Carpet)) return null;
        var (found, size, tall, least, doorway) = (default(List<FurnitureInfo>), ParseSize(row.furnitureSize), HeightOf(row), isWish ? float.MaxValue : row.popularity, DoorwayFor(HeightOf(row)));
        degree = FrontOf(row);
        var isWide = IsWide(row);
        var (standing, stages) = (Standing(not: currentSelected), Stages());
        var (latest, older) = (Latest.ToList(), isWish ? Older.Where(static piece => !IsBed(piece)).ToList() : []);
        var likes = Movable.Where(one => !one.Row.IsFine && (!HomeService.Record.IsDear(one.Piece.itemId) || LeadsTo(one.Row, row)) && !HomeService.Record.IsArranged(one.Piece.itemIndex) && !latest.Contains(one.Piece)).ToDictionary(static one => one.Piece, one => standing.FindAll(other => other != one.Piece && RowOf(other.itemId) is { } finer && LeadsTo(one.Row, finer)));
        for (var y = Floor.Depth - 1; y >= 0; y--)
            for (var x = 0; x < Floor.Width; x++)
            {
                var place = Footprint.Of((x, y), size, degree);
                if (IsOutofBorder(place) || place.Overlaps(doorway) || !IsInOneRoom(place) || IsHaveNPc(place) || IsSpokenFor(place)) continue;
                var there = standing.FindAll(piece => piece.Footprint.Overlaps(place));
                var loss = there.Sum(piece => (RowOf(piece.itemId)?.popularity ?? 0) + (isWish ? EachCell * piece.Size.X * piece.Size.Y : 0)) + (there.Exists(piece => piece.Footprint == place) ? 0 : 0.5f) + (isWish ? AtEdge(place, isWide) : 0);   // rather in the very place of one
                if (there.Count == 0 || loss >= least || !there.TrueForAll(CanGo)) continue;
                List<FurnitureInfo> moved = currentSelected is { } held && !CanPlace ? [held, .. there] : there;
                var isHeir = there is [var lesser] && lesser.Footprint == place && LeadsTo(RowOf(lesser.itemId)!, row);   // it is seen as well as that was
                if (isHeir || !stages.Exists(place.Overlaps) && IsInSight(place, hidesNone: false, moved, tall) && Covering(place, tall, moved) <= Corner && HasRoom(place, row, moved)) (found, least, pos) = (there, loss, (x, y));

                bool CanGo(FurnitureInfo piece) => older.Contains(piece) || likes.TryGetValue(piece, out var others) && (LeadsTo(RowOf(piece.itemId)!, row) || others.Exists(other => !there.Contains(other)));
            }
        return found;
    }

    /// <summary>Looks for a good place for a piece in the room where it stands: what the player knows to be in a room stays there.</summary>
    /// <param name="most">Less than this speaks against it; none for the nearest where it is seen.</param>
    bool TryPlaceAnew(FurnitureInfo piece, out (int X, int Y) pos, out int degree, float? most = Crammed)
    {
        var at = furnitureInfos.IndexOf(piece.itemIndex);
        furnitureInfos.RemoveAt(at);
        var isGood = TryPlaceFurniture(piece.itemId, out pos, out degree, most, within: AreaOf(piece.Footprint), near: most is null ? piece.TopLeft : null);
        furnitureInfos.Insert(at, piece.itemIndex, piece);
        MarkGridData();
        return isGood;
    }

    /// <summary>Where somebody can stand beside a piece, on the side of the viewer, and hides neither it nor anybody else. Where all that is taken they stand a little away, and at worst before a part of it; none where no floor is free.</summary>
    /// <param name="leaving">Whoever goes away from where they stand now.</param>
    public Vector3? PlaceBeside(FurnitureInfo piece, Agent who, Agent? leaving = null)
    {
        const int room = 3, away = 5;   // cells
        var place = (piece.IsCarried ? furnitureInfos[piece.ParentIndex] : piece).Footprint;
        var beside = new List<Footprint>();
        foreach (var y in (int[])[Math.Min(place.Y, RoomAt(place.X).Depth - room), place.Y - room])
            foreach (var x in (int[])[place.X + place.Width, place.X - room])
                if (new Footprint(x, y, room, room) is var free && CanPlaceFurniture(free) && !IsTaken(GetWorldPos(free))) beside.Add(free);
        if (IsLocked && beside.Count > 0 && who != AgentService.Instance.MainAgent) return GetWorldPos(beside[0]);   // hosts know where to stand, and the marks are chosen for that
        var clear = beside.Concat(FreeFrom((place.X, place.Y), (room, room), isAnywhere: true).TakeWhile(free => Gap(free, place) <= away)).Where(free => !IsHiding(GetWorldPos(free), piece) && !Landed.Exists(other => other.Obj.Alive() && IsHiding(GetWorldPos(free), other)) && !IsTaken(GetWorldPos(free))).ToList();
        var (best, least) = (default(Vector3?), float.MaxValue);
        foreach (var (spot, distance) in clear.Select(free => (free, Distance: DistanceBefore(piece, GetWorldPos(free)))).OrderBy(static one => one.Distance))
        {
            if (distance >= least) break;
            if (distance + (IsBetween(spot) ? Parted : 0) + (HiddenBy(GetWorldPos(spot), piece) > 0 ? Ends : 0) + Crowding(ShapeAt(spot, Person)) is var harm && harm < least) (best, least) = (GetWorldPos(spot), harm);
        }
        return best ?? beside.Select(free => (Vector3?)GetWorldPos(free)).MinBy(spot => HiddenBy(spot!.Value, piece));

        float Crowding(Bounds body)
        {
            var (hidden, hides) = (Trace, Trace);
            foreach (var other in furnitureInfos.Values)
                if (!other.Is(kFurnitureTypeFlag.Carpet) && BoxOf(other) is { } box) (hidden, hides) = (MathF.Max(hidden, HiddenPart(body, box)), MathF.Max(hides, HiddenPart(box, body)));
            return Unseen * (hidden - Trace) + InFront * (hides - Trace);
        }

        bool IsBetween(Footprint spot)
        {
            const int steps = 12;
            for (var i = 1; i < steps; i++)
            {
                var (x, y) = GetGridPos(Vector3.Lerp(GetWorldPos(spot), GetWorldPos(place), (float)i / steps));
                if (place.Contains(new(x, y, 1, 1))) return false;
                if (Floor.Contains(new(x, y, 1, 1)) && gridData[x + y * Floor.Width] == 1) return true;
            }
            return false;
        }

        bool IsTaken(Vector3 spot)
        {
            const float apart = 2.2f;   // who stands nearer hides somebody's face
            foreach (var other in AgentService.Instance.Agents)
            {
                if (other == who || other == leaving) continue;
                var goal = other.navMeshAgent is { HasPath: true } way ? way.Destination : other.GetWorldPosition();
                if (Vector3.Distance(goal, spot) < apart) return true;
            }
            return false;
        }
    }

    /// <summary>How far from a piece somebody stands. A step behind it counts as several: who speaks of it is seen before it or at its side.</summary>
    static float DistanceBefore(FurnitureInfo piece, Vector3 spot)
    {
        const float behind = 3;
        var way = spot - piece.Obj.Transform.Position;
        return new Vector2(way.X, way.Z > 0 ? behind * way.Z : way.Z).Length();
    }

    /// <summary>Whoever stands there hides a piece, from afar or for who looks at it from nearby.</summary>
    bool IsHiding(Vector3 spot, FurnitureInfo piece) => HiddenBy(spot, piece) > Trace;

    float HiddenBy(Vector3 spot, FurnitureInfo piece) =>
        piece.Obj.Get<Furniture>()?.Collider is { Bounds: var seen } && HomeService.Figure(spot) is var body ? MathF.Max(HiddenPart(seen, body), HiddenPart(seen, body, seen.Center + Narrow)) : 0;

    /// <summary>The player's character doesn't stay behind what the player has placed before it, nor before the piece that has just come.</summary>
    void StepIntoSight(FurnitureInfo? piece = null)
    {
        if (IsLocked || IsTidying || AgentService.Instance.MainAgent is not { } walker) return;
        var goal = walker.navMeshAgent is { HasPath: true } way ? way.Destination : walker.GetWorldPosition();
        if ((SpotInSight(goal) ?? (piece is not null && piece.Obj.Alive() && IsHiding(goal, piece) ? PlaceBeside(piece, walker) : null)) is not { } spot) return;
        walker.MoveInClickFloor(spot, "Walk");
        walker.Brain.AddSubgoal(new GoalRotateToDirection(walker, AgentDirection.GetDirection(AgentDirectionType.Camera)));
    }

    /// <summary>Where somebody is seen whom furniture would hide at a point, or who would hide some there, as near to it as possible; none when all is seen, or nowhere.</summary>
    public Vector3? SpotInSight(Vector3 point)
    {
        var body = (2, 2);
        var start = TopLeftAt(point, body, 0);
        var here = Footprint.Of(start, body, 0);
        var isSeen = IsInSight(here, hidesNone: false);
        if (isSeen && Covering(here, Person) <= Corner) return null;
        List<Func<Footprint, bool>> wishes = [place => IsInSight(place) && Covering(place, Person) <= Trace];
        if (!isSeen) wishes.AddRange(place => IsInSight(place), place => IsInSight(place, hidesNone: false));
        return TryPlace(start, body, wishes, out var pos, out _) ? GetWorldPos(Footprint.Of(pos, body, 0)) : null;
    }

    static (int X, int Y) Ahead(Agent walker, int x, int y)
    {
        var way = walker.GetDirection();
        return ((int)MathF.Round(x + way.X + MathF.Sign(way.X)), (int)MathF.Round(y + way.Z + MathF.Sign(way.Z)));
    }

    /// <summary>An item, or what merging makes of it or has made it of, stands in the home.</summary>
    public bool HasLike(int itemId) => FindLike(itemId) is not null;

    public FurnitureInfo? FindLike(int itemId) => RowOf(itemId) is { } row ? furnitureInfos.Values.FirstOrDefault(piece => IsAlike(piece, row)) : null;

    public static List<Mesh?> MeshesOf(int itemId) =>
        RowOf(itemId) is { } row && Templates.Load<SceneObject>(row.furnitureAddress) is { } thing ? thing.GetAllBelow<MeshRenderer>().ConvertAll(static part => part.Mesh) : [];

    /// <summary>Whether merging leads from one to the other.</summary>
    static bool IsAlike(FurnitureInfo piece, FreeBuildFurniture kind) => RowOf(piece.itemId) is { } row && (LeadsTo(row, kind) || LeadsTo(kind, row));

    static bool LeadsTo(FreeBuildFurniture from, FreeBuildFurniture to)
    {
        for (var row = from; row is not null; row = FreeBuildFurnitureUtility.Instance.Get(row.nextLevelId))
            if (row.id == to.id) return true;
        return false;
    }

    /// <summary>Whether the player would see a piece there: small things are lost behind large ones.</summary>
    /// <param name="hidesNone">They would also still see all others.</param>
    /// <param name="moved">What wouldn't stand any more where it stands now.</param>
    /// <param name="tall">How high it is; else as most pieces are, or less.</param>
    bool IsInSight(Footprint place, bool hidesNone = true, List<FurnitureInfo>? moved = null, float? tall = null)
    {
        var height = tall ?? MathF.Max(1.5f, Math.Min(place.Width, place.Depth) * girdsize);
        if (Eye is not { } eye) return true;
        var shape = ShapeAt(place, height);
        foreach (var piece in furnitureInfos.Values)
        {
            if (moved?.Contains(piece) is true || piece.Is(kFurnitureTypeFlag.Carpet) || BoxOf(piece) is not { } other) continue;
            if (Hides(other, place, eye) || hidesNone && Hides(shape, piece.Footprint, eye)) return false;
        }
        return true;
    }

    /// <summary>From where the player sees the home: while they furnish it the camera may be near to one piece.</summary>
    static Vector3? Eye => HomeInputManager.Instance?.worldController.EyeAfar ?? Camera.Main?.Transform.Position;

    /// <summary>What a piece hides, and what of it can be hidden: with steps that is also who will stand on them.</summary>
    static Bounds? BoxOf(FurnitureInfo piece) =>
        piece.Obj.Get<Furniture>()?.Collider is not { Bounds: var box } ? null : piece.Is(kFurnitureTypeFlag.Steps) ? new Bounds(box.Min, box.Max with { Y = box.Min.Y + HeightOf(RowOf(piece.itemId)!) }) : box;

    Bounds ShapeAt(Footprint place, float height) => Bounds.Around(GetWorldPos(place, height / 2), new Vector3(place.Width * girdsize, height, place.Depth * girdsize));

    /// <summary>Whether a shape stands between the eye and the left end, the middle or the right end of something low.</summary>
    bool Hides(Bounds shape, Footprint thing, Vector3 eye)
    {
        const float low = 0.25f, end = 0.4f;   // units, and a part of the width
        for (var side = -1; side <= 1; side++)
        {
            var seen = GetWorldPos(thing, low) + new Vector3(side * end * thing.Width * girdsize, 0, 0);
            if (shape.Meets(new Ray(eye, seen - eye), out var distance) && distance < 1) return true;
        }
        return false;
    }

    /// <summary>How much of a piece is hidden, from 0 to 1, where something new stands there: of another one behind it, or of itself. It is that which is hidden the most.</summary>
    /// <param name="moved">What wouldn't stand any more where it stands now.</param>
    float Covering(Footprint place, float tall, List<FurnitureInfo>? moved = null) => Covering(ShapeAt(place, tall), moved);

    float Covering(in Bounds shape, List<FurnitureInfo>? moved)
    {
        var most = 0f;
        foreach (var piece in furnitureInfos.Values)
            if (moved?.Contains(piece) is not true && !piece.Is(kFurnitureTypeFlag.Carpet) && BoxOf(piece) is { } other)
                most = MathF.Max(most, MathF.Max(HiddenPart(other, shape), HiddenPart(shape, other)));
        return most;
    }

    /// <summary>How much of a thing the player doesn't see behind another one, in the window shape in which it is more.</summary>
    float HiddenPart(in Bounds thing, in Bounds before)
    {
        const float aslant = 2;   // units: so far to the side something still hides what is behind it
        if (before.Min.Z >= thing.Max.Z || before.Min.X > thing.Max.X + aslant || before.Max.X < thing.Min.X - aslant) return 0;
        return MathF.Max(HiddenPart(thing, before, Transform.Position + Wide), HiddenPart(thing, before, Transform.Position with { X = GetWorldPos(RoomAt(GetGridPos(thing.Center).X)).X } + Narrow));
    }

    static float HiddenPart(in Bounds thing, in Bounds before, Vector3 from)
    {
        var hidden = 0;
        for (var i = 0; i < SeenPoints; i++)
        {
            var seen = SeenPoint(thing, i);
            if (before.Meets(new Ray(from, seen - from), out var distance) && distance < 1) hidden++;
        }
        return (float)hidden / SeenPoints;
    }

    /// <summary>One of the points on the sheet from a box's lower front edge to its upper back edge, which covers just what is seen of it.</summary>
    static Vector3 SeenPoint(in Bounds thing, int number)
    {
        const int columns = 3;
        var (up, aside) = ((number / columns + 0.5f) * columns / SeenPoints, (number % columns + 0.5f) / columns);
        return thing.Min + thing.Size * new Vector3(aside, up, up);
    }

    /// <summary>Whether a piece would stand there without standing in others: some are larger than their cells.</summary>
    /// <param name="moved">What wouldn't stand any more where it stands now.</param>
    bool HasRoom(Footprint place, FreeBuildFurniture row, List<FurnitureInfo>? moved = null)
    {
        var body = BodyAt(place, ShapeOf(row), place.Width != ParseSize(row.furnitureSize).X);
        var corner = GetWorldPos(new(0, 0, 0, 0));
        if (body.Min.X < corner.X || body.Min.Z < corner.Z || body.Max.X > GetWorldPos(new(Floor.Width, 0, 0, 0)).X) return false;   // it would stand in the flowers
        if ((place.Y + place.Depth == Floor.Depth || place.X + place.Width == Floor.Width) && IsAtSill(body)) return false;
        foreach (var piece in furnitureInfos.Values)
            if (moved?.Contains(piece) is not true && !piece.IsCarried && !piece.Is(kFurnitureTypeFlag.Carpet) && piece.Obj.Get<Furniture>() is { } other
                && BodyAt(piece.Footprint, other.Shape, piece.Degree % 2 != 0).Overlaps(body)) return false;
        return true;
    }

    /// <summary>What windows take of the room: low things stand below it.</summary>
    static List<Bounds> Sills => [.. Scenes.FindAll<HomeWall>().Where(static wall => wall.IsCloth).Select(static wall => wall.Get<MeshRenderer>()!).Select(static window => window.LocalBounds.Under(window.Transform.WorldMatrix))];

    static bool IsAtSill(Bounds body) => Sills.Exists(sill => sill.Overlaps(body));

    /// <summary>The room that something takes, but for its outermost corners, which may touch others.</summary>
    Bounds BodyAt(Footprint place, Vector3 shape, bool isTurned)
    {
        var (wide, deep) = isTurned ? (shape.Z, shape.X) : (shape.X, shape.Z);
        return Bounds.Around(GetWorldPos(place), new Vector3(MathF.Max(wide, place.Width * girdsize) - Bulge, shape.Y, MathF.Max(deep, place.Depth * girdsize) - Bulge));
    }

    /// <summary>Looks for the place that the first of these wishes allows; if there is none, the second, and so on.</summary>
    /// <param name="harm">What speaks against a place: of several that a wish allows it is the one with the least, and of equal ones the nearest.</param>
    bool TryPlace((int X, int Y) start, (int X, int Y) size, List<Func<Footprint, bool>> wishes, out (int X, int Y) pos, out int degree, Func<Footprint, float>? harm = null)
    {
        var free = FreeFrom(start, size, isAnywhere: false).Concat(FreeFrom(start, size, isAnywhere: true)).Distinct().ToList();
        if (harm is not null) free = [.. free.OrderBy(harm)];
        foreach (var suits in wishes)
            foreach (var place in free)
                if (suits(place))
                {
                    (pos, degree) = ((place.X, place.Y), place.Width == size.X ? 0 : 1);
                    return true;
                }
        (pos, degree) = ((1, 1), 0);
        return false;
    }

    /// <summary>All places for something of that size, from cell to cell, the nearest first (a breadth-first search).</summary>
    /// <param name="isAnywhere">Also beyond furniture that stands all around the start; else through free cells only.</param>
    IEnumerable<Footprint> FreeFrom((int X, int Y) start, (int X, int Y) size, bool isAnywhere)
    {
        var (pending, seen) = (new Queue<(int X, int Y)>([start]), new HashSet<(int X, int Y)> { start });
        while (pending.TryDequeue(out var pos))
        {
            for (var degree = 0; degree < (size.X == size.Y ? 1 : 2); degree++)
                if (Footprint.Of(pos, size, degree) is var place && CanPlaceFurniture(place)) yield return place;
            for (var i = -1; i <= 1; i++)
                for (var j = -1; j <= 1; j++)
                    if (new Footprint(pos.X + i, pos.Y + j, 1, 1) is var next && (isAnywhere ? !IsOutofBorder(next) : CanPlaceFurniture(next)) && seen.Add((pos.X + i, pos.Y + j))) pending.Enqueue((pos.X + i, pos.Y + j));
        }
    }
}
