/*
 * Places blocks and flat squares before the camera and checks their outlines, visible sides, moved
 * corners, shadows and drawing order by single pixels. Block builds a closed cube with outward
 * faces, and Square gives the corners of one face for tests that bring their own indices. The
 * shadow tests rely on a floor whose front lies at z = 1 and on suns that meet it at 45 degrees.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

/// <summary>How solid shapes stand in the light: lines, sides, shadows.</summary>
public class SolidTests : PictureTest
{
    static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0);

    [PictureFact]
    public void A_shape_has_a_line_of_its_own_deeper_colour_around_it()
    {
        var plain = new Material("Flat") { Sides = Sides.Front };
        var outlined = new Material("Flat") { Sides = Sides.Front, Outline = 0.1f };   // at this distance half a unit wide
        Block(Red, new Vector3(-2.5f, 0, 0), outlined);
        Block(Red, new Vector3(2.5f, 0, 0), plain);
        // The left block fills pixels 15 to 35 and its line reaches 5 further, to 10 and 40. The
        // right one begins at 65 and has no line, so 63 is empty.
        Sees(Look(), "25,50 f00", "12,50 7a0000", "38,50 7a0000", "25,62 7a0000", "6,50 000", "75,50 f00", "63,50 000");
    }

    [PictureFact]
    public void A_material_shows_the_sides_that_it_has()
    {
        // The indices run the other way round than in Block, so the square turns its back to the
        // camera: Front hides it, Back shows it, and a material that says nothing shows both
        // sides.
        Block(Red, new Vector3(-2.5f, 0, 0), new Material("Flat") { Sides = Sides.Front }).Mesh!.Fill([.. Square(Red)], [0, 2, 1, 0, 3, 2]);
        Block(Red, new Vector3(0, 0, 0), new Material("Flat") { Sides = Sides.Back }).Mesh!.Fill([.. Square(Red)], [0, 2, 1, 0, 3, 2]);
        Block(Red, new Vector3(2.5f, 0, 0), new Material("Flat")).Mesh!.Fill([.. Square(Red)], [0, 2, 1, 0, 3, 2]);
        Sees(Look(), "25,50 000", "50,50 f00", "75,50 f00");
    }

    [PictureFact]
    public void A_shader_can_move_corners()
    {
        // The same source serves both stages: with Corners defined it moves places, otherwise it
        // gives colours. It must work for meshes and for quads of a draw list alike.
        Shader.Add("Up", "#ifdef Corners\nvoid move() { place.y += 2; }\n#else\nvec4 surface() { return tint; }\n#endif");
        Block(Red, Vector3.Zero, new Material("Up"));
        Show(list => Fill(list, 3, 0, 1, 1, Green, material: new Material("Up")));
        Sees(Look(), "50,70 f00", "50,45 000", "80,70 0f0");
    }

    [PictureFact]
    public void Shadows_fall_away_from_the_sun_and_follow_it()
    {
        var sun = new SceneObject("Sun").Add<Light>();
        sun.Transform.Forward = new Vector3(1, 0, 1);
        var shadows = sun.Object.Add<BakedShadows>();
        shadows.Size = 20;
        var toon = new Material("Toon") { Sides = Sides.Front };
        Block(Color.White, new Vector3(0, 0, 2), toon).Transform.LocalScale = new Vector3(20, 20, 1);
        // Its faces at z = -2 and z = 0 are 3 and 1 units before the floor, so light going right
        // and inwards casts a shadow from x = -2 to 2. Pixel 60 is x = 1, within it; pixel 80 is
        // outside.
        var thing = Block(Color.White, new Vector3(-2, 0, -1), toon);

        var picture = Look();
        var light = picture[80, 50].G;
        Assert.True(picture[60, 50].G < light * 0.9f, "no shadow on the right");
        Assert.Equal(light, picture[20, 20].G, 0.02f);

        // The shadow now reaches up to y = 4, over pixel 30,80. The angle to the floor is the same
        // as before, so open floor keeps its brightness and can still be compared with the first
        // value.
        sun.Transform.Forward = new Vector3(0, 1, 1);
        picture = Look();
        Assert.True(picture[30, 80].G < light * 0.9f, "no shadow above");
        Assert.Equal(light, picture[60, 50].G, 0.02f);

        thing.Object.DestroyNow();
        // The turned sun needed no such call, but here the shadows are renewed by hand after the
        // thing that cast them has gone.
        shadows.Renew();
        Assert.Equal(light, Look()[30, 80].G, 0.02f);
    }

    [PictureFact]
    public void Shadows_are_there_again_when_another_sun_has_come_and_gone()
    {
        var sun = new SceneObject("Sun").Add<Light>();
        sun.Transform.Forward = new Vector3(1, 0, 1);
        sun.Object.Add<BakedShadows>().Size = 20;
        var toon = new Material("Toon") { Sides = Sides.Front };
        Block(Color.White, new Vector3(0, 0, 2), toon).Transform.LocalScale = new Vector3(20, 20, 1);
        Block(Color.White, new Vector3(-2, 0, -1), toon);
        var before = Look()[60, 50];

        // A second BakedShadows takes part for one frame and leaves; the first must then give
        // exactly the same pixel as before.
        var other = new SceneObject("Place").Add<BakedShadows>();
        Look();
        other.Object.DestroyNow();
        Assert.Equal(before, Look()[60, 50]);
    }

    [PictureFact]
    public void What_lies_on_solid_things_is_drawn_at_once_and_covers_nothing_else()
    {
        var software = Device.GraphicsName;
        Device.GraphicsName = "A real card";   // which isn't helped by what was drawn before
        LookStraightOn();
        var (square, glass) = (new Sprite(Texture.White, "Square", new Vector2(0.5f), Vector2.One, Vector2.One), new Material("Flat"));
        Block(Color.White, new Vector3(0, 0, 22), Material.Flat).Transform.LocalScale = new Vector3(40, 40, 1);
        // Red and green alternate in depth, so drawing strictly from back to front would change
        // material at each square. The red ones are decals and go first, together. That is why the
        // green at z = 2 shows over the red at z = 1.
        for (var i = 0; i < 5; i++)
        {
            Square(Red, i * 4 + 1, Material.Flat).IsDecal = true;
            Square(Green, i * 4 + 2, glass).Transform.LocalScale = new Vector3(0.5f);
        }
        Sees(Look(), "50,50 0f0", "57,50 f00");
        Device.GraphicsName = software;
        // One call for the wall, one for the five decals and one for the five green squares.
        Assert.Equal(3, Screen.DrawCalls);

        SpriteRenderer Square(Color color, float z, Material material)
        {
            var shown = new SceneObject("Square").Add<SpriteRenderer>();
            (shown.Sprite, shown.Size, shown.Color, shown.Material) = (square, new Vector2(2), color, material);
            shown.Transform.Position = new Vector3(0, 0, z);
            return shown;
        }
    }

    /// <summary>A block of two units with lines at its corners.</summary>
    static MeshRenderer Block(Color color, Vector3 place, Material material)
    {
        var mesh = new Mesh();
        Vector3[] corners = [new(-1, -1, -1), new(-1, 1, -1), new(1, 1, -1), new(1, -1, -1), new(-1, -1, 1), new(-1, 1, 1), new(1, 1, 1), new(1, -1, 1)];
        // Since the cube is centred on zero, a corner's place also serves as the direction in
        // which its outline grows. The eight corners are shared by all faces and have one normal,
        // towards the camera.
        mesh.Fill([.. corners.Select(corner => new MeshVertex(corner, -Vector3.UnitZ, default, color.Pack(), OutlineCorner.Pack(corner, 0)))],
            [0, 1, 2, 0, 2, 3, 7, 6, 5, 7, 5, 4, 4, 5, 1, 4, 1, 0, 3, 2, 6, 3, 6, 7, 1, 5, 6, 1, 6, 2, 4, 0, 3, 4, 3, 7]);
        var block = new SceneObject("Block").Add<MeshRenderer>();
        (block.Mesh, block.Material, block.Transform.Position) = (mesh, material, place);
        return block;
    }

    /// <summary>
    /// The normal points away from the camera, which fits the reversed indices that the test uses
    /// with it.
    /// </summary>
    static IEnumerable<MeshVertex> Square(Color color) =>
        new Vector3[] { new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0) }.Select(corner => new MeshVertex(corner, Vector3.UnitZ, default, color.Pack()));
}
