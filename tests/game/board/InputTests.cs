using coremsg;
using Xunit;
using static Engine.InputKind;
using static QmInputManager;

namespace Tests.Game.Board;

public class InputTests : BoardTest
{
    static string Told(IEnumerable<MsgBody> commands) => string.Join(" ", commands.Select(static command => command switch
    {
        { button_down_req.pos: { } at } => $"down({at.x},{at.y})",
        { button_move_req: { } move } => $"move({(int)move.dir})",
        { button_up_req: not null } => "up",
        { button_clear_req: not null } => "clear",
        { inside_item_req: { } item } => $"item({(int)item.item_type}; {item.src_pos!.x},{item.src_pos.y}; {item.trg_pos!.x},{item.trg_pos.y})",
        _ => "",
    }).Where(static told => told != ""));

    [Theory]
    [InlineData(0.12f, 0.12f, "down(2,1) move(2)")]
    [InlineData(0, -0.12f, "down(2,1) move(3)")]
    [InlineData(0.05f, 0, "down(2,1) up")]
    public void A_press_becomes_a_swipe_or_a_tap(float right, float up, string expected)
    {
        Play(1);
        Commands();
        Point(PointerDown, 2, 1);
        Step();
        Point(PointerMove, 2, 1, right, up);
        Point(PointerUp, 2, 1, right, up);
        Step();
        Assert.Equal(expected, Told(Commands()));
    }

    [Fact]
    public void A_press_held_still_or_cut_off_swaps_nothing_later()
    {
        Play(1);
        Commands();
        Point(PointerDown, 2, 1);
        Step(70);
        Point(PointerUp, 2, 1);
        Step();
        Assert.Equal("down(2,1)", Told(Commands()));

        Point(PointerDown, 2, 1);
        Step();
        Hand.EnableInput = false;
        Point(PointerUp, 2, 1);
        Step();
        Hand.EnableInput = true;
        Point(PointerMove, 3, 3);
        Step();
        Assert.Equal("down(2,1) clear", Told(Commands()));
    }

    [Fact]
    public void An_exchange_takes_two_cells_and_tells_the_core_once()
    {
        Play(1);
        Commands();
        Hand.EnterInsideItem((int)InsideItemId.Exchange);
        Click(1, 1);
        Click(3, 4);
        Step(60);
        Assert.Equal("", Told(Commands()));
        Step(10);
        Assert.Equal("item(3; 3,4; 1,1) clear", Told(Commands()));
        Assert.Equal(InputMode.None, Hand.Mode);
        Step(36);
        Assert.Equal(InputMode.Idle, Hand.Mode);

        Hand.EnterInsideItem((int)InsideItemId.Exchange);
        Click(1, 1);
        Click(1, 1);
        Step(120);
        Assert.Equal("clear", Told(Commands()));
        Assert.Equal(EEntityState.Idle, Board.Map.GetPiece(new(1, 1))!.CurrentState);
    }

    static void Click(int x, int y)
    {
        Point(PointerDown, x, y);
        Step();
        Point(PointerUp, x, y);
        Step();
    }
}
