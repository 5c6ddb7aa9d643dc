using coremsg;
using Engine;
using Engine.Content;
using QmNativeCore;
using tbl;
using Vxf;

namespace Bench;

/// <summary>Lets a bot walk the whole road of levels as a new player: with hearts, boosters and coins, through wins and defeats, and back after a restart.</summary>
static class Road
{
    public const string Argument = "road";

    const string MoreMoves = "Sheet/Buy", NextLevel = "Ways/Next", Fame = "Thanks";
    const float LongestLevel = 1200;   // seconds

    static readonly Clock clock = new();

    static PlayerController Player => PlayerController.Instance;
    static GameControllerManager Levels => GameControllerManager.Instance;
    static uint State => NativeCoreImport.Context.State;

    /// <returns>The program's exit code: 0 when all levels are won without an error line, nothing is lost over a restart, and the story never waits long.</returns>
    public static int Walk()
    {
        var errors = new List<string>();
        Engine.Log.Written += (level, text) =>
        {
            if (level == LogLevel.Error) errors.Add(text);
        };
        using var host = new Host(new HostOptions(HostMode.None));
        if (Directory.Exists(Folders.Persistent)) Directory.Delete(Folders.Persistent, recursive: true);
        (OwnServer.IsWanted, Assets.Steady) = (false, true);   // frames pass faster than it answers
        Come();

        var story = new Story();
        Console.WriteLine("level  tries  bought  moves left  coins  presents  hearts  errors  stars left  scene");
        for (var number = 1; number <= GameLevelExport.GetLastLevelIndex(); number++)
        {
            var (tries, bought, before) = (0, 0, errors.Count);
            while (GameLevelExport.GetReachedIndex() == number) (tries, bought) = (tries + 1, bought + Play(number));
            var scenes = story.GoOn(number, Player.Star);
            Console.WriteLine($"{number,5}{tries,7}{bought,8}{Player.WinRemainSteps,12}{Player.Money,7}{PresentsOf(number),10}{PlayerHeartService.Instance.Heart,8}{errors.Count - before,8}{story.Left,12}  {scenes}");
        }
        Console.WriteLine(story);
        Console.WriteLine($"Coins: {Player.Money} are left, and the stall sells something for {TableStoreUtility.Instance.Data.Values.Where(static pack => pack.TimeLimitType == 1 && pack.Price is not (null or "")).Min(static pack => int.Parse(pack.Price))} each day.");

        var purse = Purse;
        World.Renew();
        Come();
        Console.WriteLine($"After a restart the player {(purse == Purse ? "has the same" : $"had {purse} and has {Purse}")}.");
        foreach (var error in errors.CountBy(static line => line)) Console.WriteLine($"  {error.Value} x {error.Key}");
        return errors.Count == 0 && purse == Purse && story.IsSteady ? 0 : 1;
    }

    static (int Level, int Coins, int Stars, int Planes, int Bombs, int Rainbows, int Hearts) Purse => (Player.CurrentLevel, Player.Money, Player.Star, Player.Avion, Player.Bomb, Player.Rainbow, PlayerHeartService.Instance.Heart);

    /// <summary>How many things a win brings beside its star, coins and fans.</summary>
    static int PresentsOf(int number)
    {
        const int coins = 1, fans = 9;
        return NormalMapSequenceBaseUtility.Instance.Get(number)!.rewardid.Chunk(2).Where(static won => won[0] is not (coins or fans)).Sum(static won => won[1]);
    }

    /// <summary>Spends all stars on the story, in its order, as soon as they suffice, and hears what neighbours tell meanwhile.</summary>
    sealed class Story
    {
        const int Patience = 5, Silence = 2;   // levels without a scene, and without a word from home

        readonly Queue<TableTask> scenes = new(TableTaskUtility.Instance.Data.Values);
        int spent, latest, longest, heard, longestSilence;

        /// <summary>Stars, while there is something to pay for.</summary>
        public int Left { get; private set; }
        public bool IsSteady => scenes.Count == 0 && longest <= Patience && longestSilence <= Silence;

        /// <returns>What can be done now, or who has news.</returns>
        public string GoOn(int level, int stars)
        {
            if (scenes.Count == 0) return "";
            var begun = new List<string>();
            while (scenes.TryPeek(out var next) && spent + next.consume_star <= stars)
            {
                spent += scenes.Dequeue().consume_star;
                begun.Add(next.name);
                longest = Math.Max(longest, level - latest);
                latest = level;
            }
            Left = stars - spent;
            longestSilence = Math.Max(longestSilence, level - heard);
            if (begun.Count > 0) heard = level;
            return string.Join(", ", begun);
        }

        public override string ToString() =>
            $"Story: {spent} stars for its scenes, the last with level {latest}; never more than {longest} levels from one to the next (bar: {Patience}), nor than {longestSilence} to a word from home (bar: {Silence}), {scenes.Count} scenes are out of reach.";
    }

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
