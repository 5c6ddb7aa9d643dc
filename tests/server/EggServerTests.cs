/*
 * Checks that the server itself books the rewards of easter eggs and garden eggs, and each of them
 * once. The one test writes the tables, reports both kinds of egg and reads the bag back from the
 * server.
 */
using Pb;
using Protocol;
using tbl;
using Xunit;

namespace Tests.Servers;

public class EggServerTests : ServerTest
{
    const int Nest = 9126, Bath = 9146;

    /// <summary>The game gives these things; a server that doesn't know of them would take them away again.</summary>
    [Fact]
    public void What_hidden_things_hold_is_in_the_books_once()
    {
        Write(new ItemBase { id = Nest, item_type = 7, icon = "", name = "" }, new ItemBase { id = Bath, item_type = 7, icon = "", name = "" });
        Write(new TableRewardGroup { id = 1, type = "", ItemIds = { Nest }, ItemCounts = { "1" } }, new TableRewardGroup { id = 2, type = "", ItemIds = { Bath }, ItemCounts = { "1" } });
        Write(new TableEasterEggs { id = 5, garden_id = "3", reward_id = 1, garden_reward_id = 2, ani_name = "", effect_name = "", hint_effect_name = "", hint_path = "" });
        var (game, number) = (Play(), 0);
        string Tell(int state)
        {
            game.Tell(++number, MSGID.CsGameEasterEggFinReq, new GameEasterEggFinReq { Info = new() { EasterId = 5, State = state } });
            return Kept();
        }
        string Kept() => string.Join(' ', game.Ask<GameGetBagItemInfoRsp>(MSGID.CsGameGetBagItemInfoReq, new GameGetBagItemInfoReq { Type = 7 }).Items.Select(static thing => $"{thing.Itemid}:{thing.Itemnum}"));

        // States 1 and 3 bring nothing and the first 2 brings the Nest of reward group 1. The
        // second 2 comes under a new number, so it is the egg's own state that keeps it from
        // paying again.
        Assert.Equal(["", "", $"{Nest}:1", $"{Nest}:1"], new[] { 1, 3, 2, 2 }.Select(Tell));
        for (var i = 0; i < 2; i++) game.Tell(++number, MSGID.CsGameFetchGardenEggReq, new GameFetchGardenEggReq { GardenId = 3 });
        Assert.Equal($"{Nest}:1 {Bath}:1", Kept());
    }
}
