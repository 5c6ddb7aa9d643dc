/*
 * Builds body parts against a small skeleton and checks which bones hold their vertices, how they
 * are painted and how they morph. The constructor writes the rig before each test, and a test may
 * write another over it before it calls Build. The results are then read from the mesh: its Skin
 * has the bones, a hold for each vertex and the morph shapes. The last test compares the messages
 * for bones and rigs that do not exist.
 */
using Engine.Content;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Content;

/// <summary>Recipes of what people are put together from.</summary>
public class PartTests : ContentTest
{
    public PartTests()
    {
        // Seen from Body, ArmL begins at x = 1, HandL at x = 2 and ArmR at x = -1. Body itself is
        // turned half around, so a mesh laid out in the root's directions would have left and
        // right swapped.
        Write("templates/people/Rig.xml", "<Object><Object name='Body' rotation='0, 180, 0'><Object name='ArmL' position='1, 1, 0'><Object name='HandL' position='1, 0, 0'/></Object><Object name='ArmR' position='-1, 1, 0'/></Object></Object>");
        Write("materials/Person.xml", "<Material shader='Toon'/>");
    }

    [Fact]
    public void A_part_follows_the_bones_that_it_names_on_both_sides()
    {
        // The small box names ArmL alone, but its mirrored copy at x = -0.5 has to follow ArmR.
        Write("people/sleeve.xml", "<Part rig='people/Rig' bone='Body'><Ribbon points='0, 1, 0; 3, 1, 0' size='0.2' steps='3' bones='ArmL, HandL'/><Box size='1' at='-2, 0, 0' bones='ArmR'/><Box size='0.1' mirror='x' at='0.5, 0, 0' bones='ArmL'/></Part>");
        Assert.Equal("", Mistakes(Build()));
        var mesh = Assets.Load<Mesh>("people/sleeve")!;
        var skin = mesh.Skin!;
        for (var i = 0; i < mesh.Vertices.Length; i++)
        {
            var place = mesh.Vertices[i].Position;
            // Share is the weight of the second bone, so above 127 that one has the greater hold.
            var holder = skin.Bones[skin.Holds[i].Share > 127 ? skin.Holds[i].Second : skin.Holds[i].First].Name;
            Assert.Equal(place.X < 0 ? "ArmR" : place.X > 2.1f ? "HandL" : "ArmL", holder);
        }
        Assert.NotNull(Assets.Load<SceneObject>("people/sleeve")!.Get<SkinnedMeshRenderer>());
        Assert.True(mesh.Finer!.Value.Indices.Length > mesh.Indices.Length);
        // Holds point to bones by index, so both meshes must list the same bones in the same
        // order.
        Assert.Equal(skin.Bones, mesh.Finer.Value.Skin!.Bones);
    }

    [Fact]
    public void A_raised_arm_neither_pulls_at_the_chest_nor_shows_what_is_painted_there()
    {
        // Replaces the rig of the constructor: the shoulder stays at x = 1, and the hand now hangs
        // at (2, 0).
        Write("templates/people/Rig.xml", "<Object><Object name='Body'><Object name='ArmL' position='1, 1, 0'><Object name='HandL' position='1, -1, 0'/></Object></Object></Object>");
        Write("people/sleeve.xml", "<Part rig='people/Rig' bone='Body' dye='Picture'><Box size='4, 0.1, 0.1'/><Box size='0.1' at='0.5, 0.2, 0' bones='Body, ArmL'/></Part>");
        Assert.Equal("", Mistakes(Build()));
        var mesh = Assets.Load<Mesh>("people/sleeve")!;
        // The small box names ArmL too, yet it ends at x = 0.55, short of the shoulder, and so
        // stays wholly with Body.
        Assert.All(mesh.Skin!.Holds, hold => Assert.Equal(("Body", 0), (mesh.Skin.Bones[hold.First].Name, hold.Share)));
        var sleeve = mesh.Vertices.Where(static corner => corner.Position.Y > 0.15f && corner.Normal.Z < -0.9f).ToList();
        // The sum turns u back into x across the four units of the wide box. The small box lies at
        // 0.5, and mirrored at the shoulder that is 1 + (1 - 0.5) = 1.5, or u = 0.4375.
        Assert.All(sleeve, static corner => Assert.InRange(corner.Uv.X * 2 * 4 - 2, 1.44f, 1.56f));   // as far outside of the shoulder as it lies inside
    }

    [Fact]
    public void A_mark_lies_on_the_head_and_changes_with_its_face()
    {
        Write("people/mouth.xml", "<Part rig='people/Rig' bone='Body'><Features><Mark spot='0, 0.2' width='0.1' top='0' bottom='-0.01'><Morph name='mouth_A' bottom='-0.08'/></Mark></Features></Part>");
        Assert.Equal("", Mistakes(Build()));
        var mesh = Assets.Load<Mesh>("people/mouth")!;
        Assert.All(mesh.Vertices, static corner => Assert.InRange(corner.Position.Z, -0.3f, -0.25f));
        var open = Assert.Single(mesh.Skin!.Shapes);
        Assert.Equal("mouth_A", open.Name);
        // The morph takes the bottom from -0.01 to -0.08, so the lowest corners move by -0.07.
        Assert.Equal(-0.07f, open.Moves.Min(static move => move.Y), 0.002f);
    }

    [Theory]
    [InlineData("<Part rig='people/Rig' bone='Boddy'/>", "There is no bone \"Boddy\". Did you mean \"Body\"?")]
    [InlineData("<Part rig='people/Rig' bone='Body'><Box size='1' bones='Tail'/></Part>", "people/Rig has no bone \"Tail\".")]
    [InlineData("<Part rig='people/Nobody' bone='Body'/>", "There are no bones templates/people/Nobody.xml.")]
    public void Mistakes_in_parts_stop_the_build(string part, string message)
    {
        Write("people/Bad.xml", part);
        Assert.EndsWith(message, Mistakes(Build()));
    }
}
