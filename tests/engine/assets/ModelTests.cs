/*
 * Builds small XML models and checks the meshes that come out. A test writes recipes with Write,
 * runs Build, wants Mistakes to give an empty text, and only then loads the mesh through Assets.
 * Corners fetches the three vertices of a face for Volume and for the check of normals, while
 * Rounded turns bounds into text that the cases can spell out. The last test goes the other way
 * and compares the messages of a failed build.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Content;

public class ModelTests : ContentTest
{
    /// <summary>
    /// The volumes come from geometry: a cylinder of radius 1 and height 2 has 2π = 6.28, and with
    /// taper 0 it is a cone of π * 3 / 3 = 3.14. The bent one is π long over a quarter turn, so its
    /// middle line has radius 2 and ends at x = 2, with 0.1 more for its own thickness at y = 2.1.
    /// </summary>
    [Theory]
    [InlineData("<Box size='2, 4, 6'/>", 48, "-1, 0, -3", "1, 4, 3")]
    [InlineData("<Box size='2' bevel='0.001'/>", 8, "-1, 0, -1", "1, 2, 1")]
    [InlineData("<Cylinder radius='1' height='2' sides='64'/>", 6.28f, "-1, 0, -1", "1, 2, 1")]
    [InlineData("<Cylinder radius='1' height='3' sides='64' taper='0'/>", 3.14f, "-1, 0, -1", "1, 3, 1")]
    [InlineData("<Cylinder radius='0.1' height='3.1416' sides='8' rings='32' bend='90'/>", 0.089f, "-0.1, 0, -0.1", "2, 2.1, 0.1")]
    [InlineData("<Ball size='2, 2, 4' sides='64'/>", 8.38f, "-1, 0, -2", "1, 2, 2")]
    [InlineData("<Plate outline='0, 0; 2, 0; 2, 2; 1, 1; 0, 2' depth='1'/>", 3, "0, 0, -0.5", "2, 2, 0.5")]
    [InlineData("<Box size='2, 4, 6' radius='0.001'/>", 48, "-1, 0, -3", "1, 4, 3")]
    [InlineData("<Box size='2' radius='1' steps='12'/>", 4.19f, "-1, 0, -1", "1, 2, 1")]
    [InlineData("<Blob balls='0, 0, 0, 1' detail='14'/>", 4.19f, "-1, -1, -1", "1, 1, 1")]
    [InlineData("<Blob balls='0, 0, 0, 1; 1.5, 0, 0, 1' melt='0.01' detail='24'/>", 7.97f, "-1, -1, -1", "2.5, 1, 1")]
    [InlineData("<Pebble size='2' power='2' cheeks='0' detail='14'/>", 4.19f, "-1, 0, -1", "1, 2, 1")]
    [InlineData("<Ribbon points='0, 0, 0; 0, 1, 0; 0, 3, 0' size='2, 1' up='0, 0, 1'/>", 6, "-1, 0, -0.5", "1, 3, 0.5")]
    [InlineData("<Group at='0, 1, 0' mirror='x'><Box size='1' at='2, 0, 0' repeat='2' step='0, 0, 3'/></Group>", 4, "-2.5, 1, -0.5", "2.5, 2, 3.5")]
    [InlineData("<Box size='1' at='2, 0, 0' repeat='4' stepTurn='0, 90, 0'/>", 4, "-2.5, 0, -2.5", "2.5, 1, 2.5")]
    public void A_recipe_becomes_a_closed_solid(string shape, float volume, string min, string max)
    {
        Write("models/Thing.xml", $"<Model>{shape}</Model>");
        Assert.Equal("", Mistakes(Build()));
        var mesh = Assets.Load<Mesh>("Thing")!;
        Assert.Equal((min, max), (Rounded(mesh.Min), Rounded(mesh.Max)));
        // One percent is allowed, because 64 sides or a coarse blob only come near the round
        // shape.
        Assert.Equal(volume, Volume(mesh), volume * 0.01f);
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = Corners(mesh, i);
            // The cross product gives the side from which the corners' order makes the face look
            // outwards, and the stored normal has to agree with it.
            Assert.True(Vector3.Dot(a.Normal, Vector3.Cross(b.Position - a.Position, c.Position - a.Position)) > 0, "a normal points inwards");
        }
    }

    [Fact]
    public void A_part_is_used_in_other_models_and_coloured_there()
    {
        Write("models/parts/wheel.xml", "<Model><Cylinder radius='1' height='1'/><Box size='1' color='#00ff00'/></Model>");
        Write("models/Cart.xml", "<Model><Use part='wheel' at='5, 0, 0' color='#ff0000'/></Model>");
        Assert.Equal("", Mistakes(Build()));
        var cart = Assets.Load<Mesh>("Cart")!;
        Assert.Equal("4, 0, -1", Rounded(cart.Min));
        // The cylinder has no colour and takes the red of the Use, while the box keeps its own
        // green. Distinct keeps the order of first appearance, so the cylinder's vertices must
        // come first.
        Assert.Equal([new Color(1, 0, 0).Pack(), new Color(0, 1, 0).Pack()], cart.Vertices.Select(static vertex => vertex.Color).Distinct());
    }

    [Fact]
    public void Small_furniture_lacks_in_wide_views_what_nobody_sees_from_above()
    {
        Write("models/home/pot.xml", "<Model><Cylinder radius='0.4' height='1' sides='16'/></Model>");
        Write("models/home/table.xml", "<Model><Cylinder radius='1.4' height='1' sides='16'/></Model>");
        Assert.Equal("", Mistakes(Build()));
        var pot = Assets.Load<Mesh>("home/pot")!;
        var faces = pot.Indices.Chunk(3).Select(face => (Up: pot.Vertices[face[0]].Normal.Y, IsLined: OutlineCorner.Unpack(pot.Vertices[face[0]].Line).Away != Vector3.Zero)).ToList();
        // The first Length indices hold the sides, which carry outlines, and the top, which
        // carries none. No face with a normal of -1 is among them.
        Assert.Equal([(0, true), (1, false)], faces[..(pot.Length / 3)].Distinct());
        Assert.Equal([(-1, true)], faces[(pot.Length / 3)..].Distinct());   // for the line below it
        // 16 sides make 32 triangles, and top and bottom 16 each, so the finer range has all 64.
        Assert.Equal(64, pot.Finer!.Value.Length / 3);
        Assert.Equal((64, null), (Assets.Load<Mesh>("home/table")!.Length / 3, Assets.Load<Mesh>("home/table")!.Finer));
    }

    /// <summary>The sum over tetrahedrons from the origin: right only where every face is there and looks outwards.</summary>
    static float Volume(Mesh mesh)
    {
        var sum = 0f;
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = Corners(mesh, i);
            // A sixth of this product is the signed volume between the origin and the face. Faces
            // that look away from the origin add and those that look towards it subtract, which
            // leaves the inside.
            sum += Vector3.Dot(a.Position, Vector3.Cross(b.Position, c.Position)) / 6;
        }
        return sum;
    }

    static (MeshVertex A, MeshVertex B, MeshVertex C) Corners(Mesh mesh, int at) =>
        (mesh.Vertices[mesh.Indices[at]], mesh.Vertices[mesh.Indices[at + 1]], mesh.Vertices[mesh.Indices[at + 2]]);

    /// <summary>
    /// Rounding -0.04 gives negative zero, which would print as "-0". Adding 0 makes it a plain
    /// zero.
    /// </summary>
    static string Rounded(Vector3 place) => $"{MathF.Round(place.X, 1) + 0f}, {MathF.Round(place.Y, 1) + 0f}, {MathF.Round(place.Z, 1) + 0f}";

    [Theory]
    [InlineData("<Bocks/>", "There is no shape \"Bocks\". Use Box, Cylinder, Ball, Lathe, Plate, Blob, Ribbon, Scalp, Pebble, Features, Mark, Group, Use.")]
    [InlineData("<Use part='wheel'/>", "There is no model \"wheel\" in models/parts.")]
    [InlineData("<Box/>", "<Box> needs the attribute \"Size\".")]
    [InlineData("<Box size='1' colour='#fff'/>", "<Box> has no member \"colour\" that can be set. Did you mean \"Color\"?")]
    public void Mistakes_in_recipes_stop_the_build(string shape, string message)
    {
        Write("models/Bad.xml", $"<Model>\n{shape}</Model>");
        Assert.Equal($"models/Bad.xml(2): {message}", Mistakes(Build()));
    }
}
