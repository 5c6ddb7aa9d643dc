using Google.Protobuf;
using Pb;
using Protocol;
using Server.Design;
using Server.Players;

namespace Server.Features;

/// <summary>The player's furniture: how much of it they own, where it stands in their home, what two of a kind become, and the homes of others.</summary>
/// <remarks>Who asks for something that can't be is refused, and nothing has changed.</remarks>
static class Homes
{
    const int Furniture = 7, None = -1, Visited = 2004;

    public static readonly Route[] Routes =
    [
        Route.Look<GameGetBagItemInfoReq>(MSGID.CsGameGetBagItemInfoReq, static (turn, asked) => new GameGetBagItemInfoRsp { Items = { Bag(turn, asked.Type) } }),
        Route.Pull(MSGID.CsGameGetBuildingInfoReq, static turn => new GameGetBuildingInfoRsp { Builds = { turn.Player.Home } }),
        Route.Act<GamePutBuildingToRoomReq>(MSGID.CsGamePutBuildingToRoomReq, Put),
        Route.Act<GameTakeBuildingToBagReq>(MSGID.CsGameTakeBuildingToBagReq, TakeBack),
        Route.Act<GameCombineItemReq>(MSGID.ScGameCombineItemReq, Merge),
        Route.Act<GameJumpSceneReq>(MSGID.CsGameJumpSceneReq, static (turn, _) => Visit(turn)),
    ];

    /// <param name="type">A type of items; 0 for all.</param>
    static IEnumerable<ItemInfo> Bag(Turn turn, int type) =>
        from item in turn.Player.Items
        where Parcels.Left(turn, item.Key) > 0 && (type == 0 || turn.Tables.Items[item.Key]?.ItemType == type)
        orderby item.Key
        select Describe(turn, item.Key);

    static ItemInfo Describe(Turn turn, int item) => new()
    {
        Guuid = item, Itemid = item, Itemtype = turn.Tables.Items[item]?.ItemType ?? 0,
        Itemnum = Parcels.Left(turn, item), Inuse = Placed(turn, item),
    };

    static int Placed(Turn turn, int item) => turn.Player.Home.Count(piece => piece.Itemid == item);

    static int Free(Turn turn, int item) => turn.Player.Items.GetValueOrDefault(item) - Placed(turn, item);

    static IMessage Put(Turn turn, GamePutBuildingToRoomReq asked)
    {
        foreach (var put in asked.Datas)
        {
            var piece = put.Index == None ? Unpack(turn, put.Itemid) : turn.Player.Home.First(piece => piece.Index == put.Index && piece.Itemid == put.Itemid);
            (piece.CoordinateX, piece.CoordinateY, piece.Rotation, piece.ParentIndex, piece.ParentId) = (put.CoordinateX, put.CoordinateY, put.Rotation, put.ParentIndex, put.ParentId);
            put.Index = piece.Index;
            if (!IsWithin(turn, piece)) throw new InvalidDataException($"Piece {piece.Index} would stand outside of the home.");
        }
        Settle(turn);
        return new GamePutBuildingToRoomRsp { Datas = { asked.Datas } };
    }

    static BuildingInfo Unpack(Turn turn, int item)
    {
        if (turn.Tables.Items[item]?.ItemType != Furniture || Free(turn, item) < 1) throw new InvalidDataException($"There is no furniture {item} left to place.");
        var piece = new BuildingInfo { Index = ++turn.Player.LastPiece, Itemid = item };
        turn.Player.Home.Add(piece);
        return piece;
    }

    static bool IsWithin(Turn turn, BuildingInfo piece)
    {
        var (width, depth) = turn.Tables.SizeOf(piece.Itemid);
        if (piece.Rotation % 2 != 0) (width, depth) = (depth, width);
        return piece is { Rotation: >= 0 and <= 3, CoordinateX: >= 0, CoordinateY: >= 0 }
            && piece.CoordinateX <= turn.Tables.HomeWidth - width && piece.CoordinateY <= turn.Tables.HomeDepth - depth;
    }

    /// <summary>After every change: what carries something comes before it, and the player hears how popular the home is.</summary>
    static void Settle(Turn turn)
    {
        var pieces = turn.Player.Home.ToDictionary(static piece => piece.Index);
        var sorted = pieces.Values.OrderBy(Height).ToList();
        turn.Player.Home.Clear();
        turn.Player.Home.AddRange(sorted);
        Popularity.Tell(turn);

        int Height(BuildingInfo piece)
        {
            var height = 0;
            for (; piece.ParentIndex != None; height++)
            {
                if (height > pieces.Count) throw new InvalidDataException($"Piece {piece.Index} would stand on itself.");
                if (!pieces.TryGetValue(piece.ParentIndex, out var below) || below.Itemid != piece.ParentId) throw new InvalidDataException($"Piece {piece.Index} would stand on nothing.");
                piece = below;
            }
            return height;
        }
    }

    /// <summary>The game returns the home as it knows it; none when it knows nothing. What the player doesn't own any more doesn't stand there.</summary>
    public static void TakeOver(Turn turn, GameGetBuildingInfoRsp? told)
    {
        var player = turn.Player;
        if (told is not null)
        {
            player.Home.Clear();
            player.Home.AddRange(told.Builds);
            player.LastPiece = Math.Max(player.LastPiece, told.Builds.Select(static piece => piece.Index).DefaultIfEmpty().Max());
        }
        while (player.Home.LastOrDefault(piece => Free(turn, piece.Itemid) < 0) is { } missing) Remove(turn, missing);
        Settle(turn);
    }

    static IMessage TakeBack(Turn turn, GameTakeBuildingToBagReq asked)
    {
        var taken = asked.Indexs.Select(index => turn.Player.Home.First(piece => piece.Index == index)).ToList();
        foreach (var piece in taken) Remove(turn, piece);
        Settle(turn);
        return new GameTakeBuildingToBagRsp { Builds = { taken }, Items = { taken.Select(static piece => piece.Itemid).Distinct().Select(item => Describe(turn, item)) } };
    }

    /// <summary>What stood on it stands on the floor then.</summary>
    static void Remove(Turn turn, BuildingInfo piece)
    {
        turn.Player.Home.Remove(piece);
        foreach (var carried in turn.Player.Home.Where(other => other.ParentIndex == piece.Index)) carried.ParentIndex = carried.ParentId = None;
    }

    /// <summary>The dragged copy and the one that it was dropped on become one; without any, all pairs do that don't stand in the home.</summary>
    static IMessage Merge(Turn turn, GameCombineItemReq asked)
    {
        var answer = new GameCombineItemRsp();
        if (asked.Data is [var dragged, var target]) answer.ReturnData.Add(Merge(turn, target, dragged));
        else if (asked.Data.Count > 0) throw new InvalidDataException("Two become one, not more and not fewer.");
        else
            while (turn.Player.Items.Keys.FirstOrDefault(item => Finer(turn, item) != 0 && Free(turn, item) >= 2) is not 0 and var item)   // what has been made may have its like, too
                answer.ReturnData.Add(Merge(turn, new() { ItemId = item }, new() { ItemId = item }));
        Settle(turn);

        answer.AddItems.AddRange(answer.ReturnData.Select(static merge => merge.Produce.ItemId).Distinct().Select(item => Describe(turn, item)));
        answer.ReduceItems.AddRange(answer.ReturnData.Select(static merge => merge.Consume[0].ItemId).Distinct().Select(item => Describe(turn, item)));
        answer.Data.AddRange(turn.Player.Home.Select(static piece => ((IPlacedFurniture)piece).As<PutBuildingUpInfo>()));
        return answer;
    }

    static int Finer(Turn turn, int item) => turn.Tables.FurnitureOf(item)?.NextLevelId ?? 0;

    /// <summary>A copy that stands in the home hands its place on.</summary>
    static GameCombineReturn Merge(Turn turn, GameCombine first, GameCombine second)
    {
        var (item, finer) = (first.ItemId, Finer(turn, first.ItemId));
        var used = (first.IsUsed ? 1 : 0) + (second.IsUsed ? 1 : 0);
        if (second.ItemId != item || finer == 0 || Placed(turn, item) < used || Free(turn, item) < 2 - used) throw new InvalidDataException($"Furniture {item} and {second.ItemId} can't be merged.");

        if (used == 2) Remove(turn, turn.Player.Home.Last(piece => piece.Itemid == item));
        if (used > 0)
        {
            var place = turn.Player.Home.First(piece => piece.Itemid == item);
            place.Itemid = finer;
            foreach (var carried in turn.Player.Home.Where(other => other.ParentIndex == place.Index)) carried.ParentId = finer;
        }
        turn.Player.Items[item] -= 2;
        turn.Player.Items[finer] = turn.Player.Items.GetValueOrDefault(finer) + 1;
        return new() { Consume = { first, second }, Produce = new() { ItemId = finer, IsUsed = used > 0 } };
    }

    /// <summary>The homes of others come in turn.</summary>
    static IMessage Visit(Turn turn)
    {
        var others = turn.Tables.Homes.Rows.Where(static home => home.Id != TableHomeOf.Beginners).ToList();
        var home = others[turn.Player.Visits++ % others.Count];
        return new GameJumpSceneRsp
        {
            Name = home.Owner, Grade = home.Grade, Builds = { home.Layout() },
            Items = { new GameAvataClothData { AvataId = Visited, Data = { home.Clothes.Select(static worn => new GameClothData { CId = worn }) } } },
        };
    }
}
