/*
 * Checks the order in which a sequence begins, ends, pauses and undoes its events. Add places
 * Noting events on timelines of their own, and all of them write to one shared list. Told turns
 * that list into a line of text and empties it, so each check covers only the steps since the
 * last. The tests play with slow frames, backwards, with a hold, with leaps and with an event that
 * throws.
 */
using Tests.Engine;
using Xunit;

namespace Tests.Cinematics;

/// <summary>What happens in a staged scene, and when.</summary>
public class SequenceTests : WorldTest
{
    readonly FSequence sequence;
    readonly List<string> told = [];

    public SequenceTests() => sequence = new SceneObject("Scene").Add<FSequence>();

    /// <summary>Notes what it hears, and may do something to its sequence.</summary>
    sealed class Noting : FEvent
    {
        public List<string> Notes = [];
        public Action<FSequence>? Acts;
        public bool IsNeeded;

        public override bool ForceTriggerOnSkip => IsNeeded;

        protected override void OnTrigger(float time)
        {
            // The note is written before the action runs, so an event whose action throws has
            // still told that it began.
            Notes.Add(Object.Name + " begins");
            Acts?.Invoke(Sequence);
        }

        protected override void OnFinish() => Notes.Add(Object.Name + " ends");
        protected override void OnStop() => Notes.Add(Object.Name + " is undone");
        protected override void OnPause() => Notes.Add(Object.Name + " waits");
        protected override void OnResume() => Notes.Add(Object.Name + " goes on");
    }

    /// <summary>
    /// All events get the same list, which keeps their order relative to each other.
    /// </summary>
    Noting Add(string name, float at, float lasts, Action<FSequence>? acts = null)
    {
        sequence.Lasts = 2;
        var timeline = new SceneObject(name, sequence.Transform);
        timeline.Add<FTimeline>();
        var added = timeline.Add<Noting>();
        (added.At, added.Lasts, added.Notes, added.Acts) = (at, lasts, told, acts);
        return added;
    }

    string Told()
    {
        var all = string.Join(", ", told);
        told.Clear();
        return all;
    }

    /// <summary>
    /// At two frames a second the second frame runs from 0.5 to 1 and contains all of B and C,
    /// which must still come in turn.
    /// </summary>
    [Theory]
    [InlineData(60)]
    [InlineData(2)]   // frames so late that whole events lie in one
    public void Events_happen_in_turn_however_slow_the_frames(int framesPerSecond)
    {
        Add("A", 0, 0.5f);
        Add("B", 0.6f, 0.1f);
        Add("C", 0.75f, 0);
        sequence.Play();
        // What lies at 0 begins within Play itself, before any frame.
        Assert.Equal("A begins", Told());
        for (var i = 0; i < framesPerSecond; i++) World.Current.Step(1f / framesPerSecond);
        Assert.Equal("A ends, B begins, B ends, C begins, C ends", Told());
        for (var i = 0; i < framesPerSecond * 2; i++) World.Current.Step(1f / framesPerSecond);
        Assert.True(sequence.IsFinished);
    }

    [Fact]
    public void A_sequence_can_play_backwards()
    {
        Add("A", 0.2f, 0.3f);
        Add("B", 0.755f, 0);   // within a frame
        sequence.Speed = -1;
        sequence.Play();
        Assert.Equal(2, sequence.CurrentTime);
        Step(100);
        // Backwards from 2, the sequence first passes B at 0.755 and then enters A from its end at
        // 0.5. Events left backwards are undone, not ended.
        Assert.Equal("B begins, B is undone, A begins", Told());
        Step(30);
        Assert.Equal("A is undone", Told());
        Assert.True(sequence.IsFinished && sequence.CurrentTime == 0);
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(0.55f)]   // within a frame of the sequence
    public void An_event_can_hold_the_story_until_somebody_lets_it_go_on(float at)
    {
        // Both events begin at the same time, but the talk was added first and holds back the
        // answer.
        Add("Talk", at, 1, static story => story.PauseFollowingEvents(true));
        Add("Answer", at, 0.2f);
        sequence.Play();
        Step(60);
        Assert.Equal("Talk begins, Talk waits", Told());
        // The hold must be released before the sequence plays on from the frame where it stopped.
        sequence.PauseFollowingEvents(false);
        sequence.Play(sequence.CurrentFrame);
        Step(50);
        Assert.Equal("Talk goes on, Answer begins, Answer ends", Told());
    }

    [Fact]
    public void Who_skips_misses_only_what_the_story_can_do_without()
    {
        Add("Wave", 0.5f, 0.1f);
        Add("Gift", 0.7f, 0.1f).IsNeeded = true;
        Add("End", 1.8f, 0.1f);
        sequence.Play();
        // Frame 45 lies behind Wave and Gift but before End. Only the needed Gift is made up for.
        sequence.SetCurrentTime(45);
        Assert.Equal("Gift begins, Gift ends", Told());
        Step(60);
        Assert.Equal("End begins, End ends", Told());
        sequence.SetCurrentTime(0);
        // Going back undoes in reverse order. Wave was passed over, so there is nothing of it to
        // undo.
        Assert.Equal("End is undone, Gift is undone", Told());
        sequence.Play();
        Step(35);
        sequence.Stop();
        Assert.Equal("Wave begins, Wave is undone", Told());
    }

    [Fact]
    public void A_mistake_in_an_event_does_not_end_the_story()
    {
        Add("Bad", 0.1f, 0.1f, static _ => throw new InvalidOperationException("no"));
        Add("Good", 0.3f, 0);
        sequence.Play();
        Step(60);
        // The throwing event still gets its end, the next one comes as usual, and the mistake is
        // reported once.
        Assert.Equal("Bad begins, Bad ends, Good begins, Good ends", Told());
        Assert.StartsWith("FEvent Bad exception", Assert.Single(Errors));
    }
}
