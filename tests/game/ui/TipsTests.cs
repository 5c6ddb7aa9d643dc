/*
 * Checks texts that are cut or capped in width, tips placed beside an element, and notices and
 * hearts that rise or fly over the screen. Most tests build their elements on the canvas of the
 * base class, call the component and step until the layout has settled. The notice layer is
 * reached through a static instance, and item places and the arrival event are static too, so the
 * order of setting up and the cleaning at the end matter there.
 */
using System.Numerics;
using Engine.Ui;
using tbl;
using Tests.Engine.Ui;
using Xunit;

namespace Tests.Ui;

public class TipsTests : UiTest
{
    [Theory]
    [InlineData("A rather long text", 200, true)]
    [InlineData("😀😀😀😀😀😀😀😀😀😀😀😀", 200, true)]
    [InlineData("Short", 200, false)]
    [InlineData("Anything", 20, false)]   // not even a letter fits
    public void A_text_that_is_too_long_ends_with_dots(string whole, float room, bool isShortened)
    {
        var text = Make<Text>("Text", 0, 0, room, 50);
        text.Content = whole;
        text.Object.Add<TextOverflowEllipsis>().SetEllipsize();
        Assert.Equal(isShortened, text.Content != whole);
        if (!isShortened) return;
        // Three characters are the dots; the rest must be the unchanged beginning of the text.
        var letters = text.Content.Length - 3;
        Assert.Equal(whole[..letters] + "...", text.Content);
        // An emoji takes two chars, and a cut between them would leave half a character.
        Assert.False(char.IsHighSurrogate(whole[letters - 1]));
        // The text must fit, yet no more than 60 units may be given away.
        Assert.InRange(text.PreferredWidth, room - 60, room);
    }

    [Fact]
    public void A_text_asks_for_no_more_than_its_greatest_width()
    {
        var text = Make<Text>("Text", 0, 0, 500, 50);
        var element = text.Object.Add<LayoutElement>();
        var cap = text.Object.Add<TextMaxWidth>();
        // The cap is 100 units. A short text sets the width back to -1, which means no wish, and
        // the long one is tried again to show that the change works both ways.
        foreach (var (content, width) in new[] { ("A rather long text", 100f), ("A", -1), ("A rather long text", 100) })
        {
            text.Content = content;
            cap.CheckMaxWidth();
            Assert.Equal(width, element.PreferredWidth);
        }
    }

    [Theory]
    [InlineData(300, 0, true, -1, 1, 10)]       // above, to its left
    [InlineData(-500, 0, true, 1, 1, 10)]       // no room on the left
    [InlineData(300, 900, true, -1, -1, -10)]   // no room above
    [InlineData(0, 0, false, 0, 1, 10)]         // on top
    [InlineData(0, 900, false, 0, -1, -10)]
    public void A_tip_stands_beside_its_element_where_there_is_room(float x, float y, bool autoAdjust, int sideX, int sideY, float textY)
    {
        Eye.Object.Name = "UICamera";
        var target = Place("Target", x, y, 100, 60);
        var tip = Make<UITips>("Tip", 0, 0, 10, 10);
        (tip.bg, tip.uiText) = (Make<Image>("Picture", 0, 0, 10, 10, tip.Object), Make<Text>("Text", 0, 0, 300, 100, tip.Object));
        (tip.textOffset, tip.textOffsetFlip) = (new Vector2(0, 10), new Vector2(0, -10));
        Step();
        tip.SetText("A tip", target.Rect, autoAdjust);
        // The tip waits far away until its text has been measured, so it is not seen in a wrong
        // place.
        Assert.Equal(UITips.REMOTE_DISTANCE, tip.Object.Rect.AnchoredPosition.X);
        Step(2);

        var size = tip.Object.Rect.Size;
        Assert.Equal(tip.uiText.Arranged.Size, size);
        // The element is 100 by 60, so the tip's middle is 50 or 30 plus half its own size away.
        // For the element at 300 with side -1, that is 300 - 50 - half the tip's width.
        var expected = new Vector2(x + sideX * (50 + size.X / 2), y + sideY * (30 + size.Y / 2));
        Assert.Equal(0, Vector2.Distance(expected, tip.Object.Rect.AnchoredPosition), 0.1f);
        // The text's offset follows the side: 10 above the element, -10 below it.
        Assert.Equal(textY, tip.uiText.Rect.AnchoredPosition.Y);
    }

    [Theory]
    [InlineData(-500, false)]
    [InlineData(500, false)]
    [InlineData(0, true)]   // it is wider than the room on either side
    public void A_tip_stays_on_the_screen_and_its_arrow_points_at_the_element(float x, bool autoAdjust)
    {
        Eye.Object.Name = "UICamera";
        var target = Place("Target", x, 0, 60, 60);
        var tip = Make<UITips>("Tip", 0, 0, 10, 10);
        (tip.bg, tip.uiText) = (Make<Image>("Picture", 0, 0, 10, 10, tip.Object), Make<Text>("Text", 0, 0, 700, 100, tip.Object));
        tip.arrow = Make<Image>("Arrow", 0, 0, 10, 10, tip.bg.Object);
        tip.SetText("A tip that takes a lot of room", target.Rect, autoAdjust);
        Step(2);
        var (middle, half) = (tip.Object.Rect.AnchoredPosition.X, tip.Object.Rect.Width / 2);
        // The layout is 1080 units wide with 0 in the middle, so the edges are at -540 and 540;
        // the 0.1 allows for rounding.
        Assert.InRange(middle - half, -540.1f, 540);
        Assert.InRange(middle + half, -540, 540.1f);
        // The arrow hangs from the tip's picture, so its place is turned into canvas units before
        // comparing.
        var arrow = Canvas.Transform.ToLocal(tip.arrow.Transform.Position).X;
        // The arrow follows the element but keeps 60 units from the tip's ends. With the tip's
        // right end at 540 and the element at 500, it stands at 480.
        Assert.Equal(Math.Clamp(x, middle - half + 60, middle + half - 60), arrow, 0.1f);
    }

    [Fact]
    public void Notices_rise_and_are_used_again()
    {
        // Without a layer the call logs an error and goes on.
        UILabelTipsExport.ShowTips("Nobody shows it");
        Assert.Contains("UI_LabelUI.Instance is null", Errors);
        var template = Make<Text>("Notice", 0, 0, 300, 100);
        template.Object.Add<UI_LabelTipsItem>()._text = template;
        var layer = Place("Layer", 0, 0, 1080, 1920);
        // The layer is off until its template is set, so it wakes with the template in place.
        layer.ActiveSelf = false;
        layer.Add<UI_LabelUI>().item = template.Object;
        layer.ActiveSelf = true;

        UILabelTipsExport.ShowTips("First");
        // After 36 frames, 0.6 seconds, the notice has risen 300 units; 60 frames later it is
        // hidden but kept.
        Step(36);
        var notice = layer.Transform.Child(0).Object;
        Assert.Equal(("First", 300), (notice.Get<Text>()!.Content, MathF.Round(notice.Transform.LocalPosition.Y)));
        Step(60);
        Assert.False(notice.ActiveSelf);
        UILabelTipsExport.ShowTips("Second");
        // The second notice takes the same object, put back to height 0, so there is still one
        // child.
        Assert.Equal((1, 0, true), (layer.Transform.ChildCount, notice.Transform.LocalPosition.Y, notice.ActiveSelf));
    }

    [Fact]
    public void Items_fly_to_their_marker_or_to_the_common_one()
    {
        // Asked before a marker for item 7 exists, the answer is zero. The places are static, so
        // this must come first.
        Assert.Equal(Vector3.Zero, ItemTargetTool.GetItemTargetUIPoint(7, Canvas.Object.Rect));
        ItemTargetTool.itemPoss[0] = new Vector3(1, 2, 3);
        var marker = Place("Marker", 10, 20, 9, 9);
        marker.Add<ItemTargetTool>().itemId = 7;
        Step();
        // A marker enters its own place under its item id, within a frame.
        Assert.Equal(marker.Transform.Position, ItemTargetTool.itemPoss[7]);
    }

    /// <summary>
    /// Four fans are too few for a heart, twelve give two.
    /// </summary>
    [Theory]
    [InlineData(4, 0)]
    [InlineData(12, 2)]
    public void Hearts_of_fans_fly_to_their_counter(int fans, int hearts)
    {
        CommonEffectConfigUtility.Instance.Table = new();
        var layer = Place("Layer", 0, 0, 1080, 1920);
        layer.ActiveSelf = false;
        (layer.Add<UI_LabelUI>().item, layer.Get<UI_LabelUI>()!.PopuItem) = (Place("Notice", 0, 0, 9, 9), Place("Heart", 0, 0, 9, 9));
        layer.ActiveSelf = true;
        var arrived = 0;
        void Count() => arrived++;
        UI_LabelUI.PopularityArrived += Count;
        UILabelTipsExport.ShowPopuitemTips(fans, 0, 0, 0);
        Assert.Equal(hearts, layer.GetAllBelow<UIPopuItem>().Count);
        Step(70);
        // The hearts are gone after 70 frames, a little before the arrival is told.
        Assert.Equal((0, 0), (layer.GetAllBelow<UIPopuItem>().Count, arrived));
        Step(5);
        // The arrival is told once for the whole batch, even when no heart flew.
        Assert.Equal(1, arrived);
        // The event is static and would otherwise keep calling into this finished test.
        UI_LabelUI.PopularityArrived -= Count;
    }
}
