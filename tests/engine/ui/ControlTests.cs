/*
 * Drives buttons, toggles, sliders, scroll views, drop-downs and input fields by pointer, wheel
 * and keys, and checks their values and events. Control, List and Field build a control with the
 * parts it needs; a test then sends input through Click, Point, Type or Press and calls Step where
 * the outcome needs frames to settle. Positions count from the middle with y upwards, so a box of
 * 200 by 200 at 0, 0 reaches from -100 to 100 both ways.
 */
using System.Numerics;
using Engine.Ui;
using Xunit;

namespace Tests.Engine.Ui;

public class ControlTests : UiTest
{
    T Control<T>(string name, float x, float y, float width, float height) where T : Component, new() =>
        Make<Image>(name, x, y, width, height).Object.Add<T>();

    [Fact]
    public void A_button_tells_all_listeners_even_if_one_fails()
    {
        var button = Control<Button>("Button", 0, 0, 100, 100);
        var clicks = 0;
        // The failing listener is added first, so the count can only rise if the call goes on past
        // the exception.
        button.Clicked += () => throw new InvalidOperationException("broken listener");
        button.Clicked += () => clicks++;
        Click(0, 0);
        Assert.Equal(1, clicks);
        Assert.Contains("broken listener", Assert.Single(Errors));

        button.Interactable = false;
        Click(0, 0);
        button.Interactable = true;
        var group = Canvas.Object.Add<CanvasGroup>();
        group.Interactable = false;
        // The button itself is on again here; the group above it alone holds the click back and
        // brings on the disabled tint.
        Click(0, 0);
        Assert.Equal(1, clicks);
        Step(20);
        Assert.Equal(button.DisabledColor, button.Get<Image>()!.Tint);
        group.Interactable = true;
        Click(0, 0);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void One_toggle_of_a_group_is_on()
    {
        var group = Canvas.Object.Add<ToggleGroup>();
        var toggles = new[] { 0, 100, 200 }.Select(x => Control<Toggle>("Toggle", x, 0, 90, 90)).ToArray();
        foreach (var toggle in toggles) toggle.Group = group;
        var heard = "";
        toggles[0].Changed += on => heard += on;
        Click(0, 0);
        Click(100, 0);
        // A second click on the toggle that is on leaves it on while AllowsNone is false; once
        // that is set, the same click turns it off.
        Click(100, 0);
        Assert.Equal("TrueFalse", heard);
        Assert.Equal(toggles[1], group.On);
        group.AllowsNone = true;
        Click(100, 0);
        Assert.Null(group.On);
    }

    /// <summary>
    /// A pull to 60 on a slider from -100 to 100 lies about four fifths along, which whole numbers
    /// make 8 of 10; counted from the other end it is 2.
    /// </summary>
    [Theory]
    [InlineData(TrackDirection.LeftToRight, 60, 0, 8)]
    [InlineData(TrackDirection.RightToLeft, 60, 0, 2)]
    [InlineData(TrackDirection.BottomToTop, 0, -60, 2)]
    public void A_slider_goes_where_it_is_pulled(TrackDirection direction, float x, float y, float value)
    {
        var slider = Control<Slider>("Slider", 0, 0, 200, 200);
        (slider.MaxValue, slider.WholeNumbers, slider.Direction) = (10, true, direction);
        slider.Handle = Place("Handle", 0, 0, 20, 20, slider.Object).Rect;
        slider.Fill = Place("Fill", 0, 0, 0, 0, slider.Object).Rect;
        var heard = -1f;
        slider.Changed += now => heard = now;
        Point(InputKind.PointerDown, 0, 0);
        Assert.Equal(5, slider.Value);
        Point(InputKind.PointerMove, x, y);
        Assert.Equal(value, heard);
        Point(InputKind.PointerMove, 4000, 4000);
        Assert.Equal(direction == TrackDirection.RightToLeft ? 0 : 10, slider.Value);
        // Fill starts without size and grows along one axis by 200 / 10 = 20 units per step, so
        // the sum of both sides serves for either direction.
        Assert.Equal(20 * slider.Value, slider.Fill.Width + slider.Fill.Height, 0.01f);
    }

    /// <summary>
    /// Content of 1000 units in a view of 200 can move by 800; position 1 is the top and 0 the
    /// bottom.
    /// </summary>
    ScrollView List(float contentHeight)
    {
        var view = Control<ScrollView>("View", 0, 0, 200, 200);
        var content = Place("Content", 0, 0, 200, contentHeight, view.Object).Rect;
        (view.Content, view.Horizontal) = (content, false);
        view.VerticalBar = Control<ScrollBar>("Bar", 300, 0, 20, 200);
        view.VerticalBar.Direction = TrackDirection.BottomToTop;
        view.VerticalBar.Handle = Place("Handle", 0, 0, 0, 0, view.VerticalBar.Object).Rect;
        return view;
    }

    [Fact]
    public void A_list_is_pulled_glides_on_and_springs_back()
    {
        var view = List(1000);
        view.Position = Vector2.One;
        Step();
        Assert.Equal(1, view.VerticalBar!.Value, 0.001f);
        Assert.Equal(0.2f, view.VerticalBar.Share, 0.001f);

        Point(InputKind.PointerDown, 0, -90);
        Point(InputKind.PointerMove, 0, -50);
        Point(InputKind.PointerMove, 0, 0);
        // The content follows 80 of the pointer's 90 units, and 80 of the 800 that it can move
        // takes the position from 1 to 0.9.
        Assert.Equal(1 - 80 / 800f, view.Position.Y, 0.001f);
        Point(InputKind.PointerUp, 0, 0);
        var released = view.Position.Y;
        Step(60);
        Assert.True(view.Position.Y < released - 0.05f);

        view.Position = Vector2.One;
        Point(InputKind.PointerDown, 0, 90);
        Point(InputKind.PointerMove, 0, 0);
        // At the top the content's middle lies at 100 - 500 = -400; the pull of 90 may move it by
        // 20 to 60 only.
        Assert.InRange(view.Content!.LocalPosition.Y, -400 - 60, -400 - 20);   // it gives way less than it is pulled
        Point(InputKind.PointerUp, 0, 0);
        Step(90);
        Assert.Equal(1, view.Position.Y, 0.001f);
    }

    [Fact]
    public void What_is_flung_against_a_hard_end_never_leaves_it()
    {
        var view = List(1000);
        (view.Edges, view.Position) = (ScrollEdges.Hard, new Vector2(0, 0.9f));
        view.Velocity = new Vector2(0, -9000);
        for (var frame = 0; frame < 10; frame++)
        {
            Step();
            Assert.InRange(view.Position.Y, 0, 1.0001f);
        }
        Assert.Equal(1, view.Position.Y, 0.001f);
    }

    [Fact]
    public void A_list_follows_bar_wheel_and_snapping()
    {
        var view = List(1000);
        var heard = Vector2.Zero;
        view.Scrolled += at => heard = at;
        view.VerticalBar!.Value = 0.25f;
        Step();
        Assert.Equal(0.25f, heard.Y, 0.001f);
        // Each notch is worth 0.1, and the second adds to the goal of the first although that is
        // not reached yet: 0.25 + 0.2 = 0.45.
        Point(InputKind.Wheel, 0, 0, wheel: 1);
        Point(InputKind.Wheel, 0, 0, wheel: 1);
        Assert.InRange(view.Position.Y, 0.26f, 0.35f);   // it glides
        Step(60);
        Assert.Equal(0.45f, view.Position.Y, 0.001f);
        Point(InputKind.Wheel, 0, 0, wheel: -100);
        Step(60);
        Assert.Equal(0, view.Position.Y, 0.001f);

        // Snap is given a place to rest and returns the one to take instead, here the nearest
        // multiple of 200.
        view.Snap = rest => new Vector2(rest.X, MathF.Round(rest.Y / 200) * 200);
        view.Position = new Vector2(0, 0.5f);
        Point(InputKind.PointerDown, 0, 0);
        Point(InputKind.PointerMove, 0, 70);
        Point(InputKind.PointerUp, 0, 70);
        Step(120);
        Assert.Equal(0, view.Content!.AnchoredPosition.Y % 200, 0.01f);
    }

    [Fact]
    public void Content_smaller_than_its_view_stays_at_the_top()
    {
        var view = List(50);
        Step(90);
        // Half the view less half the content: 100 - 25 = 75.
        Assert.Equal(75, view.Content!.LocalPosition.Y, 0.01f);
    }

    [Fact]
    public void A_drop_down_chooses_one_of_its_options()
    {
        var control = Control<DropDown>("Choice", 0, 0, 200, 50);
        control.Caption = Make<Text>("Caption", 0, 0, 200, 50, control.Object);
        var list = Place("List", 0, -125, 200, 200, control.Object);
        list.Add<VerticalGroup>();
        var item = Make<Image>("Item", 0, 0, 200, 50, list).Object;
        item.Add<Toggle>();
        Make<Text>("Label", 0, 0, 200, 50, item);
        list.ActiveSelf = false;
        (control.Template, control.Options) = (list, ["one", "two", "three"]);
        Assert.Equal("one", control.Caption.Content);

        var heard = -1;
        control.Changed += option => heard = option;
        Click(0, 0);
        // The list hangs from -25 to -225 with rows of 50, so -100 is the middle of the second.
        Click(0, -100);
        Step();
        Assert.Equal(1, heard);
        Assert.Equal("two", control.Caption.Content);
        Click(0, 0);
        Click(400, 400);
        Step();
        Assert.Null(Scenes.FindObject("OpenList"));

        (list.Rect.AnchorMin, list.Rect.AnchorMax, list.Rect.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, 200));   // as wide as the control
        // Down here the list would reach to -900 - 125 - 100 = -1125, so it has to move up by 165
        // to end at -960.
        control.Object.Rect.AnchoredPosition = new Vector2(0, -900);
        Click(0, -900);
        var open = Scenes.FindObject("OpenList")!.Transform.Child(0).Object.Rect;
        Assert.Equal((200, -960), (open.Width, MathF.Round(open.LocalPosition.Y + open.Min.Y)));   // and on the screen
        Press(Key.Escape);
        // Escape is used up by the list, so other code that asks Input for the key does not see
        // it.
        Assert.Equal((null, false), (Scenes.FindObject("OpenList"), Input.Pressed(Key.Escape)));
        Assert.Empty(Errors);
    }

    InputField Field(InputContent kind = InputContent.Anything)
    {
        var field = Control<InputField>("Field", 0, 0, 400, 60);
        field.Label = Make<Text>("Label", 0, 0, 380, 60, field.Object);
        field.Label.Align = global::Engine.Text.Align.MiddleLeft;
        field.Kind = kind;
        return field;
    }

    [Fact]
    public void A_field_takes_what_is_typed_while_it_is_selected()
    {
        var field = Field();
        var (changes, ended, submitted) = ("", "", "");
        field.Changed += text => changes += text + ",";
        field.Ended += text => ended = text;
        field.Submitted += text => submitted = text;
        field.Confirms = Control<Button>("Ok", 0, 200, 100, 60);
        field.Confirms.Clicked += () => submitted += "!";

        Type("lost");
        Click(0, 0);
        Assert.True(Input.WantsText);
        Type("abd");
        Press(Key.Left);
        Type("c");
        Press(Key.End, Key.Backspace);
        Assert.Equal("abc", field.Content);
        Assert.Equal("abd,abcd,abc,", changes);

        // The label starts at -190 and is aligned left, so this sets the caret before the first
        // letter.
        Click(-185, 0);
        Type("<b>");
        Assert.Equal("<b>abc", field.Label!.Content);
        Press(Key.Enter);
        // The exclamation mark shows the order: Submitted sets the text first and the click on
        // Confirms adds to it.
        Assert.Equal(("<b>abc", "<b>abc!"), (ended, submitted));
        Assert.False(field.IsActive || Input.WantsText);
        // Activate selects the old text, which is why a single letter replaces it.
        field.Activate();
        Type("d");
        Press(Key.Escape);
        Assert.Equal(("d", false, false), (field.Content, field.IsActive, Input.Pressed(Key.Escape)));
        Press(Key.Escape);
        Assert.True(Input.Pressed(Key.Escape));   // now it means something else
    }

    [Fact]
    public void Text_is_copied_and_pasted()
    {
        var field = Field();
        field.Content = "secret";
        field.Activate();
        Press(Key.Control, Key.A, Key.X);
        Assert.Equal(("", "secret"), (field.Content, Clipboard.Text));
        Press(Key.Control, Key.V, Key.V);
        Assert.Equal("secretsecret", field.Content);
    }

    /// <summary>
    /// A limit of 0 means none. Refused characters do not count towards the limit, so of a, b, c,
    /// d, 1 and e the first five stay. The emoji takes two chars, 2 + 2 exceeds 3, and it is left
    /// out whole instead of being split.
    /// </summary>
    [Theory]
    [InlineData(InputContent.WholeNumber, 0, "-12.5-x", "-125")]
    [InlineData(InputContent.Decimal, 0, "-12.5-x", "-12.5")]
    [InlineData(InputContent.LettersAndDigits, 5, "a b_c\nd1e", "abcd1")]
    [InlineData(InputContent.Anything, 3, "ab😀", "ab")]
    public void A_field_takes_only_what_belongs_in(InputContent kind, int limit, string typed, string content)
    {
        var field = Field(kind);
        field.CharacterLimit = limit;
        field.Activate();
        Type(typed);
        Assert.Equal(content, field.Content);
    }

    [Fact]
    public void A_password_is_neither_shown_nor_copied()
    {
        // The clipboard is shared, so text left by another test would spoil the check.
        Clipboard.Text = "";
        var field = Field(InputContent.Password);
        field.Activate();
        Type("abc");
        Press(Key.Control, Key.A, Key.C);
        Assert.Equal(("•••", ""), (field.Label!.Content, Clipboard.Text));
    }
}
