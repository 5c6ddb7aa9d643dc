/*
 * Covers how panels and their windows are hidden, shown, loaded and preloaded. A hidden panel
 * keeps its object but moves to another layer, stops its effects and ignores clicks, while a
 * window inside it is switched by its object's active state. Show opens the panel with order 10,
 * and the tests then compare its state before, during and after hiding.
 */
using Engine.Effects;
using Engine.Motion;
using Engine.Ui;
using Xunit;

namespace Tests.Ui;

public class PanelVisibilityTests : PanelTest
{
    [Fact]
    public void A_hidden_panel_rests_and_comes_back_as_it_was()
    {
        var panel = Show("""
            <Rect size="600, 600">
              <Image/>
              <Rect name="Sparks"><ParticleSystem/></Rect>
              <Rect name="NoSparks" active="false"><ParticleSystem/></Rect>
              <Rect name="Moving"><Animator/></Rect>
              <Rect name="Still"><Animator enabled="false"/></Rect>
              <Rect name="Closed" active="false"><Rect name="Inner"><Canvas/></Rect></Rect>
              <Rect name="Button" size="200, 200"><Image/><Button/></Rect>
            </Rect>
            """);
        var clicks = 0;
        panel.GetBelow<Button>()!.Clicked += () => clicks++;
        var inner = panel.Transform.Find("Closed/Inner")!.Object;
        // The 10 is the order that Show hands to LoadPanel, which ends up on the panel's canvas.
        Assert.Equal("10 True False", $"{panel.Get<Canvas>()!.SortingOrder} {Running("Sparks")} {Running("NoSparks")}");

        Click(0, 0);
        // Hiding twice checks that the second call does not take the stopped state for the one to
        // bring back; otherwise the sparks would stay off after showing.
        Run("UIWindowExport.SetVisible(panel, false) UIWindowExport.SetVisible(panel, false)");
        Click(0, 0);
        Assert.Equal("False False False False", $"{Running("Sparks")} {Running("NoSparks")} {Running("Moving")} {Running("Still")}");
        // Inner lies under an inactive object and has a canvas of its own, yet its layer must
        // follow the panel's.
        Assert.Equal((LayerUtil.UICulling, LayerUtil.UICulling), (panel.Layer, inner.Layer));
        Assert.False(Run<bool>("return UIWindowExport.GetVisible(panel)"));
        Assert.Equal(1, clicks);

        Run("UIWindowExport.SetVisible(panel, true)");
        Click(0, 0);
        // Only what ran before runs again: the inactive sparks and the disabled animator stay as
        // they were.
        Assert.Equal("True False True False", $"{Running("Sparks")} {Running("NoSparks")} {Running("Moving")} {Running("Still")}");
        Assert.Equal((LayerUtil.UI, LayerUtil.UI), (panel.Layer, inner.Layer));
        Assert.Equal(2, clicks);
        Assert.Empty(Errors);

        // Looks for a particle system first and an animator second; a child that is not found
        // counts as not running.
        bool Running(string name) => panel.Transform.Find(name) is { } at && (at.Get<ParticleSystem>() as Component ?? at.Get<Animator>())!.IsRunning;
    }

    [Fact]
    public void What_has_played_to_its_end_does_not_start_again()
    {
        Write("clips/Grow.xml", "<Clip Name=\"Grow\" Length=\"0.1\"><Track Member=\"Transform.LocalScale\" Keys=\"0: 1; 0.1: 2\"/></Clip>");
        var panel = Show("<Rect><Rect name=\"Coin\"><ClipPlayer clips=\"Grow\"/></Rect></Rect>");
        // The clip of 0.1 seconds is over after 6 frames, so 20 leave it finished before the panel
        // is hidden.
        Step(20);
        Run("UIWindowExport.SetVisible(panel, false)");
        Step();
        Run("UIWindowExport.SetVisible(panel, true)");
        Assert.False(panel.GetBelow<ClipPlayer>()!.IsPlaying);
    }

    [Fact]
    public void Windows_in_a_panel_are_shown_and_hidden_by_their_objects()
    {
        var panel = Show("<Rect><Rect name=\"Box\" active=\"false\"><Rect name=\"Coin\"/></Rect></Rect>");
        Run("box, coin = UIWindowExport.GetChildByName(panel, 'Box'), UIWindowExport.GetChildByName(panel, 'Box/Coin')");
        // A window's visibility is its object's own state: Coin counts as visible although its
        // parent Box is inactive.
        Assert.Equal("false true", Run<string>("return tostring(UIWindowExport.GetVisible(box)) .. ' ' .. tostring(UIWindowExport.GetVisible(coin))"));
        Run("UIWindowExport.SetVisible(box, true)");
        Assert.True(panel.Transform.Find("Box/Coin")!.Object.ActiveInHierarchy);
        // A panel name that is already loaded gives back the same id, whatever path and order come
        // with it.
        Assert.Equal(Run<uint>("return panel"), Run<uint>("return UIPanelServiceExport.LoadPanel('Probe', 'Elsewhere', 99)"));
    }

    [Fact]
    public void Another_camera_can_show_a_panel()
    {
        var panel = Show("<Rect size=\"400, 400\"><Image/></Rect>").Get<Panel>()!;
        var (seen, unseen) = (PanelService.GetUICamera()!, new SceneObject("Dark").Add<global::Engine.Drawing.Camera>());
        panel.SetVisible(false, seen, unseen);
        // Hiding hands the canvas to the second camera and showing gives it back to the first, so
        // the order of the two arguments matters.
        Assert.Equal((unseen, false), (panel.SelfCanvas.Camera, panel.GetVisible()));
        panel.SetVisible(true, seen, unseen);
        Assert.Equal((seen, true), (panel.SelfCanvas.Camera, panel.Raycaster.Enabled));
    }

    [Fact]
    public void Missing_panels_are_reported_and_preloaded_ones_open_from_memory()
    {
        Show("<Rect/>");
        Assert.Equal(Window.INVALID_ID, Run<uint>("return UIPanelServiceExport.LoadPanel('', 'Probe', 1)"));
        Assert.Equal(Window.INVALID_ID, Run<uint>("return UIPanelServiceExport.LoadPanel('Other', 'Shop/Other', 1)"));
        Assert.Equal(["LoadPanel参数错误！", "Resource目录Panels/中不存在Panel:Shop/Other，请确认！"], Errors);
        // The list holds a name twice and one that does not exist; neither may add to the two
        // errors above.
        Run("UIWindowExport.PreloadPanels { 'Probe', 'Nothing', 'Probe' }");
        Step(3);
        // With the file gone, the panel can open only from what is held in memory. Single also
        // fails the test if there is not exactly one such file.
        File.Delete(Directory.GetFiles(Output, "Probe*", SearchOption.AllDirectories).Single());
        Assert.NotEqual(Window.INVALID_ID, Run<uint>("return UIPanelServiceExport.LoadPanel('Second', 'Probe', 1)"));
        Assert.Equal(2, Errors.Count);
    }
}
