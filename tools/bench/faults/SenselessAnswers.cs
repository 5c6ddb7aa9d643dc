using System.Diagnostics;
using Engine;
using Google.Protobuf;
using Pb;
using Protocol;

namespace Bench;

/// <summary>
/// A game in which somebody plays and visits others gets answers that nobody asked for and that make no sense, and homes as nobody could
/// furnish them. It may log whoever plays off, but has to go on.
/// </summary>
static class SenselessAnswers
{
    const int BetweenVisits = 1000;   // answers

    static readonly Dictionary<string, int> failed = [];
    static readonly Timer patience = new(static _ => GiveUp());
    static TimeSpan slowest;
    static int heard;

    [Word("damage-answers 20000", Purpose.Fault, "senseless answers of a server while somebody plays")]
    public static void Hear(int count)
    {
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-answers-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        World.Current.Each(FrameMoment.End, static () => Thread.Sleep(1));   // the server needs time to answer
        TaskScheduler.UnobservedTaskException += static (_, lost) => Note("a visit", lost.Exception.InnerException!);   // nobody waits for those
        Road.Come();

        var random = new Random(count);
        DamageHomes(random);
        for (; heard < count; heard++)
        {
            if (heard % BetweenVisits == 0) Visit();
            var id = Attack.Any(NetProtobuffProtocalAdapter.ScMap, random, out var answer);
            Measure(() => Receive(id, random.Next(5) == 0 ? random.Next(50_000) : 0, answer));
            if (heard % 100 == 0) Pass(Time.FixedStep);
        }
        GC.Collect();
        GC.WaitForPendingFinalizers();   // now lost failures are told
        Console.WriteLine($"{count} senseless answers, the slowest took {slowest.TotalMilliseconds:0} ms, and the game is at \"{LevelManager.Instance.currentProcedureName()}\"");
        foreach (var (what, times) in failed.OrderByDescending(static failure => failure.Value)) Console.WriteLine($"  {times,7} x {what}");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
    }

    /// <summary>From now on all who are visited live as nobody could.</summary>
    static void DamageHomes(Random random)
    {
        const int asked = (int)MSGID.CsGameJumpSceneReq, answered = (int)MSGID.ScGameJumpSceneRsp;
        var home = Road.Await(NetworkTalker.Instance.SendRpc(asked, new GameJumpSceneReq(), answered)).MsgData.ToByteArray();
        NetworkTalker.Instance.Sending = (request, _) =>
        {
            if (request == asked) Receive(answered, 0, Crowded(home, random));   // before the server can say anything
        };
    }

    /// <summary>Many damaged copies of a home in one.</summary>
    static GameJumpSceneRsp Crowded(byte[] home, Random random)
    {
        var crowded = new GameJumpSceneRsp();
        for (var copies = random.Next(1, 30); copies > 0; copies--)
        {
            try { crowded.MergeFrom(Damage.Damaged(home, random)); }
            catch (InvalidProtocolBufferException) { }   // what could be read stays
        }
        if (random.Next(2) == 0) return crowded;
        for (var i = 0; i < crowded.Builds.Count; i++) crowded.Builds[i].Index = i;   // now none is left out as known already, and each may stand on any other
        return crowded;
    }

    /// <summary>Whoever was logged off comes back for it.</summary>
    static void Visit()
    {
        Road.ComeBack();
        Road.GoHome();
        HomeExport.FreeEnter();
        Pass(3);
        HomeExport.BackHome();
        Pass(1);
    }

    static void Receive(int id, int errorCode, IMessage answer)
    {
        try
        {
            NetworkTalker.Instance.OnNetRecv(new(id, errorCode, answer));
        }
        catch (Exception failure)   // as the network service does
        {
            Note($"{(MSGID)id}", failure);
        }
    }

    static void Note(string source, Exception failure)
    {
        var what = $"{source}: {failure.GetType().Name} {failure.StackTrace?.Split('\n')[0].Trim()}";
        lock (failed) failed[what] = failed.GetValueOrDefault(what) + 1;
    }

    static void Pass(float seconds)
    {
        for (var passed = 0f; passed < seconds; passed += Time.FixedStep) Measure(static () => Person.Wait(Time.FixedStep));
    }

    static void Measure(Action what)
    {
        var start = Stopwatch.GetTimestamp();
        patience.Change(TimeSpan.FromSeconds(20), Timeout.InfiniteTimeSpan);
        what();
        patience.Change(Timeout.Infinite, Timeout.Infinite);
        if (Stopwatch.GetElapsedTime(start) is var taken && taken > slowest) slowest = taken;
    }

    /// <summary>A game that stands still may soon take all memory.</summary>
    static void GiveUp()
    {
        Console.WriteLine($"After {heard} senseless answers the game stands still.");
        Environment.Exit(1);
    }
}
