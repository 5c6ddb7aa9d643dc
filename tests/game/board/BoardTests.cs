/*
 * Loads real levels and checks how frame time becomes core steps, how cells and world places
 * convert into each other, and how pieces, ids and pools are accounted for. Tests that use Board
 * or Grid call the inherited Play first, since it loads the scene and waits until the board rests.
 * The two tests of GridBoardGraphic do without a level and build a small QmMapInfo of their own.
 */
using System.Numerics;
using coremsg;
using Engine.Content;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore.Common;
using Xunit;

namespace Tests.Game.Board;

public class BoardTests : BoardTest
{
    static Grids Grid => Board.Map.Grid;

    [Fact]
    public void The_core_goes_on_by_whole_steps_and_catches_up_two_at_a_time()
    {
        Play(1);
        List<long> steps = [];
        foreach (var seconds in (float[])[0.05f, 0.01f, 0.1f, 0])
        {
            var before = Board.Context.GetCurrentTick();
            Step(1, seconds);
            steps.Add(Board.Context.GetCurrentTick() - before);
        }
        // The counts fit a step of 0.02 s: 0.05 gives two and leaves 0.01, which the next 0.01
        // fills up to one more. 0.1 is worth five, but a frame runs two at most, so the frame of
        // no length still works off two of the rest.
        Assert.Equal([2, 1, 2, 2], steps);

        GameEventManager.Instance.RaiseEvent(GameEventDefine.PAUSE_GAME);   // only the news of a result
        Assert.True(StepsOf(10, 0.02f) > 0);
        // Only an argument with Enable set stops the core; the same event without one has just
        // left it running.
        GameEventManager.Instance.RaiseEvent(GameEventDefine.PAUSE_GAME, new GameEventDefine.EnableArg { Enable = true });
        Assert.Equal(0, StepsOf(10, 0.02f));
    }

    static long StepsOf(int frames, float seconds)
    {
        var before = Board.Context.GetCurrentTick();
        Step(frames, seconds);
        return Board.Context.GetCurrentTick() - before;
    }

    [Fact]
    public void Cells_and_places_tell_each_other()
    {
        Play(5);
        var size = Grid.Size;
        var cell = Grid.GetBasePosition(new(2, 1));
        Assert.Equal(9f / size.X, Grid.Step, 0.01f);   // a narrow board has larger cells
        // Rows count downwards while the world's Y points up, so a quarter of a cell further down
        // is -0.25 steps.
        Near(cell + new Vector3(0.5f, -0.25f, 0) * Grid.Step, Grid.GetPosition(2.5f, 1.25f));
        Near(cell + new Vector3(0, 2, 0) * Grid.Step, Grid.GetPosition(2, -1));
        // A column beyond the right edge has no place and gives the default vector, unlike row -1
        // above the board.
        Near(default, Grid.GetPosition(size.X, 0));

        Assert.True(Grid.TryFind(cell + new Vector3(0.4f, -0.4f, 0), out var found));
        Assert.Equal(new QmVector2(2, 1), found);
        Assert.False(Grid.TryFind(Grid.GetPosition(2, -1), out _));   // pieces fall from there, nobody presses it

        Assert.True(Grid.GetLayoutPos(Grid.GetLayoutTrans(new(4, -1))!, out var above));
        Assert.Equal(new QmVector2(4, -1), above);
        Assert.Null(Grid.GetLayoutTrans(new(size.X, 0)));

        static void Near(Vector3 expected, Vector3 actual) =>
            Assert.True(Vector2.Distance(new(expected.X, expected.Y), new(actual.X, actual.Y)) < 0.01f, $"{actual} is not {expected}");
    }

    [Fact]
    public void Every_cell_shows_one_piece_in_its_place()
    {
        Play(1);
        var map = Board.Map.MapInfo!;
        for (var index = 0; index < map.Board.Count; index++)
        {
            var pos = QmVector2.Convert(index, map.Column);
            var pieces = Board.GetItemByPos(pos);
            Assert.Equal(GridBoardGraphic.ISHavePiece(map, pos) ? 1 : 0, pieces.Count);
            foreach (var piece in pieces) Assert.True(Vector3.Distance(Grid.GetBasePosition(pos), piece.PositionV3) < 0.5f);
        }
        // These come after the loop because they put further objects at (1, 1), where it expects
        // one piece at most.
        Assert.Equal(100001, Board.Map.AddItemById(new(1, 1), 50001)!.InstanceID);
        Assert.Equal(-2, Board.AddCollectItem(50001, new(1, 1))!.InstanceID);
        Assert.Empty(Errors);

        Board.Object.ActiveSelf = false;   // leaving gives everything back
        Assert.All(VX.Game.ResourceManager.Instance.Pools.Pools.Values, static pool => Assert.Equal(0, pool.UsedCount));
    }

    /// <summary>What level play will do, with the board that it will use.</summary>
    [Fact]
    public void The_level_board_shows_the_main_simulation()
    {
        Play(1);
        // The first board has to leave before the level's own controller can be Boards.Current.
        Board.Object.ActiveSelf = false;
        var level = Assets.Load<SceneObject>("BoardRoots")!.Copy(Board.Transform.Parent).Add<VXMapController>();
        Assert.Same(level, Boards.Current);

        var core = NativeCoreImport.Context;
        core.Start(multithread: true);
        QmRequest.StartGame(core, 9, 5, null, "", null, false, 0);
        // The core now runs on its own thread, so the test waits for its state instead of counting
        // frames.
        Person.WaitUntil("play begins", () => core.State == (uint)QmEnumLevelStateType.EN_ELST_GAME);
        Assert.Equal(9, level.Map.MapInfo!.Id);
        Assert.NotNull(level.Map.GetPiece(new(0, 0)));
        core.Stop();
        level.DestroyLevel();
        Assert.Null(level.Map.MapInfo);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_full_board_of_four_cells_joins_nine_tiles()
    {
        var map = new QmMapInfo { Column = 2, Row = 2, Board = { 10002, 10003, 10003, 10002 } };
        List<(int, int)> tiles = [];
        for (var i = -1; i < 2; i++)
            for (var j = -1; j < 2; j++)
                tiles.Add((GridBoardGraphic.GetGridType(map, new(i, j), out var turns), turns));
        // A tile lies where four cells meet, with (i, j) as its upper left one, so two by two
        // cells need indexes -1 to 1 both ways. The list goes down each column: (-1, -1) comes
        // first and (1, 1) last.
        Assert.Equal([(1, 2), (9, 2), (7, 3), (8, 2), (6, 0), (8, 0), (7, 1), (9, 0), (1, 0)], tiles);

        map.Board[3] = 10001;
        Assert.Equal(0, GridBoardGraphic.GetGridType(map, new(1, 1), out _));
    }

    /// <summary>
    /// In each row the two types lie 24 apart and have equal turns, except for "0000", which gives
    /// 0 in both columns.
    /// </summary>
    [Theory]   // which cells are there: upper left, upper right, lower left, lower right
    [InlineData("1000", 25, 0, 1, 0)]
    [InlineData("0100", 13, 3, 37, 3)]
    [InlineData("0010", 7, 1, 31, 1)]
    [InlineData("0001", 43, 2, 19, 2)]
    [InlineData("1100", 26, 0, 2, 0)]
    [InlineData("0011", 32, 2, 8, 2)]
    [InlineData("1010", 27, 0, 3, 0)]
    [InlineData("0101", 33, 2, 9, 2)]
    [InlineData("1001", 28, 0, 4, 0)]
    [InlineData("0110", 16, 1, 40, 1)]
    [InlineData("1101", 29, 0, 5, 0)]
    [InlineData("1011", 35, 2, 11, 2)]
    [InlineData("1110", 17, 1, 41, 1)]
    [InlineData("0111", 23, 3, 47, 3)]
    [InlineData("1111", 30, 0, 6, 0)]
    [InlineData("0000", 0, 0, 0, 0)]
    public void The_second_interface_has_tiles_for_every_way_that_cells_meet(string cells, int even, int evenTurns, int odd, int oddTurns)
    {
        var map = new QmMapInfo { Column = 3, Row = 2 };
        foreach (var corner in (int[])[0, 1])
        {
            map.Board.Clear();
            map.Board.AddRange(Enumerable.Repeat(10001, 6));
            // Three columns hold two overlapping squares, one from column 0 and one from column 1.
            // For "0110" at corner 1 the ones go to 1 + 1 + 0 = 2 and 1 + 0 + 3 = 4, which are
            // cells (2, 0) and (1, 1).
            for (var i = 0; i < 4; i++)
                if (cells[i] == '1') map.Board[corner + i % 2 + i / 2 * 3] = 10002;
            Assert.Equal(corner == 0 ? (even, evenTurns) : (odd, oddTurns), (GridBoardGraphic.GetGridType2(map, new(corner, 0), out var turns), turns));
        }
    }
}
