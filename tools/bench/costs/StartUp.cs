/*
 * Compares three ways to a first picture, each in processes of its own. Best starts a way three
 * times through Start, which runs this program again with the word for ShowFirst and stops its
 * clock at the first line of output. ShowFirst draws the wanted picture and prints "shown" as that
 * signal, so nothing else may be printed before it.
 */
using System.Diagnostics;
using Engine;
using SDL;
using static SDL.SDL3;

namespace Bench;

/// <summary>Measures from the start of a process to a picture: an empty window with OpenGL, the title alone, the login after the boot.</summary>
static class StartUp
{
    const string Once = "start-once", Empty = "empty", Title = "title", Login = "Login";

    [Word("start", Purpose.Always, "what the way to the first picture costs")]
    public static void Measure()
    {
        var (empty, title, login) = (Best(Empty), Best(Title), Best(Login));
        Console.WriteLine("From the start of the process to the first picture");
        Bars.Tell("the scene of the title alone", title, "ms", limit: ("an empty window", empty));
        Bars.TellPublished("the title, booted", login, "ms", 400, ("an empty window", empty));
    }

    /// <summary>Runs in the process that is measured.</summary>
    [Word(Once)]
    public static void ShowFirst(string what)
    {
        switch (what)
        {
            case Empty: ShowEmptyWindow(); break;
            case Title: Show(static () => _ = Scenes.Load("Login"), static () => Scenes.Find("Login") is not null); break;
            // "Login" serves both as the name of this way and as the procedure that must be
            // current. A switch still under way does not count as arrived.
            case Login: Show(TitleAhead.Begin, static () => LevelManager.IsCreated && LevelManager.Instance is { InSwitching: false } flow && flow.currentProcedureName() == Login); break;
        }
    }

    /// <summary>
    /// Keeps the quickest of three, since other work on the machine only adds time.
    /// </summary>
    static double Best(string what) => Enumerable.Range(0, 3).Min(_ => Start(what));

    static double Start(string what)
    {
        var start = Stopwatch.GetTimestamp();
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [Once, what]) { RedirectStandardOutput = true })!;
        // Returns at the first line, or at the end of the output if there is none. The wait for
        // the exit comes after the clock, and keeps one run from overlapping the next.
        process.StandardOutput.ReadLine();
        var taken = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        process.WaitForExit();
        return taken;
    }

    static unsafe void ShowEmptyWindow()
    {
        // SDL chooses its video driver in SDL_Init, so the hint has to come first.
        SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        var window = SDL_CreateWindow("Empty", 540, 960, SDL_WindowFlags.SDL_WINDOW_OPENGL);
        SDL_GL_CreateContext(window);
        SDL_GL_SwapWindow(window);
        Console.WriteLine("shown");
    }

    /// <summary>
    /// Hands "begin" to the host and asks "isThere" after each frame. The callback is registered
    /// before Run, which keeps going until App.Quit.
    /// </summary>
    static void Show(Action begin, Func<bool> isThere)
    {
        World.Current.Each(FrameMoment.End, () =>
        {
            // Both are needed: a frame that drew nothing is no picture, and one drawn before the
            // wanted state is the wrong one.
            if (Engine.Drawing.Screen.DrawCalls == 0 || !isThere()) return;
            Engine.Drawing.Screen.Read();
            Console.WriteLine("shown");
            App.Quit();
        });
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960, Begin: begin));
        host.Run();
    }
}
