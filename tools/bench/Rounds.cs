using System.Diagnostics;
using Engine;
using Engine.Content;
using Engine.Drawing;

namespace Bench;

/// <summary>Leaves and enters the gardens again and again, by a level, the home and the map, and tells what stays behind.</summary>
static class Rounds
{
    public const string Argument = "garden-rounds";

    const int Between = 10;   // rounds from one line of figures to the next
    const int Meadow = 1, Lake = 2;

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

        Console.WriteLine("round  program's memory  other memory  textures  buffers  objects");
        for (var round = 0; round <= rounds; round++)
        {
            if (round % Between == 0) Print(round);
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

    static void Print(int round)
    {
        const double megabyte = 1 << 20;
        for (var i = 0; i < 3; i++)   // what goes may hold what goes next
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            Person.Wait(Time.FixedStep);
        }
        var gl = Card.Current!.Gl;
        var others = Process.GetCurrentProcess().WorkingSet64 - GC.GetGCMemoryInfo().TotalCommittedBytes;
        Console.WriteLine($"{round,5}{GC.GetTotalMemory(true) / megabyte,15:0.0} MB{others / megabyte,11:0} MB{Count(gl.IsTexture),10}{Count(gl.IsBuffer),9}{Scenes.FindAll<Transform>(inactiveToo: true).Count,9}");
    }

    /// <summary>How many things of a kind lie on the card, which numbers them from 1 and gives free numbers again.</summary>
    static int Count(Func<uint, bool> isThere)
    {
        const uint most = 20_000;
        var count = 0;
        for (var id = 1u; id < most; id++) count += isThere(id) ? 1 : 0;
        return count;
    }
}
