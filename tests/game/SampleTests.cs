using Engine.Content;
using Engine.Drawing;
using QmCore.Data;
using Tests.Engine;
using Tests.Engine.Drawing;
using Xunit;

namespace Tests;

/// <summary>The scenes below content/scenes/samples show what components do: each is looked at for some seconds.</summary>
public class SampleTests : WorldTest
{
    const float Tick = 0.1f, LeastSeen = 0.03f;   // seconds; the part of the picture that isn't background

    /// <summary>All others move.</summary>
    static readonly string[] Still = ["Crowd", "Furniture", "Models"];

    readonly Host host = new(new HostOptions(HostMode.Offscreen, Width: 320, Height: 180));

    public static IEnumerable<object[]> Scenes =>
        Directory.EnumerateFiles(Path.Combine(Assets.Folder, "scenes/samples")).Select(static file => new object[] { Path.GetFileNameWithoutExtension(file) });

    [PictureTheory]
    [MemberData(nameof(Scenes))]
    public void A_sample_shows_something_at_work(string name)
    {
        Assets.Steady = true;
        ResourceService.Instance.Initialize();
        QmTableConst.InitContentLoader();
        _ = global::Engine.Scenes.Load("samples/" + name);
        var first = LookAfter(1.5f);
        Assert.True(Differing(first, (x, y) => first[0, 0]) > LeastSeen, "There is nothing to be seen.");
        var moves = false;
        for (var i = 0; i < 4 && !moves; i++)
        {
            var next = LookAfter(0.6f);
            moves = Differing(first, (x, y) => next[x, y]) > 0;
        }
        Assert.Equal(!Still.Contains(name), moves);
        Assert.Empty(Errors);
    }

    static Pixels LookAfter(float seconds)
    {
        Step((int)(seconds / Tick), Tick);
        return Screen.Read();
    }

    /// <summary>Which part of a picture has another colour than it could have.</summary>
    static float Differing(Pixels picture, Func<int, int, Color> other)
    {
        var count = 0;
        for (var x = 0; x < picture.Width; x++)
            for (var y = 0; y < picture.Height; y++)
                if (picture[x, y] != other(x, y)) count++;
        return count / (float)(picture.Width * picture.Height);
    }

    public override void Dispose()
    {
        host.Dispose();
        base.Dispose();
    }
}

/// <summary>Samples that need the whole game around them: scenes of the story and panels.</summary>
public class PlayedSampleTests : GameTest
{
    public PlayedSampleTests() => EnterGarden();

    [Theory]
    [InlineData("Lights")]
    [InlineData("People")]
    [InlineData("Things")]
    [InlineData("Flow")]
    [InlineData("Sweeping")]
    public void A_scene_comes_to_its_end(string name)
    {
        Assert.NotEqual(-1, GameCinematicExport.PlayMainCinematic(0, "cinematics/samples/" + name, 2, false));
        Person.WaitUntil("the scene is over", static () =>
        {
            if (GameCinematicService.Instance.Find(GameCinematicService.Instance.MainCinematicId) is not { } scene) return true;
            if (scene.IsPaused) GameCinematicExport.ResumeMain();   // nobody answers
            return false;
        }, 60);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("touch")]
    [InlineData("controls")]
    [InlineData("letters")]
    [InlineData("film")]
    public void A_panel_opens_and_closes(string name)
    {
        Run($"require('{name}'):open()");
        Person.Wait(1);
        Person.Click("Sheet/Close");
        Person.Wait(1);
        Assert.False(Person.Sees("Sheet/Close"));
        Assert.Empty(Errors);
    }
}
