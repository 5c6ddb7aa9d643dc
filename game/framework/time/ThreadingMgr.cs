/*
 * Hands tasks to its workers in rotation: with 3 workers the fourth task goes to the first again,
 * behind whatever that one still has queued.
 */
using ThreadingFrame;

/// <summary>A few worker threads that take tasks in turn.</summary>
public sealed class ThreadingMgr : Singleton<ThreadingMgr>
{
    /// <summary>
    /// At least one, so that Schedule has a divisor: 8 processors give 6 workers, 2 give 1.
    /// </summary>
    readonly ThreadedWorker[] m_Thread = new ThreadedWorker[Math.Max(Environment.ProcessorCount - 2, 1)];
    int m_TaskCount;

    protected override void OnInit()
    {
        for (var i = 0; i < m_Thread.Length; i++) m_Thread[i] = new ThreadedWorker();
    }

    protected override void OnQuitApp()
    {
        foreach (var worker in m_Thread) worker.AbortThread();
    }

    public void Schedule(ThreadingFrame.Task task) => m_Thread[m_TaskCount++ % m_Thread.Length].PushTask(task);
}
