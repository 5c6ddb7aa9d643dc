using System.Collections;
using QmCore.Data;
using Xunit;

namespace Tests.Framework;

public class FlowTests : ScriptTest
{
    static LevelManager Flow => LevelManager.Instance;

    protected override void Fill()
    {
        foreach (var scene in new[] { "Login", "Hall", "Game", "Guide", "Home" })
            Write($"scenes/{scene}.xml", $"<Scene><Object name=\"{scene}Root\"/></Scene>");
        QmTableConst.InitLoader(static _ => []);   // there is nothing to play with
        Procedures.Register();
    }

    /// <summary>Plays until no switch is under way.</summary>
    static void Settle()
    {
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
        Assert.Equal("Garden", loaded);
    }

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
                     ("Login", "Login"), ("Guide", "Guide"), ("Garden", "Hall"), ("Battle", "Game"), ("Garden", "Hall"), ("Battle", "Game"),
                     ("Garden", "Hall"), ("Home", "Home"), ("Battle", "Game"), ("Login", "Login"), ("Battle", "Game"),
                 })
        {
            Go(procedure);
            Assert.Equal(scene + "Root", Assert.Single(Scenes.Loaded.SelectMany(static loaded => loaded.Roots.ToArray()), static root => root.Object.ActiveSelf).Object.Name);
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
        var garden = Scenes.FindObject("HallRoot")!;
        Go("Battle");
        Assert.False(garden.ActiveInHierarchy);
        Go("Garden");
        Assert.True(garden.ActiveInHierarchy);
        Assert.False(Scenes.FindObject("GameRoot", inactiveToo: true)!.ActiveInHierarchy);
    }

    [Fact]
    public void Switches_asked_for_together_run_one_after_the_other()
    {
        Start();
        Flow.LoadLevel("Battle");
        Flow.LoadLevel("Home");
        Assert.True(Flow.InLoginSwitching);
        Flow.LoadLevel("Nowhere");
        Assert.Equal(["LevelManager LoadLevel[Nowhere] FatalError Not Registed!"], Errors);
        Settle();
        Assert.True(Flow.IsInBattle() && Flow.InBattleSwitching);
        Settle();
        Assert.True(Flow.IsInHome());
    }

    sealed class Broken(bool toEnter) : ProcedureBase
    {
        public override string Name => "Battle";

        public override IEnumerator OnEnter(ProcedureBase lastProcedure)
        {
            if (toEnter) yield return Deeper();
        }

        public override IEnumerator OnLeave(ProcedureBase nextProcedure) => Deeper();

        static IEnumerator Deeper()
        {
            yield return null;
            throw new InvalidOperationException("no board");
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_procedure_that_fails_to_enter_or_to_leave_leads_back_to_the_login(bool toEnter)
    {
        Start();
        Go("Garden");
        Flow.Register(new Broken(toEnter));
        Flow.LoadLevel("Battle");
        if (!toEnter) Flow.LoadLevel("Home");
        Step(60);
        Assert.Equal("Login", Flow.currentProcedureName());
        Assert.Contains("no board", Errors[0]);
        Go("Garden");
    }

    [Fact]
    public void A_script_that_fails_on_the_progress_does_not_block_later_switches()
    {
        Start();
        Run("function FireEvent(name) if name == 'OnNotifyLoadProgress' then error('no') end end");
        Lua.ReloadLua();
        Flow.LoadLevel("Garden");
        Step(5);
        Assert.False(Flow.InSwitching);
        Run("function FireEvent() end");
        Lua.ReloadLua();
        Go("Garden");
    }
}
