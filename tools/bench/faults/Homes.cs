/*
 * Runs the game on a temporary data folder, brings the player home, then alternates one HomePlayer
 * edit with one HomePlayer.FindFault check. It stops after the requested edits or at the fifth
 * fault, and passes only if there was none.
 */
using System.Diagnostics;
using Engine;

namespace Bench;

/// <summary>Lets a bot furnish the home at random. After each edit the floor, the scene, the bag and the server must agree.</summary>
static class Homes
{
    [Word("home 1000", Purpose.Fault, "furniture is moved about")]
    public static void Furnish(int times)
    {
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-home-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        // Stored before Boot loads, so the guide already counts as finished when the game starts.
        Preferences.SetString(GuideService.First_Guide, "Finish");
        _ = Scenes.Load("Boot");
        Road.Until(static () => LoginModule.IsCreated && LoginModule.Instance.IsPlaying);
        Road.Until(static () => LevelManager.Instance is { InSwitching: false });
        var entered = Stopwatch.GetTimestamp();
        Road.GoHome();
        Bars.Tell("the home is there, the cover included", Stopwatch.GetElapsedTime(entered).TotalMilliseconds, "ms", 1000);
        Road.Await(HomePlayer.FindFault());

        var (player, faults, kinds) = (new HomePlayer(seed: 1), 0, new Dictionary<string, int>());
        for (var i = 1; i <= times && faults < 5; i++)
        {
            var what = Road.Await(player.Act());
            // Tallies by first and last word: "moved red chair" counts as "moved chair", and a
            // lone word appears twice.
            var kind = what.Split(' ')[0] + " " + what.Split(' ')[^1];
            kinds[kind] = kinds.GetValueOrDefault(kind) + 1;
            // Changes still waiting for the server would otherwise look like disagreements in the
            // check below.
            Road.Until(static () => !DataSyncController.Instance.AnyValidationData());   // people may have brought something
            // Null or empty text means that all agree.
            if (Road.Await(HomePlayer.FindFault()) is not { Length: > 0 } fault) continue;
            faults++;
            Console.WriteLine($"After edit {i}, {what}: {fault}");
        }
        foreach (var (kind, count) in kinds.OrderBy(static kind => kind.Key)) Console.WriteLine($"  {kind,-20} {count,6}");
        Console.WriteLine($"{faults} faults");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
        Bars.Keep(faults == 0);
    }
}
