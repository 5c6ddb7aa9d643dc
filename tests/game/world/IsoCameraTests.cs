/*
 * Drives the camera without perspective through its controller and input manager, by posted
 * fingers, wheel and taps or by direct calls, and then compares ground points, positions or the
 * half height of the view. The constructor writes the garden's row, builds the camera and runs a
 * step before it centres the view on the origin, so each test starts with that ground point in the
 * middle of the screen. Ground turns a screen point into the point of the garden below it, which
 * ties what a finger does to what the camera did.
 */
using System.Numerics;
using Engine.Drawing;
using tbl;
using Tests.Engine;
using Xunit;

namespace Tests.Gardens;

/// <summary>A garden that is seen without perspective: its ground follows the fingers, as far as its box goes.</summary>
public class IsoCameraTests : WorldTest
{
    static readonly Vector2 Middle = new Vector2(Screen.Width, Screen.Height) / 2;

    readonly IsoWorldController view;

    public IsoCameraTests()
    {
        ResourceService.Instance.Initialize();
        QmCore.Data.QmTableConst.InitContentLoader();
        // The box test counts on these numbers: the pivot lies at x 3, and the depth of 100 puts
        // the sides at -50 and 50 from it.
        TableGardenUtility.Instance.Data[1] = new() { id = 1, boundary = { new() { x = 3 }, new() { x = 60, z = 100 } } };
        var camera = new SceneObject("Camera") { Tag = "MainCamera" };
        camera.Add<Camera>();
        camera.Transform.Position = new(-20, 20, -20);
        camera.Transform.Rotation = Turns.Euler(30, 45, 0);
        view = camera.Add<IsoWorldController>();
        camera.Add<IsoWorldInputManager>();
        Step();
        view.MoveToImmediately(Vector3.Zero);
    }

    Vector3 Ground(Vector2 screen) => view.ScreenPointToPlanePoint(new(screen, 0));

    static void Near(Vector3 expected, Vector3 actual) => Assert.True(Vector3.Distance(expected, actual) < 0.01f, $"{actual}, not {expected}");

    [Fact]
    public void The_ground_stays_below_a_finger_that_drags_and_a_wheel_that_zooms()
    {
        var (from, to) = (Middle, Middle + new Vector2(90, 140));
        var held = Ground(from);
        Near(Vector3.Zero, held);
        Person.Drag(from, to, 1);
        Assert.True(Vector3.Distance(held, Ground(to)) < 0.6f, $"{Ground(to)} is below the finger");   // it goes a bit before it counts

        held = Ground(to);
        // Three notches take the half height from 8 to 6.5. The ground below the pointer has to
        // stay, not the ground in the middle of the screen.
        Input.Post(new InputEvent(InputKind.Wheel, to, 0, Wheel: 3));
        Step();
        Assert.Equal(6.5f, view.WorldCamera.HalfHeight, 0.01f);
        Near(held, Ground(to));
    }

    [Theory]
    [InlineData(8)]
    [InlineData(4)]
    public void It_keeps_to_the_garden_the_more_so_the_more_it_sees(float size)
    {
        view.SetCameraSize(size);
        view.MoveToImmediately(new(500, 0, -500));   // along one side of the box, which stands across
        // Turning by 45 degrees lines the box up with the axes. At a pitch of 30 degrees a half
        // height s covers s / sin 30 = 2s of ground, so the middle stops 2s before the side at
        // -50: at -34 for size 8, at -42 for size 4.
        var away = MathUtil.RotateAroundPivot(Ground(Middle), new(3, 0, 0), new(0, 45, 0)) - new Vector3(3, 0, 0);
        Assert.Equal(2 * size - 50, away.Z, 0.01f);
    }

    [Fact]
    public void Two_taps_bring_the_usual_size_back_and_flicks_run_out()
    {
        view.Zoom(-0.6f, Vector3.Zero);
        Assert.Equal(11, view.WorldCamera.HalfHeight, 0.01f);
        Person.Click(Middle);
        Person.Click(Middle);
        Step(40);
        Assert.Equal(8, view.WorldCamera.HalfHeight, 0.01f);

        view.MoveByForce(Vector3.UnitX, 10);
        Step(60);
        var rest = view.Transform.Position;
        Assert.NotEqual(new(-20, 20, -20), rest);
        // A further step has to leave exactly the same position, so a flick that merely became
        // slow would fail.
        Step();
        Assert.Equal(rest, view.Transform.Position);
    }
}
