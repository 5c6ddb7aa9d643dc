using System.Numerics;
using tbl;

// Where furniture looks best: in small groups with air between them, along the walls.
public sealed partial class HomeScene
{
    const int Air = 3, Company = 1;   // cells between groups, and within one
    const int Around = 7;   // cells in which all that stands makes a crowd
    const int Several = 3;   // pieces that make a group: more would be a row
    const int Terrace = 10;   // cells before the rooms, where furniture stands when they have no good place left
    const float InAisle = 60, OnCarpet = 16, Touching = 12, Hidden = 4, OffWall = 0.1f, Together = 8, InLine = 12, Spread = 60, Outside = 12, OnStep = 45, OnBeam = 60, OnSill = 45, OnRug = 14, InView = 45, InCrowd = 4, AtTable = 16, Matching = 24, Kindred = 8, BeforeSteps = 30;   // what speaks against a place, and for one
    const float Precious = 40;   // fans of a piece that matters twice as much when something hides a part of it
    const int Stage = 5;   // cells before steps, where whatever stands hides who poses on them
    const float AtWall = 1.5f;   // what speaks against a cell between a wall and what belongs there
    const int FromWall = 18;   // cells: what is as far away could as well stand anywhere
    const int Brink = 2;   // cells at the front and on the left, where the floor ends without a wall: things look lost there, and buttons may cover them
    const float AtBrink = 20;   // what speaks against each of them
    const int Sparse = 10;   // a part of a room: as long as no more is taken in the whole home, things stand along the back wall, and later where most air is, in any room
    const float Uneven = 60;   // what speaks against a room in which all floor is taken while others are empty
    public const float Crammed = 45;   // with so much against it a place is none for a tidy home
    const float Roomful = 20;   // and with this another room may have a better one
    const float Low = 1, High = 2, OutOfRow = 10;   // units: what is lower is lost at the back wall, and what is higher takes the place before it from others; and what speaks against that
    const float Bulge = 0.25f;   // units by which a piece may be larger than its cells and still stand at a wall
    public const string Seat = "Sit", Bed = "Sleep";   // what people do with them

    static readonly Vector2[] ViewPoints = [new(-0.45f, -0.1f), new(0, -0.1f), new(0.45f, -0.1f)];   // of a window or door: what hides one of them spoils the view

    static readonly string[] WallThings = ["Shelf", "Fridge", "Stove", "Clock", "Aquarium", "Steps", "Portrait"];   // by their models
    static readonly string[] Sets = ["Fern", "Moon"];   // by their models; all others are coral
    static readonly string[] RoomSets = ["", .. Sets];   // of the rooms, from the right to the left: their walls go with these colours

    static readonly string[] Lights = ["Lamp", "Toadstool", "Crew", "Lighthouse", "Clock"];
    static readonly string[] Resting = ["Bed", "Chair", "Sofa", "Bench", "Cushions", "MoonBoat", "MoonBath", "Bathship", "Anchor"];
    static readonly string[] Kitchen = ["Table", "Shelf", "Fridge", "Stove"];

    static readonly string[][] Kinds =   // in the order of the bag, also by their models; what is none of them comes first, and last what stands on tables, and carpets
    [
        ["Piano", "Gramophone", "Harp", "Tuba", "Notes", "Kettles", "Earworm"],
        Lights,
        ["Plant", "Nest", "Fountain", "Pond", "Bird", "Tree", "Cactus"],
        Resting,
        Kitchen,
    ];

    /// <summary>What stands on the floor, as another piece sees it.</summary>
    /// <param name="IsAlike">Merging leads from one to the other.</param>
    /// <param name="Belongs">They look well side by side, and its group has room for another one.</param>
    /// <param name="IsSet">One is a seat, and the other a table.</param>
    readonly record struct Neighbour(Footprint Cells, float Tall, bool IsAlike, bool Belongs, bool IsSet);

    /// <summary>So much stands in the home that air matters more than company.</summary>
    bool IsFurnished => IsTaken(Sparse * (1 + WingRooms));

    /// <summary>Weighs what speaks against places for a piece.</summary>
    /// <param name="self">The piece, if it stands in the room already.</param>
    Func<Footprint, float> Harm(FreeBuildFurniture row, float tall, FurnitureInfo? self = null)
    {
        var standing = Standing(not: self);
        var carpets = furnitureInfos.Values.Where(static piece => piece.Is(kFurnitureTypeFlag.Carpet) && !piece.Is(kFurnitureTypeFlag.Flooring)).Select(static piece => piece.Footprint).ToList();
        var rugs = furnitureInfos.Values.Where(static piece => piece.Is(kFurnitureTypeFlag.Flooring)).Select(static piece => InnerPart(piece.Footprint)).ToList();
        var isFurnished = IsFurnished;
        var (neighbours, aisle) = (standing.ConvertAll(See), Aisle);
        var (size, shown) = (ParseSize(row.furnitureSize), ShapeOf(row));
        var worth = 1 + row.popularity / Precious;
        var isWallThing = WallThings.Any(row.furnitureAddress.Contains);
        var isForRooms = IsBed(row) || isWallThing || Is(row, kFurnitureTypeFlag.Stackable);
        var outside = (SetOf(row) == "Fern" ? 0 : UseOf(row) is Bed or Seat ? 2 * Outside : Outside) / (isFurnished && !isForRooms ? 12 : 1);   // leaves and flowers are as well off there, and all that is large rather than in a crowd
        var stages = Stages(not: self);
        var (isWide, isDeep) = (IsWide(row), shown.Z > size.Y * girdsize + Bulge);
        var kin = FamilyOf(row) is { } family ? standing.FindAll(piece => !IsOutside(piece.Footprint) && RowOf(piece.itemId) is { } other && FamilyOf(other) == family) : [];
        var rooms = Rooms.ToDictionary(static room => room, room => (Fullness: Fullness(room with { Y = Terrace, Depth = room.Depth - Terrace }), Matches: SetIn(room) == SetOf(row), Kin: kin.Count(piece => RoomAt(piece.Footprint.X) == room) / MathF.Max(1, kin.Count)));
        var terrace = Fullness(Floor with { Depth = Terrace });
        var mean = (rooms.Values.Sum(static room => room.Fullness) + terrace) / (rooms.Count + 1);
        var (eye, views) = (Transform.Position + Wide, Scenes.FindAll<HomeWall>().Where(static wall => wall.IsCloth).SelectMany(static wall => ViewPoints, static (wall, part) => wall.PointAt(part)).ToList());
        return place =>
        {
            var (harm, hasCompany, nearest) = (0f, false, Floor.Depth);
            foreach (var other in neighbours)
            {
                var apart = Gap(place, other.Cells);
                nearest = Math.Min(nearest, apart);
                if (isFurnished) harm += InCrowd * Math.Max(0, Around - apart) / Around;
                if (other.Belongs && apart <= Company)
                {
                    hasCompany = true;
                    if (other.IsSet) harm -= AtTable;
                    if (apart == 0) harm += other.IsAlike && place.Y + place.Depth == other.Cells.Y + other.Cells.Depth ? -InLine : Touching;   // only what is alike stands side by side, their backs in line
                }
                else if (apart < Air) harm += apart == 0 ? 2 * Touching : 2 * (Air - apart) * (Air - apart);
                harm += Hidden * (HiddenBehind(place, tall, other.Cells) + worth * HiddenBehind(other.Cells, other.Tall, place));
            }
            if (isFurnished) harm += Spread / (Air + Math.Min(nearest, Around));
            if (hasCompany) harm -= Together;
            var (room, isOutside) = (RoomAt(place.X), IsOutside(place));
            if (isFurnished) harm += Uneven * MathF.Max(0, (isOutside ? terrace : rooms[room].Fullness) - mean);
            if (!isOutside) harm -= Kindred * rooms[room].Kin + (rooms[room].Matches ? Matching : 0);
            var back = (place.Y + place.Depth) / (float)room.Depth;
            harm += OutOfRow * (tall < Low ? back : tall > High ? 1 - back : 0);
            if (place.Y < Terrace) harm += outside;
            harm += AtEdge(place, isWide);
            if (place.Overlaps(aisle)) harm += InAisle;
            if (carpets.Exists(place.Overlaps)) harm += OnCarpet;
            if (rugs.Exists(place.Overlaps)) harm += OnRug;
            if (stages.Exists(place.Overlaps)) harm += BeforeSteps;
            if (isDeep && place.Y + place.Depth == room.Depth || isWide && place.X + place.Width == Floor.Width) harm += Touching;   // a part of it would be in the wall
            var shape = ShapeAt(place, tall);
            if (views.Exists(view => shape.Meets(new Ray(eye, view - eye), out var distance) && distance < 1)) harm += InView;
            var (behind, right) = (room.Depth - place.Y - place.Depth, Floor.Width - place.X - place.Width);   // the other sides are open
            return harm + (isWallThing ? AtWall * Math.Min(FromWall, Math.Min(behind, right)) : OffWall * Math.Min(behind, right));
        };

        Neighbour See(FurnitureInfo piece)
        {
            var (isAlike, other) = (IsAlike(piece, row), RowOf(piece.itemId));
            return new(piece.Footprint, TallnessOf(piece), isAlike, (isFurnished ? other is not null && AreSet(row, other) : isAlike || other is not null && Suit(row, other)) && HasRoomInGroup(piece, standing), other is not null && AreSet(row, other));
        }
    }

    /// <summary>What speaks against a place where a room or the whole floor ends.</summary>
    /// <param name="isWide">The piece reaches over its cells.</param>
    float AtEdge(Footprint place, bool isWide)
    {
        var (room, sill) = (RoomAt(place.X), isWide ? 2 : 1);   // cells that it would reach over, and that the beam takes
        var harm = AtBrink * (Math.Max(0, Brink - place.Y) + Math.Max(0, Brink - place.X));
        if (place.Y < Terrace && place.Y + place.Depth > Terrace) harm += OnStep;   // half in the room, half before it
        if (room != RoomAt(place.X + place.Width - 1)) harm += OnBeam;   // across the beam between two rooms
        else if (place.Y + place.Depth > Terrace && (place.X <= room.X + sill || place.X + place.Width >= room.X + room.Width - sill && room != MainRoom)) harm += OnSill;   // at the edge of one
        return harm;
    }

    static bool IsWide(FreeBuildFurniture row) => ShapeOf(row).X > ParseSize(row.furnitureSize).X * girdsize + Bulge;

    /// <summary>What the player wants to see of a carpet as large as a floor: furniture stands around it, and on its edge.</summary>
    static Footprint InnerPart(Footprint rug)
    {
        const int edge = 2;   // cells
        return new(rug.X + edge, rug.Y + edge, rug.Width - 2 * edge, rug.Depth - 2 * edge);
    }

    /// <summary>What takes floor from others.</summary>
    List<FurnitureInfo> Standing(FurnitureInfo? not = null) => [.. furnitureInfos.Values.Where(piece => piece != not && !piece.IsCarried && !piece.Is(kFurnitureTypeFlag.Carpet))];

    /// <summary>The floor before all steps.</summary>
    List<Footprint> Stages(FurnitureInfo? not = null) => [.. furnitureInfos.Values.Where(piece => piece != not && piece.Is(kFurnitureTypeFlag.Steps)).Select(static steps => StageOf(steps.Footprint))];

    static Footprint StageOf(Footprint steps) => new(steps.X, steps.Y - Stage, steps.Width, Stage);

    static float TallnessOf(FurnitureInfo piece) => BoxOf(piece)?.Size.Y ?? 0;

    /// <summary>Cells between two places; 0 where they touch, also at a corner.</summary>
    static int Gap(Footprint one, Footprint other) => Math.Max(
        Math.Max(one.X - other.X - other.Width, other.X - one.X - one.Width),
        Math.Max(one.Y - other.Y - other.Depth, other.Y - one.Y - one.Depth));

    /// <summary>How many cells of something the player doesn't see, from front to back, as the other stands before it: they look down at half a right angle.</summary>
    static float HiddenBehind(Footprint before, float tall, Footprint thing)
    {
        var across = Math.Min(before.X + before.Width, thing.X + thing.Width) - Math.Max(before.X, thing.X);
        var between = thing.Y - before.Y - before.Depth;
        return across <= 0 || between < 0 ? 0 : Math.Clamp(tall / girdsize - between, 0, thing.Depth) * across / thing.Width;
    }

    /// <summary>Another piece hides a part of it.</summary>
    bool IsBehind(FurnitureInfo piece) => furnitureInfos.Values.Any(other => other != piece && !other.IsCarried && !other.Is(kFurnitureTypeFlag.Carpet) && HiddenBehind(other.Footprint, TallnessOf(other), piece.Footprint) > 0);

    /// <summary>A seat belongs to a table, and everything to what has its colours.</summary>
    static bool Suit(FreeBuildFurniture one, FreeBuildFurniture other) =>
        SetOf(one) == SetOf(other) || AreSet(one, other);

    static bool AreSet(FreeBuildFurniture one, FreeBuildFurniture other) => IsTable(one) && UseOf(other) == Seat || IsTable(other) && UseOf(one) == Seat;

    static string SetOf(FreeBuildFurniture row) => Array.Find(Sets, row.furnitureAddress.Contains) ?? "";

    /// <summary>A large carpet gives a room other colours than its own.</summary>
    string SetIn(Footprint room) => FlooringIn(room) is { } floor ? SetOf(RowOf(floor.itemId)!) : RoomSets.ElementAtOrDefault(Rooms.TakeWhile(other => other != room).Count()) ?? "";

    /// <summary>The first with the colours of a piece, from the right; none where carpets have given them all other ones.</summary>
    Footprint? RoomFor(FreeBuildFurniture row) => Rooms.Where(room => SetIn(room) == SetOf(row)).Select(static room => (Footprint?)room).FirstOrDefault();

    static bool IsTable(FreeBuildFurniture row) => Is(row, kFurnitureTypeFlag.StackBase) && !Is(row, kFurnitureTypeFlag.Steps);

    /// <summary>Things of the same kind have the same number, and the bag shows them in its order.</summary>
    public static int KindOf(FreeBuildFurniture row) => (kFurnitureTypeFlag)row.furnitureType switch
    {
        kFurnitureTypeFlag.Carpet or kFurnitureTypeFlag.Carpet | kFurnitureTypeFlag.Flooring => Kinds.Length + 1,
        kFurnitureTypeFlag.Stackable => Kinds.Length,
        _ => Array.FindIndex(Kinds, names => names.Any(name => row.furnitureAddress.Contains(name, StringComparison.OrdinalIgnoreCase))),
    };

    /// <summary>Those of the kinds to which it belongs; none for what has no like.</summary>
    static string[]? FamilyOf(FreeBuildFurniture row) => Kinds.ElementAtOrDefault(KindOf(row));

    /// <summary>Every home has something like it.</summary>
    static bool IsHousehold(FreeBuildFurniture row) => FamilyOf(row) is { } family && (family == Lights || family == Resting || family == Kitchen);

    /// <summary>One of them sleeps in itself.</summary>
    static bool IsBed(FreeBuildFurniture row) => UseOf(row) == Bed || row.furnitureAddress.Contains("Bed");

    static string UseOf(FreeBuildFurniture row) => LookOf(row)?.Use ?? "";

    /// <summary>Fewer than several stand together with a piece (a connected component).</summary>
    static bool HasRoomInGroup(FurnitureInfo piece, List<FurnitureInfo> standing)
    {
        List<FurnitureInfo> group = [piece];
        for (var i = 0; i < group.Count; i++)
            foreach (var other in standing)
            {
                if (group.Contains(other) || Gap(group[i].Footprint, other.Footprint) > Company) continue;
                group.Add(other);
                if (group.Count == Several) return false;   // in a full room all of it may hang together
            }
        return true;
    }
}
