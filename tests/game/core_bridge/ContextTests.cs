using Wire;
using Xunit;

namespace Tests.Game.CoreBridge;

/// <summary>Levels played through the bridge.</summary>
public class ContextTests : BridgeTest
{
    [Fact]
    public void A_level_plays_the_same_on_a_thread_of_its_own()
    {
        var plays = new[] { true, false }.Select(static multithread =>
        {
            using var player = new Player(multithread).Begin().PlayToTheEnd();
            player.Context.Stop();
            return (player.Heard, Result: Codec.Encode(player.Context.GetResultData()!), Record: player.Context.GetRecordMessage());
        }).ToList();
        Assert.Equal(plays[0].Heard, plays[1].Heard);
        Assert.Equal(plays[0].Result, plays[1].Result);
        Assert.Equal(plays[0].Record, plays[1].Record);
        Assert.True(plays[0].Heard.Count > 500);
        Assert.Empty(Errors);
    }
}
