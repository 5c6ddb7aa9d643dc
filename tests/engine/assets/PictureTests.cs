/*
 * Turns SVG pictures and material files into assets and checks what appears on an offscreen
 * screen. Svg makes a one-coloured source, Write stores it and Build packs it. A Host is opened
 * after the build where a test has to load textures and draw. Pixels are then read from the middle
 * of the screen, after Step has drawn a frame. Broken sources are checked through the text of
 * Mistakes.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Content;

public class PictureTests : ContentTest
{
    static string Svg(string attributes, string fill = "#00ff00") =>
        $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 10 10\" {attributes}>\n<rect width=\"10\" height=\"10\" fill=\"{fill}\"/></svg>";

    [Fact]
    public void Pictures_of_a_folder_share_a_page_and_show_what_was_drawn()
    {
        Write("art/palette.css", ":root { --sky: #0000ff; }");
        Write("art/ui/green.svg", Svg("width='40' height='20' data-border='1, 2, 3, 4' data-pivot='0, 1'"));
        Write("art/ui/icons/blue.svg", Svg("width='30' height='30'", fill: "var(--sky)"));
        // At 1200 wide this one gets a texture of its own and does not join the shared page.
        Write("art/ui/far.svg", Svg("width='1200' height='100'", fill: "#ff0000"));
        Assert.Equal("", Mistakes(Build()));

        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 100, Height: 100));
        var green = Assets.Load<Sprite>("green")!;
        // The name is found although its case differs from the folder's and it ends in .png where
        // the source is an .svg.
        var blue = Assets.Load<Sprite>("UI/icons/blue.png")!;
        var far = Assets.Load<Sprite>("far")!;
        Assert.Equal((new Vector2(40, 20), new Vector4(1, 2, 3, 4), new Vector2(0, 1)), (green.Size, green.Border, green.Pivot));
        Assert.Same(green.Texture, blue.Texture);
        Assert.Same(Assets.Load<Texture>("far"), far.Texture);
        // Green is only a piece of the shared page, so no texture goes by its name.
        Assert.Null(Assets.Load<Texture>("green"));

        new SceneObject("Camera").Add<Camera>().HalfHeight = 0.5f;
        var shown = new SceneObject("Shown").Add<SpriteRenderer>();
        shown.Transform.Position = new Vector3(0, 0, 1);
        Assert.Equal(new Color(0, 0, 1), Middle(blue));
        Assert.Equal(new Color(1, 0, 0), Middle(far) with { G = 0, B = 0 });   // stored with slight losses

        // Sprites take turns on the same renderer, and a frame has to be drawn before the screen
        // shows the new one.
        Color Middle(Sprite sprite)
        {
            shown.Sprite = sprite;
            Step();
            return Screen.Read()[50, 50];
        }
    }

    [Fact]
    public void Who_does_not_wait_for_a_picture_hears_of_a_missing_file_and_sees_nothing_of_a_damaged_one()
    {
        // Both are wide enough to get files under their own names, which PageOf searches for.
        Write("art/ui/missing.svg", Svg("width='1200' height='30'"));
        Write("art/ui/damaged.svg", Svg("width='1300' height='30'"));
        Assert.Equal("", Mistakes(Build()));
        File.Delete(PageOf("missing"));
        // The block closes the file before the host starts, so the cut is on disk when the picture
        // is loaded.
        using (var page = File.OpenWrite(PageOf("damaged"))) page.SetLength(page.Length / 2);

        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 100, Height: 100));
        Assets.Steady = false;
        // A missing file is noticed at once and gives null. A damaged one first gives a sprite,
        // and its texture is destroyed later, when reading fails.
        Assert.Null(Assets.LoadOutline<Sprite>("missing"));
        Assert.Contains(Errors, static error => error.Contains("missing"));
        var damaged = Assets.LoadOutline<Sprite>("damaged")!.Texture;
        new SceneObject("Camera").Add<Camera>();
        // Loading goes on beside the frames, so this steps until the failure has arrived, for 20
        // seconds at most.
        Assert.True(SpinWait.SpinUntil(() => { Step(); return damaged.IsDestroyed; }, TimeSpan.FromSeconds(20)));
        Assert.Contains(Errors, static error => error.Contains("damaged"));

        // Single throws unless exactly one file fits, so a picture that landed on a shared page
        // would show here.
        string PageOf(string name) => Directory.GetFiles(Output, $"{name}.*", SearchOption.AllDirectories).Single();
    }

    [Fact]
    public void A_picture_with_looks_is_drawn_in_the_colours_of_each()
    {
        Write("art/palette.css", ":root { --day-sky: #0000ff; --night-sky: #ff0000; }");
        // The star stands for the name of each look, so this reads --day-sky and --night-sky, and
        // the sprites get _day and _night at their ends.
        Write("art/ui/view.svg", Svg("width='30' height='30' data-looks='day, night'", fill: "var(--*-sky)"));
        Assert.Equal("", Mistakes(Build()));
        Assert.NotNull(Assets.Load<Sprite>("view_day"));
        Assert.NotNull(Assets.Load<Sprite>("view_night"));
        Write("art/ui/view.svg", Svg("width='30' height='30' data-looks='day, dusk'", fill: "var(--*-sky)"));
        // The palette has no --dusk-sky, so the second build has to name that colour.
        Assert.Contains("\"dusk-sky\"", Mistakes(Build()));
    }

    [Fact]
    public void A_material_draws_with_the_shader_and_values_of_its_files()
    {
        // The shader adds both values: #008000 has a green of 0.502, and 0.5 more goes past 1 and
        // shows as full green. Either value alone would be too dark.
        Write("shaders/Plain.glsl", "uniform vec4 paint; uniform vec4 more; vec4 surface() { return paint + more; }");
        Write("materials/Green.xml", "<Material shader='Plain' depth='TestAndWrite' paint='#008000' more='0, 0.5'/>");
        Write("models/Wall.xml", "<Model><Box size='4'/></Model>");
        // The box stands on its foot, so at y = -2 its four units reach from -2 to 2 and cover the
        // middle of the view.
        Write("scenes/Wall.xml", """
            <Scene>
              <Object><Camera/></Object>
              <Object position="0, -2, 5"><MeshRenderer mesh="Wall" material="Green"/></Object>
            </Scene>
            """);
        Assert.Equal("", Mistakes(Build()));
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 100, Height: 100));
        _ = Scenes.Load("Wall");
        Step(4);
        Assert.Equal(new Color(0, 1, 0), Screen.Read()[50, 50]);

        Write("materials/Green.xml", "<Material\nshader='Plane'/>");
        Assert.Equal("materials/Green.xml(2): There is no data \"shaders/Plane.glsl\". Did you mean \"Plain\"?", Mistakes(Build()));
    }

    [Theory]
    [InlineData("height='4'", "#000000", "art/ui/bad.svg(1): The picture needs width=\"...\" with a number.")]
    [InlineData("width='4' height='4' data-border='3'", "#000000", "art/ui/bad.svg(1): The picture needs data-border=\"...\" with 4 numbers.")]
    [InlineData("width='4' height='4'", "var(--gras)", "art/ui/bad.svg(2): art/palette.css has no colour \"gras\". Did you mean \"grass\"?")]
    public void Mistakes_in_pictures_stop_the_build(string attributes, string fill, string message)
    {
        Write("art/palette.css", ":root { --grass: #00ff00; }");
        Write("art/ui/bad.svg", Svg(attributes, fill));
        // A good picture beside the bad one must add nothing to the message.
        Write("art/ui/good.svg", Svg("width='4' height='4'"));
        Assert.Equal(message, Mistakes(Build()));
    }
}
