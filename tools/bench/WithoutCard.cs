using Engine;
using Engine.Content;
using Engine.Drawing;

namespace Bench;

/// <summary>Measures what pictures cost where the processor plays the graphics card, as the work of all cores for a frame: other programs on the machine hardly change that.</summary>
static class WithoutCard
{
    public const string Argument = "without-card";

    const int Frames = 120, WarmUp = 90;   // the compiler works in the background, too

    static double empty;   // what a window without anything costs

    public static int Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return Bars.ExitCode;
        if (Directory.Exists(Folders.Persistent)) Directory.Delete(Folders.Persistent, recursive: true);
        (OwnServer.IsWanted, Assets.Steady) = (false, true);   // frames pass faster than files are read
        Console.WriteLine($"Frames at {Screen.Width} x {Screen.Height}, drawn by {Device.GraphicsName}: the work of all cores");
        empty = Work(null);

        Road.BeginAtTitle();
        Person.Click("Play");
        Person.WaitUntil("the film begins", static () => Person.Sees("Film"));
        Tell("the opening film", 16);
        GameCinematicExport.SkipMainToFrameEnd();
        Road.WaitFor("Garden");
        Person.Wait(3);
        Road.Run("require('guides').offer = function() end shown = require('map') shown:open()");
        Person.Wait(1.5f);
        Tell("the road of levels", 10);
        var at = 0;
        Tell("the road of levels, while it moves", 10, () => Road.Run($"UIScrollViewExport.SetPosition(shown:find('Road'), 0, {at++ % 100} / 100)"));
        Road.Run("shown:close()");
        Person.Wait(1);

        Road.Run("require('level').play(1, {})");
        Road.WaitFor("Battle");
        Person.WaitUntil("somebody explains the level", static () => Person.Sees("Bubble"));
        Person.Wait(1);
        Tell("a level behind a guide's mask", 8);
        GuideIsOver();
        Tell("the same level without", 8);
        LevelManager.Instance.LoadLevel("Garden");
        Road.WaitFor("Garden");

        StoryReader.FinishAllBefore(0);   // the gardens get everything that they can have
        StoryReader.Rebuild();
        foreach (var (garden, place) in new[] { (1, "the first garden"), (2, "the lake") })
        {
            StoryReader.Go(garden);
            Person.Wait(3);
            TellPlace(place);
        }
        LevelManager.Instance.LoadLevel("Home");
        Road.WaitFor("Home");
        foreach (var door in Scenes.FindAll<HomeFreeEnterDoor>()) door.Object.ActiveSelf = false;   // who strolls there is asked something
        TellPlace("the home");
        return Bars.ExitCode;
    }

    static void GuideIsOver() => Scenes.FindObject("Mask")?.ActiveSelf = false;

    /// <summary>As it is most of the time, and while the camera follows somebody, when nothing of the picture before helps.</summary>
    static void TellPlace(string place)
    {
        Tell(place, 50);
        var (eye, step) = (Camera.Main!, 0.01f);
        Tell($"{place}, while the camera moves", 50, () => eye.FieldOfView += step = -step);
        Console.WriteLine($"      {Screen.DrawCalls} draw calls, {Screen.Triangles} triangles");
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
