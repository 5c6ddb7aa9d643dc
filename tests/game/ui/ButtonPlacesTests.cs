/*
 * Checks that ButtonPlaces reports the margins and spots that buttons take up on a canvas of 1080
 * by 1920, also after one moves or is switched off.
 */
using System.Numerics;
using Engine.Ui;
using Tests.Engine.Ui;
using Xunit;

namespace Tests.Ui;

public class ButtonPlacesTests : UiTest
{
    [Fact]
    public void What_buttons_cover_is_known_and_they_may_move_and_go()
    {
        Canvas.Object.Add<ButtonPlaces>();
        var side = Make<Button>("Side", -480, 400, 120, 100);
        Make<Button>("Level", 0, -800, 400, 160);
        Step(2);
        // Side spans x -540, the left edge, to -420, hence 120; Level's top at -720 is 240 above
        // the bottom edge at -960.
        Assert.Equal(120 / 1080f, ButtonPlaces.Beside, 0.001f);
        Assert.Equal(240 / 1920f, ButtonPlaces.Below, 0.001f);
        Assert.True(Covers(-480, 400));
        Assert.True(Covers(0, -800));
        Assert.False(Covers(0, 0));
        Assert.False(Covers(-480, -800));   // beside the lower one, below the other

        side.Object.Rect.AnchoredPosition = new Vector2(480, 0);
        Step(60);
        Assert.False(Covers(-480, 400));
        Assert.True(Covers(480, 0));
        side.Object.ActiveSelf = false;
        Step(60);
        Assert.False(Covers(480, 0));

        // Turns centred units into fractions of the canvas: (-480, 400) becomes (60, 1360), about
        // (0.056, 0.708).
        static bool Covers(float x, float y) => new Vector2(x + 540, y + 960) / new Vector2(1080, 1920) is var place && ButtonPlaces.Cover(place - new Vector2(0.01f), place + new Vector2(0.01f));
    }
}
