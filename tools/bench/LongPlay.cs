/*
 * Plays turn after turn from UsualPlay and prints a line on memory for each minute of game time.
 * Measure runs the turns through Do, which notes the current one in a shared field, while a
 * callback at the end of each frame counts the time and reads that field for its report.
 */
using System.Diagnostics;
using Engine;

namespace Bench;

/// <summary>Plays in a window as people do, for as many minutes of the game as wanted, and tells how its memory grows.</summary>
static class LongPlay
{
    public const string Argument = "memory-play", OnCard = "silent";

    const int Visited = 40;   // presses on the way through panels and places
    const float Minute = 60, Ready = 5 * Minute;   // by then most of what there is has been seen
    const double MostGrown = 1.1;

    public static void Measure(int minutes, bool isSilent)
    {
        // The saves go to a new folder, set before the host starts, so the player's own stay
        // untouched.
        var home = Folders.Persistent = Directory.CreateTempSubdirectory("tansy-play-").FullName;
        using var host = new Host(new HostOptions(isSilent ? HostMode.Offscreen : HostMode.Window, "Tansy", 540, 960));
        if (!host.HasPictures) return;
        if (isSilent) SilentCard.Use();
        StoryBot.Begin(0);
        Console.WriteLine("minute  whole program  " + Holdings.Heading);
        var (passed, next) = (0f, 0f);
        var clock = Stopwatch.StartNew();
        World.Current.Each(FrameMoment.End, () =>
        {
            passed += Time.FixedStep;
            if (passed < next) return;
            // Moving the mark by whole minutes, rather than from the present time, keeps small
            // overshoots from adding up. The first line comes with the first frame.
            next += Minute;
            Console.WriteLine($"{passed / Minute,6:0}{Environment.WorkingSet / 1e6,12:0} MB  managed {GC.GetGCMemoryInfo().HeapSizeBytes / 1e6:0} of {GC.GetGCMemoryInfo().TotalCommittedBytes / 1e6:0}  card {Engine.Drawing.Screen.CardMemory / 1e6:0}  {doing} {clock.Elapsed.TotalMinutes:0.0}");
        });
        using var presses = new Presses();
        foreach (var (what, play) in UsualPlay.Turns())
        {
            // Looked at only between turns, so a turn that has begun is played out beyond the
            // wanted minutes.
            if (passed > minutes * Minute) break;
            Do(what, play);
            if (what != "in the garden") continue;
            Do("looking around", () =>
            {
                for (var i = 0; i < Visited; i++) presses.Press();
                Road.ComeBack();
            });
            Console.WriteLine($"               {Holdings.Take()}");
        }
        World.Renew();
        Directory.Delete(home, recursive: true);
    }

    static string doing = "";

    /// <summary>
    /// A turn that times out is reported and left by ComeBack, so one stuck place doesn't end a
    /// long run; other exceptions do end it.
    /// </summary>
    static void Do(string what, Action play)
    {
        doing = what;
        try
        {
            play();
        }
        catch (TimeoutException stuck)
        {
            Console.WriteLine($"  {what}: {stuck.Message}");
            Road.ComeBack();
        }
    }
}
