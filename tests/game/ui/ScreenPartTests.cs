/*
 * Checks small helpers of the screen one by one: an overlay with holes, the scaling of canvas and
 * background, sorting orders, check marks and stored preferences. The tests share no more than the
 * canvas and helpers of their base class; each builds its own elements and mostly needs one Step
 * before reading what a component has set.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using Xunit;

namespace Tests.Ui;

public class ScreenPartTests : Engine.Ui.UiTest
{
    [Fact]
    public void Touches_go_through_the_holes_of_an_overlay_only()
    {
        var clicks = "";
        foreach (var (name, x) in new[] { ("shown ", 0), ("dimmed ", 300) }) Make<Image>(name, x, 0, 100, 100).Object.Add<Button>().Clicked += () => clicks += name;
        // The hole covers the first button alone. The overlay spans the full 1080 by 1920 layout,
        // so the second button, 300 units to the right, gets no click.
        var hole = Make<Image>("Hole", 0, 0, 120, 120).Object;
        hole.Add<Hole>();
        Make<HoleImage>("Overlay", 0, 0, 1080, 1920, hole);
        Click(0, 0);
        Click(300, 0);
        Assert.Equal("shown ", clicks);
    }

    /// <summary>
    /// The background keeps the shape 1080 to 1920 and reaches past the canvas where needed. At
    /// 1536 by 2048 the canvas is 1440 by 1920 units; a background 1440 wide is 2560 high, 640 too
    /// many, which is 0.1667 of the height on either side.
    /// </summary>
    [Theory]
    [InlineData(1536, 2048, 1, 0, 0.1667)]
    [InlineData(1080, 2400, 0, 0.125, 0)]
    [InlineData(1080, 1920, 0, 0, 0)]
    [InlineData(1920, 1080, 1, 0, 1.0802)]
    public void Screens_of_every_shape_show_the_whole_design_on_a_full_background(int width, int height, float match, float besideX, float besideY)
    {
        var scaler = Canvas.Object.Get<CanvasScaler>()!;
        Canvas.Object.Add<GameCanvasScaler>().canvScaler = scaler;
        var background = Place("Background", 0, 0, 0, 0);
        background.Rect.Stretch();
        background.Add<UIBackground>();
        Canvas.Object.Add<CanvasInfo>();
        Screen.Resize(width, height);
        Canvas.Object.Get<GameCanvasScaler>()!.Enabled = true;
        Step();
        Assert.Equal(match, scaler.Match);
        // The anchors lie outside 0 to 1 by that share, hence the minus signs.
        Assert.Equal(0, Vector2.Distance(new Vector2(-besideX, -besideY), background.Rect.AnchorMin), 0.001f);
        Assert.Equal(1080f / 1920, background.Rect.Width / background.Rect.Height, 0.001f);
        // The scale is layout units per pixel, along the side that the match follows.
        Assert.Equal(match == 0 ? 1080f / width : 1920f / height, CanvasInfo.Scale, 0.001f);
    }

    [Fact]
    public void Effects_stand_before_their_canvas_and_orders_follow_clips()
    {
        Canvas.SortingOrder = 10;
        var effect = Place("Effect", 0, 0, 9, 9).Add<SpriteRenderer>();
        effect.Object.Add<UIRenderDepth>();
        var inner = Make<Canvas>("Inner", 0, 0, 9, 9);
        var order = inner.Object.Add<UIOrderControlAnimatable>();
        order.SortingOrder = -2.7f;
        Step();
        // The effect stands 2 above its canvas's order of 10. The fraction -2.7 is cut towards
        // zero to -2, not rounded down to -3.
        Assert.Equal((12, -2, true), (effect.SortingOrder, inner.SortingOrder, inner.OverridesSorting));
    }

    [Fact]
    public void A_check_mark_is_hidden_with_all_that_is_on_it()
    {
        var mark = Make<Image>("Mark", 0, 0, 9, 9);
        var toggle = Make<Toggle>("Toggle", 0, 0, 9, 9);
        (toggle.CheckMark, toggle.IsOn) = (mark, true);
        toggle.Object.Add<ToggleObject>();
        toggle.IsOn = false;
        // The mark's whole object is switched off, so its children vanish with it.
        Assert.False(mark.Object.ActiveSelf);
    }

    [Fact]
    public void Preferences_answer_without_a_key_or_a_value()
    {
        // An unknown key gives the caller's default, but a null key gives 0 or null whatever the
        // default.
        Assert.Equal((5, 0, "x", null), (PlayerPrefsExport.GetInt("a", 5), PlayerPrefsExport.GetInt(null, 5), PlayerPrefsExport.GetString("a", "x"), PlayerPrefsExport.GetString(null, "x")));
        PlayerPrefsExport.SetInt("a", 7);
        Assert.Equal((7, true), (PlayerPrefsExport.GetInt("a", 5), PlayerPrefsExport.HasKey("a")));
    }
}
