using System.Diagnostics;
using Engine.Content;
using Lua;
using Pb;
using Protocol;
using Tests.Engine;
using Xunit;

namespace Tests.Login;

/// <summary>The whole game with its own server, which runs beside the test: frames pass slowly enough for it to answer.</summary>
public abstract class LoginTest : WorldTest
{
    /// <summary>Notes what the scripts hear, as "name value value".</summary>
    const string Recorder = """
        local fire = FireEvent
        heard = {}
        function FireEvent(name, a, b, c, d, e, f)
            local said = name
            for _, value in ipairs { a, b } do said = said .. " " .. tostring(value) end
            heard[#heard + 1] = said
            fire(name, a, b, c, d, e, f)
        end
        """;

    protected readonly List<string> Log = [];
    protected readonly List<int> Pulls = [];

    protected LoginTest()
    {
        Assets.Steady = OwnServer.IsWanted = true;
        global::Engine.Log.Written += Keep;
    }

    void Keep(LogLevel level, string text) => Log.Add(text);

    protected static PlayerController Player => PlayerController.Instance;

    /// <summary>The player has won a level of the road.</summary>
    protected static void Win(int level)
    {
        Player.AddStar(1, default);
        Player.CurrentLevel = level + 1;
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameLevelEndReq, new GameLevelEndReq { LevelId = level, LevelTyp = 1, RewardStar = 1 });
    }

    /// <summary>Starts the program.</summary>
    protected void Begin()
    {
        Preferences.SetString(GuideService.First_Guide, "Finish");
        OuesideLevelGuideExport.SkipGuide = true;
        _ = Scenes.Load("Boot");
        Until("the scripts run", static () => LuaService.IsCreated && LuaService.Instance.LuaEnv is not null);
        Run(Recorder);
        LuaService.Instance.ReloadLua();
        Pulls.Clear();
        GameEventManager.Instance.RegisterEvent(GameEventDefine.DATA_LOGIN_START, args => Pulls.Add(((GameEventDefine.LoginPullDataArg)args!).cmdID));
    }

    /// <summary>Starts the program and waits until the player is logged in.</summary>
    protected void BeginAndLogIn()
    {
        Begin();
        Until("the player is in", static () => LoginModule.Instance.IsPlaying);
    }

    /// <summary>Ends the program.</summary>
    protected static void End() => World.Renew();

    /// <summary>The same player comes to a computer on which they have never played.</summary>
    protected static void Forget()
    {
        End();
        Directory.Delete(Path.Combine(Folders.Persistent, "dataSave"), recursive: true);
    }

    protected static void Until(string what, Func<bool> isSo)
    {
        for (var start = Stopwatch.GetTimestamp(); !isSo(); Thread.Sleep(2))
        {
            if (Stopwatch.GetElapsedTime(start).TotalSeconds > 60) Assert.Fail($"Waited in vain until {what}. The scripts have heard: {string.Join(", ", Heard())}");
            Step();
        }
    }

    /// <summary>What a chest held has come out, and perhaps it is the twin of a piece that the player has.</summary>
    protected static bool IsTreasureSeen() => Person.Reads().Intersect(["Treasure!", "A twin to merge!"]).Any();

    /// <summary>Presses "Play" on the title, and waits for the garden.</summary>
    protected static void Play()
    {
        Until("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
        Person.Click("Play");
        Until("the garden is there", static () => LevelManager.Instance.IsInGarden() && !Person.Sees("Cover"));
    }

    /// <summary>Everything that is under way gets its time.</summary>
    protected static void Pass(float seconds)
    {
        for (var left = seconds; left > 0; left -= Time.FixedStep)
        {
            Step();
            Thread.Sleep(2);
        }
    }

    protected static void Run(string script) => LuaService.Instance.Call(LuaService.Instance.LuaEnv!.Load(script, "@test.lua")).Run();

    protected static IEnumerable<string> Heard()
    {
        var heard = LuaService.Instance.LuaEnv!.Environment["heard"].Read<LuaTable>();
        return Enumerable.Range(1, heard.ArrayLength).Select(i => heard[i].Read<string>());
    }

    public override void Dispose()
    {
        End();   // the server lets go of its files
        global::Engine.Log.Written -= Keep;
        Assets.Steady = false;
        base.Dispose();
    }
}
