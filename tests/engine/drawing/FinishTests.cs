/*
 * Draws flat shapes, gives the camera finishing effects such as colour grading, bloom or blur, and
 * compares single pixels with worked-out colours or ranges. PictureTest shows ten pixels to a
 * world unit with the middle at 50,50, so a shape's edge follows from its place and size. Look
 * runs one frame of its own before it reads, which counts wherever a test waits for a fade or a
 * rest.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

/// <summary>What is done to a camera's picture before it is seen.</summary>
public class FinishTests : PictureTest
{
    static readonly Color Red = new(1, 0, 0);

    [PictureFact]
    public void Colours_are_exchanged_as_the_lookup_texture_says()
    {
        var swapped = new Texture(256, 16);
        var pixels = new byte[256 * 16 * 4];
        for (var i = 0; i < 256 * 16; i++)
        {
            // The texture is a row of 16 tiles: the tile stands for blue, the column within it for
            // red, the row for green with the highest on top. Red and green are written exchanged,
            // so 0.2, 0.5, 0.7 becomes 0.5, 0.2, 0.7, which is 8033b3.
            var (blue, red, green) = (i % 256 / 16, i % 16, 15 - i / 256);
            new byte[] { (byte)(green * 17), (byte)(red * 17), (byte)(blue * 17), 255 }.CopyTo(pixels, i * 4);
        }
        swapped.Write(0, 0, 256, 16, pixels);
        Camera.Object.Add<ColorGrading>().Lookup = swapped;
        Show(list => Fill(list, 0, 0, 2, 2, Red));
        Show(list => Fill(list, 3, 0, 2, 2, new Color(0.2f, 0.5f, 0.7f)));
        Sees(Look(), "50,50 0f0", "80,50 8033b3", "10,10 000");
    }

    [PictureFact]
    public void Low_quality_has_the_tones_of_the_lookup_texture()
    {
        var darker = new Texture(256, 16);
        var pixels = new byte[256 * 16 * 4];
        for (var i = 0; i < 256 * 16; i++)
            new[] { Darker(i % 16), Darker(15 - i / 256), Darker(i % 256 / 16), byte.MaxValue }.CopyTo(pixels, i * 4);
        darker.Write(0, 0, 256, 16, pixels);
        Camera.Object.Add<ColorGrading>().Lookup = darker;
        Screen.Quality = 0;
        Show(list => Fill(list, 0, 0, 2, 2, new Color(0.6f, 0.2f, 1)));
        Sees(Look(), "50,50 5c0aff", "10,10 000");

        // Darkens the middle tones and keeps both ends: 0.6 is step 9 and gives 81 * 17 / 15 = 91,
        // about 5c, while step 15 stays 255.
        static byte Darker(int step) => (byte)(step * step * 17 / 15);
    }

    [PictureFact]
    public void Bright_things_shine_over_their_edges_unless_the_quality_is_low()
    {
        Camera.Object.Add<Bloom>().Strength = 1;
        Show(list => Fill(list, 0, 0, 4, 4, Color.White));
        // The square ends at pixel 70, so whatever is seen at 74 is light from beyond its edge.
        var bright = Look()[74, 50].R;
        Assert.InRange(bright, 0.1f, 0.9f);
        Screen.Quality = 0;
        Step(30);
        Assert.InRange(Look()[74, 50].R, bright * 0.2f, bright * 0.8f);   // it fades
        Step(60);
        Sees(Look(), "74,50 000");
    }

    [PictureFact]
    public void Corners_are_darker_than_open_places()
    {
        LookStraightOn();
        Wall(5, 0, Color.White);
        // Being 0.4 nearer, it seems to end near pixel 71, so 73 is white wall close beside the
        // step.
        Wall(2, -0.4f, Red);
        Camera.Object.Add<AmbientOcclusion>().Strength = 2;
        var picture = Look();
        Assert.InRange(picture[73, 50].G, 0.3f, 0.95f);
        Sees(picture, "90,50 fff", "50,50 f00");
    }

    [PictureFact]
    public void What_is_out_of_focus_is_soft()
    {
        LookStraightOn();
        var field = Camera.Object.Add<DepthOfField>();
        (field.Focus, field.Sharp, field.Fall) = (10, 1, 1);
        Wall(1, 0, Red);
        Sees(Look(), "42,50 f00", "50,50 f00");
        field.Focus = 30;
        Assert.InRange(Look()[41, 50].R, 0.3f, 0.9f);
    }

    [PictureFact]
    public void Pictures_are_as_sharp_as_things_at_their_place_whatever_is_behind_them()
    {
        LookStraightOn();
        var field = Camera.Object.Add<DepthOfField>();
        (field.Focus, field.Sharp, field.Fall) = (10, 1, 1);
        var flower = new SceneObject("Flower").Add<SpriteRenderer>();
        (flower.Sprite, flower.Size, flower.Color) = (new Sprite(Texture.White, "White", Vector2.Zero, Vector2.One, Vector2.One), Vector2.One, Red);
        Sees(Look(), "46,50 f00", "50,50 f00");
        // At half the distance it looks twice as wide, from pixel 40 to 60: 41 is just inside, 39
        // just outside.
        flower.Transform.Position = new Vector3(0, 0, -5);
        Assert.InRange(Look()[41, 50].R, 0.3f, 0.9f);
        Assert.InRange(Look()[39, 50].R, 0.05f, 0.5f);   // it reaches over its edge
    }

    [PictureFact]
    public void Without_a_card_small_things_get_lost_only_while_the_camera_goes_on_moving()
    {
        var card = Device.GraphicsName;
        (Device.GraphicsName, Screen.WorldScale) = ("llvmpipe", 0.25f);
        LookStraightOn();
        Wall(0.5f, 0, Red);
        var shift = Vector3.UnitX * 0.05f;
        Sees(Look(), "50,50 f00");
        Move(1);
        Sees(Look(), "50,50 f00");
        Move(10);
        Sees(Look(), "50,50 000");
        Step(10);
        Sees(Look(), "50,50 f00");
        Device.GraphicsName = card;

        void Move(int frames)
        {
            // The sign turns before each move, so the camera only swings to and fro by 0.05 and
            // the wall stays in the middle. Step runs after each move, which gives every move its
            // own frame.
            for (var i = 0; i < frames; i++, Step()) Camera.Transform.Position += shift = -shift;
        }
    }
}
