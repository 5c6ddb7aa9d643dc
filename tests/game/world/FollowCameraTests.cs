/*
 * Drives the garden camera by finger moves, by its character's position and by scenes, and checks
 * where it comes to rest. The constructor puts the row into the shared table before the
 * controller's first frame and then ends the scene state, so each test starts at the default view
 * with Ann at the origin. Tests call the controller, let Step carry out the glide, and compare
 * position or Angle. Between IsIncinematic going on and off the camera belongs to the scene, and
 * the controller leaves it alone.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Physics;
using tbl;
using Tests.Engine;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests.Gardens;

/// <summary>The garden's camera goes along with its character, and keeps to what its row allows.</summary>
public class FollowCameraTests : WorldTest
{
    /// <summary>
    /// The limits count from horizontal_degree: -90 - 20 = -110 to -90 + 60 = -30. Heights are
    /// above the look point, which is itself 1.2 above the character.
    /// </summary>
    readonly TableNewGardenCameraConfig row = new()
    {
        id = 1, look_name = "Ann", look_height = 1.2f, vertical_track_degree = 30, default_height = 10, min_height = 8, max_height = 15, horizontal_degree = -90,
        horizontal_roa_speed = 10, horizontal_roa_max_speed = 100, horizontal_min_degree = 20, horizontal_max_degree = 60,
        vertical_move_speed = 10, vertical_move_max_speed = 100, reset_time = 1, map_rect = { 6, 8, 9, 9 }, look_rect = { 1, 1 },
    };
    readonly Transform people, ann;
    readonly NewWorldCameraController view;

    public FollowCameraTests()
    {
        ResourceService.Instance.Initialize();
        QmCore.Data.QmTableConst.InitContentLoader();
        // Tests may change this row afterwards, as the turning test does, because the table holds
        // this very object.
        TableNewGardenCameraConfigUtility.Instance.Data[1] = row;
        people = new SceneObject("NPC").Transform;
        ann = new SceneObject("Ann", people).Transform;
        var camera = new SceneObject("Camera") { Tag = "MainCamera" };
        camera.Add<Camera>().Orthographic = false;
        view = camera.Add<NewWorldCameraController>();
        // The controller's first frame needs the row and Ann, so both are made before it.
        Step();
        view.IsIncinematic = false;
    }

    /// <summary>Where the camera stands around the point that it looks at, in degrees.</summary>
    float Angle => MathF.Atan2(-view.Transform.Forward.Z, -view.Transform.Forward.X) * 180 / MathF.PI;

    /// <summary>
    /// One unit of movement turns by 10 degrees: 3 gives -90 + 30 = -60. 100 and -100 stop at the
    /// limits -30 and -110. A least of 0 forbids that side, but 0 for both lifts the limits, so 10
    /// gives -90 + 100 = 10.
    /// </summary>
    [Theory]
    [InlineData(20, 60, 3, -60)]
    [InlineData(20, 60, 100, -30)]
    [InlineData(20, 60, -100, -110)]
    [InlineData(0, 60, -100, -90)]
    [InlineData(0, 0, 10, 10)]   // all around
    public void Fingers_turn_it_as_far_as_its_row_allows(float least, float most, float move, float expected)
    {
        (row.horizontal_min_degree, row.horizontal_max_degree) = (least, most);
        view.HorizontalRoa(new(move, 0, 0));
        Step(60);
        Assert.Equal(expected, Angle, 0.1f);
    }

    /// <summary>
    /// A finger moving down raises the camera, 10 for each unit: -0.2 gives 10 + 2 = 12. -5 would
    /// give 60 and stops at 15; 5 would give -40 and stops at 8.
    /// </summary>
    [Theory]
    [InlineData(-0.2f, 12)]
    [InlineData(-5, 15)]
    [InlineData(5, 8)]
    public void Fingers_raise_it_as_far_as_its_row_allows(float move, float expected)
    {
        view.VerticalMove(new(0, move, 0));
        Step(60);
        Assert.Equal(expected + row.look_height, view.Transform.Position.Y, 0.01f);
    }

    /// <summary>
    /// The character may go 1 away before the camera follows, and the camera then stays 1 behind: 3
    /// gives 2. For 30 it would be 29, but the map ends at 9.
    /// </summary>
    [Theory]
    [InlineData(0.9f, 0)]   // close by
    [InlineData(3, 2)]
    [InlineData(30, 9)]     // off the map
    public void It_goes_along_with_its_character(float to, float expected)
    {
        ann.Position = new(to, 0, 0);
        Step(120);
        Assert.Equal(expected, view.Transform.Position.X, 0.01f);
    }

    /// <summary>The view that a scene has left may be one that the player could never have.</summary>
    [Theory]
    [InlineData(0, -8, -90)]
    [InlineData(8, 3, -30)]
    [InlineData(0, 8, -30)]
    public void After_a_scene_it_glides_back_and_the_next_drag_goes_on_from_there(float x, float z, float expected)
    {
        (view.IsIncinematic, view.IsNeedCinematicReset) = (true, true);
        view.Transform.Position = new(x, 9, z);
        // It looks at the origin, so Angle is that of its own position: -90, about 21 and 90
        // degrees. The last two are outside -110 to -30, and the glide ends at the nearer limit,
        // -30.
        view.Transform.Forward = -view.Transform.Position;
        Step(10);
        // During the scene the controller must not move it.
        Assert.Equal(new Vector3(x, 9, z), view.Transform.Position);

        view.IsIncinematic = false;
        view.ForceCinematicEndResetCamera();
        Step(70);
        Assert.Equal(expected, Angle, 0.1f);
        // -0.1 turns by one degree. Had the old angle been kept for dragging, the view would jump
        // back to it.
        view.HorizontalRoa(new(-0.1f, 0, 0));
        Step(60);
        Assert.Equal(expected - 1, Angle, 0.1f);
    }

    [Fact]
    public void After_a_scene_it_turns_from_behind_a_tree_until_its_character_is_seen()
    {
        var tree = new SceneObject("Tree") { Layer = LayerUtil.Dithering };
        tree.Add<BoxCollider>().Size = new(3, 16, 3);
        // Seen from the origin the tree stands at about -30 degrees and half way out, right where
        // the glide would otherwise end. Its collider reaches up to 8, above the line of sight
        // there.
        tree.Transform.Position = new(7.5f, 0, -4.3f);
        (view.IsIncinematic, view.IsNeedCinematicReset) = (true, true);
        view.Transform.Position = new(8, 9, 3);
        view.Transform.Forward = -view.Transform.Position;
        Step();
        view.IsIncinematic = false;
        view.ForceCinematicEndResetCamera();
        Step(70);
        Assert.InRange(Angle, -75, -45);   // without it, -30
    }

    [Fact]
    public void After_a_scene_it_is_as_far_away_as_the_player_had_it_whatever_was_shown_before()
    {
        var before = view.Transform.Position;
        view.Show(Bounds.Around(Vector3.Zero, Vector3.One), 5);
        Step(120);
        // It must really have come close first, or the return below would prove nothing.
        Assert.True(view.Transform.Position.Y < before.Y - 1);

        (view.IsIncinematic, view.IsNeedCinematicReset) = (true, true);
        Step(10);
        view.IsIncinematic = false;
        view.ForceCinematicEndResetCamera();
        Step(130);
        // The close view was on when the scene began, yet the glide goes to the view from before
        // Show.
        Assert.Equal(before, view.Transform.Position, static (a, b) => Vector3.Distance(a, b) < 0.01f);
    }

    [Fact]
    public void It_comes_close_to_what_is_shown_and_steps_back_by_itself_or_for_a_finger()
    {
        var before = view.Transform.Position;
        Assert.True(view.Show(Bounds.Around(Vector3.Zero, Vector3.One), 3));
        // The 3 seconds are not over after 160 steps, but are well past after 200 more.
        Step(160);
        Assert.True(view.Transform.Position.Y < before.Y - 1);
        Step(200);
        Assert.Equal(before, view.Transform.Position, static (a, b) => Vector3.Distance(a, b) < 0.01f);

        // 60 seconds are far longer than the steps below, so only Approach can bring the camera
        // back.
        view.Show(Bounds.Around(Vector3.Zero, Vector3.One), 60);
        Step(120);
        view.Approach(0);
        Step(200);
        Assert.Equal(before, view.Transform.Position, static (a, b) => Vector3.Distance(a, b) < 0.01f);
        // What is too large to come close to is refused.
        Assert.False(view.Show(Bounds.Around(Vector3.Zero, new Vector3(40)), 3));
    }

    [PictureFact]
    public void What_a_scene_has_left_soft_clears_up_even_where_the_camera_stays_close()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 100, Height: 100));
        var focus = view.Object.Add<PeopleInFocus>();
        ann.Object.Add<FakeIKController>();
        (view.IsIncinematic, view.CanOperation) = (true, false);
        (view.Transform.Position, view.Transform.Forward) = (new(0, 1, -4), Vector3.UnitZ);
        Step();
        Assert.Equal(1, focus.Strength);

        view.IsIncinematic = false;
        // CanOperation is still false, so the controller does not take the camera away from Ann,
        // and the blur has to end by itself.
        Step(60);
        Assert.Equal(0, focus.Strength);
    }

    [Fact]
    public void From_the_view_of_another_camera_it_glides_back_to_where_the_player_had_it()
    {
        // Raises the camera to 12, so that the player's view differs from the row's default of 10.
        view.VerticalMove(new(0, -0.2f, 0));
        Step(60);
        var (before, near) = (view.Transform.Position, new Vector3(0, 2, -3));
        view.Transform.Position = near;
        view.GlideBack(distance: 3);
        Step(6);
        // After 6 steps it has left, but made less than a fifth of the way: the glide starts
        // gently and does not jump.
        Assert.InRange(Vector3.Distance(near, view.Transform.Position), 0.1f, 0.2f * Vector3.Distance(near, before));
        Step(70);
        Assert.Equal(before, view.Transform.Position, static (a, b) => Vector3.Distance(a, b) < 0.01f);
    }

    [Fact]
    public void What_it_glides_back_to_stays_in_the_picture_also_from_beside_it()
    {
        const float seen = 25;   // degrees from the picture's middle
        (view.Transform.Position, view.Transform.Forward) = (new(6, 2, -3), Vector3.UnitZ);
        view.GlideBack(distance: 3);
        Step(30);
        var way = Vector3.Normalize(ann.Position - view.Transform.Position);
        Assert.InRange(MathF.Acos(Vector3.Dot(way, view.Transform.Forward)) * 180 / MathF.PI, 0, seen);
    }

    [Fact]
    public void A_character_that_comes_late_is_followed_and_looked_in_the_face()
    {
        ann.Object.DestroyNow();
        view.SetCurCameraData(1, is_home: false);
        // A missing character is reported, but the controller goes on looking for one of that
        // name.
        Assert.Equal(["找不到 Gameobject : Ann"], Errors);
        view.IsIncinematic = false;
        Step();
        new SceneObject("Ann", people).Transform.Position = new(2, 0, 1);
        Step(2);
        // Height is 10 + 1.2. At 30 degrees the distance on the ground is 10 / tan 30 = 10 * √3,
        // towards -Z for -90 degrees. X is 2 and not 1: for a new character the camera goes right
        // to it, without the slack of 1.
        Assert.Equal(new Vector3(2, 11.2f, 1 - MathF.Sqrt(3) * 10), view.Transform.Position, (a, b) => Vector3.Distance(a, b) < 0.01f);
    }

    [Fact]
    public void A_place_without_limits_leaves_the_camera_where_it_is()
    {
        // One number instead of four is no map area. The error is reported, and then neither the
        // character nor a finger moves the camera.
        TableNewGardenCameraConfigUtility.Instance.Data[2] = new() { id = 2, look_name = "Ann", map_rect = { 1 } };
        var before = view.Transform.Position;
        view.SetCurCameraData(2, is_home: false);
        Assert.Equal(["地图区域配错"], Errors);
        ann.Position = new(5, 0, 0);
        view.HorizontalRoa(new(1, 0, 0));
        Step(10);
        Assert.Equal(before, view.Transform.Position);
    }
}
