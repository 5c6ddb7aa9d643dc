using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

public class RestingPictureTests : PictureTest
{
    const long Empty = 5 << 20;   // bytes; the window's own pictures take most of them

    [Fact]
    public void A_picture_that_nobody_sees_gives_most_of_its_memory_back_and_is_whole_when_it_is_seen_again()
    {
        ForgetEarlierPictures();
        Assets.Steady = true;
        var garden = Assets.Load<Sprite>("scenes/garden")!.Texture;
        var shown = Show(list => Fill(list, 0, 0, 10, 10, Color.White, garden));
        var before = Look();
        var whole = Screen.CardMemory;

        shown.Enabled = false;
        WaitForLess(whole / 2);

        shown.Enabled = true;
        Assert.Equal(before.Bytes, Look().Bytes);
        Step();   // the smaller copy leaves
        Assert.InRange(Screen.CardMemory, whole * 9 / 10, whole * 11 / 10);   // what stands still has a picture of its own by now
    }

    [Fact]
    public void Of_a_scenery_only_what_the_window_shows_stays_until_the_window_grows()
    {
        ForgetEarlierPictures();
        Assets.Steady = true;
        var garden = Assets.Load<Sprite>("scenes/garden")!;
        Show(list => Fill(list, 0, 0, 10 * garden.Size.X / garden.Size.Y, 10, Color.White, garden.Texture));
        Screen.Resize(200, 100);
        var wide = Look();
        Screen.Resize(100, 100);
        var narrow = Look();
        WaitForLess(Screen.CardMemory * 2 / 3);
        Assert.Equal(narrow.Bytes, Look().Bytes);

        var (kept, curtain) = (Screen.CardMemory, Camera.Object.Add<FadeByMask>());   // it closes the same picture over the view
        (curtain.FadeMaterial, curtain.BGTexture, curtain.Percent) = (Assets.Load<Material>("FadeByMask"), garden.Texture, 1);
        Assert.InRange(Difference(narrow, Look()), 0, 1);
        Assert.InRange(Screen.CardMemory, kept, kept * 11 / 10);
        curtain.Enabled = false;

        Screen.Resize(200, 100);
        Assert.Equal(wide.Bytes, Look().Bytes);
    }

    [Fact]
    public void Where_the_world_has_fewer_pixels_than_the_window_a_photograph_is_read_smaller_and_looks_the_same()
    {
        var whole = LookAtGround(worldScale: 1);
        var smaller = LookAtGround(worldScale: 0.7f);
        Assert.InRange(Difference(whole, smaller), 0, 1.5);
    }

    [Fact]
    public void A_picture_that_no_frame_waits_for_appears_a_little_later()
    {
        var awaited = LookAtGround(worldScale: 1);
        Assets.Steady = false;
        Assert.NotEqual(awaited.Bytes, LookAtGround(worldScale: 1, Assets.LoadOutline<Sprite>).Bytes);
        for (var i = 0; i < 2000 && !Look().Bytes.SequenceEqual(awaited.Bytes); i++) Thread.Sleep(1);   // pictures are read on another thread
        Assert.Equal(awaited.Bytes, Look().Bytes);
    }

    static double Difference(Pixels one, Pixels other) => one.Bytes.ToArray().Zip(other.Bytes.ToArray(), static (here, there) => Math.Abs(here - there)).Average();

    /// <summary>What earlier tests have left on the card goes before anything is counted. Some of it may just be on its way to rest, and stays until its file is read.</summary>
    static void ForgetEarlierPictures()
    {
        Step();
        for (var i = 0; i < 2000 && Screen.CardMemory > Empty; i++)
        {
            Step(10);
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.InRange(Screen.CardMemory, 0, Empty);
    }

    static void WaitForLess(long memory)
    {
        for (var i = 0; i < 2000 && Screen.CardMemory > memory; i++)
        {
            Step();
            Thread.Sleep(1);   // pictures are read on another thread
        }
        Assert.InRange(Screen.CardMemory, 0, memory);
    }

    Pixels LookAtGround(float worldScale, Func<string, Sprite?>? load = null)
    {
        World.Renew();   // so that it is read anew
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        Screen.WorldScale = worldScale;
        Show(list => Fill(list, 0, 0, 10, 10, Color.White, (load ?? Assets.Load<Sprite>)("world/ground")!.Texture));
        return Look();
    }

    public override void Dispose()
    {
        Assets.Steady = false;
        base.Dispose();
    }
}
