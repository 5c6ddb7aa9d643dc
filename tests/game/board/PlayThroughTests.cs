/*
 * Lets a BoardPlayer play whole levels to their end and examines the board each time it has come
 * to rest, then checks that destroying the level returns its pooled objects. CheckBoard compares
 * what the view shows with the cells of the map. A second test wins a level and follows the button
 * to the next one.
 */
using System.Numerics;
using QmNativeCore;
using VX.Core.QmCore.Common;
using VX.Game;
using Xunit;

namespace Tests.Game.Board;

public class PlayThroughTests : BoardTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(9)]
    [InlineData(14)]
    [InlineData(20)]
    [InlineData(27)]
    [InlineData(30)]
    [InlineData(32)]
    [InlineData(34)]
    [InlineData(36)]
    [InlineData(38)]
    [InlineData(39)]
    [InlineData(40)]
    [InlineData(41)]
    [InlineData(42)]
    [InlineData(43)]
    [InlineData(44)]
    [InlineData(45)]
    [InlineData(46)]
    [InlineData(47)]
    [InlineData(49)]
    [InlineData(51)]
    [InlineData(52)]
    [InlineData(54)]
    [InlineData(56)]
    [InlineData(59)]
    [InlineData(60)]
    [InlineData(64)]
    [InlineData(66)]
    [InlineData(67)]
    [InlineData(69)]
    [InlineData(71)]
    [InlineData(73)]
    [InlineData(75)]
    [InlineData(76)]
    [InlineData(77)]
    public void Whenever_a_level_rests_every_piece_rests_in_its_cell(int level)
    {
        Play(level);
        using var bot = new BoardPlayer(Board);
        for (var (frame, quiet) = (0, 0); !bot.IsOver; frame++)
        {
            Assert.True(frame < 40000, "The level never ends.");
            // Counts the stable frames in a row. The bot acts while things move and again after
            // the 40th quiet frame, but keeps still in between, so CheckBoard sees a settled
            // board, once for each rest. If the board is stable from frame 100, the check comes at
            // 139 and the bot may act from 140.
            quiet = Board.Context.IsStable ? quiet + 1 : 0;
            if (quiet == 40) CheckBoard(level, frame);
            if (quiet is 0 or > 40) bot.Act();
            Step();
        }
        Assert.Empty(Errors);

        Board.DestroyLevel();
        Assert.All(ResourceManager.Instance.Pools.Pools.Values, static pool => Assert.True(pool.UsedCount == 0, $"{pool.UsedCount} of {pool.Name} are not back"));
    }

    [Fact]
    public void A_won_level_leads_to_the_next()
    {
        Play(1);
        QmRequest.Win(Board.Context, 0);
        Person.WaitUntil("the bonus is over", () => Person.Sees("Next"), 60);
        // The place is taken once, since the button may be gone by the second click.
        var next = Person.PlaceOf("Next");
        Person.Click(next);
        Person.Click(next);   // a quick hand skips no level
        WaitForPlay();
        Assert.Equal((2, 2), (Board.MapId, LevelSurroundings.Current.Level));
        Assert.False(Person.Sees("Next"));
        Assert.Empty(Errors);
    }

    static void CheckBoard(int level, int frame)
    {
        var map = Board.Map.MapInfo!;
        for (var index = 0; index < map.Board.Count; index++)
        {
            var pos = QmVector2.Convert(index, map.Column);
            var pieces = Board.GetItemByPos(pos);
            var place = $"Level {level}, frame {frame}, cell {pos}";
            // An empty cell is allowed here; two pieces in one are not.
            Assert.True(pieces.Count <= 1, $"{place}: {string.Join(", ", pieces.Select(static piece => $"{piece.EntityID} ({piece.CurrentState})"))}");
            foreach (var piece in pieces)
            {
                var sends = piece.CurrentState == EEntityState.Collect && (piece.IsCrashCollect || piece.IsPhonoGraph);   // a camera stays so, a phonograph until its notes have arrived
                Assert.True(sends || piece.CurrentState is EEntityState.Idle or EEntityState.Hint or EEntityState.Hp, $"{place}: {piece.EntityID} is in {piece.CurrentState}");
                var away = piece.PositionV3 - Board.GetLayoutPosition(piece.Pos);   // big ones are filed under one of their cells
                // Only X and Y are measured, so a difference in depth does not count.
                Assert.True(new Vector2(away.X, away.Y).Length() < 0.02f, $"{place}: {piece.EntityID} stands {away} off");
            }
        }
    }
}
