using System.Diagnostics;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using tbl;

namespace Bench;

/// <summary>Measures the gardens as they are played: the way into the first one, and frames of each with all who live there on their feet.</summary>
static class Gardens
{
    [Word("garden", Purpose.Cost, "what the way into a garden and its frames cost")]
    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        if (Directory.Exists(Folders.Persistent)) Directory.Delete(Folders.Persistent, recursive: true);
        (OwnServer.IsWanted, Assets.Steady) = (false, true);   // frames pass faster than files are read
        Console.WriteLine($"The garden at {Screen.Width} x {Screen.Height}, drawn by {Device.GraphicsName}");
        Road.BeginAtTitle();   // where nothing was got ready: the player is in a hurry
        Bars.Tell("the first way into it", Way(static () => Person.Click("Play")), "ms", 1500);
        Road.WaitFor("Garden");
        Road.Run("GameCinematicExport.SkipMainToFrameEnd()");
        Person.Wait(3);
        Road.Run("require('level').play(1, {})");
        Road.WaitFor("Battle");
        Bars.Tell("back from a level", Way(static () => LevelManager.Instance.LoadLevel("Garden")), "ms", 300);
        Person.Wait(1);

        StoryReader.FinishAllBefore(0);   // the gardens get everything that they can have
        StoryReader.Rebuild();
        Tour(MeasurePictures);
        SilentCard.Use();
        Tour(MeasureOwnShare);
    }

    /// <summary>Two people talk in the first garden, and the camera is near.</summary>
    [Word("close-view", Purpose.Cost, "what frames cost while people talk")]
    public static void MeasureCloseView()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        OwnServer.IsWanted = false;
        const string scene = "cinematics/LanternTulip";
        StoryBot.ComeTo(scene, 0);
        GameCinematicExport.SkipMainToFrameEnd();   // a new player's first scene
        Person.Wait(1);
        StoryBot.Play(scene, 0);
        Person.Wait(6);
        MeasurePictures("People who talk, seen from close by");
    }

    static void Tour(Action<string> measure)
    {
        StoryReader.Go(1);
        measure("The first garden");
        StoryReader.Go(2);
        measure("The lake");
        StoryReader.Go(101);
        Person.WaitUntil("the coffee house is full", static () => BusinessAiSystem.Instance.CustomerList.Count >= 5, 180);
        measure("The coffee house");
    }

    /// <summary>The home as full as it can get, with one of each small piece in turn.</summary>
    [Word("home", Purpose.Cost, "what frames of a full home cost, and which furniture has too many triangles")]
    public static void MeasureHome()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        (OwnServer.IsWanted, Assets.Steady) = (false, true);
        Road.BeginAtTitle();
        Bars.Tell("the way home", Way(static () => LevelManager.Instance.LoadLevel("Home")), "ms", 1000);
        Road.WaitFor("Home");
        foreach (var door in Scenes.FindAll<HomeFreeEnterDoor>()) door.Object.ActiveSelf = false;   // who strolls there is asked something
        MeasurePictures("The home as everybody finds it");
        Furnish();
        MeasurePictures("The home with 200 pieces of furniture");
        SilentCard.Use();
        MeasureOwnShare("The home with 200 pieces of furniture");
    }

    static void Furnish()
    {
        const int inRow = 12, pieces = 200;
        var kinds = FreeBuildFurnitureUtility.Instance.Data.Values.Where(static row => row.furnitureSize is "2*2" or "1*1").ToList();
        var home = new Pb.GameGetBuildingInfoRsp();
        for (var i = 0; i < pieces; i++)
            home.Builds.Add(new Pb.BuildingInfo { Index = i + 1, Itemid = kinds[i % kinds.Count].id, CoordinateX = i % inRow * 2, CoordinateY = i / inRow * 2 % 32, ParentIndex = -1, ParentId = -1 });
        DataSyncController.Instance.GetLogicData<PopularityChapterItemClientData>().Note(0, PopularityLevelUtility.Instance.Data.Keys.Max(), [], int.MaxValue);   // such a home has fans
        var furnished = HomeScene.Instance!.InitScene(home);
        Person.WaitUntil("the home is furnished", () => furnished.IsCompleted);
        Person.Wait(1);

        foreach (var row in FreeBuildFurnitureUtility.Instance.Data.Values)
            if (TrianglesOf(row) is > 500 and var triangles) Console.WriteLine($"    {row.furnitureAddress,-30} {triangles,5} triangles");
    }

    static int TrianglesOf(FreeBuildFurniture piece) => Assets.Load<SceneObject>(piece.furnitureAddress)!.GetAllBelow<MeshRenderer>().Sum(static part => part.Mesh?.Indices.Length ?? 0) / 3;

    public static void MeasurePictures(string place)
    {
        Console.WriteLine($"  {place}");
        var card = Card.Current!;
        foreach (var quality in (ReadOnlySpan<int>)[2, 0])
        {
            Screen.Quality = quality;
            var (eye, step) = (Camera.Main!, WithoutCard.Followed);
            var drawn = Time(() =>
            {
                eye.FieldOfView += step = -step;   // what stands still would not be drawn again
                Step();
                card.Gl.Finish();
            }, 80, 60);   // what the other quality had fades for 1.2 seconds
            Bars.Tell($"  quality {quality}: a frame", drawn.Milliseconds, "ms", 50);
            Bars.Tell("    of all cores", drawn.Work, "ms");
        }
        Screen.Quality = 2;
    }

    /// <summary>In a wide window, for a player's card: it reads several textures in a call.</summary>
    static void CountShapes()
    {
        Screen.Resize(1920, 1080);
        foreach (var hour in (ReadOnlySpan<int>)[11, 23])
        {
            Day.Hour = hour;
            Person.Wait(0.2f);
            Bars.Tell($"  draw calls in a wide window at {hour}", Screen.DrawCalls, bar: 119);
            Bars.Tell("    triangles", Screen.Triangles, bar: 99_999);
        }
        Screen.Resize(540, 960);
    }

    public static void MeasureOwnShare(string place)
    {
        Console.WriteLine($"  {place}, without the card's share");
        CountShapes();
        var agents = Scenes.FindAll<NavAgent>();
        AgentService.Instance.EnableUpdate = false;
        foreach (var agent in agents)
        {
            (agent.Object.GetOrAdd<Stroll>().Reach, agent.Get<Stroll>()!.Rest) = (6, 0);
            agent.Get<Animator>()?.Trigger("Walk");
        }
        Print($"{agents.Count} who walk", Time(Step, 600, 600));
        foreach (var agent in agents) agent.Get<Stroll>()!.DestroyNow();
        AgentService.Instance.EnableUpdate = true;
        Print("a usual day", Time(Step, 600, 1800));
    }

    /// <summary>The work that the way to a place takes, without the moments for which the cover comes and goes.</summary>
    static double Way(Action begin)
    {
        begin();
        Person.WaitUntil("the game is on its way", static () => LevelManager.Instance.InSwitching);
        var start = Stopwatch.GetTimestamp();
        while (LevelManager.Instance.InSwitching) Step();
        Card.Current!.Gl.Finish();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static void Print(string when, (double Milliseconds, double Work, long Usual, long Average) frame)
    {
        Bars.Tell($"  {when}", frame.Milliseconds, "ms", 3);
        Bars.Tell("    usually allocates", frame.Usual, "B", 0, more: $"on average {frame.Average} B");
    }

    static void Step() => World.Current.Step(Engine.Time.FixedStep);

    /// <summary>The median time of a frame, and the work of all cores for one, which other programs on the machine hardly change.</summary>
    static (double Milliseconds, double Work, long Usual, long Average) Time(Action frame, int warmUp, int frames)
    {
        for (var i = 0; i < warmUp; i++) frame();
        var (times, bytes) = (new double[frames], new long[frames]);
        var worked = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < frames; i++)
        {
            var before = GC.GetTotalAllocatedBytes(precise: true);
            var start = Stopwatch.GetTimestamp();
            frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes[i] = GC.GetTotalAllocatedBytes(precise: true) - before;
        }
        var work = (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds / frames;
        Array.Sort(times);
        Array.Sort(bytes);
        return (times[frames / 2], work, bytes[frames / 2], bytes.Sum() / frames);
    }
}
