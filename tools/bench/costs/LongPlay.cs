using System.Diagnostics;
using Engine;
using Engine.Drawing;

namespace Bench;

/// <summary>Plays in a window as people do, for as many minutes of the game as wanted, and tells how its memory grows.</summary>
static class LongPlay
{
    public enum Pictures { Window, Card }

    const int Pressed = 40;       // things on each way through panels and places
    const int Minute = 60, Rests = 20;        // seconds
    const int Told = 5;           // minutes from one line to the next
    const int Met = 30;           // minutes until a new player has met most of the game; what is used for the first time takes its place once
    const double Grown = 1.05;    // of what it was: the pictures of two moments differ

    /// <param name="pictures">Those that lie on a card cost no time, so that an hour passes in minutes.</param>
    [Word("memory-play 60 card", Purpose.Always, "how it grows in so many minutes of usual play, which pass quickly; without \"card\" in a window, as slowly as they do")]
    public static void Measure(int minutes, Pictures pictures = Pictures.Window)
    {
        var isSilent = pictures == Pictures.Card;
        using var host = new Host(new HostOptions(isSilent ? HostMode.Offscreen : HostMode.Window, "Tansy", 540, 960));
        if (!host.HasPictures) return;
        if (isSilent) SilentCard.Use();
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-play-").FullName;
        StoryBot.Begin(0);
        if (isSilent) GameQualityLevel.Instance.SetQualityLevel((int)GameQualityLevel.QMQualityLevel.High);   // as with a good card
        Console.WriteLine("minute  whole program  pictures");
        var (passed, next, fresh, first, began) = (0f, 0f, 0.0, 0.0, 0f);
        var frame = Stopwatch.StartNew();
        World.Current.Each(FrameMoment.Input, frame.Restart);
        World.Current.Each(FrameMoment.End, () =>
        {
            Time.Work = isSilent ? 0 : (float)frame.Elapsed.TotalSeconds;   // the game chooses by it how fine its pictures are
            passed += Time.FixedStep;
            if (passed < next) return;
            next += Told * Minute;
            Console.WriteLine($"{passed / Minute,6:0}{Environment.WorkingSet / 1e6,12:0} MB{Screen.CardMemory / 1e6,7:0} MB  {UsualPlay.Doing}");
        });
        using var presses = new Presses();
        var hasLooked = false;
        foreach (var (what, play) in UsualPlay.Turns())
        {
            UsualPlay.Do(what, play);
            if (what == UsualPlay.Stroll)
            {
                hasLooked = true;
                UsualPlay.LookAround(presses, Pressed);
            }
            if (!hasLooked || !what.StartsWith(UsualPlay.Level)) continue;
            if (fresh == 0) fresh = Rest();
            if (first == 0 && passed >= Met * Minute) (first, began) = (Rest(), passed);
            if (first == 0 || passed < began + minutes * Minute) continue;
            Bars.Tell($"back from a level after {passed / Minute:0} minutes", Rest(), "MB", first * Grown, ($"after {began / Minute:0}", first), more: $"a new player: {fresh:0}");
            break;
        }
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
    }

    /// <summary>What the program takes, in MB, while the player rests in the first garden. He comes from a level: what he has opened before has left the memory meanwhile.</summary>
    static double Rest()
    {
        UsualPlay.Do("at rest", static () => StoryReader.Go(1));
        var taken = double.MaxValue;
        for (var i = 0; i < Rests; i++)
        {
            Person.Wait(1);
            taken = Math.Min(taken, Environment.WorkingSet / 1e6);   // pictures on their way to the card come and go
        }
        Console.WriteLine($"         {Holdings.Heading}\n         {Holdings.Take()}");
        return taken;
    }
}
