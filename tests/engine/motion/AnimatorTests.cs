/*
 * Checks how an Animator changes states, blends their poses and treats wrong definitions. Two
 * clips with constant values drive the properties of a Gauge, so each expected number follows from
 * the weight of a fade alone. Make builds an object from the shared Definition and notes every
 * state entered or left, and Told hands these notes out and empties them. A frame lasts 1/60
 * second, so the Hop clip takes 12 frames and a fade of 0.1 seconds takes 6.
 */
using System.Xml.Linq;
using Engine.Content;
using Engine.Motion;
using Xunit;

namespace Tests.Engine.Motion;

public class AnimatorTests : WorldTest
{
    class Gauge : Component
    {
        public float High { get; set; }
        public float Wide { get; set; } = 1;
    }

    /// <summary>
    /// Rest leaves Wide alone while Hop drives it, which lets the tests see what becomes of a
    /// property that only one of the two states poses.
    /// </summary>
    static readonly Clip
        Rest = new("Rest", 0.5f, new ClipTrack("", "Gauge.High", Curve.Constant(0))) { Wrap = Wrap.Loop },
        Hop = new("Hop", 0.2f, new ClipTrack("", "Gauge.High", Curve.Constant(10)), new ClipTrack("", "Gauge.Wide", Curve.Constant(3)));

    /// <summary>
    /// Hop can be reached from any state and has a way out without a condition, which is taken when
    /// its clip ends. Tired starts as true and so blocks the way to Run.
    /// </summary>
    const string Definition = """
        <Animator>
          <Trigger Name="Hop" /><Float Name="Speed" /><Bool Name="Tired" Value="true" />
          <Any><To State="Hop" When="Hop" Fade="0.1" /></Any>
          <State Name="Rest" Clip="Rest"><To State="Run" When="Speed above 0.5 and not Tired" /></State>
          <State Name="Hop" Clip="Hop"><To State="Rest" /></State>
          <State Name="Run" Speed="2"><To State="Rest" When="Speed below 0.5" /></State>
        </Animator>
        """;

    static AnimatorData Read(string xml) => AnimatorData.Read(XElement.Parse(xml), static (_, name) => name == "Hop" ? Hop : Rest);

    readonly List<string> told = [];

    Animator Make(out Gauge gauge)
    {
        var thing = new SceneObject("Thing");
        gauge = thing.Add<Gauge>();
        var animator = thing.Add<Animator>();
        animator.Entered += layer => told.Add("+" + layer.State.Name);
        animator.Exited += layer => told.Add("-" + layer.State.Name);
        // Set after the handlers are attached, so that they also hear of the first state.
        animator.Data = Read(Definition);
        return animator;
    }

    string Told()
    {
        var text = string.Join(' ', told);
        told.Clear();
        return text;
    }

    [Fact]
    public void States_follow_each_other_by_parameters_and_time()
    {
        // Speed alone does not lead to Run while Tired holds. The way to Hop uses up its trigger,
        // which then reads 0.
        var animator = Make(out _);
        animator.Set("Speed", 1);
        Step();
        Assert.Equal("+Rest", Told());
        animator.Set("Tired", false);
        Step();
        Assert.Equal("-Rest +Run", Told());
        animator.Trigger("Hop");
        Step(5);
        Assert.Equal("-Run +Hop", Told());
        Assert.Equal(0, animator.Value("Hop"));
        // Without speed Rest does not go on to Run. The 5 and 9 frames together outlast the 12 of
        // the clip.
        animator.Set("Speed", 0);
        Step(9);
        Assert.Equal("-Hop +Rest", Told());
    }

    [Fact]
    public void A_fade_goes_smoothly_from_pose_to_pose_and_back_to_the_start()
    {
        var animator = Make(out var gauge);
        Step();
        animator.Trigger("Hop");
        // Three of six frames are half the fade: High is midway from 0 to 10, and Wide midway from
        // the gauge's own 1 to 3.
        Step(3);
        Assert.Equal(5, gauge.High, 1e-3f);
        Assert.Equal(2, gauge.Wide, 1e-3f);
        Step(6);
        Assert.Equal(10, gauge.High);

        animator.Play("Rest", fade: 0.1f);
        Step(3);
        Assert.Equal(5, gauge.High, 1e-3f);
        Assert.Equal(2, gauge.Wide, 1e-3f);
        // Without a fade the state poses at once, and Wide, which Rest does not drive, is back at
        // 1.
        animator.Play("Rest");
        Step();
        Assert.Equal((0, 1), (gauge.High, gauge.Wide));

        gauge.Wide = 7;   // free again, since the state does not drive it
        Step();
        Assert.Equal(7, gauge.Wide);
    }

    [Fact]
    public void A_later_layer_poses_over_the_earlier_one_and_lets_go_smoothly()
    {
        var animator = Make(out var gauge);
        animator.Data = Read("""
            <Animator>
              <Layer><State Name="Rest" Clip="Rest" /></Layer>
              <Layer><State Name="None" /><State Name="Hop" Clip="Hop"><To State="None" Fade="0.1" /></State></Layer>
            </Animator>
            """);
        Step();
        Assert.Equal(0, gauge.High);
        Assert.True(animator.Play("Hop", layer: 1));
        Step();
        Assert.Equal(10, gauge.High);
        // Together with the frame before, 12 frames finish the clip and 3 more are half the fade
        // to None, which leaves High to the earlier layer.
        Step(11 + 3);
        Assert.Equal(5, gauge.High, 1e-3f);
        Step(3);
        Assert.Equal(0, gauge.High);
    }

    [Fact]
    public void An_object_that_was_away_starts_over_while_a_switched_off_animator_waits()
    {
        var animator = Make(out var gauge);
        // The start is a share of the clip: half of 0.2 seconds is 0.1, to which two frames are
        // added.
        animator.Play("Hop", at: 0.5f);
        Step(2);
        Assert.Equal(0.1f + 2 / 60f, animator.Layers[0].Time, 1e-4f);
        animator.Enabled = false;
        // Only 2/30 of a second of the clip is left, so an animator that went on would long have
        // reached Rest.
        Step(60);
        animator.Enabled = true;
        Assert.Equal("Hop", animator.Layers[0].State.Name);

        // Going away resets the animator to its first state and gives Wide its starting value
        // back.
        animator.Object.ActiveSelf = false;
        animator.Object.ActiveSelf = true;
        Step();
        Assert.Equal("Rest", animator.Layers[0].State.Name);
        Assert.Equal((0, 1), (gauge.High, gauge.Wide));
        Assert.False(animator.Play("Unknown"));
    }

    [Theory]
    [InlineData("<Animator />", "has no <State>")]
    [InlineData("<Animator><State Name='Rest'><To State='Rist' /></State></Animator>", "Did you mean \"Rest\"?")]
    [InlineData("<Animator><State Name='A'><To State='A' When='Go' /></State></Animator>", "names no parameter")]
    [InlineData("<Animator><Bool Name='Go' /><State Name='A'><To State='A' When='Go over 3' /></State></Animator>", "is not understood")]
    public void A_wrong_definition_says_what_is_wrong(string xml, string complaint) =>
        Assert.Contains(complaint, Assert.Throws<ContentException>(() => Read(xml)).Message);
}
