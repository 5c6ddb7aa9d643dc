/*
 * Leads a simulated new player from the title to the garden, then counts the bytes that frames
 * allocate there, first at rest and then during three cinematics. The waits keep the order: each
 * click or skip needs what the wait before it has seen. Allocated steps the world itself, so
 * measuring is also what moves a cinematic on.
 */
using Engine;
using Engine.Content;

namespace Bench;

/// <summary>Measures what a scene of the story costs while it plays.</summary>
static class Stories
{
    public const string Argument = "story";

    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.None));
        if (Directory.Exists(Folders.Persistent)) Directory.Delete(Folders.Persistent, recursive: true);
        (OwnServer.IsWanted, Assets.Steady) = (false, true);   // frames pass faster than it answers
        Preferences.SetString(GuideService.First_Guide, "Finish");
        _ = Scenes.Load("Boot");
        Person.WaitUntil("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
        Person.Click("Play");
        Person.WaitUntil("the garden is there", static () => LevelManager.Instance.currentProcedureName() == "Garden" && !Person.Sees("Cover"));
        GameCinematicExport.SkipMainToFrameEnd();   // a new player's first scene
        Person.WaitUntil("the garden is the player's", static () => Person.Sees("Hall(Clone)") && !GameCinematicExport.IsPlaying());
        Person.Wait(2);
        Console.WriteLine("A scene of the story: what a frame allocates, the usual one and on average");
        Print("the garden at rest", Allocated(120));
        foreach (var path in (ReadOnlySpan<string>)["cinematics/LanternTulip", "samples/Stagecraft", "samples/Lights"])
        {
            Console.WriteLine("  " + path);
            if (GameCinematicExport.PlayMainCinematic(1, path, 2, false) < 0) throw new InvalidOperationException("The scene can't be played.");
            // The 120 frames of a turn count as two seconds in the label. The scene is asked only
            // between turns, so the last stretch can hold frames after its end.
            for (var second = 0; GameCinematicExport.IsPlaying(); second += 2)
            {
                GameCinematicExport.ResumeMain();
                Print($"  from second {second}", Allocated(120));
            }
        }
    }

    static void Print(string when, (long Usual, long Average) bytes) => Console.WriteLine($"  {when,-20} {bytes.Usual,6} B (bar: 0), {bytes.Average,6} B");

    static (long Usual, long Average) Allocated(int frames)
    {
        // Made before the first count, so that it isn't part of a frame's bytes.
        var each = new long[frames];
        for (var i = 0; i < frames; i++)
        {
            var before = GC.GetTotalAllocatedBytes(precise: true);
            World.Current.Step(Time.FixedStep);
            each[i] = GC.GetTotalAllocatedBytes(precise: true) - before;
        }
        Array.Sort(each);
        // One frame of 12000 B among 119 that allocate nothing gives a usual 0 B and an average of
        // 100 B: the median hides rare bursts, the average shows them.
        return (each[frames / 2], each.Sum() / frames);
    }
}
