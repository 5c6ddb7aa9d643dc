using System.Text;
using Google.Protobuf;
using Pb;
using Protocol;
using Server.Design;
using Server.Players;

namespace Server.Features;

/// <summary>Leads players to the home of somebody else on this server, or to a built-in one while nobody there has furnished.</summary>
static class Visits
{
    const int PlayersCharacter = 2004;

    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGameJumpSceneReq, static turn => turn.FindNeighbour() is { } host ? HomeOf(host, turn) : BuiltInHome(turn)),
    ];

    /// <summary>The host's game may have told anything: guests hear of no more than a home can be, which fits into a frame.</summary>
    static IMessage HomeOf(Player host, Turn turn)
    {
        const int longestName = 14, mostWorn = 20;   // as many letters as the game lets people type, and more than anybody wears
        var outfit = host.Clothes.Data.FirstOrDefault(static worn => worn.AvataId == PlayersCharacter);
        return new GameJumpSceneRsp
        {
            Name = string.Concat(host.Name.EnumerateRunes().Where(static letter => !Rune.IsControl(letter)).Take(longestName)),
            Grade = turn.Tables.Popularity[host.Popularity.CurrentGrade]?.Level ?? 1,
            Builds = { Furniture(host, turn) },
            Items = { outfit is null ? [] : [Outfit(outfit.Data.Where(worn => turn.Tables.Clothes[worn.CId] is not null).Take(mostWorn))] },
        };
    }

    /// <summary>What is known and stands within the home, on the floor or on something that does.</summary>
    static IEnumerable<BuildingInfo> Furniture(Player host, Turn turn)
    {
        var standing = new HashSet<int> { Room.None };
        foreach (var piece in host.Home)
        {
            if (!Homes.IsFurniture(turn, piece.Itemid) || !Homes.IsWithin(turn, piece) || !standing.Contains(piece.ParentIndex)) continue;
            if (standing.Add(piece.Index)) yield return ((IPlacedFurniture)piece).As<BuildingInfo>();   // without what else the message may carry
        }
    }

    static GameAvataClothData Outfit(IEnumerable<GameClothData> worn) =>
        new() { AvataId = PlayersCharacter, Data = { worn.Select(static thing => new GameClothData { CId = thing.CId, TId = thing.TId }) } };

    static IMessage BuiltInHome(Turn turn)
    {
        var hosts = turn.Tables.Homes.Rows.Where(static home => home.Id != TableHomeOf.Beginners).ToList();
        var home = hosts[Random.Shared.Next(hosts.Count)];
        return new GameJumpSceneRsp { Name = home.Owner, Grade = home.Grade, Builds = { home.Layout() }, Items = { Outfit(home.Clothes.Select(static worn => new GameClothData { CId = worn })) } };
    }
}
