using System.Diagnostics;
using Engine;

namespace Bench;

/// <summary>Lets a bot furnish the home at random. After each edit the floor, the scene, the bag and the server must agree.</summary>
static class Homes
{
    public const string Argument = "home";

    /// <returns>The program's exit code: 0 when all has agreed.</returns>
    public static int Furnish(int times)
    {
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-home-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        Preferences.SetString(GuideService.First_Guide, "Finish");
        _ = Scenes.Load("Boot");
        Until(static () => LoginModule.IsCreated && LoginModule.Instance.IsPlaying);
        Until(static () => LevelManager.Instance is { InSwitching: false });
        var entered = Stopwatch.GetTimestamp();
        Enter();
        Bars.Tell("the home is there, the cover included", Stopwatch.GetElapsedTime(entered).TotalMilliseconds, "ms", 1000);
        Await(HomePlayer.FindFault());

        var (player, faults, kinds) = (new HomePlayer(seed: 1), 0, new Dictionary<string, int>());
        for (var i = 1; i <= times && faults < 5; i++)
        {
            var what = Await(player.Act());
            var kind = what.Split(' ')[0] + " " + what.Split(' ')[^1];
            kinds[kind] = kinds.GetValueOrDefault(kind) + 1;
            Until(static () => !DataSyncController.Instance.AnyValidationData());   // people may have brought something
            if (Await(HomePlayer.FindFault()) is not { Length: > 0 } fault) continue;
            faults++;
            Console.WriteLine($"After edit {i}, {what}: {fault}");
        }
        foreach (var (kind, count) in kinds.OrderBy(static kind => kind.Key)) Console.WriteLine($"  {kind,-20} {count,6}");
        Console.WriteLine($"{faults} faults");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
        return faults == 0 ? Bars.ExitCode : 1;
    }

    /// <summary>Goes home, from any place.</summary>
    public static void Enter()
    {
        Await(HomeService.Instance.EnterHome());
        Until(static () => HomeService.Instance.CurrentState == HomeService.HomeState.Normal);
        HomeExport.GetBagItemInfoReq(0, 0);
    }

    public static T Await<T>(Task<T> task)
    {
        Await((Task)task);
        return task.Result;
    }

    public static void Await(Task task)
    {
        Until(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    static void Until(Func<bool> isSo)
    {
        for (var start = Stopwatch.GetTimestamp(); !isSo(); Thread.Sleep(1))   // so much time the server needs to answer
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new TimeoutException("The home doesn't go on.");
            World.Current.Step(Time.FixedStep);
        }
    }
}
