using System.Diagnostics;
using Engine.Drawing;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Engine;

/// <summary>A window with a graphics card behind it; a hidden one only makes pictures.</summary>
sealed unsafe class Window
{
    /// <summary>The preference that says whether the window was maximized when it was last seen.</summary>
    public const string Maximized = "WINDOW_MAXIMIZED";

    const float DesignAspect = 1080f / 1920;
    static Window? hidden;   // tests open many hosts; what lies on the card stays valid from one to the next

    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    readonly WindowInput input;
    bool followsScreen;

    Window(HostOptions options, int width, int height, SDL_WindowFlags flags)
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);   // it only gets finished pictures
        window = SDL_CreateWindow(options.Title, width, height, flags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
        context = window is null ? null : SDL_GL_CreateContext(window);
        if (context is null)
        {
            Log.Warning($"No window with OpenGL 3.3 can be opened: {SDL_GetError()}");
            SDL_DestroyWindow(window);   // it would stand empty behind what the person is told
            throw new CannotRunException("This computer can't show the game yet.\nPlease install the newest driver of your graphics card: you find it on the website of its maker.");
        }
        Card = new Card(GL.GetApi(static name => SDL_GL_GetProcAddress(name)));
        input = new WindowInput(window, givesSize: (flags & SDL_WindowFlags.SDL_WINDOW_HIDDEN) == 0, ComeForward);
    }

    public Card Card { get; }

    /// <summary>Whether somebody can see the pictures.</summary>
    public bool IsSeen => this == hidden
        || (SDL_GetWindowFlags(window) & (SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_OCCLUDED)) == 0;

    /// <summary>Reaches the display, and tells how large a window it will get; the screen gets the pixels of it.</summary>
    public static (int Width, int Height) Plan(HostOptions options)
    {
        Start(driver: null);
        var (width, height) = options.Width > 0 ? (options.Width, options.Height) : FittingSize();
        var display = SDL_GetPrimaryDisplay();
        var mode = SDL_GetDesktopDisplayMode(display);
        var density = mode is null ? 1 : mode->pixel_density;
        Screen.Resize((int)(width * density), (int)(height * density));
        Screen.Dpi = 96 * density * SDL_GetDisplayContentScale(display);
        return (width, height);
    }

    public static Window Open(HostOptions options, int width, int height)
    {
        var flags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (options.Width == 0 && Preferences.GetInt(Maximized) == 1) flags |= SDL_WindowFlags.SDL_WINDOW_MAXIMIZED;
        var opened = new Window(options, width, height, flags);
        opened.Card.Targets.FillWindow(options.Background);
        SDL_GL_SwapWindow(opened.window);
        SDL_SetWindowMinimumSize(opened.window, 270, 480);
        (Clipboard.Read, Clipboard.Write) = (SDL_GetClipboardText, static text => SDL_SetClipboardText(text));
        return opened;
    }

    /// <summary>Null where no GL can be had.</summary>
    public static Window? OpenHidden(HostOptions options)
    {
        if (hidden is not null)
        {
            SDL_GL_MakeCurrent(hidden.window, hidden.context);
            return hidden;
        }
        hidden = TryHidden(options, "offscreen");
        var mayOpenWindows = !OperatingSystem.IsMacOS() || SDL_IsMainThread();   // macOS stops the program otherwise
        return hidden ??= mayOpenWindows ? TryHidden(options, driver: null) : null;
    }

    /// <summary>Lets new pictures wait for the screen where it shows as many a second as are made. Tells whether it does.</summary>
    public bool FollowScreen(int rate)
    {
        if (this == hidden) return false;
        var mode = SDL_GetCurrentDisplayMode(SDL_GetDisplayForWindow(window));
        var fits = mode is not null && MathF.Abs(mode->refresh_rate - rate) < 0.05f * rate;
        if (fits != followsScreen) SDL_GL_SetSwapInterval(fits ? 1 : 0);
        return followsScreen = fits;
    }

    /// <summary>How long the last picture had to wait for the screen. A processor that plays the graphics card draws in that time.</summary>
    public TimeSpan WaitedForScreen { get; private set; }

    /// <inheritdoc cref="WindowInput.Take(Action)"/>
    public void TakeEvents(Action meanwhile) => input.Take(meanwhile);

    public void TakeSize() => input.TakeSize();

    public void Show()
    {
        if (this == hidden)
        {
            Card.Gl.Finish();   // nobody waits for these pictures, so they would pile up behind the program
            return;
        }
        Card.Targets.ShowInWindow();
        var start = Stopwatch.GetTimestamp();
        SDL_GL_SwapWindow(window);
        WaitedForScreen = Device.DrawsBySoftware ? TimeSpan.Zero : Stopwatch.GetElapsedTime(start);
    }

    /// <summary>Brings the window before all others, as far as the desktop lets a program do that.</summary>
    public void ComeForward()
    {
        if ((SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0) SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
    }

    public void Close()
    {
        SDL_GL_MakeCurrent(window, null);
        if (this == hidden) return;
        input.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        (Clipboard.Read, Clipboard.Write) = (null, null);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    /// <summary>Does without where there is no such picture.</summary>
    public void Wear(string file)
    {
        var icon = SDL_LoadPNG(file);
        if (icon is null) return;
        SDL_SetWindowIcon(window, icon);
        SDL_DestroySurface(icon);
    }

    static Window? TryHidden(HostOptions options, string? driver)
    {
        try
        {
            Start(driver);
            return new Window(options, 64, 64, SDL_WindowFlags.SDL_WINDOW_HIDDEN);
        }
        catch (CannotRunException failure)
        {
            Log.Warning(failure.Message);
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
            return null;
        }
    }

    static void Start(string? driver)
    {
        if (driver is not null) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, driver);
        else SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
        SDL_SetHint(SDL_HINT_FORCE_RAISEWINDOW, "1"u8);
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);   // the click that brings the window back means something already
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0"u8);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new CannotRunException($"No display can be reached: {SDL_GetError()}");
    }

    /// <summary>As tall as the desktop has room for, in the shape of the design.</summary>
    static (int Width, int Height) FittingSize()
    {
        SDL_Rect free;
        if (!SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &free)) return (540, 960);
        var height = Math.Min(free.h * 0.9f, free.w * 0.9f / DesignAspect);
        return ((int)(height * DesignAspect), (int)height);
    }
}
