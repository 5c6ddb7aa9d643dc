/*
 * Initialises the match core with and without the game's tables and follows its log into the
 * game's log. ResourceService must be initialised before NativeCoreImport.Init, or no level can be
 * played. Each test listens to the static Engine.Log.Written event and collects the lines in a
 * list.
 */
using QmNativeCore;
using Xunit;

namespace Tests.Game.CoreBridge;

/// <summary>The match core comes up with the game's own tables.</summary>
public class StartUpTests : BridgeTest
{
    readonly List<(LogLevel Level, string Text)> lines = [];

    public StartUpTests() => global::Engine.Log.Written += Note;

    public override void Dispose()
    {
        // The event is static: without this it would keep the finished test alive and go on adding
        // lines to it.
        global::Engine.Log.Written -= Note;
        base.Dispose();
    }

    void Note(LogLevel level, string text) => lines.Add((level, text));

    [Fact]
    public void A_start_without_tables_is_told_and_tried_again()
    {
        // The error count rises with each call, which shows that a failed Init is not remembered
        // as done.
        for (var time = 1; time <= 2; time++)
        {
            NativeCoreImport.Init();
            Assert.Equal(time, Errors.Count(static error => error.Contains("no level can be played")));
        }
        // The two expected errors are removed so that the final check sees only those of the good
        // start.
        Errors.Clear();
        ResourceService.Instance.Initialize();
        NativeCoreImport.Init();
        using var player = new Player(multithread: true).Begin();
        while (!player.IsResting) player.Context.Tick(false, 1);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_core_s_log_waits_for_a_tick()
    {
        ResourceService.Instance.Initialize();
        NativeCoreImport.Init();
        // Map 12345 does not exist, which makes the core log an error.
        using var player = new Player(multithread: false).Begin(map: 12345);
        player.Context.Tick(false, 1);
        Assert.DoesNotContain(lines, static line => line.Text.StartsWith("Core "));
        // The line turns up only with the second tick, not during the one before.
        player.Context.Tick(false, 1);
        Assert.Contains(lines, static line => line.Level == LogLevel.Error && line.Text.StartsWith("Core [Log Error]") && line.Text.EndsWith("there is no map 12345"));

        NativeCoreImport.HandleLogContext(new(QmNativeCore.Log.Level.LOG_LW_DEBUG, "Core detail"));
        // Even a debug line of the core arrives in the game's log as a warning.
        Assert.Equal((LogLevel.Warning, "Core detail"), lines[^1]);
    }
}
