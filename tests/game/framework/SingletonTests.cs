/*
 * Checks when services come into being and how they end. Clock is a component that notes its init,
 * quit and release in a static list; Scales is a plain object without a scene object. The tests
 * ask for Instance, destroy the owner or renew the whole world, then compare the notes.
 */
using Tests.Engine;
using Xunit;

namespace Tests.Framework;

public class SingletonTests : WorldTest
{
    static readonly List<string> Heard = [];

    /// <summary>
    /// The list is static so that Clock can reach it, and outlives each test; it is emptied here
    /// because xUnit builds the class anew for every test.
    /// </summary>
    public SingletonTests() => Heard.Clear();

    class Clock : Singleton<Clock>
    {
        /// <summary>
        /// Also shows that Instance is already set when OnInit runs.
        /// </summary>
        protected override void OnInit() => Heard.Add(Instance == this ? "init" : "init of a stranger");
        protected override void OnRelease() => Heard.Add("release");
        protected override void OnQuitApp() => Heard.Add("quit");
    }

    class Scales : TSingleton<Scales>;

    [Fact]
    public void A_service_is_made_when_first_asked_for_and_again_after_its_end()
    {
        Assert.False(Clock.IsCreated);
        var first = Clock.Instance;
        Assert.Same(first, Clock.Instance);
        Assert.Equal("(Singleton) Clock", first.Object.Name);
        Scenes.Unload(Scenes.Active);
        // The service survives the unloading of the active scene.
        Assert.True(Clock.IsCreated);

        first.Object.DestroyNow();
        Assert.False(Clock.IsCreated);
        Assert.NotSame(first, Clock.Instance);
        Assert.Equal(["init", "release", "init"], Heard);
    }

    [Fact]
    public void A_second_one_is_destroyed_with_its_whole_object_and_unheard()
    {
        var first = Clock.Instance;
        var scene = new SceneObject("Brings a clock");
        var child = new SceneObject("Below", scene.Transform);
        scene.Add<Clock>();
        // The surplus clock takes its object and the child down with it, and never gets an init or
        // a release.
        Assert.False(scene.Alive() || child.Alive());
        Assert.Same(first, Clock.Instance);
        Assert.Equal(["init"], Heard);
    }

    [Fact]
    public void At_the_end_services_hear_it_first_and_none_comes_back()
    {
        var clock = Clock.Instance;
        new SceneObject("Witness").Add<Witness>();
        World.Renew();
        Assert.False(clock.Alive());
        Assert.Equal(["init", "quit", "release", "none is made"], Heard);
        // Quitting ends with the renewal; if the flag stayed set, the next world could not make
        // its clock.
        Assert.False(Clock.IsQuiting);
        Assert.NotSame(clock, Clock.Instance);
    }

    /// <summary>Asks for the clock when everything is being destroyed.</summary>
    class Witness : Component
    {
        protected override void OnDetach()
        {
            // Destroys the clock if it is still there, so the result does not depend on which of
            // the two is torn down first.
            if (Clock.IsCreated) Clock.Instance.Object.DestroyNow();
            if (!Clock.Instance.Alive()) Heard.Add("none is made");
        }
    }

    [Fact]
    public void A_plain_service_is_one_object_for_each_world()
    {
        var scales = Scales.Instance;
        Assert.Same(scales, Scales.Instance);
        World.Renew();
        Assert.NotSame(scales, Scales.Instance);
    }
}
