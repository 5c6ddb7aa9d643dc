using System.Text;
using MatchCore;
using Xunit;

namespace Tests.Match;

/// <summary>Plays a level through the core's entry points, as the game does, with the small model of the view listening.</summary>
sealed class CoreDriver
{
    readonly long context = NativeCore.qm_core_context_create_context();
    readonly List<string> faults = [];

    public readonly ViewModel View = new(StandardKinds.Table);
    public readonly List<LevelState> States = [];
    public readonly List<byte[]> Events = [];

    public CoreDriver(MapRow map)
    {
        TableFiles.Install(map);
        NativeCore.qm_core_log_clear_sinks();
        NativeCore.qm_core_log_add_sink((int)CoreLogLevel.Fatal, (int)CoreLogLevel.Error, (_, _, text, _, _, _) => faults.Add(Encoding.UTF8.GetString(text)), 0);
        NativeCore.qm_core_context_init(context);
        NativeCore.qm_core_context_set_event_handle(context, (_, message, _) =>
        {
            Events.Add(message.ToArray());
            View.Receive(message);
        }, 0);
        NativeCore.qm_core_context_set_state_changed_handle(context, (_, state, _) => States.Add((LevelState)state), 0);
        Assert.Equal(0, NativeCore.qm_core_context_start(context));
    }

    public int TicksPerCall { get; init; } = 1;

    public bool IsStable => NativeCore.qm_core_context_is_stable(context) == 1;

    public void Send(CommandKind kind, params int[] numbers) => Send(kind, message =>
    {
        for (var tag = 1; tag <= numbers.Length; tag++) message.Int(tag, numbers[tag - 1]);
    });

    public void Send(CommandKind kind, Action<WireWriter> write)
    {
        var message = new WireWriter();
        var body = message.Open(2);
        var command = message.Open((int)kind);
        write(message);
        message.Close(command);
        message.Close(body);
        Assert.Equal(0, Send(message.Bytes));
    }

    public static void WriteCell(WireWriter message, int tag, int x, int y)
    {
        var cell = message.Open(tag);
        message.Int(1, x);
        message.Int(2, y);
        message.Close(cell);
    }

    public int Send(ReadOnlySpan<byte> message) => NativeCore.qm_core_context_send_cmd(context, message);

    /// <summary>Starts the level as the level controller does: the request to collect everything comes right behind.</summary>
    /// <param name="seed">Of the board and all that is born.</param>
    /// <param name="more">Further fields of the start command.</param>
    public CoreDriver Begin(uint seed = 1, Action<WireWriter>? more = null)
    {
        Send(CommandKind.Start, message =>
        {
            message.Int(1, 1);
            message.Long(2, seed);
            message.Text(4, "01234567-89ab-cdef-0123-456789abcdef1700000000");
            message.Int(9, 2);
            more?.Invoke(message);
        });
        Send(CommandKind.CollectAll);
        Tick();
        Assert.Equal([LevelState.Start, LevelState.Waiting], States);
        Send(CommandKind.LoadFinished);
        Tick();
        return this;
    }

    public void Tick(int calls = 1)
    {
        for (; calls > 0; calls--) Assert.True(NativeCore.qm_core_context_tick(context, TicksPerCall) == 0, string.Join('\n', faults));
    }

    public void Drag(int x, int y, int direction)
    {
        Send(CommandKind.Move, x, y, direction);
        Rest();
    }

    public void UseItem(int item, int x, int y) => Send(CommandKind.UseItem, message =>
    {
        message.Int(1, item);
        WriteCell(message, 2, x, y);
    });

    /// <summary>Plays the move that the core itself recommends.</summary>
    public void FollowHint()
    {
        Send(CommandKind.GetSwapList);
        Tick();
        var hint = Message.Event(Events.FindLast(bytes => Message.Event(bytes).Kind == EventKind.evt_swap_list)).Content;
        var (pairs, best) = (hint.All(2), hint.Int(1));
        if (best < pairs.Count) Send(CommandKind.Swap, pairs[best].Int(2), pairs[best].Int(1));
        else Send(CommandKind.Trigger, hint.Ints(3)[best - pairs.Count]);
        Rest();
    }

    /// <summary>Plays by hints until the level is decided, and lets the view report its counters when it has won.</summary>
    public CoreDriver PlayToTheEnd()
    {
        while (View.Result == null)
        {
            FollowHint();
            if (!IsStable) Send(CommandKind.CollectAll);
            Tick();
        }
        return this;
    }

    /// <summary>Ticks until the core is stable, or for as long as it may take to notice that it never will be.</summary>
    public void Rest(int most = 5000)
    {
        Tick();
        for (; !IsStable && most > 0; most--) Tick();
    }

    public Message End()
    {
        NativeCore.qm_core_context_stop(context);
        return new Message(NativeCore.qm_core_context_get_result_buffer(context));
    }

    public byte[] Record => NativeCore.qm_core_context_get_record_buffer(context)!;
}
