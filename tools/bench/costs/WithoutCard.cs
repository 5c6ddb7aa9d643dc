using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Drawing;

namespace Bench;

/// <summary>Measures what pictures cost where the processor plays the graphics card, as the work of all cores for a frame: other programs on the machine hardly change that.</summary>
static class WithoutCard
{
    const string FourCores = "without-card-four-cores";

    const int Frames = 120, WarmUp = 90;   // the compiler works in the background, too

    /// <summary>By so many degrees the camera's view changes in a frame: as much as when it follows somebody.</summary>
    public const float Followed = 0.2f;

    static double empty;   // what a window without anything costs

    [Word("without-card", Purpose.Always, "what pictures cost where the processor plays the graphics card")]
    public static void Measure()
    {
        TryFourCores();
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        Begin();
        Console.WriteLine($"Frames at {Screen.Width} x {Screen.Height}, drawn by {Device.GraphicsName}: the work of all cores");
        empty = Work(null);

        ComeToFilm();
        Tell("the opening film", 16);
        GameCinematicExport.SkipMainToFrameEnd();
        Road.WaitFor("Garden");
        Person.Wait(3);
        TellMap();
        TellLevel();
        TellGardens();
        TellStory();
        LevelManager.Instance.LoadLevel("Home");
        Road.WaitFor("Home");
        foreach (var door in Scenes.FindAll<HomeFreeEnterDoor>()) door.Object.ActiveSelf = false;   // who strolls there is asked something
        TellPlace("the home");
    }

    static void TellMap()
    {
        Road.Run("require('guides').offer = function() end shown = require('map') shown:open()");
        Person.Wait(1.5f);
        Tell("the road of levels", 10);
        var frame = 0;
        Tell("the road of levels, while it moves", 10, () => Throw(frame++));
        Road.Run("shown:close()");
        Person.Wait(1);
    }

    static void TellLevel()
    {
        Road.Run("require('level').play(1, {})");
        Road.WaitFor("Battle");
        Person.WaitUntil("somebody explains the level", static () => Person.Sees("Bubble"));
        Person.Wait(1);
        Tell("a level behind a guide's mask", 8);
        GuideIsOver();
        Tell("the same level without", 8);
        LevelManager.Instance.LoadLevel("Garden");
        Road.WaitFor("Garden");
    }

    /// <summary>With everything that they can have.</summary>
    static void TellGardens()
    {
        StoryReader.FinishAllBefore(0);
        StoryReader.Rebuild();
        foreach (var (garden, place) in new[] { (1, "the first garden"), (2, "the lake") })
        {
            StoryReader.Go(garden);
            Person.Wait(3);
            TellPlace(place);
        }
    }

    /// <summary>Lets a process of its own have as many cores as an old laptop.</summary>
    static void TryFourCores()
    {
        if (!OperatingSystem.IsLinux() && !OperatingSystem.IsWindows()) return;   // no other system can
        using var self = Process.GetCurrentProcess();
        var all = self.ProcessorAffinity;
        self.ProcessorAffinity = 0b1111;   // whatever starts now takes it over
        using var other = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [FourCores]) { Environment = { ["LP_NUM_THREADS"] = "4" } })!;
        self.ProcessorAffinity = all;
        other.WaitForExit();
        Bars.Keep(other.ExitCode == 0);
    }

    /// <summary>The first garden in real time, which the quality follows as in a window.</summary>
    [Word(FourCores)]
    public static void MeasureFourCores()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        Begin();
        ComeToFilm();
        GameCinematicExport.SkipMainToFrameEnd();
        Road.WaitFor("Garden");
        Road.Run("require('guides').offer = function() end");
        StoryReader.ComeHome();
        Person.Wait(3);
        GameQualityLevel.Instance.SetQualityLevel((int)GameQualityLevel.QMQualityLevel.High);   // as where the clock alone is fast
        Console.WriteLine($"Pictures of the first garden on four cores, at {Screen.Width} x {Screen.Height}");
        var (eye, step) = (Camera.Main!, Followed);
        var settled = Watch(20, move).Settled;
        Bars.Tell("until the quality stays as it is", settled, "s", 10, more: $"at {Screen.Quality} of 2");
        TellPictures("while the camera moves", Watch(5, move).Length);
        TellPictures("at rest", Watch(5, null).Length);

        void move() => eye.FieldOfView += step = -step;
    }

    static void TellPictures(string when, double length) => Bars.Tell($"a picture {when}", length * 1000, "ms", 1000 / 30.0, more: $"{1 / length:0} pictures a second");

    /// <returns>The seconds that a frame took on average, and those until the quality changed for the last time.</returns>
    static (double Length, double Settled) Watch(double seconds, Action? before)
    {
        var (start, quality, frames, settled) = (Stopwatch.GetTimestamp(), Screen.Quality, 0, 0.0);
        for (var last = start; Stopwatch.GetElapsedTime(start).TotalSeconds is var gone && gone < seconds; frames++)
        {
            if (Screen.Quality != quality) (quality, settled) = (Screen.Quality, gone);
            var now = Stopwatch.GetTimestamp();
            before?.Invoke();
            World.Current.Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            Card.Current!.Gl.Finish();
            Time.Work = (float)Stopwatch.GetElapsedTime(now).TotalSeconds;
            last = now;
        }
        return (Stopwatch.GetElapsedTime(start).TotalSeconds / frames, settled);
    }

    static void Begin()
    {
        if (Directory.Exists(Folders.Persistent)) Directory.Delete(Folders.Persistent, recursive: true);
        (OwnServer.IsWanted, Assets.Steady) = (false, true);   // frames pass faster than files are read
    }

    static void ComeToFilm()
    {
        Road.BeginAtTitle();
        Person.Click("Play");
        Person.WaitUntil("the film begins", static () => Person.Sees("Film"));
    }

    /// <summary>A finger in a hurry throws the road on, again and again.</summary>
    static void Throw(int frame)
    {
        const int held = 9, every = 40;   // frames
        var since = frame % every;
        if (since > held) return;
        var kind = since switch { 0 => InputKind.PointerDown, held => InputKind.PointerUp, _ => InputKind.PointerMove };
        Input.Post(new InputEvent(kind, new Vector2(0.5f, float.Lerp(0.75f, 0.25f, since / (float)held)) * new Vector2(Screen.Width, Screen.Height)));
    }

    static void GuideIsOver() => Scenes.FindObject("Mask")?.ActiveSelf = false;

    /// <summary>As it is most of the time, and while the camera follows somebody, when nothing of the picture before helps.</summary>
    static void TellPlace(string place)
    {
        Tell(place, 50);
        var (eye, step) = (Camera.Main!, Followed);
        Tell($"{place}, while the camera moves", 50, () =>
        {
            eye.FieldOfView += step = -step;
            eye.LeastAcross += step;   // which decides in narrow windows
        });
        Console.WriteLine($"      {Screen.DrawCalls} draw calls, {Screen.Triangles} triangles");
    }

    /// <summary>Two people talk before a soft background, under an evening sky.</summary>
    static void TellStory()
    {
        const float closeView = 5.6f;   // seconds into the scene, which then waits for the player
        StoryReader.Go(1);
        GameCinematicExport.PlayMainCinematic(0, StoryReader.Ending, 2, false);
        Person.WaitUntil("two people talk", static () => StoryReader.Scene is { CurrentTime: > closeView });
        var usual = Screen.Quality;
        Screen.Quality = 0;
        Tell("a close view of the story, at low quality", 50);
        Screen.Quality = usual;
        Console.WriteLine($"      {Screen.DrawCalls} draw calls, {Screen.Triangles} triangles");
        GameCinematicExport.SkipMainToFrameEnd();
        Person.WaitUntil("the scene is over", static () => StoryReader.Scene is null);
    }

    static void Tell(string what, double bar, Action? before = null) => Bars.Tell(what, Work(before), "ms", bar, ("an empty window", empty));

    /// <summary>The milliseconds of all cores for a frame.</summary>
    static double Work(Action? before)
    {
        for (var i = 0; i < WarmUp; i++) Step(before);
        var worked = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < Frames; i++) Step(before);
        return (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds / Frames;
    }

    static void Step(Action? before)
    {
        before?.Invoke();
        World.Current.Step(Time.FixedStep);
        Card.Current!.Gl.Finish();
    }
}
