/*
 * Checks tweens: values over time, rounds and delays, killing, sequences, the time scale, and
 * callbacks that fail or start more tweens. Most timings are seen through Count, which writes a
 * name and a number into a shared list as its value changes, while Told reads and empties that
 * list. A step is a sixtieth of a second, so a text like "n1 n2" can be counted off frame by
 * frame.
 */
using System.Numerics;
using Engine.Motion;
using Xunit;

namespace Tests.Engine.Motion;

public class TweenTests : WorldTest
{
    readonly Transform thing;
    readonly List<string> told = [];

    public TweenTests() => thing = new SceneObject("Thing").Transform;

    /// <summary>
    /// Runs from 0 to the number of frames in just as many steps, so with linear easing it goes up
    /// by one in each. Rounding hides small errors of time.
    /// </summary>
    Tween Count(int frames, string name = "n") => Tween.Value(0, frames, frames / 60f, value => told.Add(name + MathF.Round(value))).With(Ease.Linear);

    string Told()
    {
        var text = string.Join(' ', told);
        told.Clear();
        return text;
    }

    [Fact]
    public void Values_go_to_their_ends_in_time()
    {
        thing.LocalEuler = new Vector3(0, 0, 350);
        Tween.Move(thing, new Vector3(10, 0, 0), 0.5f).With(Ease.Linear);
        Tween.Scale(thing, 3, 0.5f);
        Tween.Turn(thing, new Vector3(0, 0, 10), 0.5f).With(Ease.Linear);
        Step(15);
        Assert.Equal(5, thing.Position.X, 1e-3f);
        Assert.Equal(2.5f, thing.LocalScale.Y, 1e-3f);                      // out-quadratic: three quarters
        // From 350 to 10 is 20 degrees through 360, so half the time must give 0. The remainder
        // makes 0 and 360 the same.
        Assert.Equal(0, MathF.IEEERemainder(thing.LocalEuler.Z, 360), 0.01f);   // the short way
        Step(15);
        Assert.Equal((new Vector3(10, 0, 0), new Vector3(3)), (thing.Position, thing.LocalScale));
        Assert.Equal(10, thing.LocalEuler.Z, 0.01f);
    }

    [Fact]
    public void Rounds_repeat_or_turn_back_and_a_delay_waits()
    {
        Count(3).Repeat(2).After(2 / 60f).WhenDone(() => told.Add("end"));
        Step(9);
        // The delay ends in the second step, which tells n0. Where the rounds meet, the step tells
        // n0 of the new one instead of n3; only the last round shows its end.
        Assert.Equal("n0 n1 n2 n0 n1 n2 n3 end", Told());
        var swing = Count(2).PingPong();
        Step(7);
        Assert.Equal("n1 n2 n1 n0 n1 n2 n1", Told());
        swing.Kill(complete: true);
        Step();
        // Completing a swing without an end sets no further value.
        Assert.Equal("", Told());
    }

    [Theory]
    [InlineData(false, 5, "")]
    [InlineData(true, 10, "done")]
    public void Tweens_are_killed_by_whom_they_change_with_or_without_completing(bool complete, float place, string heard)
    {
        var tween = Tween.LocalMove(thing, new Vector3(10, 0, 0), 0.1f).With(Ease.Linear).WhenDone(() => told.Add("done"));
        // Three of six steps: the thing is at 5, and stays there unless the kill completes the way
        // to 10.
        Step(3);
        Tween.KillAll(thing, complete);
        Assert.False(tween.IsPlaying);
        Step(9);
        Assert.Equal(place, thing.LocalPosition.X, 1e-3f);
        Assert.Equal(heard, Told());

        var other = Tween.Scale(thing, 2, 0.1f);   // takes the same state out of the store
        // The old handle must not reach the tween that now uses its state.
        tween.Kill();
        Assert.True(other.IsPlaying);
    }

    [Fact]
    public void A_sequence_plays_its_parts_in_order_and_over_again()
    {
        Tween.Sequence()
            .Then(Count(2, "a")).Together(Count(1, "b")).Then(() => told.Add("!")).Wait(1 / 60f).Then(Count(1, "c"))
            .Insert(0, Count(1, "d"))
            .Repeat(2).WhenDone(() => told.Add("end"));
        Step(3);
        // Step 1 runs a, b and the inserted d together, step 2 ends a and makes the call, and the
        // wait is over in step 3, where c begins. A round is four steps long.
        Assert.Equal("a1 b1 d1 a2 ! c0", Told());
        Step(5);
        // Only the end is compared, which leaves out what is told where the two rounds meet.
        Assert.EndsWith("a1 b1 d1 a2 ! c0 c1 end", Told());
    }

    [Fact]
    public void A_sequence_that_turns_back_undoes_what_it_did()
    {
        // The second scaling starts from the 2 that the first one reaches. On the way back each
        // part must return to where it began: first to 2, then to 1.
        Tween.Sequence().Then(Tween.Scale(thing, 2, 0.1f)).Then(Tween.Scale(thing, 0.5f, 0.1f)).PingPong(2);
        Step(12);
        Assert.Equal(0.5f, thing.LocalScale.X, 1e-3f);
        Step(6);
        Assert.Equal(2, thing.LocalScale.X, 1e-3f);
        Step(6);
        Assert.Equal(1, thing.LocalScale.X, 1e-3f);
    }

    [Fact]
    public void Tweens_end_with_their_objects_and_may_ignore_the_time_scale()
    {
        var moved = Tween.Move(thing, Vector3.One, 0.1f);
        Time.Scale = 0;
        Count(2, "real").InRealTime();
        Step(2);
        // A time scale of 0 holds the move at its start, while the tween in real time goes on.
        Assert.Equal("real1 real2", Told());
        Assert.Equal(Vector3.Zero, thing.Position);
        Time.Scale = 1;
        thing.Object.DestroyNow();
        Step();
        Assert.False(moved.IsPlaying);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_call_that_fails_or_starts_another_harms_no_other()
    {
        Count(1).WhenDone(() => throw new InvalidOperationException("oops"));
        Count(1).WhenDone(() => Count(1, "next"));
        Step();
        // The exception ends up in Errors once, and the steps and the other tweens go on.
        Assert.Contains("oops", Assert.Single(Errors));
        Told();
        Step();
        // The tween started in a callback still has its one frame to run in the next step.
        Assert.Equal("next1", Told());
    }
}
