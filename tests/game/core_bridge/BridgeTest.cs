/*
 * Sets up the match core for tests and plays levels on it without a screen. BridgeTest hands the
 * core its tables through Configure, whose read callback is static, before a test's body runs.
 * Player then owns one Context: Begin starts a level, ticks drive it, and the events that come
 * back are recorded, passed to the Dispatcher and searched for the next move. Play and
 * PlayToTheEnd choose moves themselves, whereas Rest only ticks, so that a test can send its own
 * commands.
 */
using coremsg;
using MatchCore;
using QmNativeCore;
using QmNativeCore.Data;
using Tests.Engine;
using Tests.Match;
using VX.Core.QmNativeImport.ProtoPool;
using Wire;
using Xunit;

namespace Tests.Game.CoreBridge;

/// <summary>The core's tables are the same for the whole process, so tests that install their own run alone.</summary>
[CollectionDefinition("match core", DisableParallelization = true)]
public class MatchCoreTests;

/// <summary>A test with a small level that the core can play.</summary>
public abstract class BridgeTest : WorldTest
{
    protected BridgeTest()
    {
        QmProtoPoolService.Instance.Init();
        Serve(LevelPicture.Read("1.txt", """
            steps    14
            targets  red 12, box all, ice 4
            colours  red, yellow, blue, green
            board
            o o o o o o o
            o o o o o o o
            o i i|i i o o
            o o 2 2 o r o
            o o o o o o o
            o j o o o o o
            legend
            i  ice 2
            2  box 2
            r  rope 1
            j  jelly 1
            """));
    }

    static void Serve(MapRow map)
    {
        var files = new Dictionary<string, byte[]> { ["MapTable"] = TableFiles.Maps(map), ["PieceTable"] = StandardKinds.Bytes };
        // The callback has to be in place before the tables are loaded, because loading gets its
        // bytes from it. A table other than these two yields null data, still with a return value
        // of 0.
        Configure.OnReadFile = (string name, out byte[]? data) =>
        {
            data = files.GetValueOrDefault(name);
            return 0;
        };
        Configure.Initilaze();
        Assert.True(Configure.ReloadAll() > 0);
    }

    public override void Dispose()
    {
        World.Renew();   // ends the main context
        base.Dispose();
    }
}

/// <summary>A board without pictures, which plays by the core's own hints.</summary>
sealed class Player : IDisposable
{
    public readonly Context Context = new();
    public readonly NativeCodeDispatcher Dispatcher = new();

    /// <summary>Everything that the board hears, in order.</summary>
    public readonly List<string> Heard = [];

    /// <summary>Whether it notes what it hears; that allocates.</summary>
    public bool Listens = true;

    /// <summary>
    /// A hint of 0 means that no move is known; a partner of 0 means that the hinted piece is
    /// triggered on its own, not swapped. The frame count runs on over separate calls of Play.
    /// </summary>
    int hint, partner, frame;
    /// <summary>
    /// While asks is true, a swap list has been requested and hasn't arrived, so no second request
    /// is sent.
    /// </summary>
    bool isStable, asks;

    public Player(bool multithread)
    {
        // Handlers are attached before Start, so that nothing raised while starting is missed.
        Context.OnEventProtocol += OnEvent;
        Context.OnStateChanged += (_, state) => Note($"state {(QmEnumLevelStateType)state}");
        Context.OnStableChanged += (_, stable) =>
        {
            isStable = stable;   // asking the context would tell what its thread is doing just now
            Note($"stable {stable}");
        };
        Assert.Equal(0, Context.Start(multithread));
    }

    public int Events { get; private set; }

    void Note(string text)
    {
        if (Listens) Heard.Add(text);
    }

    void OnEvent(Context self, CoreMsg message)
    {
        Events++;
        // The message is kept as encoded text, so the record outlives the object, which is
        // disposed below if it carries the init event. Hex has no spaces but the notes on state
        // and stability do, and Told tells them apart by that.
        if (Listens) Heard.Add(Convert.ToHexString(Codec.Encode(message)));
        asks &= message.body!.evt_swap_list is null;
        // The recommended index counts through the swaps first and then through the single pieces:
        // with 3 swaps, 4 means single_ids[1].
        if (message.body.evt_swap_list is { } moves)
            (hint, partner) = moves.recommended < moves.data.Count
                ? ((int)moves.data[moves.recommended].id_b, (int)moves.data[moves.recommended].id_a)
                : ((int)moves.single_ids[moves.recommended - moves.data.Count], 0);
        Dispatcher.DispatchProto(message);
        if (message.body.evt_init is not null) QmProtoDisposer.Dispose(message);
    }

    public Player Begin(int map = 1)
    {
        // The fixed 5 is the random seed.
        QmRequest.StartGame(Context, map, 5, null, "01234567-89ab-cdef-0123-456789abcdef1700000000", null, false, 0);
        QmRequest.LoadFinish(Context);
        return this;
    }

    public Player PlayToTheEnd()
    {
        for (var frame = 0; !IsOver; frame++)
        {
            Assert.True(frame < 20000, "The level never ends.");
            Play(1);
        }
        return this;
    }

    public bool IsResting => isStable && (QmEnumLevelStateType)Context.State == QmEnumLevelStateType.EN_ELST_GAME;

    /// <summary>Lets the board come to rest after a command.</summary>
    public void Rest()
    {
        // Ticks once before looking, since isStable still holds what was true before the command.
        do Context.Tick(false, 1);
        while (!isStable);
        Context.Tick(false, 1);
    }

    /// <summary>The first event that has this.</summary>
    public T? Told<T>(Func<MsgBody, T?> what) where T : class =>
        Heard.Where(static line => !line.Contains(' ')).Select(line => what(Codec.Decode<CoreMsg>(Convert.FromHexString(line)).body!)).FirstOrDefault(static found => found is not null);

    public bool IsOver => (QmEnumLevelStateType)Context.State is QmEnumLevelStateType.EN_ELST_RESULT_WIN or QmEnumLevelStateType.EN_ELST_FAILED;

    public void Play(int frames)
    {
        for (; frames > 0; frames--)
        {
            if (++frame % 60 == 0) QmRequest.CollectAll(Context);   // the counters have caught up
            if (IsResting) Move();
            Context.Tick(false, 1);
        }
    }

    void Move()
    {
        // A move takes several calls: ask when there is no hint, wait for the list, then play the
        // hint. Clearing it at the end makes the next move ask anew, since the board has changed
        // and the old list may no longer fit.
        if (asks) return;
        asks = hint == 0;
        if (asks) QmRequest.GetSwapList(Context);
        else if (partner == 0) Context.SendCmd(new() { body = new() { trigger_req = new() { id = (uint)hint } } });
        else Context.SendCmd(new() { body = new() { swap_req = new() { id_src = (uint)hint, id_dst = (uint)partner } } });
        hint = 0;
    }

    public void Dispose() => Context.Dispose();
}
