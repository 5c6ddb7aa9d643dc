/*
 * Runs the sample scenes and judges them by what comes out. SampleTests loads a scene into an
 * offscreen host, steps through time, reads six pictures and has Part measure which share of a
 * rectangle is filled and which share changes, first for the whole screen and then for each card.
 * PlayedSampleTests enters the garden first, then plays cinematics to their end or opens and
 * closes Lua panels.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;
using QmCore.Data;
using Tests.Engine;
using Tests.Engine.Drawing;
using Vxf.UI;
using Xunit;

namespace Tests;

/// <summary>The scenes below content/scenes/samples show what components do: each is looked at for some seconds.</summary>
public class SampleTests : WorldTest
{
    /// <summary>
    /// LookAfter(0.5f) makes five steps of this length, so the six pictures show the time from 0.5
    /// to 3 seconds.
    /// </summary>
    const float Tick = 0.1f;   // seconds
    /// <summary>
    /// In a picture of 480 by 270, which has 129600 pixels, these are 2592 and 648 pixels.
    /// </summary>
    const float LeastSeen = 0.02f, LeastMoved = 0.005f;   // parts of a picture

    /// <summary>The cards on which nothing has to move until somebody touches them.</summary>
    static readonly string[] Still = ["TiledImage", "BorderImage", "HSVAdjust", "UIGrayEffect", "ToggleObject", "ToggleGroup", "UserControlIndex", "UIOrderController",
        "SortingOrderController", "PanelControl", "RenderOrderController", "NoDrawGraphic", "EmptyBg", "UISingleColorEffect"];

    readonly Host host = new(new HostOptions(HostMode.Offscreen, Width: 480, Height: 270));

    /// <summary>
    /// Each XML file directly in the folder becomes a case of its own, so a new sample is tested
    /// without a change here. The name hides the engine's Scenes, which is why that one is written
    /// with global:: below.
    /// </summary>
    public static IEnumerable<object[]> Scenes =>
        Directory.EnumerateFiles(Path.Combine(Assets.Folder, "scenes/samples"), "*.xml").Select(static file => new object[] { Path.GetFileNameWithoutExtension(file) });

    [PictureTheory]
    [MemberData(nameof(Scenes))]
    public void A_sample_shows_something_at_work(string name)
    {
        Assets.Steady = true;
        ResourceService.Instance.Initialize();
        QmTableConst.InitContentLoader();
        _ = global::Engine.Scenes.Load("samples/" + name);
        List<Pixels> film = [.. Enumerable.Range(0, 6).Select(static _ => LookAfter(0.5f))];
        var whole = new Part(0, 0, Screen.Width, Screen.Height);
        Assert.True(film.Exists(picture => whole.Shown(picture) > LeastSeen), "There is nothing to be seen.");
        Assert.True(whole.Moved(film) > LeastMoved, "Nothing moves.");
        foreach (var card in global::Engine.Scenes.FindAll<PlayTween>())
        {
            var (title, part) = (card.Transform.Find("Name")!.Object.Get<Text>()!.Content, Part.Of(card.Object.Rect));
            Assert.True(film.Exists(picture => part.Shown(picture) > LeastSeen), $"{title} shows nothing.");
            // The comparison with LeastMoved comes before the !=, so a card passes if it moves and
            // isn't listed in Still, or is listed and keeps still. A listed card that begins to
            // move fails too.
            Assert.True(part.Moved(film) > LeastMoved != Still.Contains(title), $"{title} {(Still.Contains(title) ? "moves" : "doesn't move")}.");
        }
        Assert.Empty(Errors);
    }

    static Pixels LookAfter(float seconds)
    {
        Step((int)(seconds / Tick), Tick);
        return Screen.Read();
    }

    /// <summary>A rectangle of the pictures, in pixels from the lower left.</summary>
    sealed record Part(int Left, int Bottom, int Width, int Height)
    {
        /// <summary>Where a card has what it shows, without its frame and its name.</summary>
        public static Part Of(RectTransform card)
        {
            // A card from -60 to 60 in height keeps -51 to 51. The lowest quarter of that, 25.5,
            // goes to the name, which leaves 76.5 from -25.5 upwards.
            var (low, high) = (Corner(card.Min * 0.85f), Corner(card.Max * 0.85f));
            var name = (high.Y - low.Y) / 4;
            return new((int)low.X, (int)(low.Y + name), (int)(high.X - low.X), (int)(high.Y - low.Y - name));

            Vector3 Corner(Vector2 place) => Camera.Main!.WorldToScreen(card.ToWorld(new Vector3(place, 0)));
        }

        /// <summary>How much of it differs from its first corner.</summary>
        public float Shown(Pixels picture)
        {
            var empty = picture[Left, Bottom].ToVector();
            return Count((x, y) => Vector4.Distance(picture[x, y].ToVector(), empty) > 0.15f);
        }

        /// <summary>
        /// Compares with the first picture and not with the one before, and takes the largest
        /// difference. A movement that is back at its start in one picture is still found in
        /// another.
        /// </summary>
        public float Moved(List<Pixels> film) => film.Skip(1).Max(next => Count((x, y) => next[x, y] != film[0][x, y]));

        /// <summary>
        /// Gives a share from 0 to 1, so that the same limits suit a small card and the whole
        /// screen.
        /// </summary>
        float Count(Func<int, int, bool> isMeant)
        {
            var count = 0;
            for (var x = Left; x < Left + Width; x++)
                for (var y = Bottom; y < Bottom + Height; y++)
                    if (isMeant(x, y)) count++;
            return count / (float)(Width * Height);
        }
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
    /// <summary>
    /// xUnit makes a new instance for each case, so no case starts where another has ended.
    /// </summary>
    public PlayedSampleTests() => EnterGarden();

    [Theory]
    [InlineData("Lights")]
    [InlineData("Acting")]
    [InlineData("Things")]
    [InlineData("Flow")]
    [InlineData("Sweeping")]
    public void A_scene_comes_to_its_end(string name)
    {
        Assert.NotEqual(-1, GameCinematicExport.PlayMainCinematic(0, "cinematics/samples/" + name, 2, false));
        Person.WaitUntil("the scene is over", static () =>
        {
            // The condition also does work: a paused scene is resumed at each look, since it would
            // otherwise wait for an answer. The scene counts as over once the service no longer
            // finds it.
            if (GameCinematicService.Instance.Find(GameCinematicService.Instance.MainCinematicId) is not { } scene) return true;
            if (scene.IsPaused) GameCinematicExport.ResumeMain();   // nobody answers
            return false;
        }, 60);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Most panels close by the button on their sheet. A case whose button lies elsewhere passes
    /// its own path, as heads does.
    /// </summary>
    [Theory]
    [InlineData("touch")]
    [InlineData("controls")]
    [InlineData("letters")]
    [InlineData("film")]
    [InlineData("heads", "Close")]
    public void A_panel_opens_and_closes(string name, string close = "Sheet/Close")
    {
        Run($"require('{name}'):open()");
        Person.Wait(1);
        Person.Click(close);
        Person.Wait(1);
        Assert.False(Person.Sees(close));
        Assert.Empty(Errors);
    }
}
