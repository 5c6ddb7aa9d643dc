/*
 * Checks the view of a board piece in a running level: which state changes it refuses, what it
 * shows once a covering goes, whether it answers a tap and what it still holds after removal. Play
 * comes first in each test, because Piece and Board.Map read the level that is then on the board.
 * The views are driven directly and judged by CurrentState, Errors or the objects in the scene.
 */
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using Xunit;
using static EEntityState;

namespace Tests.Game.Board;

public class ViewTests : BoardTest
{
    static QMEntityController Piece(int x, int y) => Board.Map.GetPiece(new(x, y))!;

    [Fact]
    public void A_piece_that_bursts_or_flies_away_takes_no_other_orders()
    {
        Play(1);
        var burst = Piece(1, 1);
        burst.TickDuration = 30;
        burst.ChangeState(Crash);
        Assert.Empty(Errors);
        // A crash refuses even the forced change. Errors was empty until here, so the single
        // message must come from this call.
        burst.ChangeStateForce(Idle);
        Assert.Equal(Crash, burst.CurrentState);
        Assert.Contains("from[Crash] to[Idle] pos[1,1]", Assert.Single(Errors));

        var flying = Piece(3, 3);
        flying.CollectTarget = BattleUIController.Instance!.Targets[0].Transform;
        flying.ChangeState(LotusMove);   // nobody knows how
        Assert.Equal(Idle, flying.CurrentState);
        flying.ChangeState(Collect);
        // The force flag does not break off a flight. ChangeStateForce below does, and it disposes
        // the piece and empties its cell.
        flying.ChangeState(Idle, force: true);
        Assert.Equal(Collect, flying.CurrentState);
        flying.ChangeStateForce(Idle);   // gives the flight up, and with it the piece
        Assert.Equal((None, true), (flying.CurrentState, flying.IsDisposed()));
        Assert.Null(Piece(3, 3));
    }

    [Theory]
    [InlineData(60001)]   // rope
    [InlineData(60003)]   // jelly
    [InlineData(60020)]   // a wheel: the house is below its upper left cell
    public void What_waited_below_a_covering_shows_itself_when_that_is_gone(int covering)
    {
        Play(39);
        var house = Board.Map.Entities.ToArray().First(static view => view.IsCatHouseHasCat);
        // The wheel is added one cell further on both axes: a house on (4,4) gets it on (5,5) and
        // must still count as covered.
        var cover = Board.Map.AddItemById(covering == 60020 ? house.Pos + QmVector2.One : house.Pos, covering)!;
        Assert.Same(cover, Board.Map.GetCovering(house.Pos));
        cover.Remove();
        Assert.Equal(AppearAni, house.CurrentState);
    }

    [Fact]
    public void A_vacuum_cleaner_that_was_covered_shows_where_it_will_drive()
    {
        Play(56);
        var cleaner = Board.Map.Entities.ToArray().First(static view => view.IsVacuums);
        var cover = Board.Map.AddItemById(cleaner.Pos, 60001)!;
        // Counted with the cover already on, so only differences matter: End takes one mark away,
        // Present adds none while covered, Remove brings it back.
        var shown = Marks();
        cleaner.Looks!.End();
        Assert.Equal(shown - 1, Marks());
        cleaner.Looks.Present(0);
        Assert.Equal(shown - 1, Marks());
        cover.Remove();
        Assert.Equal(shown, Marks());

        static int Marks() => Scenes.FindAll<EffectComponent>().Count(static effect => effect.Object.Name.StartsWith("Parking"));
    }

    [Fact]
    public void Whatever_a_player_can_touch_answers_a_tap()
    {
        Play(1);
        var silent = new List<string>();
        foreach (var row in PieceTableUtility.Instance.Table!.Data.Where(static row => row.Layer is QmPieceInfo.QmEnumLayer.LayerPiece or QmPieceInfo.QmEnumLayer.LayerCoverings))
        {
            var view = Board.Map.AddItemById(QmVector2.One, row.Id)!;
            view.Hp = row.PropHp.IntValue;
            // An item that takes no tap here is passed over. Names are gathered so that one
            // failure lists all silent rows.
            if (Board.Map.ItemTapPos(QmVector2.One, out var touched) && GameHelper.GetAnimationState(touched, touched!.GetTapAni()) is null) silent.Add($"{row.Name} {view.Hp}");
            view.Remove();
        }
        Assert.Empty(silent);
    }

    [Fact]
    public void A_view_forgets_the_object_before()
    {
        Play(1);
        var view = Piece(2, 2);
        // Reflection finds public fields alone, so private ones go unchecked, while a new public
        // field is covered without changing the test.
        var fields = typeof(QMEntityController).GetFields().Where(static field => field is { IsStatic: false, IsInitOnly: false, Name: not nameof(QMEntityController.TubeMove) }).ToList();
        foreach (var field in fields) if (Strange(field.FieldType) is { } value) field.SetValue(view, value);
        view.Controller = Board;
        Board.RemoveEntity(view);

        var fresh = new QMEntityController();
        Assert.Equal([], fields.Where(field => !Equals(field.GetValue(fresh), field.GetValue(view))).Select(static field => field.Name));
    }

    /// <summary>
    /// Gives a value unlike the default, or null for types left alone, such as structs and classes
    /// other than string. An enum takes 3 even without such a member.
    /// </summary>
    static object? Strange(Type type) =>
        type == typeof(string) ? "strange" : type == typeof(bool) ? true : type.IsEnum ? Enum.ToObject(type, 3)
        : type.IsPrimitive ? Convert.ChangeType(3, type) : null;
}
