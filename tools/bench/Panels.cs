using System.Diagnostics;
using Engine;
using Engine.Drawing;

namespace Bench;

/// <summary>Measures how long a script waits for a panel: loading it by name, showing it, and the frame that draws it first.</summary>
static class Panels
{
    const int Openings = 60;

    public static void Measure()
    {
        World.Renew();
        ResourceService.Instance.Initialize();
        var card = Card.Current;
        Card.Current = SilentCard.Make();   // the game's own share, without what the graphics card does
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
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            elements = PanelService.GetWindowObject(panel)!.GetAllBelow<RectTransform>(inactiveToo: true).Count;
            UIPanelServiceExport.UnloadPanel("Controls");
            Step();
        }
        Console.WriteLine($"Opening a panel of {elements} elements");
        Console.WriteLine($"  the first time   {times[0],6:0.0} ms");
        Console.WriteLine($"  the second time  {times[1],6:0.0} ms   (bar: 16 ms)");
        Console.WriteLine($"  usually          {times.Order().ElementAt(Openings / 2),6:0.0} ms");
        Card.Current = card;
        World.Renew();
    }

    static void Step() => World.Current.Step(Time.FixedStep);
}
