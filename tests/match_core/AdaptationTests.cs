/*
 * Plays whole levels in the match core and counts what comes out, to check that the start order
 * changes how pieces are born. One test goes through the messages of the core, the others use the
 * resolver directly with a computer player. Single moves depend on chance, so the first two tests
 * compare shares or sums over many moves. The collection keeps the class from running at the same
 * time as others of that collection.
 */
using MatchCore;
using Xunit;

namespace Tests.Match;

/// <summary>How levels adapt themselves to who plays them.</summary>
[Collection("match core")]
public class AdaptationTests
{
    /// <summary>
    /// The target is far more than 200 steps can bring, so a level doesn't end early because it was
    /// won.
    /// </summary>
    static MapRow Level(string colours) => LevelPicture.Read("1.txt", $"""
        steps    200
        targets  red 99999
        colours  {colours}
        board
        {string.Join('\n', Enumerable.Repeat("o o o o o o o o", 8))}
        """);

    /// <summary>
    /// Pairs of field and value for the start message. Fields that occur several times are written
    /// that often, in this order; the space at the front lets further pairs be joined on.
    /// </summary>
    const string FollowsPlay = " 11=1 12=50 12=100 13=1 13=1 13=1 13=1 14=1 14=200 14=1 14=1";

    [Theory]
    [InlineData("red, yellow, blue, green", "", 15, 35)]
    [InlineData("red, yellow, blue, green", FollowsPlay, 80, 100)]              // nothing of the target is reached: the last chance
    [InlineData("red, yellow, blue, green", FollowsPlay + " 8=3", 15, 35)]      // but the tutorial is the same for everybody
    [InlineData("red 1, yellow 50, blue 1, green 1", "", 80, 100)]
    [InlineData("red 1, yellow 50, blue 1, green 1", " 15=9999", 15, 35)]       // made hard: all colours are equally rare
    public void The_start_command_decides_which_colours_are_born(string colours, string fields, int least, int most)
    {
        var core = new CoreDriver(Level(colours)).Begin(more: message =>
        {
            foreach (var field in fields.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static field => field.Split('='))) message.Int(int.Parse(field[0]), int.Parse(field[1]));
        });
        // The events of all moves gather in the driver, and the births are picked from them
        // afterwards.
        for (var move = 0; move < 25; move++) core.FollowHint();
        var born = core.Events.Select(static bytes => Message.Event(bytes)).Where(static told => told.Kind == EventKind.evt_create).Select(static told => told.Content[1].Int(2))
            .Where(static kind => kind is >= 50001 and <= 50006).ToList();
        // Whole percent of one kind. Four equal colours give about 25; weights of 1, 50, 1 and 1
        // give 50 / 53, about 94. If nothing was born, the division by zero fails the test.
        Assert.InRange(born.Count(static kind => kind == 50002) * 100 / born.Count, least, most);
    }

    [Fact]
    public void Help_brings_longer_chains_and_hardship_shorter_ones()
    {
        var usual = new StartOrder(1, 1);
        // All three orders are played with the same seeds, so the differences come from the
        // orders.
        var (helped, plain, hard) = (Chains(usual with { HelpsPlayer = true }), Chains(usual), Chains(usual with { Change = 1000 }));
        Assert.True(helped > plain * 1.02 && hard < plain * 0.9, $"{helped} with help, {plain} without, {hard} in hardship");
    }

    /// <summary>Waves with groups in 4000 moves.</summary>
    static int Chains(StartOrder order)
    {
        var (map, chains) = (Level("red, yellow, blue, green, pink"), 0);
        for (var seed = 1u; seed <= 20; seed++)
        {
            var level = new Level(map, StandardKinds.Table, order with { Seed = seed });
            var (play, player) = (new Resolver(StartBoard.Build(level)), new RandomPlayer(level, seed));
            // One move fewer than the level's 200 steps, and Rest runs after each, before the next
            // one is made. With 20 seeds that makes 3980 moves.
            for (var move = 0; move < 199; move++, play.Rest())
            {
                player.Move(play);
                chains += play.Combo;
            }
        }
        return chains;
    }

    [Fact]
    public void Birth_places_may_have_a_pool_and_coverings_of_their_own()
    {
        var map = LevelPicture.Read("1.txt", """
            steps    200
            targets  red 99999
            colours  red, yellow, blue, green
            board
            x y o o
            o o o o
            o o o o
            o o o o
            o o o o
            legend
            x  born coin + ice cube 1 x2
            y  born under rope 1
            """);
        var level = new Level(map, StandardKinds.Table, new StartOrder(1, 1));
        var play = new Resolver(StartBoard.Build(level));
        // With four cells a row, 8 is the first cell of the third row. Taking it away three times
        // makes the first column fall, so new pieces are born at x.
        for (var move = 0; move < 3; move++) play.Use(Item.SpotRemove, 8);
        Assert.Contains(play.Position.Board.Piece(0).Id, new[] { PieceIds.Coin, 50391 });
        // Plays on until something covers cell 1, where y is, or the level ends; after 30 moves
        // without a covering, the next check fails.
        for (var move = 0; move < 30 && !play.Position.Board.Coverings[1].Exists && play.Rest() == Outcome.Playing; move++) new GreedyPlayer(level).Move(play);
        Assert.Equal(60001, level.Kinds[play.Position.Board.Coverings[1].Kind].Id);
    }
}
