using Engine.Drawing;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Framework;

public class CameraEffectTests : PictureTest
{
    [PictureFact]
    public void A_camera_can_blur_all_that_it_shows()
    {
        Show(static list => Fill(list, -2.5f, 0, 5, 10, Color.White));
        var blur = Camera.Object.Add<CameraBlur>();
        blur.DeResolution = 4;
        var picture = Look();
        Assert.InRange(picture[45, 50].R, 0.5f, 0.95f);
        Assert.InRange(picture[55, 50].R, 0.05f, 0.5f);
        Sees(picture, "10,50 fff", "90,50 000");
    }

    [PictureFact]
    public void A_picture_fades_in_through_a_material()
    {
        Shader.Add("Fade", "uniform float _Percent; vec4 surface() { return vec4(picture(uv).rgb * _Percent, 1); }");
        Camera.Background = Color.White;
        var fade = Camera.Object.Add<FadeByMask>();
        Sees(Look(), "50,50 fff");
        (fade.FadeMaterial, fade.Percent) = (new Material("Fade") { Blend = Blend.Opaque }, 0.5f);
        Assert.Equal(0.5f, Look()[50, 50].R, 0.01f);
    }

    [Fact]
    public void A_sprite_of_other_colours_gets_its_own_back()
    {
        var sprite = new SceneObject("Flower").Add<SpriteRenderer>();
        var shift = sprite.Object.Add<HSVAdjust>();
        (shift.hue, shift.brightness) = (-1, 1);
        Step();
        Assert.Equal((new Color(0, 0.5f, 1), "Sprite-Default-HSV"), (sprite.Color, sprite.Material.Name));
        shift.DestroyNow();
        Assert.Equal((Color.White, Material.Flat), (sprite.Color, sprite.Material));
    }
}
