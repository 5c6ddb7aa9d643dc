/*
 * Checks where rows, columns, grids, fitters and the canvas scaler put things, how texts share a
 * letter size and what WhenWide changes in wide windows. Most tests place objects with sizes or
 * spots that the layout has to change, run Step, and compare the result, often as the string that
 * Boxes makes. Layout.Rebuild gives the result at once, without a frame. The window size is shared
 * through Screen, and the canvas follows it.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Text;
using Engine.Ui;
using Xunit;

namespace Tests.Engine.Ui;

public class LayoutTests : UiTest
{
    /// <summary>Left, top, width and height of each child, counted from the upper left.</summary>
    static string Boxes(SceneObject parent)
    {
        var boxes = new List<string>();
        foreach (var child in parent.Transform.Children)
        {
            if (!child.Object.ActiveSelf) continue;
            var rect = child.Object.Rect;
            // Min and Max are edges seen from the rect's own pivot, so adding the local position
            // gives them in the parent's space. The y axis points up, hence the top is taken from
            // the parent's top: a child 20 high at 35 in a centred parent 100 high gives 50 - 35 -
            // 10 = 5. Scale is not counted.
            var corner = new Vector2(rect.LocalPosition.X + rect.Min.X - parent.Rect.Min.X, parent.Rect.Max.Y - rect.LocalPosition.Y - rect.Max.Y);
            // The invariant culture keeps the point in 47.5 where a machine would write a comma,
            // and one decimal turns 28.75 into 28.8.
            boxes.Add(FormattableString.Invariant($"{corner.X:0.#},{corner.Y:0.#},{rect.Width:0.#},{rect.Height:0.#}"));
        }
        return string.Join(' ', boxes);
    }

    SceneObject Group(float width, float height, params float[] widths)
    {
        var group = Place("Group", 0, 0, width, height);
        foreach (var one in widths)
        {
            var element = Make<LayoutElement>("Element", 7, 7, one, 20, group);
            (element.PreferredWidth, element.MinWidth, element.PreferredHeight) = (one, one / 2, 20);
        }
        return group;
    }

    /// <summary>
    /// Padding leaves 180 by 90. Members of 40 and 60 with a gap of 5 take 105, so 75 are to spare:
    /// centring starts at 10 + 37.5 and the right end at 10 + 75. Expanding gives each member 37.5
    /// more, so 77.5 and 97.5; uncontrolled, the 40 sits in the middle of its 77.5 at 10 + 18.75.
    /// </summary>
    [Theory]
    //           align             controls expands  boxes
    [InlineData(Align.UpperLeft, false, false, "10,5,40,20 55,5,60,20")]
    [InlineData(Align.MiddleCenter, false, false, "47.5,40,40,20 92.5,40,60,20")]
    [InlineData(Align.LowerRight, false, false, "85,75,40,20 130,75,60,20")]
    [InlineData(Align.UpperLeft, true, true, "10,5,77.5,20 92.5,5,97.5,20")]
    [InlineData(Align.MiddleCenter, false, true, "28.8,40,40,20 111.3,40,60,20")]   // in the middle of equal shares
    public void A_row_lines_up_its_members(Align align, bool controls, bool expands, string boxes)
    {
        var group = Group(200, 100, 40, 60);
        var row = group.Add<HorizontalGroup>();
        (row.Padding, row.Spacing, row.Align) = (new Vector4(10, 5, 10, 5), 5, align);
        (row.ControlsWidth, row.ExpandsWidth) = (controls, expands);
        Step();
        Assert.Equal(boxes, Boxes(group));
    }

    [Fact]
    public void Members_shrink_to_their_least_size_where_room_is_short()
    {
        var group = Group(75, 100, 40, 60);
        group.Add<HorizontalGroup>().ControlsWidth = true;
        Step();
        // 100 are wanted, 50 is the least and 75 are there, so each member goes halfway from its
        // least to its preferred width: 20 to 40 gives 30, and 30 to 60 gives 45.
        Assert.Equal("0,0,30,20 30,0,45,20", Boxes(group));
    }

    [Fact]
    public void A_row_follows_members_that_come_go_move_and_change()
    {
        var group = Group(200, 20, 40, 60);
        group.Add<HorizontalGroup>();
        Step();
        var (first, second) = (group.Transform.Child(0).Object, group.Transform.Child(1).Object);

        second.Transform.SiblingIndex = 0;
        Step();
        Assert.Equal("0,0,60,20 60,0,40,20", Boxes(group));
        first.Rect.Width = 50;
        Place("New", 0, 0, 10, 20, group);
        Step();
        Assert.Equal("0,0,60,20 60,0,50,20 110,0,10,20", Boxes(group));
        second.ActiveSelf = false;
        Step();
        Assert.Equal("0,0,50,20 50,0,10,20", Boxes(group));
        // A member that ignores the layout stays where it was last put, and the next one moves up
        // into its place.
        first.Get<LayoutElement>()!.IgnoresLayout = true;
        Step();
        Assert.Equal("0,0,50,20 0,0,10,20", Boxes(group));
    }

    /// <summary>
    /// Two cells and a gap take 85 of the 100 units and a third would need 130, so the flexible
    /// grid breaks after two. A fixed count wins over the width, even where cells run out of the
    /// group.
    /// </summary>
    [Theory]
    [InlineData(GridConstraint.Flexible, 0, "0,0,40,30 45,0,40,30 0,35,40,30 45,35,40,30 0,70,40,30")]
    [InlineData(GridConstraint.FixedColumnCount, 3, "0,0,40,30 45,0,40,30 90,0,40,30 0,35,40,30 45,35,40,30")]
    [InlineData(GridConstraint.FixedRowCount, 1, "0,0,40,30 45,0,40,30 90,0,40,30 135,0,40,30 180,0,40,30")]
    public void A_grid_fills_row_after_row(GridConstraint constraint, int count, string boxes)
    {
        var group = Group(100, 100, 1, 1, 1, 1, 1);
        var grid = group.Add<GridGroup>();
        (grid.CellSize, grid.Spacing, grid.Constraint, grid.ConstraintCount) = (new Vector2(40, 30), new Vector2(5), constraint, count);
        Step();
        Assert.Equal(boxes, Boxes(group));
    }

    [Fact]
    public void A_bubble_grows_with_its_text_at_once_when_asked_to()
    {
        var bubble = Place("Bubble", 0, 0, 10, 10);
        var column = bubble.Add<VerticalGroup>();
        (column.Padding, column.ControlsHeight, column.ControlsWidth) = (new Vector4(20), true, true);
        var fitter = bubble.Add<ContentSizeFitter>();
        (fitter.Horizontal, fitter.Vertical) = (SizeFit.Preferred, SizeFit.Preferred);
        var text = Make<Text>("Text", 0, 0, 1, 1, bubble);
        var element = text.Object.Add<LayoutElement>();

        text.Content = "Hello";
        Layout.Rebuild(bubble.Rect);
        Assert.Equal(text.PreferredWidth + 40, bubble.Rect.Width, 0.01f);
        var oneLine = bubble.Rect.Height;

        element.PreferredWidth = 200;
        text.Content = "Hello, this is much more than a line can hold";
        Step();
        Assert.Equal(240, bubble.Rect.Width, 0.01f);
        Assert.Equal($"20,20,200,{bubble.Rect.Height - 40:0.#}", Boxes(bubble));
        // One line of text is oneLine - 40 high. Two of them and the padding make 2 * oneLine -
        // 40, so the text must take more than that.
        Assert.True(bubble.Rect.Height > 2 * oneLine - 40);
        Assert.Equal(200, Layout.Preferred(text.Rect, 0));
    }

    [Fact]
    public void A_column_makes_room_for_members_that_grow_with_what_is_in_them()
    {
        var column = Place("Column", 0, 0, 100, 200);
        column.Add<VerticalGroup>();
        var bubble = Place("Bubble", 0, 0, 100, 10, column);
        bubble.Add<ContentSizeFitter>().Vertical = SizeFit.Preferred;
        bubble.Add<VerticalGroup>();
        var content = Place("Content", 0, 0, 100, 30, bubble);
        Place("Below", 0, 0, 100, 20, column);
        Step();
        Assert.Equal("0,0,100,30 0,30,100,20", Boxes(column));
        // The new height has to pass from the content through the bubble to the column within one
        // Step, or Below would lie over the bubble.
        content.Rect.Height = 70;
        Step();
        Assert.Equal("0,0,100,70 0,70,100,20", Boxes(column));
    }

    /// <summary>
    /// Ratio is width over height: in a parent of 200 by 200, a ratio of 2 fits at 200 by 100 and
    /// covers at 400 by 200.
    /// </summary>
    [Theory]
    [InlineData(AspectFit.WidthControlsHeight, 50, 25)]
    [InlineData(AspectFit.FitInParent, 200, 100)]
    [InlineData(AspectFit.CoverParent, 400, 200)]
    public void A_picture_keeps_its_ratio(AspectFit mode, float width, float height)
    {
        var parent = Place("Parent", 0, 0, 200, 200);
        var fitter = Make<AspectFitter>("Picture", 0, 0, 50, 50, parent);
        (fitter.Mode, fitter.Ratio) = (mode, 2);
        Step();
        Assert.Equal(new Vector2(width, height), fitter.Object.Rect.Size);
    }

    /// <summary>
    /// The canvas is laid out for 1080 by 1920. A window of 540 by 480 has half that width and a
    /// quarter of that height: Expand takes the smaller scale, so 480 / 0.25 = 1920 high, and
    /// Shrink the larger, so 480 / 0.5 = 960.
    /// </summary>
    [Theory]
    [InlineData(1080, 1920, ScaleMatch.WidthOrHeight, 0, 1080, 1920)]
    [InlineData(1080, 2400, ScaleMatch.WidthOrHeight, 0, 1080, 2400)]
    [InlineData(2160, 1920, ScaleMatch.WidthOrHeight, 1, 2160, 1920)]
    [InlineData(540, 480, ScaleMatch.Expand, 0, 2160, 1920)]
    [InlineData(540, 480, ScaleMatch.Shrink, 0, 1080, 960)]
    public void The_canvas_fits_every_window(int width, int height, ScaleMatch mode, float match, float wide, float high)
    {
        var scaler = Canvas.Get<CanvasScaler>()!;
        (scaler.Mode, scaler.Match) = (mode, match);
        global::Engine.Drawing.Screen.Resize(width, height);
        Step();
        var rect = Canvas.Object.Rect;
        Assert.Equal(wide, rect.Width, 0.1f);
        Assert.Equal(high, rect.Height, 0.1f);
        var corner = Eye.WorldToScreen(rect.ToWorld(new Vector3(rect.Max, 0)));
        Assert.Equal(width, corner.X, 0.01f);
        Assert.Equal(height, corner.Y, 0.01f);
    }

    [Theory]
    [InlineData("", "Label")]   // of buttons
    [InlineData("Name", "Name")]
    public void Texts_of_a_row_share_the_letters_of_the_longest(string named, string name)
    {
        var row = Place("Row", 0, 0, 500, 100);
        row.Add<EvenLetters>().Named = named;
        var labels = new[] { "No", "Give it all away" }.Select(content =>
        {
            var label = Make<Text>(name, 0, 0, 200, 60, named == "" ? Make<Button>("Button", 0, 0, 200, 60, row).Object : row);
            (label.Content, label.BestFit, label.LargestSize, label.Wraps) = (content, true, 50, false);
            return label;
        }).ToArray();
        // The long text must shrink to fit 200 and the short one has to take over its scale; once
        // the long one is "Yes", both may grow again.
        Step();
        Assert.InRange(labels[1].Arranged.Scale, 0.1f, 0.9f);
        Assert.Equal(labels[1].Arranged.Scale, labels[0].Arranged.Scale);
        labels[1].Content = "Yes";
        Step();
        Assert.Equal(labels[1].Arranged.Scale, labels[0].Arranged.Scale);
        Assert.InRange(labels[0].Arranged.Scale, 1, 2);
    }

    /// <summary>What looks for a place in its first frame, as a flight does, finds the one that it will have.</summary>
    [Fact]
    public void A_new_canvas_fits_before_its_first_frame()
    {
        global::Engine.Drawing.Screen.Resize(540, 960);
        var canvas = new SceneObject("New", rectangle: true);
        canvas.Add<Canvas>();
        canvas.Add<CanvasScaler>();
        var place = Place("Place", 100, 200, 10, 10, canvas).Transform;
        // Read before the first Step, so the test fails if the scaler waits for a frame to fit the
        // canvas to this window of half size.
        var before = place.Position;
        Step();
        Assert.Equal(place.Position, before);
    }

    [Theory]
    [InlineData(12)]
    [InlineData(40)]
    public void A_board_in_the_world_has_letters_as_large_as_its_distance_shows_them(float away)
    {
        (Eye.Orthographic, Canvas.Mode, Canvas.Transform.LocalScale) = (false, CanvasMode.World, new Vector3(0.01f));
        Canvas.Transform.Position = Eye.Transform.Position + Eye.Transform.Forward * away;
        Step();
        // Projects the canvas's origin and a point one unit above it; their distance is the number
        // of pixels that a unit takes on the screen.
        var shown = Eye.WorldToScreen(Canvas.Transform.ToWorld(Vector3.UnitY)).Y - Eye.WorldToScreen(Canvas.Transform.Position).Y;
        // Letters may be up to 45 percent finer than shown but hardly coarser.
        Assert.InRange(Canvas.PixelsPerUnit / shown, 0.95f, 1.45f);
    }

    [Fact]
    public void A_sheet_can_lie_on_its_side_in_wide_windows()
    {
        var sheet = Place("Sheet", 0, 0, 100, 200);
        var picture = Make<WhenWide>("Picture", 0, 50, 80, 40, sheet);
        (picture.Anchor, picture.Position, picture.Size) = ("left", new(5, 0), new(90, 60));
        Step();
        // Left is 50 - 40 = 10 and top 100 - 50 - 20 = 30. In a wide window the 5 is the gap to
        // the left edge, and a height of 60 is centred at 100 - 30 = 70.
        Assert.Equal("10,30,80,40", Boxes(sheet));
        var upright = Screen.Size;
        Screen.Resize(1280, 720);
        Step();
        Assert.Equal("5,70,90,60", Boxes(sheet));
        Screen.Resize((int)upright.X, (int)upright.Y);
        Step();
        Assert.Equal("10,30,80,40", Boxes(sheet));
    }

    [Fact]
    public void What_fills_its_parent_shows_less_in_wide_windows_and_that_larger()
    {
        var sheet = Place("Sheet", 0, 0, 300, 200);
        var land = Make<WhenWide>("Land", 0, 0, 0, 0, sheet);
        (land.Object.Rect.AnchorMin, land.Object.Rect.AnchorMax, land.Zoom) = (default, Vector2.One, 2);
        var upright = Screen.Size;
        // Half the size at twice the scale covers the same 300 by 200.
        foreach (var (width, height, wide, high, scale) in new[] { (1280, 720, 150, 100, 2), ((int)upright.X, (int)upright.Y, 300, 200, 1) })
        {
            Screen.Resize(width, height);
            Step();
            var rect = land.Object.Rect;
            Assert.Equal((wide, high, scale), (rect.Width, rect.Height, rect.LocalScale.X));
        }
    }

    [Fact]
    public void What_is_only_larger_in_wide_windows_stays_where_scripts_put_it()
    {
        var sheet = Place("Sheet", 0, 0, 400, 400);
        var button = Make<WhenWide>("Button", 0, 0, 80, 40, sheet);
        // Only Scale is set, so the position belongs to the scripts: a change of window must not
        // bring back a place remembered from before.
        button.Scale = new(1.5f);
        var upright = Screen.Size;
        foreach (var (width, height, place) in new[] { (1280, 720, 120), ((int)upright.X, (int)upright.Y, 0), (1280, 720, 120) })
        {
            Screen.Resize(width, height);
            button.Object.Rect.AnchoredPosition = new(place, 0);
            Step();
            Assert.Equal(place, button.Object.Rect.AnchoredPosition.X);
        }
    }
}
