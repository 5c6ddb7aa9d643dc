using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

public enum InputKind { PointerMove, PointerDown, PointerUp, Wheel, KeyDown, KeyUp, Text }

/// <summary>Something that a person did. The host posts them, and so do tests.</summary>
/// <param name="Position">In pixels from the lower left of the window.</param>
/// <param name="Pointer">0 is the mouse or the first finger.</param>
/// <param name="Repeats">The key is held and types again.</param>
/// <param name="Age">Seconds between the event and the frame that hears of it. Where frames are slow, many happen in one.</param>
public readonly record struct InputEvent(
    InputKind Kind, Vector2 Position = default, int Pointer = 0, Key Key = Key.None, string Text = "", float Wheel = 0, bool Repeats = false, float Age = 0)
{
    /// <summary>When it happened, in real seconds since the world began. To be asked in the frame that hears of it.</summary>
    public double Moment => Time.RealNow - Age;

    /// <summary>The pointer was over the interface, which has heard of the event already.</summary>
    public bool IsOnUi { get; init; }
}

public enum Key
{
    None, Escape, Enter, Space, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown,
    Shift, Control, Alt, A, B, C, V, X, Z, F1, F2, F3, F4, F5, F11, Back,
}

/// <summary>What the person does in this frame.</summary>
public static class Input
{
    /// <summary>The mouse's right button is a finger of its own: it drags the world, and neither taps nor presses anything.</summary>
    public const int RightButton = InputState.MostPointers - 1;

    static InputState State => PerWorld<InputState>.Current;

    /// <summary>What has happened since the last frame, in order.</summary>
    public static ReadOnlySpan<InputEvent> Events => CollectionsMarshal.AsSpan(State.Now);

    internal static Span<InputEvent> Changeable => CollectionsMarshal.AsSpan(State.Now);

    /// <summary>Pixels from the lower left of the window.</summary>
    public static Vector2 PointerPosition => State.Pointers[0].Position;
    public static bool PointerHeld => State.Pointers[0].Held;
    public static bool PointerPressed => Happened(InputKind.PointerDown);

    /// <summary>How many fingers or buttons are down.</summary>
    public static int TouchCount => State.HeldCount;

    public static Vector2 TouchPosition(int pointer) => State.Pointers[pointer].Position;
    public static bool TouchHeld(int pointer) => State.Pointers[pointer].Held;

    public static bool Held(Key key) => State.Keys.Contains(key);

    /// <summary>Whether the key went down, and nobody has used it up.</summary>
    public static bool Pressed(Key key)
    {
        if (State.Used.Contains(key)) return false;
        foreach (var happened in State.Now)
            if (happened.Kind == InputKind.KeyDown && happened.Key == key && !happened.Repeats) return true;
        return false;
    }

    /// <summary>Keeps others from acting on the key too in this frame.</summary>
    public static void Use(Key key) => State.Used.Add(key);

    /// <summary>Somebody types into a field: the window then sends text as well as keys.</summary>
    public static bool WantsText { get => State.WantsText; set => State.WantsText = value; }

    /// <summary>Hands over an event for the next frame.</summary>
    public static void Post(InputEvent happened) => State.Coming.Add(happened);

    /// <summary>Begins a frame: what was posted since the last one happens now.</summary>
    internal static void Advance() => State.Advance();

    static bool Happened(InputKind kind)
    {
        foreach (var happened in State.Now)
            if (happened.Kind == kind && happened.Pointer == 0) return true;
        return false;
    }
}

sealed class InputState
{
    public const int MostPointers = 10;

    public List<InputEvent> Now = [], Coming = [];
    public readonly (Vector2 Position, bool Held)[] Pointers = new (Vector2, bool)[MostPointers];
    public readonly HashSet<Key> Keys = [], Used = [];
    public bool WantsText;

    public int HeldCount
    {
        get
        {
            var count = 0;
            foreach (var (_, held) in Pointers)
                if (held) count++;
            return count;
        }
    }

    public void Advance()
    {
        (Now, Coming) = (Coming, Now);
        Coming.Clear();
        Used.Clear();
        foreach (var happened in Now) Take(happened);
    }

    void Take(InputEvent happened)
    {
        ref var pointer = ref Pointers[Math.Clamp(happened.Pointer, 0, MostPointers - 1)];
        switch (happened.Kind)
        {
            case InputKind.PointerMove: pointer.Position = happened.Position; break;
            case InputKind.PointerDown: pointer = (happened.Position, true); break;
            case InputKind.PointerUp: pointer = (happened.Position, false); break;
            case InputKind.KeyDown: Keys.Add(happened.Key); break;
            case InputKind.KeyUp: Keys.Remove(happened.Key); break;
        }
    }
}
