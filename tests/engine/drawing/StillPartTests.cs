/*
 * Checks pixels, and in places draw calls, to pin down that a software renderer draws only moving
 * things anew while the picture stays right. The constructor swaps the static name of the graphics
 * card and lays a lawn under everything, and Dispose puts the name back. Things move for
 * LongEnough frames, mostly through Wander, whose field the drawing callbacks read whenever they
 * run. After that Look and Sees compare colours at a few points, where 10 units span 100 pixels
 * and 50,50 is the middle.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

/// <summary>Where the processor plays the graphics card, what stands still is drawn once.</summary>
public class StillPartTests : PictureTest
{
    const int LongEnough = 60;   // frames

    static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    /// <summary>
    /// Read before the constructor overwrites the name, so that Dispose can restore it for later
    /// tests.
    /// </summary>
    readonly string card = Device.GraphicsName;
    readonly Texture lawn = new(1, 1);
    float wanders;   // from the left edge to the right

    public StillPartTests()
    {
        Device.GraphicsName = "llvmpipe";
        Paint(Green);
        Show(list => Fill(list, 0, 0, 10, 10, Color.White, lawn), order: -1);
    }

    [PictureFact]
    public void Only_what_moves_is_drawn_until_something_else_changes()
    {
        // The callback captures the variable and not its value, so turning it blue later changes
        // the fill without another call of Show.
        var sign = Red;
        Show(list => Fill(list, 0, 3, 2, 2, sign));
        Show(list => Fill(list, wanders - 5, 0, 2, 2, Blue));
        Wander();
        Sees(Look(), "50,50 00f", "50,80 f00", "30,50 0f0");
        Assert.Equal(1, Screen.DrawCalls);

        sign = Blue;
        Sees(Look(), "50,80 00f", "30,50 0f0");
        // Only the texel changes here, while the fill that uses the texture stays as it was.
        Paint(Red);
        Sees(Look(), "50,80 00f", "30,50 f00");
        Wander();
        Screen.Resize(50, 50);
        // Half the size halves the places: what was at 50,80 is now at 25,40.
        Sees(Look(), "25,25 00f", "25,40 00f", "15,25 f00");
        Wander();
        Sees(Look(), "25,25 00f", "25,40 00f", "15,25 f00");
    }

    [PictureFact]
    public void What_moves_goes_behind_solid_things_and_masks_that_stand_still()
    {
        Camera.Orthographic = false;
        Camera.FieldOfView = 2 * MathF.Atan(0.5f) * 180 / MathF.PI;   // shows 10 x 10 units where z is 0
        var wall = new SceneObject("Wall").Add<MeshRenderer>();
        wall.Mesh = new Mesh();
        wall.Mesh.Fill([Corner(0, -5), Corner(0, 5), Corner(5, 5), Corner(5, -5)], [0, 1, 2, 0, 2, 3]);
        wall.Material = Material.Flat;
        // At z 1 this is farther away than the wall at -0.01. It ends across the wall's left edge,
        // so 45,70 is blue and 55,70 stays red.
        Show(list => Fill(list, wanders - 5, 2, 2, 2, Blue)).Transform.Position = new Vector3(0, 0, 1);
        Show(list =>
        {
            // The mask is a band from y -2.5 to -1.5, and the blue fill reaches from -4 to 0. So
            // 45,30 is blue, but 45,40, one unit below the middle, shows the lawn.
            list.PushMask();
            Fill(list, 0, -2, 10, 1, Color.White);
            list.UseMask();
            Fill(list, wanders - 5, -2, 2, 4, Blue);
        }, order: 1);
        Wander();
        Sees(Look(), "45,70 00f", "55,70 f00", "45,30 00f", "55,30 00f", "45,40 0f0", "55,40 f00");

        static MeshVertex Corner(float x, float y) => new(new Vector3(x, y, -0.01f), Vector3.UnitZ, Vector2.Zero, Red.Pack());
    }

    [PictureFact]
    public void Under_a_shade_with_a_hole_every_few_frames_are_enough()
    {
        Show(list => Fill(list, wanders - 5, 0, 2, 2, Blue));
        Show(list =>
        {
            list.PushMask();
            Fill(list, 0, 0, 10, 4, Color.White);
            list.UseMask(inside: false);
            Fill(list, 0, 0, 10, 10, Color.Black);
        }, order: 1);
        Wander();
        var drawn = 0;
        for (var i = 0; i < 24; i++)
        {
            wanders += 0.1f;
            Step();
            if (Screen.DrawCalls > 0) drawn++;
        }
        // Blue moves in all 24 frames, yet only about one in six may draw.
        Assert.InRange(drawn, 3, 5);
        // Once nothing moves, the last of these frames must draw nothing. Blue has stopped at 7.4
        // - 5 = 2.4, around 74,50.
        for (var i = 0; i < 6; i++) Step();
        Assert.Equal(0, Screen.DrawCalls);
        Sees(Look(), "74,50 00f", "50,50 0f0", "74,80 000");
    }

    [PictureFact]
    public void People_walk_behind_and_before_what_stands_in_the_world()
    {
        Camera.Orthographic = false;
        Camera.FieldOfView = 2 * MathF.Atan(0.5f) * 180 / MathF.PI;
        var opaque = new Material("Flat") { Blend = Blend.Opaque };
        var somebody = Wall(Blue, 1, opaque);
        var tree = Wall(Red, 4, opaque);
        // A positive z is farther away than the tree at 0, so first the tree hides the walker,
        // then the walker the tree.
        foreach (var nearness in new[] { 0.01f, -0.01f })
        {
            for (var i = 0; i < LongEnough; i++)
            {
                somebody.Position = new Vector3(5f * (i + 1) / LongEnough - 5, 0, nearness);
                Step();
            }
            Sees(Look(), nearness > 0 ? "50,50 f00" : "50,50 00f", "60,60 f00", "20,50 0f0", "90,50 0f0");
        }
        // The tree now spans y 1 to 5, so the lawn must come back at 60,35, where it stood.
        tree.Position = new Vector3(0, 3, 0);
        Step(3);   // in which its trace fades
        Sees(Look(), "60,60 f00", "60,95 f00", "60,35 0f0", "50,50 00f");
        // Two units are 20 pixels, so what was at 60,60 is now at 40,60.
        Camera.Transform.Position += new Vector3(2, 0, 0);
        Sees(Look(), "40,60 f00", "60,60 0f0", "30,50 00f");

        static Transform Wall(Color color, float size, Material material)
        {
            var wall = new SceneObject("Wall").Add<MeshRenderer>();
            var half = size / 2;
            wall.Mesh = new Mesh();
            wall.Mesh.Fill([.. new[] { (-half, -half), (-half, half), (half, half), (half, -half) }.Select(at => new MeshVertex(new Vector3(at.Item1, at.Item2, 0), Vector3.UnitZ, Vector2.Zero, color.Pack()))], [0, 1, 2, 0, 2, 3]);
            wall.Material = material;
            return wall.Transform;
        }
    }

    public override void Dispose()
    {
        Device.GraphicsName = card;
        base.Dispose();
    }

    void Paint(Color color) => lawn.Write(0, 0, 1, 1, BitConverter.GetBytes(color.Pack()));

    /// <summary>Ends in the middle.</summary>
    void Wander()
    {
        // The last round gives exactly 5, which puts a thing drawn at wanders - 5 on x 0.
        for (var i = 0; i < LongEnough; i++)
        {
            wanders = 5f * (i + 1) / LongEnough;
            Step();
        }
    }
}
