using QmNativeCore;

namespace VX.Core.QmNativeImport;

/// <summary>
/// Runs a context's simulation on a thread of its own. Main thread and worker take turns: what a frame's ticks bring about is
/// delivered with the next frame, so only one of them ever touches the context's queues.
/// </summary>
sealed class ContextMutiThread
{
    readonly Context _context;
    readonly ManualResetEventSlim _startTickEve = new(false), _stopTickEve = new(true);
    readonly Thread _thread;
    volatile bool _multiRunning = true;
    int _tickCount;
    bool _skip;

    public ContextMutiThread(Context context)
    {
        _context = context;
        _thread = new Thread(Run) { Name = "Match core", IsBackground = true };
        _thread.Start();
    }

    /// <summary>Waits for the ticks of the last frame, does the main thread's half and orders the next ticks.</summary>
    public void MultiTick(bool skipEnable, int count)
    {
        Wait();
        _context._PreTick();
        _stopTickEve.Reset();
        (_skip, _tickCount) = (skipEnable, count);
        _startTickEve.Set();
    }

    /// <summary>Returns when all ticks that were ordered have run.</summary>
    public void Wait()
    {
        if (_multiRunning) _stopTickEve.Wait();
    }

    void Run()
    {
        while (_multiRunning)
        {
            _startTickEve.Wait();
            _startTickEve.Reset();
            try
            {
                if (_multiRunning) _context._Tick(_skip, _tickCount);
            }
            finally
            {
                _stopTickEve.Set();   // the main thread waits for this
            }
        }
    }

    /// <summary>Returns when the thread has ended. Ticks that were ordered still run: a level's record must not depend on who was faster.</summary>
    public void Stop()
    {
        Wait();
        Terminate();
        _thread.Join();
    }

    /// <summary>Ends the thread without waiting for it.</summary>
    public void Terminate()
    {
        _multiRunning = false;
        _startTickEve.Set();
    }
}
