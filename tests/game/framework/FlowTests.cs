/*
 * Checks the switches between the places of the game: their order, the scenes they leave behind,
 * and the way back when a step fails. LoadLevel only asks for a switch; steps carry it out, and
 * Settle plays them until it is done. Go does both and checks the arrival. Scripts record the
 * events they get, and Heard returns that record and empties it, which is why tests often call it
 * once before the part they look at. Broken takes the place of a real procedure to fail at a
 * chosen step.
 */
using System.Collections;
using QmCore.Data;
using tbl;
using Wire;
using Xunit;

namespace Tests.Framework;

public class FlowTests : ScriptTest
{
    static LevelManager Flow => LevelManager.Instance;

    protected override void Fill()
    {
        // Each scene has one root that is active and named after it, by which tests recognise the
        // scene, and one that is inactive from the start.
        foreach (var scene in new[] { "Login", "Hall", "Meadow", "Game", "Guide" })
            Write($"scenes/{scene}.xml", $"<Scene><Object name=\"{scene}Root\"/><Object name=\"Hidden\" active=\"false\"/></Scene>");
        Write("scenes/Home.xml", "<Scene><Object name=\"HomeRoot\"><Object><HomeScene borderRect=\"0, 0, 4, 4\"/></Object></Object></Scene>");
        Write("templates/CS_New.xml", "<Object/>");
        Write("templates/CS_Home.xml", "<Object/>");
        var homes = new TableHome_Tbl();
        homes.items.Add(new TableHome { id = HomeService.GetHomeId(), staticHomeRes = "Home", role_name = "Tansy" });
        var gardens = new TableGarden_Tbl();
        gardens.items.Add(new TableGarden { id = 1, staticGardenRes = "Meadow" });
        // Tables are told apart by the end of the path. The others get no bytes and stay empty.
        QmTableConst.InitLoader(path => path.EndsWith(nameof(TableGarden)) ? Codec.Encode(gardens) : path.EndsWith(nameof(TableHome)) ? Codec.Encode(homes) : []);   // there is nothing to play with
        Procedures.Register();
    }

    /// <summary>Plays until no switch is under way.</summary>
    static void Settle()
    {
        // The first step comes before the question, so a switch just asked for can begin. The step
        // after the loop can already start the next switch in the queue, so InSwitching may be
        // true again on return.
        do Step();
        while (Flow.InSwitching);
        Step();
    }

    static void Go(string procedure)
    {
        Flow.LoadLevel(procedure);
        Settle();
        Assert.Equal(procedure, Flow.currentProcedureName());
    }

    [Fact]
    public void Scripts_hear_every_step_of_a_switch()
    {
        Start();
        Heard();
        string? loaded = null;
        GameEventManager.Instance.RegisterEvent("NotifySceneLoadEnd", args => loaded = ((GameEventDefine.NotifySceneLoadArg)args!).SceneName);
        Flow.LoadLevel("Login");
        Settle();
        var progress = string.Join("; ", Heard()!.Split("; ").Where(line => line.StartsWith("OnNotifyLoad")));
        Assert.Equal("OnNotifyLoadProgress 40 false; OnNotifyLoadProgress 60 false; OnNotifyLoadProgress 70 false; "
            + "OnNotifyLoadProgress 90 false; OnNotifyLoadEnd; OnNotifyLoadProgress 100 false", progress);
        Assert.Equal("Login", Flow.currentProcedureName());
        Flow.LoadLevel("Garden");
        Settle();
        // The event carries the procedure's name, "Garden", although the scene loaded for it is
        // "Meadow".
        Assert.Equal("Garden", loaded);
    }

    /// <summary>
    /// The last value is how many "Game" scenes may stay loaded while the player is elsewhere: none
    /// with a memory of 1500 or 2500, one with 8000.
    /// </summary>
    [Theory]
    [InlineData(1500, 0)]
    [InlineData(2500, 0)]
    [InlineData(8000, 1)]
    public void Every_entry_shows_a_living_scene_and_levels_never_pile_up(int memory, int levelsKept)
    {
        Start();
        Device.Memory = memory;
        foreach (var (procedure, scene) in new[]
                 {
                     ("Login", "Login"), ("Guide", "Guide"), ("Garden", "Meadow"), ("Battle", "Game"), ("Garden", "Meadow"), ("Battle", "Game"),
                     ("Garden", "Meadow"), ("Home", "Home"), ("Battle", "Game"), ("Login", "Login"), ("Battle", "Game"),
                 })
        {
            Go(procedure);
            // Scenes may stay loaded but must sleep, so exactly one active root is expected over
            // all of them, the garden's camera aside. A scene left awake would add a second name,
            // one not woken would leave the list empty.
            Assert.Equal([scene + "Root"], Scenes.Loaded.SelectMany(static loaded => loaded.Roots.ToArray())
                .Where(static root => root.Object is { ActiveSelf: true, Name: not GardenService.CameraName }).Select(static root => root.Object.Name));
            var levels = Scenes.Loaded.Count(loaded => loaded.Name == "Game");
            if (procedure == "Battle") Assert.Equal(1, levels);
            else Assert.True(levels <= levelsKept);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_return_from_a_level_finds_the_garden_as_it_was()
    {
        Start();
        Go("Garden");
        // The object is held across the battle, so the checks after the return concern the same
        // garden and not a fresh copy.
        var garden = Scenes.FindObject("MeadowRoot")!;
        Go("Battle");
        Assert.False(garden.ActiveInHierarchy);
        Go("Garden");
        Assert.True(garden.ActiveInHierarchy);
        Assert.False(Scenes.FindObject("GameRoot", inactiveToo: true)!.ActiveInHierarchy);
    }

    [Fact]
    public void An_unknown_place_is_refused_and_the_cover_goes()
    {
        Start();
        Go("Garden");
        Heard();
        Run("SceneManagerExport.LoadScene('Nowhere')");
        // No step is played before this: the refusal and the end of the cover come within the call
        // itself.
        Assert.Equal("OnNotifyLoadEnd", Heard());
        Assert.Equal("Garden", Flow.currentProcedureName());
    }

    [Fact]
    public void Switches_asked_for_together_run_one_after_the_other()
    {
        Start();
        Flow.LoadLevel("Battle");
        Flow.LoadLevel("Home");
        Assert.True(Flow.InLoginSwitching);
        Flow.LoadLevel("Nowhere");
        // An unknown name is refused at once and does not disturb the two switches already
        // waiting.
        Assert.Equal(["LevelManager LoadLevel[Nowhere] FatalError Not Registed!"], Errors);
        Settle();
        // Battle is reached and the switch to Home has already begun, thanks to the extra step at
        // the end of Settle.
        Assert.True(Flow.IsInBattle() && Flow.InBattleSwitching);
        Settle();
        Assert.True(Flow.IsInHome());
    }

    /// <summary>Fails at one of its steps.</summary>
    sealed class Broken(string name, string step) : ProcedureBase
    {
        public override string Name => name;
        /// <summary>
        /// No scene "Lost" is ever written, so loading it fails.
        /// </summary>
        public override string SceneName => step == "scene" ? "Lost" : "Game";

        public override IEnumerator OnEnter(ProcedureBase lastProcedure) => step == "enter" ? Fail() : base.OnEnter(lastProcedure);
        public override IEnumerator OnEnded() => step == "end" ? Fail() : base.OnEnded();
        public override IEnumerator OnLeave(ProcedureBase nextProcedure) => step == "leave" ? Fail() : base.OnLeave(nextProcedure);

        static IEnumerator Fail()
        {
            // Yielding first lets the exception come out of a later step of the running routine
            // and not at its first.
            yield return null;
            throw new InvalidOperationException("no board");
        }
    }

    /// <summary>
    /// "leave" is tried only with Battle. The cases for Login show that a login that fails does not
    /// send the game round in circles.
    /// </summary>
    [Theory]
    [InlineData("Battle", "enter")]
    [InlineData("Battle", "scene")]
    [InlineData("Battle", "end")]
    [InlineData("Battle", "leave")]
    [InlineData("Login", "enter")]
    [InlineData("Login", "scene")]
    [InlineData("Login", "end")]
    public void A_procedure_that_fails_leads_back_to_the_login_and_the_cover_goes(string name, string step)
    {
        Start();
        Go("Garden");
        Heard();
        // Registering under a name in use replaces the procedure that had it.
        Flow.Register(new Broken(name, step));
        Flow.LoadLevel(name);
        // OnLeave runs only when another switch follows, so one has to be asked for.
        if (step == "leave") Flow.LoadLevel("Home");
        // A fixed number of steps, since the way back to the login is a further switch for which
        // Settle might not wait.
        Step(60);
        Assert.Equal("Login", Flow.currentProcedureName());
        Assert.EndsWith("OnNotifyLoadEnd; OnNotifyLoadProgress 100 false", string.Join("; ", Heard()!.Split("; ").Where(static line => !line.StartsWith("update"))));
        Assert.NotEmpty(Errors);
        Go("Garden");
    }

    [Fact]
    public void A_listener_that_fails_on_the_arrival_does_not_undo_it()
    {
        Start();
        GameEventManager.Instance.RegisterEvent("NotifySceneLoadEnd", static _ => throw new InvalidOperationException("no music"));
        Go("Garden");
        Go("Battle");
        // One error for each arrival: the failure is logged, and both places are still reached.
        Assert.Equal(2, Errors.Count);
    }

    [Fact]
    public void A_script_that_fails_on_the_progress_does_not_block_later_switches()
    {
        Start();
        Run("function FireEvent(name) if name == 'OnNotifyLoadProgress' then error('no') end end");
        // The reload makes the game use the function just defined. The same is done below to put a
        // harmless one in its place.
        Lua.ReloadLua();
        Flow.LoadLevel("Garden");
        Step(5);
        // The error must not leave the switch marked as running, or the later one would wait for
        // ever.
        Assert.False(Flow.InSwitching);
        Run("function FireEvent() end");
        Lua.ReloadLua();
        Go("Garden");
    }
}
