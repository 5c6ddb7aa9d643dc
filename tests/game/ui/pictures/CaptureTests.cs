/*
 * Checks the pictures that scripts take of the screen, merge and turn. The offscreen host gives a
 * screen of 540 by 960, on which the expected sizes rest. Images shows the panel and names its
 * elements for the scripts, so it comes before any Run; results are read back from the textures of
 * the images it returns.
 */
using Engine.Drawing;
using Engine.Ui;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Ui;

public class CaptureTests : PanelTest
{
    readonly Host host = new(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));

    RawImage[] Images()
    {
        var panel = Show("""
            <Rect size="1000, 800">
              <Rect name="photo" size="10, 10"><RawImage/></Rect><Rect name="other" size="10, 10"><RawImage/></Rect>
              <Rect name="frame" size="200, 100" position="100, 0"/>
            </Rect>
            """);
        Name("photo", "other", "frame");
        return [.. panel.GetAllBelow<RawImage>()];
    }

    void Camera(string name, Color color) => new SceneObject(name).Add<Camera>().Background = color;

    [PictureFact]
    public void Scripts_take_a_picture_of_a_part_of_the_screen()
    {
        var photo = Images()[0];
        Camera("World", new Color(0, 1, 0));
        // "Nobody" has no camera; one name that is found is enough.
        Run("CaptureCameraExport.Capture('a', photo, { 'Nobody', 'World' }, 2, frame)");
        Assert.Equal("OnCaptureCameraFinished a", Messages());
        var picture = photo.Texture!.Read();
        // A panel unit is half a pixel here: the frame of 200 by 100 covers 100 by 50, less one
        // pixel on each side.
        Assert.Equal((98, 48, new Color(0, 1, 0)), (picture.Width, picture.Height, picture[9, 9]));

        Run("UIWindowExport.SetAnchoredPosition(frame, 500, 0) CaptureCameraExport.Capture('b', photo, { 'World' }, 1, frame)");
        // The left edge is 500 - 100 = 400 units, or 200 pixels, right of the middle at 270. The
        // right edge would be at 570, so the screen cuts it at 540 and 69 pixels remain.
        Assert.Equal(540 - (270 + 200 + 1), photo.Texture.Width);
        Run("CaptureCameraExport.Capture('c', photo, { 'World' }, 1, 0)");
        Assert.Equal((540, 960), (photo.Texture.Width, photo.Texture.Height));
        // Takes the messages of b and c away, so that only d is left to compare.
        Messages();
        Run("CaptureCameraExport.Capture('d', photo, { 'Nobody' }, 1, 0)");
        Assert.Equal("OnCaptureCameraFailed d empty_cameras", Messages());
    }

    [PictureFact]
    public void Pictures_are_turned_and_laid_over_others()
    {
        var images = Images();
        var base4 = new Pixels(4, 2);
        base4.Bytes.AsSpan().Fill(255);
        base4.Save(Path.Combine(Folders.Persistent, "share.png"));
        var dot = new Pixels(1, 1);
        dot.Bytes[0] = dot.Bytes[3] = 255;
        dot.Save(Path.Combine(Folders.Persistent, "dot.png"));
        // This file exists, so the refusal below comes from its path.
        dot.Save(Path.Combine(Folders.Persistent, "../outside.png"));
        Photo.Show(images[1], new Pixels(2, 1));
        var given = images[1].Texture!;
        // The base is 4 wide: x = 3 is its last column, and the dot at x = 4 falls outside and
        // leaves no trace.
        const string places = "overlayImages = { '/dot.png', '/dot.png' }, overlayImagePositions = { { x = 3, y = 0 }, { x = 4, y = 0 } }, overlayWindowIds = { other }, overlayWindowPositions = { { x = 0, y = 1 } }";
        Assert.Equal("true false false", Answer($$"""
            local E = CaptureCameraExport
            return E.MergeTextures { resultWindowId = photo, shareImage = "/share.png", {{places}} }, E.MergeTextures { resultWindowId = photo, shareImage = "/../outside.png" }, E.MergeTextures { resultWindowId = 0 }
            """));
        static string Map(Pixels picture) => string.Join(' ', Enumerable.Range(0, picture.Height).Select(y => string.Concat(Enumerable.Range(0, picture.Width).Select(x => picture[x, picture.Height - 1 - y] switch { { A: 0 } => '.', { G: 0 } => 'r', _ => 'w' }))));
        // Positions count from the bottom, while Map prints the top row first. The clear picture
        // replaces two white pixels instead of blending, and its window loses it.
        Assert.Equal(("..ww wwwr", true, null), (Map(images[0].Texture!.Read()), given.IsDestroyed, images[1].Texture));
        Run("CaptureCameraExport.RotateTextureClockwiseBy90Degree(photo)");
        // The left column read upwards, "w.", becomes the top row.
        Assert.Equal("w. w. ww rw", Map(images[0].Texture!.Read()));
    }

    public override void Dispose()
    {
        host.Dispose();
        base.Dispose();
    }
}
