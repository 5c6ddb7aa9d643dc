/*
 * Builds a small mesh of two blocks, each held by its own bone, and checks by pixels where bones,
 * shapes and the finer form put its corners. Blocks makes a new mesh at each call, while the
 * renderers made by Show may share one mesh and still have a pose of their own.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

/// <summary>Shapes that follow bones.</summary>
public class SkinTests : PictureTest
{
    static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0);

    /// <summary>Two blocks side by side: "Left" holds one, "Right" the other; the shape "Wide" moves the corners on the far right.</summary>
    static Mesh Blocks()
    {
        var mesh = new Mesh
        {
            Skin = new Skin
            {
                Bones = [new("Left", -1, new(-2, 0, 0)), new("Right", -1, new(2, 0, 0))],
                Holds = [default, default, default, default, new(1, 1, 0), new(1, 1, 0), new(1, 1, 0), new(1, 1, 0)],
                Parts = [6, 6],
                Shapes = [new("Wide", [6, 7], [new(1, 0, 0), new(1, 0, 0)])],
            },
        };
        mesh.Fill([.. Block(-2, Red), .. Block(2, Green)], [0, 1, 2, 0, 2, 3, 4, 5, 6, 4, 6, 7]);
        return mesh;
    }

    static MeshVertex[] Block(float x, Color color) =>
        [.. new Vector2[] { new(-1, -1), new(-1, 1), new(1, 1), new(1, -1) }.Select(corner => new MeshVertex(new(x + corner.X, corner.Y, 0), -Vector3.UnitZ, default, color.Pack()))];

    static SkinnedMeshRenderer Show(Mesh mesh)
    {
        var shown = new SceneObject("Blocks").Add<SkinnedMeshRenderer>();
        (shown.Mesh, shown.Materials) = (mesh, [new Material("Flat")]);
        return shown;
    }

    [PictureFact]
    public void Corners_go_where_their_bones_go()
    {
        var shown = Show(Blocks());
        Sees(Look(), "30,50 f00", "70,50 0f0", "50,50 000");
        shown.Bones[1].LocalPosition += new Vector3(0, 3, 0);
        // Shrinks around the bone's own place at x = -2, so the block now reaches from pixel 25 to
        // 35 and 22 is empty.
        shown.Bones[0].LocalScale = new Vector3(0.5f);
        Sees(Look(), "30,50 f00", "22,50 000", "70,50 000", "70,80 0f0");
    }

    [PictureFact]
    public void A_shape_is_taken_on_by_one_and_not_by_others_with_the_same_mesh()
    {
        var mesh = Blocks();
        var (one, other) = (Show(mesh), Show(mesh));
        other.Bones[1].LocalPosition += new Vector3(0, 3, 0);
        one.SetShape("Wide", 1);
        // A name that the mesh doesn't have must be passed over without an error, as Look would
        // report one.
        one.SetShape("Unknown", 1);
        Sees(Look(), "85,50 0f0", "85,80 000", "75,80 0f0");
        one.SetShape("Wide", 0);
        Sees(Look(), "85,50 000", "75,50 0f0");
    }

    [PictureFact]
    public void Close_by_the_finer_form_is_seen_in_the_same_pose()
    {
        var fine = Blocks();
        // White tells the finer form from the coarse one, which gets its red and green corners
        // from a fresh call of Blocks.
        foreach (ref var corner in fine.Vertices.AsSpan()) corner.Color = Color.White.Pack();
        var mesh = new Mesh { Skin = fine.Skin, Finer = new(() => fine) };
        mesh.Fill(Blocks().Vertices, fine.Indices);
        var shown = Show(mesh);
        shown.SetShape("Wide", 1);
        Sees(Look(), "30,50 f00", "85,50 0f0");
        // A unit now takes about 14 pixels. The widened block reaches x = 4, so pixel 93, just
        // beyond x = 3, is white only if the shape is kept.
        Camera.HalfHeight = 3.5f;
        shown.Bones[0].LocalPosition += new Vector3(0, 2, 0);
        Step();
        // Asking IsValueCreated doesn't make the value, so this waits until the renderer itself
        // has had it made.
        Assert.True(SpinWait.SpinUntil(() => mesh.Finer.IsValueCreated, TimeSpan.FromSeconds(5)));   // another thread makes it
        Sees(Look(), "21,50 000", "21,75 fff", "93,50 fff");
    }
}
