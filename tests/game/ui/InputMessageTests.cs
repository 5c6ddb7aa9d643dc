/*
 * Checks which messages reach scripts when the player clicks, presses, drags or changes a control.
 * Listen shows a single element and binds events to it; the tests then send pointer input, let
 * time pass with Wait and compare what Messages gives. Reading the messages also empties them, so
 * each comparison covers only what came since the last. In a message such as "1 2 OnClick" the
 * second number tells the element, and the first child of the panel has 2.
 */
using System.Numerics;
using Engine.Sound;
using Engine.Ui;
using tbl;
using Tests.Engine.Sound;
using Vxf.UI;
using Xunit;

namespace Tests.Ui;

public class InputMessageTests : PanelTest
{
    /// <summary>Binds events of one element, and gives the panel's root.</summary>
    SceneObject Listen(string element, params string[] events)
    {
        var panel = Show($"<Rect size=\"1000, 1000\">{element}</Rect>");
        Run("element = UIWindowExport.GetChildAt(panel, 0)");
        foreach (var name in events) Run($"UIWindowExport.BindEvent(element, '{name}')");
        return panel;
    }

    const string AButton = "<Rect size=\"200, 200\"><Image/><Button/></Rect>";

    /// <summary>
    /// A frame lasts 1/60 s. A Click takes two frames itself, which is why 0.27 s, or 16 frames,
    /// between clicks makes 0.3 s.
    /// </summary>
    static void Wait(float seconds) => Step((int)MathF.Round(seconds * 60));

    [Fact]
    public void Quick_clicks_on_a_button_count_once_and_keep_the_world_safe()
    {
        // OnClick is bound twice and must still be told once; the unknown and the empty name must
        // not disturb it.
        Listen(AButton, "OnClick", "OnClick", "OnNothing", "");
        AudioEventBaseUtility.Instance.Data[20004] = new AudioEventBase { event_name = "Click" };
        SoundEngine.Current.Load(new SoundBank { Events = [new SoundEvent { Name = "Click", Clips = [Tone.Flat(0.2f, Mixer.Rate * 9)] }] });
        Click(0, 0);
        Assert.Equal("1 2 OnClick", Messages());
        Wait(0.05f);
        Assert.True(Panels.Ui_Click_Count > 0);
        Wait(0.15f);
        Assert.False(Panels.Ui_Click_Count > 0);
        Wait(0.07f);
        Click(0, 0);   // 0.3 s after the first
        Wait(0.27f);
        // The pause is measured from the last click that counted. The click at 0.3 s was dropped
        // and does not start it anew.
        Click(0, 0);   // 0.6 s after the first: the one between doesn't count
        Click(300, 0);
        Assert.Equal("1 2 OnClick", Messages());
        // The clip is 9 s long, so the sounds of both counted clicks, 0.2 each, still overlap; the
        // dropped click added none.
        Assert.Equal(0.4f, Tone.Hear(600)[^1]);   // twice the click's sound
    }

    [Fact]
    public void A_button_that_cools_down_drops_clicks()
    {
        var panel = Listen(AButton, "OnClick");
        var clicks = panel.GetBelow<ButtonClickDispatcher>()!;
        clicks.CoolDown(0.6f);
        Wait(0.3f);
        Click(0, 0);
        Wait(0.4f);
        // The cooldown of 0.6 s is over by now, but the dropped tap was only about 0.4 s ago, too
        // near for a new click.
        Click(0, 0);   // the one that was dropped counts as a tap
        Assert.Equal("", Messages());
        clicks.CoolDown(9);
        // Switching the object off and on ends the cooldown of 9 s; the wait that follows only
        // gets past the tap pause.
        clicks.Object.ActiveSelf = false;
        clicks.Object.ActiveSelf = true;
        Wait(0.5f);
        Click(0, 0);
        Assert.Equal("1 2 OnClick", Messages());
    }

    [Fact]
    public void An_error_in_a_script_does_not_let_the_click_through()
    {
        Listen(AButton, "OnClick");
        Run("function FireEvent() error('broken') end");
        Lua.ReloadLua();
        Click(0, 0);
        // The count has to rise although the script failed, since it shows that the interface took
        // the click.
        Assert.True(Panels.Ui_Click_Count > 0);
        Assert.Contains("broken", Assert.Single(Errors));
    }

    [Fact]
    public void Pointer_clicks_tell_their_place_and_pair_up()
    {
        Listen("<Rect size=\"200, 200\" position=\"100, 0\"><Image/></Rect>", "OnPointerClick");
        Run("function FireEvent(_, _, _, name, double, at) if at then Note(name, tostring(double), string.format('%.0f', at.x), string.format('%.0f', at.y)) end end");
        Lua.ReloadLua();
        for (var i = 0; i < 3; i++)
        {
            // The element's centre is at x 100, so the place is told as (50, 20), relative to it.
            // The second click makes a pair with the first, and the third begins a new one.
            Click(150, 20);
            Wait(0.27f);
        }
        Assert.Equal("OnPointerClick false 50 20; OnPointerClick true 50 20; OnPointerClick false 50 20", Messages());
    }

    /// <summary>
    /// A press is told only after some time between 0.2 and 0.3 s, and the release only if the
    /// press was. The long press comes on top, before 1.2 s.
    /// </summary>
    [Theory]
    [InlineData(0.2f, "")]
    [InlineData(0.3f, "OnPress true; OnPress false")]
    [InlineData(1.2f, "OnPress true; OnLongPress; OnPress false")]
    public void A_press_tells_when_it_has_lasted(float seconds, string expected)
    {
        Listen(AButton, "OnPress", "OnLongPress");
        Point(InputKind.PointerDown, 0, 0);
        Wait(seconds);
        Point(InputKind.PointerUp, 0, 0);
        Assert.Equal(expected, Messages().Replace("1 2 ", ""));
    }

    [Fact]
    public void A_touch_anywhere_is_told_once_each_time_the_element_is_enabled()
    {
        var panel = Listen("<Rect/>", "OnPointerDown");
        // The place is far from the element, which hears of it all the same, but only of the first
        // touch.
        Click(-500, 900);
        Click(-500, 900);
        Assert.Equal("1 2 OnPointerDown", Messages());
        panel.Transform.Child(0).Object.ActiveSelf = false;
        panel.Transform.Child(0).Object.ActiveSelf = true;
        // Posted without a frame of its own, so that press and release arrive together.
        Input.Post(new InputEvent(InputKind.PointerDown, new Vector2(20, 900)));   // in a slow frame
        Point(InputKind.PointerUp, -500, 900);
        Assert.Equal("1 2 OnPointerDown", Messages());
    }

    /// <summary>
    /// The content is 600 higher than the view. With hard edges and no inertia it stops at the ends
    /// and when let go, so each drag begins where the last one ended.
    /// </summary>
    const string AList = """
        <Rect size="400, 400">
          <Image/><ScrollView horizontal="false" edges="Hard" content="Content" inertia="false"/>
          <Rect name="Content" size="400, 1000" anchor="top"/>
        </Rect>
        """;

    [Fact]
    public void A_dragged_list_tells_where_it_ends()
    {
        var panel = Listen(AList, "OnDrag", "OnDragEnd", "OnScrollRectEndDrag");
        // Three bound events share one dispatcher. It also sends events that were not bound by
        // name, such as OnDragBegin.
        Assert.Single(panel.GetAllBelow<ScrollRectDragDispatcher>());
        Assert.Equal("OnDragBegin OnDrag OnScrolling OnDragEnd OnScrollRectEndDrag", Drag(200));
        // After the first 200, only 400 are left to the bottom, so 900 reaches it; -1800 is more
        // than the whole way back.
        Assert.Equal("OnDragBegin OnDrag OnScrolling OnDragToBottom OnDragEnd OnScrollRectEndDrag", Drag(900));
        Assert.Equal("OnDragBegin OnDrag OnScrolling OnDragToTop OnDragEnd OnScrollRectEndDrag", Drag(-1800));

        string Drag(float up)
        {
            Point(InputKind.PointerDown, 0, 0);
            Point(InputKind.PointerMove, 0, up);
            Point(InputKind.PointerUp, 0, up);
            return string.Join(' ', Messages().Split("; ").Select(static line => line.Split(' ')[2]));
        }
    }

    [Fact]
    public void Controls_tell_their_new_value()
    {
        var panel = Show("""
            <Rect>
              <Rect><Slider maxValue="10"/></Rect>
              <Rect><Toggle/></Rect>
              <Rect><ScrollBar/></Rect>
              <Rect><DropDown options="a, b"/></Rect>
              <Rect name="Field"><InputField label="Field/Label"/><Rect name="Label"><Text/></Rect></Rect>
              <Rect/>
            </Rect>
            """);
        // Children count from zero and Lua's ipairs from one, hence i - 1. The sixth child is
        // empty, and binding OnClick there logs the error checked below.
        Run("""
            for i, name in ipairs { "OnSliderValueChanged", "OnToggleValueChanged", "OnScrollbarValueChanged", "OnDropdownValueChanged", "OnValueChanged", "OnClick" } do
                UIWindowExport.BindEvent(UIWindowExport.GetChildAt(panel, i - 1), name)
            end
            """);
        Assert.Equal(["No Button Component is found!!! @ Canvas/PanelRoot/Probe(Clone)/Rect"], Errors);
        // Values set by code are told like those set by the player.
        panel.GetBelow<Slider>()!.Value = 2.5f;
        panel.GetBelow<Toggle>()!.IsOn = true;
        panel.GetBelow<ScrollBar>()!.Value = 0.25f;
        panel.GetBelow<DropDown>()!.Value = 1;
        panel.GetBelow<InputField>()!.Content = "me";
        Assert.Equal("1 2 OnSliderValueChanged 2.5; 1 3 OnToggleValueChanged true; 1 4 OnScrollbarValueChanged 0.25; "
            + "1 5 OnDropdownValueChanged 1; 1 6 OnValueChanged me", Messages());
    }
}
