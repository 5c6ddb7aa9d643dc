/*
 * Tests the furniture merging board by playing it: a login, a drag or a button, then a look at the
 * cells and the bag. Each test first calls OpenBoard, which grants rewards, asks for the bag and
 * waits until the cells have filled; Service and Cells read the running MergeItemService, so they
 * have no use before that. Find picks cells, Drag moves what lies in them and ends when no cell is
 * busy, and Answer deals with the question that some merges raise.
 */
using System.Numerics;
using Engine.Drawing;
using Protocol;
using tbl;
using Tests.Login;
using Xunit;

namespace Tests.Homes;

/// <summary>The board on which furniture is merged, with the server that decides.</summary>
public class MergeBoardTests : LoginTest
{
    const int Tree = 9122, ATree = 33006;   // and a group of rewards that gives such a tree
    const int Chair = 9101, Royal = 9107;   // everybody begins with four chairs, one of which stands in the home

    static MergeItemService Service => MergeItemService.Instance;
    static List<GridItem> Cells => Service.Board!.grids;

    /// <param name="rewards">Groups of rewards that the player has got.</param>
    void OpenBoard(params ReadOnlySpan<int> rewards)
    {
        BeginAndLogIn();
        Until("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
        foreach (var reward in rewards) LuaRewardExport.ReqLevelReward(reward, new(), needSend: true);
        // The bag is asked for after this wait, so that the furniture from the rewards is already
        // in it when the board is filled.
        Until("the server has heard of everything", static () => !DataSyncController.Instance.AnyValidationData());
        HomeExport.GetBagItemInfoReq(7, 1);
        // A busy cell must be seen first. Rest alone would end at once on a board where nothing
        // has begun to move, and the tests would find empty cells.
        Until("everything comes out of the box", static () => Service.Board.Alive() && Cells.Exists(static cell => cell.IsBusy));
        Rest();
    }

    static void Rest() => Until("nothing is on its way", static () => !Cells.Exists(static cell => cell.IsBusy));

    /// <summary>
    /// Takes the first cell that fits. The cell given as not is passed over, which is how a test
    /// gets two different cells with the same item; item 0 finds an empty cell. Without a match the
    /// result is null in spite of the type.
    /// </summary>
    static GridItem Find(int item, bool isUse, GridItem? not = null) => Cells.Find(cell => cell != not && cell.ItemId == item && cell.IsUse == isUse)!;

    static int Count(int item) => Cells.Count(cell => cell.ItemId == item);

    /// <summary>Drags what lies in a cell to another one, or off the board.</summary>
    static void Drag(GridItem from, GridItem? to)
    {
        Person.Drag(PlaceOf(from), to is null ? Person.PlaceOf("Sheet/Heading") : PlaceOf(to), 0.3f);
        Rest();
    }

    static Vector2 PlaceOf(GridItem cell) => Person.PlaceOf("Cells/" + cell.Object.Name);

    static void Answer(string button)
    {
        Until("the question is there", () => Person.Sees("Buttons/" + button));
        Pass(0.5f);   // it comes to rest
        Person.Click("Buttons/" + button);
    }

    [Fact]
    public void A_chair_dragged_onto_its_like_becomes_a_finer_one_which_can_be_placed()
    {
        OpenBoard();
        Assert.Contains("Two make: Royal chair!", Person.Reads());
        Assert.Equal(4, Count(Chair));
        Assert.All(Cells.Where(static cell => cell.ItemId == Chair), static cell => Assert.True(cell.select!.ActiveSelf));
        var target = Find(Chair, false);
        var source = Find(Chair, false, target);
        Drag(source, target);
        Assert.Equal((Royal, false, 0), (target.ItemId, target.IsUse, source.ItemId));
        // The bag counts the chair at home too: four less the two that were merged leaves one
        // there and one free.
        Assert.Equal(2, Player.PlayerDataService.OnlineBag.GetItemByID(Chair)!.count);
        Assert.Contains("Royal chair!", Person.Reads());
        Person.Click("Actions/Place");
        Until("it lies first in the bag at home", static () => Person.Sees("Things") && Person.Reads().Contains("Royal chair"));
    }

    [Fact]
    public void What_stands_in_the_home_is_merged_after_a_question_only()
    {
        OpenBoard();
        var (target, source) = (Find(Chair, true), Find(Chair, false));
        Drag(source, target);
        Answer("Cancel");
        Until("the chair lies in its cell again", () => source.item!.Object.ActiveSelf);
        Assert.Equal((Chair, Chair), (target.ItemId, source.ItemId));

        // With the old panel still in sight, Answer could take its button for that of the new
        // question.
        Until("the question is gone", static () => !Person.Sees("Buttons/Cancel"));
        Drag(source, target);
        Answer("Confirm");
        Until("the chairs are merged", () => target.ItemId != Chair);
        Assert.Equal((Royal, true, 0), (target.ItemId, target.IsUse, source.ItemId));
        Assert.False(Person.Sees("Actions/Place"));   // it stands there already
    }

    [Fact]
    public void One_button_merges_all_pairs_of_the_bag_and_then_says_that_none_is_left()
    {
        OpenBoard(ATree, ATree);
        Person.Click("Actions/All");
        // Of the four chairs one stands in the home and stays out of it, so the three free ones
        // give one pair: a Royal, and two chairs left. The two trees make one pair and leave none.
        Until("they are merged", static () => (Count(Chair), Count(Royal), Count(Tree)) == (2, 1, 0));
        Pass(0.5f);   // what follows at once is a second click by mistake
        Person.Click("Actions/All");
        Assert.Contains("OnOpenUILabelTips OnceMergeTip_Message", Heard());
    }

    [Fact]
    public void In_wide_windows_too_what_is_dragged_follows_the_finger_before_all_else()
    {
        Screen.Resize(1280, 720);
        OpenBoard();
        var (from, to) = (PlaceOf(Find(Chair, false)), PlaceOf(Cells[^1]));
        // The events are posted one by one and no release follows, so that the checks below look
        // at a drag that is still going on.
        Input.Post(new InputEvent(InputKind.PointerMove, from));
        Input.Post(new InputEvent(InputKind.PointerDown, from));
        Pass(0.1f);
        Input.Post(new InputEvent(InputKind.PointerMove, to));
        Pass(0.1f);
        var board = Service.Board!.AllGridRoot!.Transform;
        // The last sibling is drawn over the others, so the grid's root must have the highest
        // index during a drag; within it, the last child is the thing under the finger.
        Assert.Equal(board.Parent!.ChildCount - 1, board.SiblingIndex);
        Assert.InRange(Vector2.Distance(to, Person.PlaceOf(board.Child(board.ChildCount - 1).Object)), 0, 10);
    }

    [Fact]
    public void More_comes_out_of_the_box_as_soon_as_there_is_room()
    {
        OpenBoard([.. Enumerable.Repeat(ATree, 30)]);
        var target = Find(Tree, false);
        Drag(Find(Tree, false, target), target);
        Until("the board is full again", static () => !Cells.Exists(static cell => cell.ItemId == 0));
    }

    [Fact]
    public void Pairs_come_to_the_board_before_all_that_has_no_like()
    {
        OpenBoard(ATree, ATree);
        foreach (var item in ItemBaseUtility.Instance.Data.Values.Where(static item => item.item_type == 7 && item.id != Tree && item.id != Chair))
            Player.PlayerDataService.OnlineBag.UpdateItem(new() { Itemid = item.id, Itemtype = 7, Itemnum = 1 });
        // The cells are emptied by hand so that the event fills them anew from the bag. The added
        // singles compete for room: with each cell taken, both trees and the four chairs must
        // still be among what was chosen.
        foreach (var cell in Cells) cell.Init(0, false);
        GameEventManager.Instance.RaiseEvent(MergeItemUI.InitMeregeBag);
        Assert.DoesNotContain(Cells, static cell => cell.ItemId == 0);
        Assert.Equal((2, 4), (Count(Tree), Count(Chair)));
    }

    [Fact]
    public void When_an_answer_is_lost_the_board_shows_what_the_server_has_made()
    {
        OpenBoard();
        _ = NetworkTalker.Instance.SendRpc((int)MSGID.CsGameGetBuildingInfoReq, new Pb.GameGetBuildingInfoReq(), (int)MSGID.ScGameCombineItemReq + 1);   // takes the next answer away
        var target = Find(Chair, false);
        Drag(Find(Chair, false, target), target);
        Until("the chairs have become a finer one", static () => (Count(Chair), Count(Royal)) == (2, 1));
    }

    [Fact]
    public void What_the_server_refuses_stays_and_unlike_things_change_places()
    {
        OpenBoard();
        // The hook changes the request on its way out: it names a Royal, which this player hasn't
        // got, while the board still believes that it merges chairs.
        NetworkTalker.Instance.Sending = static (id, message) =>
        {
            if (id == (int)MSGID.ScGameCombineItemReq) ((Pb.GameCombineItemReq)message).Data[0].ItemId = Royal;
        };
        var target = Find(Chair, false);
        var source = Find(Chair, false, target);
        Drag(source, target);
        Assert.Equal((Chair, Chair), (target.ItemId, source.ItemId));
        Assert.True(source.item!.Object.ActiveSelf);

        var empty = Find(0, false);
        Drag(source, empty);
        Assert.Equal((Chair, 0), (empty.ItemId, source.ItemId));
        Drag(empty, null);
        Until("it is back in its cell", () => empty.item!.Object.ActiveSelf);
        Assert.Equal(4, Count(Chair));
    }
}
