/*
 * Checks how images get pictures by web address, share them and let them go, against a server on
 * this computer. Show only starts a request; Wait then runs frames until the result has arrived.
 * The server's list Asked tells whether a picture came from the web or from memory. Tests change
 * Files between requests to make the server answer differently.
 */
using Engine.Drawing;
using Engine.Ui;
using Tests.Engine.Ui;
using Xunit;

namespace Tests.Ui;

public sealed class WebPictureTests : UiTest
{
    readonly PictureHost host = new();

    public WebPictureTests()
    {
        // The two pictures differ in width, 6 and 3, by which tests tell them apart.
        host.Files["rose.png"] = ("image/png", new Pixels(6, 4).ToPng());
        host.Files["tulip.png"] = ("image/png", new Pixels(3, 2).ToPng());
        // The content is a real picture, so only the told type can refuse it; broken.png is the
        // reverse.
        host.Files["page.html"] = ("text/html", new Pixels(1, 1).ToPng());
        host.Files["broken.png"] = ("image/png", [1, 2, 3]);
        UrlTextureCacheService.Instance.Init();
    }

    UrlImage Show(string file)
    {
        var image = Make<RawImage>("Image", 0, 0, 10, 10).Object.Add<UrlImage>();
        image.Url = host.Address + file;
        return image;
    }

    /// <summary>
    /// Frames must run here because loaded pictures reach their images through Step. Gives false
    /// after 20 seconds.
    /// </summary>
    static bool Wait(Func<bool> until) => SpinWait.SpinUntil(() =>
    {
        Step();
        Thread.Sleep(1);   // to those who work for it
        return until();
    }, 20000);

    static Texture? On(UrlImage image) => image.Get<RawImage>()!.Texture;

    [Fact]
    public void Images_of_one_address_share_one_picture()
    {
        // Both ask before any answer can be shown, and still the server is asked only once.
        var (first, second) = (Show("rose.png"), Show("rose.png"));
        Assert.True(Wait(() => On(first) is not null && On(second) is not null));
        var picture = On(first)!;
        Assert.Equal((picture, 6, 4), (On(second), picture.Width, picture.Height));
        Assert.Single(host.Asked);

        first.DestroyNow();
        Assert.False(picture.IsDestroyed);
        var told = 0;
        second.OnLoaded += () => told++;
        second.Url = host.Address + "rose.png";
        // The picture is still held, so OnLoaded comes within the assignment, without a Step.
        Assert.Equal(1, told);
        second.DestroyNow();
        Assert.True(picture.IsDestroyed);
    }

    [Fact]
    public void Who_lets_go_of_a_picture_at_once_takes_it_from_nobody()
    {
        var (first, second) = (Show("rose.png"), Show("rose.png"));
        // The first image goes while the picture is being handed out. The second must get it
        // whole, although the first has already released its hold.
        first.OnLoaded += first.DestroyNow;
        Assert.True(Wait(() => On(second) is { IsDestroyed: false }));
    }

    [Fact]
    public void An_image_shows_the_last_address_only()
    {
        var image = Show("rose.png");
        // Set before any frame has run; width 3 below shows that the tulip won.
        image.Url = host.Address + "tulip.png";
        Assert.True(Wait(() => On(image) is not null));
        Assert.Equal(3, On(image)!.Width);
        image.disposeOnDisable = true;
        image.Object.ActiveSelf = false;
        // The picture was released when the image was hidden, so showing it again costs a second
        // request.
        image.Object.ActiveSelf = true;
        Assert.True(Wait(() => On(image) is { IsDestroyed: false }));
        Assert.Equal(2, host.Asked.Count(static name => name == "tulip.png"));
    }

    [Theory]
    [InlineData("page.html")]
    [InlineData("broken.png")]
    [InlineData("nothing.png")]
    public void What_is_no_picture_is_asked_for_again_with_the_next_request(string file)
    {
        var image = Show(file);
        var told = 0;
        image.OnLoaded += () => told++;
        Assert.True(Wait(() => Errors.Count == 1));
        // Changed only after the error has come, so the first request surely got the bad answer.
        host.Files[file] = host.Files["rose.png"];
        Assert.Equal((null, 0), (On(image), told));
        // Assigning the same address asks again, since a failure is not kept.
        image.Url = image.Url;
        Assert.True(Wait(() => told == 1));
        Assert.Equal(2, host.Asked.Count);
    }

    [Fact]
    public void A_copy_on_disk_shows_while_the_web_can_not_be_reached()
    {
        var address = host.Address + "rose.png";
        UrlTextureCacheService.Instance.SaveDiskCache(address);
        Assert.True(Wait(() => UrlTextureCacheService.Instance.IsDiskCached(address)));
        Assert.Single(Directory.GetFiles(Path.Combine(Folders.Persistent, "textures"), "*.tex"));

        // From here on the server answers 404. The second request in Asked shows that the web was
        // tried, and the picture came from disk.
        host.Files.Clear();
        var image = Show("rose.png");
        Assert.True(Wait(() => On(image) is not null));
        Assert.Equal((6, 2), (On(image)!.Width, host.Asked.Count));
        // One more character makes another address, for which nothing is kept.
        Assert.Null(UrlTextureCacheService.Instance.GetCachedTexture(address + "?"));
    }

    public override void Dispose()
    {
        host.Dispose();
        base.Dispose();
    }
}
