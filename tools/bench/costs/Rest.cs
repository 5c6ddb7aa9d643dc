using Engine;
using Engine.Drawing;

namespace Bench;

/// <summary>Measures the title while nobody touches it: where the processor plays the graphics card, it must not be busy with petals.</summary>
static class Rest
{
    const int Frames = 300;

    static readonly (int Width, int Height)[] Windows = [(540, 960), (1280, 1024)];

    [Word("title", Purpose.Always, "what the title costs at rest")]
    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen));
        Console.WriteLine($"The title at rest, drawn by {Device.GraphicsName}: the work of all cores for a frame, of which 60 a second fill a core with 16 ms");
        foreach (var (width, height) in Windows)
        {
            Screen.Resize(width, height);
            World.Renew();
            var empty = Work();
            Road.BeginAtTitle();
            Person.Wait(5);   // the garden is got ready
            Bars.Tell($"{width} x {height}", Work(), "ms", 16, ("an empty window", empty));
        }
    }

    static double Work()
    {
        var before = Environment.CpuUsage.TotalTime;
        Person.Wait(Frames * Time.FixedStep);
        return (Environment.CpuUsage.TotalTime - before).TotalMilliseconds / Frames;
    }
}
