/*
 * Compares how long a fresh process needs to show an empty OpenGL window and the game's first
 * screen. Measure starts this same program again with one of two words and keeps the shortest of
 * three times for each. In the child, ShowFirst puts up the picture and then writes a line; the
 * arrival of that line stops the parent's clock.
 */
using System.Diagnostics;
using Engine;
using SDL;
using static SDL.SDL3;

namespace Bench;

/// <summary>Measures from the start of a process to its first picture: an empty window with OpenGL against the game's first screen.</summary>
static class StartUp
{
    const string Empty = "empty", Full = "full";

    public static void Measure()
    {
        var (empty, full) = (Best(Empty), Best(Full));
        Console.WriteLine("From the start of the process to the first picture");
        Console.WriteLine($"  an empty window       {empty,8:0} ms");
        // The bar grows with the machine's own speed: an empty window at 200 ms allows 1300 ms.
        Console.WriteLine($"  the first screen      {full,8:0} ms   (bar: {1.5 * empty + 1000:0} ms)");
    }

    /// <summary>Runs in the process that is measured.</summary>
    public static void ShowFirst(string what)
    {
        if (what == Empty) ShowEmptyWindow();
        else ShowFirstScreen();
        Console.WriteLine("shown");
    }

    static double Best(string what) => Enumerable.Range(0, 3).Min(_ => Start(what));

    static double Start(string what)
    {
        var start = Stopwatch.GetTimestamp();
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, what) { RedirectStandardOutput = true })!;
        // Blocks until the child's first line, so anything it wrote before its picture would stop
        // the clock too soon.
        process.StandardOutput.ReadLine();
        // Read before WaitForExit, so that the child's shutdown isn't counted.
        var taken = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        process.WaitForExit();
        return taken;
    }

    static unsafe void ShowEmptyWindow()
    {
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        var window = SDL_CreateWindow("Empty", 540, 960, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        SDL_GL_CreateContext(window);
        SDL_GL_SwapWindow(window);
    }

    static void ShowFirstScreen()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        var load = Scenes.Load("Start");
        while (!load.IsDone) World.Current.Step(Time.FixedStep);
        World.Current.Step(Time.FixedStep);
        Engine.Drawing.Screen.Read();
    }
}
