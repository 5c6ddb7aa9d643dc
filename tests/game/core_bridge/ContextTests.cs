/*
 * Plays whole levels through a Context and checks what holds from Start to Stop on either
 * threading mode. Each test builds a Player, begins a level, ticks it and then reads the events
 * heard, the result, the record or the tick count. The constructor hooks a sink into the core's
 * log that notes the thread of each line, and the tests on threads read that set after the levels
 * have stopped. Errors gathers what the game logged as failures.
 */
using coremsg;
using MatchCore;
using QmNativeCore;
using VX.Core.QmNativeImport.ProtoPool;
using Wire;
using Xunit;

namespace Tests.Game.CoreBridge;

/// <summary>Levels played through the bridge.</summary>
public class ContextTests : BridgeTest
{
    /// <summary>
    /// Thread objects are held rather than ids, so that a test can still ask IsAlive after a level
    /// is over.
    /// </summary>
    readonly HashSet<Thread> coreThreads = [];

    public ContextTests()
    {
        QmNativeCore.Log.Initialize("");
        // The sink runs on whichever thread logs, so the test's own thread can land in the set
        // beside those of the core.
        QmNativeCore.Log.AddCustomSink((_, _, _, _, _) => coreThreads.Add(Thread.CurrentThread), QmNativeCore.Log.Level.LOG_LW_FATAL, QmNativeCore.Log.Level.LOG_LW_DEBUG);
    }

    [Fact]
    public void A_level_plays_the_same_on_a_thread_of_its_own()
    {
        // The first play has a thread of its own and the second has none. ToList runs both here,
        // before anything is compared.
        var plays = new[] { true, false }.Select(static multithread =>
        {
            using var player = new Player(multithread).Begin().PlayToTheEnd();
            player.Context.Stop();
            // The result is encoded because bytes compare by content, and the tuple is built
            // before the using disposes the player.
            return (player.Heard, Result: Codec.Encode(player.Context.GetResultData()!), Record: player.Context.GetRecordMessage());
        }).ToList();
        Assert.Equal(plays[0].Heard, plays[1].Heard);
        Assert.Equal(plays[0].Result, plays[1].Result);
        Assert.Equal(plays[0].Record, plays[1].Record);
        // Two empty lists would be equal too, so a minimum length shows that something was really
        // played.
        Assert.True(plays[0].Heard.Count > 500);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Two_hundred_levels_leave_nothing_behind()
    {
        // Three levels fill the pool first. Without them the objects made by the first measured
        // level would look like a leak.
        for (var i = 0; i < 3; i++) PlayAWhile();
        var pooled = QmProtoPoolService.Instance.Waiting;
        var played = Enumerable.Range(0, 200).Select(static _ => PlayAWhile()).ToList();
        Assert.Equal(pooled, QmProtoPoolService.Instance.Waiting);
        // 203 levels have run by now, so more than 200 distinct threads means that they did not
        // share one.
        Assert.True(coreThreads.Count > 200);
        Assert.All(coreThreads, thread => Assert.True(thread == Thread.CurrentThread || !thread.IsAlive));
        // The weak references can only go dead after a collection.
        GC.Collect();
        Assert.All(played, static context => Assert.False(context.IsAlive));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Kept as a method of its own and returning only a weak reference, so that no local of the
    /// caller keeps the context alive.
    /// </summary>
    static WeakReference PlayAWhile()
    {
        using var player = new Player(multithread: true) { Listens = false }.Begin();
        player.Play(frames: 60);
        Assert.NotEqual(0, player.Context.Native);
        return new WeakReference(player.Context);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_level_that_is_stopped_by_what_it_tells_ends_with_the_tick(bool multithread)
    {
        using var player = new Player(multithread);
        var answers = new List<int>();
        // The handler calls Stop from inside Tick. That call answers -1 and logs an error, yet the
        // level has ended, with State 0, once the tick returns.
        player.Context.OnEventProtocol += (context, _) => answers.Add(context.Stop());
        player.Begin();
        while (answers.Count == 0) player.Context.Tick(false, 1);
        Assert.Equal(-1, answers[0]);
        Assert.Equal("QmCore Context Call Stop In Tick, May Cause CRASH!!!!!", Errors[0]);
        Assert.Equal(0u, player.Context.State);
        Assert.All(coreThreads, thread => Assert.True(thread == Thread.CurrentThread || !thread.IsAlive));

        // A further tick on the ended level must add neither an event nor a tick.
        var (heard, ticks) = (player.Events, player.Context.GetCurrentTick());
        player.Context.Tick(false, 1);
        Assert.Equal((heard, ticks), (player.Events, player.Context.GetCurrentTick()));
    }

    [Fact]
    public void Who_gives_a_level_up_before_its_first_tick_gets_the_next_one()
    {
        using var player = new Player(multithread: true).Begin();
        player.Context.Stop();
        // Started again with no tick in between, so whatever the first start left waiting must not
        // reach the new level. Seed 77 in the record tells the two apart.
        player.Context.Start(multithread: true);
        QmRequest.StartGame(player.Context, 1, randSeed: 77, null, "", null, false, 0);
        player.Play(frames: 3);
        player.Context.Stop();
        Assert.Equal(77u, Codec.Decode<CoreMultiMsg>(player.Context.GetRecordMessage()!).random_seed);
    }

    [Fact]
    public void A_failure_of_a_subscriber_costs_only_its_own_event()
    {
        using var player = new Player(multithread: false);
        player.Context.OnEventProtocol += Fail;
        player.Begin().Play(frames: 3);
        // The logged error starts with the exception's message, and what follows the first line
        // break is cut off.
        Assert.Equal("no picture", Errors[0].Split('\n')[0]);
        player.Context.OnEventProtocol -= Fail;
        player.PlayToTheEnd();

        using var untroubled = new Player(multithread: false).Begin().PlayToTheEnd();
        // Sorting ignores the order but keeps duplicates, so a lost or repeated event still makes
        // the lists differ.
        Assert.Equal(untroubled.Heard.Order(), player.Heard.Order());   // states wait behind the failed event, but none is lost or told twice

        static void Fail(Context context, coremsg.CoreMsg message) => throw new InvalidOperationException("no picture");
    }

    [Fact]
    public void The_core_rests_while_a_guided_board_is_stable()
    {
        using var player = new Player(multithread: true).Begin();
        // A hundred ticks give the board time to settle. After that, ticks with skipEnable must
        // leave the count alone.
        for (var i = 0; i < 100; i++) player.Context.Tick(skipEnable: true, 1);
        var ticks = player.Context.GetCurrentTick();
        for (var i = 0; i < 10; i++) player.Context.Tick(skipEnable: true, 1);
        Assert.Equal(ticks, player.Context.GetCurrentTick());

        // A request wakes the resting core for exactly one tick, which is the 1 added below.
        QmRequest.GetSwapList(player.Context);
        player.Context.Tick(skipEnable: true, 1);
        player.Context.Stop();
        Assert.Equal(ticks + 1, player.Context.GetCurrentTick());
    }

    [Fact]
    public void A_level_without_a_core_says_so()
    {
        // A disposed context has no core left: Start answers with a code instead of throwing, and
        // there is no result to read.
        var context = new Context();
        context.Dispose();
        Assert.Equal((int)CoreResult.InvalidParameter, context.Start(multithread: false));
        Assert.Contains("cannot start", Assert.Single(Errors));
        Assert.Null(context.GetResultData());
    }
}
