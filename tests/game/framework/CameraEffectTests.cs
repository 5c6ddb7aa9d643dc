/*
 * Checks effects that sit beside a camera or a sprite and change what is drawn, mostly by
 * rendering a picture and comparing single pixels. A test adds the component, sets its fields and
 * then calls Look, which must come after the changes it is to show. The sprite test needs no
 * picture: it compares colour and material after a step.
 */
using Engine.Drawing;
using Engine.Ui;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Framework;

public class CameraEffectTests : PictureTest
{
    [PictureFact]
    public void A_camera_can_blur_all_that_it_shows()
    {
        // The left half is white and the edge lies in the middle of the picture. Blurred, the
        // pixels on both sides of the edge turn grey, the one at 45 staying the brighter, while 10
        // and 90 are too far away to change.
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
        // Without a material the effect must leave the picture alone. With one, white times a
        // Percent of 0.5 gives 0.5.
        Sees(Look(), "50,50 fff");
        (fade.FadeMaterial, fade.Percent) = (new Material("Fade") { Blend = Blend.Opaque }, 0.5f);
        Assert.Equal(0.5f, Look()[50, 50].R, 0.01f);
    }

    [PictureFact]
    public void What_closes_over_a_view_is_renewed_with_the_image_that_shows_it()
    {
        Shader.Add("Close", "uniform sampler2D _BaseTex; vec4 surface() { return texture(_BaseTex, uv); }");
        var image = new SceneObject("Image", rectangle: true).Add<RawImage>();
        var curtain = Camera.Object.Add<FadeByMask>();
        (curtain.FadeMaterial, curtain.BGImage) = (new Material("Close") { Blend = Blend.Opaque }, image);
        // The image gets a new texture and the old one is destroyed, as when a view is rendered
        // anew. The effect must therefore take the texture from the image at each drawing; one it
        // had kept would be gone in the second round.
        foreach (var (color, seen) in new[] { (new Color(1, 0, 0), "50,50 f00"), (new Color(0, 0, 1), "50,50 00f") })
        {
            var old = image.Texture;
            var picture = new RenderTexture(8, 8);
            picture.Paint(color);
            image.Texture = picture;
            old?.Destroy();
            Sees(Look(), seen);
        }
    }

    [Fact]
    public void A_sprite_of_other_colours_gets_its_own_back()
    {
        var sprite = new SceneObject("Flower").Add<SpriteRenderer>();
        var shift = sprite.Object.Add<HSVAdjust>();
        (shift.hue, shift.brightness) = (-1, 1);
        // The component acts during the step. The sprite's colour then carries the adjustment to
        // the special material instead of a tint, so removing the component has to restore both
        // colour and material.
        Step();
        Assert.Equal((new Color(0, 0.5f, 1), "Sprite-Default-HSV"), (sprite.Color, sprite.Material.Name));
        shift.DestroyNow();
        Assert.Equal((Color.White, Material.Flat), (sprite.Color, sprite.Material));
    }
}
