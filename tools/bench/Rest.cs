/*
 * Loads the title in two window sizes, lets 300 frames pass without input and prints the processor
 * time per frame beside its bar.
 */
using System.Diagnostics;
using Engine;
using Engine.Drawing;

namespace Bench;

/// <summary>Measures the title while nobody touches it: where the processor plays the graphics card, it must not be busy with petals.</summary>
static class Rest
{
    const int Frames = 300;

    static readonly (int Width, int Height)[] Windows = [(540, 960), (1280, 1024)];

    public static void Measure()
    {
        Console.WriteLine("The title at rest, processor time a frame");
        foreach (var (width, height) in Windows)
        {
            Screen.Resize(width, height);
            World.Renew();
            _ = Scenes.Load("Boot");
            Person.WaitUntil("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
            // One more second keeps the work of coming up out of the figure.
            Person.Wait(1);

            var process = Process.GetCurrentProcess();
            var before = process.TotalProcessorTime;
            Person.Wait(Frames * Time.FixedStep);
            // Drops what the Process object has cached, so that the second reading is a new one.
            process.Refresh();
            // The time of all threads together: 1500 ms over 300 frames give 5.0.
            var spent = (process.TotalProcessorTime - before).TotalMilliseconds / Frames;
            Console.WriteLine($"  {width,4} x {height,4}      {spent,6:0.0} ms   (bar: 16, one core at 60 frames a second)");
        }
        World.Renew();
    }
}
