/*
 * Loads scenes from XML and checks in which order their components hear of their life, and when a
 * scene counts as loaded. Each Speaker in a scene adds a line to the shared list Heard as it is
 * created, enabled, started or destroyed. The test moves the loading on with Step and clears Heard
 * between its stages, so that each comparison covers one load.
 */
using Xunit;

namespace Tests.Engine.Content;

public class SceneLoadTests : ContentTest
{
    /// <summary>
    /// Static, because the scene makes the Speakers itself and they have no way to the test object.
    /// The constructor empties it for each test.
    /// </summary>
    static readonly List<string> Heard = [];

    public SceneLoadTests() => Heard.Clear();

    public class Speaker : Component
    {
        protected override void OnCreate() => Heard.Add($"create {Object.Name}");
        protected override void OnEnable() => Heard.Add($"enable {Object.Name}");
        protected override void OnStart() => Heard.Add($"start {Object.Name}");
        protected override void OnDestroy() => Heard.Add($"destroy {Object.Name}");
    }

    [Fact]
    public void In_a_loaded_scene_all_are_created_before_any_wakes()
    {
        Write("scenes/Home.xml", "<Scene><Object name='a'><Speaker/></Object><Object name='b'><Speaker/><Object name='c'><Speaker/></Object></Object></Scene>");
        Write("scenes/Night.xml", "<Scene><Object name='moon'><Speaker/></Object></Scene>");
        Assert.Equal("", Mistakes(Build()));

        var home = Scenes.Load("home");
        Step(3);
        Assert.True(home.IsDone);
        Assert.Equal("create a, create b, create c, enable a, enable b, enable c, start a, start b, start c", string.Join(", ", Heard));
        Assert.Same(home.Result, Scenes.Active);
        Assert.Equal([home.Result!], Scenes.Loaded);

        Heard.Clear();
        var night = Scenes.Load("Night", additive: true);
        // This has to be set before the first Step. The load then waits at 0.9 until it is allowed
        // to go on.
        night.AllowActivation = false;
        Step(5);
        Assert.Equal((false, 0.9f), (night.IsDone, night.Progress));
        night.AllowActivation = true;
        Step(1);
        Assert.Equal([home.Result!, night.Result!], Scenes.Loaded);
        // An additive scene joins the end of the list and leaves the active scene as it was.
        Assert.Same(home.Result, Scenes.Active);

        Heard.Clear();
        Scenes.Load("Night");
        Step(3);
        // Both old scenes go before the new one is created, with the last root first and parents
        // before their children.
        Assert.Equal("destroy b, destroy c, destroy a, destroy moon, create moon, enable moon, start moon", string.Join(", ", Heard));
        Assert.Single(Scenes.Loaded);
    }

    [Fact]
    public void A_scene_that_is_not_there_ends_in_none()
    {
        Write("scenes/Home.xml", "<Scene/>");
        Build();
        var load = Scenes.Load("Hoem");
        Step(3);
        Assert.True(load.IsDone);
        Assert.Null(load.Result);
        Assert.Contains("Hoem", Assert.Single(Errors));
    }
}
