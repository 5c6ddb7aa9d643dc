/*
 * Switches post-processing and shadows through SettingExport and checks which components of a
 * small scene follow.
 */
using Engine.Drawing;
using Tests.Engine;
using Xunit;

namespace Tests.Login;

public class SettingTests : WorldTest
{
    [Fact]
    public void Scripts_switch_the_refinements_of_the_main_camera_and_the_shadows()
    {
        var cameras = new SceneObject("Cameras").Add<CameraManager>();
        // With no main camera and no shadows yet, both questions have to be answered with false
        // and not with an exception.
        Assert.False(SettingExport.IsPostProcessEnabled() || SettingExport.IsShadowEnabled());
        var (main, other) = (new SceneObject("Main").Add<Camera>(), new SceneObject("Other").Add<Camera>());
        cameras.SetMainCamera(main);
        var (bloom, others) = (main.Object.Add<Bloom>(), other.Object.Add<Bloom>());
        var shadows = new SceneObject("Sun").Add<BakedShadows>();
        Assert.True(SettingExport.IsPostProcessEnabled() && SettingExport.IsShadowEnabled());

        SettingExport.SetPostProcessEnable(false);
        // Only the bloom of the main camera goes off; that of the other camera and the shadows are
        // left alone.
        Assert.Equal((false, true, true), (bloom.Enabled, others.Enabled, shadows.Enabled));
        SettingExport.SetShadowEnable(false);
        Assert.False(SettingExport.IsPostProcessEnabled() || SettingExport.IsShadowEnabled());
        SettingExport.SetPostProcessEnable(true);
        SettingExport.SetShadowEnable(true);
        Assert.True(bloom.Enabled && shadows.Enabled);
    }
}
