/*
 * Tests whose home a visitor is shown and how much of an uploaded home survives. The constructor
 * writes two homes: the first is what a player begins with, the second, Hazel's, is shown while
 * nobody else has furnished. Tests change a home through the messages a game sends, visit it from
 * another device, and compare it as one line made by Words.
 */
using Pb;
using Protocol;
using tbl;
using Xunit;

namespace Tests.Servers;

/// <summary>The homes that players are shown when they visit somebody.</summary>
public class VisitTests : ServerTest
{
    const int Chair = 9101, Dress = 22001, PlayersCharacter = 2004;

    public VisitTests()
    {
        // The server is already running by now, which does no harm as tables are read only when
        // the first player asks.
        Write(new ItemBase { id = Chair, item_type = 7, item_extents = { Chair } });
        Write(new FreeBuildFurniture { id = Chair, furnitureSize = "2*2" });
        Write(new ClothingConfig { id = Dress });
        Write(
            new TableHomeOf { id = 1, bag = { Chair }, pieces = { new HomePiece { item = Chair } } },
            new TableHomeOf { id = 2, owner = "Hazel", grade = 7, pieces = { new HomePiece { item = Chair }, new HomePiece { item = Chair, x = 4, on = 1 } }, clothes = { Dress } });
    }

    static string Visit(Caller game) => Words(game.Ask<GameJumpSceneRsp>(MSGID.CsGameJumpSceneReq));

    /// <summary>
    /// Gives name, grade, places and clothes, such as "Hazel 7: 0,0 4,0 in 22001", so that one
    /// comparison covers them all.
    /// </summary>
    static string Words(GameJumpSceneRsp home) =>
        $"{home.Name} {home.Grade}: {string.Join(' ', home.Builds.Select(static piece => $"{piece.CoordinateX},{piece.CoordinateY}"))} in {string.Join(' ', home.Items.SelectMany(static outfit => outfit.Data).Select(static worn => worn.CId))}";

    [Fact]
    public void Who_has_furnished_is_visited_by_the_other_players_and_never_by_themselves()
    {
        const string builtIn = "Hazel 7: 0,0 4,0 in 22001";
        Caller first = Play("first"), second = Play("second"), third = Play("third");
        Assert.Equal(builtIn, Visit(first));

        second.Tell(1, MSGID.CsGameSelectAngleAndNameReq, new GameSelectAngleAndNameReq { Name = "Ida" });
        // The clothes of character 2021 must not appear in the home; only those of the player's
        // character do.
        second.Tell(2, MSGID.CsGameClothDataUploadReq, new GameClothDataUploadReq
        {
            Data = { new GameAvataClothData { AvataId = 2021, Data = { new GameClothData { CId = 1 } } }, new GameAvataClothData { AvataId = PlayersCharacter, Data = { new GameClothData { CId = Dress } } } },
        });
        second.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { new PutBuildingUpInfo { Index = -1, Itemid = Chair, CoordinateX = 8, ParentIndex = -1, ParentId = -1 } } });
        second.Next();   // how popular the home is now
        // Repeated so that a choice by chance would show itself. Second is the only one who has
        // furnished, so she still gets the built-in home, while the others get hers.
        for (var time = 0; time < 20; time++)
            Assert.Equal(("Ida 1: 0,0 8,0 in 22001", builtIn, "Ida 1: 0,0 8,0 in 22001"), (Visit(first), Visit(second), Visit(third)));
    }

    [Fact]
    public void Whatever_a_game_makes_up_its_player_can_be_visited()
    {
        const int madeUp = 12345, crowd = 590;
        var culprit = Play("culprit");
        culprit.Tell(1, MSGID.CsGameSelectAngleAndNameReq, new GameSelectAngleAndNameReq { Name = "\n" + new string('n', 9000) });
        culprit.Tell(2, MSGID.CsGamePlayerUploadReq, new GamePlayerUploadReq
        {
            Bag = new() { Data = { new OffLineBagInfo { ItemId = Chair, ItemNum = 9999 }, new OffLineBagInfo { ItemId = madeUp, ItemNum = 1 } } },
            Popularity = new() { CurrentGrade = int.MaxValue },
            Home = new()
            {
                Builds =
                {
                    Piece(1, x: 5), Piece(2, x: -1), Piece(3, x: 63), Piece(4, x: 6, on: 2), Piece(5, x: 7, on: 1), Piece(6, x: 8, item: madeUp),
                    Enumerable.Range(0, crowd).Select(static i => Piece(int.MinValue + i, x: 9)),   // such numbers take the most room
                },
            },
        });
        culprit.Tell(3, MSGID.CsGameClothDataUploadReq, new GameClothDataUploadReq
        {
            Data = { new GameAvataClothData { AvataId = PlayersCharacter, Data = { new GameClothData { CId = 1 }, Enumerable.Repeat(new GameClothData { CId = Dress, TId = -1 }, 1000) } } },
        });

        var home = Play("guest").Ask<GameJumpSceneRsp>(MSGID.CsGameJumpSceneReq);
        // Two of the six single pieces and the whole crowd remain, 592 in all.
        Assert.Equal(2 + crowd, home.Builds.Count);
        // The unknown garment is dropped and the thousand dresses are cut to 20.
        Assert.Equal(20, home.Items[0].Data.Count);
        while (home.Builds.Count > 3) home.Builds.RemoveAt(3);
        while (home.Items[0].Data.Count > 1) home.Items[0].Data.RemoveAt(1);
        // Piece 5, at 7,0, is not among the first three, as pieces standing on others come after
        // those on the floor. The line break in the name is gone, and the grade is 1 again.
        Assert.Equal("nnnnnnnnnnnnnn 1: 5,0 9,0 9,0 in 22001", Words(home));

        // A parent of -1 means the floor; any other parent is taken to be a chair.
        static BuildingInfo Piece(int index, int x, int on = -1, int item = Chair) =>
            new() { Index = index, Itemid = item, CoordinateX = x, ParentIndex = on, ParentId = on == -1 ? -1 : Chair };
    }
}
