/*
 * Checks what the server does with a player's furniture: the first home, moves, merges, popularity
 * and its rewards, and homes uploaded by a game. Each test writes tables, enters with Play, sends
 * requests and compares what the server answers, often as the strings made by Home and Bag. Tables
 * are written before the first Play or are followed by a Restart. A change to the home also brings
 * a notice after the answer, which tests take with Next before they ask on over the same
 * connection.
 */
using Pb;
using Protocol;
using tbl;
using Xunit;

namespace Tests.Servers;

/// <summary>The furniture that the server keeps: where it comes from, and that none gets lost.</summary>
public class HomeServerTests : ServerTest
{
    const int Chair = 9101, Armchair = 9107, Throne = 9108;

    /// <summary>
    /// A player begins with one chair in the bag and one standing at 3,4. Two chairs merge into a
    /// throne, which leads to nothing further. The popularities 5 and 27 are what the sums in the
    /// tests below rest on.
    /// </summary>
    void Furnish()
    {
        Write(new ItemBase { id = Chair, item_type = 7, item_extents = { Chair } }, new ItemBase { id = Throne, item_type = 7, item_extents = { Throne } });
        Write(new FreeBuildFurniture { id = Chair, furnitureSize = "2*2", popularity = 5, nextLevelId = Throne }, new FreeBuildFurniture { id = Throne, furnitureSize = "2*2", popularity = 27 });
        Write(new TableHomeOf { id = 1, bag = { Chair }, pieces = { new HomePiece { item = Chair, x = 3, y = 4 } } });
    }

    static string Home(Caller game) => string.Join(' ', game.Ask<GameGetBuildingInfoRsp>(MSGID.CsGameGetBuildingInfoReq).Builds.Select(static piece => $"{piece.Itemid}@{piece.CoordinateX},{piece.CoordinateY}"));

    /// <summary>
    /// Counts all that is owned, standing pieces included, so taking a chair down or putting it up
    /// leaves this string as it is.
    /// </summary>
    static string Bag(Caller game) => string.Join(' ', game.Ask<GameGetBagItemInfoRsp>(MSGID.CsGameGetBagItemInfoReq, new GameGetBagItemInfoReq { Type = 7 }).Items.Select(static item => $"{item.Itemid}:{item.Itemnum}"));

    [Fact]
    public void Who_played_before_there_were_homes_gets_one_with_the_first_furniture_and_only_once()
    {
        // No furniture table exists yet, so this makes a player without a home; the home comes
        // with the Play after the Restart.
        Play();
        Furnish();
        Restart();
        var game = Play();
        Assert.Equal(($"{Chair}@3,4", $"{Chair}:2"), (Home(game), Bag(game)));
        // An emptied home must not pass for one that was never given: after the next Restart it is
        // still empty, and there are two chairs, not four.
        game.Ask<GameTakeBuildingToBagRsp>(MSGID.CsGameTakeBuildingToBagReq, new GameTakeBuildingToBagReq { Indexs = { 1 } });
        Restart();
        game = Play();
        Assert.Equal(("", $"{Chair}:2"), (Home(game), Bag(game)));
    }

    [Fact]
    public void When_homes_grow_on_the_left_and_at_the_front_everything_stays_where_it_stands()
    {
        Furnish();
        Write(new ConstTable { id = "home_width", val = "24" }, new ConstTable { id = "home_depth", val = "32" });
        Play();
        // The home grows by 20 in width and 10 in depth, so 3,4 becomes 23,14.
        Write(new ConstTable { id = "home_width", val = "44" }, new ConstTable { id = "home_depth", val = "42" });
        Restart();
        var game = Play();
        Assert.Equal($"{Chair}@23,14", Home(game));
        // Index 1 names the piece that already stands there, so no second chair appears. Once
        // stored in the measure of the grown home, it must not be shifted again to 43,24 by the
        // next Restart.
        game.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { new PutBuildingUpInfo { Index = 1, Itemid = Chair, CoordinateX = 23, CoordinateY = 14, ParentIndex = -1, ParentId = -1 } } });
        Restart();
        Assert.Equal($"{Chair}@23,14", Home(Play()));
    }

    [Fact]
    public void A_server_that_has_lost_a_home_gets_it_back_without_what_the_player_no_longer_owns()
    {
        Furnish();
        // Two chairs are told to stand but one is owned, so index 9 stays and index 11 is dropped.
        // A CoordinateY that is left out reads as 0.
        Play().Tell(7, MSGID.CsGamePlayerUploadReq, new GamePlayerUploadReq
        {
            Bag = new() { Data = { new OffLineBagInfo { ItemId = Chair, ItemNum = 1 }, new OffLineBagInfo { ItemId = Throne, ItemNum = 1 } } },
            Popularity = new() { AllPopularity = 32, CurrentGrade = 1 },
            Home = new()
            {
                Builds =
                {
                    new BuildingInfo { Index = 8, Itemid = Throne, CoordinateX = 6, ParentIndex = -1, ParentId = -1 },
                    new BuildingInfo { Index = 9, Itemid = Chair, CoordinateX = 1, ParentIndex = -1, ParentId = -1 },
                    new BuildingInfo { Index = 11, Itemid = Chair, CoordinateX = 9, ParentIndex = -1, ParentId = -1 },
                },
            },
        });
        var game = Play();
        Assert.Equal(($"{Throne}@6,0 {Chair}@1,0", $"{Chair}:1 {Throne}:1"), (Home(game), Bag(game)));
        Assert.Equal(32, game.Ask<GamePullItemChapterPopularityRsp>(MSGID.CsGamePullItemChapterPopularityReq).Data.AllPopularity);   // their fans are known already
    }

    [Fact]
    public void Fame_brings_each_present_once()
    {
        Furnish();
        Write(new TableRewardGroup { id = 31, type = "", ItemIds = { Throne }, ItemCounts = { "1" } });
        // The first chair's 5 is below the 8 that level 1 needs. A second chair makes it 10, which
        // reaches level 2 and opens its reward group 31.
        Write(new PopularityLevel { level = 1, needExp = 8 }, new PopularityLevel { level = 2, needExp = 99, type = 1, itemid = 31 }, new PopularityLevel { level = 3 });
        var game = Play();
        Assert.Equal(5, game.Ask<GamePullItemChapterPopularityRsp>(MSGID.CsGamePullItemChapterPopularityReq).Data.AllPopularity);
        game.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { new PutBuildingUpInfo { Index = -1, Itemid = Chair, ParentIndex = -1, ParentId = -1 } } });
        var news = (GameNotifyBuildingInfoChangeRsp)game.Next()!.MsgData!;
        Assert.Equal((10, 5, 2, 2), (news.All, news.Add, news.Level, Assert.Single(news.FetchId)));

        game.Ask<GameFetchPopularityRewardRsp>(MSGID.CsGameFetchPopularityRewardReq, new GameFetchPopularityRewardReq { GradeId = 2 });
        // The first request uses the reward up, so a second one fails, although the throne enters
        // the bag only with the GameParcelTakenReq below.
        Assert.NotEqual(0, game.Ask(MSGID.CsGameFetchPopularityRewardReq, new GameFetchPopularityRewardReq { GradeId = 2 })!.ErrorCode);
        Assert.Equal($"{Chair}:2", Bag(game));   // until the game has it
        game.Tell(1, MSGID.CsGameParcelTakenReq, new GameParcelTakenReq { Parcel = new() { Data = { new OffLineBagInfo { ItemId = Throne, ItemNum = 1 } } } });
        Assert.Equal($"{Chair}:2 {Throne}:1", Bag(game));
    }

    [Fact]
    public void What_two_become_rather_stays_on_a_table_than_on_the_floor()
    {
        Furnish();
        Write(new TableHomeOf { id = 1, bag = { Chair }, pieces = { new HomePiece { item = Chair, x = 3, y = 4 }, new HomePiece { item = Armchair, x = 9, y = 9 } } });
        var game = Play();
        // Index -1 puts up a new piece from the bag; ParentIndex 2 is the armchair, the second
        // piece of the home written above.
        game.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { new PutBuildingUpInfo { Index = -1, Itemid = Chair, CoordinateX = 9, CoordinateY = 9, ParentIndex = 2, ParentId = Armchair } } });
        _ = game.Next();   // the home is better known
        // IsUsed asks for standing chairs. One is on the floor at 3,4 and one on the armchair at
        // 9,9, and the throne takes the place of the latter. An entry names the item and not the
        // piece, so the same one serves twice.
        var standing = new GameCombine { ItemId = Chair, IsUsed = true };
        game.Ask<GameCombineItemRsp>(MSGID.ScGameCombineItemReq, new GameCombineItemReq { Data = { standing, standing } });
        _ = game.Next();
        Assert.Equal($"{Armchair}@9,9 {Throne}@9,9", Home(game));
    }

    [Fact]
    public void Who_tidies_up_keeps_their_fans_and_new_pieces_bring_all_of_theirs()
    {
        Furnish();
        var game = Play();
        // Popularity follows the most pieces of a kind that have stood, not what stands now. The
        // first chair may go and return for nothing, the second adds 5, and merging both takes
        // nothing away, so the throne makes 10 + 27 = 37.
        Assert.Equal((5, 0), Fame(() => game.Ask<GameTakeBuildingToBagRsp>(MSGID.CsGameTakeBuildingToBagReq, new GameTakeBuildingToBagReq { Indexs = { 1 } })));
        Assert.Equal((5, 0), Fame(() => Place(0)));
        Assert.Equal((10, 5), Fame(() => Place(4)));   // the second one stood nowhere before
        Assert.Equal((10, 0), Fame(() => game.Ask<GameTakeBuildingToBagRsp>(MSGID.CsGameTakeBuildingToBagReq, new GameTakeBuildingToBagReq { Indexs = { 2, 3 } })));
        Assert.Equal((10, 0), Fame(() => game.Ask<GameCombineItemRsp>(MSGID.ScGameCombineItemReq, new GameCombineItemReq { Data = { new GameCombine { ItemId = Chair }, new GameCombine { ItemId = Chair } } })));
        Assert.Equal((37, 27), Fame(() => Place(0, Throne)));

        void Place(int x, int item = Chair) => game.Ask<GamePutBuildingToRoomRsp>(MSGID.CsGamePutBuildingToRoomReq, new GamePutBuildingToRoomReq { Datas = { new PutBuildingUpInfo { Index = -1, Itemid = item, CoordinateX = x, ParentIndex = -1, ParentId = -1 } } });

        (int All, int Add) Fame(Action change)
        {
            change();
            var news = (GameNotifyBuildingInfoChangeRsp)game.Next()!.MsgData!;
            return (news.All, news.Add);
        }
    }

    /// <summary>A game that makes things up: the server would merge them for hours.</summary>
    [Fact]
    public void Nobody_can_tell_of_more_than_the_server_can_deal_with()
    {
        Furnish();
        Write(new FreeBuildFurniture { id = Chair, furnitureSize = "2*2", nextLevelId = Throne }, new FreeBuildFurniture { id = Throne, furnitureSize = "2*2" });
        var game = Play();
        game.Tell(1, MSGID.CsGamePlayerUploadReq, new GamePlayerUploadReq { Bag = new() { Data = { new OffLineBagInfo { ItemId = Chair, ItemNum = int.MaxValue }, new OffLineBagInfo { ItemId = Throne, ItemNum = 1 } } } });
        game.Next();   // how popular the home is now
        // An empty request merges what lies in the bag, here stopped at 100 merges. The told
        // int.MaxValue chairs were cut to 1,000,000,000; 200 of them go, and 1 throne becomes 101.
        Assert.Equal(100, game.Ask<GameCombineItemRsp>(MSGID.ScGameCombineItemReq, new GameCombineItemReq()).ReturnData.Count);
        game.Next();
        Assert.Equal($"{Chair}:{1_000_000_000 - 200} {Throne}:101", Bag(game));

        // Each piece names the one before it as its parent. The upload is acknowledged, but 600
        // pieces are kept; the bag holds far more chairs, so ownership is not what limits them.
        var pieces = Enumerable.Range(1, 1500).Select(static i => new BuildingInfo { Index = i, Itemid = Chair, ParentIndex = i - 1, ParentId = Chair });   // a tower
        Assert.Equal(2, ((GameOfflineCommRsp)game.Tell(2, MSGID.CsGamePlayerUploadReq, new GamePlayerUploadReq { Home = new() { Builds = { pieces } } })!.MsgData!).Syncid);
        game.Next();
        Assert.Equal(600, Home(game).Split(' ').Length);
    }

    /// <param name="had">What the player owns besides five chairs, one of which stands in the home.</param>
    [Theory]
    [InlineData(Throne, 3, "9101:1 9108:2")]   // nothing comes of two thrones
    [InlineData(Armchair, 3, "9101:1 9107:1 9108:1")]
    [InlineData(Chair, 3, "9101:2 9108:1")]
    public void All_pairs_of_the_bag_are_merged_and_those_that_come_of_them(int had, int merges, string left)
    {
        Write(new ItemBase { id = Chair, item_type = 7, item_extents = { Chair } }, new ItemBase { id = Armchair, item_type = 7, item_extents = { Armchair } }, new ItemBase { id = Throne, item_type = 7, item_extents = { Throne } });
        Write(new FreeBuildFurniture { id = Chair, furnitureSize = "2*2", nextLevelId = Armchair }, new FreeBuildFurniture { id = Armchair, furnitureSize = "2*2", nextLevelId = Throne }, new FreeBuildFurniture { id = Throne, furnitureSize = "2*2" });
        // Four chairs and the extra piece lie in the bag; the fifth chair stands and is not
        // touched. With an armchair as the extra, 4 chairs give 2 armchairs, which makes 3, and 2
        // of these give a throne: 3 merges, with one armchair and the standing chair left.
        Write(new TableHomeOf { id = 1, bag = { Chair, Chair, Chair, Chair, had }, pieces = { new HomePiece { item = Chair } } });
        var game = Play();
        Assert.Equal(merges, game.Ask<GameCombineItemRsp>(MSGID.ScGameCombineItemReq, new GameCombineItemReq()).ReturnData.Count);
        game.Next();   // how popular the home is now
        Assert.Equal(left, Bag(game));
    }
}
