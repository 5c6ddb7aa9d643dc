/*
 * Times the opening of panels in two parts. MeasureBackdrop uses the real card, as the blurred
 * picture is the card's work; after that a silent card takes its place, so that the openings show
 * the program's own time. Measure preloads a sample panel, then loads, shows, draws and unloads it
 * again and again, keeping the time of each opening.
 */
using System.Diagnostics;
using Engine;
using Engine.Content;
using Engine.Drawing;

namespace Bench;

/// <summary>Measures how long a script waits for a panel: loading it by name, showing it, and the frame that draws it first.</summary>
static class Panels
{
    const int Openings = 60;

    [Word("panels", Purpose.Always, "how long panels take to open")]
    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        // Has to come before SilentCard.Use, which replaces the card until the program ends.
        // Without a card this part is left out.
        if (Card.Current is { } card) MeasureBackdrop(card);
        World.Renew();
        ResourceService.Instance.Initialize();
        SilentCard.Use();
        UIWindowExport.SetVisible(UIPanelServiceExport.LoadPanel("Title", "Title", 1), true);   // what the player has seen before
        PanelService.Instance!.PreloadPanel(["samples/Controls"]);
        for (var i = 0; i < 60; i++)
        {
            Step();
            Thread.Sleep(1);   // assets are read on other threads
        }
        var elements = 0;
        var times = new double[Openings];
        for (var i = 0; i < Openings; i++)
        {
            var start = Stopwatch.GetTimestamp();
            var panel = UIPanelServiceExport.LoadPanel("Controls", "samples/Controls", 10);
            UIWindowExport.SetVisible(panel, true);
            Step();
            // The time ends with the first frame that shows the panel; counting its elements and
            // unloading it are not included.
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            elements = PanelService.GetWindowObject(panel)!.GetAllBelow<RectTransform>(inactiveToo: true).Count;
            UIPanelServiceExport.UnloadPanel("Controls");
            // Gives the unloading a frame of its own, outside the next opening's time.
            Step();
        }
        Console.WriteLine($"Opening a panel of {elements} elements");
        Bars.Tell("the first time", times[0], "ms");
        Bars.Tell("the second time", times[1], "ms", 16);
        // Order leaves the array as it is and sorts a copy; of 60 times this is the 31st, so a
        // slow first opening hardly matters.
        Bars.Tell("usually", times.Order().ElementAt(Openings / 2), "ms", 16);
    }

    /// <summary>What the blurred picture behind a dialog costs once, and what it saves while it hides the rest.</summary>
    static void MeasureBackdrop(Card card)
    {
        ResourceService.Instance.Initialize();
        Assets.Steady = true;
        Scenes.Load("Login");
        for (var i = 0; i < 30; i++) Step();
        UIWindowExport.SetVisible(UIPanelServiceExport.LoadPanel("Title", "Title", 1), true);
        var dim = UIPanelServiceExport.LoadPanel("Dim", "Dim", 20);
        // Taken while the shade is loaded but not yet shown. It is the bar for the last figure: a
        // frame behind the shade should cost no more than the open title.
        var open = Drawn(card, Step);
        UIWindowExport.SetVisible(dim, true);
        var taken = Drawn(card, () => UIImageExport.SetBlurMaskSprite(dim, 2, 1));
        // The shade gets its full opacity only after the blurred picture has been made and timed.
        UIWindowExport.SetGroupAlpha(dim, 1);
        Console.WriteLine($"The title, drawn by {Device.GraphicsName}");
        Bars.Tell("a frame", open, "ms");
        Bars.Tell("the blurred picture of it", taken, "ms", more: "(once, when a dialog opens)");
        Bars.Tell("a frame behind a dialog's shade", Drawn(card, Step), "ms", open);
        Assets.Steady = false;
    }

    /// <summary>
    /// The median of 20 goes, each ended by Finish so that the card's work is in the time.
    /// </summary>
    static double Drawn(Card card, Action draw)
    {
        var times = new double[20];
        for (var i = 0; i < times.Length; i++)
        {
            var start = Stopwatch.GetTimestamp();
            draw();
            card.Gl.Finish();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        return times.Order().ElementAt(times.Length / 2);
    }

    static void Step() => World.Current.Step(Time.FixedStep);
}
