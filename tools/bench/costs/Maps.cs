/*
 * Opens two panels of the running game by script and times them on the real card. The first
 * Measure brings a new player to the garden and hands each panel's name and moving script to the
 * second. That one times the opening, then the frames at rest, then the frames while it moves, and
 * closes the panel before the next. Median gives the time of a usual frame, while processor time
 * is averaged over the same frames.
 */
using System.Diagnostics;
using Engine;
using Engine.Content;
using Engine.Drawing;

namespace Bench;

/// <summary>Measures the map of the gardens and the road of levels: how long the player waits for them, what frames cost at rest and while they are moved, and how much their textures take.</summary>
static class Maps
{
    /// <summary>
    /// Odd, so the median is a real middle: index 30 has 30 times on either side. The processor
    /// time is divided by it as well.
    /// </summary>
    const int Frames = 61;

    static readonly string[] Textures = ["art/map/land", "art/map/strokes", "art/map/road_grass", "art/map/page-1", "models/map/page-1"];

    [Word("map", Purpose.Cost, "what the map of the gardens and the road of levels cost")]
    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        // Saved progress from before would change what is shown.
        if (Directory.Exists(Folders.Persistent)) Directory.Delete(Folders.Persistent, recursive: true);
        (OwnServer.IsWanted, Assets.Steady) = (false, true);
        Road.BeginAtTitle();
        Road.GoToGarden();
        // An empty function takes the place of the guides' offer, so that it does nothing while
        // panels are measured.
        Road.Run("GameCinematicExport.SkipMainToFrameEnd() require('guides').offer = function() end");
        Person.Wait(3);
        Console.WriteLine($"At {Screen.Width} x {Screen.Height}, drawn by {Device.GraphicsName}");
        Measure("The road of levels", "map", "UIScrollViewExport.SetPosition(shown:find('Road'), 0, {0})");
        // The place runs from 0 to 0.6 in 61 frames, which moves this map from -450 to 90.
        Measure("The map of the gardens", "gardens", "UIWindowExport.SetAnchoredPosition(shown:find('Move'), {0} * 900 - 450, 0)");
        // Reckons four bytes a pixel and no smaller copies: 1024 x 1024 gives 4.2 MB.
        var size = Textures.Select(static address => Assets.Load<Texture>(address)!).Sum(static texture => texture.Width * texture.Height * 4L);
        Bars.Tell("their textures", size / 1e6, "MB", 20);
    }

    /// <param name="move">The script that moves what is shown to a place from 0 to 1.</param>
    static void Measure(string what, string panel, string move)
    {
        Console.WriteLine($"  {what}");
        var start = Stopwatch.GetTimestamp();
        // "shown" is a global of the scripts, since the moving and closing scripts use it later.
        Road.Run($"shown = require('{panel}') shown:open()");
        Draw();
        Bars.Tell("  the first opening", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms");
        Person.Wait(1.5f);
        // Adds up the work of all threads, so it can exceed the time that passed.
        var worked = Environment.CpuUsage.TotalTime;
        var rest = Median(Draw);
        Bars.Tell("  a frame at rest", rest, "ms", 10);
        Bars.Tell("    of all cores", (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds / Frames, "ms");
        var at = 0;
        worked = Environment.CpuUsage.TotalTime;
        var moved = Median(() =>
        {
            // The invariant culture keeps the decimal point; a comma, as in "0,25", would make two
            // arguments of one.
            Road.Run(string.Format(null, move, (at++ % 100 / 100f).ToString(null, System.Globalization.CultureInfo.InvariantCulture)));
            Draw();
        });
        Bars.Tell("  a frame that moves", moved, "ms");
        Bars.Tell("    of all cores", (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds / Frames, "ms", 10);
        Road.Run("shown:close()");
        Person.Wait(1);
    }

    static double Median(Action frame)
    {
        var times = new double[Frames];
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        return times.Order().ElementAt(times.Length / 2);
    }

    static void Draw()
    {
        World.Current.Step(Time.FixedStep);
        // Waits until the card has done its work; otherwise only the handing over of the orders
        // would be timed.
        Card.Current!.Gl.Finish();
    }
}
