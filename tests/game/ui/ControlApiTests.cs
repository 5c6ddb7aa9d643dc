/*
 * Drives the controls of a panel through the functions that Lua scripts call, and checks what the
 * scripts get back, which events they hear and what the player would see. Begin builds one panel
 * with a control of each kind and makes its elements known to scripts by name; Answer runs a
 * script for its results, Run for its effects. Errors that were logged are collected in Errors, so
 * a test can tell a refused call from a quiet one. The page test builds its own panel and
 * pictures.
 */
using Engine.Ui;
using Vxf.UI;
using Xunit;

namespace Tests.Ui;

public class ControlApiTests : PanelTest
{
    /// <summary>
    /// Scripts and clicks rely on the names, sizes and places given here. The tabs lie 300 above
    /// the centre with their buttons 100 to either side, while the switch is at the centre and
    /// comes after the plain button, so a click at (0, 0) goes to the switch. Paths such as
    /// tabs/LeftPage start below the outermost Rect.
    /// </summary>
    const string Template = """
        <Rect size="1000, 1000">
          <Rect name="button"><Image/><Button/><ButtonDisableImageColor colorImage="button"/></Rect>
          <Rect name="choice"><DropDown caption="choice/Text"/><Rect name="Text"><Text/></Rect></Rect>
          <Rect name="field"><InputField label="field/Text"/><Rect name="Text"><Text/></Rect></Rect>
          <Rect name="toggle"><Toggle/><Rect name="Text"><Text/></Rect></Rect>
          <Rect name="switch" size="200, 80"><Image/><Switch knob="switch/Knob"/><Rect name="Knob"/></Rect>
          <Rect name="slider"><Slider/></Rect>
          <Rect name="bar"><ScrollBar/></Rect>
          <Rect name="list" size="200, 200"><ScrollView content="list/Content"/><Rect name="Content" size="400, 600"/></Rect>
          <Rect name="rows" size="320, 100">
            <ScrollView content="rows/Content"/><EasyListView defaultItem="rows/Content/Item" direction="0" spacing="5, 0"/>
            <Rect name="Content" anchor="left" size="320, 100"><Rect name="Item" anchor="left" size="100, 80" position="10, 0"><ListViewItem/></Rect></Rect>
          </Rect>
          <Rect name="column"><VerticalGroup spacing="3" padding="1, 2, 3, 4"/></Rect>
          <Rect name="grid"><GridGroup/></Rect>
          <Rect name="tabs" position="0, 300">
            <Tabs/>
            <Rect name="Left" position="-100, 0"><Image/><Button/><TabContainer page="tabs/LeftPage"/><Rect name="On"/><Rect name="RedDot"/></Rect>
            <Rect name="Right" position="100, 0"><Image/><Button/><TabContainer page="tabs/RightPage"/><Rect name="On"/><Rect name="RedDot"/></Rect>
            <Rect name="LeftPage"/>
            <Rect name="RightPage"/>
          </Rect>
        </Rect>
        """;

    SceneObject Begin()
    {
        var panel = Show(Template);
        // The names become variables in Lua, so the scripts below can write button or tabs for the
        // element itself.
        Name("button", "choice", "field", "toggle", "switch", "slider", "bar", "list", "rows", "column", "grid", "tabs");
        return panel;
    }

    /// <summary>
    /// Each case gives a script and its results, joined by blanks. A wrong target gives a fallback
    /// and no error: -1 for the value of element 999 or the scroll position of a bar, nil for the
    /// padding of a grid. Three list items need 10 + 3 * 100 + 2 * 5 + 10 = 330; the scroll values
    /// for 1 and 3 differ by two steps of 105, from 10 to 220. Padding "1, 2, 3, 4" is read as
    /// left, bottom, right, top. Tabs count from zero, so tab 1 is Right.
    /// </summary>
    [Theory]
    [InlineData("UIButtonExport.SetInteractable(button, false) return UIButtonExport.GetInteractable(button), UISelectableExport.GetInteractable(button), UIToggleExport.GetInteractable(button)", "false false false")]
    [InlineData("local D = UIDropdownExport D.AddOption(choice, 'a') D.AddOption(choice, 'b') local first = D.GetText(choice) D.SetValue(choice, 1) return first, D.GetText(choice), D.GetValue(999)", "a b -1")]
    [InlineData("local D = UIDropdownExport D.AddOption(choice, 'a') D.ClearOptions(choice) return D.GetText(choice)", "")]
    [InlineData("local F = UIInputFieldExport F.SetText(field, 'rose') F.ActiveInputField(field) return F.GetText(field), W.GetSelected(field)", "rose true")]
    [InlineData("UIToggleExport.SetValue(toggle, true) UIToggleExport.SetLabelText(toggle, 'Music') return UIToggleExport.GetValue(toggle), UITextExport.GetText(W.GetChildByName(toggle, 'Text'))", "true Music")]
    [InlineData("UISliderExport.SetMaxValue(slider, 10) UISliderExport.SetValue(slider, 7) return UISliderExport.GetValue(slider)", "7")]
    [InlineData("UIScrollBarExport.SetValue(bar, 0.5) return UIScrollBarExport.GetValue(bar)", "0.5")]
    [InlineData("local S = UIScrollViewExport S.SetPosition(list, 0.25, 1) local x, y = S.GetPositionX(list), S.GetPositionY(list) S.ResetPosition(list) return x, y, S.GetPositionY(list), S.GetPositionX(bar), S.GetViewWidth(list)", "0.25 1 0 -1 200")]
    [InlineData("local L = EasyListViewExport L.SetDataSource(rows, 50) L.ScrollToIndexReverse(rows, 10) return L.IsTopVisible(rows), L.IsListItemVisibleByIndex(rows, 0), L.IsListItemVisibleByIndex(rows, 10), L.GetListItemIndex(rows)", "false -1 1 -1")]
    [InlineData("local L = EasyListViewExport return L.GetListViewWidth(rows, 3), L.GetListViewItemHScrollValue(rows, 1), L.GetListViewItemHScrollValue(rows, 3), L.IsTopVisible(list)", "330 10 220 true")]
    [InlineData("local G = UIGridLayoutGroupExport local p = G.GetVerLayoutGroupPadding(column) return G.GetVerLayoutGroupSpacing(column), p.Left, p.Bottom, p.Right, p.Top, G.GetVerLayoutGroupPadding(grid)", "3 1 2 3 4 nil")]
    [InlineData("UITabsExport.SelectTab(tabs, 1) return W.GetVisible(W.GetChildByName(tabs, 'LeftPage')), W.GetVisible(W.GetChildByName(tabs, 'RightPage')), UITabsExport.GetTabName(tabs, 1)", "false true Right")]
    [InlineData("UITabButtonListExport.SetSelected(tabs, W.GetChildByName(tabs, 'Right')) return W.GetVisible(W.GetChildByName(tabs, 'Right/On'))", "true")]
    public void Scripts_drive_controls(string script, string expected)
    {
        Begin();
        Assert.Equal(expected, Answer(script));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Widgets_tell_what_the_player_chooses()
    {
        var panel = Begin();
        Run("""
            UIWindowExport.BindEvent(tabs, "OnTabSelect")
            UIWindowExport.BindEvent(switch, "OnSwitchChanged")
            TabContainerExport.SetClickToHideRedDot(UIWindowExport.GetChildByName(tabs, "Right"), true, "")
            """);
        Click(100, 300);
        Click(-100, 300);
        Run("UITabsExport.DisableTab(tabs, 1)");
        // The tab was disabled just before, so this click must add no message; the next one goes
        // to the switch.
        Click(100, 300);
        Click(0, 0);
        // A message holds two numbers, the event's name and its value. Splitting into at most
        // three parts drops the numbers and keeps name and value together.
        Assert.Equal("OnTabSelect 1; OnTabSelect 0; OnSwitchChanged true", string.Join("; ", Messages().Split("; ").Select(static line => line.Split(' ', 3)[2])));
        // Both tabs were clicked, but only the right one was told to hide its dot on a click.
        Assert.Equal((true, false), (panel.Transform.Find("tabs/Left/RedDot")!.Object.ActiveSelf, panel.Transform.Find("tabs/Right/RedDot")!.Object.ActiveSelf));
        Step(20);
        Assert.Equal(100, panel.Transform.Find("switch/Knob")!.LocalPosition.X);   // at the right end

        // An index past the end is logged as an error and does not throw.
        Run("UITabsExport.SelectTab(tabs, 5)");
        Assert.Equal(["[UITabsExport] tabIndex not valid, tabIndex = 5, length = 2"], Errors);
    }

    [Fact]
    public void A_button_that_is_off_shows_it_in_its_parts()
    {
        // The first Image below the root belongs to the element named button, which stands first
        // in the template.
        var image = Begin().GetBelow<Image>()!;
        Run("UISelectableExport.SetInteractable(button, false)");
        Assert.Equal(Color.Black, image.Color);
        Run("UISelectableExport.SetInteractable(button, true)");
        Assert.Equal(Color.White, image.Color);
    }

    [Fact]
    public void Pages_snap_and_their_backgrounds_blend()
    {
        foreach (var name in new[] { "day", "dusk", "night" })
            Write($"art/{name}.svg", "<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 9 9\" width=\"90\" height=\"90\" data-page=\"own\"><rect width=\"9\" height=\"9\"/></svg>");
        var panel = Show("""
            <Rect size="1000, 1000">
              <Rect name="pages" size="400, 400">
                <Image/><ScrollView vertical="false" content="pages/Content"/><ScrollSnap/><ScrollSnapTransitionBg targetImage="Back"/>
                <Rect name="Content" anchor="left height" size="1200, 0"><Rect/><Rect/><Rect/></Rect>
              </Rect>
              <Rect name="Back"><RawImage/></Rect>
            </Rect>
            """);
        Name("pages");
        // The empty path is skipped and takes no page: day, dusk and night belong to pages 0, 1
        // and 2.
        Run("UIWindowExport.BindEvent(pages, 'OnPageChange') UIScrollSnapTransitionBgExport.SetBgPaths(pages, { 'day', '', 'dusk', 'night' })");
        var (view, back) = (panel.GetBelow<ScrollView>()!, panel.Transform.Find("Back")!.Get<RawImage>()!);

        // Halfway between two pages both pictures show, at 0.5 each. At 1.05 and 1.95, close to a
        // page, one picture has the full weight and there is no second.
        Assert.Equal("day 1, dusk 1, dusk 0.5 night, night 1", string.Join(", ", new[] { 0, 1.05f, 1.5f, 1.95f }.Select(Look)));
        // Drops the page changes caused by the looks above, so that the next check hears those of
        // SetPage.
        Messages();
        Run("UIScrollSnapExport.SetPage(pages, 0)");
        Step(60);
        Assert.Equal(0, panel.GetBelow<ScrollSnap>()!.Position, 1e-3f);
        // The view was left near page 2, so the way to page 0 passes page 1, and both are told.
        Assert.EndsWith("OnPageChange 1; 1 2 OnPageChange 0", Messages());

        Point(InputKind.PointerDown, 150, 0);
        // The pull covers 300 of a page's 400 units. However hard the throw, the view must come to
        // rest on the next page and not on the last.
        for (var x = 100; x >= -150; x -= 50) Point(InputKind.PointerMove, x, 0);
        Point(InputKind.PointerUp, -150, 0);   // thrown hard
        Step(90);
        Assert.Equal(1, panel.GetBelow<ScrollSnap>()!.Position, 1e-3f);

        Run("UIScrollSnapTransitionBgExport.ReleaseBgTexture(pages)");
        Step();
        Assert.Null(back.Texture);
        Assert.Empty(Errors);

        string Look(float page)
        {
            // The scroll position runs from 0 to 1 over three pages, which are two steps apart:
            // page 1.5 is at 0.75.
            view.SetPosition(0, page / 2);
            // The blend is read only after a frame, in which it can follow the new position.
            Step();
            var (next, left) = (back.Material!.Texture("_BlendTex")!.Name, back.Material.Value("_Intensity").X);
            // A blend texture named White means that no second picture is shown, so its name is
            // left out.
            return $"{back.Texture!.Name} {left:0.##}" + (next == "White" ? "" : " " + next);
        }
    }
}
