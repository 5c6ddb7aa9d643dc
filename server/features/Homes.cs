using Google.Protobuf;
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>The player's furniture: how much of it they own, where it stands in their home, and what two of a kind become.</summary>
/// <remarks>Who asks for something that can't be is refused, and nothing has changed.</remarks>
static class Homes
{
    const int MostMerges = 100;   // an answer must tell of each; who has more asks again

    public static readonly Route[] Routes =
    [
        Route.Look<GameGetBagItemInfoReq>(MSGID.CsGameGetBagItemInfoReq, static (turn, asked) => new GameGetBagItemInfoRsp { Items = { Bag(turn, asked.Type) } }),
        Route.Pull(MSGID.CsGameGetBuildingInfoReq, static turn => new GameGetBuildingInfoRsp { Builds = { turn.Player.Home } }),
        Route.Act<GamePutBuildingToRoomReq>(MSGID.CsGamePutBuildingToRoomReq, Put),
        Route.Act<GameTakeBuildingToBagReq>(MSGID.CsGameTakeBuildingToBagReq, TakeBack),
        Route.Act<GameCombineItemReq>(MSGID.ScGameCombineItemReq, Merge),
    ];

    /// <param name="type">A type of items; 0 for all.</param>
    static IEnumerable<ItemInfo> Bag(Turn turn, int type) =>
        Describe(turn, turn.Player.Items.Keys.Order()).Where(item => item.Itemnum > 0 && (type == 0 || item.Itemtype == type));

    static IEnumerable<ItemInfo> Describe(Turn turn, IEnumerable<int> items)
    {
        var (left, room) = (Parcels.Left(turn), new Room(turn.Player));
        return items.Distinct().Select(item => new ItemInfo
        {
            Guuid = item, Itemid = item, Itemtype = turn.Tables.Items[item]?.ItemType ?? 0, Itemnum = left.GetValueOrDefault(item), Inuse = room.Placed(item),
        });
    }

    static IMessage Put(Turn turn, GamePutBuildingToRoomReq asked)
    {
        var room = new Room(turn.Player);
        foreach (var put in asked.Datas)
        {
            var piece = put.Index == Room.None ? Unpack(turn, room, put.Itemid) : room[put.Index];
            piece.CoordinateX = put.CoordinateX;
            piece.CoordinateY = put.CoordinateY;
            piece.Rotation = put.Rotation;
            piece.ParentIndex = put.ParentIndex;
            piece.ParentId = put.ParentId;
            put.Index = piece.Index;
            if (piece.Itemid != put.Itemid || !IsWithin(turn, piece)) throw new InvalidDataException($"Piece {piece.Index} is another one, or would stand outside of the home.");
        }
        Keep(turn, room);
        return new GamePutBuildingToRoomRsp { Datas = { asked.Datas } };
    }

    static BuildingInfo Unpack(Turn turn, Room room, int item)
    {
        var piece = new BuildingInfo { Index = turn.Player.LastPiece + 1, Itemid = item };
        return IsFurniture(turn, item) && room.Add(piece) ? piece : throw new InvalidDataException($"No furniture {item} can be placed.");
    }

    public static bool IsFurniture(Turn turn, int item) => turn.Tables.Items[item]?.ItemType == 7;

    /// <summary>Whether the furniture stands on the cells of a home.</summary>
    public static bool IsWithin(Turn turn, BuildingInfo piece)
    {
        var (width, depth) = piece.ParentIndex == Room.None ? turn.Tables.SizeOf(piece.Itemid) : (1, 1);   // some small things were smaller when they were put on their table
        if (piece.Rotation % 2 != 0) (width, depth) = (depth, width);
        return piece is { Rotation: >= 0 and <= 3, CoordinateX: >= 0, CoordinateY: >= 0 }
            && piece.CoordinateX <= turn.Tables.HomeWidth - width && piece.CoordinateY <= turn.Tables.HomeDepth - depth;
    }

    /// <summary>After every change the player hears how popular the home is.</summary>
    static void Keep(Turn turn, Room room)
    {
        room.Keep();
        Popularity.Tell(turn);
    }

    /// <summary>The game returns the home as it knows it; none when it knows nothing. What the player doesn't own any more doesn't stand there.</summary>
    public static void TakeOver(Turn turn, GameGetBuildingInfoRsp? told)
    {
        var pieces = (told?.Builds ?? turn.Player.Home).ToList();
        turn.Player.Home.Clear();
        var room = new Room(turn.Player);
        foreach (var piece in pieces)
            if (room.Add(piece)) room.FindFloor(piece);   // what carries it has come before
        room.Keep();
        turn.Player.Admire();   // the game has counted its fans
        Popularity.Tell(turn);
    }

    static IMessage TakeBack(Turn turn, GameTakeBuildingToBagReq asked)
    {
        var room = new Room(turn.Player);
        var taken = asked.Indexs.Distinct().Select(index => room[index]).ToList();
        room.Remove(taken);
        Keep(turn, room);
        return new GameTakeBuildingToBagRsp { Builds = { taken }, Items = { Describe(turn, taken.Select(static piece => piece.Itemid)) } };
    }

    /// <summary>The dragged copy and the one that it was dropped on become one; without any, all pairs do that don't stand in the home.</summary>
    static IMessage Merge(Turn turn, GameCombineItemReq asked)
    {
        var (answer, room) = (new GameCombineItemRsp(), new Room(turn.Player));
        if (asked.Data is [var dragged, var target]) answer.ReturnData.Add(Merge(turn, room, target, dragged));
        else if (asked.Data.Count > 0) throw new InvalidDataException("Two become one, not more and not fewer.");
        else answer.ReturnData.AddRange(MergeAll(turn, room).Take(MostMerges));
        Keep(turn, room);

        answer.AddItems.AddRange(Describe(turn, answer.ReturnData.Select(static merge => merge.Produce.ItemId)));
        answer.ReduceItems.AddRange(Describe(turn, answer.ReturnData.Select(static merge => merge.Consume[0].ItemId)));
        answer.Data.AddRange(turn.Player.Home.Select(static piece => ((IPlacedFurniture)piece).As<PutBuildingUpInfo>()));
        return answer;
    }

    static IEnumerable<GameCombineReturn> MergeAll(Turn turn, Room room)
    {
        var kinds = new Queue<int>(turn.Player.Items.Keys.Order());
        while (kinds.TryDequeue(out var item))
        {
            if (room.Free(item) < 2 || Finer(turn, item) == 0) continue;
            kinds.Enqueue(Finer(turn, item));   // what has been made may have its like, too
            while (room.Free(item) >= 2) yield return Merge(turn, room, new() { ItemId = item }, new() { ItemId = item });
        }
    }

    static int Finer(Turn turn, int item) => turn.Tables.FurnitureOf(item)?.NextLevelId ?? 0;

    /// <summary>A copy that stands in the home hands its place on, and rather one on a table than one on the floor.</summary>
    static GameCombineReturn Merge(Turn turn, Room room, GameCombine first, GameCombine second)
    {
        var (item, finer) = (first.ItemId, Finer(turn, first.ItemId));
        var used = (first.IsUsed ? 1 : 0) + (second.IsUsed ? 1 : 0);
        if (second.ItemId != item || finer == 0 || room.Placed(item) < used || room.Free(item) < 2 - used) throw new InvalidDataException($"Furniture {item} and {second.ItemId} can't be merged.");

        var copies = used > 0 ? room.All(item).OrderBy(static piece => piece.ParentIndex == Room.None).ToList() : [];
        if (used == 2) room.Remove([copies[^1]]);
        if (used > 0) room.Replace(copies[0], finer);
        Goods.Grant(turn, item, -2);
        Goods.Grant(turn, finer, 1);
        return new() { Consume = { first, second }, Produce = new() { ItemId = finer, IsUsed = used > 0 } };
    }
}
