/*
 * Tests drawing that depends on the picture so far: shaders that read what lies behind them,
 * skies, backdrops that keep a picture, and effects applied to one camera's picture. Several tests
 * count how often a renderer's draw action runs, which shows whether hidden things are skipped.
 * Look runs one frame, so each call adds one to that count unless the renderer is covered.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using Xunit;

namespace Tests.Engine.Drawing;

public class PictureEffectTests : PictureTest
{
    static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    [PictureFact]
    public void Glass_shows_what_was_drawn_before_it()
    {
        // Reads a fifth of the picture's width, 20 pixels, to the right. Pixel 70 therefore shows
        // the red strip at 90, and pixel 50 shows the black at 70.
        Shader.Add("Glass", "vec4 surface() { return behind(vec2(0.2, 0)); }");
        Show(static list => Fill(list, 4, 0, 2, 10, Red));
        Show(static list =>
        {
            Fill(list, 0, 0, 8, 4, Color.White, material: new Material("Glass"));
            Fill(list, 2, 2, 2, 2, Green);
        }, order: 1);
        Sees(Look(), "90,10 f00", "70,50 f00", "50,50 000", "70,75 0f0");
    }

    [PictureFact]
    public void A_sky_stands_behind_everything()
    {
        Shader.Add("Sky", "vec4 surface() { return place.y > 0 ? vec4(0, 0, 1, 1) : vec4(0, 1, 0, 1); }");
        Camera.Sky = new Material("Sky");
        // Even an order of -5 must stay in front of the sky.
        Show(static list => Fill(list, 0, 0, 2, 2, Red), order: -5);
        Sees(Look(), "50,50 f00", "10,90 00f", "10,10 0f0");
        Camera.Orthographic = false;
        Sees(Look(), "50,50 f00", "5,95 00f", "95,5 0f0");
    }

    [PictureFact]
    public void Nothing_is_drawn_behind_a_backdrop_that_covers_all()
    {
        var drawn = 0;
        Show(list =>
        {
            drawn++;
            Fill(list, -2.5f, 0, 5, 10, Red);
        });
        var canvas = new SceneObject("Canvas", rectangle: true).Add<Canvas>();
        canvas.SortingOrder = 1;
        var group = canvas.Object.Add<CanvasGroup>();
        var backdrop = new SceneObject("Backdrop", canvas.Transform, rectangle: true).Add<Backdrop>();
        backdrop.Rect.Stretch();
        Look();
        // The next frame still draws the red half, since the backdrop needs it for its picture;
        // that makes two draws.
        backdrop.Take(2, 1);
        var picture = Look();
        Sees(picture, "10,50 f00", "90,50 000");
        // The red ends at pixel 50, where the softened picture mixes it with black.
        Assert.InRange(picture[50, 50].R, 0.2f, 0.8f);
        Assert.Equal(2, drawn);

        // A group that lets things through no longer covers them, so the renderer has to draw
        // again.
        group.Alpha = 0.5f;
        Look();
        Assert.Equal(3, drawn);
        group.Alpha = 1;
        // The new window is twice as wide as high, and the backdrop's picture must take on that
        // form before drawing behind it stops again.
        Screen.Resize(200, 100);
        Look();
        Look();
        Assert.Equal((2, drawn), (backdrop.Texture!.Width / backdrop.Texture.Height, drawn));
        var after = drawn;
        Look();
        Assert.Equal(after, drawn);
    }

    [PictureFact]
    public void Nothing_is_drawn_behind_a_film_until_it_fades()
    {
        var drawn = 0;
        Show(list => drawn++);
        var canvas = new SceneObject("Canvas", rectangle: true).Add<Canvas>();
        canvas.SortingOrder = 1;
        var film = new SceneObject("Film", canvas.Transform, rectangle: true).Add<Image>();
        film.Rect.Stretch();
        Look();
        film.Object.Add<Occluder>();
        Look();
        Assert.Equal(1, drawn);
        // Slightly transparent is enough to bring back what is behind, although the Occluder is
        // still there.
        film.Alpha = 0.9f;
        Look();
        Assert.Equal(2, drawn);
    }

    [PictureFact]
    public void A_backdrop_fades_to_its_next_picture()
    {
        var behind = Red;
        Show(list => Fill(list, 0, 0, 10, 10, behind));
        var canvas = new SceneObject("Canvas", rectangle: true).Add<Canvas>();
        canvas.SortingOrder = 1;
        var backdrop = new SceneObject("Backdrop", canvas.Transform, rectangle: true).Add<Backdrop>();
        backdrop.Rect.Stretch();
        Look();
        backdrop.Take(2, 1);
        Sees(Look(), "50,50 f00");

        // The draw action reads this variable anew in each frame, so the second picture is blue
        // while the first stays red.
        behind = Blue;
        backdrop.Take(2, 1);
        // With the frame of Look this is the eighth, in the middle of the fade; eleven more must
        // finish it.
        Step(7);
        Assert.InRange(Look()[50, 50].B, 0.3f, 0.7f);
        Step(10);
        Sees(Look(), "50,50 00f");
    }

    [PictureFact]
    public void An_effect_beside_a_camera_works_on_its_picture_alone()
    {
        Shader.Add("Swap", "vec4 surface() { return picture(uv).grba; }");
        Camera.Background = Red;
        Camera.Object.Add<Effect>();
        var overlay = new SceneObject("Overlay").Add<Camera>();
        overlay.Transform.Position = new Vector3(0, 0, -10);
        (overlay.IsOverlay, overlay.Order, overlay.Mask, Camera.Mask) = (true, 1, 2, 1);
        // Layer 1 is bit 2 of a mask, so only the overlay camera sees the blue square, and it
        // draws after the first camera.
        Show(static list => Fill(list, 0, 0, 4, 4, Blue)).Object.Layer = 1;
        Sees(Look(), "10,10 0f0", "50,50 00f");
    }

    sealed class Effect : Component, IPictureEffect
    {
        static readonly Material Swap = new("Swap") { Blend = Blend.Opaque };

        /// <summary>
        /// The picture is both source and target; the material is opaque so that the exchanged
        /// colours replace the old ones.
        /// </summary>
        public void Apply(RenderTexture picture) => picture.Paint(picture, Swap);
    }
}
