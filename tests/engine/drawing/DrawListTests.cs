/*
 * Records shapes into draw lists and checks how order, blending, clips and masks decide each
 * pixel. Each test fills rectangles given by middle and size inside Show, then compares the frame
 * from Look with Sees. Ten pixels make a unit, (0, 0) lies at pixel 50,50 and y counts upwards.
 * Clips and masks work as stacks, so what is pushed counts for the fills after it until it is
 * popped.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

public class DrawListTests : PictureTest
{
    static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    [PictureFact]
    public void Higher_orders_and_later_things_stand_in_front()
    {
        // Recorded first, yet order 1 puts it in front of both others.
        Show(list => Fill(list, 0, 0, 2, 2, Blue), order: 1);
        Show(list => Fill(list, 0, 0, 6, 6, Red));
        Show(list => Fill(list, 0, 0, 4, 4, Green));
        Sees(Look(), "50,50 00f", "65,50 0f0", "75,50 f00", "90,50 000");
    }

    [PictureFact]
    public void Colours_cover_glow_and_fade()
    {
        Camera.Background = Blue;
        Show(list => Fill(list, -3, 0, 2, 2, Red.WithAlpha(0.5f)));
        Show(list =>
        {
            // The corners are changed in place through the reference. Full glow adds the red to
            // the blue behind it, just as Blend.Add does further right.
            foreach (ref var corner in Fill(list, 0, 0, 2, 2, Red)) corner.Glow = 255;
        });
        Show(list => Fill(list, 3, 0, 2, 2, Red, material: new Material("Flat") { Blend = Blend.Add }));
        Sees(Look(), "20,50 80007f", "50,50 f0f", "80,50 f0f");
    }

    [PictureFact]
    public void Pictures_share_a_draw_call_where_a_real_card_draws()
    {
        var software = Device.GraphicsName;
        // The name of the card decides: with llvmpipe each of the ten textures takes a call of its
        // own, while another name lets them share two. The picture must be the same both times.
        foreach (var (card, calls) in new[] { ("A real card", 2), ("llvmpipe", 10) })
        {
            Device.GraphicsName = card;
            var shown = Show(static list =>
            {
                for (var i = 0; i < 10; i++)
                {
                    var texture = new Texture(1, 1);
                    texture.Write(0, 0, 1, 1, BitConverter.GetBytes(new Color(i / 10f, 1, 0).Pack()));
                    Fill(list, i - 4.5f, 0, 1, 1, Color.White, texture);
                }
            });
            Sees(Look(), "5,50 0f0", "15,50 1aff00", "45,50 66ff00", "75,50 b3ff00", "85,50 ccff00", "95,50 e6ff00");
            Assert.Equal(calls, Screen.DrawCalls);
            // Has to go at once, or the second round would draw and count both lists.
            shown.Object.DestroyNow();
        }
        // The name is shared by all tests, so the real one is put back.
        Device.GraphicsName = software;
    }

    [PictureFact]
    public void Clips_cut_off_what_stands_outside_all_of_them()
    {
        var turned = Matrix4x4.CreateRotationZ(MathF.PI / 4);
        Show(list =>
        {
            list.PushClip(Matrix4x4.CreateTranslation(-2, 2, 0), new Vector2(-2), new Vector2(2));
            Fill(list, 0, 0, 10, 10, Red);
            // Cuts further into the first clip, which leaves x from -1 to 0 and y from 0 to 4.
            list.PushClip(Matrix4x4.Identity, new Vector2(-1), new Vector2(5));
            Fill(list, 0, 0, 10, 10, Green);
            list.PopClip();
            list.PopClip();
            // Both earlier clips are popped, so this one counts alone. Its middle (3, -1), turned
            // by 45 degrees, lands at (2.83, 1.41), which is pixel 78,64.
            list.PushClip(turned, new Vector2(2, -2), new Vector2(4, 0));
            Fill(list, 0, 0, 10, 10, Blue);
        });
        Sees(Look(),
            "15,65 f00", "15,45 000", "5,65 000",       // the first clip alone
            "45,65 0f0", "45,95 000", "55,65 000",      // where both meet
            "78,64 00f", "78,45 000", "65,55 000");     // a diamond around 78, 64
    }

    [PictureFact]
    public void Masks_show_their_inside_or_their_outside()
    {
        Show(list =>
        {
            // Fills between PushMask and UseMask only shape the mask and are not seen themselves.
            list.PushMask();
            Fill(list, -2, 0, 4, 4, Color.White);
            Fill(list, 2, 0, 4, 4, Color.White.WithAlpha(0));   // shows nothing, so masks nothing
            list.UseMask();
            Fill(list, 0, 0, 10, 10, Red);

            list.PushMask();
            Fill(list, -2, 0, 2, 2, Color.White);
            // Green shows outside of the small square but still inside the outer mask, since both
            // count together.
            list.UseMask(inside: false);
            Fill(list, 0, 0, 10, 10, Green);
            list.PopMask();

            // The outer mask still holds here and begins at x = -4, so it cuts off the left half
            // of this square.
            Fill(list, -4, 0, 1, 1, Blue);
            list.PopMask();
            Fill(list, 4, 0, 1, 1, Blue);
        });
        Sees(Look(), "30,50 f00", "15,65 0f0", "60,50 000", "12,50 00f", "90,50 00f", "50,90 000");
    }
}
