/*
 * Checks how clips read from XML pose objects and call methods, and how clips of the day follow
 * the hour. Player builds an object with a child, a Hearer that notes the calls, and a ClipPlayer;
 * the test plays a clip, steps some frames and compares notes, places and errors. The tests of the
 * day set an hour through Day or a DayClock instead and read it off a position. Wrong clips must
 * either fail when read or report an error while the rest is posed.
 */
using System.Numerics;
using System.Xml.Linq;
using Engine.Content;
using Engine.Motion;
using Xunit;

namespace Tests.Engine.Motion;

public class ClipTests : WorldTest
{
    class Hearer : Component
    {
        public readonly List<string> Heard = [];
        /// <summary>
        /// Lets a test act in the middle of an event, for instance by playing another clip.
        /// </summary>
        public Action<string>? Reacts;

        public float Width { get; set; }

        public void OnSay(string what)
        {
            Heard.Add(what);
            Reacts?.Invoke(what);
        }

        public void OnCount(int number) => Heard.Add($"{number}");
    }

    [Fact]
    public void An_event_hands_its_text_over_as_what_the_method_takes()
    {
        // Text that does not fit the parameter gives an error and no call, so only the 7 is heard.
        var player = Player(out var hearer, """<Clip Name="A" Length="1"><Event Time="0" Call="OnCount" With="7" /><Event Time="0" Call="OnCount" With="x" /></Clip>""");
        player.Play();
        Step();
        Assert.Equal("7", Assert.Single(hearer.Heard));
        Assert.Contains("\"x\" is not a whole number", Assert.Single(Errors));
    }

    static ClipPlayer Player(out Hearer hearer, params string[] clips)
    {
        var thing = new SceneObject("Thing");
        // Tracks with the path Child look for this object.
        new SceneObject("Child", thing.Transform);
        hearer = thing.Add<Hearer>();
        var player = thing.Add<ClipPlayer>();
        // A resolver that finds nothing is enough, since these clips use only plain values.
        player.Clips = [.. clips.Select(static xml => Clip.Read(XElement.Parse(xml), static (_, _) => null))];
        return player;
    }

    [Fact]
    public void A_day_clip_follows_the_hour_of_the_world()
    {
        var clock = new SceneObject("Clock").Add<DayClock>();
        (clock.Hour, clock.IsNewDay) = (23, true);
        var sun = new SceneObject("Sun").Add<DayClip>();
        // The keys run straight from 0 at hour 0 to 24 at hour 24, so the position equals the
        // hour. The other clips of the day do the same.
        sun.Clip = Clip.Read(XElement.Parse("""<Clip Name="Day"><Track Member="Transform.LocalPosition" Keys="0: 0 Linear; 24: 24"/></Clip>"""), static (_, _) => null);
        Step();
        Assert.Equal(23, sun.Transform.Position.X, 0.01f);
        clock.Hour = 3;
        Step();
        Assert.Equal(3, sun.Transform.Position.X, 0.01f);
    }

    [Fact]
    public void It_gets_late_in_sight_for_a_scene_and_another_day_is_there_at_once()
    {
        // A later hour on the same day is reached gradually: after 60 frames the sun is still
        // between 12 and 18, and after 180 it has arrived. A new day jumps to its hour within one
        // frame.
        Day.Hour = 12;
        var sun = new SceneObject("Sun").Add<DayClip>();
        sun.Clip = Clip.Read(XElement.Parse("""<Clip Name="Day"><Track Member="Transform.LocalPosition" Keys="0: 0 Linear; 24: 24"/></Clip>"""), static (_, _) => null);
        Step();
        var clock = new SceneObject("Scene").Add<DayClock>();
        clock.Hour = 18;
        Step(60);
        Assert.InRange(sun.Transform.Position.X, 13, 17);
        Step(120);
        Assert.Equal(18, sun.Transform.Position.X, 0.1f);
        (clock.Hour, clock.IsNewDay) = (8, true);
        Step();
        Assert.Equal(8, sun.Transform.Position.X, 0.1f);
    }

    [Fact]
    public void What_covers_the_way_to_another_hour_keeps_its_own()
    {
        Day.Hour = 20;
        var cover = new SceneObject("Cover");
        // Holds the clips below it at their hour while the world jumps from 20 to 8.
        cover.Add<DayStill>();
        var lights = new SceneObject("Lights", cover.Transform).Add<DayClip>();
        lights.Clip = Clip.Read(XElement.Parse("""<Clip Name="Day"><Track Member="Transform.LocalPosition" Keys="0: 0 Linear; 24: 24"/></Clip>"""), static (_, _) => null);
        Step();
        var place = new SceneObject("Place").Add<DayClock>();
        (place.Hour, place.IsNewDay) = (8, true);
        Step();
        Assert.Equal(20, lights.Transform.Position.X, 0.1f);
        (cover.ActiveSelf, cover.ActiveSelf) = (false, true);
        Step();
        Assert.Equal(8, lights.Transform.Position.X, 0.1f);
    }

    /// <summary>
    /// The later of the two hours wins, unless the scene begins a new day: then its own counts,
    /// even if it is earlier.
    /// </summary>
    [Theory]
    [InlineData(13, 18, false, 18)]
    [InlineData(22, 18, false, 22)]   // no scene turns the day back
    [InlineData(22, 8, true, 8)]
    public void A_scene_has_its_hour_or_a_later_one(float before, float own, bool isNewDay, float expected)
    {
        Day.Hour = before;
        var scene = new SceneObject("Scene").Add<DayClock>();
        (scene.Hour, scene.IsNewDay) = (own, isNewDay);
        Assert.Equal(expected, DayClock.Now, 0.01f);
    }

    [Fact]
    public void The_day_goes_on_from_the_hour_of_a_scene_and_soon_comes_to_the_evening()
    {
        Day.Hour = 10;
        var scene = new SceneObject("Scene").Add<DayClock>();
        scene.Hour = 16;
        Assert.Equal(16, DayClock.Now);

        // The hour of the scene stays when its clock is gone, and time runs on from there.
        scene.Object.DestroyNow();
        Assert.Equal(16, DayClock.Now, 0.01f);
        // Each round is 60 steps of one second. A quarter of an hour of play thus brings the day
        // from 16 to somewhere between 18 and 20.
        for (var minute = 0; minute < 15; minute++) Step(60, seconds: 1);
        Assert.InRange(DayClock.Now, 18, 20);
        // The hour passes 24 within this minute and starts again near 0.
        Day.Hour = 23.9f;
        Step(60, seconds: 1);
        Assert.InRange(DayClock.Now, 0, 1);
    }

    /// <summary>
    /// The clip lasts 6 frames and moves the child from 0 to 6, so the place is the number of the
    /// frame, and a, b and c lie at 0, 3 and 6. A loop of 9 frames ends at 3 and hears a and b
    /// again; going back and forth for 10 ends at 6 - 4 = 2. Clamp stays at 6 and goes on playing
    /// without an end.
    /// </summary>
    [Theory]
    // wrap      speed from frames heard                        place  plays
    [InlineData("Once", 1, 0, 1, "a", 1, true)]                 // an event at the start comes with the first frame
    [InlineData("Once", 1, 0, 3, "a b", 3, true)]               // one on a frame's edge comes in that frame, once
    [InlineData("Once", 1, 0, 9, "a b c end", 6, false)]        // the end's own event comes too
    [InlineData("Once", 1, 2, 2, "b", 4, true)]
    [InlineData("Once", 9, 0, 1, "a b c end", 6, false)]        // a long frame skips nothing
    [InlineData("Once", -1, 6, 9, "c b a end", 0, false)]
    [InlineData("Clamp", 1, 0, 9, "a b c", 6, true)]
    [InlineData("Loop", 1, 0, 9, "a b c a b", 3, true)]
    [InlineData("Loop", -1, 6, 7, "c b a c", 5, true)]
    [InlineData("PingPong", 1, 0, 10, "a b c b", 2, true)]
    [InlineData("PingPong", 1, 0, 15, "a b c b a b", 3, true)]
    public void Events_come_in_their_frames(string wrap, float speed, int from, int frames, string heard, int place, bool plays)
    {
        // The events stand out of order on purpose of the check: they must be heard by their time
        // and not by their place in the text.
        var player = Player(out var hearer, $"""
            <Clip Name="Go" Length="0.1" Wrap="{wrap}">
              <Track Path="Child" Member="Transform.LocalPosition" Keys="0: 0 0 0 Linear; 0.1: 6 0 0" />
              <Event Time="0.1" Call="OnSay" With="c" /><Event Time="0" Call="OnSay" With="a" /><Event Time="0.05" Call="OnSay" With="b" />
            </Clip>
            """);
        player.Finished += _ => hearer.Heard.Add("end");
        // Play itself calls no events, so the time can still be moved: starting at frame 2, a is
        // never heard.
        player.Play();
        player.Current!.Speed = speed;
        player.Current.Time = from / 60f;

        Step(frames);

        Assert.Equal(heard, string.Join(' ', hearer.Heard));
        Assert.Equal(place, player.Transform.Child(0).LocalPosition.X, 1e-3f);
        Assert.Equal(plays, player.IsPlaying);
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_event_may_play_another_clip_and_the_pose_before_it_is_complete()
    {
        var player = Player(out var hearer,
            """<Clip Name="A"><Track Member="Transform.LocalScale" Keys="0: 0; 0.1: 1" /><Event Time="0.1" Call="OnSay" With="next" /></Clip>""",
            """<Clip Name="B" Length="0.2"><Track Member="Hearer.Width" Keys="0: 5" /></Clip>""");
        hearer.Reacts = _ => player.Play("B");
        player.Play("A");
        // Frame 6 reaches the event at 0.1 seconds and plays B. The scale must already be 1 then,
        // because A does not pose again.
        Step(7);
        Assert.Equal("B", player.Current!.Clip.Name);
        Assert.Equal(Vector3.One, player.Transform.LocalScale);
        Assert.Equal(5, hearer.Width);
    }

    [Fact]
    public void A_clip_can_be_posed_by_hand()
    {
        var player = Player(out var hearer, """<Clip Name="A" Length="2"><Track Member="Hearer.Width" Keys="0: 0 Linear; 2: 10" /><Event Time="0" Call="OnSay" /></Clip>""");
        player.Play("A");
        player.Pause();
        // A quarter of 2 seconds on a straight line from 0 to 10 gives 2.5. Sample only poses, so
        // the event at 0 stays unheard, and the paused clip does not move on.
        player.Current!.Progress = 0.25f;
        player.Sample();
        Step();
        Assert.Equal(2.5f, hearer.Width);
        Assert.Empty(hearer.Heard);
        Assert.False(player.Play("Unknown"));
    }

    /// <summary>
    /// The message comes once although two frames are played, and the other track still sets Width
    /// to 3.
    /// </summary>
    [Theory]
    [InlineData("""Path="Gone" Member="Hearer.Width" Keys="1" """, "there is no child \"Gone\"")]
    [InlineData("""Member="Gone.Width" Keys="1" """, "no component for Gone.Width")]
    [InlineData("""Member="Hearer.Gone" Keys="1" """, "no property that can be set")]
    [InlineData("""Member="Transform.LocalScale" Keys="1 1" """, "takes 3 numbers, not 2")]
    public void A_clip_that_does_not_fit_says_why_and_poses_the_rest(string track, string complaint)
    {
        var player = Player(out var hearer, $"""<Clip Name="A" Length="1"><Track {track}/><Track Member="Hearer.Width" Keys="3" /></Clip>""");
        player.Play();
        Step(2);
        Assert.Contains(complaint, Assert.Single(Errors));
        Assert.Equal(3, hearer.Width);
    }

    /// <summary>
    /// Reading throws at once, and the message quotes the wrong part or names what is lacking.
    /// </summary>
    [Theory]
    [InlineData("<Clip />", "<Clip> lacks its Name")]
    [InlineData("<Clip Name='A'><Track Member='X.Y' Keys='0: red' /></Clip>", "Keys: \"red\"")]
    [InlineData("<Clip Name='A' Wrap='Lop' />", "Wrap=\"Lop\" is none of Once, Loop")]
    public void A_wrong_file_names_the_place(string xml, string complaint) =>
        Assert.Contains(complaint, Assert.Throws<ContentException>(() => Clip.Read(XElement.Parse(xml), static (_, _) => null)).Message);
}
