using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

/// <summary>Where the processor plays the graphics card, what stands still in the world is the mean of several pictures.</summary>
public class StandingPartTests : PictureTest
{
    const int LongEnough = 60;   // frames

    static readonly Color Red = new(1, 0, 0), Blue = new(0, 0, 1);

    readonly string card = Device.GraphicsName;
    readonly Material solid = new("Flat") { Blend = Blend.Opaque };

    public StandingPartTests()
    {
        Device.GraphicsName = "llvmpipe";
        LookStraightOn();
    }

    [PictureFact]
    public void Edges_become_smooth_while_the_camera_rests()
    {
        Wall(2.05f, 0, Red).Material = solid;   // to the middle of a pixel
        Assert.Contains(Look()[70, 50].R, new[] { 0f, 1f });
        Step(LongEnough);
        Sees(Look(), "68,50 f00", "70,50 800000", "72,50 000");
        Camera.Transform.Position += Vector3.UnitX;
        Assert.Contains(Look()[60, 50].R, new[] { 0f, 1f });
    }

    [PictureFact]
    public void What_sets_off_after_a_rest_shows_at_once_what_is_behind_it()
    {
        var wall = Wall(2, 0, Red);
        var swing = Wall(1, 1, Blue);
        (wall.Material, swing.Material) = (solid, solid);
        for (var i = 0; i < LongEnough; i++, Step()) swing.Transform.Position = Vector3.UnitX * (i % 2 * 0.1f);
        Sees(Look(), "50,50 f00", "65,50 f00", "75,50 000");
        wall.Transform.Position = Vector3.UnitX * 2.5f;
        Sees(Look(), "45,50 00f", "65,50 f00", "90,50 f00");
        Step(3);   // until then a trace fades where nothing else is
        Sees(Look(), "35,50 000", "45,50 00f", "90,50 f00");
    }

    public override void Dispose()
    {
        Device.GraphicsName = card;
        base.Dispose();
    }
}
