using static SDL.SDL3;

namespace Engine;

/// <summary>Spaces the frames evenly. It sleeps instead of spinning, and leaves the waiting to the screen where that keeps the same pace.</summary>
sealed class Pace(Window? window)
{
    const ulong Second = 1_000_000_000;
    const int UnseenRate = 10;   // a game that nobody sees only has to stay alive

    ulong next = SDL_GetTicksNS();

    public void Wait()
    {
        var unseen = window is { IsSeen: false };
        var length = Second / (ulong)Math.Max(unseen ? UnseenRate : Time.TargetFrameRate, 1);
        var now = SDL_GetTicksNS();
        next = Math.Max(next + length, now);   // a late frame isn't made up for
        if (next > now) SDL_DelayNS(next - now);
    }
}
