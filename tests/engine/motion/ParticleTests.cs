/*
 * Checks how many particles a system has at given frames: by rate, bursts, limit and life, and
 * when it is stopped or cleared. Make gives a silent system, so that the counting starts with the
 * test's own call to Play.
 */
using Engine.Effects;
using Engine.Motion;
using Xunit;

namespace Tests.Engine.Motion;

public class ParticleTests : WorldTest
{
    static ParticleSystem Make(Transform? parent = null)
    {
        var system = new SceneObject("Sparks", parent).Add<ParticleSystem>();
        system.PlaysOnEnable = false;
        // Adding the component may already have set it going, before PlaysOnEnable was turned off.
        system.Stop();
        return system;
    }

    [Fact]
    public void Particles_come_at_their_rate_and_in_bursts_and_die()
    {
        var system = Make();
        (system.Rate, system.Duration, system.Loop, system.Life) = (60, 0.5f, false, 0.25f);
        system.Bursts = Curve.Parse("0: 20; 0.25: 10");
        system.Limit = 34;
        system.Play();
        Step();
        Assert.Equal(21, system.Count);
        Step(14);
        // Twenty and fifteen would be 35, but the limit holds them at 34.
        Assert.Equal(34, system.Count);
        Step(1);
        Assert.Equal(24, system.Count);   // the first twenty-one are gone, ten and one are new
        Step(15);
        // Step 31 is past the duration of 0.5 seconds; those born last still have some of their
        // 0.25 seconds left.
        Assert.False(system.IsEmitting);
        Assert.NotEqual(0, system.Count);
        Step(20);
        Assert.Equal(0, system.Count);
    }

    [Fact]
    public void Stopped_ones_fly_on_cleared_ones_are_gone_and_children_follow()
    {
        var system = Make();
        var child = Make(system.Transform);
        system.Rate = child.Rate = 600;
        system.Play();
        Step(3);
        system.Stop();
        var flying = child.Count;
        Step(3);
        // 600 a second for three steps makes 30. The child has played and stopped with its parent,
        // and its particles outlive the stop.
        Assert.Equal((flying, 30), (child.Count, flying));
        system.Clear();
        Assert.Equal((0, 0), (system.Count, child.Count));
    }
}
