/*
 * Posts pointer input to small scenes of images and checks which components hear of it, and in
 * what order. The nested components write what they are told into the shared list Heard, except
 * for the running drag, whose places stay in fields. Told empties the list as it reads it, so an
 * assertion covers only what came since the one before. Hits posts no input and asks the
 * EventSystem directly what lies at a place.
 */
using System.Numerics;
using Engine.Ui;
using Xunit;

namespace Tests.Engine.Ui;

public class PointerTests : UiTest
{
    /// <summary>
    /// The tests share this list, so the constructor, which xUnit runs before each test, has to
    /// empty it.
    /// </summary>
    static readonly List<string> Heard = [];

    public PointerTests() => Heard.Clear();

    class Presses : Component, IPointerDown, IPointerUp, IPointerClick
    {
        public void OnPointerDown(PointerEvent pointer) => Heard.Add($"{Object.Name} down");
        public void OnPointerUp(PointerEvent pointer) => Heard.Add($"{Object.Name} up");
        public void OnPointerClick(PointerEvent pointer) => Heard.Add($"{Object.Name} click");
    }

    class Crossings : Component, IPointerEnter, IPointerExit
    {
        public void OnPointerEnter(PointerEvent pointer) => Heard.Add($"{Object.Name} enter");
        public void OnPointerExit(PointerEvent pointer) => Heard.Add($"{Object.Name} exit");
    }

    class Drags : Component, IBeginDrag, IDrag, IEndDrag
    {
        public Vector2 At, From;
        public void OnBeginDrag(PointerEvent pointer) => Heard.Add($"{Object.Name} begin");
        /// <summary>
        /// At is the pointer in the object's own rectangle, From the press in screen pixels.
        /// </summary>
        public void OnDrag(PointerEvent pointer) => (At, From) = (pointer.In(Object.Rect), pointer.PressPosition);
        public void OnEndDrag(PointerEvent pointer) => Heard.Add($"{Object.Name} end");
    }

    static string Told()
    {
        var told = string.Join(", ", Heard);
        Heard.Clear();
        return told;
    }

    string Hits(float x, float y)
    {
        var hits = new List<Hit>();
        // Half of 1080 by 1920 turns canvas units into pixels: 0, 0 is asked at 540, 960.
        EventSystem.RaycastAll(new Vector2(x + 540, y + 960), hits);
        return string.Join(' ', hits.Select(hit => hit.Object.Name));
    }

    [Fact]
    public void A_click_is_a_press_and_a_release_on_one_object()
    {
        var button = Make<Image>("Button", 0, 0, 100, 100).Object;
        button.Add<Presses>();
        // Label covers the middle of the button but has no handler, so the press at 0, 0 must
        // climb to its parent.
        Make<Image>("Label", 0, 0, 50, 50, button);
        Make<Image>("Other", 200, 0, 100, 100).Object.Add<Presses>();

        Click(0, 0);
        Assert.Equal("Button down, Button up, Button click", Told());
        Assert.True(EventSystem.IsPointerOverUi());

        // 40, 40 is on the button, beside Label, which ends at 25. The release over Other still
        // goes to the pressed button, without a click.
        Point(InputKind.PointerDown, 40, 40);
        Point(InputKind.PointerUp, 200, 0);
        Assert.Equal("Button down, Button up", Told());

        Click(400, 400);
        Assert.Equal("", Told());
        Assert.False(EventSystem.IsPointerOverUi());
    }

    [Fact]
    public void Entering_a_part_does_not_leave_the_whole()
    {
        var whole = Make<Image>("Whole", 0, 0, 100, 100).Object;
        whole.Add<Crossings>();
        var part = Make<Image>("Part", 25, 0, 50, 50, whole).Object;
        part.Add<Crossings>();

        // Whole spans -50 to 50 and Part 0 to 50: the first move meets Whole alone, the second
        // meets Part, still inside Whole.
        Point(InputKind.PointerMove, -25, 0);
        Point(InputKind.PointerMove, 25, 0);
        Assert.Equal("Whole enter, Part enter", Told());
        part.Destroy();
        Step(2);
        Point(InputKind.PointerMove, 300, 0);
        Assert.Equal("Whole exit", Told());
    }

    [Fact]
    public void A_pulled_list_does_not_press_the_button_on_it()
    {
        var list = Make<Image>("List", 0, 0, 400, 400).Object;
        var drags = list.Add<Drags>();
        Make<Image>("Button", 0, 0, 100, 100, list).Object.Add<Presses>();

        Point(InputKind.PointerDown, 0, 0);
        // About 4 pixels from the press is too little for a drag; the next move, about 36 away,
        // begins one. The button is let go before the list begins, and gets no click.
        Point(InputKind.PointerMove, 3, 3);
        Assert.Equal("Button down", Told());
        Point(InputKind.PointerMove, 20, 30);
        Assert.Equal("Button up, List begin", Told());
        Assert.True(Vector2.Distance(new(20, 30), drags.At) < 0.1f, $"{drags.At}");
        Assert.Equal(new Vector2(540, 960), drags.From);
        Point(InputKind.PointerUp, 20, 30);
        Assert.Equal("List end", Told());
    }

    [Fact]
    public void Fingers_work_side_by_side()
    {
        Make<Image>("A", -100, 0, 100, 100).Object.Add<Presses>();
        Make<Image>("B", 100, 0, 100, 100).Object.Add<Presses>();
        Point(InputKind.PointerDown, -100, 0, pointer: 0);
        Point(InputKind.PointerDown, 100, 0, pointer: 1);
        Point(InputKind.PointerUp, -100, 0, pointer: 0);
        Point(InputKind.PointerUp, 100, 0, pointer: 1);
        Assert.Equal("A down, B down, A up, A click, B up, B click", Told());
        // The finger still counts as over the UI after the frame of its release, and is forgotten
        // one step later.
        Assert.True(EventSystem.IsPointerOverUi(1));
        Step();
        Assert.False(EventSystem.IsPointerOverUi(1));
    }

    [Fact]
    public void All_hits_are_listed_front_to_back()
    {
        var back = Make<Image>("Back", 0, 0, 300, 300).Object;
        Make<Image>("Child", 0, 0, 100, 100, back);
        Make<Image>("Front", 0, 0, 200, 200);
        Assert.Equal("Front Child Back", Hits(0, 0));

        back.Transform.SiblingIndex = 1;
        Assert.Equal("Child Back Front", Hits(0, 0));

        // Raised has no image and so is not listed. Its order moves Top before or behind all the
        // rest, though it stays under Back.
        var raised = Make<Canvas>("Raised", 0, 0, 100, 100, back);
        (raised.OverridesSorting, raised.SortingOrder) = (true, 5);
        Make<Image>("Top", 0, 0, 100, 100, raised.Object);
        Assert.Equal("Top Child Back Front", Hits(0, 0));
        raised.SortingOrder = -5;
        Assert.Equal("Child Back Front Top", Hits(0, 0));
        raised.Object.Add<GraphicRaycaster>().Enabled = false;
        Assert.Equal("Child Back Front", Hits(0, 0));
    }

    [Fact]
    public void Pointers_reach_what_lies_behind_groups_masks_and_backs()
    {
        Make<Image>("Behind", 0, 0, 500, 500);
        var panel = Place("Panel", 0, 0, 100, 100);
        // Image spans -10 to 90 and the panel ends at 50: a mask on the panel cuts off 80 but
        // leaves 40.
        var image = Make<Image>("Image", 40, 0, 100, 100, panel);
        Assert.Equal("Image Behind", Hits(80, 0));

        panel.Add<RectMask>();
        Assert.Equal("Behind", Hits(80, 0));
        Assert.Equal("Image Behind", Hits(40, 0));

        var group = panel.Add<CanvasGroup>();
        group.BlocksHits = false;
        Assert.Equal("Behind", Hits(40, 0));
        group.BlocksHits = true;
        // Turned about its own middle it still covers 40, 0, but shows its back.
        image.Transform.LocalEuler = new Vector3(0, 180, 0);
        Assert.Equal("Behind", Hits(40, 0));
    }

    [Fact]
    public void A_turned_and_scaled_rectangle_is_hit_where_it_shows()
    {
        var image = Make<Image>("Bar", 0, 0, 200, 20);
        image.Transform.LocalEuler = new Vector3(0, 0, 90);
        image.Transform.LocalScale = new Vector3(2);
        // Turned and doubled, the bar is 40 wide and 400 high: 190 up is inside, 90 to the right
        // is not.
        Assert.Equal("Bar", Hits(0, 190));
        Assert.Equal("", Hits(90, 0));
        Eye.Transform.Position += new Vector3(1, 0, 0);   // the canvas goes with its camera
        Step();
        Assert.Equal("Bar", Hits(0, 190));
    }
}
