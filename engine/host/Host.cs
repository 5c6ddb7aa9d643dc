using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine.Content;
using Engine.Drawing;
using Engine.Sound;

namespace Engine;

public enum HostMode
{
    /// <summary>A real window that a person plays in.</summary>
    Window,

    /// <summary>Real pictures without a window or a display server; whoever wants to see them reads them.</summary>
    Offscreen,

    /// <summary>No pictures at all; everything else runs.</summary>
    None,
}

/// <param name="Width">The size of the picture in pixels; 0 takes what suits the screen.</param>
/// <param name="Icon">The PNG file of the content that stands for the window among others.</param>
/// <param name="Background">What the window shows before its first picture.</param>
/// <param name="Begin">What the world begins with. It runs already while the window opens: see <see cref="FirstFrames"/>.</param>
public sealed record HostOptions(HostMode Mode, string Title = "Engine", int Width = 0, int Height = 0, string Icon = "", Action? Begin = null, Color Background = default);

/// <summary>Runs the world: shows its pictures, hands it what the person does, and keeps the pace.</summary>
public sealed class Host : IDisposable
{
    readonly Window? window;
    readonly Action? begin;
    readonly (int Width, int Height) formerSize = (Screen.Width, Screen.Height);
    long pictureDue;   // the next one, while the game is hurried
    bool isBeginning;  // the last world's picture stays until the next has a place to show

    public Host(HostOptions options)
    {
        FreedMemory.GiveBack();
        if (options.Width > 0) Screen.Resize(options.Width, options.Height);
        (App.IsQuitting, App.IsBeginningAnew, App.Failure) = (false, false, "");
        begin = options.Begin;
        Card.IsMissing = options.Mode == HostMode.None;   // pictures that are read from now on are for the card that comes
        if (options.Mode == HostMode.Window)
        {
            _ = Preferences.AreKept;   // read before two threads may ask for them
            Secrets.Open();
        }
        World.Renewed += Attach;
        Attach();
        var first = begin is null ? null : new FirstFrames(begin);
        try
        {
            window = Open(options, first);
            first?.Await(window?.Card);
        }
        catch
        {
            first?.End();
            throw;
        }
        window?.TakeSize();
        Card.Current = window?.Card;
        Card.IsMissing = window is null;
    }

    /// <summary>Whether pictures are drawn: false in the mode without, and where this machine has no GL.</summary>
    public bool HasPictures => window is not null;

    /// <summary>Plays until the window is closed or the game quits; then every object hears of it, and all are destroyed.</summary>
    /// <exception cref="CannotRunException">The game has given up.</exception>
    public void Run()
    {
        // A person at the terminal, or a desktop that shuts down, ends it as cleanly as the close button does.
        using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitInstead);
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitInstead);
        var pace = new Pace(window);
        var last = Stopwatch.GetTimestamp();
        var frame = () =>
        {
            if (App.IsBeginningAnew) BeginAnew();
            var now = Stopwatch.GetTimestamp();
            World.Current.Step((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
            Time.Work = window is { IsSeen: true } && !Time.IsHurried ? (float)(Stopwatch.GetElapsedTime(now) - window.WaitedForScreen).TotalSeconds : 0;
            pace.Wait();
        };
        while (!App.IsQuitting)
        {
            window?.TakeEvents(meanwhile: frame);
            frame();
        }
        World.Renew();
        if (App.Failure != "") throw new CannotRunException(App.Failure);
    }

    /// <summary>Shows the window to a person who looks for it.</summary>
    public void ComeForward() => window?.ComeForward();

    public void Dispose()
    {
        World.Renewed -= Attach;
        Card.Current = null;
        Card.IsMissing = true;
        Speakers.Close();
        window?.Close();
        Screen.Resize(formerSize.Width, formerSize.Height);   // tests without a host count on it
    }

    static Window? Open(HostOptions options, FirstFrames? first)
    {
        if (options.Mode != HostMode.Window)
        {
            first?.Go();
            return options.Mode == HostMode.Offscreen ? Window.OpenHidden(options) : null;
        }
        var (width, height) = Window.Plan(options);
        first?.Go();
        var opened = Window.Open(options, width, height);
        if (options.Icon != "") opened.Wear(Path.Combine(Assets.Folder, options.Icon));
        Speakers.Open();
        return opened;
    }

    /// <summary>In the same window. What began in another way goes on as it can.</summary>
    void BeginAnew()
    {
        if (begin is not null) World.Renew();
        App.IsBeginningAnew = false;
        isBeginning = true;
        begin?.Invoke();
    }

    static void QuitInstead(PosixSignalContext signal)
    {
        signal.Cancel = true;
        App.Quit();
    }

    void Attach()
    {
        World.Current.Each(FrameMoment.Drawing, Draw);
        World.Current.Each(FrameMoment.End, Tidy);
    }

    /// <summary>Until the first picture is there, only its time counts.</summary>
    void Tidy()
    {
        if (Card.Current is not null) Sweeper.Sweep(World.Current.Clock.Spent - (window?.WaitedForScreen ?? default));
    }

    /// <summary>Who hurries draws at most half of the time: more pictures would only make the player wait longer.</summary>
    void Draw()
    {
        var start = Stopwatch.GetTimestamp();
        isBeginning &= Time.IsHurried;
        if (isBeginning || Time.IsHurried && start < pictureDue || Card.Current is not { } card || window is not { IsSeen: true }) return;
        Camera.RenderAll(card);
        window.Show();
        var end = Stopwatch.GetTimestamp();
        pictureDue = end + Math.Max(end - start, Stopwatch.Frequency / Math.Max(Time.TargetFrameRate, 1));
    }
}
