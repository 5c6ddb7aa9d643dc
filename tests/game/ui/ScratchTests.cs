/*
 * Wipes a black cover off the screen with pointer drags and checks both the messages sent to
 * scripts and the pixels drawn. Fill writes the erasing camera and its shaders, then the test
 * shows a cover with a hint and a skip button and goes through the stages in order: set up, start,
 * first wipe, waiting, last wipe, hiding. Each stage builds on the state left by the one before
 * it.
 */
using Engine.Drawing;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Ui;

public class ScratchTests : PanelTest
{
    /// <summary>
    /// A field initialiser runs before the base constructor, so the host is there before the base
    /// class sets itself up.
    /// </summary>
    readonly Host host = new(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));

    protected override void Fill()
    {
        base.Fill();
        Write("templates/Erase_Camera.xml", """<Object><Camera mask="UICulling"/><Object name="Brush" layer="UICulling"><LineRenderer/></Object></Object>""");
        // The Erase shader takes the brush texture's alpha from 1, so the cover turns transparent
        // where the brush has been.
        foreach (var (name, text) in new[] { ("Erase", "uniform sampler2D _BlitTex; uniform vec4 _Size; vec4 surface() { return vec4(1) * (1 - texture(_BlitTex, extra / _Size.xy).a); }"), ("EraseGrow", "vec4 surface() { return vec4(1); }") })
            Write($"shaders/UI/{name}.glsl", text);
    }

    [PictureFact]
    public void A_cover_is_wiped_away()
    {
        Show("""
            <Rect size="1000, 800">
              <Rect name="cover" size="600, 600"><Image/><EraseBlack hint="hint" skip_btn="skip"/></Rect>
              <Rect name="hint" size="10, 10"/><Rect name="skip" size="100, 100" position="0, -350"><Image/><Button/></Rect>
            </Rect>
            """);
        Name("cover", "hint", "skip");
        Run("LuaGamePlayExport.InitEraseBlack(cover, 1, 3, 200)");
        string Help() => Answer("return W.GetVisible(hint), W.GetVisible(skip)")!;
        // Presses at the first point, moves through the whole way and lets go at the last.
        void Wipe(params (float X, float Y)[] way)
        {
            Point(InputKind.PointerDown, way[0].X, way[0].Y);
            foreach (var (x, y) in way) Point(InputKind.PointerMove, x, y);
            Point(InputKind.PointerUp, way[^1].X, way[^1].Y);
        }
        // Before StartOpperation a wipe sends no message and brings no help.
        Wipe((-200, 0), (200, 0));
        Assert.Equal(("", "false false"), (Messages(), Help()));

        Run("LuaGamePlayExport.StartOpperation(cover)");
        Wipe((-250, 0), (250, 0));
        Assert.Equal("EraseBlackStartOperation 3", Messages());
        Step(310);
        Assert.Equal("true false", Help());
        var picture = Screen.Read();
        // The screen has half as many pixels as the layout has units. The middle lies on the wiped
        // line and is clear, while 100 pixels away, at 200 units, the cover still stands.
        Assert.Equal((0, 1), (picture[270, 480].G, picture[270, 480 + 100].G));
        // Help comes in two stages: the hint within 310 frames, the skip button during the next
        // 900.
        Step(900);
        Assert.Equal("true true", Help());

        // This way runs round the cover at 200 units from the middle, and so passes the pixel that
        // was still covered.
        Wipe((-200, 0), (-200, 200), (200, 200), (200, -200), (-200, -200), (-200, 0));
        Step(2);
        Assert.Equal(("EraseBlackSkipComplete 3", "false false"), (Messages(), Help()));
        Step(5);
        Assert.Equal(0, Screen.Read()[270, 480 + 100].G);
        Run("UIWindowExport.SetVisible(cover, false)");
        Assert.Null(Scenes.FindObject("Erase_Camera(Clone)"));
        Assert.Empty(Errors);
    }

    public override void Dispose()
    {
        // The host goes first, then what the base class holds.
        host.Dispose();
        base.Dispose();
    }
}
