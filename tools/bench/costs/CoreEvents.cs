/*
 * Lets the match core play levels by its own hints and measures what receiving its events costs.
 * Play ticks a level until it is won or lost; the dispatcher passes each message to Handle, which
 * counts it and notes the suggested move for Move to send. Measure warms up, times one level, then
 * records another, whose events Receive decodes again. All levels share one context and one set of
 * fields, so they must run one after another.
 */
using System.Diagnostics;
using coremsg;
using QmNativeCore;
using VX.Core.QmNativeImport.ProtoPool;
using VX.Game.CoreMsgcalHandler;
using Wire;

namespace Bench;

/// <summary>Measures what the match core's events cost the game, over a level that plays itself by the core's hints.</summary>
sealed class CoreEvents : ICoreMsgHandler
{
    const int Many = 20;   // events, that make a frame worth measuring

    readonly Context context = new();
    readonly NativeCodeDispatcher dispatcher = new();
    readonly List<double> times = [];
    readonly List<byte[]> told = [];
    /// <summary>
    /// A hint of 0 means that none is known, a partner of 0 that the hinted piece is triggered
    /// alone instead of swapped.
    /// </summary>
    int events, hint, partner;
    bool isStable, keeps;

    [Word("core", Purpose.Always, "what events of the match core cost")]
    public static void Measure()
    {
        ResourceService.Instance.Initialize();
        QmProtoPoolService.Instance.Init();
        NativeCoreImport.Init();
        var board = new CoreEvents();
        for (var i = 0; i < 150; i++) board.Play();   // the compiler optimises in the background
        board.times.Clear();
        board.Play();
        // The median time for one event; 0.001 ms would be told as 0.06 ms for 60. At least one
        // frame must have brought Many events, or there is no element to take.
        var time = board.times.Order().ElementAt(board.times.Count / 2);
        board.keeps = true;
        board.Play();
        // This first pass is thrown away, so that one-time allocations stay out of the figure told
        // below.
        board.Receive();

        Console.WriteLine($"Events of the match core, {board.told.Count} in a level");
        Bars.Tell("60 handed over", time * 60, "ms", 0.1);
        Bars.Tell("allocated in the level", board.Receive(), "B", 0);
    }

    CoreEvents()
    {
        context.OnEventProtocol += (_, message) => dispatcher.DispatchProto(message);
        context.OnStateChanged += static (_, _) => { };   // the core tells its state only to those who ask
        context.OnStableChanged += (_, stable) => isStable = stable;
        dispatcher.RegistHandlers(Enum.GetValues<QmEnumProtocal>().Select(id => (id, (ICoreMsgHandler)this)));
    }

    public void Handle(QmEnumProtocal protoId, CoreMsg data)
    {
        events++;
        // Bytes are kept, not the message, because an evt_init is disposed of right below.
        if (keeps) told.Add(Codec.Encode(data));
        // The recommended index runs through the swaps first and then through single_ids: with 4
        // swaps, 2 is the third swap and 5 is single_ids[1].
        if (data.body!.evt_init is not null) QmProtoDisposer.Dispose(data);
        else if (data.body.evt_swap_list is { } moves)
            (hint, partner) = moves.recommended < moves.data.Count
                ? ((int)moves.data[moves.recommended].id_b, (int)moves.data[moves.recommended].id_a)
                : ((int)moves.single_ids[moves.recommended - moves.data.Count], 0);
    }

    void Play()
    {
        context.Start(multithread: false);
        QmRequest.StartGame(context, 1, 5, null, "", null, false, 0);
        QmRequest.LoadFinish(context);
        // Ids from the level before must not be sent into this one.
        hint = 0;
        for (var frame = 0; (QmEnumLevelStateType)context.State is not (QmEnumLevelStateType.EN_ELST_RESULT_WIN or QmEnumLevelStateType.EN_ELST_FAILED); frame++)
        {
            if (frame % 60 == 0) QmRequest.CollectAll(context);
            if (isStable && context.State == (uint)QmEnumLevelStateType.EN_ELST_GAME) Move();
            context.Tick(false, 1);

            // Taken after the first tick, so events that it delivers itself are not counted.
            var (before, start) = (events, Stopwatch.GetTimestamp());
            context.Tick(false, 0);   // only hands over what the last one brought about
            if (events - before >= Many) times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds / (events - before));
        }
        context.Stop();
    }

    void Move()
    {
        if (hint == 0) QmRequest.GetSwapList(context);
        else if (partner == 0) context.SendCmd(new() { body = new() { trigger_req = new() { id = (uint)hint } } });
        else context.SendCmd(new() { body = new() { swap_req = new() { id_src = (uint)hint, id_dst = (uint)partner } } });
        // A hint is spent once sent, and the next stable frame asks anew. The answer to
        // GetSwapList has to come in a later tick, as one that came during the call would be wiped
        // here.
        hint = 0;
    }

    /// <summary>Decodes all events of the level and gives them back, each in its turn.</summary>
    long Receive()
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        foreach (var bytes in told) QmProtoDisposer.Dispose(Codec.Decode<CoreMsg>(bytes));
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }
}
