/*
 * Checks how interface images hold, share and let go of pictures from the player's own folder.
 * Each test saves small files first and then gives their paths to a component beside a RawImage.
 * Whether a picture was released is read from IsDestroyed, and which one shows from its width.
 */
using Engine.Drawing;
using Engine.Ui;
using Tests.Engine.Ui;
using Xunit;

namespace Tests.Ui;

public class OwnPictureTests : UiTest
{
    static void Save(string path, int width) => new Pixels(width, 4).Save(Path.Combine(Folders.Persistent, path));

    [Fact]
    public void Elements_share_a_picture_until_the_last_lets_go()
    {
        Save("photos/rose.png", 6);
        var images = Enumerable.Range(0, 2).Select(_ => Make<RawImage>("Image", 0, 0, 10, 10).Object.Add<LocalTexture>()).ToList();
        foreach (var image in images) image.SetLocalTexture("photos/rose.png");
        var picture = images[0].Get<RawImage>()!.Texture!;
        Assert.Same(picture, images[1].Get<RawImage>()!.Texture);
        // A path without a file leaves the old picture on the image.
        images[0].SetLocalTexture("photos/nothing.png");
        Assert.Same(picture, images[0].Get<RawImage>()!.Texture);
        images[0].Dispose();
        Assert.False(picture.IsDestroyed);
        // The other image has already let go, so this is the last hold and the picture goes with
        // it.
        images[1].DestroyNow();
        Assert.True(picture.IsDestroyed);
    }

    [Fact]
    public void A_picture_is_needed_only_while_it_is_seen()
    {
        Save("rose.png", 6);
        var image = Make<RawImage>("Image", 0, 0, 10, 10);
        var dynamic = image.Object.Add<DynamicTexture>();
        dynamic.SetPath("/rose.png");
        var picture = image.Texture!;
        image.Object.ActiveSelf = false;
        // The path is emptied as well as the picture released.
        Assert.Equal((true, ""), (picture.IsDestroyed, dynamic.path));
    }

    [Theory]
    [InlineData("dynamic:/rose.png", true)]
    [InlineData("dynamic:/../outside.png", false)]
    [InlineData("rose.png", false)]
    public void Nothing_outside_the_players_folder_is_shown(string path, bool isShown)
    {
        Save("rose.png", 6);
        // Both files exist, so a case that shows nothing is refused for its path: one leaves the
        // folder, the other lacks "dynamic:".
        Save("../outside.png", 6);
        var thing = Place("Mixed", 0, 0, 10, 10);
        // Inactive until both of its images are set, so that it does not wake without them.
        thing.ActiveSelf = false;
        var mixed = thing.Add<MixedTexture>();
        mixed.textureURL = Make<RawImage>("Web", 0, 0, 10, 10, thing).Object.Add<UrlImage>();
        mixed.textureDynamic = Make<RawImage>("Own", 0, 0, 10, 10, thing).Object.Add<DynamicTexture>();
        thing.ActiveSelf = true;
        mixed.SetPath(path);
        Assert.Equal(isShown, mixed.textureDynamic.Get<RawImage>()!.Texture is not null);
    }

    [Fact]
    public void Of_two_pictures_asked_for_the_later_shows()
    {
        Save("localimage/one.jpg", 6);
        Save("localimage/two.jpg", 8);
        var image = Make<RawImage>("Image", 0, 0, 10, 10);
        var loader = image.Object.Add<LocalJpgLoader>();
        Step();   // from now on the world's frames bring what is loaded
        // Neither load is awaited, so the second is asked for while the first may still be under
        // way.
        _ = loader.LoadJpg("one");
        _ = loader.LoadJpg("two");
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Step();
            // Enabled is asked first, so the texture is not read while the image is off.
            return image.Enabled && image.Texture!.Width == 8;   // the first may have been there at once
        }, 5000));
        // The picture is there on return, without a Step.
        loader.LoadJpgSync("one");
        Assert.Equal(6, image.Texture!.Width);
    }
}
