/*
 * Puts single pieces of a played board into their states and checks what remains when a state
 * ends, is broken off or is passed in one long frame. Most tests load a level with Play, pick a
 * piece by cell or by kind, change its state and advance frames with Step. They then compare
 * position, drawing order, animation, cell or disposal. Where targets are involved, handlers on
 * the event manager collect ids, so they have to be registered before the state that raises the
 * events.
 */
using System.Numerics;
using coremsg;
using Engine.Drawing;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Core.QmCore.Data;
using Xunit;
using static EEntityState;
using static GameEventDefine;

namespace Tests.Game.Board.Pieces;

public class PieceStateTests : BoardTest
{
    /// <summary>
    /// The cell must hold a piece; for an empty one the null would only show at its first use.
    /// </summary>
    static QMEntityController Piece(int x, int y) => Board.Map.GetPiece(new(x, y))!;
    static QMEntityController First(int kind) => Array.Find(Board.Map.Entities.ToArray(), view => view.EntityID == kind)!;
    static int OrderOf(QMEntityController piece) => piece.GameObject!.GetBelow<Renderer>()!.SortingOrder;

    /// <summary>
    /// Only x and y are compared, so a different depth does not matter.
    /// </summary>
    static void IsAt(Vector3 place, QMEntityController piece) =>
        Assert.True(Vector2.Distance(new(place.X, place.Y), new(piece.PositionV3.X, piece.PositionV3.Y)) < 0.01f, $"{piece.PositionV3} is not {place}");

    /// <summary>What the targets were told, by their ids.</summary>
    static List<int> Counted()
    {
        // The returned list stays live: the handler keeps adding to it after this method has
        // returned. Call it before anything is collected, or the first ids are missed.
        List<int> counted = [];
        GameEventManager.Instance.RegisterEvent(GAME_COLLECT_REACHED, argument => counted.Add(((CollectReachedArg)argument!).CollectID));
        return counted;
    }

    [Theory]
    [InlineData(Time.FixedStep)]
    [InlineData(1)]   // one frame longer than all of it
    public void A_refused_swap_changes_who_is_in_front_and_ends_as_it_began(float frame)
    {
        Play(1);
        var (mover, pushed) = (Piece(2, 2), Piece(3, 2));
        var order = OrderOf(mover);
        QmEntityUtil.SwapCantMatch(mover, pushed, QmEnumSwapCond.EN_CANT_MATCH);
        // Both pieces share one order at rest. The mover is raised by 10 on the way out, and after
        // ten short frames, on the way back, the pushed piece is raised instead.
        Assert.Equal((order + 10, order), (OrderOf(mover), OrderOf(pushed)));
        // With a frame of one second there is no moment between way out and way back to look at,
        // so only the end is checked.
        if (frame < 0.1f)
        {
            Step(10);
            Assert.Equal((order, order + 10), (OrderOf(mover), OrderOf(pushed)));
        }
        while (mover.CurrentState == Switch || pushed.CurrentState == Switch) Step(1, frame);
        Assert.Equal((order, order, Idle), (OrderOf(mover), OrderOf(pushed), mover.CurrentState));

        // A swap broken off by another state must lower the mover as well, though its movement
        // never came to its end.
        QmEntityUtil.SwapCantMatch(mover, pushed, QmEnumSwapCond.EN_CANT_MATCH);
        mover.ChangeState(Hint);
        Assert.Equal(order, OrderOf(mover));
    }

    [Fact]
    public void A_piece_comes_out_at_the_far_end_of_a_tube_also_after_a_long_frame()
    {
        Play(1);
        var piece = Piece(2, 2);
        var (entrance, exit) = (piece.PositionV3, Board.GetLayoutPosition(new(5, 5)));
        Enter();
        // In short frames the piece first fades, is switched off inside the tube after 13 frames
        // and stands at the exit after 33.
        Step(5);
        Assert.True(piece.Graphic!.Color.A < 0.9f);
        Step(8);
        Assert.False(piece.GameObject!.ActiveSelf);
        Step(20);
        IsAt(exit, piece);

        // The same piece goes again, so it has to be put back at the entrance and out of its state
        // first.
        piece.PositionV3 = entrance;
        piece.ChangeState(Idle);
        Enter();
        Step(1, 0.45f);   // over the middle part at once
        Assert.True(piece.GameObject.ActiveSelf);
        Assert.True(Vector3.Distance(piece.PositionV3, exit) < 1);
        // Leaving the state before the piece has faded in again must still give it its full
        // colour.
        piece.ChangeState(Idle);
        Assert.Equal(1, piece.Graphic.Color.A);

        void Enter()
        {
            // The way is set before the state changes, so that the state finds it when it begins.
            piece.TubeMove!.Init(30, exit, isNeighour: false, entrance, exit);
            piece.ChangeState(Move);
        }
    }

    [Fact]
    public void What_is_left_at_the_end_flies_off_through_a_smaller_picture_of_the_board()
    {
        Play(1);
        var (topLeft, bottomRight) = (new Vector3(-1, 1, 0), new Vector3(1, -1, 0));
        // The places in the small picture are worked out from where the pieces lie now, so this
        // has to happen before the event sends them off.
        var left = Board.Map.Entities.ToArray().Where(static view => view.EnumLayer == QmPieceInfo.QmEnumLayer.LayerPiece).ToDictionary(static piece => piece, Picture);
        // A piece that is never measured keeps the largest number and so fails the check at the
        // end.
        var closest = left.ToDictionary(static piece => piece.Key, static _ => float.MaxValue);
        GameEventManager.Instance.RaiseEvent(UI_GAME_END_COLLECT, new UIGameEndColldecArg
        {
            Target = BattleUIController.Instance!.StepDummy, TopLeft = topLeft, BottomRight = bottomRight,
        });
        // Frames of 0.01 keep the samples close together, and 0.02 more than the configured time
        // leaves room for the last disposal.
        for (var time = 0f; time < QmConfig.Instance.AnimationConfig.GameEndCollect + 0.02f; time += 0.01f)
        {
            Step(1, 0.01f);
            // Disposed pieces are no longer measured and keep the closest distance they had
            // reached.
            foreach (var (piece, place) in left)
                if (!piece.IsDisposed()) closest[piece] = Math.Min(closest[piece], Vector2.Distance(place, piece.PositionV3.AsVector2()));
        }
        Assert.All(left.Keys, static piece => Assert.True(piece.IsDisposed()));
        Assert.All(closest.Values, static distance => Assert.True(distance < 0.3f));   // between two frames

        Vector2 Picture(QMEntityController piece) => ShuffleCurve.CreateMiddle(piece.PositionV3, Board, topLeft, bottomRight).AsVector2();
    }

    [Fact]
    public void What_cannot_fly_fades_with_the_board_and_is_whole_on_the_next()
    {
        const int Ropes = 30;
        Play(Ropes);
        Assert.All(Shown(), static alpha => Assert.Equal(1, alpha));
        GameEventManager.Instance.RaiseEvent(UI_GAME_END_COLLECT, new UIGameEndColldecArg { Target = BattleUIController.Instance!.StepDummy });
        Step(60, 0.02f);
        Assert.All(Shown(), static alpha => Assert.Equal(0, alpha));
        // The same level is loaded again to show that the fading does not carry over to a new
        // board.
        Play(Ropes);
        Assert.All(Shown(), static alpha => Assert.Equal(1, alpha));

        float[] Shown()
        {
            // Assert.All passes on an empty list. The -1 makes a board without coverings fail
            // instead, as it is neither 0 nor 1.
            var coverings = Board.Map.Entities.ToArray().Where(static view => view.EnumLayer == QmPieceInfo.QmEnumLayer.LayerCoverings);
            return [.. coverings.Select(static view => view.Graphic!.Color.A).DefaultIfEmpty(-1)];
        }
    }

    [Fact]
    public void A_collected_piece_counts_once_and_is_gone()
    {
        Play(1);
        var counted = Counted();
        var (flies, stopped) = (Piece(2, 2), Piece(3, 3));
        foreach (var piece in (QMEntityController[])[flies, stopped])
        {
            piece.CollectTarget = BattleUIController.Instance!.StepDummy;
            // Adding the instance id gives both pieces different collect ids, so the list shows
            // which was counted and in what order.
            piece.CollectId = 50000 + piece.InstanceID;
            piece.ChangeState(Collect);
        }
        var (first, second) = (50000 + flies.InstanceID, 50000 + stopped.InstanceID);
        Step(10);
        flies.ChangeState(Idle);   // it is lost to the board
        Assert.Equal(Collect, flies.CurrentState);
        // Unlike the plain change above, a forced one does end the collecting: the piece is
        // disposed at once and left without a state.
        stopped.ChangeStateForce(Idle);
        Assert.Equal((true, None), (stopped.IsDisposed(), stopped.CurrentState));
        for (var i = 0; i < 300 && !flies.IsDisposed(); i++) Step();
        // The stopped piece was started second but is counted first, because breaking it off
        // counts it at once while the other is still flying. Two entries also show that neither
        // counted twice.
        Assert.Equal([second, first], counted);
        Assert.True(flies.IsDisposed());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Photos_of_a_camera_count_one_by_one_while_it_stays()
    {
        Play(1);
        var counted = Counted();
        var row = MapControllerUtility.GetPieceInfo(50201)!;   // any row that can be collected
        // The new row has an id of its own but borrows its looks and collecting values from the
        // row above.
        var camera = Board.Map.AddClientItem(new()
        {
            Id = 50091, LowResource = row.LowResource, ItemType = row.ItemType, PropHp = row.PropHp, PropCollectId = row.PropCollectId,
            PropIdleOcc = row.PropIdleOcc, PropNoCollectFly = row.PropNoCollectFly,
        }, new(2, 2), row.DrawGroup)!;
        (camera.CollectTarget, camera.CrashCollectNum) = (BattleUIController.Instance!.StepDummy, 25);
        camera.ChangeState(Collect);
        Step(60 * 15);
        // All 25 are counted one by one, and unlike an ordinary collected piece the camera is not
        // disposed.
        Assert.Equal((25, false), (counted.Count, camera.IsDisposed()));
    }

    [Fact]
    public void An_ice_cube_looks_the_same_when_it_falls()
    {
        Play(1);
        var cube = Board.Map.AddItemById(new(2, 2), 50392)!;
        // Falling must not change the skin that belongs to this cube.
        cube.ChangeState(Drop);
        Assert.Equal("ice_cube_2", cube.Graphic!.Skin);
    }

    [Fact]
    public void A_rubber_ball_stays_hot_after_a_hit()
    {
        Play(67);
        var ball = First(50250);
        // The points are lowered before the state changes, as the state shows a loss that has
        // already happened.
        ball.Hp = 1;
        ball.ChangeState(Hp);
        Step(40);
        Assert.Equal((Idle, "warm"), (ball.CurrentState, ball.Graphic!.Playing()!.Name));
    }

    [Fact]
    public void A_vacuum_cleaner_stands_still_and_leaves_pieces_to_the_targets()
    {
        Play(56);
        var cleaner = First(50411);
        Step(60);
        Assert.Equal("idle", cleaner.Graphic!.Playing()!.Name);

        // Listening begins before the piece is sent off. The cleaner is its target and is also
        // named by instance id.
        var (counted, piece) = (Counted(), First(50001));
        (piece.CollectId, piece.CollectTarget, piece.curtain_index) = (50001, cleaner.Transform, cleaner.InstanceID);
        piece.ChangeState(VacuumsCollect);
        Step(120);
        Assert.Equal([50001], counted);
        Assert.True(piece.IsDisposed());
    }

    [Fact]
    public void A_bonus_that_is_stopped_on_its_way_is_on_its_cell_and_says_so_once()
    {
        Play(1);
        List<int> reached = [];
        GameEventManager.Instance.RegisterEvent(GAME_REWARD_ITEM_REACHED, argument => reached.Add(((RewardReachedArg)argument!).Id));
        var piece = Board.Map.AddItemById(new(3, 3), 50101)!;
        QmEntityUtil.Create(piece, new MsgCreate { create_data_type = QmEnumCreateDataType.EN_CDT_BOMB_RESULT, time = 40 }, Board);
        Step(10);
        // Ten frames into its flight the bonus is still more than 1 away from its cell, so the
        // check after the interruption means something.
        Assert.True(Vector3.Distance(piece.PositionV3, Board.GetLayoutPosition(new(3, 3))) > 1);
        piece.ChangeState(Hint);
        IsAt(Board.GetLayoutPosition(new(3, 3)), piece);
        // The interruption itself must report the arrival, exactly once, since whoever waits for
        // the bonus gets no other word.
        Assert.Equal([piece.InstanceID], reached);
        Assert.True(piece.Graphic!.Object.ActiveSelf);
    }

    [Fact]
    public void An_obstacle_shows_each_point_that_it_loses()
    {
        Play(9);
        var box = First(50012);
        // The clip names follow the points: "two" at rest, "two_to_one" while a point is lost,
        // then "one" with the state back at Idle.
        Assert.Equal("two", Playing());
        box.Hp = 1;
        box.ChangeState(Hp);
        Assert.Equal("two_to_one", Playing());
        Step(40);
        Assert.Equal(("one", Idle), (Playing(), box.CurrentState));

        string Playing() => box.Graphic!.Playing()!.Name;
    }

    [Fact]
    public void Ice_has_borders_only_towards_thinner_ice_and_bare_cells()
    {
        Play(25);
        // The ice with more points draws the border on the shared side and the thinner one draws
        // none, so the line never appears twice.
        var thick = First(40002);
        var thin = Board.Map.GetFloorIceItem(thick.Pos + QmVector2.Right)!;
        Assert.Equal((1, 0), (Border(thick, "right"), Border(thin, "left")));
        thick.Hp = 1;
        // Borders are looked at two frames after a change. Equal ice has none between it, and once
        // the neighbour is gone the remaining ice borders on a bare cell.
        Step(2);
        Assert.Equal((0, 0), (Border(thick, "right"), Border(thin, "left")));
        thick.Remove();
        Step(2);
        Assert.Equal(1, Border(thin, "left"));

        // A border is hidden by scaling it to 0 and shown at 1.
        static float Border(QMEntityController ice, string side) => ice.Graphic!.Find(side)!.ScaleBy.X;
    }

    /// <summary>
    /// Opposite directions lie 180 degrees apart, such as 332.87 and 152.87, but up and right lie
    /// 90.39 apart. One angle therefore can't be derived from its neighbour by adding 90.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 332.87f)]
    [InlineData(1, 0, 63.26f)]
    [InlineData(0, -1, 152.87f)]
    [InlineData(-1, 0, 243.26f)]
    public void A_plane_leaves_nose_first(float x, float y, float angle) =>
        Assert.Equal(angle, QmEntityBoomerangState.StartAngle(new Vector3(x, y, 0) * 3), 0.01f);

    [Theory]
    [InlineData(TapAni)]
    [InlineData(EEntityState.Wait)]
    [InlineData(VanillaHit)]
    [InlineData(TrainBeHit)]   // until what it plays is over
    public void A_piece_rests_again_after_what_happens_to_it(EEntityState state)
    {
        Play(1);
        var piece = Piece(2, 2);
        piece.ChangeState(state);
        // Without this check a refused change would leave the piece at Idle and the test would
        // pass for nothing.
        Assert.Equal(state, piece.CurrentState);
        // The limit of 400 frames turns a state that never ends into a failure instead of an
        // endless loop.
        for (var i = 0; i < 400 && piece.CurrentState == state; i++) Step();
        Assert.Equal(Idle, piece.CurrentState);
    }

    [Fact]
    public void Pieces_travel_by_stops_and_get_off_on_their_cell()
    {
        Play(1);
        var (piece, stop, end) = (Piece(2, 2), Board.GetLayoutPosition(new(4, 2)), Board.GetLayoutPosition(new(4, 5)));
        // Each leg begins where the one before it ended: first to the stop in 0.5, then on to the
        // end in 0.25.
        piece.ElevatorData.AddRange([new(piece.PositionV3, stop, 0.5f), new(stop, end, 0.25f)]);
        piece.ChangeState(Elevator);
        Step(30);
        IsAt(stop, piece);
        Step(30);
        IsAt(end, piece);

        (piece.TargetVec2, piece.TargetPos) = (new(1, 1), Board.GetLayoutPosition(new(1, 1)));
        piece.ChangeState(GetOffTrain);
        // The state is left without a single frame in between, so leaving it must itself settle
        // both cell and position.
        piece.ChangeState(Idle);
        Assert.Equal(new QmVector2(1, 1), piece.Pos);
        IsAt(Board.GetLayoutPosition(new(1, 1)), piece);
    }

    [Fact]
    public void A_shuffled_pair_ends_on_each_others_cells()
    {
        Play(1);
        var (one, other) = (Piece(2, 2), Piece(4, 5));
        QmEntityUtil.StartReload(one, other);
        Step(20);
        // Stopping early must finish the exchange: each piece takes the cell of the other and
        // stands right on it.
        QmEntityUtil.StopReload(one, other, Board);   // before they have landed
        Assert.Equal((new QmVector2(4, 5), new QmVector2(2, 2)), (one.Pos, other.Pos));
        IsAt(Board.GetLayoutPosition(new(4, 5)), one);
        IsAt(Board.GetLayoutPosition(new(2, 2)), other);
    }

    [Fact]
    public void A_hint_shows_after_a_while_and_stays()
    {
        Play(1);
        Step(320);
        Assert.Contains(Board.Map.Entities.ToArray(), static view => view.CurrentState == Hint);
    }
}
