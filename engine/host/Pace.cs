using static SDL.SDL3;

namespace Engine;

/// <summary>Spaces the frames evenly. It sleeps instead of spinning, and leaves the waiting to the screen where that keeps the same pace.</summary>
sealed class Pace(Window? window)
{
    const ulong Second = 1_000_000_000;
    const ulong Idle = Second / 2000;
    const int UnseenRate = 10;   // a game that nobody sees only has to stay alive

    ulong due = SDL_GetTicksNS();

    public void Wait()
    {
        if (Time.IsHurried)
        {
            window?.FollowScreen(0);
            GiveWay(SDL_GetTicksNS() - due);
            due = SDL_GetTicksNS();
            return;
        }
        var rate = Math.Max(window is { IsSeen: false } ? UnseenRate : Time.TargetFrameRate, 1);
        var length = Second / (ulong)rate;
        due += length;
        var now = SDL_GetTicksNS();
        var screenWaited = window is not null && window.FollowScreen(rate) && now + length / 8 > due;
        if (now >= due || screenWaited) due = now;   // a late frame isn't made up for
        else SDL_DelayNS(due - now);
    }

    /// <summary>Rests a little after a hurried frame that had nothing to do: others are at work, and need the processor.</summary>
    /// <param name="taken">How long the frame took, in nanoseconds.</param>
    public static void GiveWay(ulong taken)
    {
        if (taken < Idle) SDL_DelayNS(Idle);
    }
}
