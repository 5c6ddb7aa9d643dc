/*
 * Weighs three ways of starting the game in child processes: with its own server, the same with
 * "Play" pressed at once, and without the server. Measure goes through the three in turn, five
 * times, and Start launches this same program with the word that leads to Play. There a callback
 * at the end of each frame waits for the title, presses "Play", waits for the garden and prints
 * one line of six numbers. Start turns that line into an array, and Measure picks its figures by
 * their place in it.
 */
using System.Diagnostics;
using System.Numerics;
using System.Runtime;
using Engine;
using Engine.Drawing;

namespace Bench;

/// <summary>Measures what the game's own server costs the start, and how long it takes from pressing "Play" to the garden with all that the player owns.</summary>
static class LogIn
{
    public const string PlayOnce = "login-once";

    const string Calm = "calm", Hasty = "hasty", Alone = "alone";

    [Word("login", Purpose.Always, "when the title answers, what the server costs the start, and how long \"Play\" takes")]
    public static void Measure()
    {
        // One folder serves all fifteen runs, so later starts find what earlier ones have left
        // there.
        var home = Directory.CreateTempSubdirectory("tansy-bench-").FullName;
        var (with, hasty, without) = (new List<double[]>(), new List<double[]>(), new List<double[]>());
        for (var i = 0; i < 5; i++)   // by turns, since the machine has other work too
        {
            with.Add(Start(home, Calm));
            hasty.Add(Start(home, Hasty));
            without.Add(Start(home, Alone));
        }
        Directory.Delete(home, recursive: true);
        Console.WriteLine("From the start of the process, with the game's own server");
        Bars.TellPublished("the title answers", Least(with, 0), "ms", 400, ("without the server", Least(without, 0)));
        Bars.Tell("  methods compiled until then", Least(with, 5), more: "(see \"precompiled\")");
        // The least sum of one run, not the sum of two least figures: runs of 300 + 500 and 350 +
        // 400 give 750, not 700.
        Bars.TellPublished("the garden, with \"Play\" pressed at once", hasty.Min(static run => run[0] + run[1]), "ms", 800);
        Console.WriteLine("From \"Play\" to the garden, pressed after a look at the title");
        Bars.Tell("all of it", Least(with, 1), "ms", 700, ("without the server", Least(without, 1)));
        Bars.Tell("  until logged in", Least(with, 2), "ms");
        Bars.Tell("  until all is loaded", Least(with, 4), "ms", more: "(then the cover goes)");
        Bars.Tell("memory of the server", Least(with, 3) - Least(without, 3), "MB", 40);
    }

    /// <summary>Whether the cover takes what the player presses. While it fades it no longer does.</summary>
    static bool IsCovered => Person.Under(new Vector2(Screen.Width, Screen.Height) / 2)?.Name == "Cover";

    /// <summary>
    /// Takes the least of one column, so two figures told together may come from different runs.
    /// </summary>
    static double Least(List<double[]> runs, int figure) => runs.Min(run => run[figure]);

    /// <summary>
    /// The array holds, in the order that Play prints: title, "Play" to garden, "Play" to login,
    /// memory in MB, "Play" to loaded, methods compiled. A change there must be made in Measure's
    /// indices too.
    /// </summary>
    static double[] Start(string home, string how)
    {
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [PlayOnce, home, how]) { RedirectStandardOutput = true })!;
        return [.. process.StandardOutput.ReadToEnd().Split().Where(static word => word != "").Select(double.Parse)];
    }

    /// <summary>Runs in the process that is measured, in real time.</summary>
    [Word(PlayOnce)]
    public static void Play(string home, string how)
    {
        Folders.Persistent = home;
        OwnServer.IsWanted = how != Alone;
        using var self = Process.GetCurrentProcess();
        var (title, pressed, loggedIn, loaded) = (0.0, 0.0, 0.0, 0.0);
        var compiled = 0L;
        World.Current.Each(FrameMoment.End, () =>
        {
            // Counted from the start of the process, so the runtime's own start is included. A
            // time of 0 means "not yet" below.
            var now = (DateTime.Now - self.StartTime).TotalMilliseconds;
            if (loggedIn == 0 && LoginModule.IsCreated && LoginModule.Instance.IsPlaying) loggedIn = now;
            if (loaded == 0 && pressed > 0 && LevelManager.Instance.IsInGarden()) loaded = now;
            // This chain takes one step a frame, so even a hasty press comes a frame after the
            // title was seen.
            if (title == 0 && Screen.DrawCalls > 0 && Person.Sees("Play") && !IsCovered) (title, compiled) = (now, JitInfo.GetCompiledMethodCount());
            else if (title > 0 && pressed == 0 && (how == Hasty || now > title + 1500))   // most players look at the title first
            {
                var play = Person.PlaceOf("Play");
                Input.Post(new InputEvent(InputKind.PointerMove, play));
                Input.Post(new InputEvent(InputKind.PointerDown, play));
                Input.Post(new InputEvent(InputKind.PointerUp, play));
                pressed = now;
            }
            else if (loaded > 0 && !IsCovered)
            {
                // A Process keeps the figures it has read; this makes it read the memory anew.
                self.Refresh();
                // A login that came before the press counts as 0: at 900 with the press at 2400,
                // the difference would be -1500.
                Console.WriteLine($"{title} {now - pressed} {Math.Max(loggedIn - pressed, 0)} {self.WorkingSet64 / 1e6} {loaded - pressed} {compiled}");
                App.Quit();
            }
        });
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960, Begin: BeginInGarden));
        host.Run();
    }

    /// <summary>New players would begin with a battle.</summary>
    static void BeginInGarden()
    {
        Preferences.SetString(GuideService.First_Guide, "Finish");
        TitleAhead.Begin();
    }
}
