/*
 * Plays tweens, clips and animator states on one 100 by 100 box, and checks when they end, how far
 * they have come and whether the box is hidden afterwards. The helpers Group and AddClip put what
 * is to be played on the box, and each test starts it through PlayTween, ActiveAnimation or
 * PlayAnimation. Time then moves on by Step, sixty frames to the second, either directly or inside
 * Told, which notes when a callback came. A test reads the box again after stepping, so the order
 * of play, step and check matters.
 */
using System.Numerics;
using Engine.Motion;
using Engine.Ui;
using Tests.Engine.Ui;
using Vxf.UI;
using Vxf.UI.AnimationOrTween;
using Xunit;

namespace Tests.Ui;

public class PlayTests : UiTest
{
    readonly SceneObject box;

    public PlayTests() => box = Make<Image>("Box", 0, 0, 100, 100).Object;

    /// <summary>Plays frames up to a time, and gives the times at which something was told.</summary>
    static List<float> Told(Action<Action> listen, float until, params (float At, Action Act)[] acts)
    {
        var told = new List<float>();
        // Real time is measured because one test runs with a time scale of 0, where scaled time
        // would stand still and the loop below would not end.
        var start = Time.RealNow;
        listen(() => told.Add((float)(Time.RealNow - start)));
        Action rest = static () => { };
        // The pause appended at the end keeps frames running up to the given time after the last
        // act, so that a second, unwanted callback would be noted too. The loop stops a
        // millisecond early, lest rounding cost one more frame.
        foreach (var (at, act) in acts.Append((until, rest)))
        {
            while (Time.RealNow - start < at - 0.001f) Step();
            act();
        }
        return told;
    }

    PlayTween Group(params float[] durations)
    {
        foreach (var duration in durations) box.Add<TweenScale>().duration = duration;
        // They are switched off so that nothing moves before the group is played.
        foreach (var tween in box.GetAllBelow<Tweener>()) tween.Enabled = false;
        var play = box.Add<PlayTween>();
        play.resetOnPlay = true;
        return play;
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void A_group_played_again_while_it_runs_ends_once_with_its_last_tween(float timeScale)
    {
        Time.Scale = timeScale;
        var play = Group(1, 2);
        var told = Told(tell => play.onFinished += tell, 5, (0, () => play.Play(true)), (0.5f, () => play.Play(true)));
        // The second play at 0.5 starts the tweens over, and the longest takes 2 seconds: 0.5 + 2
        // = 2.5. The first play must not report an end of its own.
        Assert.Equal(2.5f, Assert.Single(told), 0.05f);
        Assert.Equal(2, play.GetDuration());
    }

    [Fact]
    public void A_group_does_not_wait_for_what_is_hidden_on_its_way()
    {
        var hidden = Make<Image>("Hidden", 0, 0, 9, 9, box).Object;
        hidden.Add<TweenAlpha>().duration = 2;
        var play = Group(1);
        play.includeChildren = true;
        // The hidden child would need 2 seconds, but it is switched off at 0.5, so the end comes
        // with the box's own tween at 1.
        var told = Told(tell => play.onFinished += tell, 3, (0, () => play.Play(true)), (0.5f, () => hidden.ActiveSelf = false));
        Assert.Equal(1, Assert.Single(told), 0.05f);
    }

    [Fact]
    public void A_group_of_instant_tweens_is_at_its_end_at_once_and_tells_it_once()
    {
        var play = Group(0, 0, 0);
        foreach (var tween in box.GetAllBelow<TweenScale>()) tween.to = new(2);
        // Three tweens end at the same moment, yet one call is expected, not three.
        Assert.Single(Told(tell => play.onFinished += tell, 0.1f, (0, () => play.Play(true))));
        Assert.Equal(2, box.Transform.LocalScale.X);
    }

    [Fact]
    public void A_group_hides_its_target_after_the_way_that_asks_for_it()
    {
        var play = Group(0.1f, 0.2f);
        play.disableWhenFinished = DisableCondition.DisableAfterReverse;
        // With Toggle, the first play goes forward and leaves the box visible; the second goes
        // back and hides it. Twenty frames are a third of a second, enough for the longer tween of
        // 0.2.
        play.playDirection = Direction.Toggle;
        play.Play(true);
        Step(20);
        Assert.True(box.ActiveSelf);
        play.Play(true);
        Step(20);
        Assert.False(box.ActiveSelf);

        // Playing a hidden box leaves it hidden until EnableThenPlay is set.
        play.Play(true);
        Assert.False(box.ActiveSelf);
        play.ifDisabledOnPlay = EnableCondition.EnableThenPlay;
        play.Play(true);
        Assert.True(box.ActiveSelf);
    }

    /// <summary>
    /// Gives the box a clip that grows it from 1 to 2 in half a second, so its scale at a time t is
    /// 1 + 2t. The player does not start by itself, which leaves the start to the test.
    /// </summary>
    ClipPlayer AddClip()
    {
        var player = box.Add<ClipPlayer>();
        player.PlaysOnEnable = false;
        player.Clips.Add(new Clip("Grow", 0.5f, new ClipTrack("", "Transform.LocalScale", Curve.Parse("0: 1 Linear; 0.5: 2"))));
        return player;
    }

    float Scale => MathF.Round(box.Transform.LocalScale.X, 1);

    [Fact]
    public void A_clip_plays_there_and_back_while_the_game_stands_still()
    {
        Time.Scale = 0;
        var clip = AddClip();
        // Told counts real time, and the clip ends at 0.5 although the game's time scale is 0.
        var ends = Told(tell => ActiveAnimation.Play(clip, "Grow", Direction.Toggle)!.onFinished += tell, 1);
        Assert.Equal((0.5f, 2), (MathF.Round(Assert.Single(ends), 1), Scale));
        ActiveAnimation.Play(clip, "Grow", Direction.Toggle, EnableCondition.DoNothing, DisableCondition.DisableAfterReverse);
        // Fifteen frames are a quarter of a second, half of the way back from 2 to 1.
        Step(15);
        Assert.Equal(1.5f, Scale);
        Step(30);
        Assert.Equal((1, false), (Scale, box.ActiveSelf));

        // The box was hidden by the way back, so a play that is not told to enable it gives null.
        Assert.Null(ActiveAnimation.Play(clip, Direction.Forward));
        ActiveAnimation.Play(clip, "", Direction.Reverse, EnableCondition.EnableThenPlay)!.Reset();
        Assert.Equal((true, true), (box.ActiveSelf, box.Get<ActiveAnimation>()!.isPlaying));
    }

    [Fact]
    public void An_animator_turns_round_where_it_is()
    {
        var animator = box.Add<Animator>();
        var state = new AnimatorState("Grow", AddClip().Clips[0], 1);
        animator.Data = new AnimatorData { Parameters = [], Layers = [[state]] };
        var play = box.Add<PlayAnimation>();
        (play.animator, play.clipName) = (animator, "Grow");
        var ends = 0;
        play.onFinished += () => ends++;
        play.PlayForward();
        Step(20);
        play.PlayForward();   // it plays that way already
        // Twenty frames give 1 + 2/3, rounded to 1.7. A restart by the second call would show 1.
        Assert.Equal(1.7f, Scale);
        play.PlayReverse();
        Step(10);
        // Ten frames back from 1.67 give 1.33, so the way back begins at the present place and not
        // at the end of the clip. Turning round does not count as an end.
        Assert.Equal((1.3f, 0), (Scale, ends));
        Step(20);
        Assert.Equal((1, 1), (Scale, ends));
    }

    [Fact]
    public void Clips_drive_what_they_cannot_reach_through_plain_numbers()
    {
        box.Get<Image>()!.Color = new Color(1, 0, 0);
        var player = box.Add<ClipPlayer>();
        // Colour and size are not driven directly: the clip writes plain numbers into two helper
        // components, which pass them on to the image and the rectangle.
        player.Clips.Add(new Clip("Fade", 1, new ClipTrack("", "AnimatedAlpha.alpha", Curve.Parse("0: 0 Linear; 1: 1")), new ClipTrack("", "AnimatedRect.width", Curve.Parse("0: 50"))));
        box.Add<AnimatedAlpha>();
        box.Add<AnimatedRect>().height = 30;
        player.Play();
        Step(30);
        // Half of the one-second fade gives an alpha of 0.5, while red, green and blue stay as
        // they were. Alpha is rounded for the comparison.
        Assert.Equal(new Color(1, 0, 0, 0.5f), box.Get<Image>()!.Color with { A = MathF.Round(box.Get<Image>()!.Alpha, 1) });
        // The width comes from the clip, the height from the component's own field.
        Assert.Equal(new Vector2(50, 30), box.Rect.Size);
    }
}
