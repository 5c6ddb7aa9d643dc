/*
 * Drives the functions that scripts call on windows and checks what they return and what they do
 * to the elements. Show builds a panel from a template, Name makes elements known to the scripts
 * under their names, and then Answer returns a script's results as text while Run just executes
 * it. Elements that were not given to Name are looked up by the script itself through
 * GetChildByName.
 */
using Engine.Ui;
using Xunit;

namespace Tests.Ui;

public class WindowApiTests : PanelTest
{
    /// <summary>
    /// Several numbers here matter to the tests: the box's alpha 0x99 is 153 / 255 = 0.6, the group
    /// holds two children called A around a B, and the list's content is larger than the list in
    /// both directions, so both can scroll.
    /// </summary>
    const string Template = """
        <Rect size="1000, 800">
          <Rect name="box" size="300, 200" position="10, 20, 3"><Image color="#19334c99"/></Rect>
          <Rect name="group"><CanvasGroup/><Rect name="A"/><Rect name="B"/><Rect name="A"/></Rect>
          <Rect name="list" size="200, 200">
            <ScrollView content="Content" horizontalBar="Across" verticalBar="Up"/>
            <Rect name="Content" size="400, 600"/>
            <Rect name="Across"><ScrollBar/></Rect>
            <Rect name="Up"><ScrollBar/></Rect>
          </Rect>
        </Rect>
        """;

    /// <summary>
    /// The less obvious cases: SetColor leaves the alpha at 0.6 and drops its 0.2. SetLocalPosition
    /// sets z back from 3 to 0. For the unknown id 999 the answers are 0, an empty name (hence the
    /// two spaces) and false. AttachSubPrefab shows both children named A and hides B. An element
    /// without a CanvasGroup counts as interactable. Scroll direction 3 does not exist and gives
    /// -1. The screen place is halved and counted from the corner of 540 by 960: 270 + 10 / 2 = 275
    /// and 480 + 20 / 2 = 490.
    /// </summary>
    [Theory]
    [InlineData("W.SetWidth(box, 50) return W.GetWidth(box), W.GetHeight(box)", "50 200")]
    [InlineData("W.SetPivotX(box, 0) return W.GetPivotX(box), W.GetPivotY(box)", "0 0.5")]
    [InlineData("W.SetLocalPosition(box, 5, 7) return W.GetLocalPosX(box), W.GetLocalPosY(box), W.GetWorldPosZ(box)", "5 7 0")]
    [InlineData("W.SetLocalPosY(box, 7) return W.GetAnchoredPosX(box), W.GetAnchoredPosY(box)", "10 7")]
    [InlineData("W.SetWorldPosX(box, 1) return W.GetWorldPosX(box)", "1")]
    [InlineData("W.SetColor(box, 1, 0, 0, 0.2) return W.GetAlpha(box)", "0.6")]
    [InlineData("W.SetAlpha(box, 0.25) return W.GetAlpha(box)", "0.25")]
    [InlineData("return W.GetWidth(999), W.GetName(999), W.GetVisible(999), W.GetAlpha(group), W.AddWindow(999, 1)", "0  false 0 0")]
    [InlineData("return W.GetName(box), W.GetChildCount(group)", "box 3")]
    [InlineData("W.SetSelected(box, true) W.SetSelected(group, false) return W.GetSelected(box), W.GetSelected(group)", "true false")]
    [InlineData("W.AttachSubPrefab(group, 'A') return W.GetVisible(W.GetChildAt(group, 0)), W.GetVisible(W.GetChildAt(group, 1)), W.GetVisible(W.GetChildAt(group, 2))", "true false true")]
    [InlineData("W.SetGroupInteractable(group, false) return W.GetGroupInteractable(group), W.GetGroupInteractable(box)", "false true")]
    [InlineData("W.SetScrollValue(list, 1, 0.5) W.SetScrollValue(list, 2, 0.25) return W.GetScrollValue(list, 1), W.GetScrollValue(list, 2), W.GetScrollValue(list, 3)", "0.5 0.25 -1")]
    [InlineData("W.FitNotchScreen(box, false) local before = W.GetLocalPosY(box) W.FitNotchScreen(box, true) return before, W.GetLocalPosY(box)", "20 -16.67")]
    [InlineData("return W.GetScreenPosX(box), W.GetScreenPosY(box)", "275 490")]
    [InlineData("local at = {} W.WorldToScreenPoint(box, W.GetWorldPosX(box), W.GetWorldPosY(box), 0, at) return math.floor(0.5 + at.x), math.floor(0.5 + at.y), at.z", "0 0 0")]
    [InlineData("U.SetUIType(2) return U.GetUIType(), U.GetScreenWidth(), U.GetScreenMaxResolutionHeight()", "2 540 960")]
    [InlineData("UIUtilityExport.SetClipboard('rose') return UIUtilityExport.GetClipboard('')", "rose")]
    public void Scripts_read_and_change_windows(string script, string expected)
    {
        Show(Template);
        Name("box", "group", "list");
        Assert.Equal(expected, Answer(script));
        // Unknown ids and unsuitable elements are answered quietly, without an error.
        Assert.Empty(Errors);
    }

    [Fact]
    public void Colours_scrolling_and_clicks_follow_the_scripts()
    {
        var panel = Show(Template);
        Run("""
            local box, list = UIWindowExport.GetChildByName(panel, "box"), UIWindowExport.GetChildByName(panel, "list")
            UIWindowExport.SetColor(box, 1, 0, 0, 0.2)
            UIWindowExport.SetScrollValue(list, 1, 0.5)
            UIWindowExport.SetScrollValue(list, 2, 0.5)
            UIWindowExport.SetLocalRotation(list, 0, 0, 90)
            UIWindowExport.AddCanvasOrder(panel, 5)
            """);
        // Red is taken over, but the alpha is still the template's 0.6.
        Assert.Equal(new Color(1, 0, 0, 0.6f), panel.GetBelow<Image>()!.Color);
        var list = panel.GetBelow<ScrollView>()!;
        // Horizontal scrolling ends up off although the content, at 400, is wider than the list at
        // 200.
        Assert.Equal((false, true, 90), (list.Horizontal, list.Vertical, MathF.Round(list.Transform.LocalEuler.Z)));
        // AddCanvasOrder adds to the order the panel already has: 10 + 5.
        Assert.Equal(15, panel.Get<Canvas>()!.SortingOrder);

        // Hits can be stopped in two ways, by the panel's raycaster and for the panels' canvas as
        // a whole. The raycaster is switched on again before the second way is tried, or that
        // check would pass without proving anything.
        Assert.True(IsHit());
        Run("UIWindowExport.HideGraphicRaycaster(panel, false)");
        Assert.False(IsHit());
        Run("UIWindowExport.SetGraphicRaycasterEnable(panel, true)");
        Assert.True(IsHit());
        Run("UIPanelServiceExport.SetCanvasBlocksRaycasts(false)");
        Assert.False(IsHit());

        // Moves the pointer to where the template puts the box, so it rests on the box's image and
        // a miss can come just from the switches.
        static bool IsHit()
        {
            Point(InputKind.PointerMove, 10, 20);
            return EventSystem.IsPointerOverUi();
        }
    }

    [Fact]
    public void A_tip_points_at_a_window()
    {
        var panel = Show("""
            <Rect anchor="fill">
              <Rect name="tip" size="200, 80"><UITips uiText="tip/Text" bg="tip/Back"/><Rect name="Back"><Image/></Rect><Rect name="Text" size="200, 60"><Text/></Rect></Rect>
              <Rect name="coin" size="100, 100" position="0, -300"/>
            </Rect>
            """);
        Name("tip", "coin");
        Run("UIWindowExport.SetUITips(tip, coin, 'Coins', false)");
        // The tip needs some frames to arrange its text and take its place.
        Step(3);
        Assert.Equal("Coins", panel.GetBelow<Text>()!.Content);
        // The coin reaches from -350 to -250, so a tip above it has its middle a little over -250.
        Assert.InRange(panel.Transform.Find("tip")!.LocalPosition.Y, -250, -200);
        // Three ways to fail: an unknown tip, a window without UITips, and an unknown window to
        // point at. Each is reported once and in this order. In "UITips3" the component's name and
        // the coin's id run together.
        Run("UIWindowExport.SetUITips(999, coin, '', true) UIWindowExport.SetUITips(coin, tip, '', true) UIWindowExport.SetUITips(tip, 999, '', true)");
        Assert.Equal(["windowIdOfUITips 999", "UITips3", "windowIdOfRelativeRectTransform 999"], Errors.Select(static line => line.Split("can't find ")[1]));
    }
}
