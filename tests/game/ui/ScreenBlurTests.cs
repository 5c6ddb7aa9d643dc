/*
 * Checks that a panel with a ScreenBlurController brings up the blurred world picture while it is
 * shown, and takes it away when it is hidden. The canvas written by Fill holds the camera with the
 * ScreenBlur, and the "World" picture at alpha 0 with a fade that is not yet running.
 */
using Engine.Ui;
using Xunit;

namespace Tests.Ui;

public class ScreenBlurTests : PanelTest
{
    protected override void Fill() => Write(Canvas, """
        <Object>
          <Object/>
          <Object name="UICamera" position="0, 0, -50"><Camera mask="UI" isOverlay="true" order="100" halfHeight="8.28"/><ScreenBlur picture="PanelRoot/World"/></Object>
          <Object><Camera mask="UICulling"/></Object>
          <Rect name="PanelRoot" layer="UI">
            <Canvas/><CanvasScaler mode="Expand"/><CanvasGroup/>
            <Rect name="World" anchor="fill" layer="UI"><Canvas overridesSorting="true" sortingOrder="-1000"/><CanvasGroup alpha="0"/><Backdrop/><TweenAlpha enabled="false" from="0" to="1" duration="0.1"/></Rect>
          </Rect>
        </Object>
        """);

    [Fact]
    public void A_panel_blurs_the_world_behind_it_while_it_is_shown()
    {
        Show("""<Rect size="100, 100"><ScreenBlurController/></Rect>""");
        // The fade takes 0.1 seconds, which is six frames, so ten are enough in both directions.
        Step(10);
        var world = Scenes.FindObject("World")!;
        Assert.Equal((1, true), (world.Get<CanvasGroup>()!.Alpha, world.Get<Backdrop>()!.Texture is not null));
        // Hidden and shown again within one frame, the panel must not report that the blur went
        // off.
        Run("UIWindowExport.SetVisible(panel, false) UIWindowExport.SetVisible(panel, true)");
        Step();
        Assert.Equal("", Messages());
        Run("UIWindowExport.SetVisible(panel, false)");
        Step(10);
        // A real hiding sends the message and fades the picture back to 0.
        Assert.Equal(("OnScreenBlurOff", 0), (Messages(), world.Get<CanvasGroup>()!.Alpha));
    }
}
