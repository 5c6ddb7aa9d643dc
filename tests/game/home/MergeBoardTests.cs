using System.Numerics;
using Protocol;
using Tests.Login;
using Xunit;

namespace Tests.Homes;

/// <summary>The board on which furniture is merged, with the server that decides.</summary>
public class MergeBoardTests : LoginTest
{
    const int Tree = 9122, Masterpiece = 9176, ATree = 33006;   // and a group of rewards that gives such a tree
    const int Chair = 9101, Royal = 9107, Throne = 9108;   // everybody begins with four chairs, one of which stands in the home

    static MergeItemService Service => MergeItemService.Instance;
    static List<GridItem> Cells => Service.Board!.grids;

    /// <param name="rewards">Groups of rewards that the player has got.</param>
    void OpenBoard(params ReadOnlySpan<int> rewards)
    {
        Unpack(rewards);
        Rest();
    }

    /// <summary>The board is open, and everything is still on its way to it.</summary>
    void Unpack(ReadOnlySpan<int> rewards)
    {
        BeginAndLogIn();
        Until("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
        foreach (var reward in rewards) LuaRewardExport.ReqLevelReward(reward, new(), needSend: true);
        Until("the server has heard of everything", static () => !DataSyncController.Instance.AnyValidationData());
        HomeExport.GetBagItemInfoReq(7, 1);
        Until("everything has come out of the box", static () => Service.Board.Alive() && Cells.Exists(static cell => cell.IsBusy));
    }

    static void Rest() => Until("nothing is on its way", static () => !Cells.Exists(static cell => cell.IsBusy));

    static GridItem Find(int item, bool isUse, GridItem? not = null) => Cells.Find(cell => cell != not && cell.ItemId == item && cell.IsUse == isUse)!;

    static int Count(int item) => Cells.Count(cell => cell.ItemId == item);

    /// <summary>Drags what lies in a cell to another one, or off the board.</summary>
    static void Drag(GridItem from, GridItem? to)
    {
        Person.Drag(PlaceOf(from), to is null ? Person.PlaceOf("Sheet/Heading") : PlaceOf(to), 0.3f);
        Rest();
    }

    /// <summary>As the button below the bench does it.</summary>
    static void MergeTwo(int item)
    {
        var before = Count(item);
        MergeExport.MergePair(item, isAgreed: false);
        Until("they are merged", () => Count(item) == before - 2);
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
    public void A_chair_dragged_onto_its_like_becomes_a_finer_one()
    {
        OpenBoard();
        Assert.Equal(4, Count(Chair));
        var target = Find(Chair, false);
        var source = Find(Chair, false, target);
        Drag(source, target);
        Assert.Equal((Royal, false, 0), (target.ItemId, target.IsUse, source.ItemId));
        Assert.Equal(2, Player.PlayerDataService.OnlineBag.GetItemByID(Chair)!.count);
        Assert.Contains($"OnFurnitureTouched {Chair}", Heard());
        Until("it lies in its cell", () => target.item!.Object.ActiveSelf);
    }

    [Fact]
    public void Two_chairs_that_are_tapped_one_after_the_other_become_a_finer_one()
    {
        OpenBoard();
        var (one, empty) = (Find(Chair, false), Find(0, false));
        var other = Find(Chair, false, one);
        foreach (var cell in (GridItem[])[one, one, empty, other])
        {
            Person.Click("Cells/" + cell.Object.Name);
            Rest();
            Assert.Equal(4, Count(Chair));   // the same one twice is no pair, and neither are two with something else between them
        }
        Person.Click("Cells/" + one.Object.Name);
        Until("they are merged", static () => (Count(Chair), Count(Royal)) == (2, 1));
    }

    [Fact]
    public void A_single_pair_hides_until_the_player_taps_both()
    {
        OpenBoard(ATree, ATree);
        foreach (var other in MergeItemService.Pairs.Where(static pair => pair.id != Tree).ToList()) Player.PlayerDataService.OnlineBag.GetItemByID(other.id)!.count = 1;
        LuaService.Instance.FireEvent("OnNotifyRefreshBagItems");
        Until("the player is asked to find it", static () => Person.Sees("Actions/Find"));
        Assert.DoesNotContain(Cells, static cell => cell.IsCalled);
        var one = Find(Tree, false);
        foreach (var cell in (GridItem[])[Find(Chair, false), one, Find(Tree, false, one)]) Person.Click("Cells/" + cell.Object.Name);
        Until("they are merged", static () => (Count(Tree), Count(Masterpiece)) == (0, 1));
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

        Until("the question is gone", static () => !Person.Sees("Buttons/Cancel"));
        Drag(source, target);
        Answer("Confirm");
        Until("the chairs are merged", () => target.ItemId != Chair);
        Assert.Equal((Royal, true, 0), (target.ItemId, target.IsUse, source.ItemId));

        var chair = Find(Chair, false);
        Drag(chair, Find(Chair, false, chair));
        Until("there is another royal chair", static () => Find(Royal, false) is { item.Object.ActiveSelf: true });
        Drag(Find(Royal, false), target);
        Answer("Confirm");
        Until("they are merged", () => target.ItemId == Throne);
    }

    [Fact]
    public void What_would_be_new_waits_for_the_players_hand_and_all_others_merge_at_once()
    {
        OpenBoard([.. Enumerable.Repeat(ATree, 12)]);
        Assert.False(Person.Sees("Actions/All"));
        MergeTwo(Tree);
        Until("the others can follow", static () => Person.Sees("Actions/All"));
        Person.Click("Actions/All");
        Until("they have", static () => Count(Tree) == 0);
        Rest();
        Assert.Equal((4, 6), (Count(Chair), Count(Masterpiece)));

        MergeTwo(Masterpiece);
        Rest();
        Person.Click("Made/Shown");   // what is new has had its moment
        Rest();
        Assert.False(Person.Sees("Actions/All"));   // few pairs are for the player's hand
        while (MergeItemService.Pairs.FirstOrDefault(static pair => pair.count - pair.inUse > 1) is { } pair) MergeTwo(pair.id);
        GameEventManager.Instance.RaiseEvent(MergeItemUI.MeregeOnceKeyClick);
        Assert.Contains("OnOpenUILabelTips OnceMergeTip_Message", Heard());
    }

    /// <param name="isFull">Other things have taken all the places, and both are still in the box.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_has_its_like_at_home_is_news_and_one_tap_merges_both_there(bool isFull)
    {
        OpenBoard();
        var before = MergeExport.CountTwins();
        MergeTwo(Chair);
        Assert.Equal((before - 2, true), (MergeExport.CountTwins(), MergeExport.IsTwin(Chair)));   // the third one's like stands at home
        Person.Click("Cells/" + Find(Chair, false).Object.Name);
        Until("the bench shows both", static () => Person.Sees("Actions/Pair"));
        if (isFull) Cells.ForEach(static cell => cell.Init(Tree, false));
        Person.Click("Actions/Pair");
        Until("the finer one stands there, and nobody has asked what the bench says", static () => Cells.Exists(static cell => cell is { ItemId: Royal, IsUse: true }));
    }

    [Fact]
    public void Who_cannot_wait_for_the_furniture_to_arrive_merges_all_the_same()
    {
        Unpack([]);
        Person.Click("Pairs/Pair");
        Person.Click("Actions/Pair");
        Until("they are merged", static () => Count(Royal) == 1);
    }

    [Fact]
    public void Two_lemon_trees_become_a_masterpiece_which_is_presented()
    {
        OpenBoard(ATree, ATree);
        var target = Find(Tree, false);
        Drag(Find(Tree, false, target), target);
        Until("it is presented", static () => Person.Reads().Contains("A masterpiece!") && Person.Reads().Contains("Lemon on holiday!"));
    }

    [Fact]
    public void What_the_player_has_never_had_is_celebrated_once()
    {
        OpenBoard(ATree, ATree, ATree, ATree);
        MergeTwo(Tree);
        MergeTwo(Tree);
        IEnumerable<string> Told() => Heard().Where(static heard => heard.StartsWith($"OnFurnitureMade {Masterpiece}"));
        Until("both are presented", () => Told().Count() == 2);
        Assert.Equal([$"OnFurnitureMade {Masterpiece} true", $"OnFurnitureMade {Masterpiece} false"], Told());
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
    public void What_the_player_left_on_the_board_lies_there_the_next_day_and_new_things_come_to_free_cells()
    {
        OpenBoard();
        Drag(Find(Chair, false), Find(0, false));
        var left = Cells.ConvertAll(static cell => cell.ItemId);
        End();
        OpenBoard(ATree);
        Assert.Equal(1, Count(Tree));
        Assert.Equal(left, Cells.Select(static cell => cell.ItemId == Tree ? 0 : cell.ItemId));
    }

    [Fact]
    public void What_the_server_refuses_stays_and_unlike_things_change_places()
    {
        OpenBoard();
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
