/*
 * Tests how a button's size and colours answer to presses, copying and being switched off. Most
 * tests build one button with a ButtonEffect at the centre, send pointer events there, let frames
 * pass with Step and read the rounded scale. The frame counts matter, as an earlier look would
 * find a size in between. The colour test uses the two ButtonDisable components instead.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using Tests.Engine.Ui;
using Vxf.UI;
using Xunit;

namespace Tests.Ui;

public class ButtonTests : UiTest
{
    float Scale(Component button) => MathF.Round(button.Transform.LocalScale.X, 2);

    /// <summary>
    /// The effect is off while the caller sets its fields, so that it is enabled with the final
    /// values and not with the defaults.
    /// </summary>
    Button Make(Action<ButtonEffect>? set = null)
    {
        var button = Make<Image>("Button", 0, 0, 200, 100).Object.Add<Button>();
        var effect = button.Object.Add<ButtonEffect>();
        effect.Enabled = false;
        set?.Invoke(effect);
        effect.Enabled = true;
        return button;
    }

    [Fact]
    public void A_pressed_button_is_squashed_until_it_is_let_go_or_left()
    {
        var button = Make();
        Point(InputKind.PointerDown, 0, 0);
        Step(8);
        Assert.Equal(0.8f, Scale(button));
        Point(InputKind.PointerUp, 0, 0);
        Step(8);
        Assert.Equal(1, Scale(button));

        Point(InputKind.PointerDown, 0, 0);
        Step(2);
        // At y 400 the pointer is beyond the upper edge at 50. No release is sent, so leaving
        // alone has to bring the size back.
        Point(InputKind.PointerMove, 0, 400);
        Step(8);
        Assert.Equal(1, Scale(button));
    }

    [Fact]
    public void Quick_taps_never_change_the_size_at_rest()
    {
        var button = Make(static effect => effect.enableHeartbeat = true);
        for (var i = 0; i < 10; i++) Click(0, 0);
        // Switching the effect off must give the size at rest, not the one that the last tap had
        // reached.
        button.Object.Get<ButtonEffect>()!.Enabled = false;
        Assert.Equal(1, Scale(button));
    }

    [Fact]
    public void A_button_that_is_larger_in_wide_windows_stays_so_after_a_press()
    {
        var button = Make();
        button.Object.Add<WhenWide>().Scale = new(1.5f);
        Step();
        var upright = Screen.Size;
        // The upright size comes second, to show that the factor 1.5 goes away again.
        foreach (var (width, height, size) in new[] { (1280, 720, 1.5f), ((int)upright.X, (int)upright.Y, 1) })
        {
            Screen.Resize(width, height);
            Step();
            Click(0, 0);
            Step(12);
            Assert.Equal(size, Scale(button));
        }
    }

    [Fact]
    public void A_copy_that_is_made_while_its_button_grows_or_is_pressed_has_the_same_size_after_a_press()
    {
        var button = Make();
        Point(InputKind.PointerDown, 0, 0);
        Step(8);
        var ofPressed = Copy(button);
        Point(InputKind.PointerUp, 0, 0);
        Step(8);
        // The copy is taken from a button whose tween has just begun at 0.8. The 30 frames that
        // follow outlast the tween's 0.4 s, which is 24 frames.
        var ofGrowing = Grow(Copy(Grow(button)));
        Step(30);
        foreach (var copy in new[] { ofGrowing, ofPressed })   // the last one lies above the others
        {
            Click(0, 0);
            Step(12);
            Assert.Equal(1, Scale(copy));
            // ofGrowing was copied last and takes the first click; only when it is off does the
            // next click reach ofPressed.
            copy.Object.ActiveSelf = false;
        }
    }

    static Button Copy(Button button) => button.Object.Copy(button.Transform.Parent).Get<Button>()!;

    static Button Grow(Button button)
    {
        var tween = button.Object.GetOrAdd<TweenScale>();
        (tween.from, tween.to, tween.duration) = (new(0.8f), Vector3.One, 0.4f);
        tween.ResetToBeginning();
        tween.Play(true);
        return button;
    }

    [Fact]
    public void An_idle_button_pulses_and_goes_on_after_a_press()
    {
        var button = Make(static effect => (effect.enableHeartbeat, effect.htFreq) = (true, 2));
        Step(30);
        Assert.Equal(0.8f, Scale(button), 0.02f);
        Step(30);
        Assert.Equal(1, Scale(button), 0.02f);
        Click(0, 0);
        // Six frames let the press run out, and 30 more bring the new pulse to its lowest point.
        Step(6 + 30);
        Assert.Equal(0.8f, Scale(button), 0.02f);
    }

    [Fact]
    public void Colours_tell_that_a_button_is_off()
    {
        var button = Make<Image>("Button", 0, 0, 200, 100);
        var label = Make<Text>("Label", 0, 0, 200, 100, button.Object);
        (button.Color, label.ShadowOffset) = (new Color(1, 0, 0), Vector2.One);
        var shadow = label.ShadowColor;
        var image = button.Object.Add<ButtonDisableImageColor>();
        var text = button.Object.Add<ButtonDisableTextColor>();
        (image.ColorImage, text.ColorText, text.color) = (button, label, new Color(0, 0, 1));

        image.SetInteractable(false);
        Assert.Equal(new Color(1, 0, 0), button.Color);   // it waits for its start
        Step();
        text.SetInteractable(false);
        // The text component's color is what the label shows while off; the white it had before
        // comes back later.
        Assert.Equal((Color.Black, new Color(0, 0, 1), Color.Black), (button.Color, label.Color, label.ShadowColor));
        image.SetInteractable(true);
        text.SetInteractable(true);
        Assert.Equal((new Color(1, 0, 0), Color.White, shadow), (button.Color, label.Color, label.ShadowColor));
    }
}
