using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Drawing;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Brings what happens to the window to the world: mouse, fingers, keys, text, size and closing.</summary>
sealed unsafe class WindowInput : IDisposable
{
    const float Second = 1e9f;
    const int LiveResize = 1;   // what SDL says with an exposure while a person moves or resizes the window
    const ulong Echo = 10_000_000, ShortFrame = 100_000_000;   // nanoseconds: nobody clicks again so soon
    const ulong DoubleClick = 500_000_000;

    [ThreadStatic] static WindowInput? waiting;   // for the system, on this thread and outside all frames

    readonly SDL_Window* window;
    readonly bool givesSize;
    readonly Action comeForward;
    readonly List<SDL_FingerID> fingers = [];   // a finger keeps its number until it is lifted
    bool takesText;
    float age;   // of what is being taken, in seconds
    ulong takenAt, releasedAt, closedAt;
    bool isEcho, isLate;
    Action meanwhile = static () => { };

    /// <param name="givesSize">The pictures are as large as the window.</param>
    /// <param name="comeForward">Shows the window to the person: something in it wants an answer.</param>
    public WindowInput(SDL_Window* window, bool givesSize, Action comeForward)
    {
        this.window = window;
        this.givesSize = givesSize;
        this.comeForward = comeForward;
        SDL_AddEventWatch(&Watch, 0);
    }

    public void Dispose() => SDL_RemoveEventWatch(&Watch, 0);

    /// <param name="meanwhile">Runs a frame. While a person moves or resizes the window, Windows doesn't return from here, but asks for pictures.</param>
    public void Take(Action meanwhile)
    {
        this.meanwhile = meanwhile;
        if (takesText != Input.WantsText)
        {
            takesText = Input.WantsText;
            _ = takesText ? SDL_StartTextInput(window) : SDL_StopTextInput(window);
        }
        var before = takenAt;
        takenAt = SDL_GetTicksNS();
        isLate = takenAt - before > ShortFrame;
        waiting = this;
        SDL_Event happened;
        while (SDL_PollEvent(&happened))
        {
            var now = SDL_GetTicksNS();
            age = now > happened.common.timestamp ? (now - happened.common.timestamp) / Second : 0;
            Take(happened);
        }
        waiting = null;
    }

    public void TakeSize()
    {
        if (!givesSize) return;
        int width, height;
        SDL_GetWindowSizeInPixels(window, &width, &height);
        Screen.Resize(width, height);
        Screen.Dpi = 96 * SDL_GetWindowDisplayScale(window);
    }

    /// <summary>Called by whatever thread something happens on, at once.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Watch(nint _, SDL_Event* happened)
    {
        if (happened->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && happened->window.data1 == LiveResize && waiting is { } input) input.Meanwhile();
        return true;
    }

    void Meanwhile()
    {
        if (App.IsQuitting) return;
        waiting = null;   // no frame within a frame
        TakeSize();
        meanwhile();
        waiting = this;
    }

    void Take(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_QUIT: Close(happened.common.timestamp); break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED: TakeSize(); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED: App.SetFocus(true); break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST: App.SetFocus(false); break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_HIDDEN: App.SetPause(true); break;
            case SDL_EventType.SDL_EVENT_WINDOW_SHOWN: App.SetPause(false); break;
            case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED or SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
                App.SetPause(false);
                Preferences.SetInt(Window.Maximized, (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) == 0 ? 0 : 1);
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                Post(InputKind.PointerMove, FromWindow(happened.motion.x, happened.motion.y));
                if (Input.TouchHeld(Input.RightButton)) Post(InputKind.PointerMove, FromWindow(happened.motion.x, happened.motion.y), Input.RightButton);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN: Post(InputKind.PointerDown, happened.button); break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP: Post(InputKind.PointerUp, happened.button); break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Input.Post(new InputEvent(InputKind.Wheel, FromWindow(happened.wheel.mouse_x, happened.wheel.mouse_y), Wheel: happened.wheel.y, Age: age));
                break;

            case SDL_EventType.SDL_EVENT_FINGER_DOWN: Post(InputKind.PointerDown, happened.tfinger); break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION: Post(InputKind.PointerMove, happened.tfinger); break;
            case SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED: Post(InputKind.PointerUp, happened.tfinger); break;

            case SDL_EventType.SDL_EVENT_KEY_DOWN: Post(InputKind.KeyDown, happened.key); break;
            case SDL_EventType.SDL_EVENT_KEY_UP: Post(InputKind.KeyUp, happened.key); break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT: Input.Post(new InputEvent(InputKind.Text, Text: happened.text.GetText() ?? "")); break;
        }
    }

    /// <summary>Many people click everything twice: what is asked first must not take that for an answer.</summary>
    void Close(ulong moment)
    {
        if (closedAt > 0 && moment - closedAt < DoubleClick) return;
        closedAt = moment;
        if (!App.Close()) comeForward();
    }

    void Post(InputKind kind, Vector2 position, int pointer = 0) => Input.Post(new InputEvent(kind, position, pointer, Age: age));

    void Post(InputKind kind, in SDL_MouseButtonEvent button)
    {
        if (button.Button is SDLButton.SDL_BUTTON_LEFT or SDLButton.SDL_BUTTON_RIGHT && !Echoes(kind, button.timestamp))
            Post(kind, FromWindow(button.x, button.y), button.Button == SDLButton.SDL_BUTTON_LEFT ? 0 : Input.RightButton);
    }

    /// <summary>Some window managers hand on a very short click twice. The second one would press what the first has uncovered.</summary>
    /// <remarks>Some systems only tell when a click was taken: after a long frame, two of them seem to come at once.</remarks>
    bool Echoes(InputKind kind, ulong moment)
    {
        if (kind == InputKind.PointerDown) isEcho = releasedAt > 0 && !isLate && moment - releasedAt < Echo;
        else if (!isEcho) releasedAt = moment;
        return isEcho;
    }

    void Post(InputKind kind, in SDL_TouchFingerEvent finger)
    {
        var number = fingers.IndexOf(finger.fingerID);
        if (number < 0)
        {
            number = fingers.IndexOf(default);
            if (number < 0) fingers.Add(default);
            number = number < 0 ? fingers.Count - 1 : number;
            fingers[number] = finger.fingerID;
        }
        Post(kind, new Vector2(finger.x, 1 - finger.y) * Screen.Size, number);
        if (kind == InputKind.PointerUp) fingers[number] = default;
    }

    static void Post(InputKind kind, in SDL_KeyboardEvent pressed)
    {
        var key = Named(pressed.key);
        if (key != Key.None) Input.Post(new InputEvent(kind, Key: key, Repeats: pressed.repeat));
    }

    /// <summary>Window coordinates count from the top left, and may be coarser than pixels.</summary>
    Vector2 FromWindow(float x, float y)
    {
        var density = SDL_GetWindowPixelDensity(window);
        return new Vector2(x * density, Screen.Height - y * density);
    }

    static Key Named(SDL_Keycode key) => key switch
    {
        SDL_Keycode.SDLK_ESCAPE => Key.Escape,
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
        SDL_Keycode.SDLK_SPACE => Key.Space,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        SDL_Keycode.SDLK_LSHIFT or SDL_Keycode.SDLK_RSHIFT => Key.Shift,
        SDL_Keycode.SDLK_LCTRL or SDL_Keycode.SDLK_RCTRL or SDL_Keycode.SDLK_LGUI or SDL_Keycode.SDLK_RGUI => Key.Control,
        SDL_Keycode.SDLK_LALT or SDL_Keycode.SDLK_RALT => Key.Alt,
        SDL_Keycode.SDLK_A => Key.A,
        SDL_Keycode.SDLK_B => Key.B,
        SDL_Keycode.SDLK_C => Key.C,
        SDL_Keycode.SDLK_V => Key.V,
        SDL_Keycode.SDLK_X => Key.X,
        SDL_Keycode.SDLK_Z => Key.Z,
        >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F5 => Key.F1 + (int)(key - SDL_Keycode.SDLK_F1),
        SDL_Keycode.SDLK_F11 => Key.F11,
        SDL_Keycode.SDLK_AC_BACK => Key.Back,
        _ => Key.None,
    };
}
