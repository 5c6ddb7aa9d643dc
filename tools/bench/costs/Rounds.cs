using Engine;
using Engine.Content;

namespace Bench;

/// <summary>Leaves and enters the gardens again and again, by a level, the home and the map, and tells what stays behind.</summary>
static class Rounds
{
    const int Lines = 5;   // of figures, after the first
    const int Meadow = 1, Lake = 2;

    [Word("garden-rounds 20", Purpose.Fault, "gardens are left and entered again and again")]
    public static void Go(int rounds)
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 108, Height: 192));   // small pictures are quickly drawn
        if (!host.HasPictures) return;
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-rounds-").FullName;
        (OwnServer.IsWanted, Assets.Steady) = (false, true);   // frames pass faster than files are read
        Road.BeginAtTitle();
        Person.Click("Play");
        Road.WaitFor("Garden");
        Road.Run("GameCinematicExport.SkipMainToFrameEnd()");
        StoryReader.FinishAllBefore(0);   // the gardens get everything that they can have

        Console.WriteLine("round  " + Holdings.Heading);
        for (var round = 0; round <= rounds; round++)
        {
            if (round % Math.Max(rounds / Lines, 1) == 0) Console.WriteLine($"{round,5}  {Holdings.Take()}");
            Road.Run("require('level').play(1, {})");
            Road.WaitFor("Battle");
            Enter("Garden");
            StoryReader.Go(Lake);
            Enter("Home");
            Enter("Garden");
            StoryReader.Go(Meadow);
        }
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
    }

    static void Enter(string place)
    {
        Road.Run($"require('loading').go('{place}')");
        Road.WaitFor(place);
        Person.Wait(0.2f);
    }
}
