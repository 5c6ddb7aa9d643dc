/*
 * Moves a perspective camera by a fixed distance per frame and asks Haste after each move whether
 * the picture rushes by. The one Haste object remembers earlier frames, so the calls of Move
 * within a test build on each other and their order matters.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

/// <summary>When details may be left out, since the whole picture rushes by.</summary>
public class HasteTests : WorldTest
{
    readonly Haste haste = new();
    readonly Camera camera = new SceneObject("Camera").Add<Camera>();

    public HasteTests() => camera.Orthographic = false;

    [Fact]
    public void A_camera_that_follows_somebody_is_in_haste_until_it_rests()
    {
        Assert.False(Move(0, 10));
        Assert.True(Move(0.05f, 10));
        Assert.True(Move(0, 1));   // a moment's stop
        Assert.True(Move(0.05f, 10));
        Assert.False(Move(0, 10));
    }

    [Fact]
    public void Neither_a_cut_nor_a_slow_drift_is_haste()
    {
        Move(0, 10);
        // A single leap of 50 units is a cut, and the frame after it must not count as haste
        // either.
        Assert.False(Move(50, 1));
        Assert.False(Move(0, 1));
        Assert.False(Move(0.002f, 60));
    }

    /// <returns>What the last of the frames finds.</returns>
    bool Move(float units, int frames)
    {
        var isHasty = false;
        for (var i = 0; i < frames; i++)
        {
            Step();
            camera.Transform.Position += new Vector3(units, 0, 0);
            isHasty = haste.Follow(camera);
        }
        return isHasty;
    }
}
