/*
 * Checks skeletons: the order in which they tell of starts, events and ends, how poses mix, what
 * code may change on a bone, how followers keep to one, and what the reader says about wrong
 * files. Most tests make the same small figure with Make, which writes what it hears into a shared
 * list. Told gives that list as one text and empties it, so a check sees only what came since the
 * last one. Places come from PlaceOf in world units.
 */
using System.Numerics;
using System.Xml.Linq;
using Engine.Content;
using Engine.Motion;
using Xunit;

namespace Tests.Engine.Motion;

public class SkeletonTests : WorldTest
{
    /// <summary>
    /// 116 units of the figure are one world unit: at rest the arm is at 1, 0 and the hand at 1, 1.
    /// Wave takes 6 steps and Grow 12. Many expected numbers below hang on these lengths and
    /// places.
    /// </summary>
    const string Figure = """
        <Skeleton>
          <Bone Name="root"><Bone Name="arm" At="116 0"><Bone Name="hand" At="0 116" /></Bone></Bone>
          <Slot Name="body" Bone="root" Sprite="body" />
          <Slot Name="eyes" Bone="root" Shows="open"><Look Name="open" Sprite="open" /><Look Name="shut" Sprite="shut" /></Slot>
          <Skin Name="red"><Look Slot="body" Sprite="red_body" /></Skin>
          <Animation Name="Wave" Length="0.1"><Bone Name="arm" Turn="0: 0 Linear; 0.1: 90" /><Event Time="0.05" Name="half" /></Animation>
          <Animation Name="Grow" Length="0.2" Mix="0.1"><Bone Name="arm" Scale="2" /></Animation>
          <Animation Name="Blink" Length="0.1"><Slot Name="eyes" Shows="0: shut; 0.05: open" Order="0: -1" /></Animation>
        </Skeleton>
        """;

    /// <summary>
    /// No sprite is ever found here, which is enough for bones, times and events.
    /// </summary>
    static SkeletonData Read(string xml) => SkeletonReader.Read(XElement.Parse(xml), static (_, _) => null);

    readonly List<string> told = [];

    /// <summary>
    /// Writes "+" for a start, "-" for an end, "!" after the name for a completion, and the bare
    /// name for an event.
    /// </summary>
    Skeleton Make(bool rectangle = false)
    {
        var skeleton = new SceneObject("Figure", rectangle: rectangle).Add<Skeleton>();
        skeleton.Data = Read(Figure);
        skeleton.Started += play => told.Add("+" + play.Name);
        skeleton.Ended += play => told.Add("-" + play.Name);
        skeleton.Completed += play => told.Add(play.Name + "!");
        skeleton.Said += (_, said) => told.Add(said.Name);
        return skeleton;
    }

    string Told()
    {
        var text = string.Join(' ', told);
        told.Clear();
        return text;
    }

    /// <summary>
    /// Turned and scaled places carry rounding errors, so a thousandth of a unit is let through.
    /// </summary>
    static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-3f, $"expected {expected}, got {actual}");

    [Fact]
    public void Completion_comes_at_every_loop_end_and_what_waits_follows()
    {
        var skeleton = Make();
        skeleton.Play("Wave", loop: true);
        Step(12);
        Assert.Equal("+Wave half Wave! half Wave!", Told());
        skeleton.PlayNext("Grow");
        skeleton.PlayNext("Wave");
        Step(6);
        // What waits lets the running loop come to its end first. Completion is told before the
        // end, and the end before the next start.
        Assert.Equal("half Wave! -Wave +Grow", Told());
        Step(12 + 6 + 6);
        // Grow takes 12 steps and Wave 6. In the last 6 nothing happens: Wave came from the queue
        // without a loop, and with nothing waiting it holds its pose and isn't told as ended.
        Assert.Equal("Grow! -Grow +Wave half Wave!", Told());
        skeleton.PlayNext("Blink");
        // Wave is already complete, so there is nothing to wait for and Blink starts within the
        // call.
        Assert.Equal("-Wave +Blink", Told());
        Assert.Null(skeleton.Play("Unknown"));
        skeleton.Clear();
        Assert.Equal("-Blink", Told());
    }

    [Fact]
    public void A_handler_may_play_something_else_at_the_end()
    {
        var skeleton = Make();
        // Play is called here while the skeleton is just about to go on to Grow. It must win, and
        // what was waiting must be dropped.
        skeleton.Completed += play => { if (play.Name == "Wave") skeleton.Play("Blink", loop: true); };
        skeleton.Play("Wave");
        skeleton.PlayNext("Grow");
        Step(7);
        Assert.Equal("Blink", skeleton.Playing()!.Name);
        Assert.DoesNotContain("+Grow", Told());
    }

    [Fact]
    public void Poses_mix_without_a_jump_and_the_last_one_stays()
    {
        var skeleton = Make();
        var arm = skeleton.Find("arm")!;
        skeleton.Play("Wave");
        Step(10);
        Assert.Equal(90, arm.Angle, 0.01f);
        skeleton.Play("Grow", loop: true);
        Step(3);
        // Grow mixes in over 0.1 seconds, which is 6 steps. After 3 of them the arm is halfway
        // from 90 back to 0, as Grow doesn't turn it.
        Assert.Equal(45, arm.Angle, 0.01f);
        // The arm's scale is halfway too, at 1.5. The hand is thus 1.5 away from the arm at 1, 0,
        // turned by 45 degrees: about -0.06, 1.06.
        Near(new Vector3(1, 1, 0) + new Vector3(-1, 1, 0) * MathF.Sqrt(0.5f) * 1.5f - new Vector3(0, 1, 0), skeleton.PlaceOf(skeleton.Find("hand")!));
        Step(3);
        Assert.Equal(0, arm.Angle, 0.01f);
        skeleton.Clear();
        Step();
        // Clear ends the play but leaves the pose, so the arm is still twice as long; only Rest
        // takes it back.
        Near(new Vector3(1, 2, 0), skeleton.PlaceOf(skeleton.Find("hand")!));
        skeleton.Rest();
        Near(new Vector3(1, 1, 0), skeleton.PlaceOf(skeleton.Find("hand")!));
    }

    [Fact]
    public void What_code_does_to_a_bone_survives_the_animation()
    {
        var skeleton = Make();
        skeleton.Play("Grow", loop: true);
        skeleton.Find("arm")!.ScaleBy = new Vector2(1, 0.25f);
        skeleton.Find("root")!.TurnBy = 90;
        Step(20);
        // The animated 2 times 0.25 puts the hand 0.5 above the arm, at 1, 0.5. The root's quarter
        // turn brings that to -0.5, 1.
        Near(new Vector3(-0.5f, 1, 0), skeleton.PlaceOf(skeleton.Find("hand")!));
    }

    [Fact]
    public void Followers_stay_on_their_bone_in_the_world_and_in_the_interface()
    {
        foreach (var rectangle in new[] { false, true })
        {
            var skeleton = Make(rectangle);
            var follower = new SceneObject("Hat", skeleton.Transform, rectangle).Add<BoneFollower>();
            follower.Bone = "hand";
            skeleton.Play("Wave");
            Step(8);
            // With the arm turned by 90 the hand lies at the root. In the interface places are in
            // the figure's own units, so dividing by 116 keeps the tolerance alike.
            Near(new Vector3(0, 0, 0), follower.Transform.Position / (rectangle ? 116 : 1));
            Assert.Equal(90, follower.Transform.Euler.Z, 0.01f);
        }
    }

    /// <summary>
    /// One mistake a row: a bone that is missing, a misspelt bone in an animation, a name given
    /// twice, an unknown attribute and an unknown element.
    /// </summary>
    [Theory]
    [InlineData("<Skeleton><Slot Name='a' Bone='b' Sprite='c' /></Skeleton>", "Bone=\"b\" is not there")]
    [InlineData("<Skeleton><Bone Name='arm' /><Animation Name='A' Length='1'><Bone Name='arn' /></Animation></Skeleton>", "Did you mean \"arm\"?")]
    [InlineData("<Skeleton><Bone Name='a' /><Bone Name='a' /></Skeleton>", "two bones \"a\"")]
    [InlineData("<Skeleton><Bone Name='a' Trun='5' /></Skeleton>", "<Bone> can't be told \"Trun\" here")]
    [InlineData("<Skeleton><Bone Name='a' /><Slt Name='b' Bone='a' Sprite='c' /></Skeleton>", "<Slt> can't stand here")]
    public void A_wrong_file_says_what_is_wrong(string xml, string complaint) =>
        Assert.Contains(complaint, Assert.Throws<ContentException>(() => Read(xml)).Message);
}
