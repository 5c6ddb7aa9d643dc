using System.Diagnostics;
using coremsg;
using Engine;
using QmNativeCore;
using Vxf;

namespace Bench;

/// <summary>Ways through the game: from the title to the garden, through a level, home, and back from anywhere.</summary>
static class Road
{
    const string MoreMoves = "Sheet/Buy", NextLevel = "Ways/Next", Fame = "Thanks";
    const float LongestLevel = 1200;   // seconds

    static readonly Clock clock = new();

    static PlayerController Player => PlayerController.Instance;
    static GameControllerManager Levels => GameControllerManager.Instance;
    static uint State => NativeCoreImport.Context.State;

    /// <summary>The game starts, and the player goes to the garden.</summary>
    public static void Come()
    {
        BeginAtTitle();
        GoToGarden();
    }

    public static void GoToGarden()
    {
        Person.Click("Play");
        WaitFor("Garden");
    }

    public static void BeginAtTitle()
    {
        TimeUtil.DeviceClock = clock;
        Preferences.SetString(GuideService.First_Guide, "Finish");
        OuesideLevelGuideExport.SkipGuide = true;
        _ = Scenes.Load("Boot");
        WaitFor("Login");
    }

    public static void WaitFor(string place) => Person.WaitUntil($"the game is at \"{place}\"", () =>
    {
        if (place == "Login" || OwnServer.IsWanted) Thread.Sleep(5);   // the boot has work on other threads, and the server answers in its own time
        return LevelManager.IsCreated && LevelManager.Instance.currentProcedureName() == place && !Person.Sees("Cover");
    });

    /// <summary>One try. Every third level begins with a plane, and a lost one goes on for coins while there are any.</summary>
    /// <param name="thinks">Seconds that the player takes for a move.</param>
    /// <returns>How often that was bought.</returns>
    public static int Play(int number, float thinks = 0)
    {
        clock.Ahead += TimeSpan.FromHours(1);   // hearts grow back
        var plane = number % 3 == 0 && Player.Avion > 0 ? 1 : 0;
        Run($"require('level').play({number}, {{ plane = {plane} }})");
        WaitFor("Battle");
        using var bot = new BoardPlayer(VXMapController.Instance!);
        var (bought, rested) = (0, 0f);
        Person.WaitUntil($"level {number} ends", () =>
        {
            if (State == (uint)QmEnumLevelStateType.EN_ELST_FAILED && Person.Sees(MoreMoves)) return !GoOn(ref bought);
            if (Person.Sees(Fame)) Person.ClickAway(Fame);
            rested = NativeCoreImport.Context.IsStable ? rested + Engine.Time.FixedStep : 0;
            if (rested >= thinks) bot.Act();
            return Levels.CurrentState == QmGameController.RunningState.Invalid && Person.Sees(NextLevel);
        }, LongestLevel);
        ComeBack();
        return bought;
    }

    /// <summary>From anywhere to the garden, as somebody who wants to get out of all this.</summary>
    public static void ComeBack()
    {
        Person.WaitUntil("the player is on the road", static () =>
        {
            Escape();
            if (OwnServer.IsWanted) Thread.Sleep(5);   // it answers in its own time
            Person.Wait(0.5f);
            if (Person.Reads().Contains("Time to go home?")) Person.Click("Yes");   // Escape would only take the question away
            if (LevelManager.Instance.currentProcedureName() == "Login" && Person.Sees("Play") && !Person.Sees("Cover")) Person.Click("Play");
            return LevelManager.Instance.IsInGarden();
        });
        WaitFor("Garden");
    }

    /// <summary>Goes home, from any place.</summary>
    public static void GoHome()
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

    public static void Until(Func<bool> isSo)
    {
        for (var start = Stopwatch.GetTimestamp(); !isSo(); Thread.Sleep(1))   // so much time the server needs to answer
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) throw new TimeoutException("The home doesn't go on.");
            World.Current.Step(Engine.Time.FixedStep);
        }
    }

    public static void Escape()
    {
        Input.Post(new InputEvent(InputKind.KeyDown, Key: Key.Escape));
        Input.Post(new InputEvent(InputKind.KeyUp, Key: Key.Escape));
    }

    /// <summary>Time passes; below 0 the clock is set back.</summary>
    public static void Sleep(TimeSpan time) => clock.Ahead += time;

    static bool GoOn(ref int bought)
    {
        if (!Player.CheckCanBuyStep()) return false;
        Person.Wait(0.5f);
        Person.Click(MoreMoves);
        Person.WaitUntil("there are more moves", static () => State == (uint)QmEnumLevelStateType.EN_ELST_GAME);
        bought++;
        return true;
    }

    public static void Run(string script) => LuaService.Instance.Call(LuaService.Instance.LuaEnv!.Load(script, "road")).Run();

    /// <summary>A clock that players may set.</summary>
    public sealed class Clock : TimeProvider
    {
        public TimeSpan Ahead;

        public override DateTimeOffset GetUtcNow() => System.GetUtcNow() + Ahead;
    }
}
