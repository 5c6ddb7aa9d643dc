/*
 * Feeds pointer, wheel and time into the game and checks what it makes of them: steps from a
 * sideways drag, pan and pinch on the world, a turn that runs out, and the report of an idle
 * player. Touch posts a raw event in screen pixels and runs a frame, while Point is used where
 * places are given in the panel's units. Results come either as messages to scripts, which
 * Messages hands over, or as values in Gestures that are read after each frame.
 */
using System.Numerics;
using Xunit;

namespace Tests.Ui;

public class TouchTests : PanelTest
{
    static void Touch(InputKind kind, int finger, float x, float y)
    {
        Input.Post(new InputEvent(kind, new Vector2(x, y), finger));
        Step();
    }

    [Fact]
    public void Drags_to_the_side_become_steps()
    {
        Show("""
            <Rect size="1000, 800">
              <Rect name="table" size="600, 400"><Image/><TouchInputController rect="spot"/><Rect name="spot" size="400, 400"/></Rect>
            </Rect>
            """);
        Assert.Equal("", Messages());
        Step();
        Point(InputKind.PointerDown, 0, 0);
        // 24 and 26 stay below a step. The move to 60 gives one step, though it is more than two
        // steps long, and counting starts again from there, so the second 60 gives none.
        foreach (var x in new[] { 24, 26, 60, 60 }) Point(InputKind.PointerMove, x, 0);   // a step is 27 units, of which the screen has 1080
        // From 60 to -21 is three steps back, but a single move again gives one.
        Point(InputKind.PointerMove, -21, 0);
        Point(InputKind.PointerUp, -21, 0);
        // 250 is on the table but outside the spot, which reaches to 200, so this drag does
        // nothing.
        Point(InputKind.PointerDown, 250, 0);
        Point(InputKind.PointerMove, 0, 0);
        // The last value of each RotateCar message is cut off and not checked.
        Assert.Equal(["OnIsRotation false 36 1", "RotateCar 1", "RotateCar -1"], Messages().Split("; ").Select(static line => line.StartsWith("RotateCar") ? line[..line.LastIndexOf(' ')] : line));
    }

    [Fact]
    public void Fingers_on_the_world_pan_and_spread()
    {
        Show("""<Rect size="100, 100"><Image/></Rect>""");
        var (pans, spreads) = (new List<float>(), new List<float>());
        // Gestures are read right after the frame, and zero is left out, so the lists hold just
        // the frames that moved something.
        void Note(InputKind kind, int finger, float x, float y)
        {
            Touch(kind, finger, x, y);
            if (Gestures.Pan.X != 0) pans.Add(Gestures.Pan.X);
            if (Gestures.Pinch != 0) spreads.Add(Gestures.Pinch);
        }
        Touch(InputKind.PointerDown, 0, 270, 480);   // on the panel
        // A finger that went down on the panel does not pan, even after it has left it.
        Note(InputKind.PointerMove, 0, 100, 480);
        Touch(InputKind.PointerUp, 0, 100, 480);
        Assert.Empty(pans);

        Note(InputKind.PointerDown, 0, 100, 100);
        Note(InputKind.PointerMove, 0, 110, 100);
        Note(InputKind.PointerMove, 0, 130, 100);
        Note(InputKind.PointerMove, 0, 135, 100);
        // The first move, of 10 pixels, is not reported; the later ones give the way since the
        // frame before.
        Assert.Equal([20, 5], pans);
        Note(InputKind.PointerDown, 1, 235, 100);
        Note(InputKind.PointerMove, 1, 285, 100);
        // The fingers go from 100 to 150 pixels apart, and the pinch is the growth as a share: 50
        // / 100.
        Assert.Equal([0.5f], spreads);
        Input.Post(new InputEvent(InputKind.Wheel, new Vector2(100, 100), Wheel: -1));
        Step();
        Assert.Equal(-0.1f, Gestures.Pinch, 0.001f);
    }

    [Fact]
    public void Turning_runs_out_after_the_drag()
    {
        Show("""<Rect size="10, 10"><TouchRotateInertiaController rotateSpeed="60"/></Rect>""");
        Touch(InputKind.PointerDown, 0, 100, 100);
        Touch(InputKind.PointerMove, 0, 200, 100);
        Touch(InputKind.PointerUp, 0, 200, 100);
        // The drag gives 90 and the first frame after letting go gives 81, nine tenths of it. The
        // angle is rounded, since it is sent with fractions.
        Assert.Equal(["onRotate -1 90", "onRotate -1 81"], Messages().Split("; ").Select(static line => string.Join(' ', line.Split(' ')[..2]) + " " + MathF.Round(float.Parse(line.Split(' ')[2]))));
        Step(100);
        // Takes away what was sent while slowing down; the frame after it must then be silent.
        Messages();
        Step();
        Assert.Equal("", Messages());
    }

    [Fact]
    public void The_player_is_idle_after_half_an_hour_without_a_touch()
    {
        var told = 0;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnUserIdle, _ => told++);
        var monitor = IdlenessMonitor.Instance;
        // Two frames of 1800 seconds pass before Begin, and none of that time counts.
        Step(2, 1800);
        Assert.Equal(0, told);
        monitor.Begin(IdlenessMonitor.kBreakIdle.None);
        Step(1799, 1);
        Touch(InputKind.PointerDown, 0, 5, 5);
        // The finger rests for 100 seconds. The next 1799 seconds bring no report, so the half
        // hour counts from letting go and not from the press.
        Step(100, 1);
        Touch(InputKind.PointerUp, 0, 5, 5);
        Step(1799, 1);
        Assert.Equal(0, told);
        Step(2, 1);
        Assert.Equal(1, told);
        // After a report the count starts again, so another half hour gives a second one.
        Step(1801, 1);
        Assert.Equal(2, told);
    }
}
