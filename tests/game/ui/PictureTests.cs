/*
 * Draws small scenes and compares single pixels with expected colours. Most tests place graphics
 * on the shared canvas with Make, paint textures with Paint and look at the result; the sheet test
 * draws a mesh instead. Positions passed to Make count from the middle, while checked pixels count
 * from a corner, so a graphic at 0, 0 with width 40 covers 30 to 70.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Drawing;
using Engine.Ui;
using Tests.Engine.Drawing;
using Vxf.UI;
using Xunit;

namespace Tests.Ui;

/// <summary>Looks at pictures of a canvas of 100 by 100 units, each a pixel, with the middle at 50, 50.</summary>
public class PictureTests : PictureTest
{
    /// <summary>
    /// The lowest byte is red and the highest is alpha, which in memory gives the order red, green,
    /// blue, alpha that Paint hands on as bytes.
    /// </summary>
    const uint R = 0xFF0000FF, G = 0xFF00FF00, B = 0xFFFF0000, W = 0xFFFFFFFF;
    readonly SceneObject canvas;

    public PictureTests()
    {
        canvas = new SceneObject("Canvas", rectangle: true);
        canvas.Add<Canvas>();
    }

    T Make<T>(float x, float y, float width, float height, SceneObject? parent = null) where T : Component, new()
    {
        var made = new SceneObject("Graphic", (parent ?? canvas).Transform, rectangle: true);
        (made.Rect.AnchoredPosition, made.Rect.SizeDelta) = (new Vector2(x, y), new Vector2(width, height));
        return made.Add<T>();
    }

    /// <param name="pixels">From the top left, row by row.</param>
    static Texture Paint(int width, params uint[] pixels)
    {
        var texture = new Texture(width, pixels.Length / width) { Crisp = true, Repeats = true };
        texture.Write(0, 0, texture.Width, texture.Height, MemoryMarshal.AsBytes<uint>(pixels));
        return texture;
    }

    [PictureFact]
    public void Letters_are_revealed_where_they_stand_in_the_end()
    {
        var text = Make<Text>(0, 0, 100, 40);
        text.FontSize = 20;
        var tween = TweenText.Begin(text, 1, "<b>MM</b>MM")!;
        // Switched off, the tween moves only when Sample is called.
        tween.Enabled = false;
        var (half, whole) = (Look(0.5f), Look(1));
        // Half of the four letters are the two bold ones; the tags do not count. The left side
        // must already match the finished picture, and the right side must be empty.
        for (var x = 0; x < 100; x++)
            for (var y = 30; y < 70; y++)
                Assert.Equal(x < 50 ? whole[x, y] : Color.Black, half[x, y]);
        // Without this, the comparison would also pass if the last letters were never drawn at
        // all.
        Assert.Contains(Enumerable.Range(50, 40), x => whole[x, 50] != Color.Black);

        Pixels Look(float factor)
        {
            tween.Sample(factor, false);
            return this.Look();
        }
    }

    [PictureFact]
    public void Borders_repeat_around_a_middle_that_stretches()
    {
        var image = Make<BorderImage>(0, 0, 80, 60);
        var texture = Paint(4, R, G, B, R, R, G, W, R, R, G, B, R);
        // The 4 by 3 texture stands for 40 by 30 units, so each of its pixels is a square of 10
        // and the border is one pixel wide.
        image.Sprite = new Sprite(texture, "Frame", Vector2.Zero, Vector2.One, new Vector2(40, 30)) { Border = new Vector4(10) };
        Sees(Look(), "50,50 000");
        image.Type = ImageType.Tiled;
        // Along the edges, green and blue alternate every 10 units from 20 to 80. In the middle
        // they do not repeat: green is stretched over 20 to 50 and white over 50 to 80.
        Sees(Look(), "25,75 0f0", "35,75 00f", "45,75 0f0", "75,25 00f", "25,50 0f0", "45,50 0f0", "55,50 fff", "75,50 fff", "85,50 f00");
    }

    [PictureFact]
    public void A_texture_repeats_at_its_own_size()
    {
        var image = Make<TiledImage>(0, 0, 40, 40);
        // The left 10 columns are green and the right 10 blue. Repeated from 30 on, the colours
        // change every 10 units; stretched over the width of 40, they change once, at 50.
        image.Texture = Paint(20, [.. Enumerable.Range(0, 400).Select(static i => i % 20 < 10 ? G : B)]);
        Sees(Look(), "35,50 0f0", "45,50 00f", "55,50 0f0", "65,50 00f");
        image.WidthTiled = false;
        Sees(Look(), "45,50 0f0", "55,50 00f");
    }

    [PictureFact]
    public void An_overlay_has_holes_and_other_things_do_not()
    {
        var hole = Make<HoleImage>(0, 0, 40, 40);
        (hole.useCirle, hole.fillAmount) = (true, 1);
        hole.Object.Add<Hole>();
        var overlay = Make<HoleImage>(0, 0, 90, 90, hole.Object);
        overlay.Color = new Color(1, 0, 0);
        var label = Make<Image>(0, 0, 10, 10, hole.Object);
        label.Color = new Color(0, 0, 1);
        // The circle has a radius of 20 around 50, 50. The pixel 33, 33 is about 24 away, so it
        // stays red although it lies within the square, while 40, 50 is cut out. The label is no
        // HoleImage and shows inside the hole.
        Sees(Look(), "10,10 f00", "33,33 f00", "40,50 000", "50,50 00f");
    }

    [PictureFact]
    public void The_cells_of_a_sheet_show_in_turn()
    {
        var quad = new Mesh();
        quad.Fill([.. new[] { (0, 0), (0, 1), (1, 1), (1, 0) }.Select(static at =>
            new MeshVertex(new Vector3(at.Item1 * 4 - 2, at.Item2 * 4 - 2, 0), -Vector3.UnitZ, new Vector2(at.Item1, at.Item2), W))], [0, 1, 2, 0, 2, 3]);
        var shown = new SceneObject("Shown").Add<MeshRenderer>();
        (shown.Mesh, shown.Material) = (quad, new Material("Flat"));
        shown.Material.Set("_BaseMap", Paint(2, R, G, B, W));
        var sheet = shown.Object.Add<AnimateTiledTexture>();
        (sheet.PlayOnce, sheet.EnableEvents) = (true, true);
        var ends = 0;
        sheet.RegisterCallback(() => ends++);

        // Each cell shows for 5 frames, and two points far apart prove that it fills the whole
        // square. The run goes on through the first two cells again, so its end is told only
        // between frames 25 and 31.
        foreach (var color in new[] { "f00", "0f0", "00f", "fff", "f00", "0f0" })
        {
            Sees(Look(), "35,35 " + color, "65,65 " + color);
            Assert.Equal(0, ends);
            Step(5);
        }
        Step();
        Assert.Equal(1, ends);

        // At triple speed 3 frames are enough for the second cell, where the former pace would
        // still show the first.
        sheet.Speed = 3;
        sheet.Play();
        Step(3);
        Sees(Look(), "35,35 0f0");
    }

    [PictureFact]
    public void Discs_lie_over_everything_at_pixels_of_the_screen()
    {
        Camera.Object.Name = "UICamera";
        Make<Image>(0, 0, 90, 90);
        var circles = new SceneObject("Circles").Add<GLDrawScreenCircle>();
        circles.Add(new Vector2(30, 70), new Color(1, 0, 0), 10);
        // With a radius of 10, 38, 70 is 8 away and inside, 42, 70 is 12 away and outside. The
        // pixel 38, 78 is about 11.3 away, which tells a disc from a square.
        Sees(Look(), "30,70 f00", "38,70 f00", "42,70 fff", "38,78 fff");
        circles.Clear();
        Sees(Look(), "30,70 fff");
    }
}
