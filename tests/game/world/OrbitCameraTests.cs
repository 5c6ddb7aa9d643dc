/*
 * Checks how the perspective camera slides, turns, rises and springs back, against limits that
 * come from the two table rows written in the constructor. Those rows have to be in place before
 * the camera's first step. The tests call the controller directly, without input: they push it far
 * past a limit, check how far it gave way, and then let it return by steps or at once.
 */
using Engine.Drawing;
using tbl;
using Tests.Engine;
using Xunit;

namespace Tests.Gardens;

/// <summary>The camera that slides within a window and turns at its edges.</summary>
public class OrbitCameraTests : WorldTest
{
    /// <summary>
    /// In order: how far it slides to each side, how many degrees it turns after that, and how many
    /// more it gives way while a finger pulls.
    /// </summary>
    const float Window = 2, Edge = 20, Beyond = 3;

    readonly WorldCameraController view;

    public OrbitCameraTests()
    {
        ResourceService.Instance.Initialize();
        QmCore.Data.QmTableConst.InitContentLoader();
        TableGardenUtility.Instance.Data[1] = new() { id = 1, boundary = { new(), new() { x = 40, z = 40 } } };
        // The window and the angles are the same to the left and to the right, which lets one test
        // check both sides by changing a sign.
        TableGardenCameraConfigUtility.Instance.Data[1] = new()
        {
            id = 1, camera_pos = { 0, 10, -10 }, camera_roa = { 45, 0, 0 }, roa_center = { 0, 0, 0 }, left_dis = Window, right_dis = Window, up_dis = 1, down_dis = 1,
            left_angle = Edge, right_angle = Edge, roa_out_lr_angle = Beyond, roa_drag_rate = 0.5f, max_roa_drag_force = 1, roa_drag_factor = 1, roa_out_drag_factor = 0.2f,
            resilience_time = 1, pan_move_factor = 0.5f, roa_factor = 1, max_roa_speed = 30, roa_minus = 100, swipe_factor = 1, max_move_speed = 30, move_minus = 20,
        };
        var camera = new SceneObject("Camera") { Tag = "MainCamera" };
        camera.Add<Camera>().Orthographic = false;
        view = camera.Add<WorldCameraController>();
        Step();
    }

    /// <summary>To the left, as fingers count it.</summary>
    float Turned => MathF.IEEERemainder(view.Transform.Euler.Y, 360);

    void Drag(float x, int times)
    {
        for (var i = 0; i < times; i++) view.LiftOrRightMove(new(x, 0, 0));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void It_slides_to_the_edge_then_turns_and_the_way_back_unwinds_first(int side)
    {
        // With a pan_move_factor of 0.5, four drags of 1 slide it by 2, just as far as the window
        // goes, so no turn may have begun.
        Drag(-side, 4);
        Assert.Equal(-side * Window, view.Transform.Position.X, 0.001f);
        Assert.Equal(0, Turned);
        Drag(-side, 500);
        // It stops at 20 + 3 = 23 degrees however long the finger pulls. Turned folds angles into
        // -180 to 180, so 337 degrees reads as -23.
        Assert.Equal(side * (Edge + Beyond), Turned, 0.01f);
        Drag(side, 3);
        Assert.InRange(Turned * side, 1, Edge);

        // Drags back one at a time until the turn is undone, with a bound of 500 so that a camera
        // that doesn't unwind fails instead of hanging. It must still stand on the side it slid
        // to; the seven drags after that carry it across.
        for (var i = 0; i < 500 && Turned * side > 0.001f; i++) Drag(side, 1);
        Assert.InRange(view.Transform.Position.X * -side, 0, Window);
        Drag(side, 7);
        Assert.InRange(view.Transform.Position.X * side, 1, Window + 0.1f);
    }

    [Fact]
    public void Turned_too_far_it_springs_back_when_the_finger_leaves_and_at_once_when_one_comes()
    {
        Drag(-1, 500);
        view.SetResumeSpeed();
        Step();
        // One step has begun the way back from 23 degrees but not finished it.
        Assert.InRange(Turned, Edge + 0.1f, Edge + Beyond - 0.01f);
        Step(70);
        Assert.Equal(Edge, Turned, 0.01f);
        Drag(-1, 500);
        // No step follows here, so the turn has to be back at the edge when the call returns.
        view.StopRoatation();
        Assert.Equal(Edge, Turned, 0.01f);
    }

    [Theory]
    [InlineData(5, 15)]
    [InlineData(-100, 4)]
    [InlineData(100, 30)]
    public void It_rises_as_far_as_it_may_and_gives_way_a_little_beyond(float by, float expected)
    {
        // It starts at height 10, so 5 more gives 15. A huge change stops at 4 or 30, a bit
        // outside the 5 to 25 to which ZoomBack returns it.
        view.ZoomDelta(by);
        Assert.Equal(expected, view.Transform.Position.Y, 0.01f);
        view.ZoomBack();
        Assert.InRange(view.Transform.Position.Y, 5, 25);
    }

    [Fact]
    public void It_stays_above_the_garden()
    {
        view.MoveByDelta(new(100, 0, 0));
        var beyond = view.Transform.Position.X;
        view.MoveBack();
        // The move gives way up to 34, and MoveBack takes those 2 back to 32.
        Assert.Equal(2, beyond - view.Transform.Position.X, 0.01f);
        Assert.Equal(32, view.Transform.Position.X, 0.01f);
    }
}
