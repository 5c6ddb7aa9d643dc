using Engine.Content;
using Engine.Drawing;
using tbl;

// What carpets do to a room. One as large as a floor gives it a theme, and takes the place of the one before.
public sealed partial class HomeScene
{
    /// <summary>Whoever is visited has walls of their own. In the player's home each room has its colours, until a carpet brings others: rather one as large as the floor, and of several the one laid last. The player hears it of a small one, which nobody would think of.</summary>
    void DressWalls(bool isSoft)
    {
        var carpets = host is null ? furnitureInfos.Values.Where(static piece => !IsOutside(piece.Footprint) && piece.Obj.Get<Furniture>() is { Wallpaper: not null }).ToList() : [];
        var decorator = default(FurnitureInfo);
        foreach (var wall in Scenes.FindAll<HomeWall>())
        {
            var room = RoomAt(GetGridPos(wall.Middle).X);
            var carpet = carpets.Where(piece => RoomOf(piece.Footprint) == room).MaxBy(static piece => (piece.Is(kFurnitureTypeFlag.Flooring), piece.itemIndex));
            var (paper, cloth) = carpet?.Obj.Get<Furniture>() is { } look ? (look.Wallpaper, look.Cloth) : (Find(host?.wallpaper), Find(host?.cloth));
            if (wall.Show(wall.IsCloth ? cloth : paper, isSoft) && carpet?.Is(kFurnitureTypeFlag.Flooring) is false && carpet.itemIndex == furnitureInfos.Keys.Max()) decorator = carpet;
        }
        if (Paint is not null)
            foreach (var paint in Paint.Transform.Children) paint.Object.ActiveSelf = FlooringIn(RoomAt(GetGridPos(paint.Position).X)) is null;
        if (isSoft && decorator is not null) LuaService.Instance.FireEvent("WallsPapered", decorator.itemId);

        static Material? Find(string? name) => name is { Length: > 0 } ? Assets.Load<Material>(name) : null;
    }

    internal static bool IsFlooring(int itemId) => RowOf(itemId) is { } row && IsFlooring(row);

    static bool IsFlooring(FreeBuildFurniture row) => Is(row, kFurnitureTypeFlag.Flooring);

    /// <summary>Each room can have a floor and walls of its own. One without comes first, then the one that the player sees, where that isn't all of them, and then the one with the oldest.</summary>
    Footprint RoomForFlooring
    {
        get
        {
            var seen = RoomInView;
            return Rooms.MinBy(room => (FlooringIn(room) is not null, room != seen, FlooringIn(room)?.itemIndex));
        }
    }

    /// <summary>By what the player knows the rooms, from the left to the right: the items of the carpet that is as large as the floor, and of the largest piece that stands there; 0 for a room without.</summary>
    public IEnumerable<(int Floor, int Landmark)> RoomItems => Rooms.Reverse().Select(room => (FlooringIn(room)?.itemId ?? 0, LandmarkOf(room)?.itemId ?? 0));

    FurnitureInfo? LandmarkOf(Footprint room) => Standing().Where(piece => !IsOutside(piece.Footprint) && RoomOf(piece.Footprint) == room).MaxBy(static piece => (piece.Size.X * piece.Size.Y, RowOf(piece.itemId)?.popularity));

    FurnitureInfo? FlooringIn(Footprint room) => furnitureInfos.Values.LastOrDefault(piece => piece.Is(kFurnitureTypeFlag.Flooring) && !IsOutside(piece.Footprint) && RoomOf(piece.Footprint) == room);

    /// <summary>Lays a carpet in the middle of a room, whatever stands there.</summary>
    /// <param name="room">Its number, from the left.</param>
    public Task<bool> LayCarpet(int itemId, int room)
    {
        HomeService.Record.Try(itemId);
        Welcome(itemId);
        return Lay(itemId, Rooms.Reverse().ElementAt(room), isPulled: false);
    }

    Task<bool> Lay(int itemId, Footprint room, bool isPulled)
    {
        var (width, depth) = ParseSize(RowOf(itemId)!.furnitureSize);
        return PutFurniture(itemId, Centred(room, width, depth), 0, isPulled);
    }

    static (int X, int Y) Centred(Footprint room, int width, int depth) => (room.X + (room.Width - width) / 2, Terrace + (room.Depth - Terrace - depth) / 2);

    /// <summary>What is as large as a floor lies in the middle of its room, or where it is put down at the edge of the terrace, out there.</summary>
    void KeepToRoom(FurnitureInfo carpet)
    {
        var place = carpet.Footprint;
        carpet.TopLeft = place.Y < Terrace / 2 ? (AlongTerrace(carpet), 0) : Centred(RoomOf(place), place.Width, place.Depth);
    }

    /// <summary>Out there it lies where it has been put down, or right beside another one of which it would cover less than a half.</summary>
    int AlongTerrace(FurnitureInfo carpet)
    {
        var (place, others) = (carpet.Footprint, furnitureInfos.Values.Where(other => other != carpet && other.Is(kFurnitureTypeFlag.Flooring) && IsOutside(other.Footprint)).Select(static other => other.Footprint).ToList());
        bool IsFree(int x) => x >= 0 && x + place.Width <= Floor.Width && !others.Exists((place with { X = x, Y = 0 }).Overlaps);
        return others.SelectMany(other => (int[])[other.X - place.Width, other.X + other.Width]).Prepend(place.X)
            .Where(x => IsFree(x) && 2 * Math.Abs(x - place.X) < place.Width).OrderBy(x => Math.Abs(x - place.X)).FirstOrDefault(place.X);
    }

    /// <summary>What is as large as a floor takes the place of its like, which goes into the bag.</summary>
    void RollUpBelow(FurnitureInfo carpet)
    {
        if (!carpet.Is(kFurnitureTypeFlag.Flooring)) return;
        foreach (var other in furnitureInfos.Values.ToList())
            if (other != carpet && other.Is(kFurnitureTypeFlag.Flooring) && IsOutside(other.Footprint) == IsOutside(carpet.Footprint) && other.Footprint.Overlaps(carpet.Footprint)) _ = RollUp(other, carpet.itemIndex);
    }

    /// <summary>Where a small carpet lies wholly on the one that is as large as the floor, as near as possible, if it would lie on a part of that.</summary>
    Footprint OntoRug(Footprint carpet)
    {
        if (IsOutside(carpet) || FlooringIn(RoomOf(carpet)) is not { Footprint: var floor } || !floor.Overlaps(carpet)) return carpet;
        var rug = InnerPart(floor);
        return carpet with { X = Within(carpet.X, carpet.Width, rug.X, rug.Width), Y = Within(carpet.Y, carpet.Depth, rug.Y, rug.Depth) };

        static int Within(int at, int size, int from, int room) => Math.Clamp(at, Math.Min(from, from + room - size), Math.Max(from, from + room - size));   // what is too large for it sticks out on both sides
    }

    /// <summary>Small carpets lie in the middle of a room, but beside the picture that one as large as the floor has there.</summary>
    Footprint ForSmall(Footprint room, (int X, int Y) size) =>
        MiddleOf(room, size) is var middle && FlooringIn(room) is { Footprint.X: var left } ? OntoRug(middle with { X = left }) : middle;

    /// <summary>Small carpets that stick out from under a new one, or lie half on it, move onto it, but for those that the player's own hand has placed; what finds no place there beside others goes into the bag.</summary>
    async Task GatherOn(FurnitureInfo rug)
    {
        var small = furnitureInfos.Values.Where(static piece => piece.Is(kFurnitureTypeFlag.Carpet) && !piece.Is(kFurnitureTypeFlag.Flooring)).ToList();
        foreach (var piece in small)
        {
            if (!this.Alive() || IsLocked || !piece.Obj.Alive() || piece == currentSelected || HomeService.Record.IsArranged(piece.itemIndex)) continue;
            var (before, from) = (piece.Copy(), piece.Footprint);
            if (!rug.Footprint.Overlaps(from) || OntoRug(from) == from) continue;
            var others = small.Where(other => other != piece && other.Obj.Alive()).Select(static other => other.Footprint).ToList();
            var free = FreePlaces(from, others, []).Where(InnerPart(rug.Footprint).Contains).Select(static place => (Footprint?)place).MinBy(place => Math.Abs(place!.Value.X - from.X) + Math.Abs(place.Value.Y - from.Y));
            if (free is not { } place) await RollUp(piece, rug.itemIndex);
            else if (await Shift(piece, place.TopLeft, piece.Degree)) Note(before, rug.itemIndex);
        }
    }

    /// <summary>The same below the latest: models come in any order, and an answer of the server may have been lost.</summary>
    void RollUpOlder()
    {
        if (furnitureInfos.Values.Where(static piece => piece.Is(kFurnitureTypeFlag.Flooring)).MaxBy(static piece => piece.itemIndex) is { } latest) RollUpBelow(latest);
    }

    async Task RollUp(FurnitureInfo carpet, int newer)
    {
        var before = carpet.Copy();
        if (!await Pack(carpet.itemIndex)) return;   // without waiting for what is being put down: that waits for this
        Note(before, newer);
        if (carpet.Is(kFurnitureTypeFlag.Flooring)) LuaService.Instance.FireEvent("CarpetRolledUp", carpet.itemId);
        else LuaService.Instance.FireEvent("PiecesMadeWay", $"{carpet.itemId}");
    }
}
