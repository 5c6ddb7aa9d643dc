/*
 * Draws bands, collages and images on a small canvas and compares the colour of single pixels
 * after each change. Make puts a graphic on the shared canvas by its distance from the middle;
 * Look then takes a picture and Sees tests points in it, written as x,y and colour. Pixels count
 * from the lower left, so canvas position 0, 0 is seen at 50,50 and a box of 80 by 60 covers 10 to
 * 90 and 20 to 80.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Drawing;
using Engine.Ui;
using Tests.Engine.Drawing;

namespace Tests.Engine.Ui;

/// <summary>Looks at pictures of a canvas of 100 by 100 units, each a pixel.</summary>
public class GraphicTests : PictureTest
{
    static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);
    readonly SceneObject canvas;

    public GraphicTests()
    {
        canvas = new SceneObject("Canvas", rectangle: true);
        canvas.Add<Canvas>();
    }

    T Make<T>(float x, float y, float width, float height, Color? color = null, SceneObject? parent = null) where T : Graphic, new()
    {
        var made = new SceneObject("Graphic", (parent ?? canvas).Transform, rectangle: true);
        (made.Rect.AnchoredPosition, made.Rect.SizeDelta) = (new Vector2(x, y), new Vector2(width, height));
        var graphic = made.Add<T>();
        graphic.Color = color ?? Color.White;
        return graphic;
    }

    /// <summary>Red corners, green edges and a middle that is blue on the left and white on the right; 40 by 30 units with borders of 10.</summary>
    static Sprite Frame()
    {
        // Each value holds red in its lowest byte and alpha in its highest, so 0xFFFF0000 is blue.
        // A texel stands for 10 by 10 units, which makes the border one texel wide.
        uint[] rows = [0xFF0000FF, 0xFF00FF00, 0xFF00FF00, 0xFF0000FF, 0xFF00FF00, 0xFFFF0000, 0xFFFFFFFF, 0xFF00FF00, 0xFF0000FF, 0xFF00FF00, 0xFF00FF00, 0xFF0000FF];
        var texture = new Texture(4, 3) { Crisp = true };
        texture.Write(0, 0, 4, 3, MemoryMarshal.AsBytes<uint>(rows));
        return new Sprite(texture, "Frame", Vector2.Zero, Vector2.One, new Vector2(40, 30)) { Border = new Vector4(10) };
    }

    [PictureFact]
    public void A_band_repeats_its_picture_along_its_line_as_far_as_it_is_filled()
    {
        var band = Make<Band>(0, 0, 10, 10);
        (band.Sprite, band.Points, band.Widths) = (Frame(), [new(-40, 0), new(0, 0), new(40, 0)], [20]);
        // The picture is 30 high and shrinks to the width of 20, so it is 26.7 long and fits the
        // line of 80 three times. Its blue runs from 16.7 to 23.3 in the first and from 70 to 76.7
        // in the third.
        Sees(Look(), "20,50 00f", "27,50 fff", "73,50 00f", "80,50 fff", "27,65 000");
        band.FillAmount = 0.5f;
        Sees(Look(), "27,50 fff", "73,50 000");
        (band.Points, band.FillAmount) = ([new(0, -40), new(0, 40)], 1);
        Sees(Look(), "27,50 000", "50,20 00f");
    }

    [PictureFact]
    public void What_is_farther_up_on_a_collage_stands_behind()
    {
        var collage = Make<Collage>(0, 0, 10, 10);
        (collage.Sprites, collage.Points) = ([Frame()], [new(0, 0)]);
        collage.Add(collage.Sprites[0], new(0, 10), 1);
        // The added picture covers y 45 to 75 and has its green edge at 50; blue there shows that
        // the lower one is in front.
        Sees(Look(), "45,50 00f", "45,72 0f0");
        collage.Clear();
        Sees(Look(), "45,50 00f", "45,72 000");
    }

    [PictureFact]
    public void Images_stretch_slice_and_tile()
    {
        var image = Make<Image>(0, 0, 80, 60);
        image.Sprite = Frame();
        Sees(Look(), "12,22 f00", "28,38 f00", "35,50 00f", "55,50 fff", "75,50 0f0", "5,50 000");

        image.Type = ImageType.Sliced;
        // Borders stay 10 wide and the middle stretches from 20 to 80, with blue and white meeting
        // at 50.
        Sees(Look(), "12,22 f00", "22,22 0f0", "28,38 00f", "48,50 00f", "52,50 fff", "78,50 fff", "85,50 0f0", "88,78 f00");

        image.Type = ImageType.Tiled;
        Sees(Look(), "22,50 00f", "38,50 fff", "42,50 00f", "58,50 fff", "78,50 fff", "85,50 0f0");
        image.FillsCenter = false;
        Sees(Look(), "15,50 0f0", "50,50 000");

        image.Type = ImageType.Simple;
        image.PreservesAspect = true;
        image.Rect.Size = new Vector2(80, 90);
        // In a box of 80 by 90 a picture of 4 to 3 keeps to 80 by 60, so nothing is drawn above
        // 80.
        Sees(Look(), "12,22 f00", "50,85 000");
    }

    [PictureFact]
    public void An_image_goes_with_its_pivot()
    {
        var image = Make<Image>(0, 0, 40, 40, Red);
        Sees(Look(), "35,50 f00", "85,50 000");
        image.Rect.Pivot = new Vector2(0, 0.5f);
        Sees(Look(), "35,50 000", "85,50 f00");
    }

    [PictureFact]
    public void Filled_images_show_a_part()
    {
        var image = Make<Image>(0, 0, 80, 80, Red);
        (image.Type, image.FillAmount) = (ImageType.Filled, 0.25f);
        Sees(Look(), "20,50 f00", "35,50 000");
        image.FillsBackwards = true;
        Sees(Look(), "65,50 000", "80,50 f00");
        image.FillMethod = FillMethod.Vertical;
        Sees(Look(), "50,65 000", "50,80 f00");
        image.FillMethod = FillMethod.Radial;
        // The turn starts at the top and goes clockwise; backwards, a quarter fills the upper
        // left. From 90 degrees, three quarters leave out the upper right.
        Sees(Look(), "30,70 f00", "70,70 000", "30,30 000", "70,30 000");
        (image.FillsBackwards, image.FillAmount, image.FillStart) = (false, 0.75f, 90);
        Sees(Look(), "30,70 f00", "70,70 000", "30,30 f00", "70,30 f00");
    }

    [PictureFact]
    public void Graphics_cover_each_other_by_hierarchy_and_sorting_order()
    {
        var below = Make<Image>(0, 0, 80, 80, Red);
        var child = Make<Image>(0, 0, 40, 40, Green, below.Object);
        var last = Make<Image>(0, 0, 20, 20, Blue);
        Sees(Look(), "15,50 f00", "35,50 0f0", "50,50 00f");

        last.Transform.SiblingIndex = 0;
        Sees(Look(), "50,50 0f0");
        // A canvas of its own with sorting order 1 lifts the image above what the hierarchy put
        // over it; without the override it sinks back.
        var own = last.Object.Add<Canvas>();
        (own.OverridesSorting, own.SortingOrder) = (true, 1);
        Sees(Look(), "50,50 00f");
        own.OverridesSorting = false;
        child.Object.ActiveSelf = false;
        Sees(Look(), "50,50 f00");
    }

    [PictureFact]
    public void Groups_fade_and_masks_hide_what_is_below()
    {
        var back = Make<Image>(0, 0, 100, 100, Red);
        var holder = Make<Image>(0, 0, 40, 40, Green);
        var wide = Make<Image>(0, 0, 80, 20, Blue, holder.Object);
        holder.Object.Add<RectMask>();
        Sees(Look(), "50,65 0f0", "50,50 00f", "20,50 f00");

        var group = holder.Object.Add<CanvasGroup>();
        group.Alpha = 0.5f;
        Sees(Look(), "50,65 808000", "20,50 f00");
        group.Alpha = 1;

        // Both masks cut at the holder's box, so the rectangle goes off first to test Mask alone.
        // The holder's own picture is then hidden but still gives the shape.
        holder.Get<RectMask>()!.Enabled = false;
        var mask = holder.Object.Add<Mask>();
        mask.ShowsGraphic = false;
        Sees(Look(), "50,65 f00", "50,50 00f", "20,50 f00");
        mask.CutsOut = true;
        Sees(Look(), "50,50 f00", "20,50 00f");

        mask.Enabled = false;
        wide.Rect.AnchoredPosition = new Vector2(0, 30);
        back.Color = Green;
        Sees(Look(), "20,50 0f0", "20,80 00f");
    }
}
