using System.Collections.Concurrent;
using System.Runtime.ExceptionServices;
using coremsg;
using MatchCore;
using QmNativeImport;
using VX.Core.QmNativeImport;
using VX.Core.QmNativeImport.ProtoPool;
using Wire;

namespace QmNativeCore;

public delegate void OnEventProtocolFunction(Context self, CoreMsg msg);
public delegate void OnStateChangedFunction(Context self, uint state_id);
public delegate void OnStableChangedFunction(Context self, bool isStable);

/// <summary>
/// One simulation of the match core. Commands go in and events come out with <see cref="Tick"/>, on the main thread; the
/// simulation itself may run on a thread of its own, which overlaps it with the rest of the frame.
/// </summary>
public sealed class Context : IDisposable
{
    static readonly Dictionary<long, Context> AllContexts = [];

    /// <summary>Subscribe before <see cref="Start"/>: without a subscriber at that moment the core isn't asked for events.</summary>
    /// <remarks>The message and all within it are void when the subscribers return, except a message with <c>evt_init</c>.</remarks>
    public event OnEventProtocolFunction? OnEventProtocol;

    /// <inheritdoc cref="OnEventProtocol"/>
    public event OnStateChangedFunction? OnStateChanged;

    public event OnStableChangedFunction? OnStableChanged;

    readonly WireWriter _cmds = new();   // one behind the other
    readonly Queue<int> _cmdEnds = new(20);
    readonly Queue<CallbackMsg> _msgs = new(20);   // filled by the core's thread, emptied while that one waits
    readonly ConcurrentQueue<Exception> _exps_in_callback = new();
    long _nativeHandle;
    int _cmd_count;   // sent by the last tick
    bool _inTick, _needStop, _lastStable, _finishing = true;
    ContextMutiThread? _multithread;

    public Context()
    {
        _nativeHandle = NativeCore.qm_core_context_create_context();
        VXDebug.Log($"call qm_core_context_create_context() [0x{_nativeHandle:x16}]");
        lock (AllContexts)
        {
            if (_nativeHandle != 0 && AllContexts.TryAdd(_nativeHandle, this)) return;
        }
        VXDebug.LogErrorFormat(_nativeHandle == 0
            ? "call qm_core_context_create_context() failed[0x{0:x16}]"
            : "call qm_core_context_create_context() duplicated[0x{0:x16}]", _nativeHandle);
        _nativeHandle = 0;
    }

    /// <summary>The core could not make a simulation; whatever is asked of this one fails.</summary>
    public bool IsEmptyHandle => _nativeHandle == 0;

    public long Native => _nativeHandle;

    /// <summary>What the level is doing, as last delivered: a <see cref="QmEnumLevelStateType"/>.</summary>
    public uint State { get; private set; }

    /// <summary>Nothing moves and nothing is still to come.</summary>
    public bool IsStable => NativeCore.qm_core_context_is_stable(_nativeHandle) != 0;

    /// <summary>The level that was started last.</summary>
    public int CurrentLevelId { get; set; }

    /// <summary>Whether that level was started by scheme B.</summary>
    public bool UsedB { get; set; }

    /// <summary>Keep all commands, and write them to a file after each tick that sent any.</summary>
    public bool CommandWriteFlag { get; set; }

    /// <summary>All commands since recording was switched on, over all levels.</summary>
    public CoreMultiMsg localRecordMsgs { get; } = new();

    public long GetCurrentTick() => NativeCore.qm_core_context_get_tick(_nativeHandle);

    /// <param name="multithread">Run the simulation on a thread of its own.</param>
    /// <returns>0, or the core's error.</returns>
    public int Start(bool multithread)
    {
        _multithread?.Stop();
        _finishing = _inTick = _lastStable = _needStop = false;
        State = 0;
        _multithread = multithread ? new ContextMutiThread(this) : null;

        var result = NativeCore.qm_core_context_init(_nativeHandle);
        NativeCore.qm_core_context_set_event_handle(_nativeHandle, OnEventProtocol is null ? null : OnNativeEvent, 0);
        NativeCore.qm_core_context_set_state_changed_handle(_nativeHandle, OnStateChanged is null ? null : OnNativeState, 0);
        if (result == 0) result = NativeCore.qm_core_context_start(_nativeHandle);
        if (result < 0) VXDebug.LogErrorFormat("[Context][Start]the match core cannot start [0x{0:x16}]: {1}", _nativeHandle, (QmCoreErrorCode)result);
        RaiseStored();
        return result;
    }

    /// <summary>Queues a command for the next tick. The message may be used again at once.</summary>
    public void SendCmd(CoreMsg msg)
    {
        var start = _cmds.Length;
        Codec.Encode(msg, _cmds);
        _cmdEnds.Enqueue(_cmds.Length);
        if (!NativeCoreImport.ReplaySwitch && !CommandWriteFlag) return;
        var record = Codec.Decode<CoreMsg>(_cmds.Bytes[start..]);
        if (NativeCoreImport.ReplaySwitch)
        {
            _multithread?.Wait();   // the command will arrive after the ticks under way
            record.head ??= new MsgHead { tick = GetCurrentTick() };
        }
        localRecordMsgs.msgs.Add(record);
    }

    /// <summary>One frame: delivers what has happened, sends the queued commands and lets the core run on.</summary>
    /// <param name="skipEnable">Let the core rest while it is stable and has no new command.</param>
    /// <param name="count">Steps of 1/60 s.</param>
    public void Tick(bool skipEnable, int count)
    {
        if (_inTick)
        {
            VXDebug.LogError("[Context][Tick]called by a subscriber of the same context; it would wait for itself for ever");
            return;
        }
        _inTick = true;
        if (_multithread is { } worker) worker.MultiTick(skipEnable, count);
        else
        {
            _PreTick();
            _Tick(skipEnable, count);
        }
        _inTick = false;
        if (_needStop) Stop();
        else RaiseStored();
    }

    /// <summary>The half of a tick that belongs to the main thread.</summary>
    internal void _PreTick()
    {
        try
        {
            NativeCoreImport.FlushFrameLog();
            while (_msgs.TryDequeue(out var told)) Deliver(told);
            SendCommands();
            ReportStability();
        }
        catch (Exception failure)
        {
            VXDebug.LogException(failure);   // what is still queued waits for the next tick
        }
    }

    void Deliver(CallbackMsg told)
    {
        if (told.Message is not { } message)
        {
            State = told.State;
            OnStateChanged?.Invoke(this, told.State);
            return;
        }
        var isInit = message.body?.evt_init is not null;   // that one lives until the board is built, which gives it back
        try
        {
            OnEventProtocol?.Invoke(this, message);
        }
        finally
        {
            if (!isInit) QmProtoDisposer.Dispose(message);
        }
    }

    void SendCommands()
    {
        var start = 0;
        for (_cmd_count = 0; _cmdEnds.TryDequeue(out var end); _cmd_count++, start = end) NativeCore.qm_core_context_send_cmd(_nativeHandle, _cmds.Bytes[start..end]);
        _cmds.Clear();
        if (_cmd_count > 0 && CommandWriteFlag) NativeCoreImport.SaveLocalRecord(this);
    }

    void ReportStability()
    {
        var isStable = IsStable;
        if (isStable == _lastStable) return;
        _lastStable = isStable;
        OnStableChanged?.Invoke(this, isStable);
    }

    /// <summary>The half of a tick that may run on a thread of its own.</summary>
    internal void _Tick(bool skipEnable, int count)
    {
        if (_finishing || skipEnable && _cmd_count == 0 && _lastStable) return;
        try
        {
            NativeCore.qm_core_context_tick(_nativeHandle, count);
        }
        catch (Exception failure)
        {
            VXDebug.LogException(failure);
        }
    }

    /// <summary>Ends the level; events and commands that wait are dropped: they are not for the next one. Called by a subscriber it only asks for that at the end of the tick.</summary>
    /// <returns>The core's answer, or -1 when the end is still to come.</returns>
    public int Stop()
    {
        if (_inTick)
        {
            _needStop = true;
            VXDebug.LogError("QmCore Context Call Stop In Tick, May Cause CRASH!!!!!");
            return -1;
        }
        _multithread?.Stop();
        _multithread = null;
        (_finishing, _lastStable, _needStop, State) = (true, false, false, 0);
        var result = NativeCore.qm_core_context_stop(_nativeHandle);
        while (_msgs.TryDequeue(out var dropped)) if (dropped.Message is { } message) QmProtoDisposer.Dispose(message);
        _cmds.Clear();
        _cmdEnds.Clear();
        ReplayService.Instance.End(this);
        RaiseStored();
        return result;
    }

    /// <summary>The program ends: nobody waits for the core any more.</summary>
    public void Terminate()
    {
        if (!_finishing) Stop();
        _multithread?.Terminate();
    }

    /// <summary>How the level ended; null when it has no result.</summary>
    public ResultData? GetResultData() => GetResultBuffer() is { } bytes ? Codec.Decode<ResultData>(bytes) : null;

    public byte[]? GetResultBuffer() => NativeCore.qm_core_context_get_result_buffer(_nativeHandle);

    /// <summary>The core's own record of the level, a <see cref="CoreMultiMsg"/>; null before one has begun.</summary>
    public byte[]? GetRecordMessage() => NativeCore.qm_core_context_get_record_buffer(_nativeHandle);

    /// <summary>Ends the simulation for good. Whoever made the context does this.</summary>
    public void Dispose()
    {
        if (IsEmptyHandle) return;
        try
        {
            if (!_finishing) Stop();
        }
        finally
        {
            VXDebug.Log($"call qm_core_destroy_context() [0x{_nativeHandle:x16}]");
            lock (AllContexts) AllContexts.Remove(_nativeHandle);
            NativeCore.qm_core_destroy_context(_nativeHandle);
            _nativeHandle = 0;
        }
    }

    static void OnNativeEvent(long self, ReadOnlySpan<byte> data, long priv_data)
    {
        if (!data.IsEmpty && Find(self) is { } context) context.Receive(data);
    }

    /// <summary>Runs within the core, on its thread. A failure waits for the main thread instead of upsetting the core.</summary>
    void Receive(ReadOnlySpan<byte> data)
    {
        try
        {
            _msgs.Enqueue(new CallbackMsg(Codec.Decode<CoreMsg>(data), 0));
        }
        catch (Exception failure)
        {
            _exps_in_callback.Enqueue(failure);
        }
    }

    static void OnNativeState(long self, int state, long priv_data) => Find(self)?._msgs.Enqueue(new CallbackMsg(null, (uint)state));

    static Context? Find(long handle)
    {
        lock (AllContexts) return AllContexts.GetValueOrDefault(handle);
    }

    void RaiseStored()
    {
        if (_exps_in_callback.TryDequeue(out var failure)) ExceptionDispatchInfo.Throw(failure);
    }

    /// <summary>An event, or without a message a change of state.</summary>
    readonly record struct CallbackMsg(CoreMsg? Message, uint State);
}
