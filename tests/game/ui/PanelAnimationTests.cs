/*
 * Plays panel animations straight from code, without scripts or template files. Make builds a
 * panel from short strings and registers a listener for each clip's event, the listeners write
 * into the shared list, and Ended reads and empties it. Tests call Play, step some frames and
 * compare what has ended, with 60 frames to a second.
 */
using Engine.Motion;
using Tests.Engine;
using VX.Game.Anim.Panel;
using Xunit;

namespace Tests.Ui;

public class PanelAnimationTests : WorldTest
{
    readonly List<string> ended = [];

    /// <summary>Makes states of "name clip seconds" with an optional "loop"; every state is asked for by its name in capitals.</summary>
    PanelAnimationOverall Make(string states, string ways = "", Transform? parent = null)
    {
        // The object stays inactive until its states, parameters and transitions are filled in, so
        // that the components do not wake to empty data.
        var thing = new SceneObject("Panel", parent) { ActiveSelf = false };
        thing.Add<ClipPlayer>();
        var made = thing.Add<PanelAnimationOverall>();
        foreach (var text in states.Split(", "))
        {
            var parts = text.Split(' ');
            var clip = new Clip(parts[1], float.Parse(parts[2]));
            made.data.states.Add(new() { name = parts[0], clip = clip, option = parts.Length > 3 ? PanelAnimation.Option.Loop : 0 });
            made.data.parameters.Add(new() { parameter = parts[0].ToUpperInvariant(), state = parts[0] });
            GameEventManager.Instance.RegisterEvent(clip.Name, args => ended.Add($"{clip.Name} {((GameEventDefine.PanelAnimationEvent)args!).end}"));
        }
        foreach (var text in ways.Split(", ", StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = text.Split(' ');
            made.data.transitions.Add(new() { source = parts[0], type = Enum.Parse<PanelAnimation.Transition>(parts[1]), destinatioin = parts[2] });
        }
        thing.ActiveSelf = true;
        return made;
    }

    /// <summary>
    /// Empties the list as it reads, so each call tells only what ended since the one before.
    /// </summary>
    string Ended()
    {
        var all = string.Join(", ", ended);
        ended.Clear();
        return all;
    }

    [Fact]
    public void States_follow_each_other_and_tell_their_end()
    {
        var panel = Make("open PanelOpen 0.5, idle PanelIdle 0.5 loop, close PanelClose 0.2", "open Out idle");
        Assert.Equal(0.5f, panel.Play("OPEN"));
        // The opening lasts 30 frames: after 28 it must still be silent, and after 38 it has ended
        // and its way out has led to idle.
        Step(28);
        Assert.Equal("", Ended());
        Step(10);
        Assert.Equal("PanelOpen True", Ended());
        Assert.Equal("PanelIdle", panel.engineAnimation!.Current!.Clip.Name);
        // A looping state passes its length of 30 frames three times without telling an end; it is
        // told only once another state takes its place.
        Step(90);
        Assert.Equal("", Ended());
        Assert.True(panel.engineAnimation.IsPlaying);
        panel.Play("CLOSE");
        Step(20);
        Assert.Equal("PanelIdle True, PanelClose True", Ended());
        // An unknown parameter returns a length of 0 and logs nothing.
        Assert.Equal(0, panel.Play("NOTHING"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_panel_enters_by_itself_unless_it_was_asked_for_something()
    {
        var (first, second) = (Make("entry Enter 1, birth Birth 1"), Make("entry Enter 1, birth Birth 1"));
        // Make writes parameters in capitals, but the state that plays by itself is found as
        // "Entry". The change still counts because the panel chooses on its first frame, after
        // this loop.
        foreach (var panel in new[] { first, second }) panel.data.parameters[0].parameter = "Entry";
        second.Play("BIRTH");
        Step();
        Assert.Equal("Enter Birth", $"{first.engineAnimation!.Current!.Clip.Name} {second.engineAnimation!.Current!.Clip.Name}");
    }

    [Fact]
    public void Players_of_one_clip_tell_their_own_states()
    {
        var clip = new Clip("Shared", 0.2f);
        var (first, second) = (Make("a Other1 0.2"), Make("b Other2 0.2"));
        foreach (var panel in new[] { first, second })
        {
            panel.Object.ActiveSelf = false;
            var twin = panel.Object.Copy();
            // Both twins get the very same clip object before they are made active, so anything
            // written into it for one player would reach the other.
            twin.Get<PanelAnimationOverall>()!.data.states[0].clip = clip;
            twin.ActiveSelf = true;
            Assert.Equal(0.2f, twin.Get<PanelAnimationOverall>()!.Play(panel == first ? "A" : "B"));
        }
        GameEventManager.Instance.RegisterEvent("Shared", _ => ended.Add("Shared"));
        Step(20);
        Assert.Equal("Shared, Shared", Ended());
        // Ends must be told without adding events to the clip, or each player would also set off
        // those of the other.
        Assert.Empty(clip.Events);
    }

    /// <summary>
    /// Once a state has a way in, only the sources named there may lead to it: A may go to B, C may
    /// not and gets 0. State a has no way in, so C may go there. The 1 is the length of the clip
    /// that starts.
    /// </summary>
    [Theory]
    [InlineData("A", "B", 1)]
    [InlineData("C", "B", 0)]
    [InlineData("C", "A", 1)]
    public void Ways_in_keep_others_out(string running, string next, float expected)
    {
        var panel = Make("a ClipA 1, b ClipB 1, c ClipC 1", "a In B");
        panel.data.parameters[1].state = "B";   // a way in names what it leads to by its parameter
        panel.data.states[1].name = "B";
        panel.Play(running);
        Step();
        Assert.Equal(expected, panel.PlayWithCheckTransitionIn(next));
    }

    [Fact]
    public void A_panel_calls_back_once_when_the_longest_is_over()
    {
        var root = new SceneObject("Root");
        Make("birth Short 0.8", parent: root.Transform);
        Make("birth Long 1.5", parent: root.Transform);
        var wrapper = root.Add<PanelAnimationWrapper>();
        var calls = 0;
        wrapper.PlayAnimation("BIRTH", true, null, false, () => calls++);
        // 44 and 44 frames make 88, past the short clip's 48 but not the long one's 90; 4 more
        // pass the end. A callback for each panel would already have counted the short one.
        Step(44);
        root.ActiveSelf = false;   // who waits is told all the same
        Step(44);
        Assert.Equal(0, calls);
        Step(4);
        Assert.Equal(1, calls);
        // No panel knows this parameter, so there is nothing to wait for and the callback comes
        // within the call.
        wrapper.PlayAnimation("CRASH", true, null, false, () => calls++);
        Assert.Equal(2, calls);
    }

    [Fact]
    public void The_start_of_a_state_can_be_shown_alone()
    {
        // A state without a clip must be reset without throwing.
        var panel = Make("open Open 1");
        panel.data.states[0].clip = null;
        panel.ResetAnimation("OPEN");
        panel = Make("open Grow 1");
        panel.ResetAnimation("OPEN");
        // 90 frames would have carried a clip of one second to its end, so silence shows that it
        // was never started.
        Step(90);
        Assert.False(panel.engineAnimation!.IsPlaying);
        Assert.Equal("", Ended());
    }
}
