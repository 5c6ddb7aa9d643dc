using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

/// <summary>A test that looks at real pictures: 100 x 100 pixels that show 10 x 10 world units, the middle at 50, 50.</summary>
public abstract class PictureTest : WorldTest
{
    readonly Host host;
    protected readonly Camera Camera;

    protected PictureTest()
    {
        host = new Host(new HostOptions(HostMode.Offscreen, Width: 100, Height: 100));
        Screen.WorldScale = 1;   // every pixel counts
        Camera = new SceneObject("Camera").Add<Camera>();
        Camera.Transform.Position = new Vector3(0, 0, -10);
    }

    /// <summary>Something that draws as the test says.</summary>
    protected static Renderer Show(Action<DrawList> draw, int order = 0)
    {
        var shown = new SceneObject("Shown").Add<Drawn>();
        shown.How = draw;
        shown.SortingOrder = order;
        return shown;
    }

    /// <summary>A rectangle of one colour, given by its middle and size.</summary>
    protected static Span<Vertex> Fill(DrawList list, float x, float y, float width, float height, Color color, Texture? texture = null, Material? material = null)
    {
        var (left, right, bottom, top) = (x - width / 2, x + width / 2, y - height / 2, y + height / 2);
        var quad = list.AddQuads(texture ?? Texture.White, 1, material);
        quad[0] = new Vertex(new Vector3(left, bottom, 0), new Vector2(0, 0), color.Pack());
        quad[1] = new Vertex(new Vector3(left, top, 0), new Vector2(0, 1), color.Pack());
        quad[2] = new Vertex(new Vector3(right, top, 0), new Vector2(1, 1), color.Pack());
        quad[3] = new Vertex(new Vector3(right, bottom, 0), new Vector2(1, 0), color.Pack());
        return quad;
    }

    /// <summary>In perspective; the camera still shows 10 x 10 units where z is 0.</summary>
    protected void LookStraightOn()
    {
        Camera.Orthographic = false;
        Camera.FieldOfView = 2 * MathF.Atan(0.5f) * 180 / MathF.PI;
        Camera.Transform.Position = new Vector3(0, 0, -10);
    }

    /// <summary>A solid square around the middle.</summary>
    protected static MeshRenderer Wall(float half, float z, Color color)
    {
        var wall = new SceneObject("Wall").Add<MeshRenderer>();
        wall.Mesh = new Mesh();
        wall.Mesh.Fill([Corner(-1, -1), Corner(-1, 1), Corner(1, 1), Corner(1, -1)], [0, 1, 2, 0, 2, 3]);
        wall.Material = Material.Flat;
        return wall;

        MeshVertex Corner(int x, int y) => new(new Vector3(x * half, y * half, z), -Vector3.UnitZ, default, color.Pack());
    }

    protected Pixels Look()
    {
        Step();
        Assert.Empty(Errors);
        return Screen.Read();
    }

    /// <summary>Compares pixels, each as "x,y colour", allowing for the rounding of different cards.</summary>
    protected static void Sees(Pixels picture, params ReadOnlySpan<string> expected)
    {
        foreach (var pixel in expected)
        {
            var parts = pixel.Split(',', ' ');
            Assert.True(Color.TryParse(parts[2], out var wanted));
            var seen = picture[int.Parse(parts[0]), int.Parse(parts[1])];
            Assert.True(Vector4.Distance(wanted.ToVector(), seen.ToVector()) < 0.03f, $"At {pixel} there is {seen}.");
        }
    }

    public override void Dispose()
    {
        Screen.WorldScale = 0.7f;
        host.Dispose();
        base.Dispose();
    }

    sealed class Drawn : Renderer
    {
        public Action<DrawList> How = static _ => { };

        protected override void Draw(DrawList list) => How(list);
    }
}

/// <summary>A test that needs OpenGL, be it played by software; skipped where there is none.</summary>
public sealed class PictureFactAttribute : FactAttribute
{
    internal static readonly string? Missing = Probe();

    public PictureFactAttribute() => Skip = Missing;

    static string? Probe()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen));
        return host.HasPictures ? null : "No OpenGL 3.3 can be had on this machine, not even by software (on Linux: libegl1 and libgl1-mesa-dri).";
    }
}

/// <summary>The same with a table of cases.</summary>
public sealed class PictureTheoryAttribute : TheoryAttribute
{
    public PictureTheoryAttribute() => Skip = PictureFactAttribute.Missing;
}
