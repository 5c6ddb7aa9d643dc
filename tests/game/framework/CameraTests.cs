/*
 * Checks in which order cameras are drawn and which of them is the base that the others lie over.
 * Drawn writes the order as a string, with "!" behind a camera that is no overlay, so "M!BA" means
 * M as base, then B, then A. Cameras reach the manager through its own methods or through a
 * GameCamera that is switched on. The last test covers the event for a changed size.
 */
using Engine.Drawing;
using Tests.Engine;
using Xunit;

namespace Tests.Framework;

public class CameraTests : WorldTest
{
    readonly CameraManager manager;

    public CameraTests() => manager = new SceneObject("Cameras").Add<CameraManager>();

    static Camera Camera(string name) => new SceneObject(name).Add<Camera>();

    static string Drawn() => string.Concat(global::Engine.Drawing.Camera.All.Select(camera => camera.Object.Name + (camera.IsOverlay ? "" : "!")));

    [Fact]
    public void The_newest_camera_draws_first_over_the_base()
    {
        Camera a = Camera("A"), b = Camera("B"), main = Camera("M");
        manager.AddCamera(a);
        manager.AddCamera(b);
        Assert.Equal("A!B!M!", Drawn());   // nothing is ordered before there is a base
        manager.SetMainCamera(main);
        Assert.Equal("M!BA", Drawn());
        // Adding a camera again moves it to the front of the overlays and does not list it twice.
        manager.AddCamera(a);
        Assert.Equal("M!AB", Drawn());
        manager.RemoveCamera(a);
        // An index beyond the end puts the camera last, and the negative one below puts it first.
        // The destroyed B leaves no gap in between.
        manager.AddCameraIndex(a, 99);
        Assert.Equal("M!BA", Drawn());
        b.Object.DestroyNow();
        manager.AddCameraIndex(Camera("C"), -5);
        Assert.Equal("M!CA", Drawn());
    }

    [Fact]
    public void The_game_camera_enabled_last_is_the_base()
    {
        var first = Camera("1");
        first.Object.Add<GameCamera>();
        var second = Camera("2");
        second.Object.Add<GameCamera>();
        Assert.Equal("2!1", Drawn());
        second.Object.ActiveSelf = false;
        // A base that is switched off stays the default camera, so the order is the same once it
        // returns.
        Assert.Same(second, manager.DefaultCamera);
        second.Object.ActiveSelf = true;
        Assert.Equal("2!1", Drawn());
    }

    [Fact]
    public void The_interface_stays_in_front_however_often_the_cameras_change()
    {
        var face = Camera("UI");
        (face.IsOverlay, face.Order) = (true, 100);
        Camera[] cameras = [Camera("1"), Camera("2"), Camera("3")];
        foreach (var camera in cameras) camera.Object.Add<GameCamera>();
        // 200 changes are more than the interface's order of 100. If each change raised a camera's
        // order by one, a game camera would soon be drawn over the interface.
        for (var i = 0; i < 200; i++)
        {
            var changing = cameras[i % 3].Object;
            changing.ActiveSelf = false;
            changing.ActiveSelf = true;
        }
        Assert.EndsWith("UI", Drawn());
    }

    [Fact]
    public void A_change_of_size_is_told_each_time()
    {
        List<float> sizes = [];
        GameEventManager.Instance.RegisterEvent("OnCamearOrthgraphicSizeChange",
            args => sizes.Add(((GameEventDefine.OnOnCamearOrthgraphicSizeChangeEventArgs)args!).size));
        var camera = Camera("UICamera");
        // The same size is set twice on purpose: the event is raised for each call, not only when
        // the value differs.
        CameraUtil.SetOrthographicSize(camera, 3);
        CameraUtil.SetOrthographicSize(camera, 3);
        Assert.Equal([3, 3], sizes);
        Assert.Same(camera, CameraUtil.uiCamera);
        camera.Object.DestroyNow();
        Assert.Null(CameraUtil.uiCamera);
    }
}
