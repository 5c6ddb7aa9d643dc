/*
 * Plays tweens of scale, position, alpha, text, flight, slider and colour on elements built for
 * each test and checks the values they reach. A test gets its tween from Begin or Make and then
 * moves it in one of two ways: Sample sets a factor directly, while Step lets frames pass. The
 * expected values fit frames of a sixtieth of a second, so Step(30) is half a second. Errors holds
 * what was reported on the way.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using Tests.Engine.Ui;
using Vxf.UI;
using Vxf.UI.AnimationOrTween;
using Xunit;

namespace Tests.Ui;

public class TweenTests : UiTest
{
    /// <summary>
    /// The expected values follow from the curves. EaseIn at 0.5 is 1 - sin(π/4) = 0.29289, and
    /// steeper squares that to 0.08579; EaseOut mirrors both. EaseInOut at 0.25 is 0.25 - sin(π/2)
    /// / 2π = 0.09085; steeper doubles it, squares and halves again: 0.1817² / 2 = 0.01651.
    /// BounceOut is one minus BounceIn: 1 - 0.76562 = 0.23438.
    /// </summary>
    [Theory]
    [InlineData(Tweener.Method.Linear, false, 0.25, 0.25)]
    [InlineData(Tweener.Method.EaseIn, false, 0.5, 0.29289)]
    [InlineData(Tweener.Method.EaseIn, true, 0.5, 0.08579)]
    [InlineData(Tweener.Method.EaseOut, false, 0.5, 0.70711)]
    [InlineData(Tweener.Method.EaseOut, true, 0.5, 0.91421)]
    [InlineData(Tweener.Method.EaseInOut, false, 0.25, 0.09085)]
    [InlineData(Tweener.Method.EaseInOut, true, 0.25, 0.01651)]
    [InlineData(Tweener.Method.BounceIn, false, 0.5, 0.76562)]
    [InlineData(Tweener.Method.BounceIn, false, 0.2, 0.30274)]
    [InlineData(Tweener.Method.BounceOut, false, 0.5, 0.23438)]
    public void The_method_shapes_the_way(Tweener.Method method, bool steeper, float factor, float expected)
    {
        // With from at zero and the end left at its default, the scale reached is the shaped
        // factor itself, so value.X can be compared directly.
        var tween = Make<TweenScale>("Box", 0, 0, 100, 100);
        (tween.method, tween.steeperCurves, tween.from) = (method, steeper, Vector3.Zero);
        tween.Sample(factor, false);
        Assert.Equal(expected, tween.value.X, 0.00001f);
    }

    [Fact]
    public void A_tween_plays_there_tells_it_once_and_plays_back()
    {
        var tween = TweenPosition.Begin(Place("Box", 10, 20, 100, 100), 0.5f, new Vector3(110, 20, 0))!;
        var finished = 0;
        tween.onFinished += () => finished++;
        // Begin takes the present place as the start and does not move the element yet.
        Assert.Equal(10, tween.Object.Rect.AnchoredPosition.X);
        Step(40);
        Assert.Equal((110, 1, false), (tween.Object.Rect.AnchoredPosition.X, finished, tween.Enabled));

        tween.PlayReverse();
        // A quarter of a second is half of the way back, near 60; the range leaves room for a few
        // frames.
        Step(15);
        Assert.InRange(tween.Object.Rect.AnchoredPosition.X, 40, 70);
        tween.Toggle();   // already on its way back: it goes on
        Step(25);
        Assert.Equal((10, 2, Direction.Reverse), (tween.Object.Rect.AnchoredPosition.X, finished, tween.direction));

        tween.ResetToBeginning();   // of the way back
        Assert.Equal(110, tween.Object.Rect.AnchoredPosition.X);
    }

    [Fact]
    public void An_element_moves_from_where_it_is_whatever_holds_it()
    {
        // Anchored to the parent's corner, the element has an anchored position that differs from
        // its local one. A tween that mixed the two would jump at once, while one frame at 100
        // units a second moves it by less than 2.
        var corner = Place("Corner", 0, 0, 100, 100);
        (corner.Rect.AnchorMin, corner.Rect.AnchorMax) = (Vector2.One, Vector2.One);
        corner.Rect.AnchoredPosition = new Vector2(-60, -60);
        TweenPosition.Begin(corner, 1, new Vector3(-60, -160, 0));
        Step();
        Assert.Equal(-60, corner.Rect.AnchoredPosition.X);
        Assert.InRange(corner.Rect.AnchoredPosition.Y, -70, -60);
    }

    [Theory]
    [InlineData(Tweener.Style.Loop, 0.25f, true)]
    [InlineData(Tweener.Style.PingPong, 0.75f, false)]
    public void What_goes_beyond_the_end_starts_over_or_turns_back(Tweener.Style style, float factor, bool forward)
    {
        var tween = TweenAlpha.Begin(Make<Image>("Box", 0, 0, 100, 100).Object, 1, 0)!;
        tween.style = style;
        // This frame adds nothing to the factor, or the result would be off by 1/60. The long
        // frame then takes it to 1.25: Loop goes on at 1.25 - 1 = 0.25, PingPong comes back to 1 -
        // 0.25 = 0.75 with a negative amountPerDelta.
        Step();
        Step(1, 1.25f);
        Assert.Equal((factor, forward), (MathF.Round(tween.tweenFactor, 4), tween.amountPerDelta > 0));
    }

    [Fact]
    public void The_delay_is_waited_for_and_game_time_counts_only_when_asked()
    {
        var box = Place("Box", 0, 0, 100, 100);
        var real = TweenScale.Begin(box, 1, new Vector3(2))!;
        real.delay = 0.5f;
        var scaled = TweenAlpha.Begin(Make<Image>("Picture", 0, 0, 9, 9).Object, 0.1f, 0)!;
        scaled.ignoreTimeScale = false;
        // Scale 0 halts the tween that has ignoreTimeScale off. The other one runs on: 29 frames
        // are still within its delay of 0.5 seconds, and 61 frames leave about half a second of
        // playing, which is 1.5 on the way from 1 to 2.
        Time.Scale = 0;
        Step(29);
        Assert.Equal((1, 1), (box.Transform.LocalScale.X, scaled.value));
        Step(32);
        Assert.Equal(1.5f, box.Transform.LocalScale.X, 0.06f);
    }

    [Fact]
    public void A_tween_that_ends_while_anothers_end_is_told_tells_its_own()
    {
        var told = "";
        var inner = TweenAlpha.Begin(Make<Image>("Inner", 0, 0, 9, 9).Object, 1, 0)!;
        inner.onFinished += () => told += "inner ";
        var outer = TweenAlpha.Begin(Make<Image>("Outer", 0, 0, 9, 9).Object, 0.1f, 0)!;
        outer.onFinished += () =>
        {
            // Without a duration PlayForward ends the tween inside the call, so inner's listener
            // runs in the middle of outer's and "inner " is told first.
            inner.duration = 0;
            inner.PlayForward();
            outer.PlayForward();   // is over at once, too: it must not be told for ever
            // The end of inner must put current back to outer, not leave it at inner or null.
            told += Tweener.current == outer ? "outer" : "lost";
            // The exception must end up in Errors, and in spite of it current is cleared and outer
            // is switched off.
            throw new InvalidOperationException("A listener fails.");
        };
        Step(20);
        Assert.Equal("inner outer", told);
        Assert.Null(Tweener.current);
        Assert.Single(Errors);
        Assert.False(outer.Enabled);
    }

    [Fact]
    public void Only_the_tween_outside_of_groups_is_taken_over()
    {
        var box = Make<Image>("Box", 0, 0, 9, 9).Object;
        var grouped = box.Add<TweenAlpha>();
        grouped.tweenGroup = 2;
        // The tween in group 2 is passed over and a new one is made; the second Begin finds that
        // one and reuses it. With duration 0 it applies 0.5 at once and is over.
        var begun = TweenAlpha.Begin(box, 1, 0);
        Assert.NotSame(grouped, begun);
        Assert.Same(begun, TweenAlpha.Begin(box, 0, 0.5f));
        Assert.Equal((0.5f, false), (box.Get<Image>()!.Alpha, begun!.Enabled));
    }

    [Fact]
    public void A_new_text_ends_what_a_tween_reveals()
    {
        var text = Make<Text>("Text", 0, 0, 500, 200);
        // Tags do not count as letters: half of the four letters is 2, whereas half of the 11
        // characters would be more.
        var tween = TweenText.Begin(text, 1, "<b>ab</b>cd")!;
        tween.Sample(0, false);
        Assert.Equal(1, text.LettersShown);
        tween.Sample(0.5f, false);
        Assert.Equal(2, text.LettersShown);
        text.Content = "Something else";
        Assert.Equal(int.MaxValue, text.LettersShown);
    }

    [Fact]
    public void A_flight_bends_upwards_when_asked()
    {
        var box = Place("Box", 0, 0, 9, 9);
        // Both directions are flown because the arc must rise to the left as well as to the right,
        // not flip with the direction. Its middle is 2.5 high, a quarter of the distance of 10.
        foreach (var end in (Vector3[])[new(10, 0, 0), new(-10, 0, 0)])
        {
            var tween = TweenBezier.Begin(box, 1, Vector3.Zero, end, up: true, ratio: 1)!;
            tween.Sample(0.5f, false);
            Assert.Equal(end.X / 2, box.Transform.Position.X, 0.001f);
            Assert.Equal(2.5f, box.Transform.Position.Y, 0.001f);
            Step(90);
            tween.PlayReverse();   // and back the same way
            Step(31);
            Assert.Equal(2.5f, box.Transform.Position.Y, 0.01f);
        }
    }

    [Fact]
    public void What_is_missing_is_told_and_ends_the_tween()
    {
        var box = Place("Box", 0, 0, 9, 9);
        var slider = TweenSlider.Begin(box, 1, 1)!;
        // Begin still returns the tween when its target is missing, but switched off.
        Assert.False(slider.Enabled);
        Assert.Contains("TweenSlider needs an Slider to work with", Errors);
        // On an element that has nothing to fade, the start value reads as fully visible.
        Assert.Equal(1, TweenAlpha.Begin(box, 1, 0)!.from);
    }

    [Fact]
    public void A_dark_light_is_off()
    {
        var light = new SceneObject("Lamp").Add<Light>();
        var tween = TweenColor.Begin(light.Object, 1, Color.Black)!;
        tween.Sample(1, false);
        Assert.False(light.Enabled);
        // Back at the start colour, the tween has to switch the light on again itself.
        tween.Sample(0, false);
        Assert.True(light.Enabled);
    }
}
