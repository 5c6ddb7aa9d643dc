/*
 * Draws small scenes through one or more cameras and compares single pixels. Show records shapes
 * into a draw list, Look draws a frame and gives its pixels, and Sees compares them with colours
 * at "x,y". The usual view is 10 units wide on 100 pixels with the origin in the middle, so a unit
 * is 10 pixels, and y counts upwards. Other tests let a camera draw into a RenderTexture and read
 * that instead.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

public class CameraTests : PictureTest
{
    static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    [PictureFact]
    public void Overlays_draw_over_the_base_and_see_their_own_layers()
    {
        Camera.Background = Blue;
        // Masks are bits and layers are numbers: 1 lets layer 0 through, and 2 lets layer 1
        // through.
        Camera.Mask = 1;
        var overlay = new SceneObject("Overlay").Add<Camera>();
        overlay.Transform.Position = new Vector3(0, 0, -10);
        overlay.IsOverlay = true;
        overlay.Order = 1;
        overlay.Mask = 2;
        Show(list => Fill(list, 0, 0, 2, 2, Green)).Object.Layer = 1;
        // Order 5 counts only within the base camera, so the overlay's green still covers it.
        Show(list => Fill(list, 0, 0, 4, 4, Red), order: 5);
        Sees(Look(), "50,50 0f0", "65,50 f00", "90,50 00f");
    }

    [PictureFact]
    public void A_texture_shows_what_a_camera_sees_with_its_clips_and_masks()
    {
        var target = new RenderTexture(40, 40);
        var inner = new SceneObject("Inner").Add<Camera>();
        inner.Transform.Position = new Vector3(0, 0, -10);
        (inner.Target, inner.Mask, inner.Background) = (target, 2, Color.Clear);
        // The inner camera has to draw first, since the main one shows its texture in the same
        // frame.
        inner.Order = -1;
        Show(list =>
        {
            // The clip leaves the lower half and the mask the left half, so only the lower left
            // quarter turns red.
            list.PushClip(Matrix4x4.Identity, new Vector2(-5, -5), new Vector2(5, 0));
            list.PushMask();
            Fill(list, -2.5f, 0, 5, 10, Color.White);
            list.UseMask();
            Fill(list, 0, 0, 10, 10, Red);
        }).Object.Layer = 1;

        Camera.Mask = 1;
        Show(list => Fill(list, 0, 0, 8, 8, Color.White, target));
        Sees(Look(), "30,30 f00", "30,70 000", "70,30 000", "70,70 000", "5,5 000");
        Sees(target.Read(), "10,10 f00", "10,30 00000000", "30,10 00000000");
    }

    [PictureFact]
    public void A_camera_that_is_off_draws_when_it_is_asked()
    {
        var target = new RenderTexture(4, 4);
        var camera = new SceneObject("Photo").Add<Camera>();
        (camera.Enabled, camera.Target, camera.Background) = (false, target, Green);
        // A frame passes, but the disabled camera leaves its target empty until Render is called.
        Look();
        Sees(target.Read(), "1,1 00000000");
        camera.Render();
        Sees(target.Read(), "1,1 0f0");

        var copy = new RenderTexture(4, 4);
        // Swaps red and green, so the green photograph must arrive as red. The tint is 1 unless a
        // material sets it.
        Shader.Add("Swap", "uniform vec4 _Tint = vec4(1); vec4 surface() { return picture(uv).grba * _Tint; }");
        copy.Paint(target, new Material("Swap"));
        Sees(copy.Read(), "1,1 f00");
        // Painting an empty texture replaces what was there. Blended over it, the red would stay.
        copy.Paint(new RenderTexture(4, 4));
        Sees(copy.Read(), "1,1 00000000");
    }

    [PictureFact]
    public void A_photograph_soon_takes_no_more_memory_than_its_pixels_and_can_be_taken_again()
    {
        const int side = 400;
        Wall(Red, 0, z: 0);
        // A first frame makes what the wall and the screen need, so that it is not counted as the
        // photograph's.
        Look();
        var before = Screen.CardMemory;
        var photograph = new RenderTexture(side, side);
        Take(Green);
        Assert.InRange(Screen.CardMemory - before, side * side * 30, side * side * 40);   // smooth edges need several samples
        // The extra memory goes only after many frames without drawing into the texture. From 30
        // bytes or more a pixel, at most 5 may be left.
        Step(700);
        Assert.InRange(Screen.CardMemory - before, long.MinValue, side * side * 5);   // what earlier tests have left may go meanwhile
        Sees(photograph.Read(), "200,200 f00", "20,20 0f0");
        Take(Blue);
        Sees(photograph.Read(), "200,200 f00", "20,20 00f");

        // Taking the target away again sends the following frames to the screen, so they do not
        // touch the photograph.
        void Take(Color background)
        {
            (Camera.Target, Camera.Background) = (photograph, background);
            Camera.Render();
            Camera.Target = null;
        }
    }

    [PictureFact]
    public void A_narrow_picture_still_shows_enough_from_left_to_right()
    {
        (Camera.Orthographic, Camera.FieldOfView, Camera.LeastAcross) = (false, 30, 24);
        // A point 12 degrees to the right, which is half of the 24 that must fit across. In a
        // picture of 20 x 40, 30 degrees upright would give only about 15 across, so the view has
        // to widen until this point lies on its edge.
        var edge = Camera.Transform.ToWorld(new Vector3(10 * MathF.Tan(12 * MathF.PI / 180), 0, 10));
        Camera.Target = new RenderTexture(20, 40);
        Assert.Equal(1, Camera.WorldToView(edge).X, 0.001f);
        Camera.Target = new RenderTexture(40, 20);
        // A picture of 40 x 20 shows about 56 degrees across already, so the upright angle stays.
        Assert.Equal(30, Camera.UprightAngle);
        Camera.Target = null;
    }

    [PictureFact]
    public void Nearer_shapes_hide_others_of_their_order_and_higher_orders_hide_all()
    {
        Camera.Orthographic = false;
        Camera.FieldOfView = 2 * MathF.Atan(0.5f) * 180 / MathF.PI;   // shows 10 x 10 units where z is 0
        Camera.Transform.Position = new Vector3(0, 0, -10);
        Wall(Green, -3, z: -1);                                       // came first, yet stands before the red one
        Wall(Red, -3, z: 1);
        Wall(Blue, 0, z: -1);
        // Stands behind the blue wall but has the higher order, which outweighs depth.
        Wall(Red, 0, z: 1, order: 1);
        Wall(Green, 3, z: 1);
        Show(list => Fill(list, 3, 0, 2, 2, Blue));
        // Recorded last but at z = 5, behind both walls, so it must not show.
        Show(list => Fill(list, -3, 0, 2, 2, Blue)).Transform.Position = new Vector3(0, 0, 5);
        Sees(Look(), "17,50 0f0", "50,50 f00", "80,50 00f");
    }

    [PictureFact]
    public void A_sprite_stands_on_its_pivot_turned_flipped_and_sized()
    {
        var texture = new Texture(2, 2) { Crisp = true };
        // The first row of bytes is the upper one.
        texture.Write(0, 0, 2, 2, [255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 255, 255, 255, 255]);   // red, green; blue, white
        var sprite = new Sprite(texture, "Four", Vector2.Zero, Vector2.One, new Vector2(2 * Sprite.UnitsPerWorldUnit)) { Pivot = Vector2.Zero };
        var (plain, changed) = (new SceneObject("Plain").Add<SpriteRenderer>(), new SceneObject("Changed").Add<SpriteRenderer>());
        plain.Sprite = changed.Sprite = sprite;
        (changed.Size, changed.FlipX) = (new Vector2(4, 2), true);
        // The flip happens within the sprite's own rectangle, then the half turn around the pivot
        // brings it to the lower left. The upper row red, green becomes green, red and ends below
        // as red, green.
        changed.Transform.LocalEuler = new Vector3(0, 0, 180);
        Sees(Look(),
            "55,65 f00", "65,65 0f0", "55,55 00f", "65,55 fff",
            "20,45 00f", "40,45 fff", "20,35 f00", "40,35 0f0");
    }

    [PictureFact]
    public void A_shader_with_a_mistake_is_told_with_its_line_and_drawn_flat()
    {
        Shader.Add("Wrong", "vec4 surface() {\n    return nothing;\n}");
        Show(list => Fill(list, 0, 0, 2, 2, Red, material: new Material("Wrong")));
        Step();
        Sees(Screen.Read(), "50,50 f00");
        Assert.Contains("Shader \"Wrong\", line 2: ", Assert.Single(Errors));
    }

    /// <summary>An upright square of two units that shines by itself.</summary>
    static void Wall(Color color, float x, float z, int order = 0)
    {
        var mesh = new Mesh();
        Vector3[] corners = [new(-1, -1, 0), new(-1, 1, 0), new(1, 1, 0), new(1, -1, 0)];
        // Two triangles share the diagonal from corner 0 to corner 2. The normal points to -z,
        // where the camera stands.
        mesh.Fill([.. corners.Select(corner => new MeshVertex(corner, -Vector3.UnitZ, default, color.Pack()))], [0, 1, 2, 0, 2, 3]);
        var wall = new SceneObject("Wall").Add<MeshRenderer>();
        (wall.Mesh, wall.Material, wall.SortingOrder) = (mesh, Material.Flat, order);
        wall.Transform.Position = new Vector3(x, 0, z);
    }
}
