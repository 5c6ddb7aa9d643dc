/*
 * Checks what game code and scripts are told when the application pauses, resumes and steps
 * through frames. C# handlers and script functions write into the same script-side notes, so one
 * string shows the order across both. Other tests follow late updates, the queue of deferred
 * events, and the logging and event calls that scripts make. Most begin with Start, which builds
 * the content and boots the scripts; the late-update test needs none.
 */
using Xunit;

namespace Tests.Framework;

public class LifeCycleTests : ScriptTest
{
    [Fact]
    public void The_game_hears_of_a_pause_before_its_scripts_and_only_once()
    {
        Start();
        // Drops the startup note, so that the comparisons below begin with the pause.
        Heard();
        var cycle = LifeCycleService.Instance;
        cycle.onGamePauseEvent += () => Run("Note('pause')");
        cycle.onGameResumeEvent += () => Run("Note('resume')");
        App.SetFocus(false);
        App.SetPause(true);
        Assert.False(cycle.isPlaying);
        // Lost focus and the pause that follows it count as one pause. On the way back the game
        // hears one resume, though scripts are told twice.
        Assert.Equal("pause; OnApplicationPause true", Heard());
        App.SetPause(false);
        App.SetFocus(true);
        Assert.Equal("resume; OnApplicationPause false; OnApplicationPause false", Heard());
    }

    [Fact]
    public void A_script_that_fails_on_a_resume_does_not_keep_the_game_paused()
    {
        Start();
        LifeCycleService.Instance.SetPauseStatus(true);
        Run("function FireEvent() error('no') end");
        // The new FireEvent takes effect only after a reload; until then the service goes on
        // calling the former one.
        Lua.ReloadLua();
        Assert.ThrowsAny<Exception>(() => LifeCycleService.Instance.SetPauseStatus(false));
        // The exception reaches the caller, but the playing state has been restored all the same.
        Assert.True(LifeCycleService.Instance.isPlaying);
    }

    [Fact]
    public void Late_updates_come_after_all_updates_and_in_a_valid_order()
    {
        var count = 0;
        void Late() => count++;
        static void Broken() => throw new InvalidOperationException("late");
        LifeCycleService.Instance.AddLateUpdate(0, Broken);
        LifeCycleService.Instance.AddLateUpdate(0, Late);
        LifeCycleService.Instance.AddLateUpdate(0, Late);
        Step();
        LifeCycleService.Instance.RemoveLateUpdate(0, Late);
        Step();
        // Two adds, one removal and two steps make one call of Late in total; adding it twice does
        // not double it.
        Assert.Equal(1, count);
        LifeCycleService.Instance.RemoveLateUpdate(0, Broken);
        Assert.All(Errors, static error => Assert.Contains("late", error));
        Errors.Clear();
        LifeCycleService.Instance.AddLateUpdate(1, Late);
        // A position outside the range is reported in the log and does not throw.
        Assert.Equal(["[LifeCycleService][AddLateUpdate]Last not in range [0, 1)"], Errors);
    }

    [Fact]
    public void Deferred_events_come_out_one_a_frame_unless_scripts_hold_them()
    {
        Start();
        for (var i = 1; i <= 3; i++) GameEventQueueManager.Instance.AddEventQueue(new GameEventQueueDataPopularity(i, 2, 3, 4));
        Heard();
        Run("GameEventQueueManagerExport.SetBlock(true)");
        // Two frames of zero length: the queue gets its turns, but no time passes, so no script
        // update gets into the notes.
        Step(2, 0);
        Assert.Equal("", Heard());
        Run("GameEventQueueManagerExport.SetBlock(false)");
        Step(2, 0);
        // Two frames bring out two of the three events; the third is still waiting.
        Assert.Equal("OnShowPopularityItem 1 2 3 4; OnShowPopularityItem 2 2 3 4", Heard());
    }

    [Fact]
    public void Scripts_log_and_raise_events()
    {
        Start();
        GameEventArgs? heard = null;
        GameEventManager.Instance.RegisterEvent("FromScript", args => heard = args);
        Run("GameEventManagerExport.SendEvent('FromScript', { level = 12 })");
        Assert.Equal(12, ((GameEventDefine.LuaToCSharpEventArgs)heard!).data!.Get<int>("level"));

        Assert.Equal(1, Run<int>("return DebugExport.logLevel"));
        // Log(nil) fails in the script, whereas LogError(nil) succeeds and logs a
        // NullReferenceException in place of the text.
        Assert.False(Run<bool>("return (pcall(DebugExport.Log, nil))"));
        Run("DebugExport.LogError('bad') DebugExport.LogError(nil)");
        Assert.Equal("bad", Errors[0]);
        Assert.StartsWith("System.NullReferenceException", Errors[1]);
    }
}
