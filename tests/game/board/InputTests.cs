/*
 * Plays the player's hand on real levels and checks what reaches the core and how the pieces
 * answer. Point posts pointer events, Step lets the board take them in, and Commands returns the
 * requests recorded since its last call, which Told turns into a short text to compare. Because
 * Commands remembers how far it has read, tests call it once before the gesture to drop what came
 * earlier. The later tests cover items: choosing cells, waiting for a resting board, dimming, and
 * ending with the level.
 */
using coremsg;
using Engine.Motion;
using QmNativeCore;
using VX.Core.QmCore.Common;
using Xunit;
using static Engine.InputKind;
using static QmInputManager;

namespace Tests.Game.Board;

public class InputTests : BoardTest
{
    /// <summary>
    /// Requests of other kinds become empty and are filtered out, so they cannot upset a
    /// comparison. An exchange of (1, 1) and then (3, 4) reads "item(3; 3,4; 1,1)": the cell tapped
    /// last is the source, the first one the target.
    /// </summary>
    static string Told(IEnumerable<MsgBody> commands) => string.Join(" ", commands.Select(static command => command switch
    {
        { button_down_req.pos: { } at } => $"down({at.x},{at.y})",
        { button_move_req: { } move } => $"move({(int)move.dir})",
        { button_up_req: not null } => "up",
        { button_clear_req: not null } => "clear",
        { inside_item_req: { } item } => $"item({(int)item.item_type}; {item.src_pos!.x},{item.src_pos.y}; {item.trg_pos!.x},{item.trg_pos.y})",
        _ => "",
    }).Where(static told => told != ""));

    /// <summary>
    /// The offsets are world units from the middle of the cell. 0.12 is enough for a swipe and 0.05
    /// is still a tap; when both directions are equally long, the sideways one wins, hence move(2).
    /// A swipe is not followed by "up".
    /// </summary>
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
    public void A_piece_answers_the_shortest_tap_to_the_end()
    {
        Play(1);
        var piece = Board.Map.GetPiece(new QmVector2(2, 1))!;
        // Press and release fall into the same frame, so the tap animation has to outlive the
        // press: it still plays after 15 frames and gives way to "breath" by 23.
        Point(PointerDown, 2, 1);
        Point(PointerUp, 2, 1);
        Step(15);
        Assert.Equal("tap", piece.Graphic!.Playing()!.Name);
        Step(8);
        Assert.Equal("breath", piece.Graphic.Playing()!.Name);
    }

    [Fact]
    public void A_press_held_still_or_cut_off_swaps_nothing_later()
    {
        Play(1);
        Commands();
        Point(PointerDown, 2, 1);
        // After 70 frames the press has run out, so its release tells the core neither "up" nor a
        // move.
        Step(70);
        Point(PointerUp, 2, 1);
        Step();
        Assert.Equal("down(2,1)", Told(Commands()));

        Point(PointerDown, 2, 1);
        Step();
        // Input goes off between press and release. The core must hear "clear" for the open press,
        // and the later move to (3, 3) must not be taken as its continuation.
        Hand.EnableInput = false;
        Point(PointerUp, 2, 1);
        Step();
        Hand.EnableInput = true;
        Point(PointerMove, 3, 3);
        Step();
        Assert.Equal("down(2,1) clear", Told(Commands()));
    }

    [Fact]
    public void A_swipe_made_while_gifts_still_land_reaches_the_core()
    {
        Play(1);
        QmRequest.UserRepeatWin(Board.Context);
        Step(30);
        // Input is off at this point, and yet the swipe below has to get through.
        Assert.False(Hand.EnableInput);
        Commands();
        Swipe(1, 2, 1, 0);
        Assert.Equal("down(1,2) move(2)", Told(Commands()));
        WaitForPlay();
        Assert.Equal((true, false), (Hand.EnableInput, Hand.AwaitsGifts));
    }

    /// <summary>A swipe over a cell takes 80 ms, and the next one begins 60 ms later: many lie within one frame or across two.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(30)]
    [InlineData(60)]
    public void However_slow_the_frames_are_each_swipe_moves_the_pair_that_was_meant(int rate)
    {
        const float Swipe = 0.08f, Pause = 0.06f, Move = 0.008f;
        Play(1);
        Commands();
        (int X, int Y)[] ways = [(0, 1), (1, 0), (0, -1), (-1, 0)];
        var told = new List<string>();
        var hand = new List<(float At, InputKind Kind, int X, int Y, float Right, float Up)>();
        for (var (swipe, at) = (0, 0f); swipe < 24; swipe++, at += Swipe + Pause)
        {
            // Steps of 5, 3 and 7 scatter cells and directions while staying within cells 1 to 6.
            // Swipe 1 starts at (6, 4) and takes ways[3], to the left, so "down(6,4) move(4)" is
            // expected; the core numbers the directions from 1 in the order of ways.
            var (x, y, way) = (1 + swipe * 5 % 6, 1 + swipe * 3 % 6, ways[swipe * 7 % 4]);
            told.Add($"down({x},{y}) move({swipe * 7 % 4 + 1})");
            hand.Add((at, PointerDown, x, y, 0, 0));
            for (var moved = Move; moved < Swipe; moved += Move) hand.Add((at + moved, PointerMove, x, y, way.X * moved / Swipe, way.Y * moved / Swipe));
            hand.Add((at + Swipe, PointerUp, x, y, way.X, way.Y));
        }
        for (var (frame, next) = (1, 0); next < hand.Count; frame++)
        {
            var end = (float)frame / rate;
            // Each frame gets the events up to its end, with their age measured back from there.
            // At 8 frames a second, swipe 4 runs from 0.56 to 0.64 s and frame 5 ends at 0.625, so
            // its press arrives with an age of 0.065 and its release only in frame 6.
            for (; next < hand.Count && hand[next].At <= end; next++)
            {
                var (at, kind, x, y, right, up) = hand[next];
                Point(kind, x, y, right, up, end - at);
            }
            Step(1, 1f / rate);
        }
        Step(2);
        Assert.Equal(string.Join(" ", told), Told(Commands()));
    }

    [Fact]
    public void Pieces_that_are_about_to_fall_lean_towards_each_other_when_they_are_swiped()
    {
        var (piece, partner) = SwipeWhatWillFall();
        Assert.Equal(("lean_right", "lean_left"), (piece.Graphic!.Playing()!.Name, partner.Graphic!.Playing()!.Name));
        WaitForPlay();
        Step(30);
        Assert.Equal((new(1, 5), "breath", "breath"), (piece.Pos, piece.Graphic.Playing()!.Name, partner.Graphic.Playing()!.Name));   // they are no neighbours any more
    }

    [Fact]
    public void A_piece_that_leans_is_carried_off_upright()
    {
        var (piece, _) = SwipeWhatWillFall();
        // The change of state has to replace the leaning animation, or the piece would travel
        // tilted.
        piece.ChangeState(EEntityState.Move);
        Step();
        Assert.Equal("idle", piece.Graphic!.Playing()!.Name);
    }

    static (QMEntityController Piece, QMEntityController Partner) SwipeWhatWillFall()
    {
        Play(5);
        // Both pieces are fetched before the first swipe, because others may lie in these cells
        // once the board moves.
        var pair = (Board.Map.GetPiece(new(1, 4))!, Board.Map.GetPiece(new(2, 4))!);
        Swipe(2, 6, 0, -1);   // four in the bottom row
        Step(12);
        Swipe(1, 4, 1, 0);
        Step(4);
        return pair;
    }

    /// <summary>
    /// The whole gesture lies within one frame, so it must be read from the sequence of events, not
    /// from where the pointer is when the frame ends.
    /// </summary>
    static void Swipe(int x, int y, float right, float up)
    {
        Point(PointerDown, x, y);
        Point(PointerMove, x, y, right, up);
        Point(PointerUp, x, y, right, up);
        Step();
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
        // The core is not told at once: nothing after 60 frames, the item by 70. The mode is None
        // while the item works and Idle again 36 frames later.
        Assert.Equal("", Told(Commands()));
        Step(10);
        Assert.Equal("item(3; 3,4; 1,1) clear", Told(Commands()));
        Assert.Equal(InputMode.None, Hand.Mode);
        Step(36);
        Assert.Equal(InputMode.Idle, Hand.Mode);

        Hand.EnterInsideItem((int)InsideItemId.Exchange);
        Assert.False(Board.Context.IsStable);
        Click(1, 1);   // what lies there now may be gone when the item works
        WaitForPlay();
        Assert.Equal(EEntityState.Idle, Board.Map.GetPiece(new(1, 1))!.CurrentState);
        // The second tap on the same cell takes the choice back. No item is sent, only "clear",
        // and the piece is Idle again.
        Click(1, 1);
        Click(1, 1);
        Step(120);
        Assert.Equal("clear", Told(Commands()));
        Assert.Equal(EEntityState.Idle, Board.Map.GetPiece(new(1, 1))!.CurrentState);
    }

    /// <summary>The player has pressed an item while pieces fell, and has tapped cells for it.</summary>
    [Theory]
    [InlineData(36, InsideItemId.CrossRemove, "1,4", "item(2; 1,4; 0,0)")]        // part of a basket
    [InlineData(1, InsideItemId.Exchange, "1,1 3,4", "item(3; 3,4; 1,1)")]
    public void An_item_that_waits_is_used_on_what_was_tapped(int level, InsideItemId item, string cells, string expected)
    {
        Play(level);
        // With this flag set, taps are kept for the item to come. Commands then drops whatever
        // they told, and EnterInsideItem has to use the kept cells without another tap. Only the
        // start of the text is compared, as more may follow the item.
        Hand.AwaitsItem = true;
        foreach (var cell in cells.Split(' ').Select(static cell => cell.Split(',').Select(int.Parse).ToArray())) Click(cell[0], cell[1]);
        Commands();
        Hand.EnterInsideItem((int)item);
        Step(80);
        Assert.StartsWith(expected, Told(Commands()));
    }

    [Fact]
    public void Who_swipes_on_wants_no_item_any_more()
    {
        Play(1);
        Hand.AwaitsItem = true;
        Point(PointerDown, 2, 1);
        Step();
        Point(PointerMove, 2, 1, right: 0.12f);
        Step();
        Assert.False(Hand.AwaitsItem);
    }

    /// <summary>By the cells of the first object with one of these ids, from the lower right one to the upper left: whether the trowel works there. The gloves never do.</summary>
    [Theory]
    [InlineData(44, 60020, 60020, "no no no no")]      // only matches turn the wheel
    [InlineData(56, 50411, 50411, "no")]
    [InlineData(39, 50331, 50335, "no")]               // a cat at home
    [InlineData(39, 50341, 50345, "yes")]              // one that looks out
    [InlineData(36, 50071, 50075, "yes yes yes yes")]
    public void Items_know_what_lies_on_any_cell(int level, int first, int last, string expected)
    {
        Play(level);
        var thing = Board.Map.Entities.ToArray().First(view => view.EntityID >= first && view.EntityID <= last);
        // Pos is the lower right cell. Parts 0 to 3 are that cell, the one to its left, the one
        // above, and the one above to the left; the number of words in expected decides how many
        // are asked.
        var cells = expected.Split(' ').Select((_, part) => new QmVector2(thing.Pos.X - part % 2, thing.Pos.Y - part / 2)).ToList();
        Assert.Equal(expected, string.Join(" ", cells.Select(static cell => Board.Map.InsideItemPos(1, cell, QmVector2.Invalid) ? "yes" : "no")));
        Assert.DoesNotContain(cells, static cell => Board.Map.InsideItemPos(3, cell, QmVector2.Invalid));
    }

    [Fact]
    public void While_an_item_waits_only_the_cells_that_take_it_stay_bright()
    {
        Play(39);
        var all = Board.Map.Entities.ToArray();
        var (home, piece) = (all.First(static view => view.EntityID is >= 50331 and <= 50335), all.First(static view => view.IsNormal));   // its cat is out of reach
        Hand.EnterInsideItem((int)InsideItemId.SpotRemove);
        Step(60);
        Assert.Equal((true, 1), (home.Graphic!.Color.R < 0.7f, piece.Graphic!.Color.R));
        // PutItemBack has to succeed before EndItem, and then both colours return to full.
        Assert.True(Hand.PutItemBack());
        Hand.EndItem();
        Step(60);
        Assert.Equal((1, 1), (home.Graphic.Color.R, piece.Graphic.Color.R));
    }

    [Fact]
    public void An_item_ends_with_its_board()
    {
        Play(1);
        Hand.EnterInsideItem((int)InsideItemId.SpotRemove);
        Click(1, 1);
        Step(10);
        Assert.Equal(InputMode.None, Hand.Mode);
        // The level is replaced while the hammer is at work. Nothing of it may reach the new
        // board, neither the tool on the screen nor a late request to the core.
        Exchange(1);
        Assert.Equal((InputMode.Idle, false), (Hand.Mode, Person.Sees("Hammer(Clone)")));
        WaitForPlay();
        Commands();
        Step(60);
        Assert.Equal("", Told(Commands()));
    }

    /// <summary>
    /// Press and release each get a frame of their own, unlike in Swipe.
    /// </summary>
    static void Click(int x, int y)
    {
        Point(PointerDown, x, y);
        Step();
        Point(PointerUp, x, y);
        Step();
    }

    /// <summary>Content that is added elsewhere may bear the same name.</summary>
    [Theory]
    [InlineData("Hammer")]
    [InlineData("Rake")]
    [InlineData("FairyStick")]
    public void What_swings_over_the_board_is_the_tool(string name)
    {
        ResourceService.Instance.Initialize();
        var prop = ResourceService.Instance.GetResourceLoader(ResourceType.Prefab)!.Instantiate("Prefab/3D_Props/" + name)!;
        // A prefab of the same name without a ClipPlayer, or without this clip, fails here.
        Assert.True(prop.Get<ClipPlayer>()?.Play("Take 001"));
    }
}
