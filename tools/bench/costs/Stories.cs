/*
 * Plays scenes of the story frame by frame to check that the usual frame allocates nothing and
 * that events still happen when frames come late. Measure steps the resting garden as a baseline,
 * then has Play run each chosen scene twice, at the fixed step and at a quarter of a second. The
 * first run gives the allocations that Print judges, the second only the events to compare.
 */
using Engine;

namespace Bench;

/// <summary>Measures what scenes of the story cost while they play, and whether late frames lose any of their events.</summary>
static class Stories
{
    const int Between = 60;             // frames from one answer of the player to the next
    const int Longest = 20_000;         // frames
    const float Late = 0.25f;           // seconds

    /// <param name="only">The path of one scene; all of them without it.</param>
    [Word("story [SCENE]", Purpose.Cost, "what scenes of the story cost, or one such as cinematics/LanternTulip")]
    public static void Measure(string? only = null)
    {
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-story-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        OwnServer.IsWanted = false;   // frames pass faster than it answers
        var scenes = StoryBot.Scenes();
        Person.Wait(2);
        Console.WriteLine("Scenes of the story: what the usual frame allocates (bar: 0 B), how many allocate anything, and the events that late frames lose (bar: none)");
        var rest = new List<long>();
        for (var i = 0; i < 120; i++) rest.Add(Step(Time.FixedStep));
        Print("the garden at rest", rest, "-");
        foreach (var (path, task) in scenes)
        {
            // A scene is skipped when another was asked for, but also when VisitOf gives more than
            // 0, even if it was asked for by its path.
            if (only is not null && only != path || StoryBot.VisitOf(path) > 0) continue;
            var bytes = new List<long>();
            // Both runs are over before Except compares them, so bytes is full when Print gets it.
            // If A, B and C happen at the fixed step and only A and C late, B is lost.
            var lost = Play(path, task, Time.FixedStep, bytes).Except(Play(path, task, Late, []));
            Print(path, bytes, lost.Any() ? string.Join(", ", lost) : "none");
        }
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
    }

    static void Print(string what, List<long> bytes, string lost)
    {
        bytes.Sort();
        // The median decides, so a few allocating frames don't break the bar: of 120 sorted values
        // it is the one at index 60.
        Bars.Keep(bytes[bytes.Count / 2] == 0 && lost is ("none" or "-"));
        Console.WriteLine($"  {what,-28} {bytes[bytes.Count / 2],4} B, {bytes.Count(static some => some > 0),4} of {bytes.Count,4}, {lost}");
    }

    /// <returns>The events that have happened.</returns>
    static List<string> Play(string path, int task, float frame, List<long> bytes)
    {
        StoryBot.ComeTo(path, task);
        StoryBot.Play(path, task);
        if (StoryBot.Scene is not { } scene) throw new InvalidOperationException($"{path} can't be played.");
        var events = scene.Object.GetAllBelow<FEvent>(inactiveToo: true).ToArray();
        var happened = new bool[events.Length];
        scene.OnCurrentTimeCallback += _ =>
        {
            // Once true, an entry stays true, even if HasTriggered turns false again.
            for (var i = 0; i < events.Length; i++) happened[i] |= events[i].HasTriggered;
        };
        var names = Array.ConvertAll(events, static happening => $"{happening.Object.Name}/{happening.GetType().Name} at {happening.At}");
        for (var frames = 1; StoryBot.Scene is not null; frames++)
        {
            if (frames > Longest) throw new TimeoutException($"{path} doesn't end.");
            bytes.Add(Step(frame));
            // Answers come between two steps, so what the call itself allocates isn't counted. In
            // the late run 60 frames are 15 seconds of the scene.
            if (frames % Between == 0) StoryReader.Answer();
        }
        return [.. names.Where((_, i) => happened[i])];
    }

    /// <returns>What the frame has allocated.</returns>
    static long Step(float seconds)
    {
        // This counts all threads of the process, so background work during the step is included.
        var before = GC.GetTotalAllocatedBytes(precise: true);
        World.Current.Step(seconds);
        return GC.GetTotalAllocatedBytes(precise: true) - before;
    }
}
