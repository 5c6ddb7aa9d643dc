/*
 * Checks how markup in XML becomes objects, components and their values, and which message a
 * mistake gets. The tests write templates, build them and load the result; the components they
 * fill are the nested classes here, found by their names in the markup. Guest has a member for
 * each kind of value that is tried, so its member names also turn up in the expected messages.
 */
using System.Numerics;
using Engine.Content;
using Xunit;

namespace Tests.Engine.Content;

public class MarkupTests : ContentTest
{
    public enum Mood { Calm, Merry }

    /// <summary>
    /// Not a component but a value with members of its own, written as an element inside the list
    /// that holds it.
    /// </summary>
    public class Stop : IAuthoredValue
    {
        [Authored] public float At;
        [Authored] public Color Shade;
    }

    public class Guest : Component
    {
        /// <summary>
        /// Required means the markup must give it: the default "" doesn't help, and a bare
        /// &lt;Guest/&gt; is a mistake.
        /// </summary>
        [Authored(Required = true)] public string Says = "";
        [Authored] public Mood Mood;
        [Authored] public float? Age;
        [Authored] public Vector2 Seat;
        [Authored] public Guest? Friend;
        [Authored] public SceneObject? Gift;
        [Authored] public DataFile? Letter;
        [Authored] public int[] Numbers = [];
        [Authored] public List<Vector3> Way = [];
        [Authored] public List<Stop> Stops = [];
        [Authored] public Transform[] Chairs = [];
        /// <summary>
        /// Has no Authored, so markup can't set it, and the list of members in a message leaves it
        /// out.
        /// </summary>
        public int Hidden;
    }

    [Fact]
    public void Markup_becomes_objects_with_all_that_it_says()
    {
        Write("lua/notes/Letter.lua", "-- dear guest");
        Write("templates/gifts/Cake.xml", """<Object><Guest says="eat me"/></Object>""");
        // Case doesn't matter in names of members, values and assets. A single number for the
        // scale fills all three axes. A semicolon parts the items of a list of vectors, and "1, 2"
        // leaves Z at 0. An object is named by its name or its path, and the root goes by the name
        // of its file.
        Write("templates/Table.xml", """
            <Object layer="3" tag="Player" position="1, 2, 3" rotation="0, 90, 0" scale="2">
              <Guest says="hello" MOOD="merry" age="7.5" seat="1, -2" friend="Low" gift="cake" letter="notes/letter.lua" numbers="1, 2, 3"
                     way="1, 2; 3, 4, 5" chairs="Left, Left/Low">
                <Stops>
                  <Stop at="0.5" shade="#ff0000"/>
                  <Stop at="1"/>
                </Stops>
              </Guest>
              <Object name="Left" active="false">
                <Object name="Low"><Guest says="hi" friend="Table"/></Object>
              </Object>
            </Object>
            """);
        Assert.Equal("", Mistakes(Build()));

        // All that follows looks at the copy. That friends and chairs are the very objects found
        // in it shows that references inside a template lead into the copy and not back to the
        // template.
        var table = Assets.Load<SceneObject>("Table")!.Copy();
        Assert.Equal((3, "Player"), (table.Layer, table.Tag));
        Assert.Equal(new Vector3(1, 2, 3), table.Transform.LocalPosition);
        Assert.Equal(90, table.Transform.LocalEuler.Y, 3);
        Assert.Equal(new Vector3(2), table.Transform.LocalScale);

        var left = table.Transform.Child(0);
        var low = left.Child(0).Get<Guest>()!;
        var guest = table.Get<Guest>()!;
        Assert.Equal(("hello", Mood.Merry, 7.5f, new Vector2(1, -2)), (guest.Says, guest.Mood, guest.Age, guest.Seat));
        Assert.False(left.Object.ActiveSelf);
        Assert.Same(low, guest.Friend);
        Assert.Same(guest, low.Friend);
        Assert.Equal("eat me", guest.Gift!.Get<Guest>()!.Says);
        Assert.Equal("-- dear guest", guest.Letter!.Text);
        Assert.Equal([1, 2, 3], guest.Numbers);
        Assert.Equal([new Vector3(1, 2, 0), new Vector3(3, 4, 5)], guest.Way);
        Assert.Equal([left, low.Transform], guest.Chairs);
        // The second stop gives no shade and keeps the default of its type.
        Assert.Equal([(0.5f, new Color(1, 0, 0)), (1, default)], guest.Stops.Select(stop => (stop.At, stop.Shade)));
    }

    [Fact]
    public void A_template_in_a_template_keeps_what_is_not_changed()
    {
        Write("templates/Button.xml", """
            <Rect size="200, 80">
              <Guest says="press" age="1" friend="Label"/>
              <Rect name="Label"><Guest says="text"/></Rect>
            </Rect>
            """);
        // Inside a Use, an element for a component the template already has changes only the
        // attributes it gives. Part reaches a child that is there, while Object adds a new one.
        // Without a name, the second Use is called "Button" after its template.
        Write("templates/Dialog.xml", """
            <Rect>
              <Use template="button" name="Ok" anchor="bottom">
                <Guest says="ok"/>
                <Part name="Label" active="false"><Guest age="3"/></Part>
                <Object name="More"/>
              </Use>
              <Use template="Button"/>
            </Rect>
            """);
        Assert.Equal("", Mistakes(Build()));

        var dialog = Assets.Load<SceneObject>("Dialog.prefab")!;
        var (ok, plain) = (dialog.Transform.Find("Ok")!.Object, dialog.Transform.Find("Button")!.Object);
        // The age comes from Button and only the words from Dialog. In the same way the size stays
        // 200 by 80 below, while the anchor is new.
        Assert.Equal(("ok", 1f), (ok.Get<Guest>()!.Says, ok.Get<Guest>()!.Age));
        Assert.Equal((new Vector2(200, 80), new Vector2(0.5f, 0)), (ok.Rect.Size, ok.Rect.AnchorMin));
        // The reference made in Button must lead to the label in this use of it, not to the one in
        // the template or in the other button.
        Assert.Same(ok.Transform.Find("Label")!.Get<Guest>(), ok.Get<Guest>()!.Friend);
        Assert.Equal(("text", 3f), (ok.Get<Guest>()!.Friend!.Says, ok.Get<Guest>()!.Friend!.Age));
        Assert.False(ok.Transform.Find("Label")!.Object.ActiveSelf);
        Assert.True(plain.Transform.Find("Label")!.Object.ActiveSelf);
        // "More" was added to the first button alone.
        Assert.Equal((2, 1), (ok.Transform.ChildCount, plain.Transform.ChildCount));
    }

    /// <summary>
    /// The parent reaches from -200, -50 to 200, 50. In the first row the top edge lies at 50 - 30
    /// = 20 and the bottom 20 lower, at 0. Margins go left, bottom, right, top: -200 + 10, -50 +
    /// 20, 200 - 30, 50 - 40. Along a stretched axis the size is added to the parent's, so -20
    /// makes 400 into 380, from -190 to 190.
    /// </summary>
    [Theory]
    [InlineData("""anchor="top" size="100, 20" position="0, -30" """, "-50, 0, 50, 20")]
    [InlineData("""anchor="bottom right" size="10, 20" """, "190, -50, 200, -30")]
    [InlineData("""anchor="fill" """, "-200, -50, 200, 50")]
    [InlineData("""anchor="fill" margin="10, 20, 30, 40" """, "-190, -30, 170, 10")]
    [InlineData("""anchor="bottom width" size="-20, 30" """, "-190, -50, 190, -20")]
    [InlineData("""anchorMin="0, 0" anchorMax="0.5, 1" pivot="0, 0" size="0" """, "-200, -50, 0, 50")]
    public void Anchors_place_a_rectangle_in_its_parent(string attributes, string corners)
    {
        Write("templates/Box.xml", $"""<Rect size="400, 100"><Rect name="Inner" {attributes}/></Rect>""");
        Assert.Equal("", Mistakes(Build()));
        var inner = Assets.Load<SceneObject>("Box")!.Copy().Transform.Child(0).Object.Rect;
        // Both corners are taken to world space, since Min and Max alone are relative to the inner
        // rectangle.
        var (min, max) = (inner.ToWorld(new Vector3(inner.Min, 0)), inner.ToWorld(new Vector3(inner.Max, 0)));
        Assert.Equal(corners, $"{min.X}, {min.Y}, {max.X}, {max.Y}");
    }

    [Theory]
    [InlineData("<Gest says='a'/>", "There is no component \"Gest\". Did you mean \"Guest\"?")]
    [InlineData("<Guest says='a' moood='Calm'/>", "<Guest> has no member \"moood\" that can be set. Did you mean \"Mood\"?")]
    [InlineData("<Guest says='a' hidden='1'/>", "<Guest> has no member \"hidden\" that can be set. It has Enabled, Says, Mood, Age, Seat, Friend, Gift, Letter, Numbers, Way, Stops, Chairs.")]
    [InlineData("<Guest/>", "<Guest> needs the attribute \"Says\".")]
    [InlineData("<Guest says='a' mood='sad'/>", "mood: \"sad\" is none of Calm, Merry.")]
    [InlineData("<Guest says='a' seat='1, x'/>", "seat: \"x\" is not a number.")]
    [InlineData("<Guest says='a' seat='1, 2, 3'/>", "seat: \"1, 2, 3\" is not 2 numbers separated by commas.")]
    [InlineData("<Guest says='a' letter='Lettre'/>", "There is no data \"Lettre\". Did you mean \"Letter\"?")]
    [InlineData("<Guest says='a' friend='Neer'/>", "There is no object \"Neer\" here and no template of that name. Did you mean \"Near\"?")]
    [InlineData("<Guest says='a' friend='Near'/>", "The object \"Near\" has no component Guest.")]
    [InlineData("<Object positon='1'/>", "<Object> has no attribute \"positon\". Did you mean \"position\"?")]
    [InlineData("<Object size='1'/>", "size: \"Object\" has no rectangle. Create it with one.")]
    [InlineData("<Object layer='nowhere'/>", "layer: There is no layer \"nowhere\".")]
    [InlineData("<Use template='Missing'/>", "There is no template \"Missing\".")]
    [InlineData("<Use template='Bad'/>", "The template \"Bad\" uses itself, by way of others or at once.", 1)]
    [InlineData("<Guest says='a'", "Name cannot begin with the '<' character, hexadecimal value 0x3C.", 4)]
    public void Mistakes_stop_the_build_and_tell_what_to_do(string markup, string message, int line = 3)
    {
        Write("lua/Letter.lua", "");
        // "Near" has no Guest, which serves two rows: a misspelt name gets it as a suggestion, and
        // the right name fails for want of the component.
        Write("templates/Bad.xml", $"<Object>\n  <Object name=\"Near\"/>\n  {markup}\n</Object>");
        // The XML reader ends its message with " Line ..." and a position; this is cut off, as the
        // line is already in front.
        Assert.Equal($"templates/Bad.xml({line}): {message}", Mistakes(Build()).Split(" Line ")[0]);
    }
}
