/*
 * Tests a list that keeps items only for the rows in or near its view and gives them new rows as
 * it scrolls. Make builds the view, SetDataSource sets the number of rows, and the tests scroll
 * and compare the rows that have items with the messages scripts hear. Positions follow from the
 * sizes in Make: row i starts at 10 + 105 * i where there is one item to a row.
 */
using Xunit;

namespace Tests.Ui;

public class ListViewTests : PanelTest
{
    /// <summary>A view of 400 by 300 with items of 100 by 100, 10 from the edges, and 5 apart.</summary>
    EasyListView Make(int direction, string anchor = "top left", string row = "100, 100", string group = "")
    {
        var panel = Show($"""
            <Rect size="400, 300">
              <Image/>
              <ScrollView content="Content"/>
              <EasyListView defaultItem="Row" direction="{direction}" spacing="5, 5"/>
              <Rect name="Content" anchor="fill">{group}<Rect name="Row" anchor="{anchor}" position="10, -10" size="{row}"><Image/><ListViewItem/></Rect></Rect>
            </Rect>
            """);
        return panel.Get<EasyListView>()!;
    }

    /// <summary>Which rows have items, in the order in which they are drawn.</summary>
    static string Rows(EasyListView list) => string.Join(" ", Items(list).Select(item => item.Index));

    /// <summary>
    /// Items that are not in use are switched off, so only active ones count.
    /// </summary>
    static IEnumerable<ListViewItem> Items(EasyListView list) =>
        list.ScrollRect!.Content!.Object.GetAllBelow<ListViewItem>().Where(static item => item.Object.ActiveSelf);

    [Fact]
    public void Only_rows_in_view_have_items_and_scripts_hear_what_changes()
    {
        var list = Make(1, "top width", "20, 100");
        list.SetDataSource(10_000);
        Assert.Equal("1 1 OnListViewUpdate", Messages());
        // The view shows 0 to 300, so row 2, from 220 to 320, is the last one seen; row 3, at 325,
        // has an item ready.
        Assert.Equal("0 1 2 3", Rows(list));

        list.SetScrollValue(40, true);   // the first row still shows
        Assert.Equal("", Messages());
        list.SetScrollValue(225, true);
        Assert.Equal("2 3 4 5", Rows(list));
        // Rows 0 and 1 end at 110 and 215, above the view. Their items take rows 4 and 5, and only
        // these two are told; the items of rows 2 and 3 stay as they are.
        Assert.Equal("1 1 OnListItemUpdate 2 4; 1 1 OnListItemUpdate 3 5", Messages());
        list.SetScrollValue(120, true);
        Assert.Equal("1 2 3 4", Rows(list));
        Assert.Equal("1 1 OnListItemUpdate 3 1", Messages());

        list.ScrollToIndex(9_999, false);
        Assert.Equal("9996 9997 9998 9999", Rows(list));
        Step(60);   // and it stays there
        // The result is 1 for a row in view and -1 for one outside. Row 9996 has an item but ends
        // 25 above the view.
        Assert.Equal((1, -1), (list.IsListItemVisibleByIndex(9_999), list.IsListItemVisibleByIndex(9_996)));
        Assert.Equal(0, list.ScrollRect!.Position.Y, 0.001f);
        list.ScrollToTop();
        Assert.True(list.IsTopVisible());
    }

    /// <summary>
    /// A row of three takes 10 + 3 * 100 + 2 * 5 = 320 of the width of 400, and a fourth item would
    /// end at 425. In a column, two end at 215 and a third would end at 320, past the height of
    /// 300.
    /// </summary>
    [Theory]
    [InlineData(1, "0 1 2 3 4 5 6 7 8 9 10 11", "10 10, 115 10, 220 10, 10 115")]   // three in a row
    [InlineData(0, "0 1 2 3 4 5 6 7 8 9", "10 10, 10 115, 115 10, 115 115")]       // two in a column
    public void Items_stand_side_by_side_where_there_is_room(int direction, string rows, string places)
    {
        var list = Make(direction);
        list.SetDataSource(100);
        Assert.Equal(rows, Rows(list));
        Assert.Equal(places, string.Join(", ", Items(list).Take(4).Select(item => Place(item.Object.Rect, list.ScrollRect!.Content!))));

        // Measures from the content's upper left corner, with y growing downwards.
        static string Place(RectTransform item, RectTransform content) =>
            $"{item.LocalPosition.X + item.Min.X - content.Min.X} {content.Max.Y - item.LocalPosition.Y - item.Max.Y}";
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_list_that_shrinks_shows_its_end(int direction)
    {
        var list = Make(direction);
        list.SetDataSource(100);
        list.ScrollTo(99);
        Assert.Equal(1, list.IsListItemVisibleByIndex(99));
        // The list stands far beyond the new end and has to come back to row 19 by itself.
        list.SetDataSource(20);
        Step(60);
        Assert.Equal((1, "19"), (list.IsListItemVisibleByIndex(19), Rows(list).Split(' ')[^1]));
        list.SetDataSource(0);
        Step();
        // With no rows at all the answer is 0, neither 1 nor -1, and the top counts as visible.
        Assert.Equal(("", 0, true), (Rows(list), list.IsListItemVisibleByIndex(0), list.IsTopVisible()));
        list.SetDataSource(3);
        Step(2);
        Assert.Equal("0 1 2", Rows(list));
    }

    [Fact]
    public void A_content_with_its_own_group_gets_an_item_for_each_row()
    {
        var list = Make(1, group: "<VerticalGroup/>");
        list.SetDataSource(50);
        // The group places its children itself, so all 50 rows need items, though only a few fit
        // the view.
        Assert.Equal(50, Items(list).Count());
        list.SetDataSource(7);
        Assert.Equal("0 1 2 3 4 5 6", Rows(list));
    }

    [Fact]
    public void A_script_that_fails_at_one_row_hears_of_the_others()
    {
        var list = Make(1, "top width", "20, 100");
        list.SetDataSource(100);
        // The new FireEvent first calls the old one, so the message is still noted, and then
        // fails.
        Run("local note = FireEvent function FireEvent(...) note(...) error('A script fails.') end");
        Lua.ReloadLua();
        Messages();
        list.SetScrollValue(225, true);
        // Splitting at the name gives one piece more than there are messages: rows 4 and 5 make
        // three pieces.
        Assert.Equal(2, Messages().Split("OnListItemUpdate").Length - 1);
        Assert.Equal("2 3 4 5", Rows(list));
    }

    [Fact]
    public void Pulling_and_gliding_is_told_once_each()
    {
        var list = Make(1);
        list.SetDataSource(1000);
        Run("UIWindowExport.BindEvent(panel, 'OnListViewStartScrolling') UIWindowExport.BindEvent(panel, 'OnListViewEndScrolling')");
        Messages();
        Point(InputKind.PointerDown, 0, -100);
        for (var y = -80; y <= 100; y += 20) Point(InputKind.PointerMove, 0, y);
        Point(InputKind.PointerUp, 0, 100);
        // The pointer is let go in motion, and five seconds leave time for the list to glide to
        // rest, which is when the end is told.
        Step(300);
        // Item updates come with the scrolling in numbers that don't matter here, so they are left
        // out.
        var heard = Messages().Split("; ").Where(static line => !line.Contains("Item")).ToList();
        Assert.Equal(["1 1 OnListViewStartScrolling", "1 1 OnListViewEndScrolling"], heard);
        Assert.False(list.IsTopVisible());
    }
}
