using System.Numerics;
using Engine;
using Engine.Drawing;
using tbl;

namespace Bench;

/// <summary>What most people do with an hour: levels at a person's pace, the story as soon as there are stars, and some time in the garden.</summary>
static class UsualPlay
{
    public const string Level = "level ", Stroll = "in the garden";
    const string Refusal = "Confirm(Clone)/Sheet/Buttons/Cancel";

    const float Thinks = 3, Strolls = 20;   // seconds

    /// <summary>What is being done now.</summary>
    public static string Doing { get; set; } = "";

    /// <summary>Who gets stuck tells where, and comes back to the garden.</summary>
    public static void Do(string what, Action play)
    {
        Doing = what;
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

    /// <summary>Presses so many things that were pressed least, in whatever panels and places they open.</summary>
    public static void LookAround(Presses presses, int times) => Do("looking around", () =>
    {
        for (var i = 0; i < times; i++) presses.Press();
        Road.ComeBack();
    });

    /// <summary>One thing after the other, without end. It begins in a garden, and each ends there.</summary>
    public static IEnumerable<(string What, Action Do)> Turns()
    {
        for (var turn = 0; ; turn++)
        {
            var last = GameLevelExport.GetLastLevelIndex();
            var level = GameLevelExport.GetReachedIndex() is var reached && reached <= last ? reached : turn % last + 1;   // at the end of the road people play old levels
            yield return ($"{Level}{level}", () => _ = Road.Play(level, Thinks));
            if (Wish is { } next) yield return (next.name, () => Restore(next.id));
            yield return (Stroll, StrollAbout);
        }
    }

    /// <summary>The next part of the story; none while the stars don't suffice for it.</summary>
    public static TableTask? Wish
    {
        get
        {
            var next = TableTaskUtility.Instance.Data.Values.FirstOrDefault(static task => TaskService.GetTaskStatus(task.id) != (int)kTaskStatus.Complete);
            return next?.consume_star <= StoryBot.Stars ? next : null;
        }
    }

    public static void Restore(int task)
    {
        Person.Wait(1);
        if (Person.Sees(Refusal)) Person.Click(Refusal);   // the party would like to dance first
        StoryBot.Play("", task);
        StoryBot.ReadToTheEnd();
        TaskExport.CompleteTimeTask(task);   // some take their time, and end with a scene of their own
        Person.Wait(1);
        StoryBot.ReadToTheEnd();
    }

    static void StrollAbout()
    {
        Person.Click(new Vector2(Screen.Width * 0.4f, Screen.Height * 0.4f));
        Person.Wait(Strolls);
    }
}
